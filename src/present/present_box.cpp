/*
 * Runs the dialog in which the player looks through waiting presents and the history, and receives
 * presents singly or by the page. The model asks the server and keeps the last page it got; the
 * view draws such a page and turns all clicks into one stream of actions. The presenter's loop
 * takes one action, changes a copy of the shown page, loads that copy and draws the result. The
 * model replaces its page only after a successful reply, so a failed request leaves the dialog on
 * the old one. At the end the caller gets the number of presents still waiting.
 */
#include "present/present_box.h"

#include "calls/network_model_base.h"
#include "common/constants.h"
#include "common/date_time_utility.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "datastore/api_access_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/list_bar.h"
#include "dialog/reward_dialogs.h"
#include "engine/scene/scenes.h"
#include "net/endpoints/item.h"
#include "ui/pager.h"
#include "ui/tabs.h"

namespace Velnor {

using Models::UserDeliveryItem;

// The values are also the tab numbers: Select gets them, and the number of a clicked tab is cast
// back, so the order must be that of the tabs.
enum class PresentViewType { Present, History };
enum class SortType { Old = 1, New };                   // the server's values
enum class ExpireType { All, TimeLimit, NoTimeLimit };  // the server's values

// ---------------------------------------------------------------- model

// A page of the presents, or of the history of received ones.
struct PresentPage {
  // These defaults are the request for the first page when the dialog opens: waiting presents,
  // newest first, without a filter.
  PresentViewType view = PresentViewType::Present;
  SortType sort = SortType::New;
  // For example, bit 0 (with time limit) and bit 3 (items) give 1 + 8 = 9.
  uint32_t filter = 0;  // bit i: filterOptions[i]
  int page = 1, lastPage = 1;
  std::vector<UserDeliveryItem> presents{};
};

struct FilterOption {
  const char* text;
  int category;  // the server's value; 0: filters by time limit
};
// The position of an entry is its bit in the filter. The two time-limit entries must stay first,
// because withLimit and withoutLimit assume bits 0 and 1, and a 32-bit filter has room for 32
// entries.
static constexpr FilterOption filterOptions[] = {
    {"PRESENT_BOX_EXPIRE_LIMIT", 0},
    {"PRESENT_BOX_EXPIRE_NO_LIMIT", 0},
    {"PRESENT_BOX_CATEGORY_CURRENCY", AppConst::Category::Currency},
    {"PRESENT_BOX_CATEGORY_ITEM", AppConst::Category::Item},
    {"PRESENT_BOX_CATEGORY_CHARACTER", AppConst::Category::Character},
    {"PRESENT_BOX_CATEGORY_STILL", AppConst::Category::Still},
    {"PRESENT_BOX_CATEGORY_INTERIOR", AppConst::Category::Interior},
    {"PRESENT_BOX_CATEGORY_OTHER", 99},
};
static constexpr uint32_t withLimit = 1, withoutLimit = 2;  // bits of the first two filterOptions

static ExpireType ExpireOf(uint32_t filter) {  // both options together: no filter
  // Category bits are masked out first: filter 9 gives 9 & 3 = 1 and so TimeLimit, while filter 8
  // gives 0 and so All.
  const uint32_t asked = filter & (withLimit | withoutLimit);
  return asked == withLimit ? ExpireType::TimeLimit : asked == withoutLimit ? ExpireType::NoTimeLimit : ExpireType::All;
}

class PresentBoxWindowModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, PresentBoxWindowModel);
  PresentPage shown;
  // Set by an unfiltered load of the presents and lowered by receiving; it is also the result of
  // the dialog.
  int waiting = 0;  // number of all presents to receive, regardless of the filter

  Task<bool> Load(PresentPage next);
  Task<ApiReply<Models::ReceiveDeliveryItemsResponse>> AcceptPresentDataBase(std::vector<int64_t> ids);
};

