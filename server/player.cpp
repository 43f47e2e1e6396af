#include "player.h"

#include <algorithm>

#include "common/constants.h"
#include "engine/base/cipher.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/items.h"
#include "masterdata/tables/player_levels.h"
#include "masterdata/tables/roster.h"
#include "masterdata/tables/stills.h"

using namespace MasterData;
using namespace Server::Models;
using Server::Const::AppConst;
using Server::Const::MasterConst;

Player Player::New(int id, const std::string& nickname, const Master& master) {
  const int actionPoints = master.Rows<PlayerLevels>().ListByKey(1)->MaxActionPoint;
  Player player{.Uuid = Engine::NewGuid(), .Holdings = LoginResponse(), .Room = GetUserAgitsResponse()};
  player.Holdings->BrimwoldGuid = Engine::NewGuid();
  player.Holdings->User = Server::Models::User{.UserId = id,
                                               .PublicUserId = std::to_string(100'000'000 + id),
                                               .Nickname = nickname,
                                               .PlatformId = AppConst::AndroidPlatformId,
                                               .Level = 1,
                                               .ActionPoint = actionPoints,
                                               .TutorialState = AppConst::TutorialState::Running,
                                               .TutorialId = MasterConst::TutorialId::FinishInputName,
                                               .IsAgreement = 1,
                                               .MaxActionPoint = actionPoints};
  player.Room->UserVuvo = UserVuvo{.Id = 1, .UserId = id, .Level = 1, .LayoutNumber = 1, .Extension = 1};
  player.Room->UserVuvoLayouts.push_back({.Id = 1, .UserId = id, .LayoutNumber = 1});

  std::map<int, int64_t> granted;  // by the row that says so
  for (auto& item : master.Rows<InitialItems>()) {
    player.Grant(master, item.CategoryId, item.ReferenceId, item.ItemCount);
    granted[item.Id] = player.LastId;
  }
  for (auto& deck : master.Rows<InitialDecks>()) {
    player.Holdings->UserDecks.push_back({.Id = deck.Id,
                                          .UserId = id,
                                          .DeckNo = deck.DeckNo,
                                          .UserCharacterId1 = granted[deck.InitialItemId1],
                                          .UserCharacterId2 = granted[deck.InitialItemId2],
                                          .UserCharacterId3 = granted[deck.InitialItemId3],
                                          .UserCharacterId4 = granted[deck.InitialItemId4],
                                          .IsMyDeck = deck.DeckNo == 1});
  }
  return player;
}

// What is a thing of its own gets LastId as its id.
void Player::Grant(const Master& master, int category, int referenceId, int count) {
  const auto addCounted = [&](auto& list, auto idMember) {
    auto found = std::ranges::find(list, referenceId, idMember);
    if (found == list.end()) {
      found = list.insert(found, {.Id = ++LastId, .UserId = User().UserId});
      (*found).*idMember = referenceId;
    }
    found->ItemCount += count;
  };
  switch (category) {
    case AppConst::Category::Currency:
      if (referenceId == AppConst::CurrencyId::Gold) User().Gold += count;
      if (referenceId == AppConst::CurrencyId::FreeCrystal) User().FreeCrystal += count;
      if (referenceId == AppConst::CurrencyId::Ruby) User().Ruby += count;
      break;
    case AppConst::Category::Item: return addCounted(Holdings->UserItems, &UserItem::ItemId);
    case AppConst::Category::Interior: return addCounted(Holdings->UserInteriors, &UserInterior::InteriorId);
    case AppConst::Category::Character:
      while (count--) AddCharacter(*master.Rows<Characters>().ListByKey(referenceId));
      break;
    case AppConst::Category::Still:
      while (count--) AddStill(master, *master.Rows<Stills>().ListByKey(referenceId));
      break;
  }
}

void Player::AddCharacter(const CharacterT& row) {
  const int userId = User().UserId;
  const auto addSkill = [&](int skillId, int unlockRarity) -> int64_t {
    if (!skillId || row.InitialRarity < unlockRarity) return 0;
    Holdings->UserSkills.push_back(
        {.Id = ++LastId, .UserId = userId, .PersonId = row.PersonId, .BattleSkillId = skillId, .Level = 1});
    return LastId;
  };
  UserCharacter one{.UserId = userId, .CharacterId = row.Id, .Rarity = row.InitialRarity, .Level = 1};
  one.UniqueUserSkillId = addSkill(row.BattleSpSkillId, row.BattleSpSkillUnlockRarity);
  one.CommonUserSkillId1 = addSkill(row.BattleSkillId1, row.BattleSkillUnlockRarity1);
  one.CommonUserSkillId2 = addSkill(row.BattleSkillId2, row.BattleSkillUnlockRarity2);
  one.CreatedAt = one.StateChangedAt = Engine::DateTime::Now();
  one.Id = ++LastId;
  Holdings->UserCharacters.push_back(one);

  auto& persons = Holdings->UserPersons;
  if (std::ranges::find(persons, row.PersonId, &UserPerson::PersonId) == persons.end())
    persons.push_back({.Id = row.PersonId, .UserId = userId, .PersonId = row.PersonId, .FriendlyLevel = 1});
}

// With the first two effects that fit it, at their lowest values.
void Player::AddStill(const Master& master, const StillT& row) {
  const int userId = User().UserId;
  UserStill one{.UserId = userId, .StillId = row.Id, .Level = 1};
  const auto draw = [&](int& effectId, int& value) {
    for (auto& effect : master.Rows<StillEffectGroups>()) {
      if (effect.EffectType != row.EffectType || effect.StillEffectId <= one.StillEffectId1) continue;
      effectId = effect.StillEffectId;
      for (auto& first : master.Rows<StillEffectInitialValues>())
        if (first.StillEffectId == effectId && first.Rarity == row.Rarity) value = first.MinValue;
      return;
    }
  };
  draw(one.StillEffectId1, one.StillEffectValue1);
  draw(one.StillEffectId2, one.StillEffectValue2);

  auto& gallery = Holdings->UserStillGalleries;
  if (std::ranges::find(gallery, row.Id, &UserStillGallery::StillId) == gallery.end())
    gallery.push_back({.Id = ++LastId, .UserId = userId, .StillId = row.Id, .WallpaperPosition = gallery.empty()});
  one.Id = ++LastId;
  Holdings->UserStills.push_back(one);
}
