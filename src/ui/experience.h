#pragma once
#include "common/velnor.h"
#include "datastore/character_data.h"
#include "engine/text/label.h"
#include "ui/gauge_bar.h"

namespace Velnor {

// Experience that runs through levels.
struct LevelWay {
  int FromLevel = 0, ToLevel = 0;
  float From = 0, To = 0;  // parts of the first and of the last level
  static LevelWay OfPlayer(int expBefore, int expNow);
  static LevelWay OfCharacter(const Model::Character::CharacterData& before, const Model::Character::CharacterData& now);
};

// A gauge that is filled by it: of the player, or of one of the party.
class ResultExpView : public ViewBase {
 public:
  Ref<Label> lvText, expText;
  Ref<GaugeBar> expGaugeCurrent, expGaugeRiseUp;  // what was there before is white
  Ref<Object> levelUpEffect;
  LAYOUT_OF(ViewBase, ResultExpView, lvText, expText, expGaugeCurrent, expGaugeRiseUp, levelUpEffect);
  void Set(const LevelWay& way, bool isPlayer, std::function<std::string(int level, float part)> expOf = {});
  Task<> Play();
  void Settle();

 private:
  void Show(int level, float part);
  LevelWay way;
  bool isPlayer = false;
  std::function<std::string(int, float)> expOf;
};

Task<> WithRoulette(Task<> play);  // the sound of whatever counts up

}  // namespace Velnor
