/*
 * Turns player data, enemy rows and character rows into a CharacterParameter, the values a fighter
 * enters battle with. The Parse methods serve owned characters and enemies; the CreateDummy
 * methods make fighters without player data. They draw on shared helpers that convert skills and
 * still effects into the conditions and effects which BuffManager later applies. Skills sit in
 * three slots, and a slot without a skill is left unset.
 */
#include "battle/rules/character_parameter.h"

#include "datastore/battle_skill_data_store.h"
#include "datastore/character_data.h"
#include "datastore/parameter_calculator.h"
#include "datastore/still_data_store.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/roster.h"
#include "net/utility.h"

namespace Velnor::Battle {

using namespace MasterData;
using Model::GetDataStore;
using Server::Utility::IntToBool;
using Category = MasterConst::BuffEffectCategory;
namespace Calculator = Model::Character::ParameterCalculator;

// Expects a row for `id`, as the result of the lookup is dereferenced at once. Ids where 0 means
// none are therefore tested by the callers first.
template <class List>
static const auto& Find(int id) { return *Orsik::MasterDataManager::Get<List>().ListByKey(id); }

// Sets the buffs that a skill grants. `level`: player data or a master data row; both have the same fields.
static void SetEffects(BattleSkillParameter& skill, const auto& level, int sign) {
  // ConditionType stays None, since BuffManager::AddBuff applies skill effects directly without
  // checking it; only the time limit matters here.
  skill.Condition = {.HasTimeLimit = true, .EffectTime = level.EffectTime};
  // Without a duration no buffs are added; they would run out at once or at the next whole second.
  if (level.EffectTime == 0) return;
  const std::pair<Category, int> values[] = {{Category::Hp, level.EffectHp},
                                             {Category::Attack, level.EffectAttack},
                                             {Category::Defense, level.EffectDefense},
                                             {Category::CriticalProbability, level.EffectCritical},
                                             {Category::GuardProbability, level.EffectGuard}};
  // A value of 0 adds no effect. With a sign of -1 an EffectAttack of 1500 becomes -1500, a loss
  // of 15 percent. Target and Probability keep their defaults, so these buffs fit all hits and
  // need no roll.
  for (auto [category, value] : values)
    if (value) skill.Effects.push_back({.Category = category, .IsRate = true, .Value = sign * value});
}

static BattleSkillParameter ToSkill(int id, int level) {
  const auto& master = Find<MasterData::BattleSkills>(id);
  const auto& row = BattleSkillLevelsExtensions::GetSkillLevelRecord(id, level);
  BattleSkillParameter skill{.Id = id, .Name = master.Name, .Power = row.Power, .CoolTime = row.CoolTime,
                             .AssetName = master.AssetName, .Condition = {}, .Effects = {}};
  // PlusMinus belongs to the whole row, so one skill level either raises or lowers its values and
  // cannot do both.
  SetEffects(skill, row, row.PlusMinus ? -1 : 1);
  // Freeze is a flag without an amount, so it doesn't go through SetEffects and its sign. Like the
  // other effects, it needs a duration.
  if (row.EffectTime && IntToBool(row.IsEffectFreeze)) skill.Effects.push_back({.Category = Category::Freeze});
  return skill;
}

static BattleSkillParameter ToSkill(const Model::Skill::BattleSkillData& data) {
  BattleSkillParameter skill{.Id = data.BattleSkillId, .Name = data.Name, .Power = data.Power, .CoolTime = data.CoolTime,
                             .AssetName = data.AssetName, .Condition = {}, .Effects = {}};
  // Values from player data are taken as they are, and no freeze is added on this path.
  SetEffects(skill, data, 1);
  return skill;
}

static StillEffectParameter ToStillEffectParameter(int id, int level) {
  const auto& row = Find<StillConditionEffects>(id);
  StillEffectParameter still{.Condition = {.ConditionType = MasterConst::BuffEffectConditionType(row.ConditionType),
                                           .ConditionValue1 = row.ConditionValue1, .ConditionValue2 = row.ConditionValue2,
                                           .HasTimeLimit = IntToBool(row.IsTimeLimit), .EffectTime = row.EffectTime},
                             .Effects = {}};
  // The parameter rows point to their effect, not the other way round, so the whole table is
  // scanned; one effect can collect several rows.
  for (auto& effect : Orsik::MasterDataManager::Get<StillConditionEffectParameters>())
    if (effect.StillConditionEffectId == id)
      still.Effects.push_back({.Category = Category(effect.EffectCategory),
                               .Target = MasterConst::BuffEffectTarget(effect.EffectTarget), .TargetId = effect.EffectTargetId,
                               .Probability = effect.Probability, .IsRate = IntToBool(effect.IsRate),
                               .Value = effect.PlusMinus ? -effect.EffectValue : level * effect.EffectValue});
  return still;
}

// Shared by enemies and dummies, whose values are calculated from a level; owned characters get
// theirs from CharacterData.
static void SetLevel(CharacterParameter& fighter, const Calculator::LevelParameter& level) {
  fighter.HP = level.Parameters.Hp;
  fighter.Attack = level.Parameters.Attack;
  fighter.Defense = level.Parameters.Defense;
  fighter.Critical = level.Parameters.Critical;
  fighter.Guard = level.Parameters.Guard;
  fighter.Agility = level.Agility;
}

CharacterParameter CharacterParameter::Parse(const Model::Character::CharacterData& character) {
  CharacterParameter fighter;
  fighter.ID = character.CharacterId;
  fighter.UserCharacterId = character.Id;
  fighter.HP = character.Hp();
  fighter.Attack = character.Attack();
  fighter.Defense = character.Defense();
  fighter.Critical = character.Critical();
  fighter.Guard = character.Guard();
  fighter.Agility = character.Agility();
  fighter.AttackWaitTime = character.AttackWaitTime;
  fighter.ChangeWaitTime = Find<Rarities>(character.Rarity).ChangeWaitTime;
  fighter.Attribute = character.Attribute;
  fighter.TeamId = character.TeamId;
  fighter.IconName = character.Image;
  fighter.AvatarName = character.AvatarName;
  fighter.PersonName = Find<Persons>(character.PersonId).Image;
  fighter.MotionListName = character.MotionListName;

  for (int i = 0; i < 3; ++i) {
    int type = 0;
    // A locked slot gets only the icon of its initial skill, not the skill itself. An open slot
    // with a default UserSkillId is empty: `type` stays 0, and neither skill nor icon is set.
    if (character.IsLockedBattleSkillSlots[i]) {
      const int initial = character.InitialBattleSkillIds[i];
      if (initial) type = Find<MasterData::BattleSkills>(initial).BattleSkillTypeId;
    } else if (const auto id = character.UserBattleSkillIds[i]; id != UserSkillId()) {
      const auto& skill = *GetDataStore<Model::Skill::BattleSkillDataStore>().Skills->at(id);
      fighter.BattleSkills[i] = ToSkill(skill);
      type = skill.BattleSkillType;
    }
    if (type) fighter.BattleSkillIconNames[i] = BattleSkillTypesExtensions::FindSkillImageName(type);
  }

  // A character without a board simply gets no still effects, and stills without a condition
  // effect are passed over.
  if (const auto* board = GetDataStore<Model::Still::StillBoardDataStore>().Dict.Find(character.Id))
    for (auto id : Model::Still::GetUserStillIds(*board)) {
      const auto& still = *GetDataStore<Model::Still::StillDataStore>().Stills->at(id);
      if (still.StillConditionEffectId) fighter.StillEffects.push_back(ToStillEffectParameter(still.StillConditionEffectId, still.Level));
    }
  return fighter;
}

// `level` decides the strength of the enemy, while `isHardMode` only selects the motion list. ID,
// ChangeWaitTime and the skill icons are not set here and keep their defaults.
CharacterParameter CharacterParameter::Parse(const EnemyT& enemy, int level, bool isHardMode) {
  CharacterParameter fighter;
  SetLevel(fighter, Calculator::CalcLevelParameter(enemy, level));
  fighter.AIType = MasterConst::EnemyAiType(enemy.AiType);
  fighter.AttackWaitTime = enemy.AttackWaitTime;
  fighter.Attribute = MasterConst::Attribute(enemy.Attribute);
  fighter.TeamId = enemy.TeamId;
  fighter.IconName = enemy.IconName;
  fighter.AvatarName = enemy.AvatarName;
  fighter.PersonName = Find<Persons>(enemy.PersonId).Image;
  fighter.MotionListName = isHardMode ? enemy.HardMotionListName : enemy.MotionListName;
  fighter.SearchRadius = enemy.SearchRadius;
  fighter.SearchFront = enemy.SearchFront;

  // The order decides the slot: index 0 is the SP skill, as in CreateDummy.
  const std::pair<int, int> skills[] = {{enemy.BattleSpSkillId, enemy.BattleSpSkillLevel},
                                        {enemy.BattleSkillId1, enemy.BattleSkillLevel1},
                                        {enemy.BattleSkillId2, enemy.BattleSkillLevel2}};
  for (int i = 0; i < 3; ++i) {
    if (!skills[i].first) continue;
    fighter.BattleSkills[i] = ToSkill(skills[i].first, skills[i].second);
    // Has to come after ToSkill, which fills CoolTime from the level row; an enemy has one wait
    // time for all its skills.
    fighter.BattleSkills[i]->CoolTime = enemy.BattleSkillWaitTime;
  }
  fighter.IsGuards = {{GuardType::Normal, IntToBool(enemy.IsGuardNormal)}, {GuardType::Dash, IntToBool(enemy.IsGuardDash)},
                      {GuardType::Launch, IntToBool(enemy.IsGuardLaunch)}, {GuardType::Heavy, IntToBool(enemy.IsGuardHeavy)},
                      {GuardType::Blow, IntToBool(enemy.IsGuardBlow)},     {GuardType::Throw, IntToBool(enemy.IsGuardThrow)},
                      {GuardType::Down, IntToBool(enemy.IsGuardDown)},     {GuardType::Aerial, IntToBool(enemy.IsGuardAerial)}};
  const std::pair<int, int> stills[] = {{enemy.StillConditionEffectId1, enemy.StillConditionEffectLevel1},
                                        {enemy.StillConditionEffectId2, enemy.StillConditionEffectLevel2},
                                        {enemy.StillConditionEffectId3, enemy.StillConditionEffectLevel3},
                                        {enemy.StillConditionEffectId4, enemy.StillConditionEffectLevel4},
                                        {enemy.StillConditionEffectId5, enemy.StillConditionEffectLevel5}};
  // Each id other than 0 becomes a group of its own in BuffManager, so the same id given twice
  // would count twice.
  for (auto [id, stillLevel] : stills)
    if (id) fighter.StillEffects.push_back(ToStillEffectParameter(id, stillLevel));
  return fighter;
}

// Takes the values and ChangeWaitTime for the initial rarity, and uses one `skillLevel` for all
// slots. StillEffects stays empty, so BuffManager::AddPlayer queues nothing for this fighter.
CharacterParameter CharacterParameter::CreateDummy(MasterCharacterId id, int level, int skillLevel) {
  const auto& master = Find<Characters>(id.Value);
  CharacterParameter fighter;
  SetLevel(fighter, Calculator::CalcLevelParameter(id, master.CharacterGrowId, master.InitialRarity, level));
  fighter.ID = id;
  fighter.AttackWaitTime = 10;
  fighter.ChangeWaitTime = Find<Rarities>(master.InitialRarity).ChangeWaitTime;
  fighter.Attribute = MasterConst::Attribute(master.Attribute);
  fighter.TeamId = master.TeamId;
  fighter.IconName = master.IconName;
  fighter.AvatarName = master.AvatarName;
  fighter.PersonName = Find<Persons>(master.PersonId).Image;
  fighter.MotionListName = master.MotionListName;
  const int skills[] = {master.BattleSpSkillId, master.BattleSkillId1, master.BattleSkillId2};
  for (int i = 0; i < 3; ++i) {
    if (!skills[i]) continue;
    fighter.BattleSkills[i] = ToSkill(skills[i], skillLevel);
    fighter.BattleSkillIconNames[i] =
        BattleSkillTypesExtensions::FindSkillImageName(Find<MasterData::BattleSkills>(skills[i]).BattleSkillTypeId);
  }
  return fighter;
}

// Works without master data, using fixed values. The skills have no Effects, so they grant no
// buffs.
CharacterParameter CharacterParameter::CreateDummy(const std::vector<std::string>& skillAssets) {
  CharacterParameter fighter;
  fighter.HP = 1000;
  fighter.Attack = fighter.Defense = fighter.Critical = fighter.Guard = fighter.Agility = 10;
  fighter.AttackWaitTime = 10;
  for (std::size_t i = 0; i < 3; ++i) {
    // Each slot gets a skill even if `skillAssets` is shorter: with two names the third skill has
    // an empty AssetName. Names past the third are ignored.
    auto& skill = fighter.BattleSkills[i].emplace();
    skill.Power = skill.CoolTime = 10;
    if (i < skillAssets.size()) skill.AssetName = skillAssets[i];
  }
  return fighter;
}

}  // namespace Velnor::Battle
