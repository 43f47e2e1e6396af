/*
 * Animates a jointed character made of sprites and draws it. Play() selects a clip and remembers
 * the current pose; Advance() moves the time on, and TakePose() builds the pose from rest pose,
 * clip, stance and blend. The legs are then bent to meet the feet, and PlacePieces() computes the
 * matrices that Draw() uses. The bones' transforms serve as working memory throughout, so the
 * order of these steps matters.
 */
#include "engine/draw/figure.h"

#include "engine/core/clock.h"
#include "engine/draw/deferred_images.h"
#include "engine/draw/drawing.h"

namespace Engine {

static constexpr float thighLength = 275, shinLength = 268;
static constexpr Vec2 fromSoleToAnkle{-116, 64};  // for footSize 1, from the tip of the sole
static constexpr float rimWidth = 9, trembling = 6;

static Vec2 Turn(Vec2 v, float degrees) {
  const float c = std::cos(degrees * radians), s = std::sin(degrees * radians);
  return {v.x * c - v.y * s, v.x * s + v.y * c};
}
// From 350 to 10 degrees the result is 20, not -340.
static float Between(float from, float to) { return std::remainder(to - from, 360.0f); }  // the shorter way around

// Clips of a character that is hit or grabbed. They start without a blend.
static bool IsHitReaction(const std::string& clip) { return clip.starts_with("damage") || clip == "held" || clip == "thrown"; }

static bool IsAttack(const std::string& clip) {
  static constexpr auto words = {"attack", "fist", "kick", "aerial", "finisher", "throw", "windup", "sling"};
  return std::ranges::any_of(words, [&](const char* word) { return clip.find(word) != std::string::npos; });
}

// Replaces what follows the last underscore of the sprite's name: "head_calm" with the look
// "angry" becomes "head_angry". Failed searches are remembered too, and leave the shown sprite as
// it is. A look lasts until TakePose() resets it.
void FigurePart::Show(const std::string& look) {
  if (!sprite) return;
  auto known = std::ranges::find(looks, look, &decltype(looks)::value_type::first);
  if (known == looks.end())
    known = looks.insert(known, {look, Sprite::Find(sprite->name.substr(0, sprite->name.rfind('_') + 1) + look)});
  if (known->second) shown = known->second.get();
}

// ---------------------------------------------------------------- skeleton

void Figure::Collect() {
  if (!joints.empty()) return;
  Collect(*object, -1, false);
  // Pieces refer to joints by index, so sorting them for drawing doesn't disturb the skeleton.
  std::ranges::sort(pieces, {}, [](const Piece& piece) { return std::pair(piece.part->order, piece.joint); });
  pelvis = object->Find("pelvis");
  torso = object->Find("torso");
  const auto leg = [this](const std::string& side) {
    return Leg{object->Find("upper_leg_" + side), object->Find("lower_leg_" + side), object->Find("foot_" + side)};
  };
  far = leg("far");
  near = leg("near");
  if (!stance.empty()) stanceClip = Find("stance/" + stance);
  PlacePieces(0);
}

// Adds a bone before its children. PlacePieces() relies on this, as it needs the parent's matrix
// first.
void Figure::Collect(Object& parent, int place, bool isNearLeg) {
  for (Object* bone : parent.Children()) {
    // The near foot is named separately because it doesn't hang from the leg: Bend() takes its
    // position in the same space as that of the pelvis.
    const bool isLeg = isNearLeg || bone->name == "upper_leg_near" || bone->name == "foot_near";
    const Pose rest(bone->transform);
    const int joint = static_cast<int>(joints.size());
    joints.push_back({.object = bone, .parent = place, .rest = rest, .before = rest});
    places.emplace_back(bone, bone->transform.position);
    if (const auto part = bone->Get<FigurePart>()) {
      part->shown = part->sprite.get();
      pieces.push_back({.part = part, .joint = joint, .isNearLeg = isLeg});
    }
    Collect(*bone, joint, isLeg);
  }
}

// A clip that wasn't found stays in the map as null, so it isn't searched for again.
std::shared_ptr<const BoundClip> Figure::Find(const std::string& path) {
  const auto [known, isNew] = clips.try_emplace(path);
  if (isNew)
    if (auto read = Clip::Find(path)) known->second = std::make_shared<BoundClip>(std::move(read), *object, places);
  return known->second;
}

// ---------------------------------------------------------------- playback

void Figure::OnCreate() {
  if (name.empty()) Play("idle");
}

void Figure::Play(const std::string& next) {
  Collect();
  // A loop that is already playing goes on undisturbed, while a clip that ends starts over.
  if (next == name && Current() && Current()->isLoop) return;
  const bool isFirst = name.empty();
  // Records the pose as it is shown, even in the middle of a blend, so the next blend starts
  // without a jump.
  for (Joint& joint : joints) joint.before = Pose(joint.object->transform);
  name = next;
  clip = Find("figure/" + name);
  blend = isFirst || IsHitReaction(name) ? 0 : IsAttack(name) ? 0.05f : 0.1f;
  // Hits 0.2 seconds apart flash every second time.
  if (IsHitReaction(name) && scaledClock.Now() > flashStart + 0.3) flashStart = scaledClock.Now();  // limits flashes during rapid hits
  time = since = 0;
  // Lies before the start, so the first range of events includes time 0.
  eventTime = -1;
  hasFinished = false;
  ++playCount;
  TakePose(0);
}

void Figure::Seek(float seconds) {
  // Moving both times together skips the events in between.
  time = eventTime = seconds;
  TakePose(0);
}

void Figure::OnMotion() {
  if (speed > 0) Advance(DeltaTime() * speed);
}

void Figure::Advance(float seconds) {
  if (name.empty()) return;
  const bool isLoop = Current() && Current()->isLoop && Length() > 0;
  // With a length of 0.8, going from 0.75 by 0.1 wraps to 0.05 in a loop and otherwise stops at
  // 0.8.
  time = isLoop ? std::fmod(time + seconds, Length()) : std::min(time + seconds, Length());
  since += seconds;
  stanceTime += seconds;
  TakePose(seconds);
  // A handler of an event or of OnFinish() may start another clip.
  const int play = playCount;
  // The local copy keeps the clip alive if a handler replaces it. `eventTime` is updated before
  // the handlers run, so a Play() from one of them can reset it.
  if (const auto playing = clip) playing->CallEvents(std::exchange(eventTime, time), time);
  if (play == playCount && !isLoop && time >= Length() && !std::exchange(hasFinished, true)) finish.Send();
}

// ---------------------------------------------------------------- pose

void Figure::Reset() {
  for (const Joint& joint : joints) {
    Transform& place = joint.object->transform;
    place.position = joint.rest.position;
    place.scale = {joint.rest.scale, 1};
    place.rotation.z = joint.rest.turn;
  }
}

void Figure::TakePose(float seconds) {
  if (!clip) return;
  for (const Piece& piece : pieces) piece.part->shown = piece.part->sprite.get();
  // Comes first because it poses the bones with the stance clip to measure it; Reset() then wipes
  // that out.
  TakeStance(seconds);
  Reset();
  clip->Show(time);
  const float share = since < blend ? Apply(Ease::InOutSine, since / blend) : 1;
  for (const Joint& joint : joints) {
    Transform& place = joint.object->transform;
    place.position = place.position + Vec3(joint.stanceOffset);
    place.rotation.z += joint.stanceTurn;
    if (share == 1) continue;
    const Pose& before = joint.before;
    const bool isFoot = joint.object->name.starts_with("foot");  // lifted while it moves, as in a step
    // Needs the target position, so it precedes the interpolation. A foot that moves by 100 is
    // lifted by 20 halfway, and by nothing at either end.
    const float step = isFoot ? 0.2f * std::abs(place.position.x - before.position.x) * std::sin(std::numbers::pi_v<float> * share) : 0;
    place.position = Lerp(Vec3(before.position), place.position, share) + Vec3(0, step);
    place.scale = Lerp(Vec3(before.scale, 1), place.scale, share);
    // Goes back from the target by the part of the turn that is still missing: from 350 to 10 at a
    // share of 0.25, it gives -5, the same as 355.
    place.rotation.z -= Between(before.turn, place.rotation.z) * (1 - share);
  }
  // Blended hips and feet no longer fit blended leg angles, so the legs are solved after the
  // blend.
  Bend(far);
  Bend(near);
  PlacePieces(seconds);
}

// Computes what the stance clip adds. It fades in and out over the duration of a blend, and has its own time.
void Figure::TakeStance(float seconds) {
  const float goal = name == "idle" || name.starts_with("shuffle"), step = blend > 0 ? seconds / blend : 1;
  // Moves the weight toward the goal by at most one step: with a blend of 0.1 seconds, 0.02
  // seconds change it by 0.2. Without a blend it jumps.
  stanceWeight = std::clamp(goal, stanceWeight - step, stanceWeight + step);
  if (!stanceClip) return;
  if (stanceWeight > 0) {
    Reset();
    stanceClip->Show(std::fmod(stanceTime, (*stanceClip)->length));
  }
  for (Joint& joint : joints) {
    const Pose now(joint.object->transform);
    joint.stanceOffset = stanceWeight > 0 ? (now.position - joint.rest.position) * stanceWeight : Vec2();
    joint.stanceTurn = stanceWeight > 0 ? (now.turn - joint.rest.turn) * stanceWeight : 0;
  }
}

// Inverse kinematics: bends the leg so that it reaches from the hip to the foot, with the knee forward. Moves a foot that is out of reach.
void Figure::Bend(const Leg& leg) {
  const Transform& hips = pelvis->transform;
  Transform &thigh = leg.thigh->transform, &shin = leg.shin->transform, &foot = leg.foot->transform;
  // Hip and foot have to be in one space. This assumes that the thigh is a direct child of the
  // pelvis, and ignores scaling.
  const Vec2 hip = hips.position.XY() + Turn(thigh.position.XY(), hips.rotation.z);
  const Vec2 ankle = Turn(fromSoleToAnkle * footSize, foot.rotation.z);
  const Vec2 way = foot.position.XY() + ankle - hip;
  // The upper limit of 542 keeps the knee slightly bent and the triangle solvable; the lower one
  // limits how far the leg folds. `far` is at least 1 because it is a divisor below.
  const float far = std::max(way.Length(), 1.0f), reach = std::clamp(far, 90.0f, thighLength + shinLength - 1);
  const float angle = std::atan2(way.x, -way.y) / radians;
  // Law of cosines: the angle between the bone `next` and the line from hip to ankle. With the
  // ankle 400 straight below the hip, the thigh turns by about 42 degrees and the shin by about
  // -43.
  const auto corner = [&](float next, float opposite) {
    return std::acos((next * next + reach * reach - opposite * opposite) / (2 * next * reach)) / radians;
  };
  const float thighTurn = angle + corner(thighLength, shinLength), shinTurn = angle - corner(shinLength, thighLength);
  // Both turns are measured in the figure's space, so each bone subtracts that of its parent.
  thigh.rotation.z = thighTurn - hips.rotation.z;
  shin.rotation.z = shinTurn - thighTurn;
  // Leaves the foot in place if it was within the limits; otherwise it slides along the line to
  // the hip.
  foot.position = hip + way * (reach / far) - ankle;
}

void Figure::PlacePieces(float seconds) {
  for (Joint& joint : joints) {
    const Transform& place = joint.object->transform;
    const Matrix own = Matrix::Place(place.position, place.rotation, place.scale);
    joint.matrix = joint.parent < 0 ? own : joints[joint.parent].matrix * own;
  }
  const Matrix world = object->ToWorld();
  const Vec3 way = world.origin - std::exchange(lastPlace, world.origin);
  // Measures the movement in the figure's own units: if its x axis is 0.01 long in the world, a
  // move of 0.05 along it counts as 5.
  Vec2 moved(Dot(way, world.x) / Dot(world.x, world.x), Dot(way, world.y) / Dot(world.y, world.y));
  if (moved.Length() > 900) moved = {};  // teleported
  const bool isMirrored = world.x.x * world.y.y < world.x.y * world.y.x;
  const float tilt = std::atan2(-world.y.x, world.y.y) / radians * (isMirrored ? -1 : 1);  // of the figure, e.g. while it is held
  for (Piece& piece : pieces) {
    // Starts from the joint's matrix again, since Swing() multiplies its turn into the piece's
    // matrix and would otherwise accumulate it.
    piece.matrix = joints[piece.joint].matrix;
    if (piece.part->sway != Vec2()) Swing(piece, moved, tilt, seconds);
  }
}

// Simulates a swinging part as a damped spring, moved by gravity and by its own motion.
void Figure::Swing(Piece& piece, Vec2 moved, float tilt, float seconds) {
  const Vec2 point = piece.matrix.Point(piece.part->sway).XY();
  const float turn = std::remainder(std::atan2(piece.matrix.x.y, piece.matrix.x.x) / radians + tilt, 360.0f);
  // The first call has no earlier point to compare with, and so starts at rest.
  if (!std::exchange(piece.hasSwung, true)) piece.lastPoint = point, piece.lastTurn = turn;
  // Play() and Seek() pass 0 seconds: the simulation stands still, but the current angle is still
  // applied below.
  if (seconds > 0) {
    const Vec2 v = Turn((point - piece.lastPoint + moved) * (1 / seconds), tilt);
    // The part lags behind its bone: if that turns by 10 degrees, the angle first goes back by 6.
    piece.angle -= 0.6f * Between(piece.lastTurn, turn);
    // The last term makes the part hang down, whatever the bone's turn. A speed of 500 to the
    // right adds -15 degrees; motion can add at most 40 either way.
    const float goal = std::clamp(-0.03f * v.x + 0.02f * v.y, -40.0f, 40.0f) - 0.85f * turn;
    // The new speed is used for the angle right away, which keeps the spring steadier than using
    // the old one.
    piece.speed += (200 * (goal - piece.angle) - 9 * piece.speed) * seconds;
    piece.angle = std::clamp(piece.angle + piece.speed * seconds, -90.0f, 90.0f);
    piece.lastPoint = point;
    piece.lastTurn = turn;
  }
  // The offset keeps the `sway` point in place, so the piece turns around it and not around its
  // origin.
  piece.matrix = piece.matrix * Matrix::Place(piece.part->sway - Turn(piece.part->sway, piece.angle), {0, 0, piece.angle}, {1, 1, 1});
}

// ---------------------------------------------------------------- drawing

void Figure::Draw(Batch& batch, const Rect&) {
  const double now = scaledClock.Now();
  // After a hit: squashed, and white for a moment.
  const float squash = IsHitReaction(name) ? 0.1f * std::pow(std::max(0.0f, 1 - since / 0.15f), 2.0f) : 0;
  const bool isWhite = IsHitReaction(name) && now < flashStart + 0.05;
  const float shift = trembles ? (ToInt(now * 30) % 2 ? trembling : -trembling) : 0;
  // Right after a hit the figure is 10% wider and lower; after 0.075 seconds, 2.5% remain.
  const Matrix ground = batch.matrix * Matrix::Place({shift, 0}, {}, {1 + squash, 1 - squash, 1});
  const Color32 shade = batch.Tint(color);

  const float raised = Between(torso->transform.rotation.z, near.thigh->transform.rotation.z);
  const auto draw = [&](Vec2 offset, const Properties* colors) {
    const auto drawPiece = [&](const Piece& piece) {
      const Sprite* sprite = piece.part->shown;
      if (!sprite || !TextureOf(*sprite) || !piece.part->object->IsActive()) return;
      batch.Use(TextureOf(*sprite), colors ? &tinted : nullptr, colors);
      batch.matrix = ground * piece.matrix;
      // The offset is applied in the figure's space, so the outline is shifted equally for pieces
      // with different turns.
      batch.matrix.origin = batch.matrix.origin + ground.Direction(offset);
      batch.Quad(piece.part->place, sprite->uv, shade);
    };
    // A raised near leg is drawn in front of the coat and behind the arm.
    for (const Piece& piece : pieces) {
      if (raised > 80 && piece.part->object->name == "hand_near")
        for (const Piece& leg : pieces)
          if (leg.isNearLeg) drawPiece(leg);
      // Pieces of a raised near leg were drawn just before the hand, so their regular turn is
      // skipped.
      if (raised <= 80 || !piece.isNearLeg) drawPiece(piece);
    }
  };
  const auto tint = [&](Properties& colors, const Color& over, float phase) {
    if (!tinted.shader) tinted.shader = Shader::Find("Tint");
    colors.Set("_FillColor", over);
    colors.Set("_FillPhase", phase);
    return &colors;
  };
  // Black stands for no outline.
  if (outline != Color{0, 0, 0}) {
    const Properties* colors = tint(rim, outline, 1);
    // Eight shifted copies, 45 degrees apart, leave a rim of 9 units once the figure is drawn over
    // them.
    for (int i = 0; i < 8; ++i) draw(Turn({rimWidth, 0}, 45.0f * float(i)), colors);
  }
  // The white flash takes precedence over a fill.
  draw({}, isWhite ? tint(cover, {}, 0.7f) : fillPhase > 0 ? tint(cover, fill, fillPhase) : nullptr);
  // Drawing left the last piece's matrix in the batch.
  batch.matrix = ground;
}

}  // namespace Engine
