#pragma once
#include <map>
#include <string>
#include <string_view>

// Tables by their file keys in one zip archive.
namespace MasterData {

std::string FileKey(std::string_view listType);  // "MasterData.QuestDropItems" is the table "quest_drop_items"

std::string PackArchive(const std::map<std::string, std::string>& tables);  // the same tables give the same bytes
std::map<std::string, std::string> UnpackArchive(std::string_view archive);  // a damaged one raises a ContentError

}  // namespace MasterData
