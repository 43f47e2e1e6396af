#pragma once
#include "calls/network_model_base.h"
#include "housing/model/housing.h"
#include "masterdata/tables/housing.h"
#include "net/endpoints/vuvo.h"

namespace Velnor::Vuvo2 {

// Somebody who lives in the house, or has lived there.
struct UserCharacterVuvoSetting {
  OrnamentArgument Character;   // ID.IsPlaced: he is in the room
  DateTime RewardAt, EventAt;   // when he has gold to give, and when something to say
  int EventID = 0;
  std::string EventText;
};

// One thing that can be put into the room: what one owns of a piece of furniture, or a character.
struct PlaceInterior {
  PlaceID ID;
  std::string Name, ImageFile;
  SubCategory Category{};
  Vuvo2::Size Size;
  int Amount = 1;                      // left to be placed
  bool IsInteriorPlaceLimit = false;   // no more of its kind fit into a room of this size
};

// One thing that can be built.
struct BuildData {
  const MasterData::InteriorT* Interior = nullptr;
  int64_t UserInteriorId = 0;  // 0: the player has none yet
  int Amount = 0;              // that he has
  int CanCreateCnt = 0;        // that his gold and his materials pay for, up to the limit
  bool IsNew = false;          // it wasn't on the list the last time
  EffectParam Effect;          // of those that he has
};

struct UserPerson {
  PersonId ID;
  std::string Name, Image;
  PersonLevel Level;
};
struct GiftItem {
  UserItemId ID;
  std::string Name, Description, IconPath;
  int GainExp = 0, Count = 0;  // GainExp: friendship, for each
  bool Favorite = false;
};
struct GiftReturn {
  bool IsSendPresentBox = false;
  std::vector<Models::CommonItem> Items;
};
struct GainRewards {
  PlaceID ID;
  int Currency = 0;
  std::vector<Models::CommonItem> Items;
};

// What the next size of the house costs.
struct NextVuvoExtend {
  int NowExtension = 1, NeedLevel = 0, OwnerLevel = 0, NeedCurrency = 0, OwnerCurrency = 0;
  bool HasNext = false;
  bool SatisfiedLevel() const { return HasNext && OwnerLevel >= NeedLevel; }
  bool SatisfiedCurrency() const { return HasNext && OwnerCurrency >= NeedCurrency; }
  bool Enable() const { return SatisfiedLevel() && SatisfiedCurrency(); }
};

struct UserAgits {
  int Level = 1, Exp = 0, NextLevelExp = 0, MaxLevel = 1, CurrentLayout = 1, Extension = 1;
  float ExpRate() const { return NextLevelExp > 0 ? std::min(1.0f, static_cast<float>(Exp) / static_cast<float>(NextLevelExp)) : 1; }
};

// Friendship, as the table of its levels has it.
struct PersonLevelFactory {
  static PersonLevel FromExp(int exp);
  static std::vector<RewardItem> Rewards(int currentLevel);  // of all levels
};

// A room with those who are in it.
struct IHousingCharacters {
  const VuvoHousing* Current = nullptr;
  std::vector<OrnamentArgument> Characters;
};

// All that the server has said of the player's house, and what follows from it. It changes nothing by itself.
class VuvoUserData {
 public:
  VuvoUserData() = default;
  explicit VuvoUserData(const Models::GetUserAgitsResponse& reply);

  // The room as the player sees it: rebuilt by CreateCurrentHousing, changed piece by piece by whoever places something.
  VuvoHousing& Current() { return *current; }
  IHousingCharacters CreateCurrentHousing();

  const UserAgits& Agits() const { return agits; }
  VuvoHousingCatalog Catalog() const;
  const std::vector<UserCharacterVuvoSetting>& Characters() const { return residents; }
  int PlacedCount() const;  // residents in the room
  static int MaxCharacters();

  // Placing.
  std::vector<PlaceInterior> CreatePlaceList() const;   // furniture first, then characters
  bool IsPlacedPerson(const PlaceInterior& interior) const;
  bool CanPlace(const PlaceInterior& interior) const;   // the floor keeps room for residents
  bool CanPlace(const MoveToResult& moveTo) const;      // whether it fits there, in the current room
  OrnamentArgument CreateOrnamentArgument(const PlaceID& id) const;  // where it stands, or would first be shown

  // Building, and what it is good for.
  std::vector<BuildData> CreateBuildDatas() const;
  int CreateEffects(InteriorEffectCategory category) const;  // of all that the player has
  static EffectParam CalcParam(const MasterData::InteriorT& interior, int count);
  static EffectParam CalcLimit(const MasterData::InteriorT& interior);
  NextVuvoExtend CreateNextExtend() const;
  std::vector<MoveToResult> MovesForExtension() const;  // outdoor things, which would stand inside

  // People.
  std::vector<UserPerson> Persons() const;
  std::vector<GiftItem> Gifts(const UserPerson& target) const;

 private:
  friend class VuvoModel;
  void Follow();  // after something in `house` has changed
  void Replace(const Models::UserCharacterVuvoSetting& resident);
  void TakeInteriors(const Models::List<Models::UserInteriorSetting>& changed);

  Models::GetUserAgitsResponse house;  // as it is by now
  UserAgits agits;
  std::vector<UserCharacterVuvoSetting> residents;
  std::unique_ptr<VuvoHousing> current;  // stays where it is
};

// The house's calls. Each says whether it worked: if not, the player has been told, and nothing has changed. Whoever has changed the
// whole room, or who lives there, calls ReDraw. What the windows ask for is virtual: a sample of a house answers it without a server.
class VuvoModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, VuvoModel);

  VuvoUserData UserData;
  Subject<IHousingCharacters> OnChangeLayout{this};  // the whole room has to be shown anew
  Observable<bool> OnConnecting{this};               // a call is under way

  Task<bool> Start();  // asks for the house and sends the first room
  void ReDraw() { OnChangeLayout.Send(UserData.CreateCurrentHousing()); }

  virtual Task<bool> ChangeLayout(int layoutNumber);
  Task<bool> Rename(std::string newName);
  virtual Task<bool> CreateInterior(int interiorId, int count);
  virtual Task<bool> Extend();

  // With residents who have to step aside. Gives the id that the thing has from now on.
  Task<std::optional<PlaceID>> Place(MoveToResult moveTo, std::vector<MoveToResult> residents = {});
  Task<std::vector<MoveToResult>> PlaceCharacter(std::vector<MoveToResult> moveTo);  // with their new ids; none: it failed
  Task<bool> StoreCharacter(std::vector<PlaceID> ids);
  Task<bool> StoreInterior(PlaceID id);
  virtual Task<bool> StoreAll(std::vector<SubCategory> categories);

  Task<std::optional<GainRewards>> GainEvent(PlaceID id);
  Task<std::optional<GainRewards>> GainReward(PlaceID id);
  virtual Task<std::optional<GiftReturn>> Gift(PersonId person, UserItemId item, int amount);

 private:
  template <class Request, class Response>
  Task<ApiReply<Response>> Ask(Request request, Server::Endpoint<Request, Response> call);
  GainRewards Take(const PlaceID& id, const Models::Record<Models::UserCharacterVuvoSetting>& resident,
                   const Models::List<Models::CommonItem>& items);
};

}  // namespace Velnor::Vuvo2
