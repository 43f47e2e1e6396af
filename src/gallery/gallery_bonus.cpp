/*
 * Lists the collection bonuses of a category, lets the player receive them and shows their totals
 * for each stat. GalleryBonusModel joins the master rows with the player's records in
 * GalleryBonusDataStore, and its static queries can be used without an instance. The presenter
 * subscribes to the store's Dict and refills the list and the badges when it changes, so receiving
 * a bonus only has to update the store. Both tab groups hold the current filter, which Refresh
 * reads back from them.
 */
#include "common/color_type.h"
#include "common/constants/characters.h"
#include "common/constants/gallery.h"
#include "common/text_manager.h"
#include "datastore/gallery_data_stores.h"
#include "dialog/common_dialog.h"
#include "framework/infinite_scroll_view.h"
#include "gallery/gallery_top.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/roster.h"
#include "net/endpoints/still.h"
#include "ui/gauge_bar.h"
#include "ui/tabs.h"

namespace Velnor {

using namespace Server::Const;
using Model::GetDataStore;
using Model::Gallery::GalleryBonusDataStore;
using State = AppConst::UserGalleryBonusState;

// Collection bonus: permanently increases a stat of all characters.
struct GalleryBonusItemData {
  MasterData::Row<MasterData::GalleryBonuses> GalleryBonus;
  // Target and current progress. Progress stays 0 as long as the player has no record for the
  // bonus.
  int Requireds = 0, Possessions = 0;
  // Id of the player's record, not of the master row; this is the one sent when receiving the
  // bonus.
  int64_t UserGalleryBonusId = 0;
  bool IsReceived = false;

  // Categories count from 1 and names from 0, so category 2 takes names[1], the attack text. The
  // order of the names therefore has to follow the category numbers, and a category outside 1 to 5
  // throws.
  std::string Detail() const {
    static constexpr const char* names[] = {"GALLERY_CHARACTER_DETAIL_TEXT_HP", "GALLERY_CHARACTER_DETAIL_TEXT_ATTACK",
                                            "GALLERY_CHARACTER_DETAIL_TEXT_DEFENCE", "GALLERY_CHARACTER_DETAIL_TEXT_CRITICA",
                                            "GALLERY_CHARACTER_DETAIL_TEXT_GUARD"};
    const int category = GalleryBonus->StatusCategory;
    if (category < 1 || category > std::ssize(names)) throw InvalidOperation(Format("BaseParametersにないカテゴリーの{0}が渡されました", category));
    return TextManager::Format("GALLERY_BONUS_DETAIL", Text(names[category - 1]), GalleryBonus->StatusUpValue);
  }
  // Needs an existing record as well as full progress: 3 of 3 with a record passes, 2 of 3
  // doesn't, and neither does a bonus whose record id is 0.
  bool IsReceivable() const { return !IsReceived && UserGalleryBonusId && Requireds == Possessions; }
};

class GalleryBonusModel : public NetworkModelBase {
 public:
  // Sorted: those that can be received come first.
  static std::vector<GalleryBonusItemData> GetBonuses(int category, bool isReceived) {
    const auto& records = *GetDataStore<GalleryBonusDataStore>().Dict;
    std::vector<GalleryBonusItemData> bonuses;
    for (auto& row : MasterDataManager::Get<MasterData::GalleryBonuses>()) {
      if (row.Category != category) continue;
      // Evolution bonuses have a target of 1 whatever the row's Count says; the other categories
      // use Count.
      GalleryBonusItemData item{.GalleryBonus = MasterDataManager::Get<MasterData::GalleryBonuses>().ListByKey(row.Id),
                                .Requireds = category == AppConst::GalleryBonusCategory::Evolution ? 1 : row.Count};
      // Rows without a record are kept with their defaults, so they appear among the bonuses not
      // yet received.
      if (const auto record = records.find(row.Id); record != records.end()) {
        item.Possessions = record->second.Count;
        item.UserGalleryBonusId = record->second.Id;
        item.IsReceived = record->second.State == State::Received;
      }
      if (item.IsReceived == isReceived) bonuses.push_back(item);
    }
    // False sorts before true, hence the negation; the id settles the order within each group. If
    // only 2 and 3 of the bonuses 1 to 3 can be received, the order is 2, 3, 1.
    std::ranges::sort(bonuses, {}, [](auto& bonus) { return std::pair(!bonus.IsReceivable(), bonus.GalleryBonus->Id); });
    return bonuses;
  }
  static int GetParameter(int parameter) {  // total of the received bonuses for this stat
    int sum = 0;
    for (auto& row : MasterDataManager::Get<MasterData::GalleryBonuses>()) {
      const auto& records = *GetDataStore<GalleryBonusDataStore>().Dict;
      const auto record = records.find(row.Id);
      // A bonus counts only after it has been received. Two received rows of 5 and 3 give 8, and a
      // third that is merely ready adds nothing.
      if (row.StatusCategory == parameter && record != records.end() && record->second.State == State::Received) sum += row.StatusUpValue;
    }
    return sum;
  }
  // Expects the id of the player's record. The bonus is stored before the battle powers are
  // calculated, because it raises a stat; on failure neither is touched.
  Task<bool> RequestGetGalleryBonus(int64_t id) {
    const auto reply = co_await CallApi(Models::ReceiveGalleryBonusRequest{id}, Server::Gallery::GalleryReceiveGalleryBonusPost);
    if (!reply || !EnsureDelivered(reply->UserGalleryBonus)) co_return false;
    UpdateUserGalleryBonuses(reply->UserGalleryBonus);
    CalcBattlePowers();
    co_return true;
  }
  LAYOUT_OF(NetworkModelBase, GalleryBonusModel);
};

// ---------------------------------------------------------------- totals

struct GalleryBonusDialogParameter {
  std::vector<int> Values;  // hit points, attack, defense, critical, guard
};
class GalleryBonusDialogView : public ClosableDialogViewBase<GalleryBonusDialogParameter> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, GalleryBonusDialogView, values);

 protected:
  // Labels and totals are matched by position, so Values needs at least as many entries as there
  // are labels. A total of 0 stays white, and from 1 on it gets the positive color.
  void SetParameters(const GalleryBonusDialogParameter& parameter) override {
    for (std::size_t i = 0; i < values.size(); ++i) {
      values[i]->text = TextManager::Format("COMMON_PLUS", parameter.Values[i]);
      values[i]->color = GetColor(parameter.Values[i] < 1 ? ColorType::CommonWhiteText : ColorType::Positive);
    }
  }

 private:
  std::vector<Ref<Label>> values;
};

