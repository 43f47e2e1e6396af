#pragma once
#include "common/typed_id.h"
#include "net/records.h"
#include "ui/velnor_button.h"

namespace Velnor {

// A quest or a shop where an item can be had. Its button leads there, or says why it can't yet.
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

// The list of them in an item's window.
class ItemPlacesView : public TypedViewBase<MasterItemId> {
 public:
  Ref<Object> nothing;  // shown when there are none
  LAYOUT_OF(ViewBase, ItemPlacesView, nothing);

  void Refresh(const MasterItemId& item) override;
};

std::vector<Server::Models::ItemPlace> FindItemPlaces(int itemId);  // those that there are now, the open ones first
std::string TitleOfPlace(const Server::Models::ItemPlace& place);

}  // namespace Velnor
