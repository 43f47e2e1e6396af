#pragma once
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
  void Close();
  LAYOUT_OF(ViewBase, HeaderMenu, modalTrigger, itemBadge);
  void OnStart() override;

 private:
  Ref<Button> modalTrigger;
  Ref<ExclamationBadgeView> itemBadge;  // on the way to what is new among the items
  Subscription back;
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
