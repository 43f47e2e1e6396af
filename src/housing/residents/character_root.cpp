/*
 * Lets residents walk about the room and keeps their cell in the grid, their place in the display
 * order and their position on the screen in step. A walk reserves its target cell, glides there
 * and occupies it on arrival; a jump does all of this at once. When the room is redrawn, everybody
 * is first taken out of the grid, and then known residents enter again and new ones are created.
 * After that, each late frame adjusts the icons to the heads and to the camera.
 */
#include "housing/residents/character_root.h"

#include "engine/base/random.h"
#include "engine/draw/figure.h"
#include "engine/draw/graphics.h"
#include "engine/scene/template.h"
#include "housing/residents/event_presenter.h"
#include "housing/room/housing_view.h"
#include "housing/room/iso.h"
#include "housing/room/vuvo_camera.h"

namespace Velnor::Vuvo2 {

static constexpr float stepSeconds = 1;     // for one cell; matches the walk animation
static constexpr float iconHeight = 0.42f;  // from the head bone to the icons

static CellAddress Beside(CellAddress at, Direction way) {
  // Directions count from 1, hence the subtraction. The value 2 reads index 1, which is x + 1 and
  // z + 0, so it leads from (2, 0, 3) to (3, 0, 3).
  static constexpr int x[] = {0, 1, 0, -1}, z[] = {1, 0, -1, 0};
  const int place = static_cast<int>(way) - 1;
  return {at.x + x[place], 0, at.z + z[place]};
}

// ---------------------------------------------------------------- one resident

Task<> VuvoCharacterView::Appear(OrnamentArgument character, Ref<VuvoModel> itsModel, Ref<VuvoHousingView> itsRoom) {
  model = itsModel;
  room = itsRoom;
  object->name = "resident_" + std::to_string(character.ID.characterId->Value);  // for test scripts
  rest = Random::Range(1.0f, 5.0f);
  skelar->OrderInLayer.Set(VuvoDisplaySortOrder::Default);
  skelar->OnFinish.Subscribe([this] { skelar->Play("stand"); }).AddTo(*this);
  // He takes his cell before the figure is loaded, so it is already occupied for others during the
  // wait. OnFrame starts no walk until there is a renderer.
  EnterRoom(character);
  co_await skelar->Load(character.PrefabName);
  skelar->Play("stand");
}

// Also called when the room changes: a resident who was here before stays where he is, if that cell is free.
void VuvoCharacterView::EnterRoom(const OrnamentArgument& character) {
  const bool wasHere = ID().IsCharacter();
  // A resident in the middle of a step counts as being in its target cell.
  CellAddress at = wasHere ? next.value_or(interior.Coordinate.Cell) : character.Coordinate.Cell;
  interior = character;
  room->DisplaySort.Add(ID(), *object, {at});
  const bool isFree = Layout().CanMoveCharacter(at);
  if (wasHere && isFree) {
    // On the screen the step goes on, since left keeps running. When it ends, Arrive finds no
    // target and does nothing, because the cell is occupied here already.
    next = {};
    return Stand(at);
  }
  // If the room has no empty cell at all, he stays in the blocked one.
  if (const auto free = model->UserData.Current().GetRandomEmptyCellList(); !isFree && !free.empty()) at = free[0];
  Move({ID(), at});
}

void VuvoCharacterView::LeaveRoom() {
  room->DisplaySort.Remove(ID());
  Layout().Remove(ID());
  // The target itself is kept in next: ReDraw calls EnterRoom afterwards, which reads it to find
  // out where he was going.
  if (next) Layout().ForgetMoveReservation(*next);
}

void VuvoCharacterView::Stand(CellAddress at) {
  interior.Coordinate.Cell = at;
  Layout().PlaceCharacter(ID(), at);
  room->DisplaySort.Update(ID(), {at});
}

void VuvoCharacterView::Move(const MoveToResult& moveTo) {
  // Gives up the target of an unfinished step, or that cell would stay reserved with nobody on the
  // way to it.
  if (next) Layout().ForgetMoveReservation(*next);
  next = {};
  left = 0;
  Stand(moveTo.Cell);
  const Vec2 place = FloorCell(moveTo.Cell.x, moveTo.Cell.z);
  object->SetLocalPosition({place.x, place.y, object->transform.position.z});
  skelar->Play("stand");
}

void VuvoCharacterView::OnFrame() {
  IInteriorView::OnFrame();
  if (left > 0) {
    left = std::max(0.0f, left - DeltaTime());
    // The ends are swapped because left counts down: with 0.25 seconds left, he is a quarter of
    // the way back from the target, so three quarters are done.
    const Vec2 place = Lerp(to, from, left / stepSeconds);
    object->SetLocalPosition({place.x, place.y, object->transform.position.z});
    if (left > 0) return;
    Arrive();
    ActAtRandom();
  }
  // The rest runs down during a pause too, so a resident who is overdue can set off soon after
  // Resume.
  if ((rest -= DeltaTime()) > 0 || isPaused || !skelar->Renderer) return;
  const std::string& act = skelar->Renderer->Playing();
  // Other animations aren't cut off. When they finish, the handler set in Appear returns to
  // standing, and then he can walk.
  if (act == "stand" || act == "idle") Walk();
}

void VuvoCharacterView::Walk() {
  // Set before looking for a way, so a resident who is shut in also waits before he tries again.
  rest = Random::Range(1.0f, 5.0f);
  const CellAddress at = interior.Coordinate.Cell;
  std::vector<Direction> ways;
  for (const auto way : {Direction::RightDown, Direction::LeftDown, Direction::LeftUp, Direction::RightUp})
    if (Layout().CanMoveCharacter(Beside(at, way))) ways.push_back(way);
  if (ways.empty()) return ActAtRandom();

  const Direction way = ways[Random::Range(0, static_cast<int>(ways.size()))];
  next = Beside(at, way);
  // Reserved for the whole step, so that the grid shows the cell as claimed before he gets there.
  Layout().SetMoveReservation(*next);
  // During the step he is between two cells and is sorted as if in both.
  room->DisplaySort.Update(ID(), {at, *next});
  // Starts from the position on the screen, not from the cell's center, since a tap can have
  // stopped him between two cells.
  from = object->LocalPosition().XY();
  to = FloorCell(next->x, next->z);
  left = stepSeconds;
  skelar->FlipX.Set(!DirectionExtensions::IsRight(way));
  skelar->Play("stroll");
}

// Occupies the target cell, even if the walk there isn't finished.
void VuvoCharacterView::Arrive() {
  // The exchange empties next before the cell is occupied, so a second call does nothing.
  if (next) Stand(*std::exchange(next, {}));
}

void VuvoCharacterView::ActAtRandom() {
  static constexpr const char* acts[] = {"stand", "stand", "stand", "greet", "talk", "sit", "stretch", "groove", "think", "spar"};
  skelar->Play(isPaused ? acts[0] : acts[Random::Range(0, static_cast<int>(std::size(acts)))]);
}

void VuvoCharacterView::Pause(bool isOn) {
  isPaused = isOn;
  // The grid is settled at once, while a step on the screen still runs to its end. ActAtRandom
  // then picks standing because of isPaused.
  if (isOn) Arrive();
}

void VuvoCharacterView::EnableTap(bool isOn) {
  tapDetector->takesPointers = isOn;
  IconHolder->icons->takesPointers = isOn;
}

void VuvoCharacterView::PlayCharaAnimation() {
  // The grid counts him as arrived, but the figure stops where it is. The next walk starts from
  // that point.
  Arrive();
  left = 0;
  rest = Random::Range(2.0f, 5.0f);
  skelar->Play("idle");
}

void VuvoCharacterView::OnPointerClick(const Pointer&) {
  PlayCharaAnimation();
  IconHolder->ExitMessage();
  OnTap.Send();
}

// ---------------------------------------------------------------- all residents

void CharacterRoot::Initialize(Ref<VuvoModel> itsModel, Ref<VuvoView> itsView) {
  model = itsModel;
  view = itsView;
  Object& floor = view->Housing().Root(DetectorCategory::Floor);
  object->layer = floor.layer;
  object->SetParent(&floor, false);
  object->Add<EventPresenter>().Initialize(model, this);
  model->OnConnecting.Subscribe([this](bool isOn) {
    // No icon can be tapped while a request is running.
    for (auto& one : characters) one->IconHolder->icons->isInteractable = !isOn;
  }).AddTo(*this);
}

Ref<VuvoCharacterView> CharacterRoot::Find(const PlaceID& id) const {
  const auto found = std::ranges::find(characters, id.characterId, [](auto& one) { return one->ID().characterId; });
  return found == characters.end() ? Ref<VuvoCharacterView>() : *found;
}

void CharacterRoot::ReDraw(const std::vector<OrnamentArgument>& residents) {
  // A copy, because Remove erases from the member list during the loop.
  const auto before = characters;
  for (auto& one : before)
    if (!std::ranges::count(residents, one->ID().characterId, [](auto& resident) { return resident.ID.characterId; })) Remove(one->ID());
  // Everybody leaves before anyone enters again; otherwise residents would find their own cells,
  // or those of others about to be placed anew, occupied.
  for (auto& one : characters) one->LeaveRoom();
  // The model's layout can also hold residents at their saved cells. These entries go too, since
  // each is entered again where he really stands.
  for (auto& resident : residents) model->UserData.Current().HousingLayout.Remove(resident.ID);
  for (auto& resident : residents) Show(resident);
}

void CharacterRoot::Show(const OrnamentArgument& character) {
  if (const auto known = Find(character.ID)) return known->EnterRoom(character);
  const Ref<VuvoCharacterView> one = Instantiate("Vuvo/Resident", object.Get())->Get<VuvoCharacterView>();
  characters.push_back(one);
  one->Appear(character, model, &view->Housing()).Forget();
  // Someone who moves in during a pause or in view mode takes over that state.
  one->Pause(isPaused);
  one->IconHolder->SetView(isViewMode);
  object->Get<EventPresenter>()->AddResident(one);
}

bool CharacterRoot::Remove(const PlaceID& id) {
  const auto one = Find(id);
  if (!one) return false;
  one->LeaveRoom();
  std::erase(characters, one);
  one->object->DetachAndDestroy();
  return true;
}

void CharacterRoot::Pause() {
  isPaused = true;
  for (auto& one : characters) one->Pause(true);
}
void CharacterRoot::Resume() {
  isPaused = false;
  for (auto& one : characters) one->Pause(false);
}
void CharacterRoot::SetIconViewMode(bool isOn) {
  if (std::exchange(isViewMode, isOn) == isOn) return;  // SetView would close open speech bubbles
  for (auto& one : characters) one->IconHolder->SetView(isOn);
}

// Moves icons and speech bubbles with the heads, and keeps their size on the screen independent of the camera's zoom.
void CharacterRoot::OnLateFrame() {
  if (characters.empty()) return;
  const View seen = view->Camera().VuvoSceneCamera()->View();
  // Screen pixels per unit of the UI canvas. If the screen is 2 times the reference width and 1.5
  // times its height, this is 1.5, and scale becomes the size of 1.5 pixels in the world.
  const float pixels = std::min(seen.pixels.x / Canvas::reference.x, seen.pixels.y / Canvas::reference.y);
  const float scale = seen.UnitsPerPixel(1) * pixels;
  for (auto& one : characters) {
    Transform& head = one->IconHolder->object->transform;
    head.scale = {scale, scale, 1};
    // Measured from the middle of the screen. Dividing by pixels below turns it into canvas units,
    // in which the bubble's size is given.
    const float middle = seen.pixels.x / 2, x = seen.WorldToScreen(one->IconHolder->object->WorldPosition()).x - middle;
    one->IconHolder->KeepOnScreen(x / pixels, middle / pixels);
    if (const auto figure = one->skelar->Renderer) {
      const Vec3 above = figure->Bone("head")->WorldPosition() - one->object->WorldPosition() + Vec3(0, iconHeight, 0);
      // At 60 frames per second this covers a tenth of the remaining distance per frame. The limit
      // of 1 keeps a long frame from overshooting.
      head.position = Lerp(head.position, {above.x, above.y, 0}, std::min(1.0f, 6 * DeltaTime()));  // smooths the head's movement
    }
  }
}

}  // namespace Velnor::Vuvo2
