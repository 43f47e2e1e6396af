/*
 * Shows one item with the places where it can be obtained and lets the player use, combine or sell
 * it. ShowWindow runs the loop: it waits for a click, hands the choice to ShowDialog and refreshes
 * the window if the number of items has changed. The view keeps the chosen action, the count and
 * its limit, and derives price and consumption from them. The static functions in between ask for
 * confirmation and send the request through the model, which updates the data stores before a
 * result is shown.
 */
#include "item/item_detail_window.h"

#include "calls/network_model_base.h"
#include "common/color_type.h"
#include "common/constants/items.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/item_data_store.h"
#include "datastore/item_get_place_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/reward_dialogs.h"
#include "dialog/stamina_dialogs.h"
#include "engine/scene/scenes.h"
#include "masterdata/master_data_manager.h"
#include "media/sound_manager.h"
#include "net/endpoints/item.h"
#include "ui/overlay_text.h"
#include "ui/tabs.h"

namespace Velnor {

using MasterDataManager::Get;
using Model::GetDataStore;
using Model::Item::ItemData;

// Use, Compose and Sell also serve as indexes of tabs and texts, from 0 to 2. None is -1 and must
// be ruled out before such an access.
enum class ItemListDetailUseType { None = -1, Use, Compose, Sell };  // in the order of the tabs
using UseType = ItemListDetailUseType;

// Returns the player's item; if there is none, one with a count of 0.
static std::shared_ptr<const ItemData> FindOrEmpty(MasterItemId id) {
  // The result is never null, so the window can also show an item that the player doesn't own. The
  // id must exist in the master data.
  const auto* owned = GetDataStore<Model::Item::ItemDataStore>().Items->Find(id);
  return owned ? *owned : std::make_shared<const ItemData>(*Get<MasterData::Items>().ListByKey(id.Value));
}

// ---------------------------------------------------------------- requests

class ItemListDetailWindowModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, ItemListDetailWindowModel);

  Task<> GetItemPlace() {  // updates the list of quests, shops etc. where items can be obtained
    const auto reply = co_await CallApi(Server::Item::ItemGetItemPlacePost);
    // After a failure the stored places stay as they were, and the window opens all the same.
    if (!reply) co_return;
    GetDataStore<Model::Item::ItemGetPlaceDataStore>().Set(*reply.Data);
    UpdateDailyQuests(reply->UserDailyQuestSchedules, reply->UserDailyQuests);
    GetDataStore<Model::EventQuestDataStore>().Apply(reply->UserEventQuestEpisodes);
    GetDataStore<Model::AdventQuestDataStore>().ApplyDailyQuest(reply->UserAdventQuests);
  }

  // Items that the player has received; nullopt if the request has failed.
  using Received = std::optional<std::vector<CommonItem>>;
  // The meaning of selectBoxItemId depends on the caller: the chosen row's id for a selection box,
  // the box's group for a random box and 0 for action points.
  Task<Received> UseItem(UserItemId id, int count, int selectBoxItemId) {
    return Exchange(Models::UseItemsRequest{id.Value, count, selectBoxItemId}, Server::Item::ItemUseItemsPost);
  }
  Task<Received> ComposeItem(UserItemId id, int count, int gold) {
    return Exchange(Models::ComposeItemsRequest{id.Value, count, gold}, Server::Item::ItemComposeItemsPost);
  }
  // Selling yields no items to show, so a bool is enough. The remaining item and the user's data
  // are updated from the reply.
  Task<bool> SellItem(UserItemId id, int count, int gold) {
    const auto reply = co_await CallApi(Models::SellItemsRequest{id.Value, count, gold}, Server::Item::ItemSellItemsPost);
    if (!reply) co_return false;
    UpdateUserItems(reply->UserItem);
    UpdateUser(reply->User);
    co_return true;
  }

 private:
  // Using and combining share one response type, so they differ just in request and endpoint. The
  // holdings are updated before the received items are returned, so callers already see the new
  // counts.
  template <class Request>
  Task<Received> Exchange(Request request, Server::Endpoint<Request, Models::UseItemsResponse> call) {
    const auto reply = co_await CallApi(request, call);
    if (!reply) co_return std::nullopt;
    UpdateHoldings(*reply.Data);
    co_return reply->GetItems;
  }
};

