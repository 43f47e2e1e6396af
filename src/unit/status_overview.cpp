#include "unit/status_overview.h"

#include "common/color_type.h"
#include "engine/motion/tween.h"
#include "media/sound_manager.h"

namespace Velnor {

void StatusOverviewBase::SetChanges(const std::vector<int>& changes) {
  for (std::size_t i = 0; i < afterTexts.size(); ++i)
    afterTexts[i]->color = GetColor(changes[i] > 0 ? ColorType::Increase : changes[i] < 0 ? ColorType::Decrease : ColorType::CommonWhiteText);
}

Task<> StatusOverviewBase::PlayStrengthenAnimation(bool isLevelUp) {
  PlaySE(SEType::SeCmEvtPos);
  const auto light = shine->Get<CanvasGroup>();
  shine->SetActive(true);
  levelUpText->object->SetActive(isLevelUp);
  light->alpha = 0;
  const Vec3 size = person->transform.scale;
  Scale(person, size * 1.05f, 0.12f).OnComplete([person = person, size] { Scale(person, size, 0.3f); });
  co_await Fade(light, 1, 0.12f);
  co_await Delay(isLevelUp ? 0.7f : 0.25f);
  co_await Fade(light, 0, 0.3f);
  shine->SetActive(false);
}

}  // namespace Velnor
