/*
 * Plays many complete battles without a player and checks how they end. Both tests take their
 * stages from the quest table, seed the random numbers, start a battle with Begin, run it with
 * PlayOn and read the result from the logged events. End has to close each battle before the next
 * one begins. The tests are disabled by name, so a normal run skips them.
 */
#include "battle/battle_run.h"
#include "datastore/character_masters.h"
#include "masterdata/tables/quests.h"

namespace {

// Takes some minutes: game_tests --gtest_also_run_disabled_tests --gtest_filter=*TwoHundredBattles*
using LongTest = BattleRun;

TEST_F(LongTest, DISABLED_TwoHundredBattlesEnd) {
  // The capture is evaluated before the assignment, so tell holds the previous handler and not
  // this one. Info messages have to go, because the event text is compared with exactly "won" or
  // "lost".
  Engine::logHandler = [tell = Engine::logHandler](Engine::LogType type, const std::string& text) {
    if (type != Engine::LogType::Info) tell(type, text);  // skips the messages about collected items
  };
  std::vector<std::string> stages;
  for (auto& quest : MasterDataManager::Get<QuestEpisodes>())
    if (quest.Type == 1 && quest.Difficulty == 1) stages.push_back(quest.StageName);
  for (int seed = 0; seed < 200; ++seed) {
    Engine::Random::Seed(seed);
    const std::string stage = stages[seed % stages.size()];
    // The two levels repeat after 50 and 37 seeds, so their pairing keeps changing. Seed 123, for
    // example, gives level 33 against level 22.
    auto& battle = Begin(Against(Velnor::Battle::ReadStage(stage), 10 + seed % 50, 10 + seed % 37, 180));
    battle.Control->ChangeSpeed();
    const float seconds = PlayOn(400);
    const std::string end = TakeEvents();
    EXPECT_TRUE(end == "won" || end == "lost") << stage << " with seed " << seed << " after " << seconds << " s: " << end;
    End();
  }
}

// Balance check, for changes to the battle's numbers: a party plays the story once, and uses the experience items that it receives.
TEST_F(LongTest, DISABLED_TheStoryIsWonOnAuto) {
  Engine::logHandler = [](auto, const std::string&) {};
  constexpr int battles = 5;
  int exp = 900;
  for (auto& quest : MasterDataManager::Get<QuestEpisodes>()) {
    if (quest.Type != 1 || quest.Difficulty != 1) continue;
    // The level comes from the experience collected so far, so the order of the quests in the
    // table matters.
    const int level = CharacterLevelsExtensions::GetLevel(3, exp);
    int won = 0;
    float seconds = 0, life = 0;
    for (int seed = 1; seed <= battles; ++seed) {
      Engine::Random::Seed(seed);
      auto& battle = Begin(Against(Velnor::Battle::ReadStage(quest.StageName), level, quest.EnemyLevel, quest.ClearLimitTime));
      PlayOn(400);
      // Reading the events also empties them, which keeps one battle's result out of the next.
      won += TakeEvents() == "won";
      seconds += battle.CurrentTime() / battles;
      // Adds a fifth of each battle's percentage, which makes the sum an average. Starting with
      // 100.0f avoids a division of integers. The battle must be read before End().
      life += 100.0f * battle.CharactersTotalHp() / battle.CharactersTotalMaxHp() / battles;
      End();
    }
    printf("%d %-15s level %2d against %2d: %d of %d won, %3.0f s, %2.0f %% of life left\n", quest.Id, quest.StageName.c_str(), level,
           quest.EnemyLevel, won, battles, seconds, life);
    EXPECT_GE(won, battles - 1) << quest.Name;
    // Added once for each quest, however many of its battles were won.
    exp += quest.CharacterExp + 300;
  }
}

}  // namespace
