/*
 * Runs the players' houses: rooms with furniture, residents who earn gold and event rewards, and
 * the house's level and size. Player::House holds the placed furniture, the residents and the room
 * names, while the pieces a player owns are in Holdings->UserInteriors. UserVuvo->LayoutNumber
 * selects the current room, and requests to place or store furniture apply to that room. The
 * handlers often change the data first and check it afterwards, relying on Require() to throw
 * Refused, which leaves the player unchanged. FurnishHouse() creates the records that the handlers
 * use without checking for them, so it has to run before them.
 */
#include <set>

#include "common/constants/items.h"
#include "common/constants/missions.h"
#include "common/constants/reasons.h"
#include "common/game_constants.h"
#include "datastore/player_levels.h"
#include "handlers.h"
#include "housing/user_data.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/housing.h"
#include "masterdata/tables/items.h"

using namespace MasterData;
using namespace Server::Models;
using namespace Velnor::Vuvo2;
using namespace Server::Const;
using Engine::DateTime;
using Orsik::MasterDataManager::Get;
using Orsik::Network::List;
using Server::AppResultCode;
using Velnor::Constants::GetFloat;
using Velnor::Constants::GetInt;
using Category = AppConst::Category;
using Setting = Server::Models::UserInteriorSetting;
using Resident = Server::Models::UserCharacterVuvoSetting;

