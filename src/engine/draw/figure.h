#pragma once
#include <unordered_map>

#include "engine/core/stream.h"
#include "engine/draw/canvas.h"
#include "engine/motion/clip.h"

namespace Engine {

// A piece of a figure, on its bone. The figure draws it.
class FigurePart : public Component {
 public:
  std::shared_ptr<const Sprite> sprite;
  int order = 0;  // 0 is furthest back
  Rect place;     // of the picture, from the joint
  Vec2 sway;      // the point about which a loose part swings; 0,0: it is none
  LAYOUT(FigurePart, sprite, order, place, sway);

  void Show(const std::string& look);  // "rage": in this pose the picture called so in place of its own

 private:
  friend class Figure;
  const Sprite* shown = nullptr;
  std::vector<std::pair<std::string, std::shared_ptr<const Sprite>>> looks;
};

// A person made of bones, which are objects inside each other, and of parts on them. It is one thing in the draw order, and stands on
// the ground of its world, however high it jumps. One set of clips, content/clips/figure/, moves everybody: they put the feet where
// they belong, and the legs follow.
class Figure : public Graphic {
 public:
  float footSize = 1;
  std::string stance;  // of content/clips/stance/: its own way to wait, added to the calm clips
  float speed = 1;     // 0: only Advance moves it
  LAYOUT_OF(Graphic, Figure, footSize, stance, speed);

  Color fill;              // goes over all parts,
  float fillPhase = 0;     // by this share
  Color outline{0, 0, 0};  // black: none
  bool trembles = false;   // as somebody who was struck does while the fight stands still

  // It begins with "idle". A loop that plays already goes on. A clip that is missing ends with the next step: nobody waits in vain.
  void Play(const std::string& clip);
  void Advance(float seconds);
  void Seek(float seconds);
  Stream<> OnFinish() const { return finish; }  // the clip has ended, and is no loop
  const std::string& Playing() const { return name; }
  const Clip* Current() const { return clip ? clip->operator->() : nullptr; }  // none: it is missing
  float Time() const { return time; }
  float Length() const { return Current() ? Current()->length : 0; }
  Ref<Object> Bone(const std::string& bone) const { return object->Find(bone); }

  void OnCreate() override;
  void OnMotion() override;
  void Draw(Batch& batch, const Rect& bounds) override;
  Vec3 Stands(const Matrix& world) const override { return {world.origin.x, 0, world.origin.z}; }

 private:
  struct Pose {
    Vec2 position, scale;
    float turn;
    explicit Pose(const Transform& place) : position(place.position.XY()), scale(place.scale.XY()), turn(place.rotation.z) {}
  };
  struct Joint {
    Ref<Object> object;
    int parent;         // -1: the figure itself
    Pose rest, before;  // in the layout; when the clip began
    Vec2 ownOffset;     // what its stance adds
    float ownTurn = 0;
    Matrix matrix;      // to the figure
  };
  struct Piece {
    Ref<FigurePart> part;
    int joint;
    Matrix matrix;
    float angle = 0, speed = 0, lastTurn = 0;  // of a loose one
    Vec2 lastPoint;
    bool hasSwung = false, isNearLeg;
  };

  struct Leg {
    Ref<Object> thigh, shin, foot;
  };

  void Collect();
  void Collect(Object& parent, int place, bool isNearLeg);
  std::shared_ptr<const BoundClip> Find(const std::string& path);
  void Reset();
  void TakePose(float seconds);
  void TakeStance(float seconds);
  void Bend(const Leg& leg);
  void PlacePieces(float seconds);
  void Swing(Piece& piece, Vec2 went, float tilt, float seconds);

  std::vector<Joint> joints;
  std::vector<Piece> pieces;  // from the back to the front
  Ref<Object> pelvis, torso;
  Leg far, near;
  std::unordered_map<std::string, std::shared_ptr<const BoundClip>> clips;
  BoundClip::Places places;
  std::shared_ptr<const BoundClip> clip, own;
  std::string name;
  int plays = 0;
  float time = 0, called = 0;  // up to here the clip's events have been called
  float since = 0, blend = 0;  // the clip has played so long; it takes so long to come out of the pose before
  float clock = 0, calm = 0;   // of the stance, and how much of it is there
  double struck = -1;
  bool hasFinished = false;
  Vec3 lastPlace;
  Material tinted;
  Properties rim, cover;  // its colours
  Subject<> finish{this};
};

}  // namespace Engine
