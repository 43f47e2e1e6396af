#pragma once
#include <map>
#include <string>
#include <string_view>

// Zip archive of tables, by file key.
namespace MasterData {

std::string FileKey(std::string_view listType);  // "MasterData.QuestDropItems" becomes "quest_drop_items"

std::string PackArchive(const std::map<std::string, std::string>& tables);  // deterministic: equal tables give equal bytes
std::map<std::string, std::string> UnpackArchive(std::string_view archive);  // throws ContentError if it is damaged

}  // namespace MasterData
