#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "ui/badges.h"

namespace Velnor {

using namespace Orsik;

NAMED_ENUM(MenuDialogCategory, Item, Gallery, Profile, Config, Help, Wallpaper, TermsOfService, PurchaseHistory, HPLink, Credit,
           DataInherit, Inquiry, ToTitle)

// The panel that the header's last button opens. A tap beside it closes it, and so does the back key.
class HeaderMenu : public ViewBase {
 public:
  void Open();
  void Close();  // at once, so that no trace of it lies behind what comes next
  LAYOUT_OF(ViewBase, HeaderMenu, modalTrigger, itemBadge);
  void OnStart() override;

 private:
  void FadeAway();

  Ref<Button> modalTrigger;
  Ref<ExclamationBadgeView> itemBadge;  // on the way to what is new among the items
  Subscription back;
  Tween fading;
};

// An entry of the menu.
class MenuButton : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, MenuButton, category);
  void OnStart() override;

 private:
  MenuDialogCategory category{};
};

}  // namespace Velnor
