/*
 * Turns the server's answer about the player's house into what the room and its dialogs show.
 * `house` holds the raw data; UpdateDerivedData computes `agits` and `residents` from it, and
 * CreateCurrentHousing then builds `current` from `house` and `residents`, so the two run in that
 * order. The dialog lists join `house` with master tables and the stores of characters, items and
 * gold, and are computed anew at each call. Methods that look at `current` need a room to have
 * been built first, which the constructor with a reply does.
 */
#include "housing/user_data.h"

#include "common/constants/items.h"
#include "common/game_constants.h"
#include "common/storage_key.h"
#include "datastore/character_data_store.h"
#include "datastore/character_masters.h"
#include "datastore/item_data_store.h"
#include "datastore/user_data_store.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/roster.h"

namespace Velnor::Vuvo2 {

using MasterData::InteriorT;
using Model::GetDataStore;
using Model::Character::CharacterDataStore;
using Orsik::MasterDataManager::Get;

static SubCategory SurfaceOf(const InteriorT& row) { return SubCategoryOf(InteriorCategory(row.Category)); }
static int MaxOwned() { return Constants::GetInt("MAX_INTERIOR_COUNT"); }

// ---------------------------------------------------------------- data from the server

// The client delays each event by one to four intervals. The delay depends only on the setting, so it stays the same when the data is
// loaded again. The server doesn't grant the event before VuvoEventCheckEndAt.
static DateTime FindEventAt(const Models::UserCharacterVuvoSetting& setting) {
  // The remainder is 0 to 3, so the lot is 1 to 4. If id and start seconds add up to 15, 15 % 4 +
  // 1 = 4, and with an interval of 60 seconds the event comes 240 seconds after the start, or at
  // VuvoEventCheckEndAt if that is later.
  const int64_t lot = (setting.Id + setting.VuvoEventCheckStartAt.ticks / TimeSpan::perSecond) % 4 + 1;
  return std::max(setting.VuvoEventCheckEndAt,
                  setting.VuvoEventCheckStartAt + TimeSpan::FromSeconds(double(lot) * Constants::GetInt("VUVO_EVENT_DRAW_TIME_INTERVAL")));
}

// Goes from the event to its text by two lookups. If either row is missing, the text is empty.
static std::string FindEventText(int eventId) {
  const auto event = Get<MasterData::VuvoEvents>().ListByKey(eventId);
  const auto text = event ? Get<MasterData::VuvoEventTexts>().ListByKey(event->TextId) : nullptr;
  return text ? text->Text : "";
}

// The setting must belong to a character: the id is dereferenced below, and UpdateDerivedData
// passes on only settings with a UserCharacterId above 0.
static UserCharacterVuvoSetting ToResident(const Models::UserCharacterVuvoSetting& setting) {
  UserCharacterVuvoSetting resident{.Character = CreateInteriorUnit({.characterId = UserCharacterId(setting.UserCharacterId),
                                                                     .SettingId = setting.Id,
                                                                     .PersonId = PersonId(setting.PersonId),
                                                                     .IsPlaced = setting.State == 1},
                                                                    {CellAddress::Parse(setting.Position)}),
                                    .RewardAt = setting.VuvoRewardCheckAt,
                                    .EventAt = FindEventAt(setting),
                                    .EventID = setting.VuvoEventId,
                                    .EventText = FindEventText(setting.VuvoEventId)};
  // A character that isn't in the store keeps the prefab name that CreateInteriorUnit has set.
  if (const auto character = GetDataStore<CharacterDataStore>().Get(*resident.Character.ID.characterId))
    resident.Character.PrefabName = character->AvatarName;
  return resident;
}

VuvoUserData::VuvoUserData(const Models::GetUserAgitsResponse& reply) : house(reply) {
  UpdateDerivedData();
  CreateCurrentHousing();
}

// Refills `residents`, so references to its elements don't survive this call. The shown room stays
// as it was until CreateCurrentHousing runs.
void VuvoUserData::UpdateDerivedData() {
  // Without a house from the server, the player has level 1, layout 1 and the smallest size.
  const Models::UserVuvo own = house.UserVuvo ? *house.UserVuvo : Models::UserVuvo{.Level = 1, .LayoutNumber = 1, .Extension = 1};
  const auto& levels = Get<MasterData::VuvoLevels>();
  const auto row = levels.FindFirst(&MasterData::VuvoLevelT::Level, own.Level);
  // A level without a row gets NextLevelExp 0, for which ExpRate returns 1 instead of dividing by
  // zero.
  agits = {own.Level, own.Exp, row ? row->NextLevelExp : 0, 1, own.LayoutNumber, KnownExtension(own.Extension)};
  for (auto& level : levels) agits.MaxLevel = std::max(agits.MaxLevel, level.Level);
  // Removed from `house` itself, because CreatePlaceList counts the remaining entries as placed
  // pieces.
  std::erase_if(house.UserInteriorSettings, [](auto& setting) { return !setting.SetNumber; });  // in storage
  residents.clear();
  for (auto& setting : house.UserCharacterVuvoSettings)
    if (setting.UserCharacterId > 0) residents.push_back(ToResident(setting));
}

void VuvoUserData::Replace(const Models::UserCharacterVuvoSetting& resident) {
  auto& known = house.UserCharacterVuvoSettings;
  std::erase_if(known, [&](auto& each) { return each.Id == resident.Id; });
  known.push_back(resident);
}

// The list contains all remaining placements of the first entry's furniture, so missing ones have been removed.
void VuvoUserData::ReplacePlacements(const Models::List<Models::UserInteriorSetting>& changed) {
  // The furniture is identified by the first entry, so an empty list can't tell which placements
  // have gone, and nothing is changed.
  if (changed.empty()) return;
  auto& known = house.UserInteriorSettings;
  // Example: placements 1 and 2 belong to furniture 7, placement 3 to furniture 8. If the list
  // holds just placement 1, then 1 and 2 are erased here, 3 stays, and 1 is added again below. The
  // comparison by Id prevents a placement from being listed twice.
  std::erase_if(known, [&](auto& each) {
    return each.UserInteriorId == changed[0].UserInteriorId || std::ranges::count(changed, each.Id, &Models::UserInteriorSetting::Id);
  });
  known.insert(known.end(), changed.begin(), changed.end());
}

// ---------------------------------------------------------------- current room

IHousingCharacters VuvoUserData::CreateCurrentHousing() {
  VuvoHousing room(house);
  IHousingCharacters shown;
  for (auto& resident : residents) {
    if (!resident.Character.ID.IsPlaced) continue;
    room.Place(resident.Character);
    shown.Characters.push_back(resident.Character);
  }
  // The new room is moved into the existing object, so that pointers handed out earlier as
  // IHousingCharacters::Current stay valid.
  if (current) *current = std::move(room);
  else current = std::make_unique<VuvoHousing>(std::move(room));
  shown.Current = current.get();
  return shown;
}

VuvoHousingCatalog VuvoUserData::Catalog() const {
  VuvoHousingCatalog catalog{.CurrentID = agits.CurrentLayout};
  for (auto& layout : house.UserVuvoLayouts) catalog.InfoList.push_back({layout.LayoutNumber, layout.Name});
  return catalog;
}

int VuvoUserData::PlacedCount() const {
  return static_cast<int>(std::ranges::count_if(residents, [](auto& one) { return one.Character.ID.IsPlaced; }));
}
int VuvoUserData::MaxCharacters() { return Constants::GetInt("VUVO_MAX_SETTING_CHARACTER"); }

// ---------------------------------------------------------------- placing

std::vector<PlaceInterior> VuvoUserData::CreatePlaceList() const {
  std::vector<PlaceInterior> list;
  for (auto& own : house.UserInteriors) {
    const auto row = Get<MasterData::Interiors>().ListByKey(own.InteriorId);
    if (!row || own.ItemCount < 1 || SurfaceOf(*row) == SubCategory::Character) continue;
    // Pieces in any place of `house` count, so with 5 owned and 2 placed the Amount is 3. It is
    // kept from going below 0 if there are more placements than pieces.
    const auto placed = std::ranges::count(house.UserInteriorSettings, own.Id, &Models::UserInteriorSetting::UserInteriorId);
    list.push_back({.ID = {.interiorId = UserInteriorId(own.Id), .MasterId = own.InteriorId},
                    .Name = row->Name,
                    .ImageFile = row->Image,
                    .Category = SurfaceOf(*row),
                    .Size = {row->Width, row->Length},
                    .Amount = std::max(0, own.ItemCount - static_cast<int>(placed)),
                    .IsInteriorPlaceLimit = current->IsFull(SurfaceOf(*row))});
  }
  for (auto& [id, character] : *GetDataStore<CharacterDataStore>().Characters) {
    PlaceInterior one{.ID = {.characterId = id, .PersonId = PersonId(character->PersonId)},
                      .Name = character->FullName,
                      .ImageFile = character->Image,
                      .Category = SubCategory::Character};
    for (auto& resident : residents) {
      const PlaceID& known = resident.Character.ID;
      // Compares persons, not variants: a resident who is another variant of the same person sets
      // it too, as does the character's own setting, even when that resident isn't in the room.
      if (known.PersonId == one.ID.PersonId) one.ID.IsDuplicated = true;
      // The same variant has a setting already. Its id and state are copied, so that the entry
      // refers to the existing resident.
      if (known.characterId == id) one.ID.SettingId = known.SettingId, one.ID.IsPlaced = known.IsPlaced;
    }
    list.push_back(std::move(one));
  }
  return list;
}

// Unlike IsDuplicated, this counts only residents who are in the room. It is also true if a
// different variant of the person is there.
bool VuvoUserData::IsPlacedPerson(const PlaceInterior& interior) const {
  return interior.ID.IsCharacter() && std::ranges::any_of(residents, [&](auto& one) {
           return one.Character.ID.IsPlaced && one.Character.ID.PersonId == interior.ID.PersonId;
         });
}

bool VuvoUserData::CanPlace(const PlaceInterior& interior) const {
  if (interior.Category == SubCategory::Character) return PlacedCount() < MaxCharacters();
  // Furniture for other surfaces passes here; whether its surface is full is told separately by
  // IsInteriorPlaceLimit.
  return interior.Category != SubCategory::Floor || current->HasFloorFor(interior.Size);
}

bool VuvoUserData::CanPlace(const MoveToResult& moveTo) const {
  return current->CanPlace(CreateInteriorUnit(moveTo.ID, {moveTo.Cell, moveTo.Direction}));
}

OrnamentArgument VuvoUserData::CreateOrnamentArgument(const PlaceID& id) const {
  // The room comes first, because its position may be newer than the one in `residents`. A
  // resident outside the room is taken from there, and anything else is created at its default
  // cell.
  if (const InteriorUnit* placed = current->Get(id)) return *placed;
  for (auto& resident : residents)
    if (resident.Character.ID == id) return resident.Character;
  OrnamentArgument shown = CreateInteriorUnit(id, {});
  if (id.IsCharacter())
    if (const auto character = GetDataStore<CharacterDataStore>().Get(*id.characterId)) shown.PrefabName = character->AvatarName;
  shown.Coordinate.Cell = current->DefaultSetting(shown).Cell;
  return shown;
}

// ---------------------------------------------------------------- building

EffectParam VuvoUserData::CalcParam(const InteriorT& interior, int count) {
  const int active = interior.InteriorEffectActiveCount;
  // The bonus grows in steps of `active` pieces, up to the limit. With 3 pieces per step, at most
  // 2 steps and a value of 10, 2 pieces give 0, 7 give 20 and 9 still give 20. A step size below 1
  // gives no bonus and avoids a division by zero.
  const int times = active < 1 ? 0 : std::min(interior.InteriorEffectLimitCount, count / active);
  return {InteriorEffectCategory(interior.InteriorEffectCategory), interior.InteriorEffectValue * times};
}
EffectParam VuvoUserData::CalcLimit(const InteriorT& interior) {
  // Exactly enough pieces for the last step: in the example above 3 * 2 = 6, which gives 20.
  return CalcParam(interior, interior.InteriorEffectActiveCount * interior.InteriorEffectLimitCount);
}

static int CountBuildable(const InteriorT& row) {
  // Furniture without a first material can't be built, whatever its price.
  if (!row.ItemId1) return 0;
  const auto& items = *GetDataStore<Model::Item::ItemDataStore>().Items;
  // Starts at the ownership limit and is lowered by each cost. With a limit of 99, 1000 gold at
  // 300 each allow 3, and 5 pieces of a material at 2 each allow 2, so the result is 2.
  int count = MaxOwned();
  if (row.Gold > 0) count = std::min(count, *GetDataStore<Model::UserDataStore>().Gold / row.Gold);
  for (auto [id, needed] : {std::pair(row.ItemId1, row.ItemCount1), std::pair(row.ItemId2, row.ItemCount2),
                            std::pair(row.ItemId3, row.ItemCount3), std::pair(row.ItemId4, row.ItemCount4)}) {
    // Skips empty slots and keeps the division below from having a zero divisor.
    if (!id || needed < 1) continue;
    const auto* own = items.Find(MasterItemId(id));
    count = std::min(count, own ? (*own)->ItemCount / needed : 0);
  }
  return count;
}

std::vector<BuildData> VuvoUserData::CreateBuildDatas() const {
  // Ids listed at the previous call. If none were saved yet, every entry is new.
  const auto known = SaveUtility::TryLoad<std::vector<int>>(StorageKey::InteriorIdsKey);
  std::vector<BuildData> list;
  std::vector<int> ids;
  for (auto& row : Get<MasterData::Interiors>()) {
    if (SurfaceOf(row) == SubCategory::Character) continue;
    BuildData data{.Interior = &row, .IsNew = !known || !std::ranges::count(*known, row.Id)};
    const auto own = std::ranges::find(house.UserInteriors, row.Id, &Models::UserInterior::InteriorId);
    if (own != house.UserInteriors.end()) data.UserInteriorId = own->Id, data.Amount = own->ItemCount;
    // With a limit of 99, 97 owned and materials for 5, 2 can be built. The inner max matters when
    // more than the limit is owned: std::clamp requires an upper bound that isn't below the lower
    // one.
    data.CanCreateCnt = std::clamp(CountBuildable(row), 0, std::max(0, MaxOwned() - data.Amount));
    data.Effect = CalcParam(row, data.Amount);
    list.push_back(data);
    ids.push_back(row.Id);
  }
  // Saving marks the furniture as seen, so a second call no longer reports it as new. It has to
  // come after the loop, which fills `ids`.
  if (known != ids) SaveUtility::Save(StorageKey::InteriorIdsKey, ids);
  return list;
}

int VuvoUserData::CreateEffects(InteriorEffectCategory category) const {
  // Each kind is capped by CalcParam before it is added, so surplus pieces of one kind don't make
  // up for another. Owned pieces count whether they are placed or not.
  int sum = 0;
  for (auto& own : house.UserInteriors)
    if (const auto row = Get<MasterData::Interiors>().ListByKey(own.InteriorId);
        row && row->InteriorEffectCategory == static_cast<int>(category))
      sum += CalcParam(*row, own.ItemCount).Value;
  return sum;
}

// ---------------------------------------------------------------- extension

static auto FindExtension(int extension) {
  return Get<MasterData::VuvoExtends>().FindFirst(&MasterData::VuvoExtendT::Extension, extension);
}

NextVuvoExtend VuvoUserData::CreateNextExtend() const {
  // Required level and gold are in the row of the present size; the row of the next size only
  // tells whether there is one.
  const auto now = FindExtension(agits.Extension);
  return {agits.Extension, now->Level, agits.Level, now->Gold, *GetDataStore<Model::UserDataStore>().Gold,
          bool(FindExtension(agits.Extension + 1))};
}

// The target cells are computed from the present Extension, so call this before `agits` takes on
// the new size. At the largest size the list is empty.
std::vector<MoveToResult> VuvoUserData::MovesForExtension() const {
  std::vector<MoveToResult> moves;
  if (!FindExtension(agits.Extension + 1)) return moves;
  for (auto& unit : current->GetInteriors())
    if (unit.ArrangementCategory() == SubCategory::Outdoors)
      moves.push_back({unit.ID, MoveOutwards(unit.Coordinate.Cell, agits.Extension), unit.Coordinate.Direction});
  return moves;
}

// ---------------------------------------------------------------- friendship

PersonLevel PersonLevelFactory::FromExp(int exp) {
  // Takes rows in table order until a limit lies above exp, so the table must be sorted by level.
  // With limits of 100 for level 1 and 300 for level 2, 150 exp passes row 1, takes row 2 and
  // stops at row 3: level 2, expBase 100, expLimit 300. Exactly 100 is already level 2. IsLimit
  // stays true if the rows run out first.
  PersonLevel level{.Exp = exp, .GainGold = Constants::GetInt("VUVO_REWARD_GOLD_BASE"), .IsLimit = true};
  for (auto& row : Get<MasterData::FriendlyLevels>()) {
    if (level.expLimit > std::max(0, exp)) {
      level.IsLimit = false;
      break;
    }
    level.expBase = level.expLimit;
    level.Level = row.Level;
    level.expLimit = row.NextLevelExp;
    level.FriendlyBonusRate = row.ParameterRate;
    level.Reward = {row.Level, Models::ToItem(row), true};
  }
  return level;
}

std::vector<RewardItem> PersonLevelFactory::Rewards(int currentLevel) {
  std::vector<RewardItem> rewards;
  for (auto& row : Get<MasterData::FriendlyLevels>())
    if (row.CategoryId) rewards.push_back({row.Level, Models::ToItem(row), row.Level <= currentLevel});
  return rewards;
}

// Only characters of whom the player owns a variant.
std::vector<UserPerson> VuvoUserData::Persons() const {
  // Several variants can share one person, so the ids are gathered in a set first.
  std::set<int> here;
  for (auto& [id, character] : *GetDataStore<CharacterDataStore>().Characters) here.insert(character->PersonId);
  std::vector<UserPerson> persons;
  for (auto& own : house.UserPersons)
    if (const auto row = Get<MasterData::Persons>().ListByKey(own.PersonId); row && here.contains(own.PersonId))
      persons.push_back({PersonId(own.PersonId), row->Name, row->Image, PersonLevelFactory::FromExp(own.FriendlyExp)});
  return persons;
}

std::vector<GiftItem> VuvoUserData::Gifts(const UserPerson&) const {
  std::vector<GiftItem> gifts;
  for (auto& [id, item] : *GetDataStore<Model::Item::ItemDataStore>().Items)
    if (item->Category == Server::Const::AppConst::ItemCategory::FriendlyUp && item->ItemCount > 0)
      gifts.push_back({item->Id, item->Name, item->Desc, item->Image, item->Value, item->ItemCount});
  return gifts;
}

}  // namespace Velnor::Vuvo2
