/*
 * Answers the story quest requests: listing, starting, saving, skipping and continuing.
 * FindEpisode() checks that the player may use an episode, FindBattle() gathers its master data,
 * and the shared battle functions work on the result. A battle takes two requests, a start and a
 * save that names the transaction, while a scenario is saved in one. After a first clear,
 * Release() opens what follows and reports it in the same response.
 */
#include "battle.h"
#include "common/constants/items.h"
#include "common/constants/reasons.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/quests.h"
#include "net/endpoints/quest.h"

using namespace MasterData;
using namespace Battles;
using Orsik::MasterDataManager::Get;

// ListByKey() is dereferenced unchecked, so the id has to exist. The handlers ensure this by
// calling FindEpisode() first.
static Battle FindBattle(int episodeId) {
  return {Type::QuestStory, *Get<QuestEpisodes>().ListByKey(episodeId), Get<QuestDropItems>(), &QuestDropItemT::QuestEpisodeId,
          Get<QuestMissionRewards>(), &QuestMissionRewardT::QuestEpisodeId};
}

// Tells three failures apart: an id missing from the master data, an episode of the other type,
// and one that the player has no record of because it is still locked. The reference points into
// the player's own records, so changes to it stay.
static UserQuestEpisode& FindEpisode(Player& player, int episodeId, int type) {
  const auto row = Get<QuestEpisodes>().ListByKey(episodeId);
  Require(bool(row), AppResultCode::UserQuestEpisodeNotFound);
  Require(row->Type == type, AppResultCode::QuestInvalidState);
  auto& episodes = player.Holdings->UserQuestEpisodes;
  const auto found = std::ranges::find(episodes, episodeId, &UserQuestEpisode::QuestEpisodeId);
  Require(found != episodes.end(), AppResultCode::QuestLockedEpisode);
  return *found;
}

// Unlocks what follows an episode after its first clear, and adds it to the response: season, chapter, and records of new episodes.
static void Release(Player& player, int clearedId, auto& reply) {
  const auto isOpened = [&](auto& row) { return row.UnlockQuestEpisodeId == clearedId; };
  const auto findOpened = [&](const auto& table, std::optional<int>& id) {
    const auto row = std::ranges::find_if(table, isOpened);
    if (row != table.end()) id = row->Id;
  };
  findOpened(Get<QuestSeasons>(), reply.ReleasedSeasonId);
  findOpened(Get<QuestChapters>(), reply.ReleasedChapterId);
  // Compiled only for replies that have this member. One clear may unlock episodes of several
  // difficulties; the first one of the cleared episode's difficulty is reported.
  if constexpr (requires { reply.ReleasedEpisodeId; }) {
    const int difficulty = Get<QuestEpisodes>().ListByKey(clearedId)->Difficulty;
    for (auto& row : Get<QuestEpisodes>())
      if (isOpened(row) && row.Difficulty == difficulty && !reply.ReleasedEpisodeId) reply.ReleasedEpisodeId = row.Id;
  }
  const auto& episodes = player.Holdings->UserQuestEpisodes;
  // OpenEpisodes() appends to this list, so the records from index `known` on are the new ones.
  const std::size_t known = episodes.size();
  player.OpenEpisodes();
  reply.UserQuestEpisodes.insert(reply.UserQuestEpisodes.end(), episodes.begin() + known, episodes.end());
}

void RegisterQuestHandlers(GameServer& server) {
  using namespace Server::Quest;
  server.On(QuestGetUserQuestsPost, [](Player& player) { return GetUserQuestsResponse{player.Holdings->UserQuestEpisodes}; });
  server.On(QuestStartQuestPost, [](Player& player, const auto& request) {
    auto& episode = FindEpisode(player, request.QuestEpisodeId, AppConst::EpisodeType::Battle);
    return Start<StartQuestResponse>(player, FindBattle(request.QuestEpisodeId), request.UserDeckId, episode);
  });
  server.On(QuestSaveQuestPost, [](Player& player, const auto& request) {
    // The episode id comes from the transaction, since the request only names the play.
    const int id = FindPlay(player, request.UserQuestTransactionId, Type::QuestStory).QuestId;
    auto& episode = FindEpisode(player, id, AppConst::EpisodeType::Battle);
    auto reply = Save<SaveQuestResponse>(player, FindBattle(id), *request.QuestBattleResult, episode);
    // Copied before Release(), which can add records to the list that `episode` refers into.
    reply.UserQuestEpisodes.push_back(episode);
    if (reply.IsFirstClear) Release(player, id, reply);
    return reply;
  });
  server.On(QuestSaveScenarioQuestPost, [](Player& player, const auto& request) {
    auto& episode = FindEpisode(player, request.QuestEpisodeId, AppConst::EpisodeType::Scenario);
    const Battle battle = FindBattle(request.QuestEpisodeId);
    const bool isFirst = Clear(player, battle, episode, {});
    SaveScenarioQuestResponse reply;
    reply.UserQuestEpisodes.push_back(episode);
    // Rewards and unlocks depend on the first clear. Reading the scenario again just returns the
    // episode's record.
    if (isFirst) {
      Earn(player, battle, {});
      Release(player, request.QuestEpisodeId, reply);
    }
    return reply;
  });
  server.On(QuestSkipQuestPost, [](Player& player, const auto& request) {
    const auto& episode = FindEpisode(player, request.QuestEpisodeId, AppConst::EpisodeType::Battle);
    Require(episode.State == State::Complete, AppResultCode::QuestSkipNotClearMission);
    return SkipQuestResponse{.DropItems = Skip(player, FindBattle(request.QuestEpisodeId), request.UserDeckId, request.SkipCount,
                                               request.ActionPoint, AppConst::ItemCategory::StoryQuestSkipTicket)};
  });
  server.On(QuestContinueQuestPost, [](Player& player, const auto& request) {  // for all quest types
    Play& play = FindPlay(player, request.UserQuestTransactionId, request.QuestType);
    player.PayCrystals(Velnor::Constants::GetInt("QUEST_CONTINUE_PRICE"), AppConst::HardCurrencyConsumedReasonIds::DoContinue);
    // Counted after the payment, so a refused payment doesn't count as a continue.
    ++play.ContinueCount;
    return RecoverActionPointResponse();
  });
}
