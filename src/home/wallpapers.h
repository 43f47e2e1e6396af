#pragma once
#include "calls/network_model_base.h"
#include "dialog/dialog.h"
#include "engine/scene/scenes.h"
#include "framework/infinite_scroll_view.h"
#include "ui/velnor_button.h"

namespace Velnor {

// The stills that hang at home, up to five. The player taps a place and then a still for it, of one season or of all.
class WallpaperSettingDialogView : public VelnorDialogViewBase<std::vector<MasterStillId>> {
 public:
  static constexpr int maxDisplayStill = 5;
  const std::vector<MasterStillId>& WallpaperStillIds() const { return stills; }
  Stream<> OnClickDecision() const { return decisionButton->OnClick(); }
  Stream<> OnClickCancel() const { return Merge(cancelButton->OnClick(), OnClickModal()); }
  LAYOUT_OF(CustomDialogViewBase, WallpaperSettingDialogView, places, seasons, scrollView, noContentsText, removeButton, decisionButton,
            cancelButton);
  void OnStart() override;
  void SetWallpaper(MasterStillId still);  // in the chosen place
  void RemoveWallpaper();                  // from there

 protected:
  void SetParameters(const std::vector<MasterStillId>& wallpapers) override;

 private:
  void Show();
  std::vector<Ref<VelnorButton>> places;
  Ref<InfiniteScrollView> seasons, scrollView;
  Ref<Object> noContentsText;
  Ref<VelnorButton> removeButton, decisionButton, cancelButton;
  std::vector<MasterStillId> stills;
  int place = 0, seasonId = 0;  // 0: all
  std::vector<Subscription> pictures;
};

// What to ask of the server, one after the other, until the stills hang like that. Place 0: no longer.
std::vector<std::pair<int, MasterStillId>> WallpaperChanges(const std::vector<MasterStillId>& before,
                                                            const std::vector<MasterStillId>& after);

class WallpaperModel : public NetworkModelBase {
 public:
  Task<bool> RequestGalleryApi();
  Task<> RequestSetWallpaper(std::vector<MasterStillId> stillIds);
  LAYOUT_OF(NetworkModelBase, WallpaperModel);
};

using WallpaperSelectDialogView = WallpaperSettingDialogView;  // one window for places and stills

Task<> ShowWallpaperSettingDialog();

}  // namespace Velnor
