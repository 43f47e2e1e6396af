#pragma once
#include "common/velnor.h"
#include "ui/velnor_button.h"

namespace Velnor::Vuvo2 {

// Button that toggles the order of the gift list: oldest or newest first.
class GiftSortButton : public ViewBase {
 public:
  Ref<VelnorButton> button;
  Ref<Object> ascendRoot, descendRoot;  // icons for oldest and newest first
  Observable<bool> IsAscend{this, true};
  LAYOUT_OF(ViewBase, GiftSortButton, button, ascendRoot, descendRoot);

  void OnStart() override {
    ViewBase::OnStart();
    button->OnClick().Subscribe([this] { IsAscend.Set(!*IsAscend); }).AddTo(*this);
    IsAscend.Subscribe([this](bool isAscend) {
      ascendRoot->SetActive(isAscend);
      descendRoot->SetActive(!isAscend);
    }).AddTo(*this);
  }
};

}  // namespace Velnor::Vuvo2
