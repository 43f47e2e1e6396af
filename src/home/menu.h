#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/button.h"
#include "ui/badges.h"

namespace Velnor {

using namespace Orsik;

NAMED_ENUM(MenuDialogCategory, Item, Gallery, Profile, Config, Help, Wallpaper, TermsOfService, PurchaseHistory, HPLink, Credit,
           DataInherit, Inquiry, ToTitle)

// Menu that the header's menu button opens. A tap outside or the back key closes it.
class HeaderMenu : public ViewBase {
 public:
  void Open();
  void Close();  // without animation, so that it isn't visible behind the next screen or dialog
  LAYOUT_OF(ViewBase, HeaderMenu, modalTrigger, itemBadge);
  void OnStart() override;

 private:
  void FadeAway();

  Ref<Button> modalTrigger;
  Ref<ExclamationBadgeView> itemBadge;  // shown while there are new items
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
