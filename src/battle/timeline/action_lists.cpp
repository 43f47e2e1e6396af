/*
 * Loads the lists that tell which attacks, skills and animations a fighter has. Find builds the
 * path and keeps each result in a cache, while Read parses the file and resolves every entry to an
 * action or clip at once, so bad names are reported on loading and not in the middle of a fight.
 * The lists are shared and constant after that.
 */
#include "battle/timeline/action_lists.h"

#include <unordered_map>

#include "engine/base/config_node.h"
#include "engine/motion/clip.h"
#include "engine/scene/template.h"

namespace Velnor::Battle {

std::string BattlePlayableAssetList::GetAnimation(AnimationType type) const {
  // Indexed by the value of AnimationType, so the order must follow the enum, and a new value
  // needs a name here.
  static constexpr const char* names[] = {
      "idle", "shuffle", "shuffle_behind", "walk", "walk_behind", "run", "jump",
      "damage_upper", "damage_middle", "damage_reverse", "damage_stagger", "damage_heavy", "damage_knock_down", "down_pose",
      "damage_down", "damage_launch", "damage_blow", "wake",
      "dead", "guard", "dodge", "victory", "failure", "failure"};
  const auto own = Motions.find(type);
  // The fighter's own motion comes first, then the default. A value outside the enum gives the
  // first name, "idle".
  return own != Motions.end() ? own->second : names[IsDefined(type) ? static_cast<int>(type) : 0];
}

static AttackAsset ReadAttack(const ConfigNode& line, bool isSkill) {
  const auto action = ActionTimeline::Find(line.name);
  if (!action) line.Fail("there is no action " + line.name);
  // The reach is calculated here, once for each entry, and kept beside the action.
  return {action, action->Analyze(isSkill), line.Number("rate", 100)};
}

static std::pair<AnimationType, std::string> ReadMotion(const ConfigNode& line) {
  const int* type = TableOf(AnimationType()).Find(line.name);
  if (!type) line.Fail("unknown animation type " + line.name);
  if (!Clip::Find("figure/" + line.Get("clip"))) line.Fail("there is no motion " + line.Get("clip"));
  return {static_cast<AnimationType>(*type), line.Get("clip")};
}

static std::string PathOf(const std::string& file) { return contentFolder + "/assets/BattleMotion/" + file; }

std::shared_ptr<const BattlePlayableAssetList> BattlePlayableAssetList::Read(const std::string& file) {
  auto list = std::make_shared<BattlePlayableAssetList>();
  for (auto& line : ConfigNode::Read(PathOf(file)).lines) {
    // The assignment replaces everything read so far, which is why Style must come first. Attack
    // and Aerial lines after it are appended to those of the style.
    if (line.type == "Style") *list = *Read("styles/" + line.name);
    else if (line.type == "Attack") list->NormalAttacks.push_back(ReadAttack(line, false));
    else if (line.type == "Aerial") list->AerialAttacks.push_back(ReadAttack(line, false));
    else if (line.type == "Launch") list->LaunchAttack = ReadAttack(line, false);
    else if (line.type == "Down") list->DownAttack = ReadAttack(line, false);
    else if (line.type == "Appearance") list->AppearanceAttack = ReadAttack(line, false);
    else if (line.type == "Motion") list->Motions.insert(ReadMotion(line));
    else line.Fail("unknown entry " + line.type);
  }
  // Attacks taken over from a style count too. A style is read by this same function, so it needs
  // an Attack of its own.
  if (list->NormalAttacks.empty()) throw ContentError(PathOf(file) + ": at least one Attack is required");
  return list;
}

std::shared_ptr<const BattleSkillAssetList> BattleSkillAssetList::Read(const std::string& file) {
  auto list = std::make_shared<BattleSkillAssetList>();
  for (auto& line : ConfigNode::Read(PathOf(file)).lines) list->BattleSkills.push_back(ReadAttack(line, true));
  return list;
}

const AttackAsset* BattleSkillAssetList::Get(const std::string& name) const {
  // Skills are found by the name of their action. The pointer refers into this list, so it is
  // valid only while the list lives.
  const auto found = std::ranges::find(BattleSkills, name, [](auto& skill) { return skill.Action->Name; });
  return found == BattleSkills.end() ? nullptr : &*found;
}

template <class List>
static std::shared_ptr<const List> FindList(const std::string& file) {
  // Each list type has its own map. It is never deleted, so it can still be used while other
  // static objects are destroyed at exit.
  static auto& known = *new std::unordered_map<std::string, std::shared_ptr<const List>>;
  const auto [found, isNew] = known.try_emplace(file);
  // The null entry is already in the map when reading starts. If reading fails, it stays there, so
  // a bad file is logged once and not read again at the next request.
  if (isNew) LogExceptions([&] { found->second = List::Read(file); });
  return found->second;
}
std::shared_ptr<const BattlePlayableAssetList> BattlePlayableAssetList::Find(const std::string& person, const std::string& list) {
  return FindList<BattlePlayableAssetList>(person + "/" + list + "_CharacterAsset.asset");
}
std::shared_ptr<const BattleSkillAssetList> BattleSkillAssetList::Find(const std::string& person) {
  return FindList<BattleSkillAssetList>(person + "/" + person + "_SkillAssetList.asset");
}

}  // namespace Velnor::Battle
