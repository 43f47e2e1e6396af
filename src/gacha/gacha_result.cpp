/*
 * Shows what a draw produced and waits for the player's decision. The presenter passes the items
 * to GachaResultView, which picks the layout for characters or stills, fills its icons and chooses
 * between the bar for redraws and the normal one. SetView has to come before Show, because Show
 * starts an entrance animation that uses the icons, the rarest result and the flags stored by
 * Refresh. Answer then turns the next button click into a GachaResultAnswer.
 */
#include "gacha/gacha_result.h"

#include "common/constants/characters.h"
#include "common/text_manager.h"
#include "core/fade_manager.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "media/sound_manager.h"

namespace Velnor {

using Items = std::vector<Models::GachaItemObject>;

// ---------------------------------------------------------------- result cards

void GachaRewardIconView::Refresh(const Models::GachaItemObject& item) {
  const auto mode = GachaUtility::GetRarityMode(item);
  // Rarity 3 switches on the stars 0, 1 and 2 and switches off the rest.
  for (std::size_t i = 0; i < stars.size(); ++i) stars[i]->SetActive(static_cast<int>(i) < item.Rarity);
  isNewIcon->SetActive(item.IsNew == 1);
  effectRare->SetActive(mode == GachaRarityMode::Rare);
  effectSuperRare->SetActive(mode == GachaRarityMode::SuperRare);
  nameText->text = RewardUtility::MakeDispItemName(ToItem(item));
  // The presence of `special` tells which layout this is. An item is a thing if it isn't of the
  // layout's own category, so even a still counts as one in the layout for characters.
  const bool isThing = item.CategoryId != (special ? AppConst::Category::Character : AppConst::Category::Still);
  thing->object->SetActive(isThing);
  rewardIcon->object->SetActive(!isThing);
  if (isThing) thing->Refresh(GachaUtility::IconOf(item));
  if (special) ShowCard(item, isThing);
  else if (!isThing) imageLoad = IconLoader::LoadStillIcon(RewardUtility::ImageOf(ToItem(item)), *rewardIcon);
}

void GachaRewardIconView::ShowCard(const Models::GachaItemObject& item, bool isThing) {
  const bool isSpecial = !isThing && GachaUtility::GetRarityMode(item) == GachaRarityMode::SuperRare;
  // Other rarities are clamped to the range of the frame pictures, so 0 uses frame 1 and 7 uses
  // frame 6.
  const std::string face = std::to_string(isSpecial ? 6 : std::clamp(item.Rarity, 1, 6));  // 6: the rainbow frame
  back->sprite = Sprite::Find("kit/drawn_back_" + face);
  frame->sprite = Sprite::Find("kit/drawn_" + face);
  special->SetActive(isSpecial);
  attribute->object->SetActive(!isThing);
  // A thing has no character row to take the attribute and the picture from.
  if (isThing) return;
  const auto& row = MasterDataManager::Get<MasterData::Characters>().FindOrEmpty(item.ReferenceId);
  attribute->Show({.Attribute = MasterConst::Attribute(row.Attribute)});
  imageLoad = IconLoader::Load(ImageKind::CharacterDrawn, row.IconName, *rewardIcon);
}

// Shrinks the icon from 1.2 times its size to its normal size while fading it in. Both tweens
// share delay and duration, so waiting for the returned fade covers the scaling too.
Tween GachaRewardIconView::Land(float delay) {
  constexpr float from = 1.2f, duration = 0.2f;
  // Remembered at the first call. Reading it each time could pick up the enlarged scale of an
  // unfinished animation and make the icon grow with every draw.
  if (!naturalScale) naturalScale = object->transform.scale;
  object->transform.scale = *naturalScale * from;
  Scale(object, *naturalScale, duration).SetDelay(delay);
  return Fade(object->Get<CanvasGroup>(), 1, duration).SetDelay(delay);
}

void GachaRewardView::Refresh(const Items& items) {
  if (items.empty()) throw ArgumentError("要素数0のガチャ結果配列が渡されました");
  // Pairs compare by mode first, and rarity decides between equal modes. Among full ties
  // max_element returns the first item.
  const auto rank = [](auto& item) { return std::pair(GachaUtility::GetRarityMode(item), item.Rarity); };
  best = static_cast<std::size_t>(std::ranges::max_element(items, {}, rank) - items.begin());
  isRare = GachaUtility::GetRarityMode(items[best]) != GachaRarityMode::Normal;
  shown = items.size() == 1 ? std::vector{onceRewardIcon} : tenRewardIcons;
  onceRewardIcon->object->SetActive(false);
  for (auto& icon : tenRewardIcons) icon->object->SetActive(false);
  // With fewer results than icons, such as 7 for ten icons, the surplus icons stay hidden.
  shown.resize(std::min(shown.size(), items.size()));
  for (std::size_t i = 0; i < shown.size(); ++i) {
    shown[i]->Refresh(items[i]);
    shown[i]->object->SetActive(true);
    // The icon is active but transparent until Land fades it in.
    shown[i]->object->Get<CanvasGroup>()->alpha = 0;
  }
  rays->SetActive(false);
}

Task<> GachaRewardView::Arrive() {
  constexpr float gap = 0.06f, suspense = 0.3f;
  float delay = 0;
  for (std::size_t i = 0; i < shown.size(); ++i) {
    if (i == best) continue;
    // Not awaited, so the entrances overlap, each starting 0.06 seconds after the one before.
    shown[i]->Land(delay);
    delay += gap;
  }
  // With ten results the other nine start between 0 and 0.48 seconds, and the best one at 0.54, or
  // at 0.84 if it is rare. A single result has a delay of 0 and gets no extra pause. The best one
  // starts last, so waiting for it is enough.
  co_await shown[best]->Land(delay + (delay && isRare ? suspense : 0));
  if (!isRare) co_return;
  PlaySE(SEType::SeGchFixedL);
  rays->transform.position = shown[best]->object->transform.position;
  rays->SetActive(true);
}

// ---------------------------------------------------------------- result view

void GachaResultView::Set(const Items& items, const GachaResultParameter& result) {
  const auto& before = result.Before;
  const bool isCharacter = before.Gacha.Category == AppConst::Category::Character;
  if (!isCharacter && before.Gacha.Category != AppConst::Category::Still)
    throw InvalidOperation(Format("無効なガチャタイプ : {0}", before.Gacha.Category));
  characterRewardView->object->SetActive(isCharacter);
  stillRewardView->object->SetActive(!isCharacter);
  // Arrive works on this view, so Set has to run first.
  shown = isCharacter ? characterRewardView : stillRewardView;
  shown->Refresh(items);
  confirmRoot->SetActive(before.IsRedraw());
  buttonView->SetActive(!before.IsRedraw());
  if (before.IsRedraw()) return SetRedrawMessage(items);
  // A copy, since the currency is replaced for display only.
  auto paid = before;
  if (paid.Detail.Category == AppConst::Category::Currency)
    paid.Detail.ReferenceId = AppConst::CurrencyId::FreeCrystal;  // SetLabels then shows free and paid crystals
  currencies->SetLabels({paid});
  SetOneMoreButton(result);
}

void GachaResultView::SetRedrawMessage(const Items& items) {
  const bool isOne = items.size() == 1;
  if (items[0].CategoryId == AppConst::Category::Character) {
    const std::string name = RewardUtility::MakeDispItemName(ToItem(items[0]));
    confirmMessage->text = TextManager::Format("GACHA_RESULT_COMMIT_CONFIRM_MESSAGE", name, isOne ? "" : Text("GACHA_RESULT_AND_OTHERS"));
  } else {
    confirmMessage->text = "";
  }
  warningMessage->text = TextManager::Format("GACHA_RESULT_WARNING_MESSAGE", items.size());
}

// Offers to repeat the draw if it is still available and payable. Free draws with a limit are only offered on the gacha's page.
void GachaResultView::SetOneMoreButton(const GachaResultParameter& result) {
  // After the draw the record may be gone, so it is tested before anything is asked of it.
  const auto& after = result.After;
  const int times = result.PlayTimes;
  const bool isOffered = after && after->IsOffered(times) && after->HasTickets(times) && !after->IsWaitResale() &&
                         !(after->IsFree(times) && after->IsPurchaseLimit());
  // Hidden first, so that a button from an earlier draw doesn't remain when no repeat is offered.
  oneMoreGachaButton->object->SetActive(false);
  if (isOffered) oneMoreGachaButton->Set(*after, times);
}

// ---------------------------------------------------------------- transitions

void GachaResultPresenter::SetView(const Items& items, const GachaResultParameter& result) {
  view->object->SetActive(true);
  view->Set(items, result);
}

Task<> GachaResultPresenter::Show() {
  // Kept in a member instead of being awaited, so that Arrival can wait for it separately.
  arrival = view->Arrive();
  co_await FadeManager::Instance()->FadeIn();
}

// Leaves the screen faded out; the caller has to fade in again once the next view is ready.
Task<> GachaResultPresenter::CloseView() {
  co_await FadeManager::Instance()->FadeOut();
  view->object->SetActive(false);
}

// Completes with the first click on one of the four buttons. Each further decision needs a new
// call.
Task<GachaResultAnswer> GachaResultPresenter::Answer() const {
  using enum GachaResultAnswer;
  return Merge(view->finishButton->OnClick().As(Finish), view->oneMoreGachaButton->OnClickGachaButton.As(OneMore),
               view->redrawButton->OnClick().As(Redraw), view->commitButton->OnClick().As(Commit)).First();
}

}  // namespace Velnor
