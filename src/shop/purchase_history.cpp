/*
 * Loads the player's three histories with a single request and shows them in a dialog with tabs
 * and pages. ShowWindow awaits the reply and passes its data to the dialog, where SetParameters
 * turns the three lists into rows of one common type. Tab clicks and page turns then all go
 * through Show, which cuts the wanted page out of these rows, so browsing needs no further
 * request.
 */
#include "shop/purchase_history.h"

#include "calls/network_model_base.h"
#include "common/constants.h"
#include "common/game_constants.h"
#include "datastore/user_data_store.h"
#include "dialog/dialog.h"
#include "engine/scene/scenes.h"
#include "framework/infinite_scroll_view.h"
#include "net/endpoints/shop.h"
#include "ui/pager.h"
#include "ui/reward.h"
#include "ui/tabs.h"

namespace Velnor {

class PurchaseHistoryWindowModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, PurchaseHistoryWindowModel);
  Task<ApiReply<Models::GetPurchaseHistoriesResponse>> RequestPurchaseHistory() {
    return CallApi(Server::PurchaseHistory::PurchaseHistoryGetPurchaseHistoriesPost);
  }
};

struct PurchaseHistoryRow {
  DateTime At;
  std::string What;     // reason, product or gacha
  std::string Price{};  // price or gacha result; only in rows without Currencies
  // The order must match the columns array in PurchaseHistoryScrollItemView::Refresh, which reads
  // the values by index.
  std::optional<std::array<int, 3>> Currencies{};  // spent rubies, free and paid crystals
};

// The RowsOf overloads are chosen by the list type. Each gives one row per entry and keeps the
// order of the reply.
static std::vector<PurchaseHistoryRow> RowsOf(const Models::List<Models::ConsumeCurrencyHistoryObject>& spent) {
  // Last parts of the text keys, from ReasonId 1.
  static constexpr const char* reasons[] = {"SHOP", "SHOPITEMUPDATE", "GACHA", "ACTIONPOINTRECOVERY", "CHARACTERCOUNTADD", "STILLCOUNTADD",
                                            "STILLEFFECTDRAW", "DAILYQUEST", "BOOSTSTILLDRAW", "PVP", "DOCONTINUE"};
  std::vector<PurchaseHistoryRow> rows;
  for (auto& one : spent) {
    // Guards the array access below. With 11 reasons, ReasonId 3 reads reasons[2] and gives the
    // key PURCHASE_HISTORY_REASONID_03_GACHA, while 0 or 12 gives "-".
    const bool isKnown = one.ReasonId >= 1 && one.ReasonId <= std::ssize(reasons);
    const std::string reason =
        isKnown ? Text(Format("PURCHASE_HISTORY_REASONID_{0:00}_{1}", one.ReasonId, reasons[one.ReasonId - 1])) : "-";
    // FreeCoinB comes before FreeCoinA here because rubies are the first column.
    rows.push_back({.At = one.ConsumedAt, .What = reason, .Currencies = {{one.FreeCoinBCount, one.FreeCoinACount, one.PaidCoinCount}}});
  }
  return rows;
}
static std::vector<PurchaseHistoryRow> RowsOf(const Models::List<Models::PurchaseHistoryObject>& bought) {
  std::vector<PurchaseHistoryRow> rows;
  for (auto& one : bought)
    rows.push_back({.At = one.PurchasedAt,
                    .What = one.ProductName,
                    .Price = TextManager::Format("PURCHASE_HISTORY_FORMAT_UNIT", ToText(one.Price, "N0"))});
  return rows;
}
static std::vector<PurchaseHistoryRow> RowsOf(const Models::List<Models::UserGachaHistory>& drawn) {
  std::vector<PurchaseHistoryRow> rows;
  for (auto& one : drawn) {
    std::string stars;
    // Repeats the rarity text, so Rarity 3 adds it three times and 0 leaves it out.
    for (int i = 0; i < one.Rarity; ++i) stars += Text("PURCHASE_HISTORY_RARITY");
    const std::string name = RewardUtility::MakeDispItemName(AppConst::Category(one.CategoryId), one.ReferenceId);
    rows.push_back({.At = one.PlayedAt, .What = one.GachaName, .Price = stars + " " + name});
  }
  return rows;
}

