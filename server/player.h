#pragma once
#include "common/constants.h"
#include "net/endpoints/account.h"
#include "net/endpoints/pvp.h"
#include "net/endpoints/vuvo.h"

namespace MasterData { struct DailyQuestT; }

// Code with which the player can move the account to another device, once. NewDevice is null until the code is used.
struct Inheritance {
  Orsik::Network::String Code, PasswordHash, OldDevice, NewDevice{};
  WIRE(Code, PasswordHash, OldDevice, NewDevice)
};

// A player's running battle.
struct Play {
  int64_t Id{};
  int32_t Type{}, QuestId{}, DeckId{}, NormalDropItemCount{}, RareDropItemCount{}, ContinueCount{};
  Orsik::Network::List<Server::Models::CommonItem> Drops;  // drawn at its start
  Engine::DateTime StartedAt;
  WIRE(Id, Type, QuestId, DeckId, NormalDropItemCount, RareDropItemCount, ContinueCount, Drops, StartedAt)
};

// Purchase of a shop item with limited stock.
struct Bought {
  int32_t ShopItemId{}, Count{};
  Engine::DateTime At;
  WIRE(ShopItemId, Count, At)
};

// Counter for missions: how often the player has done something. Kind is an AppConst::MissionSubCategory, ReferenceId the quest or
// object concerned, or 0.
struct Deed {
  int32_t Kind{}, ReferenceId{}, Count{};
  WIRE(Kind, ReferenceId, Count)
};
// A mission, and the value of its counter when the current day or week began.
struct CountedMission {
  enum State { Challenge, Clear, Complete };  // in progress, reward available, reward received; for whole categories too
  Orsik::Network::Record<Server::Models::UserMissionList> Shown;
  int32_t CountBefore{};
  WIRE(Shown, CountBefore)
};

// A player's saved data, in the records that the client receives. Older files lack newer members, so each new member needs a default
// value.
struct Player {
  Orsik::Network::String Uuid;
  Orsik::Network::Record<Server::Models::LoginResponse> Holdings = Server::Models::LoginResponse();
  Orsik::Network::Record<Server::Models::GetUserAgitsResponse> House = Server::Models::GetUserAgitsResponse();
  int64_t LastId{};
  Orsik::Network::Record<::Inheritance> Inheritance{};
  Orsik::Network::List<Server::Models::ConsumeCurrencyHistoryObject> Spent{};  // payments with rubies and crystals
  Orsik::Network::Record<::Play> Play{};
  Orsik::Network::List<Server::Models::UserDailyQuest> DailyQuests{};
  Orsik::Network::List<Server::Models::UserDailyQuestSchedule> DailyQuestSchedules{};
  std::optional<Engine::DateTime> DailyQuestsAt{};  // last daily reset of the two lists above
  Orsik::Network::List<Server::Models::UserAdventQuest> AdventQuests{};
  Orsik::Network::List<Server::Models::UserLoginBonus> LoginBonuses{};
  Orsik::Network::List<Server::Models::UserDeliveryItem> Presents{};  // still to be received, and the last received ones, for the history
  Orsik::Network::List<Server::Models::UserCharacterGallery> CharacterGallery{};  // every variant ever owned
  Orsik::Network::List<int64_t> Wallpapers{};  // ids of UserStillGalleries by position; 0: none
  std::optional<Engine::DateTime> BornAt{};
  Orsik::Network::List<Server::Models::PurchaseHistoryObject> Purchases{};  // with real money
  Orsik::Network::List<Orsik::Network::String> Orders{};                    // ids of credited store orders
  Orsik::Network::List<Server::Models::UserEventQuestEpisode> EventQuests{};
  Orsik::Network::List<Server::Models::UserEventRankingObject> EventRankings{};
  Orsik::Network::List<Server::Models::UserEventRewardHistory> EventRewards{};
  std::optional<Engine::DateTime> EventsAt{};  // start of the event that the three lists above belong to
  Orsik::Network::List<Server::Models::UserGacha> Gachas{};
  Orsik::Network::List<Server::Models::UserGachaHistory> Drawn{};  // gacha results
  Orsik::Network::List<Server::Models::GachaItemObject> Offered{};  // result of a redraw gacha, until the player accepts it
  int32_t OfferedBy{};  // its GachaDetail
  bool isOfferOpen = false;  // set at the login if there is an offer: the next redraw returns it once more
  Orsik::Network::List<Bought> ShopPurchases{};
  Orsik::Network::List<Server::Models::UserUpdateShopItem> ShopLineups{};  // current selection of shops whose items change
  Orsik::Network::List<Deed> Deeds{};
  Orsik::Network::List<CountedMission> Missions{};
  Orsik::Network::List<Server::Models::UserCategoryMissionAllClear> MissionCategories{};
  Orsik::Network::List<Server::Models::UserCharacter> UnknownCharacters{};  // missing in the current tables, see SeparateUnknownUnits()
  Orsik::Network::List<Server::Models::UserStill> UnknownStills{};
  std::optional<Engine::DateTime> SeenAt{};  // last day that was counted as a login
  Orsik::Network::Record<Server::Models::UserPvp> Pvp{};
  Orsik::Network::Record<Server::Models::UserBoostStill> BoostStill{};
  Orsik::Network::List<Server::Models::PvpMatchHistory> PvpMatches{};
  Orsik::Network::List<Server::Models::UserGalleryCountBonus> GalleryCountBonuses{};  // received ones only
  WIRE(Uuid, Holdings, House, LastId, Inheritance, Spent, Play, DailyQuests, DailyQuestSchedules, DailyQuestsAt, AdventQuests,
       LoginBonuses, Presents, CharacterGallery, Wallpapers, BornAt, Purchases, Orders,
       EventQuests, EventRankings, EventRewards, EventsAt, Deeds, Missions, MissionCategories, SeenAt,
       Gachas, Drawn, Offered, OfferedBy, ShopPurchases, ShopLineups, Pvp, BoostStill, PvpMatches, GalleryCountBonuses, UnknownCharacters,
       UnknownStills)

