/*
 * Looks through the active objects of all scenes for images and texts that a player can't see or
 * read in full. FindHiddenContent skips graphics that are stopped, empty or transparent, then
 * tests the position of the rest on the screen and, for labels, the size of the text. It changes
 * nothing and returns one line for each finding, which starts with the object's path.
 */
#include "engine/drive/visibility_check.h"

#include "engine/base/format.h"
#include "engine/draw/graphics.h"
#include "engine/motion/animator.h"
#include "engine/motion/timeline.h"
#include "engine/scene/scenes.h"
#include "engine/text/label.h"
#include "engine/ui/scroll_area.h"

namespace Engine {

std::string PathOf(const Object& object) {
  return object.Parent() ? PathOf(*object.Parent()) + "/" + object.name : object.name;
}

static bool IsTooLarge(Label& label) {
  const Vec2 box = label.object->Size();
  if (label.overflow != Overflow::Show || label.text.empty() || box.x <= 0 || box.y <= 0) return false;
  // A wrapping label is measured at the width of its box, so only its height can grow; others are
  // measured as unbroken lines.
  const Vec2 needed = label.PreferredSize(label.wraps ? box.x : TextLayout::unlimited);
  // One unit is left for rounding. A box lower than a line is accepted for a single line: with
  // font size 30 and spacing 1, a box 20 high allows 31.
  return needed.x > box.x + 1 || needed.y > std::max(box.y, label.fontSize * label.lineSpacing) + 1;
}

static bool IsOutside(const Graphic& graphic) {
  const Object& object = *graphic.object;
  const auto canvas = object.GetInParents<Canvas>();
  if (!canvas || canvas->mode == CanvasMode::World) return false;
  const View view = ViewOf(object);
  const Matrix world = object.ToWorld();
  const Rect bounds = object.Frame().Bounds();
  // Starts inverted, so that the first corner sets both. All four corners are needed, since a
  // rotated object's extremes can be at any of them.
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (const Vec2 corner : {Vec2(0, 0), Vec2(1, 0), Vec2(0, 1), Vec2(1, 1)}) {
    const Vec2 at = view.WorldToScreen(world.Point({bounds.x + bounds.width * corner.x, bounds.y + bounds.height * corner.y, 0})).XY();
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  // A graphic that only touches the edge from outside counts as outside.
  return high.x <= 0 || high.y <= 0 || low.x >= graphics->width || low.y >= graphics->height;
}

// Ancestors count too, since they move, clip or fade what is below them.
static bool MayBeOutside(const Object& object) {
  for (const Object* one = &object; one; one = one->Parent()) {
    if (one->Get<ScrollArea>() || one->Get<ClipArea>() || one->Get<Animator>() || one->Get<Timeline>()) return true;
    if (const auto group = one->Get<CanvasGroup>(); group && group->alpha < 1) return true;  // it is fading
  }
  return false;
}

static float AlphaOf(const Graphic& graphic) {
  float alpha = graphic.color.a * graphic.tint.a;
  for (const Object* one = graphic.object.Get(); one; one = one->Parent())
    if (const auto group = one->Get<CanvasGroup>()) alpha *= group->alpha;
  return alpha;
}

std::vector<std::string> FindHiddenContent() {
  std::vector<std::string> found;
  for (Object* root : Scenes::All()) {
    root->Visit([&](const Object& object) {
      if (!object.IsActiveInTree()) return;
      for (auto& graphic : object.All<Graphic>()) {
        const auto label = dynamic_cast<Label*>(graphic.Get());
        const bool isImage = dynamic_cast<Image*>(graphic.Get());
        if (!graphic->IsRunning() || (!label && !isImage) || AlphaOf(*graphic) <= 0) continue;
        if (label && label->text.empty()) continue;
        // Gives at most one finding per graphic. A label that may be outside still has its size
        // checked.
        if (IsOutside(*graphic) && !MayBeOutside(object)) found.push_back(PathOf(object) + " is outside the screen");
        else if (label && IsTooLarge(*label)) found.push_back(PathOf(object) + " is too small for \"" + label->ShownText() + "\"");
      }
    });
  }
  return found;
}

}  // namespace Engine
