#pragma once
#include <filesystem>
#include <string>
#include <string_view>

// Secrets and machine-specific settings: lines `name=value` of a file that isn't under version control.
namespace Engine::Settings {

void Load(const std::filesystem::path& file);   // call once at startup
const std::string& Get(std::string_view name);  // throws KeyNotFound if it is missing
std::string Get(std::string_view name, std::string_view otherwise);

}  // namespace Engine::Settings
