/*
 * Shows a gauge with reward boxes for the number of characters or stills collected, and hands out
 * the rewards. The model combines possession counts, master milestones and the stored reward
 * states into one data object, from which ShowBoxes builds all boxes anew. A tap leads to Open,
 * which explains the state or plays the clip, requests the reward and finally calls ShowBoxes
 * again. The view keeps no progress of its own, so what it shows comes from the data stores each
 * time.
 */
#include "gallery/count_bonus.h"

#include "common/text_manager.h"
#include "core/loading_manager.h"
#include "datastore/gallery_data_stores.h"
#include "dialog/reward_dialogs.h"
#include "engine/scene/template.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/master_utility.h"
#include "masterdata/tables/roster.h"
#include "media/sound_manager.h"
#include "net/endpoints/still.h"
#include "ui/overlay_text.h"

namespace Velnor {

using namespace Model::Gallery;
using Model::GetDataStore;
using State = AppConst::UserGalleryBonusState;
using CountType = AppConst::GalleryCountType;

// ---------------------------------------------------------------- progress

// The gauge shows a section of the milestones; its length is in the master table. The section starts at the last milestone up to which all
// rewards have been received, but never extends beyond the total number of characters or stills.
GalleryCountBonusData GalleryCountBonusModel::GetCountBonusDataByBonusType(CountType type) {
  const auto count = [](auto& store) {
    return GalleryCountBonusData{.PossessionNum = store.GetPossessionKindNum(), .TotalNum = store.GetTotalKindNum()};
  };
  auto data = type == CountType::Still ? count(GetDataStore<GalleryStillDataStore>()) : count(GetDataStore<GalleryCharacterDataStore>());
  const DateTime now = DateTime::Now();
  const auto& gauges = MasterDataManager::Get<MasterData::GalleryCountGauges>();
  // The start of the period is included and its end is not, so adjoining periods never match
  // together. Without a current row MaxValue stays 0 and no boxes are listed, but the counts are
  // still returned.
  const auto gauge = std::ranges::find_if(gauges, [&](auto& row) {
    return row.Type == type && MasterUtility::DateTimeFromMaster(row.StartAt) <= now && now < MasterUtility::DateTimeFromMaster(row.EndAt);
  });
  if (gauge == gauges.end()) return data;
  data.MaxValue = std::min(data.TotalNum, gauge->MaxGauge);

  std::vector<const MasterData::GalleryCountBonusT*> steps =
      MasterDataManager::Get<MasterData::GalleryCountBonuses>().FindAll(&MasterData::GalleryCountBonusT::Type, int(type));
  // The search for the start stops at the first reward not yet received, so it depends on
  // ascending milestones.
  std::ranges::sort(steps, {}, &MasterData::GalleryCountBonusT::Value);
  const auto stateOf = [&](auto& row) -> int {
    const int state = GetDataStore<GalleryCountBonusDataStore>().GetGalleryBonusStateForId(row.Id, type);
    // A milestone that has been reached counts as cleared even if its stored state is still None.
    // After this, None means that the player has too few.
    return state == State::None && row.Value <= data.PossessionNum ? State::Cleared : state;
  };
  int start = 0;
  for (auto* row : steps) {
    if (stateOf(*row) != State::Received) break;
    start = row->Value;
  }
  // With 100 in total, a length of 30 and rewards received up to 20, the section runs from 20 to
  // 50, and 27 collected give a progress of 7. With rewards received up to 90, the start is pulled
  // back to 70 so that the section ends at 100.
  start = std::min(start, data.TotalNum - data.MaxValue);
  data.MinValue = std::clamp(data.PossessionNum - start, 0, data.MaxValue);
  for (auto* row : steps) {
    // The start itself belongs to the previous section, while the end is included with offset 1.
    // If MaxValue is 0, this skips each row, so the division below never sees a zero.
    if (row->Value <= start || row->Value > start + data.MaxValue) continue;
    data.ItemDataList.push_back({.CountBonusId = row->Id,
                                 .AchieveNum = row->Value,
                                 .BonusState = stateOf(*row),
                                 .IsSilver = row->Image == "silver_box",
                                 .Offset = static_cast<float>(row->Value - start) / static_cast<float>(data.MaxValue),
                                 .Bonus = ToItem(*row)});
  }
  return data;
}

Task<std::vector<CommonItem>> GalleryCountBonusModel::GetCountBonusItem(int countBonusId) {
  const auto reply =
      co_await CallApi(Models::ReceiveGalleryCountBonusRequest{countBonusId}, Server::Gallery::GalleryReceiveGalleryCountBonusPost);
  // The check has to precede the dereference of UserGalleryCountBonus below. Storing the new state
  // before returning is what makes the next ShowBoxes draw this box as received.
  if (!reply || !EnsureDelivered(reply->UserGalleryCountBonus)) co_return {};
  UpdateUser(reply->User);
  GetDataStore<GalleryCountBonusDataStore>().Apply(*reply->UserGalleryCountBonus);
  co_return reply->BonusItems;
}

// ---------------------------------------------------------------- boxes

void GalleryCountBonusItemView::ShowBox(bool isOpen) {
  // The bools serve as indexes: the first row is for boxes that aren't silver, and the second
  // column holds the open lids.
  static constexpr const char* boxes[2][2] = {{"kit/drop_box_rare", "kit/drop_box_rare_open"}, {"kit/drop_box", "kit/drop_box_open"}};
  box->sprite = Sprite::Find(boxes[data.IsSilver][isOpen]);
}

void GalleryCountBonusItemView::Show(const GalleryCountBonusItemData& next) {
  data = next;
  object->name = "box" + std::to_string(data.CountBonusId);  // for test scripts
  object->transform.anchorMin.x = object->transform.anchorMax.x = data.Offset;
  achieveNum->text = TextManager::Format("COMMON_SET_COMMA", data.AchieveNum);
  glow->SetActive(data.BonusState == State::Cleared);
  box->color.a = data.BonusState == State::Received ? 0.5f : 1;
  ShowBox(data.BonusState == State::Received);
}

// Reacts to any event of the clip, whatever its name or number, so a second event would repeat the
// sound. Only the picture changes here; the state in data stays as it was.
void GalleryCountBonusItemView::OnClipEvent(const std::string&, int) {
  PlaySE(SEType::SeCmEvtRelease);
  ShowBox(true);
}

void GalleryCountBonusView::ShowBoxes() {
  for (auto& box : boxes) box->DetachAndDestroy();
  boxes.clear();
  const auto data = GalleryCountBonusModel::GetCountBonusDataByBonusType(ofStills ? CountType::Still : CountType::Character);
  possessionNum->text = TextManager::Format("COMMON_SET_COMMA_FRACTION", data.PossessionNum, data.TotalNum);
  gauge->object->Parent()->SetActive(data.MaxValue > 0);
  gauge->amount = data.MaxValue ? static_cast<float>(data.MinValue) / static_cast<float>(data.MaxValue) : 0;
  for (auto& item : data.ItemDataList) {
    const auto box = Copy(*rewardBox->object, rewardBox->object->Parent()).Get<GalleryCountBonusItemView>();
    box->object->SetActive(true);
    box->Show(item);
    box->object->Get<VelnorButton>()->OnClick().Subscribe([=, this] {
      // All boxes share this one task, so taps are ignored while another box is being opened,
      // including its request and dialogs.
      if (!opening.IsRunning()) opening = Open(box);
    }).AddTo(*box);
    boxes.push_back(box->object);
  }
}

Task<> GalleryCountBonusView::Open(Ref<GalleryCountBonusItemView> box) {
  // A copy, because the values are needed after several waits and shouldn't depend on the box.
  const auto item = box->Data();
  if (item.BonusState == State::Received) {
    OverLayText::Show(Text("GALLERY_COUNTBONUS_RECIEVED_ITEM"));
    co_return;
  }
  if (item.BonusState == State::None) {
    const char* condition = ofStills ? "GALLERY_COUNTBONUS_CONDITION_STILL" : "GALLERY_COUNTBONUS_CONDITION_CHARACTER";
    // Only previews the reward together with the number required; nothing is requested.
    co_return co_await RewardDialogs::ShowReward(item.Bonus, TextManager::Format(condition, item.AchieveNum));
  }
  {
    // The enclosing braces remove the cover once the clip has ended, before the request and the
    // reward dialogs.
    const auto cover = LoadingManager::CreateConnectingNoMessageTypeView();  // blocks input during the animation
    co_await box->PlayOpen();
  }
  const auto rewards = co_await model->GetCountBonusItem(item.CountBonusId);
  const bool isPresent = item.Bonus.CategoryId != AppConst::Category::Currency;  // everything except currency is sent to the present box
  if (!rewards.empty()) co_await RewardDialogs::ShowRewards(rewards, isPresent ? Text("MISSION_REWARD_DIALOG_PRESENT_BOX") : "");
  ShowBoxes();  // closes the box again if the request failed
}

}  // namespace Velnor
