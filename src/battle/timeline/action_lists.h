#pragma once
#include <map>

#include "battle/timeline/action_timeline.h"

namespace Velnor::Battle {

// An attack of a fighter.
struct AttackAsset {
  std::shared_ptr<const ActionTimeline> Action;
  std::shared_ptr<const BattleHitRangeData> Range;
  float DamageRate = 100;  // percent of his power
  explicit operator bool() const { return Action != nullptr; }
};

// How a fighter fights: content/assets/BattleMotion/PERSON/LIST_CharacterAsset.asset.
//
//   Style      fists                # all of content/assets/BattleMotion/styles/fists
//   Attack     fist_1      rate=70  # blow after blow
//   Aerial     aerial_1    rate=60
//   Launch     launch_attack        # and Down, Appearance
//   Motion     Victory clip=groove  # his own way to do what everybody does
struct BattlePlayableAssetList {
  std::vector<AttackAsset> NormalAttacks, AerialAttacks;
  AttackAsset LaunchAttack, DownAttack, AppearanceAttack;
  std::map<AnimationType, std::string> Motions;

  std::string GetAnimation(AnimationType type) const;  // of content/clips/figure/, from whatever side one sees him

  static std::shared_ptr<const BattlePlayableAssetList> Read(const std::string& file);  // below BattleMotion/
  // None when it is missing or broken; the log says why.
  static std::shared_ptr<const BattlePlayableAssetList> Find(const std::string& person, const std::string& list);
};

// The skills of a person, and of the enemies who have his shape: PERSON/PERSON_SkillAssetList.asset.
struct BattleSkillAssetList {
  std::vector<AttackAsset> BattleSkills;
  const AttackAsset* Get(const std::string& name) const;

  static std::shared_ptr<const BattleSkillAssetList> Read(const std::string& file);
  static std::shared_ptr<const BattleSkillAssetList> Find(const std::string& person);
};

}  // namespace Velnor::Battle
