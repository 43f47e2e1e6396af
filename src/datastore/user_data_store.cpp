/*
 * Holds the account values and derives totals, level limits and inventory sizes from them through
 * subscriptions made in Initialize, so that Set only has to write the sources. Stamina follows the
 * clock: the time left is recalculated from the moment of full recovery, and Regenerate turns it
 * into points. SetActionPoint writes the points and that moment together, which keeps the two
 * consistent.
 */
#include "datastore/user_data_store.h"

#include "common/game_constants.h"
#include "datastore/api_access_data_store.h"
#include "datastore/parameter_map.h"
#include "engine/core/clock.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/player_levels.h"

namespace Velnor::Model {

UserDataStore::UserDataStore() = default;

static auto LevelRow(int level) { return MasterDataManager::Get<MasterData::PlayerLevels>().ListByKey(level); }

void UserDataStore::Initialize() {
  // Both constants are 0 until this runs. They are read before the subscriptions are made because
  // Regenerate divides by the first and SetActionPoint caps at the second.
  secondsPerActionPoint = Constants::GetInt("ACTION_POINT_RECOVERY_TIME");
  actionPointLimit = Constants::GetInt("MAX_ACTION_POINT");

  CombineLatest(FreeCrystal, Crystal).Subscribe([this] { AllCrystal.Set(Add(*FreeCrystal, *Crystal)); }).AddTo(*this);
  Level.Subscribe([this](int level) {
    MaxActionPoint.Set(LevelRow(level)->MaxActionPoint);
    NextLevelExp.Set(LevelRow(level)->NextLevelExp);
    // Level 1 has no previous row and starts at 0; level 2 starts at the NextLevelExp of level 1.
    NowLevelExp.Set(level < 2 ? 0 : LevelRow(level - 1)->NextLevelExp);
  }).AddTo(*this);
  CombineLatest(Level, AddCharacterCount).Subscribe([this] {
    CharacterCountMax.Set(Add(LevelRow(*Level)->MaxCharacterCount, *AddCharacterCount));
  }).AddTo(*this);
  CombineLatest(Level, AddStillCount).Subscribe([this] {
    StillCountMax.Set(Add(LevelRow(*Level)->MaxStillCount, *AddStillCount));
  }).AddTo(*this);

  EveryFrame().Subscribe([this] {
    // No moment means that stamina is full, so there is nothing to count down.
    if (!actionPointRecoveredAt) return;
    ActionPointFullRecoveryTime.Set(std::max(TimeSpan(), *actionPointRecoveredAt - DateTime::Now()));
  }).AddTo(*this);
  CombineLatest(ActionPointFullRecoveryTime, MaxActionPoint).Subscribe([this] { Regenerate(); }).AddTo(*this);
}

// Adds the stamina that has recovered since the last call.
void UserDataStore::Regenerate() {
  // With 360 seconds left and 180 per point, 2 points are missing, so a maximum of 50 gives 48
  // now.
  const double missing = ActionPointFullRecoveryTime->TotalSeconds() / secondsPerActionPoint;
  const int now = std::clamp(ToInt(*MaxActionPoint - missing), 0, *MaxActionPoint);
  // The time changes far more often than the number of points; acting only on a new number avoids
  // setting the same points again and again.
  if (!actionPointRecoveredAt || regenerated == now) return;
  regenerated = now;
  // Points above the calculated number are kept, so 60 after a gift stays 60. Reaching the maximum
  // clears the moment and ends the countdown.
  SetActionPoint(std::max(now, *ActionPoint), now < *MaxActionPoint ? actionPointRecoveredAt : std::nullopt);
}

// Converts a server time to this device's clock, which may differ from the server's by hours.
static std::optional<DateTime> ToDeviceTime(std::optional<DateTime> moment) {
  const auto& server = *GetDataStore<ApiAccessDataStore>().ServerDateTime;
  if (!moment || server.DateTime == DateTime()) return moment;
  // If the server says 12:00 while the device says 15:00, a recovery at 12:30 becomes 15:30.
  return *moment + (DateTime::Now() - server.Now());
}

void UserDataStore::Set(const Server::Models::User& user) {
  UserId.Set(user.UserId);
  Gold.Set(user.Gold);
  Level.Set(user.Level);
  SetActionPoint(user.ActionPoint, ToDeviceTime(user.ActionPointRecoveredAt));
  Exp.Set(user.Exp);
  Crystal.Set(user.Crystal);
  FreeCrystal.Set(user.FreeCrystal);
  Ruby.Set(user.Ruby);
  Nickname.Set(user.Nickname);
  if (user.LoginAt) LoginAt.Set(*user.LoginAt);
  VipLevel.Set(user.VipLevel);
  AddStillCount.Set(user.AddStillCount);
  AddCharacterCount.Set(user.AddCharacterCount);
  TotalPaymentCrystal.Set(user.TotalPaymentCrystal);
  TutorialState.Set(static_cast<AppConst::TutorialState>(user.TutorialState));
  TutorialId.Set(static_cast<MasterConst::TutorialId>(user.TutorialId));
}

void UserDataStore::SetActionPoint(int actionPoint, std::optional<DateTime> recoveredAt) {
  actionPointRecoveredAt = recoveredAt;
  ActionPoint.Set(std::min(actionPoint, actionPointLimit));
}

bool UserDataStore::CheckLastLoginDateChange() const {
  return LoginAt->Date() != ServerNow().Date();
}

bool UserDataStore::PayCrystal(int payCrystal) {
  if (!CanPayAllCrystal(payCrystal)) return false;
  // The part that free crystals don't cover. A price of 300 with 200 free takes all 200 and 100
  // paid ones; with 500 free, it takes 300 of those and no paid ones.
  const int paid = std::max(0, payCrystal - *FreeCrystal);
  FreeCrystal.Set(*FreeCrystal - (payCrystal - paid));
  Crystal.Set(*Crystal - paid);
  return true;
}

void UserDataStore::PayActionPoint(int count) {
  // A running countdown grows by every point spent. Otherwise only points below the maximum count:
  // 60 of 50 minus 15 leaves 45, so 5 have to recover.
  const int left = *ActionPoint - count, toRecover = actionPointRecoveredAt ? count : *MaxActionPoint - left;
  const DateTime recoveredAt = actionPointRecoveredAt.value_or(DateTime::Now()) + TimeSpan::FromSeconds(toRecover * secondsPerActionPoint);
  SetActionPoint(left, left < *MaxActionPoint ? std::optional(recoveredAt) : std::nullopt);
}

}  // namespace Velnor::Model
