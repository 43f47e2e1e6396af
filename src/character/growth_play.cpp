/*
 * Plays the full-screen result of a growth step and returns to the scene behind a fade. Play fills
 * the view, starts the animator state for the result and waits for its end or a skip. Meanwhile
 * OnClipEvent answers the clip's events with sounds and, on "down", shows the defeat image that
 * Play stored.
 */
#include "character/growth_play.h"

#include "common/color_type.h"
#include "core/fade_manager.h"
#include "core/header.h"
#include "datastore/character_data.h"
#include "engine/core/clock.h"
#include "media/sound_manager.h"

namespace Velnor {

Task<> GrowthPlayView::Play(Model::Character::CharacterData after, Outcome outcome) {
  const auto [result, isHigh, text, before, now] = outcome;
  const bool isEvolution = result == GrowthResult::Evolution, hasFailed = result == GrowthResult::Failed;
  // Both poses derive from the original image name, so this comes before after.Image is replaced.
  defeat = IconLoader::InPose(after.Image, "defeat");
  const Subscription imageLoad = hasFailed ? IconLoader::Preload(ImageKind::CharacterCardImage, defeat) : Subscription();
  after.Image = IconLoader::InPose(after.Image, "victory");  // a failure begins like a success
  target->SetData(after);
  light->sprite = Sprite::Find(result == GrowthResult::GreatSuccess ? "gacha/burst_3" : isHigh ? "gacha/burst_2" : "gacha/burst_1");
  // The initial rarity wins: starting at 4 gives frame_3, rising from 3 to 4 gives frame_2.
  frame->sprite = Sprite::Find(after.InitialRarity > 3 ? "growth/frame_3" : after.Rarity > 3 ? "growth/frame_2" : "growth/frame_1");
  shards->SetActive(!hasFailed);
  crack->SetActive(hasFailed);
  stars->SetActive(isEvolution);
  numbers->SetActive(!isEvolution);
  // Rarity is already the new one: 4 shows the first three stars.
  for (std::size_t i = 0; i < oldStars.size(); ++i) oldStars[i]->SetActive(static_cast<int>(i) < after.Rarity - 1);
  word->text = text;
  from->text = before;
  to->text = now;
  to->color = GetColor(hasFailed ? ColorType::CommonWhiteText : ColorType::Bold);

  const auto showHeader = [](bool isShown) {
    Events::Execute<IHeader>([=](IHeader& header) { isShown ? header.ShowHeader() : header.HideHeader(); });
  };
  showHeader(false);
  object->SetActive(true);
  const auto animator = object->Get<Animator>();
  const std::string state = std::string(NameOf(result)) + (isEvolution ? "" : isHigh ? "High" : "Normal");
  animator->Play(state);
  if (co_await FirstOf(animator->WaitForState(), skipButton->OnClick().First()) == 1) {
    SoundManager::Instance()->SE->Stop();
    animator->Play(state, 0, 1);
    // A skip doesn't rely on the "down" event, so a failure gets its final image here.
    if (hasFailed) target->Show({.Image = defeat});
  }
  co_await FirstOf(Delay(isEvolution ? 2 : 2.5f), skipButton->OnClick().First());
  SoundManager::Instance()->SE->Stop();
  co_await FadeManager::Instance()->FadeOut();
  // The view is hidden and the header restored while the screen is still faded out.
  object->SetActive(false);
  showHeader(true);
  co_await FadeManager::Instance()->FadeIn();
}

void GrowthPlayView::OnClipEvent(const std::string& name, int) {
  if (name == "down") target->Show({.Image = defeat});
  // Names without a case of their own, "down" included, get the last sound.
  PlaySE(name == "light"   ? SEType::SeBattleHeal
         : name == "focus" ? SEType::SeTribefinish
         : name == "fire"  ? SEType::SeAdvAnyImpact03
         : name == "star"  ? SEType::SeGchFixedL
         : name == "up"    ? SEType::SeCmEvtPos
                           : SEType::SeCmEvtNeg);
}

}  // namespace Velnor
