/*
 * Turns the text of an action into a timeline of clips, and derives from it the effects to preload
 * and the reach of its hits and moves. Parse sends each line through ReadClip, which chooses a
 * reader by the first word; the reader takes its fields through a LineReader and returns the
 * content, to which ReadClip adds ticks and branch. Find adds a cache and the name, and turns
 * failures into null. Timelines are shared and don't change after loading.
 */
#include "battle/timeline/action_timeline.h"

#include <unordered_map>

#include "engine/base/files.h"
#include "engine/motion/clip.h"
#include "engine/scene/layout.h"
#include "engine/scene/scope.h"
#include "engine/scene/template.h"

namespace Velnor::Battle {

using Clip = ActionTimeline::Clip;

// A double, so that dividing whole ticks by it gives fractions of a second.
static constexpr double ticks = 60;  // per second

// ---------------------------------------------------------------- parsing

// Reads the fields of a line: first the words without a value, such as a name or type, then the NAME=VALUE pairs.
class LineReader {
 public:
  // The fields are copied because reading removes them. The line itself is only referenced and
  // must outlive the reader.
  explicit LineReader(const ConfigNode& line) : line(line), fields(line.fields) {}

  std::string Word(const char* expected) {
    // A word without a value is stored as a field with the value "true". Another value means that
    // the pairs have already begun and the word is missing.
    if (fields.empty() || fields.front().second != "true") line.Fail(std::string("expected ") + expected);
    std::string word = fields.front().first;
    // Removing the word makes the next one the first, and leaves only the pairs for Set.
    fields.erase(fields.begin());
    return word;
  }
  // Reads a word as above, then looks it up among the names of the enum, so the spelling in the
  // file must be that of the enum value.
  template <NamedEnum T>
  T Word(const char* expected) {
    const std::string word = Word(expected);
    const int* known = TableOf(T()).Find(word);
    if (!known) line.Fail(std::string("expected ") + expected + ", found \"" + word + "\"");
    return static_cast<T>(*known);
  }
  // Assigns the pairs to the targets, in the order of the names. It must come last and only once,
  // since it moves the fields away. Readers without pairs call it too, because it rejects whatever
  // is left on the line.
  void Set(const char* names = "", auto&... targets) {
    try {
      Layout layout(std::move(fields), Scope());
      layout.Set(names, targets...);
      layout.CheckAllTaken();
    } catch (const ContentError& failure) {
      // Reported again through the line, so that the error is tied to the entry that caused it.
      line.Fail(failure.what());
    }
  }

  const ConfigNode& line;