namespace {

// Without a row the result is 0, which StoreAll() doesn't accept as a kind, so it leaves such
// pieces in the room.
SubCategory SurfaceOf(int interiorId) {
  const auto row = Get<Interiors>().ListByKey(interiorId);  // null if the tables no longer have it
  return row ? SubCategoryOf(Velnor::Vuvo2::InteriorCategory(row->Category)) : SubCategory{};
}

// Places a piece of furniture. Its SetNumber distinguishes pieces of the same kind in a room, from 1.
Setting& Put(Player& player, const UserInterior& own, int room, CellAddress at, int direction) {
  auto& settings = player.House->UserInteriorSettings;
  // Takes the lowest free number: with 1 and 3 in the room, the new piece becomes 2. Other rooms
  // count separately.
  int number = 1;
  const auto isTaken = [&](auto& each) {
    return each.UserInteriorId == own.Id && each.LayoutNumber == room && each.SetNumber == number;
  };
  while (std::ranges::any_of(settings, isTaken)) ++number;
  settings.push_back({++player.LastId, player.User().UserId, own.Id, own.InteriorId, room, number, at.ToText(), direction});
  // The reference is valid until a piece is added to or removed from the list.
  return settings.back();
}

// Returns the record with this Id, or refuses the request with `code`. The reference points into
// the list, so it must not be used after the list has grown or shrunk.
template <class T>
T& Find(std::vector<T>& all, int64_t id, int code) {
  const auto found = std::ranges::find(all, id, &T::Id);
  Require(found != all.end(), code);
  return *found;
}

// Furniture of the current room. The client replaces its whole list with it, and treats a piece with SetNumber 0 as stored.
List<Setting> Furniture(const Player& player) {
  // A copy, so that the furniture of the other rooms isn't lost from the player's data.
  List<Setting> all = player.House->UserInteriorSettings;
  std::erase_if(all, [&](auto& each) { return each.LayoutNumber != player.House->UserVuvo->LayoutNumber; });
  return all;
}

// `interval`: key of a game constant, in seconds.
DateTime After(const char* interval) { return DateTime::Now().AddSeconds(GetInt(interval)); }

// Describes a resident as a unit that VuvoHousing can check and place like furniture. `settingId`
// is 0 where no setting is involved yet, as in SetCharacter().
InteriorUnit PersonAt(int64_t characterId, int64_t settingId, const std::string& position) {
  return CreateInteriorUnit({.characterId = Velnor::UserCharacterId(characterId), .SettingId = settingId}, {CellAddress::Parse(position)});
}

// Moves each resident whose cell is occupied to a free one. Cells become occupied when residents walk or the player changes the room.
void SettleResidents(Player& player) {
  VuvoHousing room(*player.House);
  for (auto& one : player.House->UserCharacterVuvoSettings) {
    InteriorUnit person = PersonAt(one.UserCharacterId, one.Id, one.Position);
    // If there is no free cell left, the resident stays where he is.
    if (!room.CanPlace(person))
      if (const auto free = room.GetRandomEmptyCellList(); !free.empty()) person.Coordinate.Cell = free[0];
    // Placed before the next one is checked, so that the next one is compared with the new
    // position.
    room.Place(person);
    one.Position = person.Coordinate.Cell.ToText();
  }
}

// The amount for one claim. The time between claims comes from
// VUVO_EVENT_REWARD_GET_TIME_INTERVAL, and waiting longer doesn't increase it.
CommonItem HourlyGold() { return {Category::Currency, AppConst::CurrencyId::Gold, GetInt("VUVO_REWARD_GOLD_BASE")}; }

// The reward is drawn when it is claimed, not when the event begins. Empty if the event is gone
// from the tables or if no reward of its group has a weight.
std::optional<CommonItem> DrawEventReward(const Resident& one) {
  const auto event = Get<VuvoEvents>().ListByKey(one.VuvoEventId);  // null if the tables no longer have it
  if (!event) return {};
  const auto rewards = Get<VuvoEventRewards>().FindAll(&VuvoEventRewardT::GroupId, event->VuvoEventRewardGroupId);
  // With weights of 30 and 70, a lot of 29 drops below 0 at the first reward, while a lot of 30
  // reaches exactly 0 there and goes on to the second.
  const auto drawn = DrawByWeight(rewards, &VuvoEventRewardT::Weight);
  return drawn == rewards.end() ? std::optional<CommonItem>() : ToItem(**drawn);
}

// Sends a resident's unclaimed rewards as presents before he is removed.
void MoveOut(Player& player, const Resident& one) {
  const auto send = [&](const CommonItem& reward, int reason) {
    player.Send(reward.CategoryId, reward.ReferenceId, reward.ItemCount, reason, 0);
  };
  // Neither time is reset here, so the caller must remove the resident afterwards. Otherwise he
  // could be paid again for the same interval.
  if (one.VuvoRewardCheckAt <= DateTime::Now()) send(HourlyGold(), AppConst::ReasonIds::ReasonIdVuvoCharacterReward);
  if (one.VuvoEventCheckEndAt <= DateTime::Now())
    if (const auto reward = DrawEventReward(one)) send(*reward, AppConst::ReasonIds::ReasonIdVuvoEventReward);
}

// ---------------------------------------------------------------- furniture

// Raises the house's level if its experience suffices, up to the maximum for the player's level.
void RaiseLevel(Player& player) {
  auto& house = *player.House->UserVuvo;
  const int most = Velnor::PlayerLevelsExtensions::FindRecordFromLevel(player.User().Level)->MaxVuvoLevel;
  // Exp is a running total that isn't reduced by a new level. With limits of 100 and 300 for
  // levels 1 and 2, a house with 350 rises from 1 to 3 in one pass, provided that the rows are
  // sorted by level. Experience above the player's maximum is kept and takes effect once that
  // maximum rises.
  for (auto& row : Get<VuvoLevels>())
    if (row.Level == house.Level && house.Exp >= row.NextLevelExp && house.Level < most) ++house.Level;
}

// Makes new pieces of one kind for gold and up to four materials. The materials also determine the
// experience that the house gains.
CreateInteriorResponse Build(Player& player, const CreateInteriorRequest& request) {
  const auto row = Get<Interiors>().ListByKey(request.InteriorId);
  const int count = request.CreateCount;
  // Furniture without a first material can't be built.
  Require(row && row->ItemId1 && count > 0, AppResultCode::VuvoUserInteriorNotFound);
  Require(player.HasRoomFor(Category::Interior, row->Id, count), AppResultCode::VuvoInteriorCountOverflow);
  // The client sends the total price, and it must match: 3 pieces at 500 need exactly 1500.
  // Multiplied in 64 bits, so that a huge count can't overflow into a matching price.
  Require(int64_t{row->Gold} * count == request.Gold, AppResultCode::VuvoInteriorCreateGoldError);
  player.Pay(Category::Currency, AppConst::CurrencyId::Gold, request.Gold);
  int exp = 0;  // of one piece
  for (auto [id, needed] : {std::pair(row->ItemId1, row->ItemCount1), std::pair(row->ItemId2, row->ItemCount2),
                            std::pair(row->ItemId3, row->ItemCount3), std::pair(row->ItemId4, row->ItemCount4)}) {
    if (!id || needed < 1) continue;
    player.Pay(Category::Item, id, needed * count);
    // The experience counts the materials of a single piece: 3 of value 10 and 2 of value 5 make
    // 40.
    exp += Get<Items>().ListByKey(id)->Value * needed;
  }
  player.Grant(Category::Interior, row->Id, count);
  player.Do(AppConst::MissionSubCategory::CreateInterior, row->Id, count);
  // Has to follow Grant(), which creates the record if this is the first piece of its kind.
  auto& own = *std::ranges::find(player.Holdings->UserInteriors, row->Id, &UserInterior::InteriorId);
  // std::exchange returns the old value, so this is true once for each kind the player builds.
  const bool isFirst = !std::exchange(own.IsFirstCreate, 1);
  const float expRate = isFirst ? GetFloat("INTERIOR_FIRST_CREATE_EXP_RATE") : 1;  // bonus for the first piece of its kind
  // The bonus applies to one piece of the batch. For 3 pieces of 40 and a rate of 1.5, that is 80
  // + 60 = 140. Fractions are cut off.
  player.House->UserVuvo->Exp += exp * (count - 1) + static_cast<int>(static_cast<float>(exp) * expRate);
  RaiseLevel(player);
  return {.UserInterior = own};
}

// Takes over the residents' positions from the client, where they walk around.
void MoveResidents(Player& player, const SetInteriorRequest& request, VuvoHousing& room) {
  // `room` already contains the furniture just placed, so the new positions are checked against
  // the changed room.
  const auto& ids = request.UserCharacterVuvoSettingIds;
  // The two lists belong together by index.
  Require(ids.size() == request.SetCharacterPositions.size(), AppResultCode::VuvoCharacterSetRequestValueError);
  for (std::size_t i = 0; i < ids.size(); ++i) {
    auto& resident = Find(player.House->UserCharacterVuvoSettings, ids[i], AppResultCode::VuvoCharacterSettingNotFound);
    const InteriorUnit person = PersonAt(resident.UserCharacterId, resident.Id, request.SetCharacterPositions[i]);
    Require(room.CanPlace(person), AppResultCode::VuvoCharacterSetPosition);
    // Placed at once, so that the residents later in the list are checked against this one too.
    room.Place(person);
    resident.Position = person.Coordinate.Cell.ToText();
  }
}

// Places a new piece if UserInteriorSettingId is 0, and otherwise moves or turns one that is
// already in the current room. Themes take a shorter way, as they have no cell and aren't checked
// for space. The client may send the residents' positions along, which are then checked together
// with the furniture.
SetInteriorResponse SetInterior(Player& player, const SetInteriorRequest& request) {
  const UserInterior& own = Find(player.Holdings->UserInteriors, request.UserInteriorId, AppResultCode::VuvoUserInteriorNotFound);
  const SubCategory surface = SurfaceOf(own.InteriorId);
  const int layout = player.House->UserVuvo->LayoutNumber, direction = request.SetDirection;
  const CellAddress at = CellAddress::Parse(request.SetPosition);
  Require(Engine::IsDefined(Direction(direction)), AppResultCode::VuvoInteriorSetDirection);
  auto& settings = player.House->UserInteriorSettings;
  if (surface == SubCategory::Theme) {
    // The old theme goes first, so that the room has one theme at a time.
    std::erase_if(settings, [&](auto& each) { return each.LayoutNumber == layout && SurfaceOf(each.InteriorId) == surface; });
    return {.UserInteriorSetting = Put(player, own, layout, {}, direction), .IsSetTheme = 1};
  }

  VuvoHousing room(*player.House);
  if (!request.UserInteriorSettingId) {
    const auto isPiece = [&](auto& each) { return each.UserInteriorId == own.Id && each.LayoutNumber == layout; };
    // Compares with the pieces in this room alone: a player with 2 chairs can place both in each
    // room, but not a third in one of them.
    Require(std::ranges::count_if(settings, isPiece) < own.ItemCount, AppResultCode::VuvoUserInteriorCountShorten);
    const auto row = Get<Interiors>().ListByKey(own.InteriorId);
    // The number of pieces is limited on each surface, but only the floor is also checked for
    // enough space for the piece's size.
    Require(!room.IsFull(surface) && (surface != SubCategory::Floor || room.HasFloorFor({row->Width, row->Length})),
            AppResultCode::VuvoInteriorSetOverflow);
  }
  Setting& setting = request.UserInteriorSettingId
                         ? Find(settings, request.UserInteriorSettingId, AppResultCode::VuvoInteriorSettingNotFound)
                         : Put(player, own, layout, at, direction);
  // For a moved piece, makes sure that the id belongs to the named furniture and to the current
  // room. A piece from Put() meets this by itself.
  Require(setting.UserInteriorId == own.Id && setting.LayoutNumber == layout, AppResultCode::VuvoInteriorSettingNotFound);
  // Written before the position is checked, because the unit is created from the setting. A
  // refusal undoes this and also removes a new piece.
  setting.Position = at.ToText();
  setting.Direction = direction;
  const InteriorUnit unit = CreateInteriorUnit(setting);
  Require(room.CanPlace(unit), AppResultCode::VuvoInteriorSetPosition);
  room.Place(unit);
  SetInteriorResponse reply{.UserInteriorSetting = setting};
  if (request.UserCharacterVuvoSettingIds.empty()) return reply;
  MoveResidents(player, request, room);
  reply.UserCharacterVuvoSettings = player.House->UserCharacterVuvoSettings;  // all of them: the client replaces its list
  return reply;
}

// Removes a piece of furniture from the room. The room's theme can't be removed, only replaced.
StoreInteriorResponse StoreInterior(Player& player, const StoreInteriorRequest& request) {
  auto& settings = player.House->UserInteriorSettings;
  // The request names the piece by its kind and SetNumber, which are unique within a room, rather
  // than by the Id of its setting.
  const auto stored = std::ranges::find_if(settings, [&](auto& each) {
    return each.UserInteriorId == request.UserInteriorId && each.SetNumber == request.SetNumber &&
           each.LayoutNumber == player.House->UserVuvo->LayoutNumber && SurfaceOf(each.InteriorId) != SubCategory::Theme;
  });
  Require(stored != settings.end(), AppResultCode::VuvoInteriorSettingNotFound);
  // Copied because erase() ends the iterator's validity, while the reply still has to report the
  // piece as stored. The player's data doesn't keep it.
  Setting gone = *stored;
  gone.SetNumber = 0;
  settings.erase(stored);
  StoreInteriorResponse reply{Furniture(player)};
  reply.UserInteriorSettings.push_back(gone);
  return reply;
}

// Clears the chosen kinds of furniture from the current room. The kind Character sends away the
// residents, who belong to the house as a whole and not to one room.
StoreAllResponse StoreAll(Player& player, const StoreAllRequest& request) {
  const auto& kinds = request.StoreSubCategories;
  const auto isKind = [](int kind) { return kind > 0 && Engine::IsDefined(SubCategory(kind)); };
  Require(!kinds.empty() && std::ranges::all_of(kinds, isKind), AppResultCode::VuvoSelectStoreBundleSubCategory);
  std::erase_if(player.House->UserInteriorSettings, [&](auto& each) {
    return each.LayoutNumber == player.House->UserVuvo->LayoutNumber &&
           std::ranges::count(kinds, static_cast<int>(SurfaceOf(each.InteriorId)));
  });
  if (auto& residents = player.House->UserCharacterVuvoSettings; std::ranges::count(kinds, static_cast<int>(SubCategory::Character))) {
    // Before clear(), since unclaimed rewards are worked out from the resident's record.
    for (auto& one : residents) MoveOut(player, one);
    residents.clear();
  }
  player.FurnishHouse();  // a room without a theme gets the default one
  return {Furniture(player), player.House->UserCharacterVuvoSettings};
}

// Enlarges the house. Furniture outdoors moves outwards in all rooms; the positions that the client expects in the current one must match.
ExtendedVuvoResponse Extend(Player& player, const ExtendedVuvoRequest& request) {
  auto& house = *player.House->UserVuvo;
  const auto find = [](int extension) { return Get<VuvoExtends>().FindFirst(&VuvoExtendT::Extension, extension); };
  const auto row = find(house.Extension);
  // The row of the present size has the price and the level needed, and a row for the next size
  // shows that there is one. From size 2 to 3, row 2 is paid and row 3 must exist.
  Require(bool(find(house.Extension + 1)), AppResultCode::VuvoExtendMaxError);
  Require(house.Level >= row->Level, AppResultCode::VuvoExtendLevelShorten);
  Require(request.Gold == row->Gold, AppResultCode::VuvoExtendGoldError);
  player.Pay(Category::Currency, AppConst::CurrencyId::Gold, row->Gold);
  auto& settings = player.House->UserInteriorSettings;
  // Goes through the furniture of all rooms, because they share one size. MoveOutwards() gets the
  // size before the extension, so the size is raised only at the end.
  for (auto& setting : settings)
    if (SurfaceOf(setting.InteriorId) == SubCategory::Outdoors)
      setting.Position = MoveOutwards(CellAddress::Parse(setting.Position), house.Extension).ToText();
  const auto& moved = request.UserInteriorSettingIds;
  Require(moved.size() == request.SetPositions.size(), AppResultCode::VuvoInteriorSetPosition);
  // The client has calculated the same shift itself. A difference refuses the whole request,
  // including the payment above.
  for (std::size_t i = 0; i < moved.size(); ++i)
    Require(Find(settings, moved[i], AppResultCode::VuvoInteriorSettingNotFound).Position == request.SetPositions[i],
            AppResultCode::VuvoInteriorSetPosition);
  ++house.Extension;
  return {.UserInteriorSettings = Furniture(player)};
}

SaveVuvoNameResponse Rename(Player& player, const SaveVuvoNameRequest& request) {
  // RequireText() reports general codes. Two of them have a counterpart for house names, and the
  // rest are passed on as they are.
  try {
    RequireText(request.Name, "MAX_VUVO_NAME_TEXT_COUNT", false);
  } catch (const Refused& refused) {
    if (refused.code == AppResultCode::IncludeNgWord) throw Refused{AppResultCode::VuvoNameIncludeNgWord};
    throw Refused{refused.code == AppResultCode::TooLongText ? AppResultCode::VuvoNameTooLongText : refused.code};
  }
  // Found without a check: FurnishHouse() creates a layout for each room, and VuvoChangeLayoutPost
  // accepts no number without one.
  auto& layout = *std::ranges::find(player.House->UserVuvoLayouts, player.House->UserVuvo->LayoutNumber, &UserVuvoLayout::LayoutNumber);
  layout.Name = request.Name;
  return {layout};
}

// ---------------------------------------------------------------- residents

// Draws the resident's next event. The client shows it after one to four intervals.
void DrawEvent(Resident& resident) {
  std::vector<const VuvoEventT*> choice;
  for (auto& row : Get<VuvoEvents>())
    if (const auto whose = Get<Characters>().ListByKey(row.CharacterId); !whose || whose->PersonId == resident.PersonId)
      choice.push_back(&row);
  const auto drawn = DrawByWeight(choice, &VuvoEventT::Weight);
  // Also refused if all the suitable events have a weight of 0.
  Require(drawn != choice.end(), AppResultCode::VuvoSettingCharacterPersonNotFound);
  resident.VuvoEventId = (*drawn)->Id;
  resident.VuvoEventCheckStartAt = DateTime::Now();
  // From this time on, TakeEventReward() pays for the event.
  resident.VuvoEventCheckEndAt = After("VUVO_EVENT_DRAW_TIME_INTERVAL");
}

// Adds a new resident. The caller has already checked the position.
void MoveIn(Player& player, int64_t characterId, const std::string& position) {
  auto& residents = player.House->UserCharacterVuvoSettings;
  const auto& one = Find(player.Holdings->UserCharacters, characterId, AppResultCode::VuvoSettingCharacterPersonNotFound);
  const int personId = Get<Characters>().ListByKey(one.CharacterId)->PersonId;
  // Compares persons, not characters, so two characters of one person can't live in the house
  // together.
  Require(!std::ranges::count(residents, personId, &Resident::PersonId), AppResultCode::VuvoSettingSamePerson);
  Require(std::ssize(residents) < GetInt("VUVO_MAX_SETTING_CHARACTER"), AppResultCode::VuvoCharacterSetOverflow);
  // The first gold is due one full interval after moving in, so storing a resident and setting him
  // again gains nothing.
  Resident resident{.Id = ++player.LastId,
                    .UserId = player.User().UserId,
                    .UserCharacterId = characterId,
                    .PersonId = personId,
                    .Position = position,
                    .State = 1,
                    .VuvoSetAt = DateTime::Now(),
                    .VuvoRewardCheckAt = After("VUVO_EVENT_REWARD_GET_TIME_INTERVAL")};
  // Needs PersonId, which is set above, to choose the events.
  DrawEvent(resident);
  residents.push_back(resident);
}

// Sets several residents at once. The three lists belong together by index, and a setting id of 0
// stands for a character who is to move in. If one entry is refused, none of them takes effect.
SetCharacterResponse SetCharacter(Player& player, const SetCharacterRequest& request) {
  const std::size_t count = request.UserCharacterIds.size();
  Require(count && request.UserCharacterVuvoSettingIds.size() == count && request.SetPositions.size() == count,
          AppResultCode::VuvoCharacterSetRequestValueError);
  // Constant, so residents aren't placed in it; the set below finds those who share a cell within
  // the request.
  const VuvoHousing room(*player.House);
  std::set<std::string> positions;  // no two residents on one cell
  for (std::size_t i = 0; i < count; ++i) {
    const InteriorUnit person = PersonAt(request.UserCharacterIds[i], 0, request.SetPositions[i]);
    // The text is made anew from the parsed cell, so that the comparison doesn't depend on how the
    // client wrote it.
    const std::string position = person.Coordinate.Cell.ToText();
    Require(room.CanPlace(person) && positions.insert(position).second, AppResultCode::VuvoCharacterSetPosition);
    // An existing resident just gets the new position; his rewards and his event continue.
    if (const int64_t id = request.UserCharacterVuvoSettingIds[i])
      Find(player.House->UserCharacterVuvoSettings, id, AppResultCode::VuvoCharacterSettingNotFound).Position = position;
    else MoveIn(player, request.UserCharacterIds[i], position);
  }
  return {};  // the server adds the changed residents, see FillIn()
}

StoreCharacterResponse StoreCharacter(Player& player, const StoreCharacterRequest& request) {
  StoreCharacterResponse reply;
  auto& residents = player.House->UserCharacterVuvoSettings;
  for (const int64_t id : request.UserCharacterVuvoSettingIds) {
    reply.UserCharacterVuvoSettings.push_back(Find(residents, id, AppResultCode::VuvoCharacterSettingNotFound));
    // Changed in the reply's copy alone, where 0 tells that he has left; MoveIn() starts with 1.
    reply.UserCharacterVuvoSettings.back().State = 0;
    MoveOut(player, reply.UserCharacterVuvoSettings.back());
    // An id that is listed twice isn't found the second time, which refuses the request, so no
    // reward is sent twice.
    std::erase_if(residents, [&](auto& one) { return one.Id == id; });
  }
  return reply;
}

// Raises the friendship with a person by giving items, and hands out the rewards of the levels
// reached.
ReinforceFriendlyResponse Befriend(Player& player, const ReinforceFriendlyRequest& request) {
  auto& persons = player.Holdings->UserPersons;
  const auto person = std::ranges::find(persons, request.PersonId, &Server::Models::UserPerson::PersonId);
  Require(person != persons.end(), AppResultCode::VuvoReinforceFriendlyPersonNotFound);
  const auto& gift = Find(player.Holdings->UserItems, request.MaterialUserItemId, AppResultCode::VuvoReinforceFriendlyMaterialSelectError);
  const auto row = Get<Items>().ListByKey(gift.ItemId);
  const int count = request.MaterialUseItemCount;
  Require(row->Category == AppConst::ItemCategory::FriendlyUp && count > 0, AppResultCode::VuvoReinforceFriendlyMaterialSelectError);
  Require(!PersonLevelFactory::FromExp(person->FriendlyExp).IsExpLimit(), AppResultCode::VuvoMaxFriendlyLevel);
  player.Pay(Category::Item, gift.ItemId, count);
  person->FriendlyExp += row->Value * count;
  // Keeps the old level, so that the rewards of every level in between are given: from 2 to 5,
  // those of 3, 4 and 5.
  const int before = std::exchange(person->FriendlyLevel, PersonLevelFactory::FromExp(person->FriendlyExp).Level);

  ReinforceFriendlyResponse reply{.UserPerson = *person};
  const std::size_t presents = player.Presents.size();
  for (auto& [level, item, isReached] : PersonLevelFactory::Rewards(person->FriendlyLevel)) {
    if (!isReached || level <= before) continue;
    player.GrantOrSend(item.CategoryId, item.ReferenceId, item.ItemCount, AppConst::ReasonIds::ReasonIdFriendlyLevel);
    reply.RewardItems.push_back(item);
  }
  // GrantOrSend() may turn a reward into a present. A longer list of presents shows that this has
  // happened at least once.
  reply.IsDelivery = player.Presents.size() > presents;
  return reply;
}

ReceiveVuvoRewardResponse TakeReward(Player& player, const ReceiveVuvoRewardRequest& request) {
  auto& resident = Find(player.House->UserCharacterVuvoSettings, request.UserCharacterVuvoSettingId,
                        AppResultCode::VuvoCharacterSettingNotFound);
  Require(resident.VuvoRewardCheckAt <= DateTime::Now(), AppResultCode::VuvoCharacterReceiveRewardDate);
  // Counted from now and not from when the gold was due, so a late claim delays the next one.
  resident.VuvoRewardCheckAt = After("VUVO_EVENT_REWARD_GET_TIME_INTERVAL");
  const CommonItem gold = HourlyGold();
  player.Grant(gold.CategoryId, gold.ReferenceId, gold.ItemCount);
  return {.UserCharacterVuvoSetting = resident, .RewardItems = std::vector{gold}};
}

ReceiveVuvoEventRewardResponse TakeEventReward(Player& player, const ReceiveVuvoEventRewardRequest& request) {
  auto& resident = Find(player.House->UserCharacterVuvoSettings, request.UserCharacterVuvoSettingId,
                        AppResultCode::VuvoCharacterSettingNotFound);
  Require(resident.VuvoEventCheckEndAt <= DateTime::Now(), AppResultCode::VuvoCharacterEventRewardCheckDate);
  ReceiveVuvoEventRewardResponse reply;
  // Has to come before DrawEvent(), which replaces the event that the reward belongs to. Without a
  // reward the list stays empty, but the next event is drawn all the same.
  if (const auto reward = DrawEventReward(resident)) {
    player.GrantOrSend(reward->CategoryId, reward->ReferenceId, reward->ItemCount, AppConst::ReasonIds::ReasonIdVuvoEventReward);
    reply.RewardItems.push_back(*reward);
  }
  DrawEvent(resident);
  // Copied after the draw, so that the client learns of the new event.
  reply.UserCharacterVuvoSetting = resident;
  return reply;
}

}  // namespace

