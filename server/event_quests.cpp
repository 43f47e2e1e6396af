/*
 * Runs the events: shows their schedules, keeps the player's progress, points and rank, and
 * handles their battles and scenarios. Content is read when the handlers are created, and each
 * handler keeps its own copy; only the dates are worked out anew on each request. Apart from
 * saving a battle, the requests first go through BeginEvent, so that they work on the progress of
 * the event now shown. Cleared and skipped battles pass through EarnPoints, which updates the
 * ranking and sends rewards. OpenEpisodes then has to follow a clear, or the next episodes stay
 * locked.
 */
#include "battle.h"
#include "common/constants/items.h"
#include "common/constants/player.h"
#include "common/constants/reasons.h"
#include "net/endpoints/event.h"
#include "net/endpoints/shop.h"

// Events. They are defined in content/live/event.json instead of the master data, and repeat every 14 days. Battles earn event points:
// certain totals are rewarded immediately, the player's rank when the event is over.

using namespace Battles;
using Engine::DateTime;

namespace {

constexpr int pointsForActionPoint = 10;

// A drop with its weights. The list of events sent to the client copies the other members and
// leaves the weights out.
struct Drop {
  int32_t Id{}, EventQuestEpisodeId{}, CategoryId{}, ReferenceId{}, ItemCount{}, Sequence{}, NormalDropItemWeight{}, RareDropItemWeight{};
  WIRE(Id, EventQuestEpisodeId, CategoryId, ReferenceId, ItemCount, Sequence, NormalDropItemWeight, RareDropItemWeight)
};

// The schedules in here keep the dates from the file. Code that compares dates must use FindShown,
// which returns copies with the dates moved to the current repetition.
struct Content {
  List<EventQuestSchedule> EventQuestSchedules;
  List<EventQuestEpisode> EventQuestEpisodes;
  List<Drop> Drops;
  List<EventQuestMissionReward> EventQuestMissionRewards;
  List<EventQuestReward> EventQuestRewards;
  List<EventRankingReward> EventRankingRewards;
  List<EventRankingObject> Rivals;  // NPCs in the ranking
  WIRE(EventQuestSchedules, EventQuestEpisodes, Drops, EventQuestMissionRewards, EventQuestRewards, EventRankingRewards, Rivals)

