#pragma once
#include "engine/motion/animator.h"
#include "engine/text/label.h"
#include "ui/facts.h"
#include "ui/velnor_button.h"

namespace Velnor {

NAMED_ENUM(GrowthResult, Evolution, Failed, Success, GreatSuccess)

// Animation with the result of an evolution, rank-up or limit break.
class GrowthPlayView : public ViewBase, public IClipEvents {
 public:
  struct Outcome {
    GrowthResult result{};
    bool isHigh = false;             // brighter effects, e.g. for an expensive material
    std::string word, from{}, to{};  // name of the result; old and new rank or maximum level
  };
  Ref<CharacterDataSender> target;
  Ref<Image> light, frame;  // frame: bronze, silver or gold
  Ref<Object> shards, crack, stars, numbers;
  std::vector<Ref<Object>> oldStars;  // stars of the previous rarity
  Ref<Label> word, from, to;
  Ref<VelnorButton> skipButton;
  LAYOUT_OF(ViewBase, GrowthPlayView, target, light, frame, shards, crack, stars, numbers, oldStars, word, from, to, skipButton);

  Task<> Play(Model::Character::CharacterData after, Outcome outcome);  // full screen; the skip button jumps to the end
  void OnClipEvent(const std::string& name, int number) override;

 private:
  std::string defeat;  // image for a failure
};
using CharacterEvolutionAnimationView = GrowthPlayView;
using CharacterRankUpAnimationView = GrowthPlayView;
using CharacterLimitBreakAnimationView = GrowthPlayView;

}  // namespace Velnor
