/*
 * Fills the widgets that the PvP screens share, from data handed in by the caller or, for the
 * ticket count, from the PvP data store. The SetData methods copy values into child labels and
 * images and can be called again with new data. The OnStart methods add the subscriptions and tie
 * them to the view with AddTo. The icon views remember the id they were last given, so a long
 * press opens the details of what is shown at that moment.
 */
#include "pvp/pvp_parts.h"

#include "character/character_detail_window.h"
#include "common/color_type.h"
#include "common/text_manager.h"
#include "datastore/pvp_data_store.h"
#include "dialog/detail_dialogs.h"
#include "engine/motion/tween.h"
#include "masterdata/master_data_manager.h"
#include "media/sound_manager.h"

namespace Velnor {

void PvpRankIconImage::SetIcon(int rank) {
  const auto row = MasterDataManager::Get<MasterData::PvpRanks>().ListByKey(rank);
  // A rank without a master row keeps the previous sprite, while the name is still updated.
  if (row) baseImage->sprite = Sprite::Find("kit/" + row->Image);
  if (nameText) nameText->text = PvpRanksExtensions::NameOf(rank);
}

// The old icon turns away, and the new one is stamped in its place.
Task<> PvpRankIconImage::PlayRankUpAnimation(int nextRank) {
  const Ref<Object> icon = baseImage->object;
  // At x scale 0 the icon has no width, so the sprite can be swapped unseen. OutBack then
  // overshoots, so the stamp shrinks a little below full size before it settles at 1.
  co_await Scale(icon, Vec3(0, 1, 1), 0.15f, Ease::InQuad);
  SetIcon(nextRank);
  PlaySE(SEType::SeCmEvtPos);
  icon->transform.scale = Vec3(2.2f, 2.2f, 1);
  co_await Scale(icon, 1, 0.3f, Ease::OutBack);
}

void PvpStandingView::SetData(const PvpData& data) {
  rank->SetIcon(data.PvpRank);
  gauge->amount = data.RankRate();
  offsetPointText->text = TextManager::Format("COMMON_SET_COMMA_FRACTION", data.OffsetPvpPoint, data.OffsetNextPvpPoint);
  rankingText->text = data.GetRankingText();
  battlePowerText->text = data.GetBattlePowerText();
}

void PvpTicketView::OnStart() {
  ViewBase::OnStart();
  auto& store = Model::GetDataStore<Model::PvpDataStore>();
  // The argument is ignored because the text depends on several counters, which are read afresh
  // each time. With 0 free and 3 of 5 paid tickets it shows the paid title and 3/5; with none of
  // either, the paid title and a 0 in the Shorten colour.
  const auto show = [this, &store](int) {
    const bool isFree = *store.FreeTicketCount > 0;
    const int left = isFree ? *store.FreeTicketCount : *store.PaidTicketCount;
    titleText->text = Text(isFree ? "PVP_TICKET_FREE" : "PVP_TICKET_PAID");
    countText->text = TextManager::Format("COMMON_FRACTION",
                                          AddColorTag(std::to_string(left), left > 0 ? ColorType::CommonWhiteText : ColorType::Shorten),
                                          isFree ? *store.FreeTicketCountMax : *store.PaidTicketCountMax);
  };
  for (auto* count : {&store.FreeTicketCount, &store.FreeTicketCountMax, &store.PaidTicketCount, &store.PaidTicketCountMax})
    count->Subscribe(show).AddTo(*this);
}

void PvpBattleMemberIconView::SetData(int openLevel, bool isOpen, const Model::Character::CharacterData* data) {
  // An empty or locked slot gets the default id, which the long press handler checks. Without this
  // reset, a reused slot would open the character it held before.
  id = data ? data->Id : UserCharacterId();
  icon->object->SetActive(data != nullptr);
  emptyObj->SetActive(isOpen && !data);
  openCondObj->SetActive(!isOpen);
  openLevelText->text = TextManager::Format("PVP_BATTLEMEMBER_OPEN", openLevel);
  if (!data) return;
  icon->Refresh({.Category = AppConst::Category::Character, .ReferenceId = data->CharacterId.Value});
  levelText->text = TextManager::Format("COMMON_LEVEL_VALUE", data->Level);
}
void PvpBattleMemberIconView::OnStart() {
  ViewBase::OnStart();
  object->Get<Button>()->OnLongPress().Subscribe([this] {
    if (id == UserCharacterId()) return;
    PlaySE(SEType::SeDialogOpen);
    CharacterDetailWindowPresenter::ShowWindow(id).Forget();
  }).AddTo(*this);
}

void PvpBoostStillIconView::SetData(const PvpBoostStillData::Still& still) {
  id = still.Id;
  icon->Refresh({.Category = AppConst::Category::Still, .ReferenceId = still.Id.Value});
  // A still that isn't owned stays visible at 35% opacity.
  object->Get<CanvasGroup>()->alpha = still.IsOwned ? 1 : 0.35f;
  if (boostText) boostText->text = TextManager::Format("PVP_BOOSTSTILL_EFFECT_PERCENT", still.Value);
}
void PvpBoostStillIconView::OnStart() {
  ViewBase::OnStart();
  object->Get<Button>()->OnLongPress().Subscribe([this] {
    PlaySE(SEType::SeDialogOpen);
    StillDetailDialog::ShowDialog(id).Forget();
  }).AddTo(*this);
}

}  // namespace Velnor
