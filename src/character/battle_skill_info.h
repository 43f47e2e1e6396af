#pragma once
#include "common/scene_name.h"
#include "datastore/battle_skill_data.h"
#include "datastore/character_data.h"
#include "ui/gauge_bar.h"
#include "ui/skill_icon_view.h"
#include "unit/status_overview.h"

namespace Velnor {

using Model::Skill::BattleSkillData;

// Which skill is levelled up, and whose it is when the player comes from one of his cards.
struct BattleSkillReinforceArguments {
  UserSkillId id;
  UserCharacterId holder{};
  SceneName behind = SceneName::BattleSkillList;  // the screen that he comes from
};

bool TeachesSkill(const Model::Character::CharacterData& card, int personId, int battleSkillId);  // it knows the skill from the beginning
bool HasSkillMaterial(int personId, int battleSkillId);  // an item for skills, or two such cards: one of them stays

// The skill panel: a person with one of his skills, its level, the way to the next one, its words.
// Where it grows, also what will have become of it.
class BattleSkillInfoView : public StatusOverviewBase {
 public:
  Ref<Image> personImage;
  Ref<SkillIconView> icon;
  Ref<Label> personName, skillName, beforeLevel, afterLevel, expText, description;
  Ref<GaugeBar> beforeExpImage, afterExpImage;
  std::vector<Ref<Object>> afterDataObjects;  // shown while the level changes
  LAYOUT_OF(StatusOverviewBase, BattleSkillInfoView, personImage, icon, personName, skillName, beforeLevel, afterLevel, expText,
            description, beforeExpImage, afterExpImage, afterDataObjects);

  void SetData(const BattleSkillData& skill);
  void SetAfterData(const BattleSkillData& after);

 private:
  BattleSkillData shown;
  Subscription portrait;
};

}  // namespace Velnor