// ---------------------------------------------------------------- bonus list

class GalleryBonusScrollItemView : public TypedViewBase<GalleryBonusItemData> {
 public:
  Ref<VelnorButton> receiveButton;
  Ref<Label> descriptionText, detailText, progressText;
  Ref<GaugeBar> progressGauge;
  Ref<Object> progress, ready, received;
  LAYOUT_OF(ViewBase, GalleryBonusScrollItemView, receiveButton, descriptionText, detailText, progressText, progressGauge, progress,
            ready, received);
  // Cells are reused for other bonuses while scrolling, so each part is set in both directions,
  // and nothing of the previous bonus remains visible.
  void Refresh(const GalleryBonusItemData& next) override {
    TypedViewBase::Refresh(next);
    data = next;
    object->name = "bonus" + std::to_string(data.GalleryBonus->Id);  // for test scripts
    descriptionText->text = data.GalleryBonus->Description;
    detailText->text = data.Detail();
    progressText->text = TextManager::Format("COMMON_FRACTION", data.Possessions, data.Requireds);
    // A target of 0 is raised to 1 to avoid dividing by zero, and the result is capped at a full
    // gauge. Progress of 3 with a target of 4 gives 0.75.
    progressGauge->amount = std::min(1.0f, static_cast<float>(data.Possessions) / static_cast<float>(std::max(1, data.Requireds)));
    progress->SetActive(!data.IsReceived && data.UserGalleryBonusId);  // id 0: the server doesn't count this bonus yet
    ready->SetActive(data.IsReceivable());
    receiveButton->object->SetActive(data.IsReceivable());
    received->SetActive(data.IsReceived);
  }
  // The bonus that the cell shows now; the presenter reads it when the button is tapped.
  GalleryBonusItemData data;
};

