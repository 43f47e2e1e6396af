#pragma once
#include "common/text_manager.h"
#include "engine/text/label.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Buttons to the first, previous, next and last page of a list. Those without a target are hidden.
class PagerView : public ViewBase {
 public:
  Ref<VelnorButton> firstButton, prevButton, nextButton, lastButton;
  Ref<Label> pageText;
  LAYOUT_OF(ViewBase, PagerView, firstButton, prevButton, nextButton, lastButton, pageText, format);
  Stream<int> OnTurn() const { return turn; }  // the requested page, from 1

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
  std::string format;  // text key, for the current and the last page
  int page = 1, lastPage = 1;
  Subject<int> turn{this};
};

}  // namespace Velnor