// ---------------------------------------------------------------- window

struct ItemWindow {
  MasterItemId Id;
  bool IsSetUseTypeNone = true;  // hides the buttons to use, combine or sell the item
};

class ItemListDetailWindowView : public VelnorDialogViewBase<ItemWindow> {
 public:
  Ref<RewardIconView> icon;
  Ref<Label> nameText, itemNumText, descriptionText, countTitle, selectCountText, consumeText, priceTitle, priceText;
  Ref<Object> selectViewObject, price;
  Ref<TabButtonGroup> tabs;
  std::vector<Ref<Object>> tabButtons;
  std::vector<Ref<VelnorButton>> countButtons;  // -10, -1, +1, +10
  Ref<VelnorButton> useButton, closeButton;
  Ref<TypedViewBase<MasterItemId>> places;  // quests, shops etc. where the item can be obtained
  LAYOUT_OF(CustomDialogViewBase, ItemListDetailWindowView, icon, nameText, itemNumText, descriptionText, countTitle, selectCountText,
            consumeText, priceTitle, priceText, selectViewObject, price, tabs, tabButtons, countButtons, useButton, closeButton, places);

  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), OnClickModal()); }
  Stream<> OnClickUseButton() const { return useButton->OnClick(); }

  const ItemData& Item() const { return *item; }
  const MasterData::ItemT& Row() const { return *Get<MasterData::Items>().ListByKey(item->ItemId.Value); }
  UseType SelectItemUseType() const { return use; }
  int SelectCount() const { return count; }
  // The total for the selected count: combining 3 times at 200 gold costs 600. For Use the result
  // has no meaning to the player, as the price is hidden.
  int UseItemPrice() const { return count * (use == UseType::Compose ? Row().ComposeGold : Row().Sell); }
  // Pieces taken from the stock, which for Compose isn't the selected count: combining twice with
  // 5 pieces each consumes 10.
  int NumberConsumed() const { return count * (use == UseType::Compose ? Row().ComposeItemCount : 1); }
  void WindowUpdata();  // call it after the number of items has changed

  void OnStart() override;

 protected:
  void SetParameters(const ItemWindow& parameter) override;

 private:
  void SetItemUseType(UseType next);
  void SetSelectCount(int next);
  void Step(int by);

  std::shared_ptr<const ItemData> item;
  UseType use = UseType::None;
  // `limit` is the highest count for the current action; `count` stays between 0 and it.
  int count = 0, limit = 0;
};

// Repeats a step while a button is held: true 10 times per second after the first half second. `held` is in seconds.
static bool IsStepOfHold(float held) { return held > 0.5f && FloorToInt(held * 10) != FloorToInt((held - DeltaTime()) * 10); }

void ItemListDetailWindowView::OnStart() {
  VelnorDialogViewBase::OnStart();
  // In the same order as countButtons, which must not hold more than these four entries.
  static constexpr int steps[] = {-10, -1, 1, 10};
  for (std::size_t i = 0; i < countButtons.size(); ++i) {
    const auto& button = countButtons[i];
    button->OnShortClick().Subscribe([this, i] { Step(steps[i]); }).AddTo(*this);
    // A hold is counted by tenths of a second. At 0.61 s with a frame of 0.03 s, the tenths go
    // from 5 to 6, so this frame makes a step; the next one at 0.64 s stays at 6 and makes none.
    button->OnPress().Where(IsStepOfHold).Subscribe([this, i](float) { Step(steps[i]); }).AddTo(*this);
  }
  tabs->OnClickTab().Subscribe([this](int tab) { SetItemUseType(UseType(tab)); }).AddTo(*this);
}

void ItemListDetailWindowView::SetParameters(const ItemWindow& parameter) {
  // Must come first, because Row() looks up the master data by the id of this item.
  item = FindOrEmpty(parameter.Id);
  icon->Refresh(CommonItem{AppConst::Category::Item, parameter.Id.Value, 0});
  nameText->text = item->Name;
  descriptionText->text = item->Desc;

  const std::pair<UseType, bool> offers[] = {
      {UseType::Use, Row().IsUse}, {UseType::Compose, Row().IsCompose}, {UseType::Sell, Row().IsSell}};
  UseType first = UseType::None;
  int offered = 0;
  // Selects the first action on offer and counts them. With Compose and Sell, `first` becomes
  // Compose and `offered` 2. If the window is only informative, both keep their initial values, so
  // no action is selected.
  for (auto [type, isOffered] : offers) {
    tabButtons[static_cast<int>(type)]->SetActive(isOffered);
    if (parameter.IsSetUseTypeNone || !isOffered) continue;
    if (!offered++) first = type;
  }
  // A single action needs no tabs to choose from.
  tabs->object->SetActive(offered > 1);
  SetItemUseType(first);
  places->Refresh(parameter.Id);
}

