#pragma once
#include <unordered_map>

#include "engine/core/stream.h"
#include "engine/draw/canvas.h"
#include "engine/motion/clip.h"

namespace Engine {

// Image attached to a bone. It is drawn by the Figure above it.
class FigurePart : public Component {
 public:
  std::shared_ptr<const Sprite> sprite;
  int order = 0;  // 0 is rearmost
  Rect place;     // rectangle of the image, relative to the bone
  Vec2 sway;      // pivot about which a loose part (hair, coat) swings; 0,0: rigid
  LAYOUT(FigurePart, sprite, order, place, sway);

  void Show(const std::string& look);  // "rage" shows face_rage instead of face_calm, until the animation advances

 private:
  friend class Figure;
  const Sprite* shown = nullptr;
  std::vector<std::pair<std::string, std::shared_ptr<const Sprite>>> looks;
};

// Character with skeletal animation: its descendants are the bones, with the images as FigureParts. It is depth-sorted as a whole, by its
// position on the ground, also while it jumps. All figures share the clips in content/clips/figure/. These animate the feet; the legs
// follow by inverse kinematics.
class Figure : public Graphic {
 public:
  float footSize = 1;  // relative size of the feet, from which the height of the ankles follows
  std::string stance;  // clip in content/clips/stance/ with its individual idle motion, added to the idle clips
  float speed = 1;     // playback speed; 0: only Advance() moves it
  LAYOUT_OF(Graphic, Figure, footSize, stance, speed);

  Color fill;              // blended over all parts
  float fillPhase = 0;     // opacity of `fill`, 0 to 1
  Color outline{0, 0, 0};  // black: none
  bool trembles = false;   // shakes, as a character that was hit does during a hit stop

  // Starts a clip; the initial one is "idle". A loop that is already playing continues. A missing clip finishes at the next Advance(), so
  // that OnFinish() is always sent.
  void Play(const std::string& clip);
  void Advance(float seconds);
  void Seek(float seconds);
  Stream<> OnFinish() const { return finish; }  // end of a clip that doesn't loop
  const std::string& Playing() const { return name; }
  const Clip* Current() const { return clip ? clip->operator->() : nullptr; }  // null if the clip is missing
  float Time() const { return time; }
  float Length() const { return Current() ? Current()->length : 0; }
  Ref<Object> Bone(const std::string& bone) const { return object->Find(bone); }

  void OnCreate() override;
  void OnMotion() override;
  void Draw(Batch& batch, const Rect& bounds) override;
  Vec3 SortPosition(const Matrix& world) const override { return {world.origin.x, 0, world.origin.z}; }

 private:
  struct Pose {
    Vec2 position, scale;
    float turn;  // in degrees
    explicit Pose(const Transform& place) : position(place.position.XY()), scale(place.scale.XY()), turn(place.rotation.z) {}
  };
  struct Joint {
    Ref<Object> object;
    int parent;         // -1: the figure itself
    Pose rest, before;  // pose in the layout; pose at the start of the clip
    Vec2 stanceOffset;  // added by the stance clip
    float stanceTurn = 0;
    Matrix matrix;      // from the bone to the figure
  };
  struct Piece {
    Ref<FigurePart> part;
    int joint;
    Matrix matrix;
    float angle = 0, speed = 0, lastTurn = 0;  // of a swinging part, in degrees
    Vec2 lastPoint;
    bool hasSwung = false, isNearLeg;
  };

  struct Leg {  // far and near: as seen by the viewer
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
  void Swing(Piece& piece, Vec2 moved, float tilt, float seconds);

  std::vector<Joint> joints;
  std::vector<Piece> pieces;  // in drawing order, rearmost first
  Ref<Object> pelvis, torso;
  Leg far, near;
  std::unordered_map<std::string, std::shared_ptr<const BoundClip>> clips;
  BoundClip::Places places;
  std::shared_ptr<const BoundClip> clip, stanceClip;
  std::string name;                        // of the clip
  int playCount = 0;                       // number of clips started so far
  float time = 0, eventTime = 0;           // position in the clip; position up to which its events have been sent
  float since = 0, blend = 0;              // seconds since the clip started; duration of the blend from the previous pose
  float stanceTime = 0, stanceWeight = 0;  // weight: 0 to 1
  double flashStart = -1;                  // of the white flash after a hit, by scaledClock
  bool hasFinished = false;
  Vec3 lastPlace;
  Material tinted;
  Properties rim, cover;  // uniforms for the outline and for the fill color
  Subject<> finish{this};
};

}  // namespace Engine
