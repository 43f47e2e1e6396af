/*
 * Lists the advent quests and handles the requests to start, save and skip them. The content is
 * read once for each function that is returned or set of handlers that is registered, and captured
 * by copy, while the open schedules are worked out on every call. A player's progress is a list of
 * records that OpenQuests extends; a quest without a record counts as locked. Battles follow the
 * shared rules: the content supplies the Battle, FindProgress the record to update.
 */
#include "battle.h"
#include "common/constants/items.h"
#include "net/endpoints/quest.h"

// Advent quests. They are defined in content/live/advent.json instead of the master data, and repeat every 14 days.

using namespace Battles;

namespace {

struct Drop {
  int32_t Id{}, AdventQuestId{}, CategoryId{}, ReferenceId{}, ItemCount{}, Sequence{}, NormalDropItemWeight{}, RareDropItemWeight{};
  WIRE(Id, AdventQuestId, CategoryId, ReferenceId, ItemCount, Sequence, NormalDropItemWeight, RareDropItemWeight)
};

struct Content {
  List<AdventSchedule> AdventSchedules;
  List<AdventQuest> AdventQuests;
  List<Drop> Drops;
  List<AdventQuestMissionReward> AdventQuestMissionRewards;
  WIRE(AdventSchedules, AdventQuests, Drops, AdventQuestMissionRewards)

  const AdventQuest& FindQuest(int id) const {
    const auto quest = std::ranges::find(AdventQuests, id, &AdventQuest::Id);
    Require(quest != AdventQuests.end(), AppResultCode::UserAdventQuestNotFound);
    return *quest;
  }
  // Checks that the quest exists but not that its schedule is open, so a battle begun in time can
  // still be saved after the schedule has ended.
  Battle FindBattle(int id) const {
    return {Type::AdventQuestStory, FindQuest(id), Drops, &Drop::AdventQuestId, AdventQuestMissionRewards,
            &AdventQuestMissionReward::AdventQuestId};
  }

  // The :: is needed because this member hides the global function of the same name.
  List<AdventSchedule> FindOpen() const { return ::FindOpen(MoveDates(AdventSchedules)); }
  const AdventQuest& FindOpenQuest(int id) const {
    const auto open = FindOpen();
    const auto& quest = FindQuest(id);
    Require(std::ranges::find(open, quest.AdventScheduleId, &AdventSchedule::Id) != open.end(),
            AppResultCode::AdventScheduleExpired);
    return quest;
  }
};

// The reference points into the list that OpenQuests appends to, so finish with it before calling
// OpenQuests.
UserAdventQuest& FindProgress(Player& player, int questId) {
  const auto progress = std::ranges::find(player.AdventQuests, questId, &UserAdventQuest::AdventQuestId);
  Require(progress != player.AdventQuests.end(), AppResultCode::AdventQuestLocked);
  return *progress;
}

// Clearing a difficulty unlocks the next one.
void OpenQuests(Player& player, const Content& content) {
  // The quest id also serves as the id of the record. A new record is just Unlocked, not Cleared,
  // so one call can't open a whole chain of quests.
  OpenNext(content.AdventQuests, &AdventQuest::UnlockAdventQuestId, player.AdventQuests, &UserAdventQuest::AdventQuestId, [&](auto& quest) {
    return UserAdventQuest{.Id = quest.Id,
                           .UserId = player.User().UserId,
                           .AdventScheduleId = quest.AdventScheduleId,
                           .AdventQuestId = quest.Id,
                           .State = State::Unlocked};
  });
}

// Quests of other schedules count as passed, so a schedule without quests is all clear. A missing
// record means not cleared.
bool IsAllClear(const Player& player, const Content& content, int scheduleId) {
  return std::ranges::all_of(content.AdventQuests, [&](auto& quest) {
    const auto own = std::ranges::find(player.AdventQuests, quest.Id, &UserAdventQuest::AdventQuestId);
    return quest.AdventScheduleId != scheduleId || (own != player.AdventQuests.end() && own->State >= State::Cleared);
  });
}

}  // namespace

