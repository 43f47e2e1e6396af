#pragma once
#include "engine/input/input.h"
#include "housing/view.h"

namespace Velnor::Vuvo2 {

class VuvoHousingView;

// View of a piece of furniture. Its layout has a sprite for each direction that it can face, a to d, and tap areas, hit_a to hit_d.
class InteriorView : public IInteriorView, public IPointerClick {
 public:
  static std::string ImageNameOf(const OrnamentArgument& interior);  // path of the sprite for its direction
  void Initialize(const OrnamentArgument& interior, VuvoHousingView& room);

  void Move(const MoveToResult& moveTo) override;
  Direction NextDirection() const override;
  void SetID(const PlaceID& id) override;
  void SetTint(const Color& color) override;
  void SetLifted(bool isLifted) override;
  void EnableTap(bool isOn) override;

  void OnPointerClick(const Pointer&) override { OnTap.Send(); }

 private:
  Ref<Object> Side(Direction direction) const;  // sprite for a direction; null: none
  void Face(Direction direction);               // shows the sprite and the tap area for a direction

  Ref<VuvoHousingView> room;
  Ref<Object> content;
  bool takesTaps = true;
};

}  // namespace Velnor::Vuvo2