// Adds what is missing: three rooms, each with a name and a theme. A new house also gets some furniture.
void Player::FurnishHouse() {
  constexpr int rooms = 3;
  const int userId = User().UserId;
  if (!House->UserVuvo) House->UserVuvo = UserVuvo{.Id = 1, .UserId = userId, .Level = 1, .LayoutNumber = 1, .Extension = 1};
  const auto own = [this](int interiorId) { return std::ranges::find(Holdings->UserInteriors, interiorId, &UserInterior::InteriorId); };
  // Id of the default theme, the last one among the initial items. If it stays 0, no theme is
  // placed.
  int look = 0;
  for (auto& item : Get<InitialItems>()) {
    if (item.CategoryId != Category::Interior) continue;
    // Skips what the player already has, so that calling this again, as StoreAll() does, doesn't
    // give it twice.
    if (own(item.ReferenceId) == Holdings->UserInteriors.end()) Grant(item.CategoryId, item.ReferenceId, item.ItemCount);
    if (SurfaceOf(item.ReferenceId) == SubCategory::Theme) look = item.ReferenceId;
  }

  auto& layouts = House->UserVuvoLayouts;
  // Must be read before the loop, which adds themes. It looks at all rooms, so a player who clears
  // one room doesn't get the first furniture again while another has its theme.
  const bool isNew = House->UserInteriorSettings.empty();
  for (int room = 1; room <= rooms; ++room) {
    auto layout = std::ranges::find(layouts, room, &UserVuvoLayout::LayoutNumber);
    if (layout == layouts.end()) layout = layouts.insert(layout, {.Id = room, .UserId = userId, .LayoutNumber = room});
    // The first room gets the plain default name, the others the name followed by 2 or 3. Names
    // that the player has chosen are kept.
    if (layout->Name.empty()) layout->Name = Velnor::Constants::GetString("VUVO_DEFAULT_NAME") + (room > 1 ? std::to_string(room) : "");
    const auto isLook = [&](auto& each) { return each.LayoutNumber == room && SurfaceOf(each.InteriorId) == SubCategory::Theme; };
    if (look && std::ranges::none_of(House->UserInteriorSettings, isLook)) Put(*this, *own(look), room, {}, 1);
  }
  constexpr std::pair<int, CellAddress> first[] = {{101, {4, 0, 4}}, {201, {5, 0, 5}}, {301, {9, 0, 1}}};
  for (auto& [interiorId, at] : first)
    if (isNew && own(interiorId) != Holdings->UserInteriors.end()) Put(*this, *own(interiorId), 1, at, 1);
}