void ItemListDetailWindowView::WindowUpdata() {
  // The new item has to be in place before the action is set again, as the limit is calculated
  // from its count. The tab stays selected, but the selected count returns to 0.
  item = FindOrEmpty(item->ItemId);
  SetItemUseType(use);
}

void ItemListDetailWindowView::SetItemUseType(UseType next) {
  static const char* const words[] = {"ITEM_LIST_USE", "ITEM_LIST_COMPOSE", "ITEM_LIST_SELL"};
  use = next;
  const bool isOffered = use != UseType::None;
  selectViewObject->SetActive(isOffered);
  useButton->object->SetActive(isOffered);
  // Guards the index: None would read before the start of `words`.
  if (isOffered) {
    const std::string word = words[static_cast<int>(use)];
    tabs->Select(static_cast<int>(use));
    useButton->SetText(Text(word));
    countTitle->text = Text(word + "_NUM_TITLE");
    priceTitle->text = Text(use == UseType::Sell ? "ITEM_LIST_PROCEEDS" : "GROWTH_GOLD");
  }
  price->SetActive(use == UseType::Compose || use == UseType::Sell);
  // Using and selling take one piece each, so the whole stock is the limit. Combining rounds down:
  // 17 pieces at 5 each allow 3. A requirement of 0 gives a limit of 0 instead of a division by
  // zero.
  limit = use == UseType::None      ? 0
          : use != UseType::Compose ? item->ItemCount
          : Row().ComposeItemCount  ? item->ItemCount / Row().ComposeItemCount
                                    : 0;
  // A count chosen for another action could exceed the new limit, so it starts over. This call
  // also refreshes the texts and buttons.
  SetSelectCount(0);
}

void ItemListDetailWindowView::Step(int by) {
  // Explains why the count no longer rises when combining; for the other actions the limit is
  // simply the visible stock.
  if (by > 0 && use == UseType::Compose && count >= limit) OverLayText::Show(Text("ITEM_LIST_CANNOT_COMPOSE_ANY_MORE"));
  // Large steps stop at the ends: from 3 with a limit of 7, +10 gives 7 and -10 gives 0.
  SetSelectCount(std::clamp(count + by, 0, limit));
}

// Stores the count unchecked, so callers pass 0 or a value within the limit.
void ItemListDetailWindowView::SetSelectCount(int next) {
  count = next;
  const auto comma = [](int number) { return TextManager::Format("COMMON_SET_COMMA", number); };
  selectCountText->text = comma(count);
  // Shows the stock as it would be afterwards: 17 pieces minus 2 combinations of 5 leave 7. It is
  // colored as soon as something is selected.
  const std::string left = comma(item->ItemCount - NumberConsumed());
  itemNumText->text = TextManager::Format("ITEM_LIST_POSSESSION", count ? AddColorTag(left, ColorType::Decrease) : left);
  consumeText->text =
      use != UseType::Compose ? "" : TextManager::Format("ITEM_LIST_MATERIAL_CONSUMPTION", NumberConsumed(), Row().ComposeItemCount);
  // The first two buttons reduce the count and are grayed out at 0, the others at the limit.
  for (std::size_t i = 0; i < countButtons.size(); ++i) countButtons[i]->SetGrayout(i < 2 ? count == 0 : count >= limit);
  // Combining is the one action that costs gold; selling brings it in, so its price can't be too
  // high.
  const bool isPriceEnough = use != UseType::Compose || *GetDataStore<Model::UserDataStore>().Gold >= UseItemPrice();
  priceText->text = comma(UseItemPrice());
  priceText->color = GetColor(isPriceEnough ? ColorType::CommonWhiteText : ColorType::NumNotEnough);
  // The gray state is more than a look: ShowDialog reads it to decide whether the action may
  // start. A click on the gray button still gets there and is answered with the reason.
  useButton->SetGrayout(count == 0 || !isPriceEnough);
}

