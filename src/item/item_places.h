#pragma once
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

std::vector<Server::Models::ItemPlace> FindItemPlaces(int itemId);  // those that there are now, the open ones first
std::string TitleOfPlace(const Server::Models::ItemPlace& place);

}  // namespace Velnor
