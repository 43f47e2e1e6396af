/*
 * Plays story, daily, advent and event quests against the game server. A battle takes two
 * requests: starting it checks the conditions and returns a transaction id, and saving the result
 * under that id pays the rewards and ends the battle. Scenes without a battle are read in a single
 * request. The results lost, won and perfect decide how far an episode gets. The tests for daily,
 * advent and event quests also replace the global clock, because their schedules depend on the
 * date.
 */
#include "server/game_server_test.h"

#include "common/constants/quests.h"
#include "net/endpoints/account.h"
#include "net/endpoints/event.h"
#include "net/endpoints/quest.h"

namespace {

// A new player, logged in.
class QuestsTest : public GameServerTest {
 protected:
  QuestsTest() : player(SignUp("ルカ")) { Enter(player); }

  // Returns the whole reply, so that a test can check a refusal as well as read the transaction
  // id.
  static auto Start(int episode, int deck = 1) {
    return Await(Quest::QuestStartQuestPost({.QuestEpisodeId = episode, .UserDeckId = deck}));
  }
  static auto Save(int64_t play, QuestBattleResult result) {
    return Await(Quest::QuestSaveQuestPost({.UserQuestTransactionId = play, .QuestBattleResult = result}));
  }
  // For battles that are expected to succeed; refusals are tested with Start and Save. EXPECT is
  // used because ASSERT works only in functions that return void.
  static SaveQuestResponse Play(int episode, QuestBattleResult result) {
    const auto started = Start(episode);
    EXPECT_EQ(started.ResultCode, 0) << episode;
    const auto saved = Save(started.Data->UserQuestTransactionId, result);
    EXPECT_EQ(saved.ResultCode, 0) << episode;
    return *saved.Data;
  }
  static auto Read(int episode) { return Await(Quest::QuestSaveScenarioQuestPost({.QuestEpisodeId = episode})); }
  // An episode without a record gives 0, so a missing episode simply fails the comparison with the
  // expected state.
  static int StateOf(const LoginResponse& owned, int episode) {
    const auto found = std::ranges::find(owned.UserQuestEpisodes, episode, &UserQuestEpisode::QuestEpisodeId);
    return found == owned.UserQuestEpisodes.end() ? 0 : found->State;
  }

