#pragma once
#include <vector>

#include "common/velnor.h"
#include "engine/core/stream.h"

namespace Velnor::Battle {

struct IBattleDataProvider;

// Gauges that the party shares: combo hits, stock of special skills, and the team finisher.
class PartyModel final : public ModelBase {
 public:
  Observable<int> ComboCount{this}, SpSkillStock{this}, TribeFinishValue{this};
  Subject<> OnFireTribeFinish{this};
  int SpSkillStockMax = 0;
  static constexpr int TribeFinishMaxValue = 100;
  std::vector<int> TribeAddDown;  // finisher gauge gained when all living enemies are down: for one, two, three or more of them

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
  bool FireTribeFinish();  // false: gauge not full, or impossible at the moment

 private:
  IBattleDataProvider* provider = nullptr;
  float comboTime = 6, comboEndTime = 0;  // seconds without a hit until the combo ends; battle time of that end
  int tribeAddPlayerHit = 0, tribeAddEnemyHit = 0, tribeAddRetry = 0;
};

}  // namespace Velnor::Battle
