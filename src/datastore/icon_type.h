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

// Of the team whose icon has this name; an unknown team has neither.
inline std::string EmblemOf(const std::string& iconName, const char* kind, const char* size = "") {
  return iconName.empty() ? "" : kind + iconName + size;
}
inline std::string ToTeamEmblemName(const std::string& iconName) { return EmblemOf(iconName, "icon_c_emblem_"); }
inline std::string ToMonoTeamEmblemName(const std::string& iconName) { return EmblemOf(iconName, "icon_w_emblem_"); }
inline std::string ToMonoTeamLargeEmblemName(const std::string& iconName) { return EmblemOf(iconName, "icon_w_emblem_", "_l"); }
inline std::string ToMenuTeamEmblemName(const std::string& iconName) { return EmblemOf(iconName, "icon_menu_emblem_"); }

}  // namespace Velnor::Model::Icon::IconType
