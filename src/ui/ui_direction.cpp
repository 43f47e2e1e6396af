#include "ui/ui_direction.h"

namespace Velnor {

static Task<> StableFrames() {
  for (int i = 0; i < 3; ++i) co_await NextFrame();
}

// Calls it with the share of the time that has passed, in every frame, the last time with 1.
static Task<> Along(float duration, std::function<void(float)> step) {
  for (float passed = 0; passed < duration;) {
    passed = std::min(passed + FrameTime(), duration);
    step(passed / duration);
    co_await NextFrame();
  }
}

Task<> UIDirection::EnterScreenByFade(Ref<CanvasGroup> group, bool enter) {
  group->alpha = enter ? 0 : 1;
  co_await StableFrames();
  co_await Along(screenEnterFadeTime, [=](float t) { group->alpha = enter ? t : 1 - t; });
}

void UIDirection::HideScreen(const Object& block) {
  if (const auto group = block.Get<CanvasGroup>()) group->alpha = 0;
}

static Task<> MoveBlock(Ref<Object> block, Vec2 direction, bool isEnter) {
  const auto group = block->Get<CanvasGroup>();
  const Vec3 base = block->transform.position, away = base + Vec3(Canvas::reference * Vec2(0.25f, 0.125f) * direction);
  const auto place = [=](float t) {
    const float there = isEnter ? t : 1 - t;
    if (group) group->alpha = there;
    block->transform.position = Lerp(away, base, there);
  };
  place(0);
  for (float passed = 0; passed < UIDirection::blockEnterTime && !UIDirection::InterruptionEnterScreenByMoving;) {
    passed = std::min(passed + FrameTime(), UIDirection::blockEnterTime);
    place(passed / UIDirection::blockEnterTime);
    co_await NextFrame();
  }
  if (group) group->alpha = isEnter ? 1 : 0;
  block->transform.position = base;  // one that has left is invisible at its own place
}

static Task<> MoveBlocks(std::vector<std::pair<Ref<Object>, Vec2>> blocks, bool isEnter) {
  std::vector<Task<>> moves;
  for (auto& [block, direction] : blocks) moves.push_back(MoveBlock(block, direction, isEnter));
  co_await AllOf(std::move(moves));
}

Task<> UIDirection::EnterScreenByMoving(Blocks blocks, bool isEnter) {
  std::vector<std::pair<Ref<Object>, Vec2>> uppers, sides, centers;
  for (auto& block : blocks.uppers) uppers.emplace_back(block, Vec2(0, 1));
  for (auto& block : blocks.lefts) sides.emplace_back(block, Vec2(-1, 0));
  for (auto& block : blocks.rights) sides.emplace_back(block, Vec2(1, 0));
  for (auto& block : blocks.centers) centers.emplace_back(block, Vec2());
  for (auto* group : {&uppers, &sides, &centers}) {
    for (auto& [block, direction] : *group)
      if (const auto canvasGroup = block->Get<CanvasGroup>()) canvasGroup->alpha = isEnter ? 0 : 1;
  }
  if (isEnter && blocks.list) HideScreen(*blocks.list->content);
  co_await StableFrames();
  co_await MoveBlocks(std::move(uppers), isEnter);
  co_await MoveBlocks(std::move(sides), isEnter);
  co_await MoveBlocks(std::move(centers), isEnter);
  if (blocks.list) co_await EnterRowList(blocks.list, isEnter);
  InterruptionEnterScreenByMoving = false;
}

static Rect WorldBounds(const Object& object) {
  const Matrix world = object.ToWorld();
  const Rect own = object.Frame().Bounds();
  const Vec3 low = world.Point({own.x, own.y}), high = world.Point({own.x + own.width, own.y + own.height});
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}
static bool Overlap(const Rect& a, const Rect& b) {
  return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

Task<> UIDirection::EnterRowList(Ref<ScrollArea> list, bool enter) {
  std::vector<Ref<CanvasGroup>> groups;
  const auto add = [&](const Object& object) {
    if (const auto group = object.Get<CanvasGroup>()) groups.push_back(group);
  };
  if (enter) add(*list->content);
  const Rect visible = WorldBounds(*list->content);
  for (const Object* row : list->content->Children())
    if (Overlap(WorldBounds(*row), visible)) add(*row);
  if (list->scrollbar) add(*list->scrollbar->object);
  if (!enter) add(*list->content);
  for (auto& group : groups) group->alpha = enter ? 0 : 1;
  co_await StableFrames();

  const float duration = listEnterItemEtenrTime + listEnterItemEtenrGap * static_cast<float>(groups.size() - 1);
  if (!groups.empty()) {
    co_await Along(duration, [=](float part) {
      for (std::size_t i = 0; i < groups.size(); ++i) {
        const float t = Clamp01((part * duration - listEnterItemEtenrGap * static_cast<float>(i)) / listEnterItemEtenrTime);
        if (groups[i]) groups[i]->alpha = enter ? t : 1 - t;
      }
    });
  }
  for (auto& group : groups)
    if (group) group->alpha = 1;  // after leaving too: the rows come back with the next entrance
}

Task<> UIDirection::EnterSlideMenuMoving(Ref<Object> block, Vec2 direction) {
  const Vec3 from = block->transform.position, to = from + Vec3(block->Size() * direction);
  co_await Along(blockEnterTime,
                 [=](float t) { block->transform.position = t < 1 ? Lerp(from, to, 1 - (1 - t) * (1 - t)) : to; });
}

}  // namespace Velnor
