#pragma once
#include "battle/battle.h"

// Battle state for tests that run without a BattleManager.
struct BattleFacts : Velnor::Battle::IBattleDataProvider {
  float time = 0;
  bool isSkilled = false, mayFinish = true;
  float CurrentTime() const override { return time; }
  bool IsBattleSkilledInPlayers() const override { return isSkilled; }
  bool IsUseTribeFinishInCurrentPlayer() const override { return mayFinish; }
};
