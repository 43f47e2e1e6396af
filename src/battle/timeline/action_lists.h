#pragma once
#include <map>

#include "battle/timeline/action_timeline.h"

namespace Velnor::Battle {

// Attack or skill of a fighter.
struct AttackAsset {
  std::shared_ptr<const ActionTimeline> Action;
  std::shared_ptr<const BattleHitRangeData> Range;
  float DamageRate = 100;  // percent of the fighter's attack value
  explicit operator bool() const { return Action != nullptr; }
};

// Attacks and animations of a fighter: content/assets/BattleMotion/PERSON/LIST_CharacterAsset.asset.
//
//   Style      fists                # first: the list to extend, content/assets/BattleMotion/styles/fists
//   Attack     fist_1      rate=70  # one line for each attack of the combo
//   Aerial     aerial_1    rate=60
//   Launch     launch_attack        # also: Down, Appearance
//   Motion     Victory clip=groove  # replaces a default animation
struct BattlePlayableAssetList {
  std::vector<AttackAsset> NormalAttacks, AerialAttacks;
  AttackAsset LaunchAttack, DownAttack, AppearanceAttack;
  std::map<AnimationType, std::string> Motions;

  std::string GetAnimation(AnimationType type) const;  // name of a clip in content/clips/figure/

  static std::shared_ptr<const BattlePlayableAssetList> Read(const std::string& file);  // relative to BattleMotion/
  // Returns null and logs the reason if the list is missing or invalid.
  static std::shared_ptr<const BattlePlayableAssetList> Find(const std::string& person, const std::string& list);
};

// Skills of a character and of the enemies with the same figure: PERSON/PERSON_SkillAssetList.asset.
struct BattleSkillAssetList {
  std::vector<AttackAsset> BattleSkills;
  const AttackAsset* Get(const std::string& name) const;

  static std::shared_ptr<const BattleSkillAssetList> Read(const std::string& file);
  static std::shared_ptr<const BattleSkillAssetList> Find(const std::string& person);
};

}  // namespace Velnor::Battle
