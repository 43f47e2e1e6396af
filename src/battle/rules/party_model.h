#pragma once
#include <vector>

#include "common/velnor.h"
#include "engine/core/stream.h"

namespace Velnor::Battle {

struct IBattleDataProvider;

// The gauges that the party shares: hits in a row, special skills in stock, and the team's finisher.
class PartyModel final : public ModelBase {
 public:
  Observable<int> ComboCount{this}, SpSkillStock{this}, TribeFinishValue{this};
  Subject<> OnFireTribeFinish{this};
  int SpSkillStockMax = 0;
  static constexpr int TribeFinishMaxValue = 100;
  std::vector<int> TribeAddDown;  // for knocking down one, two, three or more enemies who are all that live

  void Initialize() override;
  void OnFrame() override;

  void IncrementCombo();
  void ResetCombo() { ComboCount.Set(0); }
  void SetSpSkillStock(int stock, int max);
  void AddStockSpSkill(int value);
  void DecrementStockSpSkill() { SpSkillStock.Set(*SpSkillStock - 1); }

  bool CanTribeFinish() const { return *TribeFinishValue == TribeFinishMaxValue; }
  void AddTribeFinishValue(int value);
  void AddTribeFinishValuePlayerHit() { AddTribeFinishValue(tribeAddPlayerHit); }
  void AddTribeFinishValueEnemyHit() { AddTribeFinishValue(tribeAddEnemyHit); }
  void RetryTribeFinishValue() { AddTribeFinishValue(tribeAddRetry); }
  bool FireTribeFinish();  // false when it isn't the moment

 private:
  IBattleDataProvider* provider = nullptr;
  float comboTime = 6, comboEndTime = 0;  // seconds
  int tribeAddPlayerHit = 0, tribeAddEnemyHit = 0, tribeAddRetry = 0;
};

}  // namespace Velnor::Battle