// Takes the page by value, since the coroutine is suspended during the call and a reference might
// outlive its object. Returns false if the call failed; shown and waiting are then unchanged.
Task<bool> PresentBoxWindowModel::Load(PresentPage next) {
  ApiReply<Models::GetDeliveryItemsResponse> reply;
  if (next.view == PresentViewType::History) {
    // The history request carries only the page number. Sort order and filter stay in next, so
    // they apply again when the player goes back to the presents.
    reply = co_await CallApi(Models::GetDeliveryItemLogsRequest{next.page}, Server::Item::ItemGetDeliveryItemLogsPost);
  } else {
    Models::GetDeliveryItemsRequest request{
        .Page = next.page, .Expire = static_cast<int>(ExpireOf(next.filter)), .Order = static_cast<int>(next.sort)};
    // Collects the chosen categories. Filter 9 adds only the one for items: bit 0 is set too, but
    // its category is 0 and it has already gone into Expire.
    for (size_t i = 0; i < std::size(filterOptions); ++i)
      if (next.filter >> i & 1 && filterOptions[i].category) request.Categories.push_back(filterOptions[i].category);
    reply = co_await CallApi(request, Server::Item::ItemGetDeliveryItemsPost);
  }
  if (!reply) co_return false;
  // A MaxPage of 0 becomes 1, so that page 1 exists even when the list is empty.
  next.lastPage = std::max(1, reply->MaxPage);
  next.presents = reply->UserDeliveryItems;
  // With a filter or in the history the old number stays, as MaxCount then isn't taken as the
  // count of all waiting presents.
  if (next.view == PresentViewType::Present && !next.filter) waiting = reply->MaxCount;
  shown = std::move(next);
  co_return true;
}

Task<ApiReply<Models::ReceiveDeliveryItemsResponse>> PresentBoxWindowModel::AcceptPresentDataBase(std::vector<int64_t> ids) {
  auto reply = co_await CallApi(Models::ReceiveDeliveryItemsRequest{ids}, Server::Item::ItemReceiveDeliveryItemsPost);
  // If nothing was received, holdings and waiting stay as they are. The caller still gets the
  // reply, which may list expired presents or ones there was no room for.
  if (!reply || reply->UserDeliveryItems.empty()) co_return reply;
  // Expired presents can't be received any more, so they count as well: of 20 waiting, 7 received
  // and 2 expired leave 11. With a filter set, the next load doesn't correct this number.
  waiting -= static_cast<int>(reply->UserDeliveryItems.size() + reply->ExpiredUserDeliveryItems.size());
  UpdateHoldings(*reply.Data);
  co_return reply;
}

// ---------------------------------------------------------------- dialog

class PresentBoxScrollItemView : public TypedViewBase<UserDeliveryItem> {
 public:
  Ref<RewardIconView> rewardIconView;
  Ref<Label> itemNameText, itemCountText, descriptionText, limitTimeText, acceptedAtText;
  Ref<VelnorButton> acceptButton;
  Subscription press;  // click handler for the current present
  LAYOUT_OF(ViewBase, PresentBoxScrollItemView, rewardIconView, itemNameText, itemCountText, descriptionText, limitTimeText, acceptedAtText,
            acceptButton);

  // Serves both tabs; a State other than 0 marks a present that is no longer waiting. Every label
  // is written each time, so nothing remains from the present the row showed before.
  void Refresh(const UserDeliveryItem& present) override {
    const CommonItem item = ToItem(present);
    const DateTime changedAt = present.StateChangedAt.value_or(DateTime());
    const bool isTaken = present.State != 0;
    rewardIconView->Refresh(item, false);
    itemNameText->text = RewardUtility::MakeDispItemName(item);
    itemCountText->text = TextManager::Format("COMMON_COUNT", item.ItemCount);
    // The text key is built from the number, so reason 12 needs a text PRESENT_BOX_REASON_ID_12.
    descriptionText->text =
        TextManager::Format("PRESENT_BOX_REASON_ID_" + std::to_string(present.ReasonId), DateTimeUtility::ToYMD_JP(changedAt));
    const std::string left =
        DateTimeUtility::ConvertTextLimitTime(present.Expire, Model::ServerNow(), "PRESENT_BOX_DATE_REMAIN_TIME_FORMAT_");
    limitTimeText->text = isTaken ? "" : Text("PRESENT_BOX_ACCEPT_DATE_LABLE") + " " + left;
    acceptedAtText->text = isTaken ? Text("PRESENT_BOX_HISTORY_DATE_LABLE") + " " + DateTimeUtility::ToYMDHM(changedAt) : "";
    acceptButton->object->SetActive(!isTaken);
  }
};

