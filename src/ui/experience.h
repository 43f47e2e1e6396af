#pragma once
#include "common/velnor.h"
#include "datastore/character_data.h"
#include "engine/text/label.h"
#include "ui/gauge_bar.h"

namespace Velnor {

// Gain of experience that may span several levels.
struct LevelProgress {
  int FromLevel = 0, ToLevel = 0;
  float From = 0, To = 0;  // progress within FromLevel and within ToLevel, 0 to 1
  static LevelProgress OfPlayer(int expBefore, int expNow);
  static LevelProgress OfCharacter(const Model::Character::CharacterData& before, const Model::Character::CharacterData& now);
};

// Experience gauge of the player or a character, which animates a gain.
class ResultExpView : public ViewBase {
 public:
  Ref<Label> lvText, expText;
  Ref<GaugeBar> expGaugeCurrent, expGaugeRiseUp;  // expGaugeCurrent: the experience before the gain
  Ref<Object> levelUpEffect;
  LAYOUT_OF(ViewBase, ResultExpView, lvText, expText, expGaugeCurrent, expGaugeRiseUp, levelUpEffect);
  // `expOf` returns the text for expText.
  void Set(const LevelProgress& progress, bool isPlayer, std::function<std::string(int level, float part)> expOf = {});
  Task<> Play();
  void Settle();  // shows the final state immediately

 private:
  void Show(int level, float part);
  LevelProgress progress;
  bool isPlayer = false;
  std::function<std::string(int, float)> expOf;
};

Task<> WithCountingSound(Task<> play);  // loops the counting sound until `play` has ended

}  // namespace Velnor
