#pragma once
#include "common/constants.h"
#include "dialog/dialog.h"
#include "framework/infinite_scroll_view.h"
#include "ui/reward.h"

// Windows about what the player gets, has and may choose. Each function opens one, waits for its answer and closes it.
namespace Velnor {

// A row of such a window.
struct ItemListData {
  CommonItem Item;
  std::string Title{}, Description{};  // none: the reward's own
  std::string ButtonText{};            // none: the row has no button
  bool IsActiveButton = true;
};

struct ItemListDialogParameter {
  std::string Title, Message, Warning, EmptyText;
  std::vector<ItemListData> Rows;
  bool IsSelect = false;  // one of them is chosen, then decided
};

class ItemScrollItemView : public TypedViewBase<ItemListData> {
 public:
  Ref<RewardIconView> icon;
  Ref<Label> nameText, descriptionText, countText;
  Ref<VelnorButton> button;
  Ref<Object> flame;  // round the chosen one
  LAYOUT_OF(ViewBase, ItemScrollItemView, icon, nameText, descriptionText, countText, button, flame);
  using TypedViewBase::Refresh;
  void Refresh(const ItemListData& row) override;
  Subscription press;  // of the row that it shows now
};

// Rewards received, the contents of a box, items to use.
class ItemListDialogView : public ClosableDialogViewBase<ItemListDialogParameter> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, ItemListDialogView, dialogRect, titleText, messageText, warningText, emptyText, scrollView,
            decisionButton);
  Stream<int> OnClickItemData() const { return decide; }  // which row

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

// The same window for what the player has received, and for one thing to choose.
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

// A line of a list: icon, name, count. A long press tells more of it.
struct RewardLine {
  CommonItem Item;
  std::string Name{};  // none: the reward's own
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

// One reward with its words.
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
Task<std::optional<int>> ChooseReward(std::vector<CommonItem> rewards);                             // which one
Task<std::optional<int>> ShowItemList(std::string title, std::vector<ItemListData> rows, std::string emptyText);  // whose button
Task<> ShowReward(CommonItem reward, std::string message = {});
Task<> ShowDetails(CommonItem reward);  // what a long press on it tells, whatever it is
}  // namespace RewardDialogs

}  // namespace Velnor
