/*
 * Shows one piece of furniture from a layout whose children are told apart by the last letter of
 * their names. A change of place goes through Move, which stores the new coordinates first, then
 * derives parent, position, sort entry and visible sprite from them. Initialize has to run before
 * the other methods, as it supplies the room and the content that they use.
 */
#include "housing/room/interior_view.h"

#include "engine/draw/canvas.h"
#include "engine/motion/tween.h"
#include "engine/scene/template.h"
#include "housing/room/housing_view.h"
#include "housing/room/iso.h"

namespace Velnor::Vuvo2 {

// Directions count from 1 to 4: 1 gives a, 4 gives d.
static char LetterOf(Direction direction) { return "abcd"[static_cast<int>(direction) - 1]; }
std::string InteriorView::ImageNameOf(const OrnamentArgument& interior) {
  return "Vuvo/Interior/" + interior.PrefabName + "/" + LetterOf(interior.Coordinate.Direction);
}

void InteriorView::Initialize(const OrnamentArgument& argument, VuvoHousingView& inRoom) {
  interior = argument;
  room = &inRoom;
  content = Instantiate("Vuvo/Interior/" + interior.PrefabName, object.Get());
  if (!content) throw ContentError("No File Vuvo/Interior/" + interior.PrefabName);
  for (auto& graphic : content->AllInChildren<Graphic>()) graphic->sortingOrder = VuvoDisplaySortOrder::SortingOrder(interior.Category);
  room->DisplaySort.Add(interior.ID, *object, CornersOf(interior), interior.Category == InteriorCategory::Ceiling);
  Move(CreateMoveToResult());
}

void InteriorView::SetID(const PlaceID& id) {
  // The sort entry is found by id, so it is taken out under the old one before that changes.
  room->DisplaySort.Remove(interior.ID);
  IInteriorView::SetID(id);
  room->DisplaySort.Add(id, *object, CornersOf(interior), interior.Category == InteriorCategory::Ceiling);
}

void InteriorView::Move(const MoveToResult& moveTo) {
  interior.Coordinate = {moveTo.Cell, moveTo.Direction};
  object->SetParent(&room->Root(SurfaceOf(interior.ArrangementCategory(), moveTo.Direction)), false);
  // z is set by DisplaySort and is kept. An item that covers 2 by 1 cells from x 3, z 2 has its
  // front corner in cell 4, 2, which gives -0.92, -1.14.
  object->transform.position = Vec3(PositionOf(interior), object->transform.position.z);
  room->DisplaySort.Update(interior.ID, CornersOf(interior));
  Face(moveTo.Direction);
}

Ref<Object> InteriorView::Side(Direction direction) const {
  const bool isHidden = interior.ArrangementCategory() == SubCategory::Wall && direction > Direction::LeftDown;
  return isHidden ? nullptr : content->Find({LetterOf(direction)});
}

Direction InteriorView::NextDirection() const {
  Direction next = interior.Coordinate.Direction;
  if (interior.ArrangementCategory() == SubCategory::Wall) return next;  // determined by its wall
  // Skips directions without a sprite. If no other has one, the loop comes round to the current
  // direction and ends.
  do next = DirectionExtensions::RotateRight(next);
  while (!Side(next) && next != interior.Coordinate.Direction);
  return next;
}

// Furniture that looks the same from behind has no back sprites, and shows the front ones. Each sprite is loaded when first needed, since
// few items are ever turned.
void InteriorView::Face(Direction direction) {
  if (!Side(direction)) direction = DirectionExtensions::IsTurned(direction) ? Direction::LeftDown : Direction::RightDown;
  for (Object* side : content->Children()) {
    const bool matches = side->name.back() == LetterOf(direction);
    if (const auto shown = side->Get<SpriteRenderer>(); shown && matches && shown->sprite) Sprite::Find(shown->sprite->name);
    side->SetActive(matches && (takesTaps || !side->name.starts_with("hit")));
  }
}

void InteriorView::EnableTap(bool isOn) {
  takesTaps = isOn;
  Face(interior.Coordinate.Direction);
}

void InteriorView::SetTint(const Color& color) {
  for (auto& graphic : content->AllInChildren<Graphic>()) graphic->tint = color;
}

void InteriorView::SetLifted(bool isLifted) {
  const SubCategory category = interior.ArrangementCategory();
  const float height = !isLifted || category == SubCategory::Wall ? 0 : category == SubCategory::Ceiling ? -0.14f : 0.14f;
  // Moves the content, not the object, so that the position set by Move stays as it is. Starting
  // from the current y avoids a jump if the item is put down while still rising.
  Tween(this, 0.12f, [target = content, from = content->transform.position.y, height](float share) {
    if (target) target->transform.position.y = Lerp(from, height, share);
  }, Ease::OutBack);
}

}  // namespace Velnor::Vuvo2
