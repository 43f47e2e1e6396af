/*
 * Compares the due times of events and rewards with the server's time in each frame, and claims
 * one when its icon is tapped. isEventplay lets one request run at a time and freezes the icons
 * meanwhile. Once the request has ended, the resident speaks, if it was an event, and the rewards
 * rise over his head.
 */
#include "housing/residents/event_presenter.h"

#include "datastore/api_access_data_store.h"
#include "housing/residents/character_root.h"
#include "media/sound_manager.h"

namespace Velnor::Vuvo2 {

void EventPresenter::Initialize(Ref<VuvoModel> itsModel, Ref<CharacterRoot> itsResidents) {
  model = itsModel;
  residents = itsResidents;
}

// Icons depend only on the server's time, so after a failed claim they reappear by themselves.
void EventPresenter::OnFrame() {
  VorbexBase::OnFrame();
  if (isEventplay) return;
  const DateTime now = Model::ServerNow();
  for (auto& setting : model->UserData.Characters())
    if (const auto one = residents->Find(setting.Character.ID))
      one->IconHolder->SetDue(setting.EventID && now >= setting.EventAt, now >= setting.RewardAt);
}

void EventPresenter::AddResident(Ref<VuvoCharacterView> one) {
  one->IconHolder->eventIcon->OnClick().Subscribe([=, this] { Claim(one, true).Forget(); }).AddTo(*one);
  one->IconHolder->rewardIcon->OnClick().Subscribe([=, this] { Claim(one, false).Forget(); }).AddTo(*one);
}

Task<> EventPresenter::Claim(Ref<VuvoCharacterView> one, bool isEvent) {
  const auto& settings = model->UserData.Characters();
  const auto setting = std::ranges::find(settings, one->ID(), [](auto& each) { return each.Character.ID; });
  if (isEventplay || setting == settings.end()) co_return;
  // Copied before the request, because setting points into the model's list, which can change
  // during the wait.
  const std::string words = isEvent ? setting->EventText : "";
  one->IconHolder->SetDue(false, false);
  if (isEvent) one->PlayCharaAnimation();

  isEventplay = true;
  // Resets the flag however the coroutine ends.
  Subscription playing([this] { isEventplay = false; });
  const auto rewards = co_await (isEvent ? model->GainEvent(one->ID()) : model->GainReward(one->ID()));
  // Ends here rather than with the function, so other residents' icons work again while this one
  // is still speaking.
  playing.Dispose();

  // The resident can be removed during each of these waits, so he is checked again after it.
  if (rewards && one && isEvent) co_await one->IconHolder->Say(words);
  if (rewards && one) co_await one->IconHolder->WaitUntilVisible();
  if (!rewards || !one) co_return;  // the request failed; or he has moved out, and the player has the rewards anyway
  PlaySE(isEvent ? SEType::SeCmEvtRelease : SEType::SeCmSfCrncyInc);
  co_await one->IconHolder->DisplayGainRewards(*rewards);
}

}  // namespace Velnor::Vuvo2