// Action of the player in the dialog. The next one is accepted only when the previous one is finished.
struct PresentBoxAction {
  enum Kind { Close, Accept, AcceptAll, Turn, Show, Sort, Filter } kind = Close;
  int64_t value = 0;  // Accept: id of the present; Turn: page; Show: PresentViewType
};

class PresentBoxWindowView : public VelnorDialogViewBase<PresentPage> {
 public:
  // A click on the modal area sends a default action, whose kind is Close. Changing the default of
  // kind would change what this click does.
  Stream<PresentBoxAction> OnAction() const { return Merge(action, OnClickModal().As(PresentBoxAction())); }
  void Show(const PresentPage& page, bool isMoveTop);
  LAYOUT_OF(CustomDialogViewBase, PresentBoxWindowView, tabButton, scrollView, filterButton, filterIcon, sortButton, closeButton,
            allAcceptButton, pager, warningText, nothingText);
  void OnStart() override;

 protected:
  void SetParameters(const PresentPage& page) override { Show(page, true); }

 private:
  Ref<TabButtonGroup> tabButton;
  Ref<InfiniteScrollView> scrollView;
  Ref<VelnorButton> filterButton, sortButton, closeButton, allAcceptButton;
  Ref<PagerView> pager;
  Ref<Object> filterIcon;
  Ref<Label> warningText, nothingText;
  Subject<PresentBoxAction> action{this};
};

void PresentBoxWindowView::OnStart() {
  VelnorDialogViewBase::OnStart();
  const auto bind = [this](const Ref<VelnorButton>& button, PresentBoxAction::Kind kind) {
    // The inner lambda runs at a click, long after bind has returned, so it has to copy kind
    // instead of referring to it.
    button->OnClick().Subscribe([=, this] { action.Send({kind}); }).AddTo(*this);
  };
  bind(closeButton, PresentBoxAction::Close);
  bind(allAcceptButton, PresentBoxAction::AcceptAll);
  bind(sortButton, PresentBoxAction::Sort);
  bind(filterButton, PresentBoxAction::Filter);
  pager->OnTurn().Subscribe([this](int page) { action.Send({PresentBoxAction::Turn, page}); }).AddTo(*this);
  tabButton->OnClickTab().Subscribe([this](int tab) { action.Send({PresentBoxAction::Show, tab}); }).AddTo(*this);
}

void PresentBoxWindowView::Show(const PresentPage& next, bool isMoveTop) {
  const bool isHistory = next.view == PresentViewType::History, isEmpty = next.presents.empty();
  tabButton->Select(static_cast<int>(next.view));
  // Sorting and filtering are hidden in the history, because its request sends neither.
  sortButton->object->SetActive(!isHistory);
  sortButton->SetText(Text(next.sort == SortType::New ? "PRESENT_BOX_NEW" : "PRESENT_BOX_OLD"));
  filterButton->object->SetActive(!isHistory);
  filterIcon->SetActive(next.filter != 0);
  allAcceptButton->object->SetActive(!isHistory && !isEmpty);
  // With 20 entries per page and 5 pages, say, the warning names 100 entries.
  const int logged = Constants::GetInt("PRESENT_BOX_PER_PAGE") * Constants::GetInt("PRESENT_BOX_MAX_LOG_PAGE");
  warningText->text = isHistory ? TextManager::Format("PRESENT_BOX_HISTORY_ALEAT", logged) : Text("PRESENT_BOX_PRESENT_ALEAT");
  nothingText->text = !isEmpty ? "" : Text(isHistory ? "PRESENT_BOX_PRESENT_HISTORY_NOTHING" : "PRESENT_BOX_PRESENT_ACCEPT_NOTHING");
  pager->Show(next.page, next.lastPage);
  // The list keeps this function and can call it for a cell after Show has returned. It therefore
  // holds its own copy of the presents, which also fits the count given here even if the model has
  // moved on.
  scrollView->Show(static_cast<int>(next.presents.size()), [this, presents = next.presents](int place, ViewBase& cell) {
    auto& row = dynamic_cast<PresentBoxScrollItemView&>(cell);
    row.Refresh(presents[place]);
    row.press = row.acceptButton->OnClick().Subscribe([this, id = presents[place].Id] { action.Send({PresentBoxAction::Accept, id}); });
  });
  if (isMoveTop) scrollView->ScrollTo(0);
}

