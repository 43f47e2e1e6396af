#pragma once
#include "common/constants.h"
#include "common/game_constants.h"

namespace Velnor {

struct GachaArguments {
  Server::Const::AppConst::Category GachaCategory{};
  int GachaId = 0;
  bool IsTutorial = false;

  static GachaArguments CreateTutorialArguments() {
    return {Server::Const::AppConst::Category::Character, Constants::GetInt("GACHA_TUTORIAL_GACHA_ID"), true};
  }
};

}  // namespace Velnor