  const SignUpResponse player;
  // All fields keep their defaults, so the stage doesn't count as cleared.
  const QuestBattleResult lost{};
  // A bare win with one survivor: it clears an episode but doesn't complete it.
  const QuestBattleResult won{.StageClearState = 1, .StageClearTime = 10, .CharacterRestHps = std::vector{100, 0, 0, 0}};
  // High enough in every field to fulfil all missions of an episode. The time of 110 is still
  // accepted, whereas 1000 is refused as impossible in a test below.
  const QuestBattleResult perfect{.StageClearState = 1, .StageClearTime = 110, .CharacterRestHps = std::vector{900, 900, 900, 900},
                                  .UniqueSkillCount = 9, .SkillCount = 99, .SkillKillCount = 99};
};

TEST_F(QuestsTest, LeadThroughTheFirstChapter) {
  EXPECT_EQ(Start(1102).ResultCode, AppResultCode::QuestLockedEpisode);
  const auto read = Read(1101);
  ASSERT_EQ(read.ResultCode, 0);
  EXPECT_EQ(read.Data->UserQuestEpisodes.size(), 2) << "the scene that was read, and the next episode";
  const int gold = read.Data->User->Gold;
  EXPECT_EQ(Read(1101).Data->User->Gold, gold) << "rewarded only once";

  const int stamina = read.Data->User->ActionPoint;
  // A lost battle still costs its 6 stamina, but pays no gold and unlocks nothing.
  const auto defeat = Play(1102, lost);
  EXPECT_EQ(defeat.User->ActionPoint, stamina - 6);
  EXPECT_EQ(defeat.User->Gold, gold);
  EXPECT_EQ(defeat.UserQuestEpisodes[0].State, AppConst::EpisodeState::NotCleared);
  EXPECT_FALSE(defeat.ReleasedEpisodeId);

  const auto victory = Play(1102, won);
  EXPECT_EQ(victory.IsFirstClear, 1);
  EXPECT_EQ(victory.ReleasedEpisodeId, 1103);
  EXPECT_GT(victory.User->Gold, gold);
  EXPECT_EQ(victory.UserCharacters.size(), 4) << "all members gain experience";
  EXPECT_EQ(victory.UserQuestEpisodes[0].State, AppConst::EpisodeState::Cleared);
  EXPECT_EQ(victory.User->Level, 2);
  // The refill hides the cost of this battle, so the stamina can't be compared with the earlier
  // value here.
  EXPECT_EQ(victory.User->ActionPoint, victory.User->MaxActionPoint) << "a level-up refills the stamina";

  const auto stars = Play(1102, perfect);
  EXPECT_EQ(stars.IsFirstClear, 0);
  EXPECT_EQ(stars.UserQuestEpisodes[0].State, AppConst::EpisodeState::Complete);
  // A lower rank id is a better rank.
  EXPECT_LT(stars.QuestClearRankId, victory.QuestClearRankId);
  // Noted after the first perfect battle, which has already paid for the missions. The second one
  // must add no crystals.
  const int crystals = stars.User->FreeCrystal;
  EXPECT_EQ(Play(1102, perfect).User->FreeCrystal, crystals) << "missions are rewarded once";

  // Each win unlocks the next episode, so the order matters. The one after 1105 is a scene and has
  // to be read instead of fought; that releases chapter 2.
  Play(1103, won);
  Play(1104, won);
  constexpr int morning = 1011101;
  EXPECT_EQ(Play(1105, won).ReleasedEpisodeId, morning);
  EXPECT_EQ(Read(morning).Data->ReleasedChapterId, 2);

  Start(2102);
  // The comma makes the restart happen before the account is read. The states below are therefore
  // those that survived it.
  const auto owned = (Restart(), Owned(player));
  EXPECT_EQ(StateOf(owned, 1105), AppConst::EpisodeState::Cleared);
  EXPECT_EQ(StateOf(owned, 2101), AppConst::EpisodeState::Unlocked);
  EXPECT_EQ(StateOf(owned, 1202), AppConst::EpisodeState::Unlocked) << "the next difficulty is unlocked";
}

TEST_F(QuestsTest, PayAndRewardOnce) {
  Read(1101);
  const int stamina = Owned(player).User->ActionPoint;
  // The first start takes the stamina, but its reply is lost. Starting again must give the battle
  // that is already paid for.
  Switch("lost_replies/1");
  Start(1102);
  const auto again = Start(1102);
  Restart();  // even if server and client were restarted in between
  EXPECT_EQ(Owned(player).User->ActionPoint, stamina - 6);
  // As long as the battle is open, another start returns the same transaction and takes no
  // stamina, even after the restart.
  EXPECT_EQ(Start(1102).Data->UserQuestTransactionId, again.Data->UserQuestTransactionId);
  EXPECT_EQ(Owned(player).User->ActionPoint, stamina - 6);

  const int64_t play = again.Data->UserQuestTransactionId;
  // The same for the result: the repeated save gets the answer to the first one and pays nothing
  // more. Once that answer has arrived, a further save finds no open battle.
  Switch("lost_replies/1");
  Save(play, won);
  const auto first = Save(play, won);
  EXPECT_EQ(Owned(player).User->Gold, first.Data->User->Gold);
  EXPECT_EQ(Save(play, won).ResultCode, AppResultCode::UserTransactionNotFound);
}

TEST_F(QuestsTest, RejectInvalidRequests) {
  Read(1101);
  EXPECT_EQ(Start(1102, 77).ResultCode, AppResultCode::UserDeckNotFound);
  EXPECT_EQ(Start(77).ResultCode, AppResultCode::UserQuestEpisodeNotFound);
  // Episode 1101 is a scene and can't be fought, and 1102 is a battle and can't be read.
  EXPECT_EQ(Start(1101).ResultCode, AppResultCode::QuestInvalidState);
  EXPECT_EQ(Read(1102).ResultCode, AppResultCode::QuestInvalidState);
  // The battle costs 6 stamina: 5 is just too little, and exactly 6 is enough.
  Switch("stamina/5");
  EXPECT_EQ(Start(1102).ResultCode, AppResultCode::UserActionPointShorten);
  Switch("stamina/6");
  const int64_t play = Start(1102).Data->UserQuestTransactionId;
  // Differs from a valid win only in the time, so nothing else can be the reason for the refusal.
  auto impossible = won;
  impossible.StageClearTime = 1000;
  EXPECT_EQ(Save(play, impossible).ResultCode, AppResultCode::InvalidQuestBattleResult);
  EXPECT_EQ(Save(play + 1, won).ResultCode, AppResultCode::UserTransactionNotFound);
  EXPECT_EQ(Save(play, won).ResultCode, 0) << "a refused result doesn't end the battle";
}

TEST_F(QuestsTest, ContinueForCrystalsAndSkipForTickets) {
  Read(1101);
  const int64_t play = Start(1102).Data->UserQuestTransactionId;
  // Continues the battle started above. The type must match the kind of quest that the transaction
  // belongs to.
  const auto go = [&](int type) {
    return Await(Quest::QuestContinueQuestPost({.QuestType = type, .UserQuestTransactionId = play}));
  };
  EXPECT_EQ(go(AppConst::QuestType::DailyQuestStory).ResultCode, AppResultCode::InvalidUserTransaction);
  const int crystals = Owned(player).User->FreeCrystal;
  EXPECT_EQ(go(AppConst::QuestType::QuestStory).Data->User->FreeCrystal, crystals - 10);

  // The action points are the cost the client has calculated, which the server compares with its
  // own: 6 for each skipped battle.
  const auto skip = [](int count, int actionPoint) {
    return Await(Quest::QuestSkipQuestPost({.QuestEpisodeId = 1102, .UserDeckId = 1, .SkipCount = count, .ActionPoint = actionPoint}));
  };
  Save(play, won);
  // One plain win isn't enough for skipping; the missions of the episode must be fulfilled first,
  // which the perfect battle below does.
  EXPECT_EQ(skip(1, 6).ResultCode, AppResultCode::QuestSkipNotClearMission);
  const auto before = Play(1102, perfect);
  // Three skips cost 3 * 6 = 18, so 17 is refused. Six skips with the correct 36 pass this check
  // and fail for lack of tickets.
  EXPECT_EQ(skip(3, 17).ResultCode, AppResultCode::QuestSkipActionPointError);
  EXPECT_EQ(skip(6, 36).ResultCode, AppResultCode::UserItemCountShorten) << "the player has only five tickets";
  const auto skipped = skip(3, 18);
  ASSERT_EQ(skipped.ResultCode, 0);
  EXPECT_EQ(skipped.Data->DropItems.size(), 3);
  EXPECT_EQ(skipped.Data->User->Gold, before.User->Gold + 3 * 460);
  const auto& items = skipped.Data->UserItems;
  // Two of the five tickets are left, so only the successful skip has used any.
  EXPECT_EQ(std::ranges::find(items, 1301001, &UserItem::ItemId)->ItemCount, 2);
}

TEST_F(QuestsTest, DailyQuestsLimitTheirAttempts) {
  using namespace Server::DailyQuest;
  // The clock is global, so the test puts the old one back at its end. Otherwise later tests would
  // run on this date.
  const auto clock = Engine::utcClock;
  // Three o'clock UTC is noon in a time zone nine hours ahead.
  Engine::utcClock = [] { return Engine::DateTime(2026, 4, 6, 3, 0, 0); };  // Monday noon
  constexpr int everyDay = 8, monday = 1, tuesday = 2;
  const auto list = [] { return *Await(DailyQuestGetUserDailyQuestsPost()).Data; };
  // The quest id is made from the schedule: schedule 1 gives quest 101, schedule 8 gives 801.
  const auto start = [](int schedule) {
    return Await(DailyQuestStartDailyQuestPost({.DailyQuestId = schedule * 100 + 1, .UserDeckId = 1}));
  };
  const auto save = [&](int64_t id, const QuestBattleResult& result) {
    return Await(DailyQuestSaveDailyQuestPost({.UserDailyQuestTransactionId = id, .QuestBattleResult = result}));
  };
  // Gives the code of the first step that fails, or 0 if both the start and the save succeed.
  const auto play = [&](int schedule, const QuestBattleResult& result) {
    const auto started = start(schedule);
    return started.ResultCode ? started.ResultCode : save(started.Data->UserDailyQuestTransactionId, result).ResultCode;
  };
  const auto buy = [](int schedule, int price) {
    return Await(DailyQuestPurchaseRetryCountPost({.DailyQuestScheduleId = schedule, .Price = price})).ResultCode;
  };

  EXPECT_EQ(start(monday).ResultCode, AppResultCode::DailyQuestReset) << "today's list hasn't been requested yet";
  EXPECT_EQ(list().UserDailyQuestSchedules.size(), 9);
  // Two plays are included for the day. The win and the perfect battle use them up while the
  // defeat between them is free, so the fourth attempt is locked.
  EXPECT_EQ(play(monday, won), 0);
  EXPECT_EQ(play(monday, lost), 0) << "a defeat doesn't use up a play";
  EXPECT_EQ(play(monday, perfect), 0);
  EXPECT_EQ(play(monday, won), AppResultCode::DailyQuestScheduleLocked);
  // The first extra play costs 20 here, so an offer of 10 is refused.
  EXPECT_EQ(buy(monday, 10), AppResultCode::DailyQuestUseCrystal);
  EXPECT_EQ(buy(monday, 20), 0);
  EXPECT_EQ(buy(monday, 30), AppResultCode::DailyQuestPurchaseRetryCountError) << "the play bought before isn't used yet";
  EXPECT_EQ(play(monday, won), 0);
  // Tuesday's quests are closed on Monday, but each purchase opens them for one play. The first
  // costs 30 and the second 50; a third isn't sold.
  EXPECT_EQ(play(tuesday, won), AppResultCode::DailyQuestScheduleLocked);
  EXPECT_EQ(buy(tuesday, 30), 0);
  EXPECT_EQ(play(tuesday, won), 0);
  EXPECT_EQ(buy(tuesday, 50), 0);
  EXPECT_EQ(play(tuesday, won), 0);
  EXPECT_EQ(buy(tuesday, 50), AppResultCode::DailyQuestUnlockCountOverflow);

  // Started before midnight and saved only after the change of day, to see which day the play
  // counts for.
  const auto night = start(everyDay);
  Switch("clock/86400");
  // As at the start of the test, a new day begins only when its list has been requested.
  EXPECT_EQ(buy(monday, 30), AppResultCode::DailyQuestReset);
  const auto today = list();
  // The new day resets the number of plays but keeps the state reached by yesterday's perfect
  // battle.
  EXPECT_EQ(std::ranges::find(today.UserDailyQuests, 101, &UserDailyQuest::DailyQuestId)->State, AppConst::EpisodeState::Complete);
  EXPECT_EQ(std::ranges::find(today.UserDailyQuests, 101, &UserDailyQuest::DailyQuestId)->PlayCount, 0);
  const auto saved = save(night.Data->UserDailyQuestTransactionId, won);
  EXPECT_EQ(saved.Data->UserDailyQuest->PlayCount, 0) << "counts for the day on which it started";
  EXPECT_EQ(play(tuesday, won), 0) << "today's";
  Engine::utcClock = clock;
}

TEST_F(QuestsTest, AdventsRunEveryOtherWeek) {
  using namespace Server::Advent;
  const auto clock = Engine::utcClock;
  Engine::utcClock = [] { return Engine::DateTime(2026, 4, 14, 3, 0, 0); };
  // Returns the result code and whether all difficulties are now cleared. A refused start gives 0
  // for the latter.
  const auto play = [&](int quest) {
    const auto started = Await(AdventStartAdventQuestPost({.AdventQuestId = quest, .UserDeckId = 1}));
    if (started.ResultCode) return std::pair(started.ResultCode, 0);
    const int64_t id = started.Data->UserAdventQuestTransactionId;
    const auto saved = Await(AdventSaveAdventQuestPost({.UserAdventQuestTransactionId = id, .QuestBattleResult = perfect}));
    return std::pair(saved.ResultCode, saved.Data->IsAllDifficultyClear);
  };
  EXPECT_EQ(Await(AdventGetUserAdventQuestsPost()).Data->AdventSchedules.size(), 1);
  // Each difficulty opens when the one before it is cleared, and only the third sets the flag for
  // all.
  EXPECT_EQ(play(2).first, AppResultCode::AdventQuestLocked);
  EXPECT_EQ(play(1), std::pair(0, 0));
  EXPECT_EQ(play(2), std::pair(0, 0));
  EXPECT_EQ(play(3), std::pair(0, 1));
  // 604800 seconds are seven days. In the week without an advent the list is empty, and even the
  // quest already won can't be started.
  Switch("clock/604800");
  EXPECT_TRUE(Await(AdventGetUserAdventQuestsPost()).Data->AdventSchedules.empty());
  EXPECT_EQ(play(1).first, AppResultCode::AdventScheduleExpired);
  Engine::utcClock = clock;
}

TEST_F(QuestsTest, EventQuestsGrantPointsAndRanks) {
  using namespace Server::Event;
  const auto clock = Engine::utcClock;
  Engine::utcClock = [] { return Engine::DateTime(2026, 4, 14, 3, 0, 0); };
  const auto events = [] { return *Await(EventGetUserEventsPost()).Data; };
  const auto start = [](int episode) { return Await(EventStartEventQuestPost({.EventQuestEpisodeId = episode, .UserDeckId = 1})); };
  // Starts and saves in one go without checking the codes, so the episode must already be
  // unlocked.
  const auto play = [&](int episode, const QuestBattleResult& result) {
    const int64_t id = start(episode).Data->UserEventQuestTransactionId;
    return *Await(EventSaveEventQuestPost({.UserEventQuestTransactionId = id, .QuestBattleResult = result})).Data;
  };
  ASSERT_EQ(events().EventQuestSchedules.size(), 1);
  // The battle 30102 is locked until the scene 30101 has been read, and the scene itself can't be
  // started as a battle.
  EXPECT_EQ(start(30102).ResultCode, AppResultCode::EventQuestLockedEpisode);
  EXPECT_EQ(start(30101).ResultCode, AppResultCode::EventQuestInvalidState);
  EXPECT_EQ(Await(EventSaveEventScenarioQuestPost({.EventQuestEpisodeId = 30101})).Data->UserEventQuestEpisodes.size(), 2);
  EXPECT_EQ(play(30102, lost).GetEventPoint, 0);
  const auto victory = play(30102, perfect);
  EXPECT_EQ(victory.GetEventPoint, 60);
  ASSERT_EQ(victory.UserEventRewardHistories.size(), 1) << "60 points reach the first reward";
  // The total is now 120 points: the first reward isn't repeated, and no other is reached yet.
  EXPECT_EQ(play(30102, perfect).UserEventRewardHistories.size(), 0) << "granted only once";
  play(30102, perfect);
  const auto ranking = *Await(EventGetEventRankingsPost({.EventQuestScheduleId = 301})).Data;
  // Three perfect battles of 60 points each; the defeat added none.
  EXPECT_EQ(ranking.UserEventRankingObject->TotalPoint, 180);
  EXPECT_EQ(ranking.UserEventRankingObject->Rank, 12);
  EXPECT_EQ(ranking.EventMyRankingObjects.size(), 5);
  EXPECT_EQ(ranking.EventRankingObjects.back().Rank, 13) << "the opponent that the player has overtaken";

  const auto home = [] { return *Await(Home::HomeGetHomeInfoPost()).Data; };
  // Noted while the event is running, so that the final reward shows up as exactly one more
  // present.
  const int presents = home().DeliveryItemCount;
  EXPECT_TRUE(home().IsExcahngeShop) << "the points suffice for a shop item";
  // 1036800 seconds are 12 * 86400.
  Switch("clock/1036800");  // twelve days later it has ended, but is still listed
  EXPECT_EQ(events().EventQuestSchedules.size(), 1);
  EXPECT_EQ(start(30102).ResultCode, AppResultCode::EventQuestExpired);
  Switch("clock/86400");
  EXPECT_EQ(events().UserEventRankingObjects.size(), 0) << "the new event starts without points";
  EXPECT_EQ(home().DeliveryItemCount, presents + 1) << "the reward for the final rank";
  EXPECT_FALSE(home().IsExcahngeShop);
  // The same episode number is locked again, because progress doesn't carry over into the new
  // event.
  EXPECT_EQ(start(30102).ResultCode, AppResultCode::EventQuestLockedEpisode);
  Engine::utcClock = clock;
}

}  // namespace
