#pragma once
#include <string>

// Names of icons and texts for attributes, battle types and teams.
namespace Velnor::Model::Icon::IconType {

// By attribute. None has no icon; Generic has that of the first.
inline constexpr const char* AttributeIconNames[] = {"", "icon_chara_attribute_1", "icon_chara_attribute_2",
                                                     "icon_chara_attribute_3", "icon_chara_attribute_1"};
// Text keys by battle type.
inline constexpr const char* CharacterBattleTypeNames[] = {"CHARACTER_TYPE_BALANCE", "CHARACTER_TYPE_POWER",
                                                           "CHARACTER_TYPE_UNIQUE", "CHARACTER_TYPE_SPEED",
                                                           "CHARACTER_TYPE_OTHERS"};

// Emblem of the team with this icon name. Empty if the name is.
inline std::string EmblemOf(const std::string& iconName, const char* kind, const char* size = "") {
  return iconName.empty() ? "" : kind + iconName + size;
}
inline std::string ToTeamEmblemName(const std::string& iconName) { return EmblemOf(iconName, "icon_c_emblem_"); }
inline std::string ToMonoTeamEmblemName(const std::string& iconName) { return EmblemOf(iconName, "icon_w_emblem_"); }
inline std::string ToMonoTeamLargeEmblemName(const std::string& iconName) { return EmblemOf(iconName, "icon_w_emblem_", "_l"); }
inline std::string ToMenuTeamEmblemName(const std::string& iconName) { return EmblemOf(iconName, "icon_menu_emblem_"); }

}  // namespace Velnor::Model::Icon::IconType
