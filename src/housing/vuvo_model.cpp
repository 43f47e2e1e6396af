/*
 * Sends the requests of the housing screen and merges their replies into UserData. Start comes
 * first, since it fills UserData for the other methods. A failed request returns false, nullopt or
 * an empty list before any data is changed. After a success, the records in UserData.house are
 * updated first and UpdateDerivedData follows where placements or holdings of the house have
 * changed. Placing and storing single objects also edit the current room directly, so that it
 * matches without a complete redraw.
 */
#include "datastore/character_data_store.h"
#include "housing/user_data.h"
#include "masterdata/master_data_manager.h"

namespace Velnor::Vuvo2 {

using namespace Server::Vuvo;
using Model::Character::CharacterDataStore;

// OnConnecting is true while the request runs. The subscription's end resets it, also if CallApi
// throws. The co_await matters: handing back the inner task without waiting would destroy
// `connecting` before the reply arrives.
template <class Request, class Response>
Task<ApiReply<Response>> VuvoModel::Call(Request request, Server::Endpoint<Request, Response> call) {
  OnConnecting.Set(true);
  const Subscription connecting([this] { OnConnecting.Set(false); });
  co_return co_await CallApi(std::move(request), call);
}

Task<bool> VuvoModel::Start() {
  const auto reply = co_await Call({}, VuvoGetUserAgitsPost);
  if (!reply) co_return false;
  // Replaced as a whole before ReDraw, which would otherwise work with the old house.
  UserData = VuvoUserData(*reply.Data);
  ReDraw();
  co_return true;
}

// ---------------------------------------------------------------- rooms and building

Task<bool> VuvoModel::ChangeLayout(int layoutNumber) {
  const auto reply = co_await Call({layoutNumber}, VuvoChangeLayoutPost);
  if (!reply) co_return false;
  TakeOver(UserData.house.UserVuvo, reply->UserVuvo);
  TakeOver(UserData.house.UserInteriorSettings, reply->UserInteriorSettings);
  UserData.UpdateDerivedData();
  co_return true;
}

Task<bool> VuvoModel::Rename(std::string newName) {
  const auto reply = co_await Call({newName}, VuvoSaveVuvoNamePost);
  if (!reply) co_return false;
  // The name in the reply takes precedence over the one typed in; without a layout in the reply
  // the typed one is kept.
  if (reply->UserVuvoLayout) newName = reply->UserVuvoLayout->Name;
  for (auto& layout : UserData.house.UserVuvoLayouts)
    if (layout.LayoutNumber == UserData.Agits().CurrentLayout) layout.Name = newName;
  UserData.Current().Name = UserData.Catalog().CurrentName();
  co_return true;
}

Task<bool> VuvoModel::CreateInterior(int interiorId, int count) {
  // The request carries the total price: 4 pieces at 300 gold give 1200. The id must exist in the
  // master data, as the row is used unchecked.
  const int gold = MasterDataManager::Get<MasterData::Interiors>().ListByKey(interiorId)->Gold * count;
  const auto reply = co_await Call({interiorId, count, gold}, VuvoCreateInteriorPost);
  // A reply that lacks the new record counts as a failure, because the record is dereferenced
  // below.
  if (!reply || !EnsureDelivered(reply->UserInterior)) co_return false;
  UpdateHoldings(*reply.Data);
  UpdateUserInteriors(reply->UserInterior);
  auto& own = UserData.house.UserInteriors;
  // Keeps one record per InteriorId: a kind already owned gets its record replaced, a new kind is
  // appended.
  const auto known = std::ranges::find(own, interiorId, &Models::UserInterior::InteriorId);
  if (known == own.end()) own.push_back(*reply->UserInterior);
  else *known = *reply->UserInterior;
  TakeOver(UserData.house.UserVuvo, reply->UserVuvo);
  UserData.UpdateDerivedData();
  co_return true;
}

Task<bool> VuvoModel::Extend() {
  Models::ExtendedVuvoRequest request{.Gold = UserData.CreateNextExtend().NeedCurrency};
  // The two lists run in parallel: the position at index i belongs to the setting id at index i,
  // so both must grow together.
  for (auto& move : UserData.MovesForExtension()) {
    request.UserInteriorSettingIds.push_back(move.ID.SettingId);
    request.SetPositions.push_back(move.Cell.ToText());
  }
  const auto reply = co_await Call(request, VuvoExtendedVuvoPost);
  if (!reply || !EnsureDelivered(reply->UserVuvo)) co_return false;
  UpdateHoldings(*reply.Data);
  UserData.ReplacePlacements(reply->UserInteriorSettings);
  UserData.house.UserVuvo = reply->UserVuvo;
  UserData.UpdateDerivedData();
  co_return true;
}

// ---------------------------------------------------------------- placing

Task<std::optional<PlaceID>> VuvoModel::Place(MoveToResult moveTo, std::vector<MoveToResult> residents) {
  // Meant for furniture: interiorId is dereferenced, so it must be set in the ID of the move.
  Models::SetInteriorRequest request{.UserInteriorId = moveTo.ID.interiorId->Value,
                                     .UserInteriorSettingId = moveTo.ID.SettingId,
                                     .SetPosition = moveTo.Cell.ToText(),
                                     .SetDirection = static_cast<int>(moveTo.Direction)};
  // Residents that have to change places travel in the same request, so furniture and residents
  // are saved together. Ids and positions are again paired by index.
  for (auto& move : residents) {
    request.UserCharacterVuvoSettingIds.push_back(move.ID.SettingId);
    request.SetCharacterPositions.push_back(move.Cell.ToText());
  }
  const auto reply = co_await Call(request, VuvoSetInteriorPost);
  if (!reply || !EnsureDelivered(reply->UserInteriorSetting)) co_return std::nullopt;

  auto& house = UserData.house;
  const auto& setting = *reply->UserInteriorSetting;
  // Clears what the new setting replaces. Moving piece 7 drops the old record 7 before the new one
  // is added, so it isn't listed twice. If a theme was set, the records of the current theme go as
  // well.
  std::erase_if(house.UserInteriorSettings, [&, theme = UserData.Current().CurrentUserThemeId](auto& known) {
    return known.Id == setting.Id || (reply->IsSetTheme && known.UserInteriorId == theme);
  });
  house.UserInteriorSettings.push_back(setting);
  // An empty list means that no resident has changed, not that the room is empty, so the known
  // ones are kept.
  if (!reply->UserCharacterVuvoSettings.empty()) house.UserCharacterVuvoSettings = reply->UserCharacterVuvoSettings;
  UserData.UpdateDerivedData();

  // The unit gets its ID from the reply, which can differ from the one in the request. Hence the
  // old ID is removed, the unit is placed under its own, and the caller receives that one.
  const InteriorUnit unit = CreateInteriorUnit(setting);
  UserData.Current().Remove(moveTo.ID);
  UserData.Current().Place(unit);
  co_return unit.ID;
}

// Returns the moves with the IDs that the residents have after the request, or an empty list if it
// failed. Each ID must have a characterId.
Task<std::vector<MoveToResult>> VuvoModel::PlaceCharacter(std::vector<MoveToResult> moveTo) {
  Models::SetCharacterRequest request;
  for (auto& move : moveTo) {
    request.UserCharacterIds.push_back(move.ID.characterId->Value);
    request.UserCharacterVuvoSettingIds.push_back(move.ID.SettingId);
    request.SetPositions.push_back(move.Cell.ToText());
  }
  const auto reply = co_await Call(request, VuvoSetCharacterPost);
  if (!reply) co_return {};
  UpdateCharacterCharacterVuvoSettings(reply->UserCharacterVuvoSettings);
  for (auto& resident : reply->UserCharacterVuvoSettings) UserData.Replace(resident);
  UserData.UpdateDerivedData();
  // The old ID has to be removed before it is overwritten. The new one is found by PersonId,
  // because the setting id may have changed; a move without a matching resident keeps its ID.
  for (auto& move : moveTo) {
    UserData.Current().Remove(move.ID);
    for (auto& resident : UserData.residents)
      if (resident.Character.ID.PersonId == move.ID.PersonId) move.ID = resident.Character.ID;
    UserData.Current().HousingLayout.PlaceCharacter(move.ID, move.Cell);
  }
  co_return moveTo;
}

Task<bool> VuvoModel::StoreCharacter(std::vector<PlaceID> ids) {
  Models::StoreCharacterRequest request;
  for (auto& id : ids) request.UserCharacterVuvoSettingIds.push_back(id.SettingId);
  const auto reply = co_await Call(request, VuvoStoreCharacterPost);
  if (!reply) co_return false;
  // The reply decides whose settings are dropped from the data, by person. The current room is
  // then cleared by the IDs that the caller passed.
  std::vector<int> persons;
  for (auto& stored : reply->UserCharacterVuvoSettings) persons.push_back(stored.PersonId);
  RemoveCharacterCharacterVuvoSettings(persons);
  std::erase_if(UserData.house.UserCharacterVuvoSettings, [&](auto& one) { return std::ranges::count(persons, one.PersonId); });
  UserData.UpdateDerivedData();
  for (auto& id : ids) UserData.Current().Remove(id);
  co_return true;
}

Task<bool> VuvoModel::StoreInterior(PlaceID id) {
  const auto& settings = UserData.house.UserInteriorSettings;
  const auto own = std::ranges::find(settings, id.SettingId, &Models::UserInteriorSetting::Id);
  if (own == settings.end()) throw InvalidOperation("No Interior " + std::to_string(id.SettingId));
  // The server identifies a placed piece by its owned interior and set number, so the setting is
  // looked up first. `own` isn't used after the request, since the list it points into is replaced
  // then.
  const auto reply = co_await Call({own->UserInteriorId, own->SetNumber}, VuvoStoreInteriorPost);
  if (!reply) co_return false;
  UserData.ReplacePlacements(reply->UserInteriorSettings);
  UserData.UpdateDerivedData();
  UserData.Current().Remove(id);
  co_return true;
}

Task<bool> VuvoModel::StoreAll(std::vector<SubCategory> categories) {
  Models::StoreAllRequest request;
  for (SubCategory category : categories) request.StoreSubCategories.push_back(static_cast<int>(category));
  const auto reply = co_await Call(request, VuvoStoreAllPost);
  if (!reply) co_return false;
  // Serves as a flag and as a number to subtract: the list is expected to name Character once at
  // most.
  const auto withCharacters = std::ranges::count(categories, SubCategory::Character);
  if (withCharacters) {
    UserData.house.UserCharacterVuvoSettings = reply->UserCharacterVuvoSettings;  // the remaining residents, if any
    // Cleared before the update, so that residents who were stored don't linger beside those who
    // remain.
    Model::GetDataStore<CharacterDataStore>().ClearVuvoCharacters();
    UpdateCharacterCharacterVuvoSettings(reply->UserCharacterVuvoSettings);
  }
  // Furniture is replaced if a category besides Character was asked for. Character alone gives 1 <
  // 1, so the furniture stays; with one more category 1 < 2 holds, and the list from the reply is
  // taken.
  if (withCharacters < std::ssize(categories)) UserData.house.UserInteriorSettings = reply->UserInteriorSettings;
  UserData.UpdateDerivedData();
  co_return true;
}

// ---------------------------------------------------------------- events and gifts

GainRewards VuvoModel::ApplyRewards(const PlaceID& id, const Models::Record<Models::UserCharacterVuvoSetting>& resident,
                            const Models::List<Models::CommonItem>& items) {
  // The resident's record is optional in the reply; without it the known one stays as it is.
  if (resident) UserData.Replace(*resident);
  UserData.UpdateDerivedData();
  return {.ID = id, .Items = items};
}

Task<std::optional<GainRewards>> VuvoModel::GainEvent(PlaceID id) {
  const auto reply = co_await Call({id.SettingId}, VuvoReceiveVuvoEventRewardPost);
  if (!reply) co_return std::nullopt;
  UpdateHoldings(*reply.Data);
  co_return ApplyRewards(id, reply->UserCharacterVuvoSetting, reply->RewardItems);
}

// These rewards are always gold.
Task<std::optional<GainRewards>> VuvoModel::GainReward(PlaceID id) {
  const auto reply = co_await Call({id.SettingId}, VuvoReceiveVuvoRewardPost);
  if (!reply) co_return std::nullopt;
  UpdateHoldings(*reply.Data);
  GainRewards rewards = ApplyRewards(id, reply->UserCharacterVuvoSetting, reply->RewardItems);
  // The amount moves from the first item into Currency, and the list is emptied so that the gold
  // isn't reported a second time. One item with a count of 500 becomes Currency 500 and no items.
  if (!rewards.Items.empty()) rewards.Currency = rewards.Items[0].ItemCount;
  rewards.Items.clear();
  co_return rewards;
}

Task<std::optional<GiftReturn>> VuvoModel::Gift(PersonId id, UserItemId item, int amount) {
  const auto reply = co_await Call({id.Value, item.Value, amount}, VuvoReinforceFriendlyPost);
  if (!reply) co_return std::nullopt;
  UpdateHoldings(*reply.Data);
  UpdateUserPersons(reply->UserPerson);
  // UserData has its own list of persons besides the one updated above, so both are changed.
  // Without a person in the reply this list stays the same.
  for (auto& person : UserData.house.UserPersons)
    if (person.PersonId == id.Value && reply->UserPerson) person = *reply->UserPerson;
  co_return GiftReturn{reply->IsDelivery, reply->RewardItems};
}

}  // namespace Velnor::Vuvo2