  List<EventQuestSchedule> FindShown() const {
    auto shown = MoveDates(EventQuestSchedules);
    std::erase_if(shown, [](auto& schedule) { return !IsOpen(schedule.DisplayStartAt, schedule.DisplayEndAt); });
    // The gacha has dates of its own, which have to move as well. MoveDates works on lists, hence
    // the list of one element.
    for (auto& schedule : shown)
      if (schedule.Gacha) schedule.Gacha = MoveDates(List<Server::Models::Gacha>{*schedule.Gacha}).front();
    return shown;
  }
  // An episode can be shown but no longer playable: if the display runs until Friday and EndAt is
  // Wednesday, a request on Thursday gets EventQuestExpired. The result refers to this Content and
  // lives as long as it does.
  const EventQuestEpisode& FindOpenEpisode(int id) const {
    const auto episode = std::ranges::find(EventQuestEpisodes, id, &EventQuestEpisode::Id);
    Require(episode != EventQuestEpisodes.end(), AppResultCode::UserEventQuestEpisodeNotFound);
    const auto shown = FindShown();
    const auto schedule = std::ranges::find(shown, episode->EventQuestScheduleId, &EventQuestSchedule::Id);
    Require(schedule != shown.end() && DateTime::Now() < schedule->EndAt, AppResultCode::EventQuestExpired);
    return *episode;
  }
  // The id must belong to an episode in this content, as the search result is used unchecked.
  // Handlers take it from FindOpenEpisode or from a play that was started earlier.
  Battle FindBattle(int id) const {
    return {Type::EventQuestStory, *std::ranges::find(EventQuestEpisodes, id, &EventQuestEpisode::Id), Drops, &Drop::EventQuestEpisodeId,
            EventQuestMissionRewards, &EventQuestMissionReward::EventQuestEpisodeId};
  }
  // Only rivals with strictly more points count, so a tie gives the better rank. Against rivals
  // with 500, 300 and 300 points, 300 points are rank 2 and 0 points rank 4.
  int FindRank(int points) const {
    return 1 + static_cast<int>(std::ranges::count_if(Rivals, [=](auto& rival) { return rival.TotalPoint > points; }));
  }
};

// Reads the events, each with its gacha.
Content ReadContent(const GameServer& server) {
  auto content = server.ReadLive<Content>("event");
  const auto gachas = server.ReadLive<GetGachasResponse>("gacha").Gachas;
  for (auto& schedule : content.EventQuestSchedules)
    if (const auto gacha = std::ranges::find(gachas, schedule.GachaId, &Server::Models::Gacha::Id); gacha != gachas.end())
      schedule.Gacha = *gacha;
  return content;
}

// Locked episodes have no record, so a missing one means that the episode isn't open yet. The
// reference points into a vector that OpenEpisodes can extend; don't use it after that call.
UserEventQuestEpisode& FindProgress(Player& player, int episodeId) {
  const auto progress = std::ranges::find(player.EventQuests, episodeId, &UserEventQuestEpisode::EventQuestEpisodeId);
  Require(progress != player.EventQuests.end(), AppResultCode::EventQuestLockedEpisode);
  return *progress;
}

// The record is created when the first points are earned. A player who never earned any has none,
// and so gets no ranking reward when the event is over.
UserEventRankingObject& FindRanking(Player& player, int scheduleId) {
  auto& rankings = player.EventRankings;
  const auto known = std::ranges::find(rankings, scheduleId, &UserEventRankingObject::EventQuestScheduleId);
  if (known != rankings.end()) return *known;
  return rankings.emplace_back(UserEventRankingObject{.UserId = player.User().UserId, .EventQuestScheduleId = scheduleId});
}

// BeginEvent calls this on each request, not only for a new event. A new record takes the
// episode's id as its own.
void OpenEpisodes(Player& player, const Content& content) {
  OpenNext(content.EventQuestEpisodes, &EventQuestEpisode::UnlockEventQuestEpisodeId, player.EventQuests,
           &UserEventQuestEpisode::EventQuestEpisodeId, [&](auto& episode) {
             return UserEventQuestEpisode{.Id = episode.Id,
                                          .UserId = player.User().UserId,
                                          .EventQuestScheduleId = episode.EventQuestScheduleId,
                                          .EventQuestEpisodeId = episode.Id,
                                          .State = State::Unlocked};
           });
}

// If a new event has started since the last call, sends the rewards for the player's rank in the previous one and resets his progress.
void BeginEvent(Player& player, const Content& content) {
  const auto shown = content.FindShown();
  // An event is recognized by its moved start date, so the same event counts as new when it
  // repeats 14 days later. While nothing is shown, the old progress is kept and the ranking
  // rewards wait for the next event.
  if (shown.empty() || player.EventsAt == shown[0].StartAt) return OpenEpisodes(player, content);
  // Has to run before the rankings are cleared below, as they hold the totals that decide the
  // rewards.
  for (auto& ranking : player.EventRankings) {
    const int rank = content.FindRank(ranking.TotalPoint);
    for (auto& reward : content.EventRankingRewards)
      if (reward.EventQuestScheduleId == ranking.EventQuestScheduleId && reward.UpperLimitRank <= rank &&
          (reward.LowerLimitRank < 1 || rank <= reward.LowerLimitRank))
        player.Send(reward.CategoryId, reward.ReferenceId, reward.ItemCount, AppConst::ReasonIds::ReasonIdEventRankingReward, rank);
  }
  player.EventQuests = std::vector<UserEventQuestEpisode>();
  // This also drops the event points that were not spent.
  player.EventRankings = std::vector<UserEventRankingObject>();
  player.EventRewards = std::vector<UserEventRewardHistory>();
  // Without this date, each following request would reset the progress again.
  player.EventsAt = shown[0].StartAt;
  player.ForgetEventMissions();
  // The list of episodes is empty now, and FindProgress would refuse them all until the first ones
  // are opened.
  OpenEpisodes(player, content);
}

// Adds event points, and sends the rewards for the totals that they reach.
void EarnPoints(Player& player, const Content& content, const Battle& battle, int times, auto& reply) {
  auto& ranking = FindRanking(player, FindProgress(player, battle.id).EventQuestScheduleId);
  // Three skips of a battle that costs 12 action points earn 3 * 12 * 10 = 360 points.
  reply.GetEventPoint = times * battle.actionPoint * pointsForActionPoint;
  ranking.Point += reply.GetEventPoint;  // can be spent in the event's shop
  // Rank and rewards depend on TotalPoint alone, so spending Point doesn't lower them.
  ranking.TotalPoint += reply.GetEventPoint;
  ranking.Rank = content.FindRank(ranking.TotalPoint);
  // One battle can reach several rewards: going from 90 to 240 points sends those for 100 and 200.
  // The history is what keeps them from being sent again, since their totals stay reached. The
  // reply lists only the new ones.
  for (auto& reward : content.EventQuestRewards) {
    const bool isKnown = std::ranges::count(player.EventRewards, reward.Id, &UserEventRewardHistory::EventQuestRewardId);
    if (isKnown || reward.EventQuestScheduleId != ranking.EventQuestScheduleId || reward.TotalPoint > ranking.TotalPoint) continue;
    player.Send(reward.CategoryId, reward.ReferenceId, reward.ItemCount, AppConst::ReasonIds::ReasonIdEventPointReward, reward.TotalPoint);
    player.EventRewards.push_back({++player.LastId, player.User().UserId, reward.EventQuestScheduleId, reward.Id});
    reply.UserEventRewardHistories.push_back(player.EventRewards.back());
  }
  reply.UserEventRankingObject = ranking;
}

}  // namespace