// ---------------------------------------------------------------- actions

using PresentBoxFilteringDialogView = SortFilterDialogView;

// Parameters of the dialog that lists received presents.
struct AllAcceptDialogParameter {
  std::vector<UserDeliveryItem> DeliveryItems;
  std::string WarningText;
  operator ItemListDialogParameter() const {
    ItemListDialogParameter parameter{.Title = Text("REWARD_GET_TITLE"),
                                      .Message = TextManager::Format("PRESENT_BOX_ALL_ACCEPT_MESSAGE", DeliveryItems.size()),
                                      .Warning = WarningText};
    for (auto& one : DeliveryItems) parameter.Rows.push_back({ToItem(one)});
    // A single present gets a message with its name and item count instead of the number of
    // presents.
    if (DeliveryItems.size() == 1) {
      const CommonItem& one = parameter.Rows[0].Item;
      parameter.Message = TextManager::Format("PRESENT_BOX_ACCEPT_MESSAGE", RewardUtility::MakeDispItemName(one), one.ItemCount);
    }
    return parameter;
  }
};
using AllAcceptDialogView = ItemListDialogView;

// Returns nothing if the player cancels. That differs from 0, which means that the dialog was
// confirmed without any option.
static Task<std::optional<uint32_t>> ShowFilteringWindow(uint32_t filter) {
  ListChoices choices{.filters = {{Text("PRESENT_BOX_EXPIRE"), {}}, {Text("PRESENT_BOX_CATEGORY"), {}}}};
  // The comparison picks the group: false is 0, the time limits, and true is 1, the categories.
  // Each choice has its filter bit as id, so the answer of the dialog can be used as the new
  // filter directly.
  for (size_t i = 0; i < std::size(filterOptions); ++i)
    choices.filters[filterOptions[i].category != 0].choices.push_back({1u << i, Text(filterOptions[i].text), ""});
  const auto dialog = co_await CustomDialog<PresentBoxFilteringDialogView>::Open({choices, {.filter = filter}});
  const bool isChosen = co_await Merge(dialog->OnClickExecuteButton().As(true), dialog->OnClickCancelButton().As(false)).First();
  std::optional<uint32_t> answer;
  if (isChosen) answer = dialog->Settings().filter;
  co_await dialog->Close();
  co_return answer;
}

// The message is a text key, not the finished text.
static Task<> ShowPresentAcceptErrorDialog(std::string message) {
  CommonDialogParameter parameter{.Title = Text("PRESENT_BOX_ACCEPT_ALERT_TITLE"), .Message = Text(message)};
  parameter.SetNeutralButton(Text("PRESENT_BOX_CLOSE_BUTTON"), SEType::SeDialogClose);
  co_await CustomDialog<CommonDialogView>::Ask(parameter, [](auto& view) {
    return Merge(view.OnClickNeutralButton(), view.OnClickModal());
  });
}

