#pragma once
#include "common/constants/vip.h"
#include "common/scene_name.h"
#include "dialog/dialog.h"
#include "ui/velnor_button.h"

// What the player's VIP class changes on a screen.
namespace Velnor {

using namespace Server::Const;

// What these effects come to at a VIP level: a line for each that there is.
std::string DescribeVipEffects(const std::vector<AppConst::VipEffectType>& types, int level);

struct VipEffectDialogParameter {
  std::vector<AppConst::VipEffectType> Types;  // in the order in which they are told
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
bool HasEffect(SceneName screen);  // the player has one of them
Task<> Show(SceneName screen);
}  // namespace VipEffectDialog

// Opens the window. Only who has such an effect sees it.
class VipEffectButton : public ViewBase {
 public:
  SceneName screen{};
  LAYOUT_OF(ViewBase, VipEffectButton, screen);
  void OnStart() override;
};

}  // namespace Velnor
