#pragma once
#include "engine/input/input.h"
#include "housing/view.h"

namespace Velnor::Vuvo2 {

class VuvoHousingView;

// A piece of furniture. Its layout has a picture for each direction that it can face, a to d, and shapes that take taps.
class InteriorView : public IInteriorView, public IPointerClick {
 public:
  static std::string PictureOf(const OrnamentArgument& interior);  // the one that it shows first
  void Initialize(const OrnamentArgument& interior, VuvoHousingView& room);

  void Move(const MoveToResult& moveTo) override;
  Direction NextDirection() const override;
  void SetID(const PlaceID& id) override;
  void SetTint(const Color& color) override;
  void SetLifted(bool isLifted) override;
  void EnableTap(bool isOn) override;

  void OnPointerClick(const Pointer&) override { OnTap.Send(); }

 private:
  Ref<Object> Side(Direction direction) const;
  void Face(Direction direction);

  Ref<VuvoHousingView> room;
  Ref<Object> picture;
  bool takesTaps = true;
};

}  // namespace Velnor::Vuvo2