// ---------------------------------------------------------------- actions

static Task<> ShowRewardGetDialog(std::vector<CommonItem> items) {
  return RewardDialogs::ShowRewards(std::move(items), Text("REWARD_GET_TO_PRESENT_BOX"));
}

static Task<> ShowUseItemConfirmDialog(Ref<ItemListDetailWindowModel> model, ItemData item, int count) {
  // Both values are taken before the request, which updates the player's data. Read afterwards,
  // `before` would already include the recovery, and the result text would be wrong.
  const int before = *GetDataStore<Model::UserDataStore>().ActionPoint, after = before + ActionPointsOf(item, count);
  const bool isSure = co_await ConfirmUseItem({.Item = {AppConst::Category::Item, item.ItemId.Value, item.ItemCount},
                                               .ItemUseCount = count,
                                               .BeforeActionPoint = before,
                                               .AfterActionPoint = after,
                                               .LimitActionPoint = Constants::GetInt("MAX_ACTION_POINT")});
  // The order matters: nothing is sent until the player has agreed, and the result appears only
  // after a successful request.
  if (!isSure || !co_await model->UseItem(item.Id, count, 0)) co_return;
  co_await CommonDialog::ShowNoticeDialog(Text("ITEM_USE_RESULT_DIALOG_TITLE"),
                                          TextManager::Format("STAMINA_ITEM_USE_RESULT", before, after, after - before), "", Size::Small);
}

static Task<> ShowRandomBoxDialog(Ref<ItemListDetailWindowModel> model, ItemData item, int count, int group) {
  if (!co_await CommonDialog::ShowConfirmDialog(Text("ITEM_LIST_TYPE_USE"), TextManager::Format("ITEM_LIST_USE_RANDOM_BOX", item.Name)))
    co_return;
  // The contents of a random box are known only from the reply, so the dialog shows what was
  // received.
  if (auto received = co_await model->UseItem(item.Id, count, group)) co_await ShowRewardGetDialog(std::move(*received));
}

static Task<> ShowRewardSelectDialog(Ref<ItemListDetailWindowModel> model, ItemData item, int count, int group) {
  // The two lists are filled together, so the index of the chosen reward also finds the row id to
  // send.
  std::vector<int> ids;
  std::vector<CommonItem> contents;
  for (auto* row : Get<MasterData::BoxItems>().FindAll(&MasterData::BoxItemT::GroupId, group)) {
    ids.push_back(row->Id);
    // Amounts cover all boxes opened at once: a row with 5 pieces and a count of 3 offers 15.
    contents.push_back({row->CategoryId, row->ReferenceId, row->ItemCount * count});
  }
  const auto chosen = co_await RewardDialogs::ChooseReward(contents);
  // One choice applies to all selected boxes. Nothing is sent if the player chooses nothing, and
  // the reward shown afterwards is the chosen entry itself.
  if (chosen && co_await model->UseItem(item.Id, count, ids[*chosen])) co_await ShowRewardGetDialog({contents[*chosen]});
}

static Task<> ShowUseItemDialog(Ref<ItemListDetailWindowModel> model, ItemData item, int count, int group) {
  // The category decides what must be asked before the item is used. One without a dialog here
  // throws, so a new usable category needs its own case.
  switch (item.Category) {
    case AppConst::ItemCategory::SelectBox: return ShowRewardSelectDialog(model, item, count, group);
    case AppConst::ItemCategory::RandomBox: return ShowRandomBoxDialog(model, item, count, group);
    case AppConst::ItemCategory::ActionPointRecovery:
    case AppConst::ItemCategory::ActionPointRecoveryRate: return ShowUseItemConfirmDialog(model, item, count);
    default:
      throw InvalidOperation(Format("未知のcaseです。 ItemListDetailWindowPresenter ShowUseItemDialog {0}", static_cast<int>(item.Category)));
  }
}

