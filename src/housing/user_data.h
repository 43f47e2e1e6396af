#pragma once
#include "calls/network_model_base.h"
#include "housing/model/housing.h"
#include "masterdata/tables/housing.h"
#include "net/endpoints/vuvo.h"

namespace Velnor::Vuvo2 {

// A current or former resident of the house.
struct UserCharacterVuvoSetting {
  OrnamentArgument Character;  // ID.IsPlaced: currently in the room
  DateTime RewardAt, EventAt;  // when the next reward and the next event become available
  int EventID = 0;
  std::string EventText;
};

// Entry of the place dialog: a kind of furniture that the player owns, or a character.
struct PlaceInterior {
  PlaceID ID;
  std::string Name, ImageFile;
  SubCategory Category{};
  Vuvo2::Size Size;
  int Amount = 1;                     // pieces that aren't placed yet
  bool IsInteriorPlaceLimit = false;  // this surface has reached the item limit of the room size
};

// Entry of the build and effect dialogs: a kind of furniture.
struct BuildData {
  const MasterData::InteriorT* Interior = nullptr;
  int64_t UserInteriorId = 0;  // 0: never owned
  int Amount = 0;              // owned pieces
  int CanCreateCnt = 0;        // affordable with the player's gold and materials, up to the ownership limit
  bool IsNew = false;          // wasn't in the list the last time
  EffectParam Effect;          // of all owned pieces
};

// Character of whom the player owns a variant, with the friendship level.
struct UserPerson {
  PersonId ID;
  std::string Name, Image;
  PersonLevel Level;
};
// Item that the player can give to a character.
struct GiftItem {
  UserItemId ID;
  std::string Name, Description, IconPath;
  int GainExp = 0, Count = 0;  // GainExp: friendship points of one piece
  bool Favorite = false;
};
// Rewards for a gift.
struct GiftReturn {
  bool IsSendPresentBox = false;  // some of them are in the present box
  std::vector<Models::CommonItem> Items;
};
// Rewards that a resident has given to the player.
struct GainRewards {
  PlaceID ID;
  int Currency = 0;  // gold
  std::vector<Models::CommonItem> Items;
};

// Requirements for the next size of the house.
struct NextVuvoExtend {
  int NowExtension = 1, NeedLevel = 0, OwnerLevel = 0, NeedCurrency = 0, OwnerCurrency = 0;
  bool HasNext = false;
  bool SatisfiedLevel() const { return HasNext && OwnerLevel >= NeedLevel; }
  bool SatisfiedCurrency() const { return HasNext && OwnerCurrency >= NeedCurrency; }
  bool Enable() const { return SatisfiedLevel() && SatisfiedCurrency(); }
};

// Level, current room and size of the player's house.
struct UserAgits {
  int Level = 1, Exp = 0, NextLevelExp = 0, MaxLevel = 1, CurrentLayout = 1, Extension = 1;
  float ExpRate() const { return NextLevelExp > 0 ? std::min(1.0f, static_cast<float>(Exp) / static_cast<float>(NextLevelExp)) : 1; }
};

// Friendship levels of the master table.
struct PersonLevelFactory {
  static PersonLevel FromExp(int exp);
  static std::vector<RewardItem> Rewards(int currentLevel);  // of all levels; Acquired: up to `currentLevel`
};

// A room with its residents.
struct IHousingCharacters {
  const VuvoHousing* Current = nullptr;
  std::vector<OrnamentArgument> Characters;
};

// The player's housing data as received from the server, and values computed from it. Sends no requests.
class VuvoUserData {
 public:
  VuvoUserData() = default;
  explicit VuvoUserData(const Models::GetUserAgitsResponse& reply);

  // The room as shown. CreateCurrentHousing rebuilds it from the server's data; placing and storing items changes it directly.
  VuvoHousing& Current() { return *current; }
  IHousingCharacters CreateCurrentHousing();