  static constexpr int keptPurchases = 200;  // maximum length of `Spent` and `Drawn`

  static Player New(int id, const std::string& nickname);
  void AddMissing();    // adds what every player should have, such as decks added to the tables since the last login
  void FurnishHouse();  // the same for the house: rooms, their names, initial furniture
  void SeparateUnknownUnits();  // moves what the current tables lack to the `Unknown` lists, and back once they have it again
  void DeleteOldHistory();  // deletes history entries that no screen shows any more
  void OpenEpisodes();  // adds the missing records of unlocked story episodes
  Server::Models::UserDailyQuest& DailyQuestProgress(const MasterData::DailyQuestT& quest);  // creates a missing record
  void CompleteQuest(int id);  // for tests: clears a quest with all its missions
  void MaxOut();        // for tests: maximum levels, and everything that can be owned
  Server::Models::User& User() { return *Holdings->User; }
  const Server::Models::User& User() const { return *Holdings->User; }

  // Goods are named by an AppConst::Category and an id within it. Pay refuses the request if the player has too little.
  void Grant(int category, int referenceId, int count);
  void Pay(int category, int referenceId, int count);
  void Send(int category, int referenceId, int count, int reason, int reasonValue);  // into the present box
  void GrantOrSend(int category, int referenceId, int count, int reason);  // sends a present if a limit would be exceeded
  static bool Waits(const Server::Models::UserDeliveryItem& present);  // neither received nor expired
  int CountPresents() const { return static_cast<int>(std::ranges::count_if(Presents, Waits)); }
  bool HasRoomFor(int category, int referenceId, int count) const;
  void Do(int deed, int referenceId = 0, int times = 1);  // increases a mission counter, see Deed
  void CountMissions();  // updates the progress of all missions, and restarts daily and weekly ones
  Orsik::Network::List<Server::Models::UserMissionList> ListMissions() const;
  int CountReachedMissions() const;  // with a reward to claim
  void ForgetEventMissions();        // so that those of the next event start at 0

  // Pays with rubies, then free crystals, then paid crystals. `first`: currency to start with; those before it aren't used.
  void PayCrystals(int price, int reason, Server::Const::AppConst::CurrencyId first = Server::Const::AppConst::CurrencyId::Ruby);

  void OpenSkills(Server::Models::UserCharacter& one);  // fills the skill slots that its rarity unlocks
  static void UpdateLimitBreakRate(Server::Models::UserCharacter& one);  // sets the success rate of its next limit break
  static void DrawEffects(Server::Models::UserStill& one);  // replaces its effects by random ones: two for a rare still, else one

  void AddExp(int exp);  // a level-up refills the stamina

  // Stamina recovers point by point. User::ActionPointRecoveredAt is the time when it is full, unset if it already is.
  void RecoverActionPoints();
  void PayActionPoints(int count);
  void AddActionPoints(int count);
  void SetActionPoints(int count);

 private:
  void AddCharacter(int characterId);
  void AddStill(int stillId);
  void Remember(const Server::Models::UserCharacter& one);
  void SetLevel(int level);
};

// Adds experience. The level stops at the maximum that the character's limit breaks allow, the experience continues to grow.
void AddExp(Server::Models::UserCharacter& character, int exp);

// Finds the member of this type in the player's data. Null if there is none.
template <class Member>
Member* FindMember(Player& player) {
  Member* found = nullptr;
  const auto look = [&](auto&... members) {
    ([&] {
      if constexpr (std::is_same_v<decltype(members), Member&>) found = &members;
    }(), ...);
  };
  player.Holdings->EachMember(look);
  if (!found) player.House->EachMember(look);
  if (!found) player.EachMember(look);
  return found;
}
