/*
 * Spreads a battle's reward boxes over its spawns in advance, then lets them fly to the counters
 * as those spawns report their drops. SetData stores the result of RewardSorting and must come
 * before OnDropReward, which looks up the spawn, starts one Fly per box and forgets the spawn. A
 * counter rises only when a box arrives.
 */
#include "battle/hud/drop_reward.h"

#include "battle/hud/hud.h"
#include "engine/base/random.h"
#include "engine/motion/tween.h"
#include "engine/scene/template.h"

namespace Velnor::Battle::UI {

std::vector<RewardTargetData> RewardSorting(const std::vector<WaveData>& waves, int normalDrop, int rareDrop) {
  int last = 0;
  for (auto& wave : waves) last = std::max(last, wave.WaveId);
  const auto find = [&](auto fits) {
    std::vector<RewardTargetData> found;
    // Spawns with the condition Infinity never get boxes, not even in the last fallback.
    for (auto& wave : waves)
      for (auto& spawn : wave.Spawns)
        if (spawn.SpawnCondition != SpawnCondition::Infinity && fits(wave, spawn)) found.push_back({wave.WaveId, spawn.Id});
    return found;
  };
  auto targets = find([&](auto& wave, auto& spawn) { return wave.WaveId < last && !spawn.IsBoss; });
  if (targets.empty()) targets = find([](auto&, auto& spawn) { return spawn.IsBoss; });
  if (targets.empty()) targets = find([](auto&, auto&) { return true; });
  if (targets.empty()) return LogError("ドロップ報酬を設定できる対象が存在しません！"), targets;

  // Shuffles the spawns, so that dealing the boxes out in turn below still gives a random
  // distribution.
  for (std::size_t i = targets.size(); i > 1; --i)
    std::swap(targets[i - 1], targets[static_cast<std::size_t>(Random::Range(0, static_cast<int>(i)))]);
  // Rare boxes are dealt first. With three targets, two rare and two normal boxes, the first two
  // targets get a rare one, the third a normal one and the first also a normal one.
  for (int box = 0; box < normalDrop + rareDrop; ++box) {
    auto& target = targets[static_cast<std::size_t>(box) % targets.size()];
    ++(box < rareDrop ? target.Rare : target.Normal);
  }
  std::erase_if(targets, [](auto& one) { return one.Normal + one.Rare == 0; });
  return targets;
}

void DropRewardPresenter::Initialize() {
  // The template stays hidden; Fly activates its copies.
  rewardView->SetActive(false);
}

void DropRewardPresenter::SetData(const std::vector<WaveData>& waves, int normalDrop, int rareDrop) {
  targets = RewardSorting(waves, normalDrop, rareDrop);
  counts = {};
  silverBoxNumImage->SetNum(0);
  goldBoxNumImage->SetNum(0);
}

void DropRewardPresenter::OnDropReward(int spawnId, int currentWave, Vec3 position) {
  // The same spawn ID can occur in several waves, so both numbers must match.
  const auto target = std::ranges::find_if(targets, [&](auto& one) { return one.WaveId == currentWave && one.SpawnId == spawnId; });
  if (target == targets.end()) return;
  // Normal boxes fly first: with one normal and one rare box, index 0 is normal and index 1 is
  // rare.
  for (int i = 0; i < target->Normal + target->Rare; ++i) Fly(i, i >= target->Normal, position).Forget();
  targets.erase(target);
}

Task<> DropRewardPresenter::Fly(int order, bool isRare, Vec3 from) {
  co_await Delay(0.3f * static_cast<float>(order));
  const Ref<Object> box = &Copy(*rewardView);
  box->Get<Image>()->sprite = Sprite::Find(isRare ? "kit/drop_box_rare" : "kit/drop_box");
  // Converted after the delay, so that a late box starts where the camera shows the position at
  // that moment.
  const Vec3 start = GetViewportPosition(*box->Parent(), from);
  box->SetLocalPosition(start);
  box->SetActive(true);
  co_await MoveLocal(box, start + Vec3(0, 100), 0.4f, Ease::OutCirc);
  // The middle point is shifted from the halfway point, which bends the path.
  const Vec3 end = (isRare ? goldBoxPoint : silverBoxPoint)->LocalPosition(), middle = (start + end) * 0.5f + Vec3(100, 100);
  // Not awaited: the box shrinks during the flight, which takes the same 0.8 seconds.
  Scale(box, 0.4f, 0.8f);
  co_await MoveAlong(box, {middle, end}, 0.8f, Ease::InSine);
  box->Destroy();
  (isRare ? goldBoxNumImage : silverBoxNumImage)->SetNum(++counts[isRare]);
}

}  // namespace Velnor::Battle::UI
