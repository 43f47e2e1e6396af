#pragma once
#include "common/constants/gacha.h"
#include "common/game_constants.h"

namespace Velnor {

// Which gacha a screen leads to. One that is asked for by its id shows its category by itself.
struct GachaArguments {
  Server::Const::AppConst::Category GachaCategory = Server::Const::AppConst::Category::Character;
  int GachaId = Server::Const::AppConst::InvalidGachaId;  // the first one
  bool IsTutorial = false;

  static GachaArguments CreateTutorialArguments() {
    return {Server::Const::AppConst::Category::Character, Constants::GetInt("GACHA_TUTORIAL_GACHA_ID"), true};
  }
};

}  // namespace Velnor
