#pragma once
#include "common/constants.h"
#include "dialog/dialog.h"
#include "framework/infinite_scroll_view.h"
#include "ui/reward.h"

// Dialogs about rewards and items. Each function opens a dialog, awaits the answer and closes it.
namespace Velnor {

// Row of an item list.
struct ItemListData {
  CommonItem Item;
  std::string Title{}, Description{};  // empty: those of the reward
  std::string ButtonText{};            // empty: no button
  bool IsActiveButton = true;          // false: hides the button
};

struct ItemListDialogParameter {
  std::string Title, Message, Warning, EmptyText;
  std::vector<ItemListData> Rows;
  bool IsSelect = false;  // the player selects a row, then confirms
};

class ItemScrollItemView : public TypedViewBase<ItemListData> {
 public:
  Ref<RewardIconView> icon;
  Ref<Label> nameText, descriptionText, countText;
  Ref<VelnorButton> button;
  Ref<Object> flame;  // highlights the selected row
  LAYOUT_OF(ViewBase, ItemScrollItemView, icon, nameText, descriptionText, countText, button, flame);
  using TypedViewBase::Refresh;
  void Refresh(const ItemListData& row) override;
  Subscription press;  // handles clicks on the current row
};

// List of rewards or items, optionally with a choice.
class ItemListDialogView : public ClosableDialogViewBase<ItemListDialogParameter> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, ItemListDialogView, dialogRect, titleText, messageText, warningText, emptyText, scrollView,
            decisionButton);
  Stream<int> OnClickItemData() const { return decide; }  // index of the row

  void OnCreate() override;

 protected:
  void SetParameters(const ItemListDialogParameter& parameter) override;

 private:
  void Press(int row);
  void ShowRows();

  Ref<Object> dialogRect;
  Ref<Label> titleText, messageText, warningText, emptyText;
  Ref<InfiniteScrollView> scrollView;
  Ref<VelnorButton> decisionButton;
  std::vector<ItemListData> rows;
  std::optional<int> chosen;
  bool isSelect = false;
  Subject<int> decide{this};
};

// Parameters of the same dialog for received rewards, and for the choice of a reward.
struct RewardGetDialogParameter {
  std::vector<CommonItem> RewardList;
  std::string WarningText{};
  operator ItemListDialogParameter() const;
};
using RewardGetDialogView = ItemListDialogView;

struct RewardSelectDialogParameter {
  std::vector<CommonItem> RewardList;
  operator ItemListDialogParameter() const;
};
using RewardSelectDialogView = ItemListDialogView;

// Row of a reward list: icon, name, count. A long press shows details.
struct RewardLine {
  CommonItem Item;
  std::string Name{};  // empty: that of the reward
};
class RewardLineView : public TypedViewBase<RewardLine> {
 public:
  Ref<RewardIconView> rewardIconView;
  Ref<Label> itemNameText, itemCountText;
  LAYOUT_OF(ViewBase, RewardLineView, rewardIconView, itemNameText, itemCountText);
  void Refresh(const RewardLine& line) override;
  void OnStart() override;

 private:
  RewardLine line;
};

struct RewardConfirmSimpleDialogParameter {
  std::string Message;
  CommonItem Item;
};

// A single reward with its description.
class RewardConfirmSimpleDialogView : public ClosableDialogViewBase<RewardConfirmSimpleDialogParameter> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, RewardConfirmSimpleDialogView, messageText, rewardIcon, nameText, descriptionText, countText);

 protected:
  void SetParameters(const RewardConfirmSimpleDialogParameter& parameter) override;

 private:
  Ref<Label> messageText, nameText, descriptionText, countText;
  Ref<RewardIconView> rewardIcon;
};

struct RewardDetailDialogParameter {
  AppConst::Category Category{};
  int ReferenceId = 0;
  operator RewardConfirmSimpleDialogParameter() const { return {"", {Category, ReferenceId}}; }
};
using RewardDetailDialogView = RewardConfirmSimpleDialogView;

namespace RewardDialogs {
Task<> ShowRewards(std::vector<CommonItem> rewards, std::string warning = {});
Task<std::optional<int>> ChooseReward(std::vector<CommonItem> rewards);  // index of the selected reward; empty: canceled
// Returns the row whose button was clicked; empty: closed. `emptyText` replaces an empty list.
Task<std::optional<int>> ShowItemList(std::string title, std::vector<ItemListData> rows, std::string emptyText);
Task<> ShowReward(CommonItem reward, std::string message = {});
Task<> ShowDetails(CommonItem reward);  // of any kind of reward, e.g. after a long press
}  // namespace RewardDialogs

}  // namespace Velnor
