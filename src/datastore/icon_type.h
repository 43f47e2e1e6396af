#pragma once
#include <string>

// Names of icons and texts for attributes, battle types and teams.
namespace Velnor::Model::Icon::IconType {

// By MasterConst::Attribute. None has no icon; Generic uses that of Spirit.
inline constexpr const char* AttributeIconNames[] = {"", "icon_chara_attribute_1", "icon_chara_attribute_2",
                                                     "icon_chara_attribute_3", "icon_chara_attribute_1"};
// Text keys by MasterConst::BattleType.
inline constexpr const char* CharacterBattleTypeNames[] = {"CHARACTER_TYPE_BALANCE", "CHARACTER_TYPE_POWER",
                                                           "CHARACTER_TYPE_UNIQUE", "CHARACTER_TYPE_SPEED",
                                                           "CHARACTER_TYPE_OTHERS"};

// Returns the image name of a team's emblem. iconName: from the table of teams; if it is empty, so is the result.
inline std::string EmblemOf(const std::string& iconName, const char* kind, const char* size = "") {
  return iconName.empty() ? "" : kind + iconName + size;
}
inline std::string ToTeamEmblemName(const std::string& iconName) { return EmblemOf(iconName, "icon_c_emblem_"); }
inline std::string ToMonoTeamEmblemName(const std::string& iconName) { return EmblemOf(iconName, "icon_w_emblem_"); }
inline std::string ToMonoTeamLargeEmblemName(const std::string& iconName) { return EmblemOf(iconName, "icon_w_emblem_", "_l"); }
inline std::string ToMenuTeamEmblemName(const std::string& iconName) { return EmblemOf(iconName, "icon_menu_emblem_"); }

}  // namespace Velnor::Model::Icon::IconType