  const UserAgits& Agits() const { return agits; }
  VuvoHousingCatalog Catalog() const;
  const std::vector<UserCharacterVuvoSetting>& Characters() const { return residents; }
  int PlacedCount() const;  // residents in the room
  static int MaxCharacters();

  // Placing.
  std::vector<PlaceInterior> CreatePlaceList() const;  // furniture first, then characters
  bool IsPlacedPerson(const PlaceInterior& interior) const;
  bool CanPlace(const PlaceInterior& interior) const;  // below the limit of residents; furniture: leaves enough floor for them
  bool CanPlace(const MoveToResult& moveTo) const;  // it fits there, in the current room
  OrnamentArgument CreateOrnamentArgument(const PlaceID& id) const;  // at its current or, if it isn't placed, initial position

  // Building, effects and extension.
  std::vector<BuildData> CreateBuildDatas() const;
  int CreateEffects(InteriorEffectCategory category) const;  // total bonus of all owned furniture
  static EffectParam CalcParam(const MasterData::InteriorT& interior, int count);  // bonus of `count` pieces
  static EffectParam CalcLimit(const MasterData::InteriorT& interior);             // maximum bonus
  NextVuvoExtend CreateNextExtend() const;
  std::vector<MoveToResult> MovesForExtension() const;  // of outdoor items, which would otherwise end up inside the house

  // Friendship.
  std::vector<UserPerson> Persons() const;
  std::vector<GiftItem> Gifts(const UserPerson& target) const;

 private:
  friend class VuvoModel;
  void UpdateDerivedData();  // call it after a change of `house`
  void Replace(const Models::UserCharacterVuvoSetting& resident);
  void ReplacePlacements(const Models::List<Models::UserInteriorSetting>& changed);

  Models::GetUserAgitsResponse house;  // current state of the server's data
  UserAgits agits;
  std::vector<UserCharacterVuvoSetting> residents;
  std::unique_ptr<VuvoHousing> current;  // keeps its address when rebuilt
};

// API calls of the house. After a failure, which the player has been shown, they return false or an empty result, and nothing has changed.
// After changing the whole room or its residents, call ReDraw. The calls of the dialogs are virtual, so that samples can override them.
class VuvoModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, VuvoModel);

  VuvoUserData UserData;
  Subject<IHousingCharacters> OnChangeLayout{this};  // the whole room must be redrawn
  Observable<bool> OnConnecting{this};               // a request is running

  Task<bool> Start();  // loads the house, then sends its current room with OnChangeLayout
  void ReDraw() { OnChangeLayout.Send(UserData.CreateCurrentHousing()); }

  virtual Task<bool> ChangeLayout(int layoutNumber);
  Task<bool> Rename(std::string newName);
  virtual Task<bool> CreateInterior(int interiorId, int count);
  virtual Task<bool> Extend();

  // `residents`: new positions of residents who have to move for the item. Returns the new id of the placed item.
  Task<std::optional<PlaceID>> Place(MoveToResult moveTo, std::vector<MoveToResult> residents = {});
  Task<std::vector<MoveToResult>> PlaceCharacter(std::vector<MoveToResult> moveTo);  // returned with their new ids; empty: failed
  Task<bool> StoreCharacter(std::vector<PlaceID> ids);
  Task<bool> StoreInterior(PlaceID id);
  virtual Task<bool> StoreAll(std::vector<SubCategory> categories);

  Task<std::optional<GainRewards>> GainEvent(PlaceID id);
  Task<std::optional<GainRewards>> GainReward(PlaceID id);
  virtual Task<std::optional<GiftReturn>> Gift(PersonId person, UserItemId item, int amount);

 private:
  template <class Request, class Response>
  Task<ApiReply<Response>> Call(Request request, Server::Endpoint<Request, Response> call);
  GainRewards ApplyRewards(const PlaceID& id, const Models::Record<Models::UserCharacterVuvoSetting>& resident,
                   const Models::List<Models::CommonItem>& items);
};

}  // namespace Velnor::Vuvo2
