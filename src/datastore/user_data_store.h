#pragma once
#include "common/constants/tutorial.h"
#include "datastore/data_store.h"
#include "net/records.h"

namespace Velnor::Model {

// The player's account, currencies and action points.
class UserDataStore final : public DataStoreBase {
 public:
  UserDataStore();

  // As the server has said last.
  Held<int> UserId{this, Unset()}, Level{this, Unset()}, Exp{this, Unset()}, VipLevel{this, Unset()};
  Held<int> Crystal{this, Unset()}, FreeCrystal{this, Unset()}, Ruby{this, Unset()}, Gold{this, Unset()};
  Held<int> TotalPaymentCrystal{this, Unset()};  // ever paid for
  Held<std::string> Nickname{this, Unset()};
  Held<DateTime> LoginAt{this, Unset()};
  Held<std::vector<int>> OfferWallIds{this, Unset()};
  Held<int> AddStillCount{this}, AddCharacterCount{this};  // places that were bought
  Held<AppConst::TutorialState> TutorialState{this};
  Held<MasterConst::TutorialId> TutorialId{this};

  // What follows from it.
  Held<int> AllCrystal{this, Unset()};
  Held<int> NowLevelExp{this, Unset()}, NextLevelExp{this, Unset()};  // where this level and the next one start
  Held<int> CharacterCountMax{this, Unset()}, StillCountMax{this, Unset()};
  Held<int> ActionPoint{this, Unset()}, MaxActionPoint{this, Unset()};  // they may be more, from gifts
  Held<TimeSpan> ActionPointFullRecoveryTime{this};                      // how long it still takes

  void Set(const Server::Models::User& user);
  void SetActionPoint(int actionPoint, std::optional<DateTime> recoveredAt);  // when all will be back; none: nothing comes back

  int GetOffsetExp() const { return *Exp - *NowLevelExp; }
  int GetOffsetNextExp() const { return *NextLevelExp - *NowLevelExp; }
  bool HasLoginAt() const { return LoginAt->ticks != 0; }
  bool CheckLastLoginDateChange() const;

  bool CanPayCrystal(int payCrystal) const { return *Crystal >= payCrystal; }
  bool CanPayAllCrystal(int payCrystal) const { return *AllCrystal >= payCrystal; }
  bool PayCrystal(int payCrystal);  // free ones first
  void PayActionPoint(int count);   // until the server tells what is left

 private:
  void Initialize() override;
  void Regenerate();

  int secondsPerActionPoint = 0, mostActionPoints = 0;
  std::optional<DateTime> actionPointRecoveredAt;
  std::optional<int> regenerated;
};

}  // namespace Velnor::Model
