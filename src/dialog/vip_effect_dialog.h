#pragma once
#include "common/constants/vip.h"
#include "common/scene_name.h"
#include "dialog/dialog.h"
#include "ui/velnor_button.h"

// Effects of the player's VIP level on a screen.
namespace Velnor {

using namespace Server::Const;

// Describes what these effects add up to at a VIP level, one per line.
std::string DescribeVipEffects(const std::vector<AppConst::VipEffectType>& types, int level);

struct VipEffectDialogParameter {
  std::vector<AppConst::VipEffectType> Types;  // in display order
};

class VipEffectDialogView : public ClosableDialogViewBase<VipEffectDialogParameter> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, VipEffectDialogView, description, noticeMessage);

 protected:
  void SetParameters(const VipEffectDialogParameter& parameter) override;

 private:
  Ref<Label> description, noticeMessage;
};

namespace VipEffectDialog {
std::vector<AppConst::VipEffectType> GetVipEffecttypesFromSceneName(SceneName screen);
bool HasEffect(SceneName screen);  // the player has at least one
Task<> Show(SceneName screen);
}  // namespace VipEffectDialog

// Opens the dialog. Hidden if the player has no VIP effect on this screen.
class VipEffectButton : public ViewBase {
 public:
  SceneName screen{};
  LAYOUT_OF(ViewBase, VipEffectButton, screen);
  void OnStart() override;
};

}  // namespace Velnor
