/*
 * Shows rewards and item lists and returns what the player picked. The parameter structs for
 * received rewards and for a choice both convert to ItemListDialogParameter, so one view serves
 * both as well as plain item lists. That view copies the rows, binds them to the cells of its
 * scroll view, and sends the index of the picked row through a stream, which Ask turns into an
 * optional result. With IsSelect, a press only marks a row and the decision button sends it;
 * otherwise the button of a row answers at once. Single rewards use a simpler dialog or the detail
 * dialog of their kind.
 */
#include "dialog/reward_dialogs.h"

#include "common/text_manager.h"
#include "dialog/detail_dialogs.h"
#include "media/sound_manager.h"

namespace Velnor {

void ItemScrollItemView::Refresh(const ItemListData& row) {
  TypedViewBase::Refresh(row);
  icon->Refresh(row.Item, false);
  nameText->text = row.Title.empty() ? RewardUtility::MakeDispItemName(row.Item) : row.Title;
  descriptionText->text = row.Description.empty() ? RewardUtility::MakeDispItemDescription(row.Item) : row.Description;
  countText->text = TextManager::Format("COMMON_COUNT", row.Item.ItemCount);
  // Both conditions are needed: a row may have a button text and still hide its button. Without
  // the button, the count moves right from -240 to -48 into the free space.
  const bool hasButton = !row.ButtonText.empty() && row.IsActiveButton;
  button->object->SetActive(hasButton);
  countText->object->transform.position.x = hasButton ? -240 : -48;
  if (!row.ButtonText.empty()) button->SetText(row.ButtonText);
}

void RewardLineView::OnStart() {
  TypedViewBase::OnStart();
  // The handler reads the line member at the time of the press, so one subscription is enough even
  // though Refresh changes the row later.
  object->Get<VelnorButton>()->OnLongPress().Subscribe([this] { RewardDialogs::ShowDetails(line.Item).Forget(); }).AddTo(*this);
}

void RewardLineView::Refresh(const RewardLine& next) {
  line = next;
  rewardIconView->Refresh(line.Item, false);
  itemNameText->text = line.Name.empty() ? RewardUtility::MakeDispItemName(line.Item) : line.Name;
  itemCountText->text = TextManager::Format("COMMON_COUNT", line.Item.ItemCount);
}

// ---------------------------------------------------------------- reward list

void ItemListDialogView::OnCreate() {
  VelnorDialogViewBase::OnCreate();
  // The index is sent only if a row is chosen, so a click before any selection has no effect.
  decisionButton->OnClick().Subscribe([this] {
    if (chosen) decide.Send(*chosen);
  }).AddTo(*this);
}

void ItemListDialogView::SetParameters(const ItemListDialogParameter& parameter) {
  constexpr float rowHeight = 116, maxRows = 3.3f, others = 248;  // others: height of all except the rows
  // The height grows with the rows between 1 and 3.3: an empty list gets 248 + 116 = 364, which
  // leaves room for emptyText, and five rows get 248 + 382.8 = 630.8. The fraction leaves a row
  // cut off, which shows that the list scrolls.
  dialogRect->SetSize({dialogRect->Size().x, others + rowHeight * std::clamp(static_cast<float>(parameter.Rows.size()), 1.0f, maxRows)});
  titleText->text = parameter.Title;
  messageText->text = parameter.Message;
  warningText->text = parameter.Warning;
  emptyText->text = parameter.Rows.empty() ? parameter.EmptyText : "";
  // Copied because cells are bound and presses handled after this method has returned. ShowRows
  // must come after rows, isSelect and chosen are set, as it reads all three.
  rows = parameter.Rows;
  isSelect = parameter.IsSelect;
  chosen.reset();
  decisionButton->object->SetActive(isSelect);
  decisionButton->SetGrayout(true);
  ShowRows();
}

void ItemListDialogView::ShowRows() {
  scrollView->Show(static_cast<int>(rows.size()), [this](int place, ViewBase& cell) {
    auto& row = dynamic_cast<ItemScrollItemView&>(cell);
    row.Refresh(rows[place]);
    // An empty optional never equals an index, so nothing is highlighted before the first choice,
    // not even row 0.
    row.flame->SetActive(chosen == place);
    // When selecting, the whole row is the button; otherwise only the small button inside it.
    const auto& pressed = isSelect ? row.object->Get<VelnorButton>() : row.button;
    // Assigned to the cell's own member, so a cell that is bound to another row gets a handler
    // with the new index in place of the old one.
    row.press = pressed->OnClick().Subscribe([this, place] { Press(place); });
  });
}

void ItemListDialogView::Press(int row) {
  if (!isSelect) return decide.Send(row);
  chosen = row;
  const CommonItem& item = rows[row].Item;
  // From the first choice on, the name and count of the chosen reward replace the message of the
  // dialog.
  messageText->text = RewardUtility::MakeDispItemName(item) + "   " + std::to_string(item.ItemCount) + " 個獲得します ";
  decisionButton->SetGrayout(false);
  // Binds the rows again so that the highlight moves from the previous choice to this one.
  ShowRows();
}

// ---------------------------------------------------------------- single reward

void RewardConfirmSimpleDialogView::SetParameters(const RewardConfirmSimpleDialogParameter& parameter) {
  messageText->text = parameter.Message;
  rewardIcon->Refresh(parameter.Item, false);
  nameText->text = RewardUtility::MakeDispItemName(parameter.Item);
  descriptionText->text = RewardUtility::MakeDispItemDescription(parameter.Item);
  countText->text = parameter.Item.ItemCount > 0 ? TextManager::Format("COMMON_COUNT", parameter.Item.ItemCount) : "";
}

// ---------------------------------------------------------------- complete dialogs

static std::vector<ItemListData> RowsOf(const std::vector<CommonItem>& items) {
  std::vector<ItemListData> rows;
  // Only the item is set, so names and descriptions fall back to those of the reward and no row
  // has a button.
  for (auto& item : items) rows.push_back({item});
  return rows;
}

RewardGetDialogParameter::operator ItemListDialogParameter() const {
  return {.Title = Text("REWARD_GET_TITLE"), .Message = Text("REWARD_GET_MESSAGE"), .Warning = WarningText, .Rows = RowsOf(RewardList)};
}
RewardSelectDialogParameter::operator ItemListDialogParameter() const {
  return {.Title = Text("REWARD_CONFIRM_TITLE"), .Message = Text("REWARD_SELECT_MESSAGE"), .Rows = RowsOf(RewardList), .IsSelect = true};
}

static Task<std::optional<int>> Ask(ItemListDialogParameter parameter) {
  return CustomDialog<ItemListDialogView>::Ask(std::move(parameter), [](auto& view) {
    // Both streams are brought to the same type: a picked row becomes a filled optional, closing
    // an empty one. Row 0 thus stays distinct from closing.
    return Merge(view.OnClickItemData().Select([](int row) { return std::optional(row); }), view.OnClickClose().As(std::optional<int>()));
  });
}

Task<> RewardDialogs::ShowRewards(std::vector<CommonItem> rewards, std::string warning) {
  return CustomDialog<RewardGetDialogView>::Show(RewardGetDialogParameter{std::move(rewards), std::move(warning)});
}
Task<std::optional<int>> RewardDialogs::ChooseReward(std::vector<CommonItem> rewards) {
  return Ask(RewardSelectDialogParameter{std::move(rewards)});
}
Task<std::optional<int>> RewardDialogs::ShowItemList(std::string title, std::vector<ItemListData> rows, std::string emptyText) {
  return Ask({.Title = std::move(title), .EmptyText = std::move(emptyText), .Rows = std::move(rows)});
}

Task<> RewardDialogs::ShowReward(CommonItem reward, std::string message) {
  const auto dialog = co_await CustomDialog<RewardConfirmSimpleDialogView>::Open({std::move(message), reward});
  co_await dialog->OnClickCloseButton().First();
  co_await dialog->Close();
}

Task<> RewardDialogs::ShowDetails(CommonItem reward) {
  PlaySE(SEType::SeDialogOpen);
  switch (reward.CategoryId) {
    // Characters and stills have their own detail dialogs, for which ReferenceId is the master id.
    // Other categories get the simple dialog without a message.
    case AppConst::Category::Character: co_return co_await CharacterDetailDialog::ShowDialog(MasterCharacterId(reward.ReferenceId));
    case AppConst::Category::Still: co_return co_await StillDetailDialog::ShowDialog(MasterStillId(reward.ReferenceId));
    default: co_await ShowReward(reward);
  }
}

}  // namespace Velnor