// `gold` is the total for all pieces; the same figure is shown in the question, sent to the server
// and repeated in the result.
static Task<> SaleProcessing(Ref<ItemListDetailWindowModel> model, ItemData item, int count, int gold) {
  if (!co_await CommonDialog::ShowConfirmDialog(Text("ITEM_LIST_TYPE_SELL"),
                                                TextManager::Format("ITEM_LIST_SELL_CONFIRM", item.Name, gold)))
    co_return;
  if (!co_await model->SellItem(item.Id, count, gold)) co_return;
  co_await CommonDialog::ShowNoticeDialog(Text("ITEM_LIST_TYPE_SELL_RESULT"),
                                          TextManager::Format("ITEM_LIST_SELL_CONFIRM_RESULT", item.Name, gold), "", Size::Small);
}

// `count` is the number of combinations and goes to the server, while `consumed` is the number of
// pieces used up and appears just in the question.
static Task<> ComposeProcessing(Ref<ItemListDetailWindowModel> model, ItemData item, int count, int consumed, int gold) {
  const std::string question = TextManager::Format("ITEM_LIST_COMPOSE_CONFIRM", item.Name, consumed);
  if (!co_await CommonDialog::ShowConfirmDialog(Text("ITEM_LIST_TYPE_COMPOSE"), question)) co_return;
  if (auto received = co_await model->ComposeItem(item.Id, count, gold)) co_await ShowRewardGetDialog(std::move(*received));
}

// Returns why useButton is disabled.
static std::string FindRefusal(const ItemListDetailWindowView& window) {
  // Expects a gray button. Without a cost in gold, a count of 0 is the one possible reason.
  if (window.SelectItemUseType() != UseType::Compose) return Text("ITEM_LIST_NOT_NUM_SELECT");
  // With nothing selected the price is 0, so this applies to a selected count that is too
  // expensive.
  if (*GetDataStore<Model::UserDataStore>().Gold < window.UseItemPrice()) return Text("ITEM_LIST_NOT_GOLD_ENOUGH");
  // The stock would do for at least one combination, so the count must be 0. Otherwise material is
  // lacking: 3 pieces where 5 are needed lead to the last line.
  if (window.Item().ItemCount >= window.Row().ComposeItemCount) return Text("ITEM_LIST_NOT_NUM_SELECT");
  return TextManager::Format("ITEM_LIST_NOT_ITEM_ENOUGH", window.Item().Name);
}

static Task<> ShowDialog(Ref<ItemListDetailWindowModel> model, Ref<ItemListDetailWindowView> window) {
  if (window->useButton->IsGrayout()) {
    OverLayText::Show(FindRefusal(*window));
    co_return;
  }
  // Taken once before the dialogs open, so that the question, the request and the result work with
  // the same figures.
  const ItemData item = window->Item();
  const int count = window->SelectCount(), gold = window->UseItemPrice();
  switch (window->SelectItemUseType()) {
    case UseType::Use: co_return co_await ShowUseItemDialog(model, item, count, window->Row().BoxItemGroupId);
    case UseType::Compose: co_return co_await ComposeProcessing(model, item, count, window->NumberConsumed(), gold);
    case UseType::Sell: co_return co_await SaleProcessing(model, item, count, gold);
    case UseType::None: co_return;
  }
}

Task<> ItemListDetailWindowPresenter::ShowWindow(MasterItemId itemMasterId, bool isSetUseTypeNone) {
  PlaySE(SEType::SeDialogOpen);
  const auto model = Scenes::FindComponent<ItemListDetailWindowModel>();
  // Has to be finished before the window opens, because the list of places is filled while its
  // parameters are set.
  if (GetDataStore<Model::Item::ItemGetPlaceDataStore>().IsNeedCallApi()) co_await model->GetItemPlace();
  const auto window = co_await CustomDialog<ItemListDetailWindowView>::Open({itemMasterId, isSetUseTypeNone});
  // Each round waits for one click: the use button continues the loop, while the close button or a
  // tap outside ends it.
  while (co_await Merge(window->OnClickUseButton().As(true), window->OnClickClose().As(false)).First()) {
    // The number of items tells whether something happened, so the dialogs needn't return a
    // result. If it is the same afterwards, the window keeps the selected count for another try.
    const int before = window->Item().ItemCount;
    co_await ShowDialog(model, *window);
    if (FindOrEmpty(itemMasterId)->ItemCount == before) continue;  // canceled or failed
    window->WindowUpdata();
    // The item is used up, so the window closes without waiting for another click.
    if (!window->Item().ItemCount) break;  // nothing is left to use
  }
  co_await window->Close();
}

}  // namespace Velnor
