#pragma once
#include <filesystem>
#include <string>
#include <string_view>

// File access. Binary data is passed in strings. I/O errors throw std::filesystem::filesystem_error.
namespace Engine {

extern std::filesystem::path dataFolder;  // root of all files that the game saves

std::string ReadFile(const std::filesystem::path& file);
// Replaces the file atomically: after an error or a crash it still has its previous content. Creates missing parent folders.
void WriteFile(const std::filesystem::path& file, std::string_view bytes);
void DeleteFolder(const std::filesystem::path& folder);  // recursively; does nothing if it doesn't exist

// Resolves an untrusted relative path. Throws ContentError if it would lead out of `folder`.
std::filesystem::path Below(const std::filesystem::path& folder, std::string_view name);

}  // namespace Engine
