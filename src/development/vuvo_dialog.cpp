#include "engine/draw/canvas.h"
#include "engine/ui/layout_group.h"
#include "framework/vorbex_base.h"

namespace Velnor::Vuvo2 {

using namespace Orsik;

NAMED_ENUM(DialogSize, L, M, MS, S)

// Older design of the housing dialogs: a frame in one of four sizes, with all buttons in a row at the bottom. Added to a dialog, this
// component rearranges it in this way.
class VuvoDialog : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, VuvoDialog, size, hasHeader, fillsFrame, footer);
  void OnStart() override;

 private:
  DialogSize size = DialogSize::L;
  bool hasHeader = true;
  bool fillsFrame = false;  // for lists, which have no buttons
  std::vector<Ref<Object>> footer;
};

void VuvoDialog::OnStart() {
  ViewBase::OnStart();
  static constexpr struct { Vec2 Size; float FooterSpace; } frames[] = {
      {{1310, 690}, 110}, {{1090, 550}, 110}, {{814, 550}, 124}, {{814, 438}, 55}};
  const auto& frame = frames[static_cast<int>(size)];
  const auto panel = object->Find("panel"), body = object->Find("content"), header = object->Find("tape");

  header->SetParent(panel.Get(), false);
  header->SetActive(hasHeader);
  Object& row = Object::Create("footer", panel.Get());
  row.layer = panel->layer;
  row.transform = {.position = {0, 28}, .anchorMin = {0, 0}, .anchorMax = {1, 0}, .pivot = {0.5f, 0}, .size = {0, 80}};
  LayoutGroup& buttons = row.Add<LayoutGroup>();
  buttons.spacing = frame.FooterSpace;
  buttons.align = {0.5f, 0.5f};
  for (auto& button : footer) button->SetParent(&row, false);

  const Vec2 before = panel->Size();
  panel->SetSize(frame.Size);
  body->transform = {.anchorMin = {0.5f, 1}, .anchorMax = {0.5f, 1}, .pivot = {0.5f, 1}};
  body->SetSize(fillsFrame ? frame.Size : Vec2(std::min(before.x, frame.Size.x), before.y));
}

}  // namespace Velnor::Vuvo2
