#pragma once
#include "common/constants/tutorial.h"
#include "datastore/data_store.h"
#include "net/records.h"

namespace Velnor::Model {

// The player's account, currencies and stamina (action points).
class UserDataStore final : public DataStoreBase {
 public:
  UserDataStore();

  // As last received from the server.
  Held<int> UserId{this, Unset()}, Level{this, Unset()}, Exp{this, Unset()}, VipLevel{this, Unset()};
  Held<int> Crystal{this, Unset()}, FreeCrystal{this, Unset()}, Ruby{this, Unset()}, Gold{this, Unset()};
  Held<int> TotalPaymentCrystal{this, Unset()};  // crystals bought so far
  Held<std::string> Nickname{this, Unset()};
  Held<DateTime> LoginAt{this, Unset()};
  Held<std::vector<int>> OfferWallIds{this, Unset()};
  Held<int> AddStillCount{this}, AddCharacterCount{this};  // additional inventory slots, bought by the player
  Held<AppConst::TutorialState> TutorialState{this};
  Held<MasterConst::TutorialId> TutorialId{this};

  // Derived values.
  Held<int> AllCrystal{this, Unset()};
  Held<int> NowLevelExp{this, Unset()}, NextLevelExp{this, Unset()};  // total experience at which this level and the next one start
  Held<int> CharacterCountMax{this, Unset()}, StillCountMax{this, Unset()};
  Held<int> ActionPoint{this, Unset()}, MaxActionPoint{this, Unset()};  // gifts can raise ActionPoint above the maximum
  Held<TimeSpan> ActionPointFullRecoveryTime{this};                      // time until all are recovered

  void Set(const Server::Models::User& user);
  void SetActionPoint(int actionPoint, std::optional<DateTime> recoveredAt);  // recoveredAt: time of full recovery; empty: already full

  int GetOffsetExp() const { return *Exp - *NowLevelExp; }
  int GetOffsetNextExp() const { return *NextLevelExp - *NowLevelExp; }
  bool HasLoginAt() const { return LoginAt->ticks != 0; }
  bool CheckLastLoginDateChange() const;

  bool CanPayCrystal(int payCrystal) const { return *Crystal >= payCrystal; }
  bool CanPayAllCrystal(int payCrystal) const { return *AllCrystal >= payCrystal; }
  bool PayCrystal(int payCrystal);  // uses free crystals first; returns false if there aren't enough
  void PayActionPoint(int count);   // estimate until the server sends the actual value

 private:
  void Initialize() override;
  void Regenerate();

  int secondsPerActionPoint = 0;
  int actionPointLimit = 0;  // including gifts, unlike MaxActionPoint
  std::optional<DateTime> actionPointRecoveredAt;
  std::optional<int> regenerated;  // stamina that the last Regenerate() calculated from the time
};

}  // namespace Velnor::Model