 private:
  std::vector<std::pair<std::string, std::string>> fields;
};

static Clip ReadAnimation(LineReader& line) {
  ActionAnimation animation{line.Word("the name of a motion")};
  line.Set("from", animation.From);
  return {.What = std::move(animation)};
}

static Clip ReadMove(LineReader& line) {
  BattleMoveBehaviour move{.MoveType = line.Word<MoveType>("a type of move")};
  // The file gives only two numbers for the way, so they are read into a Vec2 and then converted.
  Vec2 way;
  line.Set("distance, way, isNotSkillArea", move.Distance, way, move.IsNotSkillArea);
  move.Way = way;
  return {.What = move};
}

static Clip ReadHit(LineReader& line) {
  BattleHitBehaviour hit;
  BattleHitEffectData& shown = hit.HitEffectData;
  Vec3 box, size;
  // Starts with the default force, so that a line without "force" keeps 1,0.
  Vec2 force = hit.ForceVector.XY();
  // The -1 tells a missing entry from an explicit 0, which is a valid time for both.
  int chase = -1, lying = -1;  // in 1/30 s; -1: not given
  std::vector<std::string> also;
  // Names and targets are matched by position: an entry added to one list must be added at the
  // same place in the other.
  line.Set("box, size, part, type, motion, rate, force, knockBack, stop, homing, fly, hold, release, bone, holdAt, holdAngles, chase, "
           "down, lying, effect, critical, resisted, also, sound, criticalSound, resistedSound, isNotSkillArea",
           box, size, hit.PartType, hit.DamageType, hit.DamageMotionName, hit.DamageRate, force, hit.KnockBackDuration,
           hit.StopFrame, hit.HomingRange, hit.Distance, hit.IsHold, hit.IsRelease, hit.HoldBoneName, hit.HoldOffsetPosition,
           hit.HoldOffsetAngles, chase, hit.AddDownFrame, lying, shown.HitEffectName, shown.CriticalHitEffectName,
           shown.RegistHitEffectName, also, shown.HitSound, shown.CriticalHitSound, shown.RegistHitSound, hit.IsNotSkillArea);
  // Written as a negation so that NaN fails as well. Without "size" all three are 0, so the size
  // is in effect required.
  if (!(size.x > 0 && size.y > 0 && size.z > 0)) line.line.Fail("a hit needs a box with a size");
  hit.Range.SetBox(box, size);
  hit.ForceVector = force;
  for (auto& name : also) shown.AdditionalEffects.push_back({.Name = name, .IsBoneFollow = false});
  // A negative distance counts too: the hitbox then flies back.
  hit.IsMissile = hit.Distance != 0;
  // With chase=0 the launch can be chased, with a start time of 0. Without it, the -1 becomes 0
  // and the flag stays false.
  hit.IsChaseLaunch = chase >= 0;
  hit.ChaseFrame = std::max(chase, 0);
  hit.IsDownAttack = lying >= 0;
  // This replaces the value of "down": down=10 lying=20 gives 20 and also lets the hit reach
  // targets on the ground.
  if (hit.IsDownAttack) hit.AddDownFrame = lying;
  return {.What = std::move(hit)};
}

static Clip ReadBuff(LineReader& line) {
  BattleBuff buff;
  Vec3 box, size;
  line.Set("self, own, others, box, size, effect, loop, end, sound, endSound", buff.TargetSelf, buff.TargetPlayer,
           buff.TargetEnemy, box, size, buff.BuffEffectName, buff.BuffLoopEffectName, buff.BuffDeleteEffectName,
           buff.BuffSoundName, buff.BuffDeleteSoundName);
  // Without a size the buff has no box and reaches its targets at any distance; a "box" given
  // alone has no effect.
  buff.AllRange = size == Vec3();
  if (!buff.AllRange) buff.Range.SetBox(box, size);
  return {.What = std::move(buff)};
}

static Clip ReadEffect(LineReader& line) {
  ActionEffect effect{.Name = line.Word("the name of an effect")};
  line.Set("type, bone, at, angles, scale, seconds, follow, force", effect.Type, effect.Bone, effect.At, effect.Angles,
           effect.Scale, effect.Duration, effect.IsBoneFollow, effect.IsForcePlay);
  return {.What = std::move(effect)};
}

static Clip ReadSound(LineReader& line) {
  const auto sound = line.Word<SEType>("a sound, such as SeBattleSwing");
  line.Set();
  return {.What = sound};
}

static Clip ReadVibration(LineReader& line) {
  const bool isHit = line.Word<VibrationPlayType>("PlayNormal or PlayHit") == VibrationPlayType::PlayHit;
  // The first number is the amplitude, the second the frequency: gain=0.15,1 is a weak shake at
  // normal frequency.
  Vec2 gain{1, 1};
  line.Set("gain", gain);
  return {.What = BattleHitVibration{isHit, gain.x, gain.y}};
}

static Clip ReadMark(LineReader& line) {
  const auto mark = line.Word<ActionMark>("a mark, such as Cancel");
  line.Set();
  return {.What = mark};
}

static Clip ReadCamera(LineReader& line) {
  ActionCamera camera{line.Word("the name of a camera clip")};
  line.Set("follow", camera.IsFollow);
  return {.What = std::move(camera)};
}

// Connects the first word of a line with its reader. A new kind of entry needs a line here and a
// type in the variant of the clip.
static constexpr std::pair<std::string_view, Clip (*)(LineReader&)> readers[] = {
    {"Animation", ReadAnimation}, {"Move", ReadMove},           {"Hit", ReadHit},   {"Buff", ReadBuff},     {"Effect", ReadEffect},
    {"Sound", ReadSound},         {"Vibration", ReadVibration}, {"Mark", ReadMark}, {"Camera", ReadCamera},
};

static Clip ReadClip(const ConfigNode& line, GroupTrackId group) {
  const auto reader = std::ranges::find(readers, line.type, &std::pair<std::string_view, Clip (*)(LineReader&)>::first);
  if (reader == std::end(readers)) line.Fail("unknown entry " + line.type);
  LineReader fields(line);
  Clip clip = reader->second(fields);
  clip.Group = group;
  // Without a dash, find returns npos, which is cut to the length of the name. For "3-6" dash is 1
  // and splits it into 3 and 6; for "6" it equals the length, so the whole text is the start.
  const auto dash = std::min(line.name.find('-'), line.name.size());
  float from = 0, to = 0;
  const bool isRange = dash < line.name.size();
  if (!ReadNumbers(line.name.substr(0, dash), &from, 1) || (isRange && !ReadNumbers(line.name.substr(dash + 1), &to, 1)) ||
      from < 0)
    line.Fail("expected a tick or a range, such as 3-6");
  clip.From = ToInt(from);
  // A single tick 6 becomes 6 to 7. A range 3-6 lasts three ticks, and 3-3 is refused below as
  // empty.
  clip.To = isRange ? ToInt(to) : clip.From + 1;
  if (clip.To <= clip.From) line.Fail("the range is empty");
  return clip;
}

// Returns the tick at which a clip ends, including its animation.
static int EndOf(const Clip& clip, const ConfigNode& line) {
  const auto* animation = std::get_if<ActionAnimation>(&clip.What);
  if (!animation) return clip.To;
  // The full name is needed because Clip alone means the timeline's clip here.
  const auto motion = Engine::Clip::Find("figure/" + animation->Name);
  if (!motion) line.Fail("there is no motion " + animation->Name);
  // A motion of 0.5 s has 30 ticks. Started at tick 10 from its own tick 5, it ends at 10 + 30 - 5
  // = 35. The 0.01 keeps a tiny rounding error, such as 30.0001, from adding a tick.
  return clip.From + ToInt(std::ceil(motion->length * ticks - 0.01)) - animation->From;
}

std::shared_ptr<const ActionTimeline> ActionTimeline::Parse(std::string_view text, const std::string& file) {
  auto action = std::make_shared<ActionTimeline>();
  const ConfigNode root = ConfigNode::Parse(text, file);
  bool hasSwitch = false;
  const auto read = [&](const ConfigNode& line, GroupTrackId group) {
    const Clip clip = ReadClip(line, group);
    // The action lasts until its latest end, counting the clips of both branches.
    action->Length = std::max(action->Length, EndOf(clip, line));
    if (const auto* mark = std::get_if<ActionMark>(&clip.What)) {
      if (*mark == ActionMark::Start) action->ComboStart = clip.From;
      if (*mark == ActionMark::Switch) hasSwitch = true;
      if (*mark == ActionMark::Cancel && clip.From < 2)
        line.Fail("Cancel can't be in the first two ticks");
    }
    action->Clips.push_back(clip);
  };
  int branches = 0;
  for (auto& line : root.lines) {
    const int* group = TableOf(GroupTrackId()).Find(line.type);
    if (!group) {
      // Lines outside a branch belong to no group. Those nested below a branch name are read with
      // its group instead.
      read(line, GroupTrackId::None);
      continue;
    }
    branches |= *group;
    for (auto& inside : line.lines) read(inside, static_cast<GroupTrackId>(*group));
  }
  action->HasBranches = branches != 0;
  // Checked after all lines, because the mark may stand before or after the branches in the file.
  if (hasSwitch != action->HasBranches) throw ContentError(file + ": branches need a Switch mark, and a Switch mark needs branches");
  return action;
}

std::shared_ptr<const ActionTimeline> ActionTimeline::Find(const std::string& name) {
  static auto& known = *new std::unordered_map<std::string, std::shared_ptr<const ActionTimeline>>;
  // The entry is made before loading, so an action that fails to load stays null and its error is
  // logged only once.
  const auto [found, isNew] = known.try_emplace(name);
  if (isNew) {
    LogExceptions([&] {
      const std::string path = contentFolder + "/assets/BattleMotion/actions/" + name;
      // Parse returns a constant timeline, so it is copied in order to set the name.
      auto action = std::make_shared<ActionTimeline>(*Parse(ReadFile(path), path));
      action->Name = name;
      found->second = std::move(action);
    });
  }
  return found->second;
}

// ---------------------------------------------------------------- analysis

std::set<std::string> ActionTimeline::GetEffectNames() const {
  std::set<std::string> names;
  for (auto& clip : Clips) {
    if (const auto* effect = std::get_if<ActionEffect>(&clip.What)) names.insert(effect->Name);
    // A hit contributes its three effects even if the file doesn't name them, since they have
    // defaults.
    if (const auto* hit = std::get_if<BattleHitBehaviour>(&clip.What)) {
      const auto& shown = hit->HitEffectData;
      names.insert({shown.HitEffectName, shown.CriticalHitEffectName, shown.RegistHitEffectName});
      for (auto& effect : shown.AdditionalEffects) names.insert(effect.Name);
    }
    if (const auto* buff = std::get_if<BattleBuff>(&clip.What))
      names.insert({buff->BuffEffectName, buff->BuffLoopEffectName, buff->BuffDeleteEffectName});
  }
  names.erase("");
  return names;
}

std::shared_ptr<const BattleHitRangeData> ActionTimeline::Analyze(bool isSkill) const {
  std::vector<BattleHitRangeData::MoveData> moves;
  std::vector<BattleHitRangeData::HitData> hits;
  for (auto& clip : Clips) {
    // The range data works in seconds: ticks 3 to 6 become 0.05 to 0.1.
    const double from = clip.From / ticks, to = clip.To / ticks;
    // The group of a clip isn't looked at, so the moves and hits of both branches go into the
    // result. Other kinds of clips don't affect the reach.
    if (const auto* move = std::get_if<BattleMoveBehaviour>(&clip.What))
      moves.push_back({from, to, move->MoveType, move->Distance, move->Way, move->IsNotSkillArea});
    if (const auto* hit = std::get_if<BattleHitBehaviour>(&clip.What))
      hits.push_back({from, to, hit->Range, hit->HomingRange, hit->IsMissile, hit->MoveType, hit->Distance, hit->IsNotSkillArea});
  }
  return std::make_shared<BattleHitRangeData>(std::move(moves), std::move(hits), isSkill);
}

}  // namespace Velnor::Battle
