#pragma once
#include "housing/dialogs/dialogs.h"
#include "housing/placing/menu_view.h"
#include "housing/placing/unit_tap_menu.h"
#include "housing/residents/character_root.h"
#include "housing/room/housing_view.h"

namespace Velnor::Vuvo2 {

// Lets the player place, move and store furniture, and moves characters in and out.
class PlacePresenter : public PresenterBase {
 public:
  Task<> Place(PlaceChoice choice);
  // Saves the current cell of residents whose saved cell is blocked by furniture. Call it after the room or its furniture has changed.
  Task<> SettleResidents();

  LAYOUT_OF(PresenterBase, PlacePresenter, model, view, characters, screen, menu);

 protected:
  void Initialize() override;

 private:
  Subscription StartPlacing();
  void Select(Ref<IInteriorView> unit);  // also tints everything else gray and hides the residents
  Task<> EditPlaced(Ref<IInteriorView> unit);
  Task<> PlaceNew(PlaceInterior chosen);
  Task<> Move(Ref<IInteriorView> unit);
  Task<> TryTheme(PlaceInterior chosen);
  Task<> MoveCharacters(std::vector<PlaceInterior> chosen);
  std::vector<CellAddress> FreeCells(std::vector<CellAddress> covered) const;
  std::optional<std::vector<MoveToResult>> MovesToClear(std::vector<CellAddress> covered) const;

  Ref<VuvoModel> model;
  Ref<VuvoView> view;
  Ref<CharacterRoot> characters;
  Ref<VuvoMenuView> screen;
  Ref<UnitTapMenu> menu;
  Ref<IInteriorView> selected;  // the item selected last
  bool isSettling = false;
};

}  // namespace Velnor::Vuvo2
