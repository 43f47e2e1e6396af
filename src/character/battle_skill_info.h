#pragma once
#include "common/scene_name.h"
#include "datastore/battle_skill_data.h"
#include "datastore/character_data.h"
#include "ui/gauge_bar.h"
#include "ui/skill_icon_view.h"
#include "unit/status_overview.h"

namespace Velnor {

using Model::Skill::BattleSkillData;

// Arguments of the screen that upgrades a skill. `holder` is the character whose details led there, if any.
struct BattleSkillReinforceArguments {
  UserSkillId id;
  UserCharacterId holder{};
  SceneName behind = SceneName::BattleSkillList;  // the previous screen
};

bool TeachesSkill(const Model::Character::CharacterData& card, int personId, int battleSkillId);  // `card` starts with this skill
bool HasSkillMaterial(int personId, int battleSkillId);  // a skill item, or two such characters, since one must remain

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
