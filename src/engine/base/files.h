#pragma once
#include <filesystem>
#include <string>
#include <string_view>

// Bytes are held in strings. What the file system refuses raises its own std::filesystem::filesystem_error.
namespace Engine {

extern std::filesystem::path dataFolder;  // what the game keeps on this device

std::string ReadFile(const std::filesystem::path& file);
// Afterwards the file holds all of it; when that fails, or the process ends meanwhile, what it held before. Makes the folder.
void WriteFile(const std::filesystem::path& file, std::string_view bytes);
void DeleteFolder(const std::filesystem::path& folder);  // with all it holds; a missing one is deleted already

// The path of a name that comes from outside. One that leaves the folder raises a ContentError.
std::filesystem::path Below(const std::filesystem::path& folder, std::string_view name);

}  // namespace Engine
