/*
 * Keeps the party's combo, special skill stock and finisher gauge within their limits.
 * Initialize() must come first, since it loads the gains and sets the provider that supplies the
 * battle time.
 */
#include "battle/rules/party_model.h"

#include "battle/battle.h"
#include "common/game_constants.h"

namespace Velnor::Battle {

void PartyModel::Initialize() {
  comboTime = Constants::GetInt("COMBO_SHOW_TIME");
  tribeAddPlayerHit = Constants::GetInt("TRIBE_GAUGE_ADD_PLAYER_ATTACK_HIT");
  tribeAddEnemyHit = Constants::GetInt("TRIBE_GAUGE_ADD_ENEMY_ATTACK_DAMAGE");
  tribeAddRetry = Constants::GetInt("TRIBE_GAUGE_ADD_RETRY");
  TribeAddDown = {Constants::GetInt("TRIBE_GAUGE_ADD_ALL_DOWN_ONE"), Constants::GetInt("TRIBE_GAUGE_ADD_ALL_DOWN_TWO"),
                  Constants::GetInt("TRIBE_GAUGE_ADD_ALL_DOWN_THREE")};
  provider = BattleServiceLocator::GetBattleDataProvider();
  isInitialized = true;
}

void PartyModel::OnFrame() {
  ModelBase::OnFrame();
  if (*ComboCount > 0 && comboEndTime <= provider->CurrentTime()) ResetCombo();
}

void PartyModel::IncrementCombo() {
  // Each hit restarts the full period: with 6 seconds, hits at 10 and 14 end the combo at 20.
  comboEndTime = provider->CurrentTime() + comboTime;
  ComboCount.Set(*ComboCount + 1);
}

void PartyModel::SetSpSkillStock(int stock, int max) {
  SpSkillStockMax = max;
  SpSkillStock.Set(stock);
}
void PartyModel::AddStockSpSkill(int value) {
  // The check keeps a stock that was set above the maximum from being cut down to it.
  if (*SpSkillStock < SpSkillStockMax) SpSkillStock.Set(std::min(*SpSkillStock + value, SpSkillStockMax));
}

void PartyModel::AddTribeFinishValue(int value) {
  // The cap is essential, as CanTribeFinish() tests for exactly the maximum.
  if (value > 0) TribeFinishValue.Set(std::min(*TribeFinishValue + value, TribeFinishMaxValue));
}

bool PartyModel::FireTribeFinish() {
  if (!CanTribeFinish() || provider->IsBattleSkilledInPlayers() || !provider->IsUseTribeFinishInCurrentPlayer()) return false;
  // Emptied before the event, so receivers see an empty gauge and cannot fire again.
  TribeFinishValue.Set(0);
  OnFireTribeFinish.Send();
  return true;
}

}  // namespace Velnor::Battle
