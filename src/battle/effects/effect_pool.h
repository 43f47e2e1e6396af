#pragma once
#include <set>
#include <unordered_map>

#include "battle/battle.h"
#include "battle/timeline/action_timeline.h"
#include "common/velnor.h"

namespace Engine {
class Figure;
class Particles;
class Timeline;
}

namespace Velnor::Battle {

class EffectPool;

// Visual effect from resources/Effect/. Returns to its pool when it has ended. Figures in it play the clip that has the effect's name.
class EffectView final : public VorbexBase {
 public:
  std::string AnimationName;
  Battle::EffectType EffectType{};
  Ref<Object> owner;  // object for which it plays; see EffectPool::Remove

  // Plays it at the position of `bone`, or follows the bone if IsBoneFollow is set. isFlip: mirrored, for fighters facing left.
  void Play(const ActionEffect& effect, Ref<Object> owner, Ref<Object> bone, bool isFlip);
  void Play(Vec3 position, bool isFlip, bool isForce = false);  // isForce: continues while the battle is paused
  void Delete();
  void SetPaused(bool value);

  void OnFrame() override;
  void OnLateFrame() override { Follow(); }

 private:
  friend class EffectPool;
  void Begin(bool isForce);
  void Follow();

  Ref<EffectPool> pool;
  Ref<Object> effect;
  std::vector<Ref<Timeline>> timelines;
  std::vector<Ref<Particles>> particles;
  std::vector<Ref<Figure>> figures;
  Ref<Object> bone;
  Vec3 offset;
  bool isForcePlay = false, isPaused = false;
  float timeLeft = 0;  // seconds; 0: until its animations have ended
};

// Pool of all effects of the battle, found with Events::GetReference<EffectPool>(). Prepare() creates effects in advance, so that their
// first use doesn't read files during the battle.
class EffectPool final : public VorbexBase, public IPauseHandler {
 public:
  void Prepare(const std::set<std::string>& names);
  Ref<EffectView> Get(const std::string& name, EffectType type);  // null if there is no such effect
  void Drop(EffectView& view);  // stops the effect and returns it to the pool
  // Stops the effects that play for `owner` and pass the test.
  void Remove(const Object& owner, const std::function<bool(const EffectView&)>& test);

  void OnCreate() override;
  void OnDestroy() override;
  void Pause() override { SetPaused(1); }
  void Resume() override { SetPaused(-1); }
  void OnHitStopStart(float) override { SetPaused(1); }
  void OnHitStopEnd() override { SetPaused(-1); }

 private:
  Ref<EffectView> Make(const std::string& name);
  void SetPaused(int change);

  std::vector<Ref<EffectView>> playing;
  std::unordered_map<std::string, std::vector<Ref<EffectView>>> reserved;
  int pauseCount = 0, createdCount = 0;
};

// Effects that any fighter can show, independent of its actions.
struct EffectNameConst {
  static constexpr const char *Smoke = "smoke_single_01", *Shock = "shock_single_01",
                              *SquareArea = "battle_skill_area_blue_loop_square_middle", *HitEffect = "hit_middle_single_01",
                              *CriticalHitEffect = "hit_large_single_01", *RegistHitEffect = "hit_small_single_01",
                              *DeadEffect = "hit_last_single_01", *TribeHitEffect = "hit_tribe_single_01",
                              *TribeMoveEffect = "TribeFinish_speed_line", *LastBlow = "last_blow";
  static constexpr std::array All = {Smoke,           Shock,         SquareArea,     HitEffect,       CriticalHitEffect,
                                     RegistHitEffect, DeadEffect,    TribeHitEffect, TribeMoveEffect, "guard_spark",
                                     "swap_in",       "landing_dust", LastBlow,       "hit_blow_single_01", "heal",
                                     "buff_up",       "buff_down",    "buff_end",     "break_glass",   "break_wood",    "break_sign"};
};

}  // namespace Velnor::Battle
