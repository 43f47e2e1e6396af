#pragma once
#include "common/scene_name.h"
#include "datastore/battle_skill_data.h"
#include "datastore/character_data.h"
#include "ui/gauge_bar.h"
#include "ui/skill_icon_view.h"
#include "unit/status_overview.h"

namespace Velnor {

using Model::Skill::BattleSkillData;

// Arguments of the screen that upgrades a skill.
struct BattleSkillReinforceArguments {
  UserSkillId id;
  UserCharacterId holder{};  // if opened from the details of a character: this character, which can't be used as material
  SceneName previousScreen = SceneName::BattleSkillList;
};

// Whether using up the character can raise the level of this person's skill: it must be a variant that has the skill from the start.
bool TeachesSkill(const Model::Character::CharacterData& character, int personId, int battleSkillId);
// Whether the player has a skill item, or at least two such characters: one of them must remain.
bool HasSkillMaterial(int personId, int battleSkillId);

// Skill panel: the person that the skill belongs to, its level, experience and description. The upgrade screen also shows a preview.
class BattleSkillInfoView : public StatusOverviewBase {
 public:
  Ref<Image> personImage;
  Ref<SkillIconView> icon;
  Ref<Label> personName, skillName, beforeLevel, afterLevel, expText, description;
  Ref<GaugeBar> beforeExpImage, afterExpImage;
  std::vector<Ref<Object>> afterDataObjects;  // shown if the preview has another level
  LAYOUT_OF(StatusOverviewBase, BattleSkillInfoView, personImage, icon, personName, skillName, beforeLevel, afterLevel, expText,
            description, beforeExpImage, afterExpImage, afterDataObjects);

  void SetData(const BattleSkillData& skill);
  void SetAfterData(const BattleSkillData& after);

 private:
  BattleSkillData shown;
  Subscription portrait;
};

}  // namespace Velnor