class GalleryBonusPresenter : public GalleryPresenterBase {
 public:
  Ref<GalleryBonusModel> bonusModel;
  Ref<InfiniteScrollView> bonusView;
  Ref<TabButtonGroup> categoryView, bonusReceiveTab;
  Ref<VelnorButton> detailButton;
  Ref<Object> emptyObject;
  std::vector<Ref<Object>> infoImages;  // badges of the category tabs
  LAYOUT_OF(GalleryPresenterBase, GalleryBonusPresenter, bonusModel, bonusView, categoryView, bonusReceiveTab, detailButton,
            emptyObject, infoImages);

 protected:
  void Initialize() override {
    categoryView->OnClickTab().Subscribe([this](int index) {
      // The selection has to change before Refresh, which reads it. Only a change of category also
      // scrolls back to the top.
      categoryView->Select(index);
      Refresh();
      bonusView->ScrollTo(0);
    }).AddTo(*this);
    bonusReceiveTab->OnClickTab().Subscribe([this](int index) {
      bonusReceiveTab->Select(index);
      Refresh();
    }).AddTo(*this);
    detailButton->OnClick().Subscribe([] {
      GalleryBonusDialogParameter totals;
      // Walks the stats from Hp to Guard in numeric order, which has to agree with the order of
      // the dialog's labels.
      for (int parameter = AppConst::BaseParameters::Hp; parameter <= AppConst::BaseParameters::Guard; ++parameter)
        totals.Values.push_back(GalleryBonusModel::GetParameter(parameter));
      CustomDialog<GalleryBonusDialogView>::Show(std::move(totals)).Forget();
    }).AddTo(*this);
    bonusView->OnInstantiateItem.Subscribe([this](const Ref<Object>& cell) {
      const auto row = cell->Get<GalleryBonusScrollItemView>();
      // Subscribed once for each cell, when it is created. The lambda looks up row->data at the
      // time of the tap, so a reused cell receives the bonus it currently shows.
      row->receiveButton->OnClick().Subscribe([=, this] { Receive(row->data).Forget(); }).AddTo(*row);
    }).AddTo(*this);
  }
  void Show() override {
    // Both tabs are selected before the subscription, because the Refresh subscribed below depends
    // on them.
    categoryView->Select(0);
    bonusReceiveTab->Select(0);
    GetDataStore<GalleryBonusDataStore>().Dict.Subscribe([this] { Refresh(); }).AddTo(*this);
  }

 private:
  void Refresh() {
    // Tab indexes start at 0 and categories at 1, so the first tab shows category 1. On the other
    // tab group, index 1 stands for received bonuses.
    auto bonuses = GalleryBonusModel::GetBonuses(categoryView->Selected() + 1, bonusReceiveTab->Selected() == 1);
    // Has to be read before the list is moved into the scroll view.
    emptyObject->SetActive(bonuses.empty());
    bonusView->Refresh(std::move(bonuses));
    // Badges look at the unreceived bonuses of each category, regardless of the tabs selected.
    for (int i = 0; i < static_cast<int>(infoImages.size()); ++i)
      infoImages[i]->SetActive(std::ranges::any_of(GalleryBonusModel::GetBonuses(i + 1, false), &GalleryBonusItemData::IsReceivable));
  }
  // Takes the bonus by value: the list is refilled during the waits, and the cell may show another
  // one by the time the notice needs its text.
  Task<> Receive(GalleryBonusItemData bonus) {
    if (!co_await bonusModel->RequestGetGalleryBonus(bonus.UserGalleryBonusId)) co_return;
    co_await model->RequestGalleryApi();  // loads the next bonus, which has just started
    co_await CommonDialog::ShowNoticeDialog(Text("PVP_REWARD_GET_BUTTON"), Text("GALLERY_BONUS_RESULT_DESCRIPTION") + "\n" + bonus.Detail(),
                                            {}, Size::Small);
  }
};

class GalleryBonusScene : public PresentedScene {
 public:
  // Adds no behavior to PresentedScene; the screen's logic is in the presenter.
  LAYOUT_OF(PresentedScene, GalleryBonusScene);
};

}  // namespace Velnor
