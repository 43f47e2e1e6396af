#pragma once
#include "housing/user_data.h"

namespace Velnor::Vuvo2 {

// Object in a room that can be tapped and moved: furniture or a resident.
class IInteriorView : public ViewBase {
 public:
  Subject<> OnTap{this};

  const OrnamentArgument& GetOrnamentArgument() const { return interior; }
  const PlaceID& ID() const { return interior.ID; }
  bool IsCharacter() const { return interior.ID.IsCharacter(); }
  MoveToResult CreateMoveToResult() const { return {interior.ID, interior.Coordinate.Cell, interior.Coordinate.Direction}; }

  virtual void Move(const MoveToResult& moveTo) = 0;  // changes the view; the server isn't notified
  virtual Direction NextDirection() const = 0;        // the next one that it can face; the current one if it can't turn
  virtual void SetID(const PlaceID& id) { interior.ID = id; }
  virtual void SetTint(const Color& color) = 0;
  virtual void SetLifted(bool) {}  // moves it slightly off its surface while it is selected
  virtual void EnableTap(bool isOn) = 0;

 protected:
  OrnamentArgument interior;
};

class CharacterRoot;  // residents/character_root.h
class VuvoCamera;     // room/vuvo_camera.h
class MoveDetector;   // room/move_detector.h
class VuvoHousingView; // room/housing_view.h: one room

}  // namespace Velnor::Vuvo2