// Takes a copy of the reply, because the received presents are sorted in place.
static Task<> ShowAcceptResultDialog(Models::ReceiveDeliveryItemsResponse reply, SortType sort) {
  const bool isFull = !reply.MaxUserDeliveryItems.empty(), hasExpired = !reply.ExpiredUserDeliveryItems.empty();
  auto& received = reply.UserDeliveryItems;
  if (received.empty()) {
    // Both conditions can hold at once; the player then sees two dialogs, one after the other.
    if (hasExpired) co_await ShowPresentAcceptErrorDialog("PRESENT_BOX_ACCEPT_ALERT_MESSAGE_EXPIRED");
    if (isFull) co_await ShowPresentAcceptErrorDialog("PRESENT_BOX_ACCEPT_ALERT_MESSAGE_POSSESSIONS");
    co_return;
  }
  // Puts the presents in the order of the list by id: 5, 9, 7 become 9, 7, 5 for New and 5, 7, 9
  // for Old.
  std::ranges::sort(received, {}, [&](auto& one) { return sort == SortType::New ? -one.Id : one.Id; });
  const std::string warning = isFull && hasExpired ? Text("PRESENT_BOX_ALLACCEPT_ALEAT_MESSAGE_ALL")
                              : isFull             ? Text("PRESENT_BOX_ALLACCEPT_ALEAT_MESSAGE_POSSESSIONS")
                              : hasExpired         ? Text("PRESENT_BOX_ALLACCEPT_ALEAT_MESSAGE_EXPIRED")
                                                   : "";
  co_await CustomDialog<AllAcceptDialogView>::Show(AllAcceptDialogParameter{received, warning});
}

// Receives presents. Returns the page to show next: the previous one if all presents of this page were received.
static Task<PresentPage> AcceptItem(Ref<PresentBoxWindowModel> model, std::vector<int64_t> ids) {
  const auto reply = co_await model->AcceptPresentDataBase(std::move(ids));
  PresentPage next = model->shown;
  // After a failed call the same page is returned, and the presenter loads it again.
  if (!reply) co_return next;
  co_await ShowAcceptResultDialog(*reply.Data, next.sort);
  // If page 3 has one present left and it is received, page 2 comes next; page 1 stays page 1. If
  // some presents of the page remain, the page number stays.
  if (reply->UserDeliveryItems.size() == next.presents.size()) next.page = std::max(1, next.page - 1);
  co_return next;
}

Task<int> PresentBoxWindowPresenter::OpenWindow() {
  const auto model = Scenes::FindComponent<PresentBoxWindowModel>();
  // Without a first page no window opens, and the caller gets the count known so far.
  if (!co_await model->Load({})) co_return model->waiting;
  const auto window = co_await CustomDialog<PresentBoxWindowView>::Open(model->shown);
  for (;;) {
    const PresentBoxAction action = co_await window->OnAction().First();
    if (action.kind == PresentBoxAction::Close) break;
    // Works on a copy; the changes reach the model only if Load succeeds.
    PresentPage next = model->shown;
    switch (action.kind) {
      case PresentBoxAction::Accept: next = co_await AcceptItem(model, {action.value}); break;
      case PresentBoxAction::AcceptAll: {
        // Takes the ids of the loaded page only, so presents on other pages stay in the box.
        std::vector<int64_t> ids;
        for (auto& present : next.presents) ids.push_back(present.Id);
        next = co_await AcceptItem(model, std::move(ids));
        break;
      }
      case PresentBoxAction::Turn: next.page = static_cast<int>(action.value); break;
      // The other tab starts on page 1, since the fields not named here get their defaults.
      case PresentBoxAction::Show: next = {.view = PresentViewType(action.value), .sort = next.sort, .filter = next.filter}; break;
      case PresentBoxAction::Sort: next.sort = next.sort == SortType::New ? SortType::Old : SortType::New; break;
      case PresentBoxAction::Filter: {
        const auto filter = co_await ShowFilteringWindow(next.filter);
        // Inside the switch, continue belongs to the loop: after a cancelled or unchanged filter
        // it waits for the next action without loading.
        if (!filter || *filter == next.filter) continue;
        next.filter = *filter;
        // A filtered list may have fewer pages than the current page number.
        next.page = 1;
        break;
      }
      case PresentBoxAction::Close: break;
    }
    // After Accept the list keeps its scroll position, so the player can go on with the next
    // present; the other actions scroll to the top. If the load fails, the old page stays on
    // screen and the loop goes on.
    if (!model->IsReturningToTitle() && co_await model->Load(next)) window->Show(model->shown, action.kind != PresentBoxAction::Accept);
  }
  co_await window->Close();
  co_return model->waiting;
}

}  // namespace Velnor
