#pragma once
#include "housing/flows.h"
#include "housing/placing/menu_view.h"
#include "housing/placing/unit_tap_menu.h"
#include "housing/residents/character_root.h"
#include "housing/room/housing_view.h"

namespace Velnor::Vuvo2 {

// Puts things into the room by hand, and people by chance.
class PlacePresenter : public PresenterBase {
 public:
  Task<> Place(PlaceChoice choice);
  // After another room or another order of things: whoever was at home where furniture stands now lives from now on where he is.
  Task<> SettleResidents();

  LAYOUT_OF(PresenterBase, PlacePresenter, model, view, characters, screen, menu);

 protected:
  void Initialize() override;

 private:
  Subscription Hold();
  void Take(Ref<IInteriorView> unit);  // all else goes grey, and the residents go
  Task<> Touch(Ref<IInteriorView> unit);
  Task<> PlaceNew(PlaceInterior chosen);
  Task<> Move(Ref<IInteriorView> unit);
  Task<> TryTheme(PlaceInterior chosen);
  Task<> MoveCharacters(std::vector<PlaceInterior> chosen);
  std::vector<CellAddress> FreeCells(std::vector<CellAddress> covered) const;
  std::optional<std::vector<MoveToResult>> StepAside(std::vector<CellAddress> covered) const;

  Ref<VuvoModel> model;
  Ref<VuvoView> view;
  Ref<CharacterRoot> characters;
  Ref<VuvoMenuView> screen;
  Ref<UnitTapMenu> menu;
  Ref<IInteriorView> hand;  // what was taken last
  bool isSettling = false;
};

}  // namespace Velnor::Vuvo2
