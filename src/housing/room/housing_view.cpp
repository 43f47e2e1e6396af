/*
 * Builds a furnished room from data and updates it: images are loaded first, then the theme is
 * swapped and furniture is compared by id, so that views are moved, removed or created without a
 * wait in between. Furniture is held in `interiors` and, for depth, in DisplaySort, so both have
 * to change together. The theme's tint and the tap state of furniture are remembered, so that a
 * later theme or item gets them too. The outermost view forwards taps on furniture unless the
 * camera has pinched.
 */
#include "housing/room/housing_view.h"

#include "engine/draw/canvas.h"
#include "engine/scene/template.h"
#include "housing/room/interior_view.h"
#include "housing/room/iso.h"
#include "housing/room/move_detector.h"

namespace Velnor::Vuvo2 {

// ---------------------------------------------------------------- empty room

std::string ThemeView::Path(const std::string& fileName, int size) {
  static constexpr const char* endings[] = {"_s", "_m", "_l"};
  // Sizes count from 1, so size 2 gives "_m". Load calls this before it changes anything, so a
  // wrong size leaves the present room as it was.
  if (size < 1 || size > 3) throw InvalidOperation("存在しないサイズ: " + std::to_string(size));
  return "Vuvo/Interior/" + fileName + endings[size - 1];
}

Task<> ThemeView::Show(std::string fileName, int size) {
  const std::string next = Path(fileName, size);
  const auto pages = co_await LoadPages({next});
  Set(next);
}

void ThemeView::Set(const std::string& next) {
  if (std::exchange(path, next) == next) return;
  const Ref<Object> before = room;
  room = Instantiate(path, object.Get());
  if (!room) LogError("No File " + path);
  SetTint(tint);
  if (before) before->DetachAndDestroy();
}

void ThemeView::SetTint(const Color& next) {
  tint = next;
  if (!room) return;
  for (auto& graphic : room->AllInChildren<Graphic>()) graphic->tint = tint;
}

// ---------------------------------------------------------------- furnished room

// Loads all images first, then changes everything in one frame.
Task<> VuvoHousingView::Load(Room next) {
  const std::string themePath = ThemeView::Path(next.theme, next.extension);
  std::vector<std::string> images{themePath};
  for (auto& interior : next.interiors) images.push_back(InteriorView::ImageNameOf(interior));
  const auto pages = co_await LoadPages(std::move(images));

  theme->Set(themePath);
  roomSize = next.size;
  // Takes the old list out and refills it with the views that stay. With A and B shown and B and C
  // wanted, A is removed, B is moved and erased from the wanted list, and C is left for the loop
  // below.
  for (auto& view : std::exchange(interiors, {})) {
    const auto same = std::ranges::find_if(next.interiors, [&](auto& one) { return view && one.ID == view->ID(); });
    if (same == next.interiors.end()) {
      if (view) RemoveView(*view);
      continue;
    }
    view->Move({same->ID, same->Coordinate.Cell, same->Coordinate.Direction});
    interiors.push_back(view);
    next.interiors.erase(same);
  }
  // An item that fails is logged and left out, and the others are still created.
  for (auto& interior : next.interiors) LogExceptions([&] { Create(interior); });
  isShown = true;
}

InteriorView& VuvoHousingView::Create(const OrnamentArgument& interior) {
  const DetectorCategory surface = SurfaceOf(interior.ArrangementCategory(), interior.Coordinate.Direction);
  Object& object = Object::Create("interior_" + interior.PrefabName, &Root(surface));
  object.layer = this->object->layer;
  InteriorView& view = object.Add<InteriorView>();
  try {
    // Throws if the layout is missing, before the item is added to DisplaySort, so destroying the
    // object leaves no sort entry behind.
    view.Initialize(interior, *this);
  } catch (...) {
    object.DetachAndDestroy();
    throw;
  }
  view.EnableTap(takesTaps);
  view.OnTap.Subscribe([this, &view] { OnInteriorTap.Send(&view); }).AddTo(view);
  interiors.push_back(&view);
  return view;
}

Task<Ref<IInteriorView>> VuvoHousingView::CreatePlaceInterior(OrnamentArgument interior) {
  const auto pages = co_await LoadPages({InteriorView::ImageNameOf(interior)});
  co_return &Create(interior);
}

Ref<IInteriorView> VuvoHousingView::Find(const PlaceID& id) const {
  const auto found = std::ranges::find_if(interiors, [&](auto& view) { return view && view->ID() == id; });
  return found == interiors.end() ? Ref<IInteriorView>() : *found;
}

void VuvoHousingView::Remove(const PlaceID& id) {
  const auto found = std::ranges::find_if(interiors, [&](auto& view) { return view && view->ID() == id; });
  if (found == interiors.end()) return;
  RemoveView(**found);
  interiors.erase(found);
}
// Leaves `interiors` to the caller. The id is read from the view, so the sort entry goes before
// the object that carries the view is destroyed.
void VuvoHousingView::RemoveView(InteriorView& view) {
  DisplaySort.Remove(view.ID());
  view.object->DetachAndDestroy();
}

Ref<MoveDetector> VuvoHousingView::CreateDetector(SubCategory category) {
  // One grid serves both walls, so for them the default direction only picks the parent.
  Object& grid = Object::Create("MoveDetector", &Root(SurfaceOf(category, DirectionExtensions::Default)));
  grid.layer = object->layer;
  MoveDetector& detector = grid.Add<MoveDetector>();
  detector.Initialize(category, roomSize);
  return &detector;
}

void VuvoHousingView::EnableTapInteriors(bool isOn) {
  takesTaps = isOn;
  for (auto& view : interiors)
    if (view) view->EnableTap(isOn);
}

void VuvoHousingView::SetTint(const Color& tint, Ref<IInteriorView> except) {
  theme->SetTint(tint);
  for (auto& view : object->AllInChildren<IInteriorView>()) view->SetTint(view == except ? Color() : tint);
}

// ---------------------------------------------------------------- room on the screen

void VuvoView::OnCreate() {
  ViewBase::OnCreate();
  height = housing->object->transform.position.y;
  housing->OnInteriorTap.Subscribe([this](auto& view) {
    if (!vuvoCamera->HasPinched()) OnInteriorTap.Send(view);
  }).AddTo(*this);
}

static void EnableTap(VuvoHousingView& housing, bool isOn) {
  housing.EnableTapInteriors(isOn);
  for (auto& view : housing.object->AllInChildren<IInteriorView>())
    if (view->IsCharacter()) view->EnableTap(isOn);
}
void VuvoView::EnableTapCharacter() { EnableTap(*housing, true); }
void VuvoView::DisableTapCharacter() { EnableTap(*housing, false); }

void VuvoView::Raise(bool isOn) {
  const float aFifthOfTheScreen = 0.4f * vuvoCamera->mainCamera->orthographicSize;
  // Stops a move that is under way, so that two don't set y at once. The new one starts from the
  // current y but ends relative to `height`, so repeated calls don't add up. With an
  // orthographicSize of 5 the room rises by 2.
  raising.Kill();
  raising = Change(*housing->object, housing->object->transform.position.y, height + (isOn ? aFifthOfTheScreen : 0), 0.3f);
}

}  // namespace Velnor::Vuvo2