class PurchaseHistoryScrollItemView : public TypedViewBase<PurchaseHistoryRow> {
 public:
  Ref<Label> dateText, reasonText, rubyText, freeCrystalText, crystalText, priceText;
  LAYOUT_OF(ViewBase, PurchaseHistoryScrollItemView, dateText, reasonText, rubyText, freeCrystalText, crystalText, priceText);
  // Sets every label on each call, also those without a value, so that no text of an earlier row
  // remains.
  void Refresh(const PurchaseHistoryRow& row) override {
    dateText->text = ToText(row.At, TextManager::Format("PURCHASE_HISTORY_FORMAT_DATE", "yyyy", "MM", "dd") + " " +
                                        TextManager::Format("PURCHASE_HISTORY_FORMAT_TIME", "HH", "mm"));
    reasonText->text = row.What;
    priceText->text = row.Price;
    const Ref<Label> columns[] = {rubyText, freeCrystalText, crystalText};
    for (int i = 0; i < 3; ++i) columns[i]->text = row.Currencies ? ToText((*row.Currencies)[i], "N0") : "";
  }
};

class PurchaseHistoryWindowView : public VelnorDialogViewBase<Models::GetPurchaseHistoriesResponse> {
 public:
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), OnClickModal()); }
  LAYOUT_OF(CustomDialogViewBase, PurchaseHistoryWindowView, tabButton, scrollView, pager, columns, nothingText, rubyText, freeCrystalText,
            crystalText, totalText, closeButton);
  void OnStart() override {
    VelnorDialogViewBase::OnStart();
    // A new tab starts at page 1, because the current page may not exist in a shorter list.
    tabButton->OnClickTab().Subscribe([this](int tab) { Show(tab, 1); }).AddTo(*this);
    pager->OnTurn().Subscribe([this](int page) { Show(tabButton->Selected(), page); }).AddTo(*this);
  }

 protected:
  void SetParameters(const Models::GetPurchaseHistoriesResponse& histories) override {
    // The order of the lists fixes the tab indexes: 0 spent currency, 1 purchases, 2 gacha. Must
    // be filled before Show reads it.
    rows = {RowsOf(histories.ConsumeCurrencyHistories), RowsOf(histories.PurchaseHistories), RowsOf(histories.UserGachaHistories)};
    const auto& user = Model::GetDataStore<Model::UserDataStore>();
    rubyText->text = ToText(*user.Ruby, "N0");
    freeCrystalText->text = ToText(*user.FreeCrystal, "N0");
    crystalText->text = ToText(*user.Crystal, "N0");
    totalText->text = ToText(*user.AllCrystal, "N0");
    Show(0, 1);
  }

 private:
  // Pages count from 1, and page must not exceed the page count, or the slice would begin behind
  // the end of the list. With 45 rows and 20 per page, page 3 has first = 40 and shows rows 40 to
  // 44.
  void Show(int tab, int page) {
    const auto& all = rows[tab];
    const int count = static_cast<int>(all.size()), perPage = Constants::GetInt("PURCHASE_HISTORY_PER_PAGE"), first = (page - 1) * perPage;
    tabButton->Select(tab);
    columns->SetActive(tab == 0);
    nothingText->object->SetActive(all.empty());
    // Rounds up: 45 rows at 20 per page give (45 + 19) / 20 = 3 pages. An empty list gives 0,
    // raised to 1 so that the pager still has a page.
    pager->Show(page, std::max(1, (count + perPage - 1) / perPage));
    scrollView->Refresh(std::vector(all.begin() + first, all.begin() + std::min(count, first + perPage)));
    scrollView->ScrollTo(0);
  }

  Ref<TabButtonGroup> tabButton;
  Ref<InfiniteScrollView> scrollView;
  Ref<PagerView> pager;
  Ref<Object> columns;  // headings of the currency columns
  Ref<Label> nothingText, rubyText, freeCrystalText, crystalText, totalText;
  Ref<VelnorButton> closeButton;
  std::array<std::vector<PurchaseHistoryRow>, 3> rows;  // by tab
};

Task<> PurchaseHistoryWindowPresenter::ShowWindow() {
  const auto reply = co_await Scenes::FindComponent<PurchaseHistoryWindowModel>()->RequestPurchaseHistory();
  // Without a reply there is nothing to show, so the dialog isn't opened.
  if (!reply) co_return;
  co_await CustomDialog<PurchaseHistoryWindowView>::Show(*reply.Data);
}

}  // namespace Velnor
