#pragma once
#include <string>

#include "engine/core/object.h"

namespace Engine {

// Where the packed content lies; everything that is read by a path or a name lies below it.
inline std::string contentFolder = "build/content";
// The same for templates and clips that the game gets later. They lie there as in the content folder, which comes first.
inline std::string addedFolder;
std::string ContentFile(const std::string& name);

// The layers that layouts and cameras name, in their order; the game sets them at its start.
inline std::vector<std::string> layerNames;

// Builds a template of content/resources/ below `parent`; without one it stands in no scene. None when it is missing.
Ref<Object> Instantiate(const std::string& path, Object* parent);

// Reads a template's pictures and clips, so that building it later reads nothing. They stay while the result is held.
Task<std::vector<std::shared_ptr<const struct Sprite>>> Preload(std::string path);

// Builds an object that comes from a layout once more: references inside it point into the copy, those to the outside stay, and its
// state is as fresh as that of the first one. It stands behind its original, or below another parent.
Object& Copy(const Object& original, Object* parent = nullptr);

}  // namespace Engine
