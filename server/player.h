#pragma once
#include "common/constants.h"
#include "net/endpoints/account.h"
#include "net/endpoints/pvp.h"
#include "net/endpoints/vuvo.h"

// Lets the player take the account to another device, once.
struct Inheritance {
  Orsik::Network::String Code, PasswordHash, OldDevice, NewDevice{};
  WIRE(Code, PasswordHash, OldDevice, NewDevice)
};

// The battle that a player is in.
struct Play {
  int64_t Id{};
  int32_t Type{}, QuestId{}, DeckId{}, NormalDropItemCount{}, RareDropItemCount{}, ContinueCount{};
  Orsik::Network::List<Server::Models::CommonItem> Drops;  // drawn at its start
  Engine::DateTime StartedAt;
  WIRE(Id, Type, QuestId, DeckId, NormalDropItemCount, RareDropItemCount, ContinueCount, Drops, StartedAt)
};

// What was bought of a good that there is only so often.
struct Bought {
  int32_t ShopItemId{}, Count{};
  Engine::DateTime At;
  WIRE(ShopItemId, Count, At)
};

// What missions count: how often the player has done something, by what a mission calls it, and by what it was done to.
struct Deed {
  int32_t Kind{}, ReferenceId{}, Count{};
  WIRE(Kind, ReferenceId, Count)
};
// A mission, and what had been counted when its day or week began.
struct CountedMission {
  enum State { Challenge, Clear, Complete };  // of missions, and of all that a category has
  Orsik::Network::Record<Server::Models::UserMissionList> Shown;
  int32_t CountBefore{};
  WIRE(Shown, CountBefore)
};

// A player and all that he owns, in the records that the client gets. An older file lacks what has been added since: new members
// need a value to begin with.
struct Player {
  Orsik::Network::String Uuid;
  Orsik::Network::Record<Server::Models::LoginResponse> Holdings = Server::Models::LoginResponse();
  Orsik::Network::Record<Server::Models::GetUserAgitsResponse> House = Server::Models::GetUserAgitsResponse();
  int64_t LastId{};
  Orsik::Network::Record<::Inheritance> Inheritance{};
  Orsik::Network::List<Server::Models::ConsumeCurrencyHistoryObject> Spent{};
  Orsik::Network::Record<::Play> Play{};
  Orsik::Network::List<Server::Models::UserDailyQuest> DailyQuests{};
  Orsik::Network::List<Server::Models::UserDailyQuestSchedule> DailyQuestSchedules{};
  std::optional<Engine::DateTime> DailyQuestsAt{};  // their day
  Orsik::Network::List<Server::Models::UserAdventQuest> AdventQuests{};
  Orsik::Network::List<Server::Models::UserLoginBonus> LoginBonuses{};
  Orsik::Network::List<Server::Models::UserDeliveryItem> Presents{};  // also the last ones that were taken
  Orsik::Network::List<Server::Models::UserCharacterGallery> CharacterGallery{};  // everybody who was ever here
  Orsik::Network::List<int64_t> Wallpapers{};  // by place, the ids of UserStillGalleries
  std::optional<Engine::DateTime> BornAt{};
  Orsik::Network::List<Server::Models::PurchaseHistoryObject> Purchases{};  // for money
  Orsik::Network::List<Orsik::Network::String> Orders{};                    // of the store, which were credited
  Orsik::Network::List<Server::Models::UserEventQuestEpisode> EventQuests{};
  Orsik::Network::List<Server::Models::UserEventRankingObject> EventRankings{};
  Orsik::Network::List<Server::Models::UserEventRewardHistory> EventRewards{};
  std::optional<Engine::DateTime> EventsAt{};  // when the event began that these belong to
  Orsik::Network::List<Server::Models::UserGacha> Gachas{};
  Orsik::Network::List<Server::Models::UserGachaHistory> Drawn{};
  Orsik::Network::List<Server::Models::GachaItemObject> Offered{};  // drawn, and not yet kept
  int32_t OfferedBy{};  // the gacha's detail
  bool isOfferOpen = false;  // he went away without an answer, and sees it again
  Orsik::Network::List<Bought> ShopPurchases{};
  Orsik::Network::List<Server::Models::UserUpdateShopItem> ShopLineups{};  // what lies in the shops that change
  Orsik::Network::List<Deed> Deeds{};
  Orsik::Network::List<CountedMission> Missions{};
  Orsik::Network::List<Server::Models::UserCategoryMissionAllClear> MissionCategories{};
  Orsik::Network::List<Server::Models::UserCharacter> UnknownCharacters{};  // which the tables don't have at the moment
  Orsik::Network::List<Server::Models::UserStill> UnknownStills{};
  std::optional<Engine::DateTime> SeenAt{};  // on the last day that counts as a login
  Orsik::Network::Record<Server::Models::UserPvp> Pvp{};
  Orsik::Network::Record<Server::Models::UserBoostStill> BoostStill{};
  Orsik::Network::List<Server::Models::PvpMatchHistory> PvpMatches{};
  Orsik::Network::List<Server::Models::UserGalleryCountBonus> GalleryCountBonuses{};  // those that were received
  WIRE(Uuid, Holdings, House, LastId, Inheritance, Spent, Play, DailyQuests, DailyQuestSchedules, DailyQuestsAt, AdventQuests,
       LoginBonuses, Presents, CharacterGallery, Wallpapers, BornAt, Purchases, Orders,
       EventQuests, EventRankings, EventRewards, EventsAt, Deeds, Missions, MissionCategories, SeenAt,
       Gachas, Drawn, Offered, OfferedBy, ShopPurchases, ShopLineups, Pvp, BoostStill, PvpMatches, GalleryCountBonuses, UnknownCharacters,
       UnknownStills)

