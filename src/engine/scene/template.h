#pragma once
#include <string>

#include "engine/core/object.h"

namespace Engine {

// Root folder of the packed content. All content paths and names are relative to it.
inline std::string contentFolder = "build/content";
// Root folder of downloaded templates and clips, with the same structure.
inline std::string downloadFolder;
// Returns the path of a file in contentFolder or, if it exists only there, in downloadFolder.
std::string ContentFile(const std::string& name);

// Names of the render layers that layouts and cameras refer to, by index. Set by the game at startup.
inline std::vector<std::string> layerNames;

// Builds a template from content/resources/ as the last child of `parent`; null: of the active scene. Empty if the template is missing.
Ref<Object> Instantiate(const std::string& path, Object* parent);

// Loads a template's images and clips, so that Instantiate() needs no file access. Store the result to keep the images in memory.
Task<std::vector<std::shared_ptr<const struct Sprite>>> Preload(std::string path);

// Builds an object from its layout again, in its initial state. References within the object point into the copy, all others stay the
// same. The copy becomes the next sibling of the original, or the last child of `parent`.
Object& Copy(const Object& original, Object* parent = nullptr);

}  // namespace Engine
