/*
 * Colors the preview values by the sign of their change and plays the short animation after an
 * upgrade. SetChanges keeps the differences and PlayStrengthenAnimation reads them later to choose
 * which labels bounce, so without an earlier SetChanges no label moves.
 */
#include "unit/status_overview.h"

#include "common/color_type.h"
#include "core/fade_manager.h"
#include "engine/motion/tween.h"
#include "media/sound_manager.h"

namespace Velnor {

Color ColorOfChange(int change) {
  return GetColor(change > 0 ? ColorType::Increase : change < 0 ? ColorType::Decrease : ColorType::CommonWhiteText);
}

// `next` needs an entry for each of afterTexts, since the loop runs over the labels and indexes
// the changes.
void StatusOverviewBase::SetChanges(std::vector<int> next) {
  changes = std::move(next);
  for (std::size_t i = 0; i < afterTexts.size(); ++i) afterTexts[i]->color = ColorOfChange(changes[i]);
}

// Enlarges an object by the factor `from`, then shrinks it back to its size.
static void Land(const Ref<Object>& object, float from, float delay) {
  const Vec3 size = object->transform.scale;
  object->transform.scale = size * from;
  Scale(object, size, 0.25f).SetDelay(delay);
}

Task<> StatusOverviewBase::PlayStrengthenAnimation(bool isLevelUp) {
  FadeManager::Instance()->BlockInput();
  const Subscription block([] { FadeManager::Instance()->UnblockInput(); });
  PlaySE(SEType::SeCmEvtPos);
  const auto light = shine->Get<CanvasGroup>();
  shine->SetActive(true);
  light->alpha = 0;
  levelUp->SetActive(isLevelUp);
  if (isLevelUp) Land(levelUp, 1.6f, 0);
  // Raised before each use: the first changed label lands after 0.21 s, the second after 0.27 s.
  // Unchanged labels take no slot.
  float delay = 0.15f;
  for (std::size_t i = 0; i < changes.size(); ++i)
    if (changes[i]) Land(afterTexts[i]->object, 1.3f, delay += 0.06f);
  co_await Fade(light, 1, 0.12f);
  co_await Delay(isLevelUp ? 1.4f : 0.4f);
  co_await Fade(light, 0, 0.3f);
  shine->SetActive(false);
  levelUp->SetActive(false);
}

}  // namespace Velnor