  static constexpr int keptPurchases = 200;  // of each kind, for the history

  static Player New(int id, const std::string& nickname);
  void AddMissing();    // what everybody has by now
  void FurnishHouse();  // the same of the house
  void SetUnknownAside();
  void ForgetOldThings();  // which no list shows any more
  void OpenEpisodes();  // of the story: whatever the cleared ones lead to gets its record
  void MasterQuest(int id);
  void GrowUp();        // to the end of everything
  Server::Models::User& User() { return *Holdings->User; }
  const Server::Models::User& User() const { return *Holdings->User; }

  // What one gets and what one pays: a category, and the id of what it is there. Without the means the call is refused.
  void Grant(int category, int referenceId, int count);
  void Pay(int category, int referenceId, int count);
  void Send(int category, int referenceId, int count, int reason, int reasonValue);  // into the present box
  void GrantOrSend(int category, int referenceId, int count, int reason);  // what finds no room waits as a present
  static bool Waits(const Server::Models::UserDeliveryItem& present);  // there, to be taken
  int CountPresents() const { return static_cast<int>(std::ranges::count_if(Presents, Waits)); }
  bool HasRoomFor(int category, int referenceId, int count) const;
  void Do(int deed, int referenceId = 0, int times = 1);
  void CountMissions();  // after whatever the player has done, and when time has passed
  Orsik::Network::List<Server::Models::UserMissionList> ListMissions() const;
  int CountReachedMissions() const;  // whose rewards wait
  void ForgetEventMissions();        // those of the next event begin anew

  // Rubies first, then free crystals, then paid ones; or from another of these on.
  void PayCrystals(int price, int reason, Server::Const::AppConst::CurrencyId first = Server::Const::AppConst::CurrencyId::Ruby);

  void OpenSkills(Server::Models::UserCharacter& one);  // of the slots that its rarity opens
  static void SetChance(Server::Models::UserCharacter& one);  // of its next limit break
  static void DrawEffects(Server::Models::UserStill& one);  // two for a rare one, anew

  void AddExp(int exp);  // a new level fills the action points

  // Action points come back one by one, until the moment that is kept with them.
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

// A character's experience counts on, while its level stops at what its limit breaks allow.
void AddExp(Server::Models::UserCharacter& character, int exp);

// The player's own member of this type, wherever it stands.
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