void RegisterHousingHandlers(GameServer& server) {
  using namespace Server::Vuvo;
  server.On(VuvoGetUserAgitsPost, [](Player& player) {
    // The player's own level may have risen since the last visit and now allow a higher level of
    // the house.
    RaiseLevel(player);
    // Before the copy below, so that the client receives the corrected positions.
    SettleResidents(player);
    // The copy starts with the furniture of all rooms, which is then reduced to the current one.
    // Owned furniture and persons are stored in Holdings and have to be added.
    GetUserAgitsResponse house = *player.House;
    house.UserInteriorSettings = Furniture(player);
    house.UserInteriors = player.Holdings->UserInteriors;
    house.UserPersons = player.Holdings->UserPersons;
    return house;
  });
  server.On(VuvoChangeLayoutPost, [](Player& player, const auto& request) {
    const auto& layouts = player.House->UserVuvoLayouts;
    // Checked before the cast, so that only the number of an existing room is stored.
    Require(std::ranges::count(layouts, request.LayoutNumber, &UserVuvoLayout::LayoutNumber), AppResultCode::VuvoSelectLayoutNotFound);
    player.House->UserVuvo->LayoutNumber = static_cast<int>(request.LayoutNumber);
    // Residents keep their cells here, even if furniture of the new room stands there;
    // SettleResidents() moves them when the house is next loaded.
    return ChangeLayoutResponse{.UserInteriorSettings = Furniture(player)};
  });
  server.On(VuvoSaveVuvoNamePost, Rename);
  server.On(VuvoExtendedVuvoPost, Extend);
  server.On(VuvoCreateInteriorPost, Build);
  server.On(VuvoSetInteriorPost, SetInterior);
  server.On(VuvoStoreInteriorPost, StoreInterior);
  server.On(VuvoStoreAllPost, StoreAll);
  server.On(VuvoSetCharacterPost, SetCharacter);
  server.On(VuvoStoreCharacterPost, StoreCharacter);
  server.On(VuvoReinforceFriendlyPost, Befriend);
  server.On(VuvoReceiveVuvoRewardPost, TakeReward);
  server.On(VuvoReceiveVuvoEventRewardPost, TakeEventReward);
}
