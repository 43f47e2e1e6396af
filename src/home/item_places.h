#pragma once
#include "common/typed_id.h"
#include "net/records.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Row for a quest, shop or PvP where an item can be obtained. Its button opens that screen, or explains why it is locked.
class ItemListScrollDetailItemView : public TypedViewBase<Server::Models::ItemPlace> {
 public:
  Ref<Label> placeObtainTitle;
  Ref<VelnorButton> transitionButton, lockButton;
  LAYOUT_OF(ViewBase, ItemListScrollDetailItemView, placeObtainTitle, transitionButton, lockButton);

  void OnStart() override;
  void Refresh(const Server::Models::ItemPlace& next) override;

 private:
  Server::Models::ItemPlace place;
};

// List of these places in an item's dialog.
class ItemPlacesView : public TypedViewBase<MasterItemId> {
 public:
  Ref<Object> nothing;  // shown if the list is empty
  LAYOUT_OF(ViewBase, ItemPlacesView, nothing);

  void Refresh(const MasterItemId& item) override;
};

std::vector<Server::Models::ItemPlace> FindItemPlaces(int itemId);  // without quests that no longer exist; open ones first
std::string TitleOfPlace(const Server::Models::ItemPlace& place);

}  // namespace Velnor
