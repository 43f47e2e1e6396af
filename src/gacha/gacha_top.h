#pragma once
#include "common/constants/gacha.h"
#include "common/game_constants.h"

namespace Velnor {

// Arguments of the gacha screen: which gacha it opens. A GachaId also selects the category.
struct GachaArguments {
  Server::Const::AppConst::Category GachaCategory = Server::Const::AppConst::Category::Character;
  int GachaId = Server::Const::AppConst::InvalidGachaId;  // default: the first one
  bool IsTutorial = false;

  static GachaArguments CreateTutorialArguments() {
    return {Server::Const::AppConst::Category::Character, Constants::GetInt("GACHA_TUTORIAL_GACHA_ID"), true};
  }
};

}  // namespace Velnor
