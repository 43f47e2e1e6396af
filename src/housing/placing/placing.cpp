/*
 * Runs the player's changes to the room as coroutines: one edits a tapped item, others place a new
 * item, try a theme or move characters in and out. Those for items and themes hold the
 * subscription from StartPlacing, so each way out of them restores the normal mode and redraws the
 * room. An item is moved only in the view until the model accepts its place. Residents who stand
 * in its way get new cells, which go to the model in the same call.
 */
#include "housing/placing/placing.h"

#include "common/color_type.h"
#include "common/text_manager.h"
#include "engine/base/random.h"
#include "housing/room/move_detector.h"
#include "masterdata/master_data_manager.h"
#include "media/sound_manager.h"
#include "ui/overlay_text.h"

namespace Velnor::Vuvo2 {

using enum TapCommand;

static const std::string& NameOf(const PlaceID& id) { return MasterDataManager::Get<MasterData::Interiors>().ListByKey(id.MasterId)->Name; }

void PlacePresenter::Initialize() {
  view->OnInteriorTap.Subscribe([this](auto& unit) {
    // Taps in other modes are ignored, so no second edit can start while an item is selected.
    if (*screen->Mode == ScreenMode::Room) EditPlaced(unit).Forget();
  }).AddTo(*this);
}

Task<> PlacePresenter::Place(PlaceChoice choice) {
  // Without an interior, the choice is a list of characters. An exterior has no cell to pick, so
  // it is previewed as a theme instead of moved over the grid.
  if (!choice.Interior) co_await MoveCharacters(std::move(choice.Characters));
  else if (IsExterior(choice.Interior->Category)) co_await TryTheme(*choice.Interior);
  else co_await PlaceNew(*choice.Interior);
}

// ---------------------------------------------------------------- selected item

// Starts placing mode, in which only the selected item and its menu can be used. The end of the subscription restores the normal mode and
// redraws the room from the model, which discards unconfirmed changes.
Subscription PlacePresenter::StartPlacing() {
  screen->Mode.Set(ScreenMode::Placing);
  view->DisableTapCharacter();
  characters->Pause();
  return Subscription([this] {
    menu->Hide();
    // A theme preview selects nothing, so there may be no item to put down.
    if (selected) selected->SetLifted(false);
    view->Housing().SetTint({});
    view->Raise(false);
    for (auto& one : characters->CharacterViewList()) one->object->SetActive(true);
    view->EnableTapCharacter();
    screen->Mode.Set(ScreenMode::Room);
    model->ReDraw();
    characters->Resume();
  });
}

void PlacePresenter::Select(Ref<IInteriorView> unit) {
  selected = unit;
  PlaySE(SEType::SeAgtTap);
  view->Housing().SetTint(GetColor(ColorType::VuvoInteriorSelectGrayout), selected);
  selected->SetLifted(true);
  view->Raise(selected->GetOrnamentArgument().ArrangementCategory() == SubCategory::Outdoors);
  for (auto& one : characters->CharacterViewList()) one->object->SetActive(false);
}

Task<> PlacePresenter::EditPlaced(Ref<IInteriorView> unit) {
  // Lives until the coroutine ends. Return therefore needs no code of its own below: leaving the
  // function deselects the item.
  const Subscription held = StartPlacing();
  Select(unit);
  menu->Show(NameOf(unit->ID()), {Return, StartMove, Remove});
  const TapCommand command = co_await menu->Ask();
  if (command == StartMove) co_await Move(unit);
  else if (command == Remove && co_await model->StoreInterior(unit->ID())) PlaySE(SEType::SeAgtRemove);
}

Task<> PlacePresenter::PlaceNew(PlaceInterior chosen) {
  // Checked before placing mode starts, so there is nothing to restore after the message.
  if (!model->UserData.CanPlace(chosen)) co_return OverLayText::Show(Text("VUVO_PLACE_LIMIT"));
  const Subscription held = StartPlacing();
  // So far the item exists only in the view. If the player returns, the redraw at the end of
  // placing mode discards it.
  const auto unit = co_await view->Housing().CreatePlaceInterior(model->UserData.CreateOrnamentArgument(chosen.ID));
  Select(unit);
  co_await Move(unit);
}

Task<> PlacePresenter::Move(Ref<IInteriorView> unit) {
  menu->Show(NameOf(unit->ID()), {Return, Rotate, Setting});
  MoveToResult moveTo = unit->CreateMoveToResult();
  // If the next direction equals the current one, the item has nothing to turn to.
  menu->Enable(Rotate, unit->NextDirection() != moveTo.Direction);
  const Ref<MoveDetector> grid = view->Housing().CreateDetector(unit->GetOrnamentArgument().ArrangementCategory());
  // Declared before the subscription below and so destroyed after it: the grid still exists when
  // its handler is removed.
  const Subscription end([grid] { grid->Destroy(); });
  // The handler changes moveTo by reference, so the command loop sees the latest cell and
  // direction. Both live in the coroutine's frame and stay valid while it waits for a command.
  const Subscription moves = grid->OnMoveTo.Subscribe([&, this](const MoveToResult& next) {
    moveTo = next;
    const bool canPlace = model->UserData.CanPlace(moveTo);
    grid->DisplayEnable(canPlace);
    // Items on a wall hide the colored cells behind them, so they are tinted themselves.
    if (moveTo.Cell.x == 0 || moveTo.Cell.z == 0) unit->SetTint(canPlace ? Color() : Color(1, 0.5f, 0.45f));
    menu->Enable(Setting, canPlace);
  });
  grid->SetDefaultPosition(moveTo, unit);
  grid->Show();

  for (;;) {
    const TapCommand command = co_await menu->Ask();
    if (command == Return) co_return;
    if (command == Rotate) {
      // Keeps the cell and changes only the direction, then waits for the next command.
      grid->SetDefaultPosition({moveTo.ID, moveTo.Cell, unit->NextDirection()}, unit);
      continue;
    }
    OrnamentArgument placed = unit->GetOrnamentArgument();
    placed.Coordinate = {moveTo.Cell, moveTo.Direction};
    // A flat item counts as covering nothing, so no resident is sent away from its cells.
    const auto covered = placed.IsFlat() ? std::vector<CellAddress>()
                                         : model->UserData.Current().HousingLayout.GetUnitCellAddressList(placed);
    const auto residents = MovesToClear(covered);
    // The item stays in hand, so the player can try another cell.
    if (!residents) {
      OverLayText::Show(Text("VUVO_PLACE_LIMIT"));
      continue;
    }
    // The residents in the view move only after the model has accepted the item together with
    // their new cells. After a failure, the redraw at the end of placing mode brings back the old
    // state.
    const auto id = co_await model->Place(moveTo, *residents);
    if (!id) co_return;
    unit->SetID(*id);
    for (auto& one : *residents)
      if (const auto resident = characters->Find(one.ID)) resident->Move(one);
    PlaySE(SEType::SeAgtSet);
    co_return;
  }
}

// Previews a theme until the player confirms or cancels.
Task<> PlacePresenter::TryTheme(PlaceInterior chosen) {
  const Subscription held = StartPlacing();
  // The preview changes only the view. Unless the model accepts the theme below, the final redraw
  // brings back the previous one.
  co_await view->Housing().Them().Show(model->UserData.CreateOrnamentArgument(chosen.ID).PrefabName, model->UserData.Current().Extension);
  menu->Show(chosen.Name, {Return, Setting});
  if (co_await menu->Ask() == Setting && co_await model->Place({.ID = chosen.ID})) PlaySE(SEType::SeAgtSet);
}

// ---------------------------------------------------------------- residents

// Returns floor cells, in random order, without residents and furniture and outside of `covered`.
std::vector<CellAddress> PlacePresenter::FreeCells(std::vector<CellAddress> covered) const {
  // The list is a copy, so adding the residents' current cells doesn't change the caller's.
  for (auto& one : characters->CharacterViewList()) covered.push_back(one->CreateMoveToResult().Cell);
  auto cells = model->UserData.Current().GetRandomEmptyCellList();
  std::erase_if(cells, [&](auto& cell) { return std::ranges::count(covered, cell); });
  return cells;
}

// Returns the new positions of the residents who have to move when an item covers these cells. Residents in these cells move to a free one.
// If only the saved cell of a resident is blocked, it is replaced by the current one. Returns nullopt if there aren't enough free cells.
std::optional<std::vector<MoveToResult>> PlacePresenter::MovesToClear(std::vector<CellAddress> covered) const {
  auto free = FreeCells(covered);
  std::vector<MoveToResult> moves;
  // Cells in which a saved position can't stay: those blocked by furniture, those about to be
  // covered, and those used by residents earlier in the loop. Example: a resident is saved at (2,
  // 3) but stands at (4, 1). If an item covers (2, 3), he stays where he is and (4, 1) is saved.
  // If it covers (4, 1), he gets a free cell, even though (2, 3) is still open.
  auto taken = model->UserData.Current().HousingLayout.GetCantPlaceFloorCellList();
  taken.insert(taken.end(), covered.begin(), covered.end());
  for (auto& resident : model->UserData.Characters()) {
    const auto shown = characters->Find(resident.Character.ID);
    if (!resident.Character.ID.IsPlaced || !shown) continue;
    MoveToResult place = shown->CreateMoveToResult();
    const CellAddress home = resident.Character.Coordinate.Cell;
    if (std::ranges::count(covered, place.Cell)) {
      // One resident without a cell makes the whole plan fail; no partial list is returned.
      if (free.empty()) return {};
      place.Cell = free.back();
      free.pop_back();
    } else if (!std::ranges::count(taken, home)) {
      taken.push_back(home);
      continue;
    }
    taken.push_back(place.Cell);
    moves.push_back(place);
  }
  return moves;
}

Task<> PlacePresenter::SettleResidents() {
  if (isSettling) co_return;
  // With nothing to cover, nobody leaves the cell he stands in; only blocked saved cells are
  // replaced. A call during a running save has already returned above.
  const auto moves = MovesToClear({});
  if (!moves || moves->empty()) co_return;
  isSettling = true;
  const Subscription end([this] { isSettling = false; });
  co_await model->PlaceCharacter(*moves);
}

// Chosen residents move out, other chosen characters move to random free cells.
Task<> PlacePresenter::MoveCharacters(std::vector<PlaceInterior> chosen) {
  std::vector<PlaceID> leaving;
  std::vector<MoveToResult> coming;
  // The cells are listed while the leaving residents are still here, so theirs aren't given to
  // newcomers.
  for (auto cells = FreeCells({}); auto& one : chosen) {
    if (one.ID.IsPlaced) {
      leaving.push_back(one.ID);
    } else if (cells.empty()) {
      OverLayText::Show(Text("VUVO_PLACE_LIMIT"));
      // What was collected before still goes ahead: with two free cells and three newcomers, two
      // move in.
      break;
    } else {
      coming.push_back({one.ID, cells.back(), Direction::LeftDown});
      cells.pop_back();
    }
  }
  // Redraws on each way out from here on, also after a failed request.
  const Subscription redraw([this] { model->ReDraw(); });
  if (!leaving.empty()) {
    // Moving out comes first; if it fails, nobody moves in either.
    if (!co_await model->StoreCharacter(leaving)) co_return;
    PlaySE(SEType::SeAgtRemove);
  }
  if (!coming.empty() && !(co_await model->PlaceCharacter(coming)).empty()) PlaySE(SEType::SeAgtSet);
}

}  // namespace Velnor::Vuvo2
