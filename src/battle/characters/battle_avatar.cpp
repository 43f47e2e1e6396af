/*
 * Turns a fighter's action into animations and receiver callbacks, tick by tick. ManualUpdate
 * collects the elapsed time and calls Evaluate once for each full tick; Evaluate picks the clips
 * that are active in the current branch, and Act translates each into its callback. Load has to
 * come first, because it sets the receiver that the callbacks go to. A callback may stop the
 * action or start another one in the middle of a tick, so the loops compare the run number after
 * it and give up when it has changed.
 */
#include "battle/characters/battle_avatar.h"

#include "battle/characters/battle_skelar_view.h"
#include "engine/draw/figure.h"
#include "engine/scene/template.h"
#include "media/sound_manager.h"

namespace Velnor::Battle {

static constexpr float tickLength = 1 / 60.0f;

void BattleAvatar::Load(const std::string& name, IActionReceiver& next) {
  constexpr float figureUnits = 450;  // units of a figure that are one unit of the battlefield
  // Must run before the receiver is replaced, so that a Pause or SkillArea mark that is still on
  // ends at the receiver that saw it start. On the first load both marks are off, and the null
  // receiver isn't called.
  StopTimeline();
  receiver = &next;
  if (hasFigures && !object->Get<BattleBillboard>()) object->Add<BattleBillboard>();
  if (figure) figure->object->DetachAndDestroy();
  // Also drops a flip, which is stored in the sign of scale.x.
  object->transform.scale = {1 / figureUnits, 1 / figureUnits, 1 / figureUnits};
  figure = {};
  if (const auto instance = hasFigures ? Instantiate("Character/" + name, &*object) : Ref<Object>())
    figure = instance->GetInChildren<Engine::Figure>();
  // The figure must not run by itself: ManualUpdate advances it, so that isPaused and motionSpeed
  // take effect.
  if (figure) figure->speed = 0;
  body = figure ? figure->Bone("pelvis") : Ref<Object>();
  ends = {};
  if (figure) ends = {figure->Bone("head"), figure->Bone("foot_far"), figure->Bone("foot_near")};
  // Without this, PlayAnimation could take a looping "idle" of the previous figure for already
  // playing and not start it on the new one.
  motion = {};
  PlayAnimation("idle");
}

Vec3 BattleAvatar::BodyPosition() const { return body ? body->WorldPosition() : object->WorldPosition(); }

// The result holds the left edge in x and the right edge in y. With the body at 10 and the ends at
// 9.5, 10.2 and 10.4 it is {9.5, 10.4}. Missing bones count as the body's place, so without a
// figure both edges are equal.
Vec2 BattleAvatar::Width() const {
  const float x = BodyPosition().x;
  Vec2 width{x, x};
  for (auto& end : ends) {
    const float place = end ? end->WorldPosition().x : x;
    width = {std::min(width.x, place), std::max(width.y, place)};
  }
  return width;
}

void BattleAvatar::Fill(Color color, float share) {
  if (!figure) return;
  figure->fill = color;
  figure->fillPhase = share;
}
void BattleAvatar::SetOutlineColor(Color color) {
  if (figure) figure->outline = color;
}
void BattleAvatar::SetTrembling(bool value) {
  if (figure) figure->trembles = value;
}
Object& BattleAvatar::Bone(const std::string& name) const {
  const auto bone = figure ? figure->Bone(name) : Ref<Object>();
  return bone ? *bone : *object;
}

// ---------------------------------------------------------------- animations

void BattleAvatar::PlayAnimation(const std::string& name, float speed) {
  StopTimeline();
  motionSpeed = speed;
  // A loop that is already playing goes on from where it is and only takes the new speed. Other
  // animations start again from 0.
  if (name != motion || !clip || !clip->isLoop) Start(name, 0);
}

// The start time is in seconds. Time and clip are also kept without a figure, so that animations
// end at the same moment in battles without rendering.
void BattleAvatar::Start(const std::string& name, float from) {
  motion = name;
  clip = Engine::Clip::Find("figure/" + name);
  motionTime = from;
  hasMotionEnded = false;
  if (!figure) return;
  figure->Play(name);
  if (from > 0) figure->Seek(from);
}

// ---------------------------------------------------------------- actions

void BattleAvatar::PlayTimeline(std::shared_ptr<const ActionTimeline> next, bool isCombination) {
  // Shared by all avatars, so that no two runs in a battle get the same number, even of different
  // fighters.
  static int runs = 0;
  StopTimeline();
  action = std::move(next);
  if (!action) {  // a missing action completes in the next update
    // ManualUpdate treats a null clip as over, so the receiver gets OnAnimationCompleted here, not
    // OnTimelineCompleted.
    clip = nullptr;
    hasMotionEnded = false;
    return;
  }
  run = ++runs;
  // One tick early, because ManualUpdate increments before it evaluates: with ComboStart 12 this
  // is 11, and the first evaluated tick is 12.
  tick = (isCombination ? action->ComboStart : 0) - 1;
  rest = tickLength;  // the next update runs the first tick
  isFirstTick = true;
  motionSpeed = 1;
  CanSwitchTrack = false;
  // An action with branches runs as Fail until a Switch mark finds CanSwitchTrack set.
  CurrentGroupTrackId = action->HasBranches ? GroupTrackId::Fail : GroupTrackId::None;
}

void BattleAvatar::StopTimeline() {
  // Cleared first, so that a receiver called by SetMark finds no action running. Stopping doesn't
  // report a completion; callers do that themselves.
  action = nullptr;
  SetMark(ActionMark::Pause, false);
  SetMark(ActionMark::SkillArea, false);
}

void BattleAvatar::SetMark(ActionMark mark, bool isOn) {
  bool& before = mark == ActionMark::Pause ? isPausing : isShowingArea;
  // The new value is stored before the receiver is called, and a repeated value is not reported.
  if (std::exchange(before, isOn) == isOn) return;
  if (mark == ActionMark::Pause) receiver->OnPauseEvent(isOn);
  else receiver->OnShowSkillArea(isOn);
}

void BattleAvatar::ManualUpdate(float seconds) {
  if (isPaused) return;
  if (action) {
    rest += seconds;
    // This copy keeps the clips alive while a callback replaces or clears the action.
    const auto running = action;
    const int thisRun = run;
    // Starting from rest 0, an update of 0.04 s runs two ticks and carries about 0.007 s over to
    // the next update.
    while (action && run == thisRun && rest >= tickLength) {
      rest -= tickLength;
      ++tick;
      Evaluate(*running);  // also at the end, where moves reach their full distance
      if (action && run == thisRun && tick >= running->Length) {
        // Stops before reporting, so that the receiver can start the next action in the callback
        // without having it cleared here. That action's first tick runs in the next update.
        StopTimeline();
        receiver->OnTimelineCompleted();
      }
      if (isPaused) {  // by the hit stop of its own hit
        rest = 0;
        break;
      }
    }
  }
  seconds *= motionSpeed;
  motionTime += seconds;
  if (figure) figure->Advance(seconds);
  // Loops are never over. While an action runs, the end isn't reported and hasMotionEnded stays
  // false; the exchange then allows one report for each start.
  const bool isOver = !clip || (!clip->isLoop && motionTime >= clip->length);
  if (isOver && !action && !std::exchange(hasMotionEnded, true)) receiver->OnAnimationCompleted();
}

// Runs one tick of the action. If a receiver callback stops the action or starts another one, the rest of the tick is skipped.
void BattleAvatar::Evaluate(const ActionTimeline& running) {
  const bool isFirst = std::exchange(isFirstTick, false);
  const int thisRun = run;
  const auto isInActiveBranch = [&](const ActionTimeline::Clip& one) {
    return one.Group == GroupTrackId::None || one.Group == CurrentGroupTrackId;
  };
  bool pauses = false, showsArea = false;
  for (std::size_t i = 0; i < running.Clips.size(); ++i) {
    const auto& one = running.Clips[i];
    const auto* mark = std::get_if<ActionMark>(&one.What);
    const bool isMove = std::holds_alternative<BattleMoveBehaviour>(one.What);  // moves include their end tick, to cover the full distance
    // A clip from 10 to 13 acts in ticks 10, 11 and 12. A move also acts in 13, where its share
    // becomes 3 / 3 = 1.
    const bool isActive = tick >= one.From && (tick < one.To || (isMove && tick == one.To));
    // Read anew for each clip: a Switch mark earlier in the list already changes the branch for
    // the clips after it in the same tick.
    if (!isInActiveBranch(one)) continue;
    if (const auto* animation = std::get_if<ActionAnimation>(&one.What)) {
      // A run that begins at ComboStart joins animations that would have begun earlier. With From
      // 5, a first tick of 12 and an animation offset of 0, it starts at 7 ticks, about 0.117 s.
      if (tick == one.From || (isFirst && tick > one.From))
        Start(animation->Name, (tick - one.From + animation->From) * tickLength);
      continue;
    }
    if (!isActive) continue;
    pauses |= mark && *mark == ActionMark::Pause;
    showsArea |= mark && *mark == ActionMark::SkillArea;
    Act(one, static_cast<int>(i));
    if (!action || run != thisRun) return;
  }
  // Applied only after all clips, so that adjoining or overlapping marks don't switch off and on
  // in between. The receiver may stop the action here, hence the second check.
  SetMark(ActionMark::Pause, pauses);
  if (action && run == thisRun) SetMark(ActionMark::SkillArea, showsArea);
}

void BattleAvatar::Act(const ActionTimeline::Clip& one, int index) {
  struct Actor {
    BattleAvatar& self;
    const ActionTimeline::Clip& one;
    int index;
    bool isStart;

    void operator()(const ActionAnimation&) {}
    void operator()(const BattleMoveBehaviour& move) {
      self.receiver->OnMove(move, static_cast<float>(self.tick - one.From) / (one.To - one.From));
    }
    void operator()(const BattleHitBehaviour& data) {
      if (isStart && data.IsRelease) self.receiver->OnBattleRelease(data.IsMissile);
      BattleHit hit{{data}, 0, 0, {}};
      // Every tick of a clip sends a hit with the same id, as in run 3, clip 5: 3 * 64 + 5 = 197.
      // Ids stay distinct while an action has at most 64 clips.
      hit.HitId = self.run * 64 + index;
      hit.CurrentTime = self.tick * tickLength;
      if (data.IsMissile) {
        // The range travels evenly over the clip: with Distance 6 and ticks 10 to 40, it has moved
        // by 3 in tick 25.
        const float way = data.Distance * (self.tick - one.From) / (one.To - one.From);
        hit.Range.SetBox(data.Range.BoxPosition() + Vec3(data.MoveType == MoveType::Back ? -way : way, 0), data.Range.BoxSize());
      }
      self.receiver->OnBattleHit(hit);
    }
    void operator()(const BattleBuff& data) {
      // The action is shared and constant, so the receiver gets a copy that it may change.
      BattleBuff buff = data;
      if (isStart) self.receiver->OnBattleBuff(buff);
    }
    void operator()(const ActionEffect& effect) {
      if (isStart) self.receiver->OnEffect(effect);
    }
    void operator()(SEType sound) {
      if (isStart) PlaySE(sound);
    }
    void operator()(const BattleHitVibration& vibration) {
      if (isStart || vibration.IsHit) self.receiver->OnBattleHitVibration(vibration);
    }
    void operator()(const ActionCamera& camera) {
      if (isStart) self.receiver->OnSkillCamera(camera);
    }
    void operator()(ActionMark mark) {
      // Tested in each tick of the mark, so a hit that lands while it lasts still changes the
      // branch.
      if (mark == ActionMark::Switch && self.CanSwitchTrack) self.CurrentGroupTrackId = GroupTrackId::Success;
      if (!isStart) return;
      if (mark == ActionMark::Cancel) self.receiver->OnAttackCancellable();
      if (mark == ActionMark::ChaseLaunch) self.receiver->OnChaseLaunchStandby();
      if (mark == ActionMark::End) {
        // Ends the action early in the same order as at its full length. Evaluate then sees the
        // cleared action and skips the remaining clips.
        self.StopTimeline();
        self.receiver->OnTimelineCompleted();
      }
    }
  };
  std::visit(Actor{*this, one, index, tick == one.From}, one.What);
}

}  // namespace Velnor::Battle
