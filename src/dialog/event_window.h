#pragma once
#include "common/text_manager.h"
#include "dialog/dialog.h"
#include "framework/infinite_scroll_view.h"
#include "ui/tabs.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Common part of the dialogs for event rankings and their rewards: tabs, a list, and the player's points.
template <class Parameter>
class EventWindowViewBase : public VelnorDialogViewBase<Parameter> {
 public:
  Ref<TabButtonGroup> tabs;
  Ref<InfiniteScrollView> scrollView;
  Ref<Object> emptyText;
  Ref<Label> myPointText;
  Ref<VelnorButton> closeButton;
  LAYOUT_FIELDS(CustomDialogViewBase, tabs, scrollView, emptyText, myPointText, closeButton)
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), this->OnClickModal()); }

  void OnStart() override {
    CustomDialogViewBase::OnStart();
    tabs->OnClickTab().Subscribe([this](int index) { ChangeType(index); }).AddTo(*this);
  }

 protected:
  virtual void ChangeType(int index) = 0;
  void ShowPoints(int points) { myPointText->text = TextManager::Format("EVENT_RANKING_WINDOW_POINT", points); }
  template <class Row>
  void ShowRows(std::vector<Row> rows) {
    emptyText->SetActive(rows.empty());
    scrollView->Refresh(std::move(rows));
    scrollView->ScrollTo(0);
  }
  void ScrollToOwn(int row, int rows) {  // shows the player's row near the middle of the list
    if (row < rows) scrollView->ScrollTo(std::min(row + 2, rows - 1));
  }
};

}  // namespace Velnor
