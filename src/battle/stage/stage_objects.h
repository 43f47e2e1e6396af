#pragma once
#include <functional>

#include "battle/characters/search_manager.h"
#include "battle/rules/party_model.h"
#include "battle/stage/stage.h"
#include "common/constants/battle.h"
#include "engine/draw/canvas.h"
#include "engine/motion/tween.h"

namespace Velnor::Battle {

// Settings of a breakable object, in its template in resources/StageObject/.
class StageObjectSettings final : public VorbexBase {
 public:
  int useCount = 1;  // hits until it breaks
  std::string breakEffectName;
  Vec3 bounds{1, 1, 1};  // width, height and depth of the area in which it can be hit
  Ref<Image> body;       // after half of the hits, it shows the sprite NAME_cracked
  LAYOUT_OF(VorbexBase, StageObjectSettings, useCount, breakEffectName, bounds, body);
};

// Breakable object. Hits push it around; the last one breaks it, and it drops its item.
class StageObjectPresenter final : public VorbexBase {
 public:
  std::function<void(int itemId, Vec3 position)> SpawnItem;
  void Begin(const StageObjectData& data, const Box& fieldRange);
  bool HitAttack(CharacterPresenterBase& attacker, const BattleHit& hit);  // false: missed
  bool IsAttacked() const { return lastHitId != 0; }
  void OnFrame() override;

 private:
  Box Bounds() const { return {object->transform.position + Vec3(0, settings->bounds.y / 2), settings->bounds}; }
  void Break(Vec3 force);

  Ref<StageObjectSettings> settings;
  Box fieldRange;
  int itemId = 0, lastHitId = 0, hitsLeft = 0;
  Vec3 velocity;
};

// Item on the ground. A party member who comes near receives it immediately, while its image rises.
class StageItemPresenter final : public VorbexBase {
 public:
  std::function<Ref<CharacterModelBase>(Vec3 position)> FindPicker;
  std::function<void(CharacterModelBase& picker)> OnGetItem;
  Ref<BattleStageModel> stage;
  void OnStart() override;
  void OnFrame() override;

 private:
  Task<> Rise();
  float time = 0;
  bool isTaken = false;
  Tween fall;
};

// Creates and owns the breakable objects and items of a battle.
class StageObjectManager final : public VorbexBase, public IStageObjects {
 public:
  void Begin(const SearchManager& search, Ref<PartyModel> party, Ref<BattleStageModel> stage);
  void CreateStageObjects(const WaveData& wave) override;
  void CreateStageItem(int itemId, Vec3 position) override;
  void HitAttack(CharacterPresenterBase& attacker, const BattleHit& hit) override;
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void ExecuteGetItem(CharacterModelBase& picker, MasterConst::StageItemCategory category, int value);

  const SearchManager* search = nullptr;
  Ref<PartyModel> party;
  Ref<BattleStageModel> stage;
  std::vector<Ref<StageObjectPresenter>> objects;
  std::string fieldName;
};

}  // namespace Velnor::Battle