std::function<void(GetHomeInfoResponse&)> FindAdventQuests(const GameServer& server) {
  return [content = server.ReadLive<Content>("advent")](GetHomeInfoResponse& info) {
    info.AdventSchedules = content.FindOpen();
    info.AdventQuests = content.AdventQuests;
  };
}

std::function<void(Player&, GetItemPlaceResponse&)> FindAdventPlaces(const GameServer& server) {
  return [content = server.ReadLive<Content>("advent")](Player& player, GetItemPlaceResponse& reply) {
    OpenQuests(player, content);
    reply.AdventSchedules = content.FindOpen();
    reply.AdventQuests = content.AdventQuests;
    reply.UserAdventQuests = player.AdventQuests;
    auto drops = content.Drops;
    // Removes the drops of quests whose schedule is closed, so that no places are listed for them.
    // The reply's schedules must be filled in before this.
    std::erase_if(drops, [&](auto& drop) {
      return !std::ranges::count(reply.AdventSchedules, content.FindQuest(drop.AdventQuestId).AdventScheduleId, &AdventSchedule::Id);
    });
    AddPlaces(reply.ItemPlaces, AppConst::ItemPlaceCategories::AdventQuest, drops, &Drop::AdventQuestId);
  };
}

void RegisterAdventQuestHandlers(GameServer& server) {
  using namespace Server::Advent;
  const auto content = server.ReadLive<Content>("advent");
  server.On(AdventGetUserAdventQuestsPost, [content](Player& player) {
    OpenQuests(player, content);
    GetUserAdventQuestsResponse reply{.AdventSchedules = content.FindOpen(),
                                      .AdventQuests = content.AdventQuests,
                                      .AdventQuestMissionRewards = content.AdventQuestMissionRewards,
                                      .UserAdventQuests = player.AdventQuests,
                                      .UserVipEffects = player.Holdings->UserVipEffects};
    for (auto& drop : content.Drops)
      reply.AdventQuestDropItems.push_back(
          {drop.Id, drop.AdventQuestId, drop.CategoryId, drop.ReferenceId, drop.ItemCount, drop.Sequence});
    return reply;
  });
  server.On(AdventStartAdventQuestPost, [content](Player& player, const auto& request) {
    // OpenQuests isn't called here: the quest needs a record from an earlier listing or save, or
    // the request is refused before Start takes any stamina.
    const int id = content.FindOpenQuest(request.AdventQuestId).Id;
    return Start<StartAdventQuestResponse>(player, content.FindBattle(id), request.UserDeckId, FindProgress(player, id));
  });
  server.On(AdventSaveAdventQuestPost, [content](Player& player, const auto& request) {
    // The quest is taken from the running battle, not from the request, so the result can't be
    // booked on another quest.
    const int id = FindPlay(player, request.UserAdventQuestTransactionId, Type::AdventQuestStory).QuestId;
    auto reply = Save<SaveAdventQuestResponse>(player, content.FindBattle(id), *request.QuestBattleResult, FindProgress(player, id));
    // Has to follow Save, which marks the quest as cleared; its successor can then open and is
    // included in the reply.
    OpenQuests(player, content);
    reply.IsAllDifficultyClear = IsAllClear(player, content, content.FindQuest(id).AdventScheduleId);
    reply.UserAdventQuests = player.AdventQuests;
    return reply;
  });
  server.On(AdventSkipAdventQuestPost, [content](Player& player, const auto& request) {
    const int id = content.FindOpenQuest(request.AdventQuestId).Id;
    // Cleared isn't enough here: Clear sets Complete when all missions of the quest are done.
    Require(FindProgress(player, id).State == State::Complete, AppResultCode::QuestSkipNotClearMission);
    return SkipAdventQuestResponse{.DropItems = Skip(player, content.FindBattle(id), request.UserDeckId, request.SkipCount,
                                                     request.ActionPoint, AppConst::ItemCategory::AdventQuestSkipTicket)};
  });
}
