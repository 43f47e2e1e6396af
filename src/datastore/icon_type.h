#pragma once
#include <string>

// Pictures and texts that stand for a kind of character.
namespace Velnor::Model::Icon::IconType {

// By attribute: none has no picture, and the one for all of them shares that of the first.
inline constexpr const char* AttributeIconNames[] = {"", "icon_chara_attribute_1", "icon_chara_attribute_2",
                                                     "icon_chara_attribute_3", "icon_chara_attribute_1"};
// Text keys by battle type.
inline constexpr const char* CharacterBattleTypeNames[] = {"CHARACTER_TYPE_BALANCE", "CHARACTER_TYPE_POWER",
                                                           "CHARACTER_TYPE_UNIQUE", "CHARACTER_TYPE_SPEED",
                                                           "CHARACTER_TYPE_OTHERS"};

// Of the team whose icon has this name.
inline std::string ToTeamEmblemName(const std::string& iconName) { return "icon_c_emblem_" + iconName; }
inline std::string ToMonoTeamEmblemName(const std::string& iconName) { return "icon_w_emblem_" + iconName; }
inline std::string ToMonoTeamLargeEmblemName(const std::string& iconName) { return "icon_w_emblem_" + iconName + "_l"; }
inline std::string ToMenuTeamEmblemName(const std::string& iconName) { return "icon_menu_emblem_" + iconName; }

}  // namespace Velnor::Model::Icon::IconType
