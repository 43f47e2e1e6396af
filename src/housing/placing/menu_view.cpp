/*
 * Keeps the UI over the room in step with one observable mode. Taps and the back key only set the
 * mode; the subscription to it calls Show, which turns the parts on and off, shows or hides the
 * header and replaces the back key's action.
 */
#include "housing/placing/menu_view.h"

#include "core/header.h"
#include "media/sound_manager.h"
#include "ui/back_key.h"

namespace Velnor::Vuvo2 {

void VuvoMenuView::OnCreate() {
  ViewBase::OnCreate();
  const auto setsMode = [this](Button& button, ScreenMode mode) {
    button.OnClick().Subscribe([this, mode] {
      // While a dialog is open, these buttons leave the mode alone.
      if (*Mode != ScreenMode::Window) Mode.Set(mode);
    }).AddTo(*this);
  };
  setsMode(*opener, ScreenMode::Menu);
  setsMode(*ground, ScreenMode::Room);
  setsMode(*hideMenues, ScreenMode::View);
  setsMode(*showMenues, ScreenMode::Room);
  ground->OnClick().Subscribe([] { PlaySE(SEType::SeDialogClose); }).AddTo(*this);
  Mode.Subscribe([this](ScreenMode mode) { Show(mode); }).AddTo(*this);
}

void VuvoMenuView::Show(ScreenMode mode) {
  for (auto& part : object->AllInChildren<VisibleInModes>()) part->object->SetActive(std::ranges::count(part->modes, mode));
  Events::Execute<IHeader>([mode](IHeader& header) {
    if (mode == ScreenMode::View || mode == ScreenMode::Placing) header.HideHeader();
    else header.ShowHeader();
  });
  // The old action goes first, so modes without their own action leave none behind.
  back.Dispose();
  if (mode == ScreenMode::Menu || mode == ScreenMode::View) back = AndroidBackKeyManager::AddAction([this] { Mode.Set(ScreenMode::Room); });
}

}  // namespace Velnor::Vuvo2