// The returned function owns its content, so it doesn't need the server after this call.
std::function<void(Player&, GetHomeInfoResponse&)> FindEvents(const GameServer& server) {
  return [content = ReadContent(server)](Player& player, GetHomeInfoResponse& info) {
    BeginEvent(player, content);
    info.EventQuestSchedules = content.FindShown();
    info.EventQuestEpisodes = content.EventQuestEpisodes;
  };
}

std::function<void(Player&, GetItemPlaceResponse&)> FindEventPlaces(const GameServer& server) {
  return [content = ReadContent(server)](Player& player, GetItemPlaceResponse& reply) {
    BeginEvent(player, content);
    reply.EventQuestSchedules = content.FindShown();
    reply.EventQuestEpisodes = content.EventQuestEpisodes;
    reply.UserEventQuestEpisodes = player.EventQuests;
    // The drops are in the content whether or not an event is running, so without this check their
    // places would be listed between events too.
    if (!reply.EventQuestSchedules.empty())
      AddPlaces(reply.ItemPlaces, AppConst::ItemPlaceCategories::EventQuest, content.Drops, &Drop::EventQuestEpisodeId);
  };
}

void RegisterEventQuestHandlers(GameServer& server) {
  using namespace Server::Event;
  const auto content = ReadContent(server);
  server.On(EventGetUserEventsPost, [content, addAdvents = FindAdventQuests(server)](Player& player) {
    BeginEvent(player, content);
    // The advent function fills a home reply, so a temporary one is passed and only its
    // AdventSchedules are used.
    GetHomeInfoResponse advents;
    addAdvents(advents);
    GetUserEventsResponse reply{.EventQuestSchedules = content.FindShown(),
                                .EventQuestEpisodes = content.EventQuestEpisodes,
                                .EventQuestMissionRewards = content.EventQuestMissionRewards,
                                .EventQuestRewards = content.EventQuestRewards,
                                .EventRankingRewards = content.EventRankingRewards,
                                .AdventSchedules = advents.AdventSchedules,
                                .UserEventQuestEpisodes = player.EventQuests,
                                .UserEventRewardHistories = player.EventRewards,
                                .UserEventRankingObjects = player.EventRankings,
                                .UserVipEffects = player.Holdings->UserVipEffects};
    // The values are given by position, so their order must match the members of the reply's drop
    // type.
    for (auto& drop : content.Drops)
      reply.EventQuestDropItems.push_back(
          {drop.Id, drop.EventQuestEpisodeId, drop.CategoryId, drop.ReferenceId, drop.ItemCount, drop.Sequence});
    return reply;
  });
  server.On(EventGetEventRankingsPost, [content](Player& player, const auto& request) {
    BeginEvent(player, content);
    // Starts from a copy of the rivals, and adds the player's row only if he has earned points.
    GetEventRankingsResponse reply{.EventRankingObjects = content.Rivals};
    auto& rows = reply.EventRankingObjects;
    const auto own = std::ranges::find(player.EventRankings, request.EventQuestScheduleId, &UserEventRankingObject::EventQuestScheduleId);
    if (own != player.EventRankings.end()) {
      const User& user = player.User();
      rows.push_back({.UserId = user.UserId,
                      .Nickname = user.Nickname,
                      .UserLevel = user.Level,
                      .ProfileIconCategoryId = AppConst::ProfileIconCategories::Character,
                      .ProfileIconReferenceId = user.UserProfileIconId,
                      .BattlePower = FindBattlePower(player),
                      .TotalPoint = own->TotalPoint});
      reply.UserEventRankingObject = *own;
    }
    std::ranges::sort(rows, std::greater(), &EventRankingObject::TotalPoint);
    // Ranks are counted like in FindRank, so ties share a rank: 500, 300, 300 and 100 points give
    // 1, 2, 2 and 4. The player's own row doesn't change his rank, as it has no more points than
    // itself.
    for (auto& row : rows)
      row.Rank = 1 + static_cast<int>(std::ranges::count_if(rows, [&](auto& other) { return other.TotalPoint > row.TotalPoint; }));
    if (own == player.EventRankings.end()) return reply;
    constexpr int around = 3;
    // For rank 10 this takes ranks 7 to 13. Ties can make it more than seven rows.
    for (auto& row : rows)
      if (std::abs(row.Rank - own->Rank) <= around) reply.EventMyRankingObjects.push_back(row);
    return reply;
  });
  server.On(EventStartEventQuestPost, [content](Player& player, const auto& request) {
    BeginEvent(player, content);
    const auto& episode = content.FindOpenEpisode(request.EventQuestEpisodeId);
    // Battles and scenarios each have their own request. Without the check here and in the
    // scenario handler, a battle could be completed as a scenario, without being fought.
    Require(episode.Type == AppConst::EpisodeType::Battle, AppResultCode::EventQuestInvalidState);
    return Start<StartEventQuestResponse>(player, content.FindBattle(episode.Id), request.UserDeckId, FindProgress(player, episode.Id));
  });
  server.On(EventSaveEventQuestPost, [content](Player& player, const auto& request) {
    // BeginEvent isn't called here, so a battle that ends after a new event has started can still
    // count for the old one, as long as no other request has reset the progress.
    const int id = FindPlay(player, request.UserEventQuestTransactionId, Type::EventQuestStory).QuestId;
    const Battle battle = content.FindBattle(id);
    auto reply = Save<SaveEventQuestResponse>(player, battle, *request.QuestBattleResult, FindProgress(player, id));
    // A lost battle is saved too, but earns no points.
    if (request.QuestBattleResult->StageClearState) EarnPoints(player, content, battle, 1, reply);
    // Comes after Save, which can complete the episode that others wait for, and before the list
    // is copied to the reply, so that the client sees the newly opened ones.
    OpenEpisodes(player, content);
    reply.UserEventQuestEpisodes = player.EventQuests;
    return reply;
  });
  server.On(EventSaveEventScenarioQuestPost, [content](Player& player, const auto& request) {
    BeginEvent(player, content);
    const auto& episode = content.FindOpenEpisode(request.EventQuestEpisodeId);
    Require(episode.Type == AppConst::EpisodeType::Scenario, AppResultCode::EventQuestInvalidState);
    // Scenarios don't go through EarnPoints, so they give no event points.
    Clear(player, content.FindBattle(episode.Id), FindProgress(player, episode.Id), {});
    OpenEpisodes(player, content);
    return SaveEventScenarioQuestResponse{.UserEventQuestEpisodes = player.EventQuests};
  });
  server.On(EventSkipEventQuestPost, [content](Player& player, const auto& request) {
    BeginEvent(player, content);
    const int id = content.FindOpenEpisode(request.EventQuestEpisodeId).Id;
    // Only completed episodes can be skipped, so a skip has no further episodes to open
    // afterwards.
    Require(FindProgress(player, id).State == State::Complete, AppResultCode::QuestSkipNotClearMission);
    const Battle battle = content.FindBattle(id);
    SkipEventQuestResponse reply{.UserEventQuestEpisodes = player.EventQuests,
                                 .DropItems = Skip(player, battle, request.UserDeckId, request.SkipCount, request.ActionPoint,
                                                   AppConst::ItemCategory::EventQuestSkipTicket)};
    // Skipped battles earn the same points as fought ones, added in one step, so rewards are
    // checked once against the final total.
    EarnPoints(player, content, battle, request.SkipCount, reply);
    return reply;
  });
}
