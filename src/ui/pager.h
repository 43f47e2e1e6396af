#pragma once
#include "common/text_manager.h"
#include "engine/text/label.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Leads through the pages of a list. What leads nowhere is hidden.
class PagerView : public ViewBase {
 public:
  Ref<VelnorButton> firstButton, prevButton, nextButton, lastButton;
  Ref<Label> pageText;
  LAYOUT_OF(ViewBase, PagerView, firstButton, prevButton, nextButton, lastButton, pageText, format);
  Stream<int> OnTurn() const { return turn; }  // to which page

  void Show(int next, int last) {
    page = next;
    lastPage = last;
    pageText->text = TextManager::Format(format, page, lastPage);
    for (auto& button : {firstButton, prevButton}) button->object->SetActive(page > 1);
    for (auto& button : {nextButton, lastButton}) button->object->SetActive(page < lastPage);
  }
  void OnStart() override {
    ViewBase::OnStart();
    Merge(firstButton->OnClick().Select([](Unit) { return 1; }), prevButton->OnClick().Select([this](Unit) { return page - 1; }),
          nextButton->OnClick().Select([this](Unit) { return page + 1; }), lastButton->OnClick().Select([this](Unit) { return lastPage; }))
        .Subscribe([this](int wanted) { turn.Send(wanted); })
        .AddTo(*this);
  }

 private:
  std::string format;  // the key of how a page and the last one are written
  int page = 1, lastPage = 1;
  Subject<int> turn{this};
};

}  // namespace Velnor
