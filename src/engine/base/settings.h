#pragma once
#include <filesystem>
#include <string>
#include <string_view>

// Secrets and what belongs to one machine: lines `name=value` in a file that is no part of the sources.
namespace Engine::Settings {

void Load(const std::filesystem::path& file);   // once, before anything asks
const std::string& Get(std::string_view name);  // an error names what is missing
std::string Get(std::string_view name, std::string_view otherwise);

}  // namespace Engine::Settings
