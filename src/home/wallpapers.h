#pragma once
#include "calls/network_model_base.h"
#include "dialog/dialog.h"
#include "engine/scene/scenes.h"
#include "framework/infinite_scroll_view.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Dialog for the wallpapers of the home screen: up to five stills. The player selects a slot, then a still for it, from one season or all.
class WallpaperSettingDialogView : public VelnorDialogViewBase<std::vector<MasterStillId>> {
 public:
  static constexpr int maxDisplayStill = 5;
  const std::vector<MasterStillId>& WallpaperStillIds() const { return stills; }
  Stream<> OnClickDecision() const { return decisionButton->OnClick(); }
  Stream<> OnClickCancel() const { return Merge(cancelButton->OnClick(), OnClickModal()); }
  LAYOUT_OF(CustomDialogViewBase, WallpaperSettingDialogView, places, seasons, scrollView, noContentsText, removeButton, decisionButton,
            cancelButton);
  void OnStart() override;
  void SetWallpaper(MasterStillId still);  // in the selected slot
  void RemoveWallpaper();                  // from the selected slot

 protected:
  void SetParameters(const std::vector<MasterStillId>& wallpapers) override;

 private:
  void Show();
  std::vector<Ref<VelnorButton>> places;
  Ref<InfiniteScrollView> seasons, scrollView;
  Ref<Object> noContentsText;
  Ref<VelnorButton> removeButton, decisionButton, cancelButton;
  std::vector<MasterStillId> stills;
  int place = 0, seasonId = 0;  // seasonId 0: all
  std::vector<Subscription> imageLoads;
};

// Returns the requests that change the wallpapers from `before` to `after`: slot, starting at 1, and still. Slot 0 removes the still.
std::vector<std::pair<int, MasterStillId>> WallpaperChanges(const std::vector<MasterStillId>& before,
                                                            const std::vector<MasterStillId>& after);

class WallpaperModel : public NetworkModelBase {
 public:
  Task<bool> RequestGalleryApi();
  Task<> RequestSetWallpaper(std::vector<MasterStillId> stillIds);
  LAYOUT_OF(NetworkModelBase, WallpaperModel);
};

using WallpaperSelectDialogView = WallpaperSettingDialogView;  // one dialog for slots and stills

Task<> ShowWallpaperSettingDialog();

}  // namespace Velnor
