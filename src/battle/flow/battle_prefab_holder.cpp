/*
 * Finds out which templates a battle needs and preloads them before it starts. Effect names come
 * from the common list and from the fighters' attacks and skills, objects and items from the
 * waves. All paths go into one set, so a template shared by several fighters or waves is loaded
 * once, and the resulting images are kept in the returned holder.
 */
#include "battle/flow/battle_prefab_holder.h"

#include "battle/effects/effect_pool.h"
#include "battle/timeline/action_lists.h"
#include "engine/base/format.h"
#include "engine/scene/template.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/stage_items.h"
#include "media/sound_manager.h"

namespace Velnor::Battle {

static void AddEffects(std::set<std::string>& effects, const AttackAsset& attack) {
  if (attack) effects.merge(attack.Action->GetEffectNames());
}

// Takes its arguments by value because they must outlive the suspensions of the coroutine.
Task<BattlePrefabHolder> BattlePrefabHolder::Load(std::vector<CharacterParameter> fighters, std::vector<WaveData> waves) {
  BattlePrefabHolder holder;
  std::set<std::string> templates;
  holder.Effects.insert(EffectNameConst::All.begin(), EffectNameConst::All.end());
  for (auto& fighter : fighters) {
    templates.insert("Character/" + fighter.AvatarName);
    // A fighter without an action list still gets its character template; only the effects of its
    // normal attacks are left out.
    if (const auto actions = BattlePlayableAssetList::Find(fighter.PersonName, fighter.MotionListName)) {
      for (auto* attacks : {&actions->NormalAttacks, &actions->AerialAttacks})
        for (auto& attack : *attacks) AddEffects(holder.Effects, attack);
      for (auto* attack : {&actions->LaunchAttack, &actions->DownAttack, &actions->AppearanceAttack}) AddEffects(holder.Effects, *attack);
    }
    if (const auto skills = BattleSkillAssetList::Find(fighter.PersonName))
      for (auto& skill : fighter.BattleSkills)
        if (const auto* attack = skill ? skills->Get(skill->AssetName) : nullptr) AddEffects(holder.Effects, *attack);
  }
  for (auto& wave : waves)
    for (auto& thing : wave.StageObjects) {
      templates.insert("StageObject/StageObject_" + ToText(thing.ObjectId, "D3"));
      if (const auto item = Orsik::MasterDataManager::Get<MasterData::StageItems>().ListByKey(thing.ItemId))
        templates.insert("StageItem/" + item->AssetName);
    }

  // Must follow the loop over the fighters, since only then is the set of effects complete.
  for (auto& effect : holder.Effects) templates.insert("Effect/" + effect);
  for (const char* mark : {"CharacterShadow", "CharacterCircle", "BossCircle", "CutIns/SkillName"})
    templates.insert(std::string("Prefabs/Battle/") + mark);
  for (auto& path : templates)
    for (auto& image : co_await Preload(path)) holder.Images.push_back(image);
  // Skipped if sound isn't initialized, so that loading also works without it.
  if (const auto sounds = SoundManager::Instance(); sounds->IsInitialized()) co_await sounds->SE->PreLoad(SEType::SeBattleSwing);
  co_return holder;
}

}  // namespace Velnor::Battle
