/*
 * Plays the whole result screen of a won quest and checks that it ends the same however the player
 * hurries it. The constructor prepares the layout, the tables and the arguments in won. Begin
 * loads the scene, fills the data stores and starts the presenter; End calls it, steps through the
 * states with taps or skips, and returns the final screen as text. Tests may replace won or
 * eventOfAdvent, but must do so before Begin, which reads both.
 */
#include "battle/result/result_win.h"
#include "common/constants/quests.h"
#include "common/text_manager.h"
#include "core/game_test.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/result_dialogs.h"
#include "engine/base/files.h"
#include "masterdata/master_data_manager.h"

namespace Velnor::Battle {
namespace {

// The game's own result screen and master tables, after an event quest: its result has all steps.
class ResultLoop : public GameTest {
 protected:
  ResultLoop() {
    const std::string layout = ReadFile("build/content/scenes/BattleWinResult.layout");
    // The substring starts at the line break itself, so the new root line takes the place of the
    // first line and the children below keep their indentation.
    Write("scenes/BattleWinResult", "SampleDialogScene root wholeCanvasGroup=all" +
                                        layout.substr(layout.find('\n')));  // replaces the root, which needs a battle
    Orsik::MasterDataManager::Release();
    WriteFile(Orsik::MasterDataManager::FilePath(), ReadFile("build/content/server/master_data"));
    // The tables are loaded from the file written above, and the frames below give the load time
    // to finish before the texts are read.
    Orsik::MasterDataManager::LoadAsync(ReadFile("build/content/server/master_data.key")).Forget();
    GameTest::Play(0.2f);
    TextManager::LoadRemote();

    auto battle = std::make_shared<BattleArguments>();
    battle->QuestType = battle->Origin.Type = AppConst::QuestType::EventQuestStory;
    battle->Origin.ScheduleId = 1;
    auto result = std::make_shared<ResultWinSceneArguments>();
    result->Battle = battle;
    result->ClearTime = 84;
    result->CharactersTotalHp = 1842;
    result->CharactersTotalMaxHp = 2300;
    // The state before the battle. Begin stores level 4 and 420 experience as the state after it,
    // so the screen has a level-up to show.
    result->UserBefore = {.Level = 3, .Exp = 180};
    result->QuestBefore.ClearLimitTime = 180;
    for (const int id : {101, 201}) {
      result->PreviousCharactersData.emplace_back().SetData(
          Models::UserCharacter{.Id = id, .CharacterId = id, .Rarity = 3, .Level = 11, .Exp = 3600});
    }
    for (const int item : {101001, 601001})
      result->Saved.Drops.push_back({.CategoryId = 2, .ReferenceId = item, .ItemCount = 2});
    result->Saved.EventPoint = 240;
    result->Saved.EventRewards = {{1, 1, 3000}};
    won = result;
  }

  Ref<ResultWinPresenter> Begin() {
    Scenes::LoadOnly("BattleWinResult");
    GameTest::Play(1);
    // Set on every call, since End runs many times within one test and each run must start from
    // the same stores.
    Model::GetDataStore<Model::UserDataStore>().Set({.Level = 4, .Exp = 420, .ActionPoint = 20});
    Model::GetDataStore<Model::EventQuestDataStore>().ApplyUserEventRankingObject(
        Models::UserEventRankingObject{.EventQuestScheduleId = 1, .TotalPoint = 480});
    Model::GetDataStore<Model::AdventQuestDataStore>().SetAdventSchedules({{.Id = 1, .EventQuestScheduleId = eventOfAdvent}});
    const Object& scene = *Scenes::Find("BattleWinResult");
    scene.Find("all")->SetActive(true);
    const auto presenter = scene.GetInChildren<ResultWinPresenter>();
    presenter->Play(won).Forget();
    return presenter;
  }

  // Returns all texts and gauges at the end of the result, after a tap or a skip in this step.
  std::string End(ResultState step, bool skips) {
    const auto presenter = Begin();
    const auto& view = *presenter->view;
    timeScale = 4;
    bool isDone = false;
    // The limit of 1000 frames keeps a screen that gets stuck from hanging the test.
    for (int frame = 0; presenter->model->State != ResultState::Finish && frame < 1000; ++frame) {
      // True once, in the first frame of the wanted step: isDone is touched only after the state
      // matches. With Finish as the step it is never true, as the loop ends at that state, which
      // gives a run with ordinary taps only.
      const bool isMeant = presenter->model->State == step && !std::exchange(isDone, true);
      if (isMeant && skips) view.skipButton->OnPointerClick({});
      else if (isMeant || view.tapToNextText->IsActiveInTree()) {
        view.backGroundButton->OnPointerClick({});
        ++taps;
      }
      // The level-up dialog lies outside the steps above, so it is closed as soon as it is fully
      // open; these clicks do not count in taps.
      if (const auto dialog = Scenes::Find("BattleWinResult")->GetInChildren<BattleResultPlayerLvUpDialogView>();
          dialog && dialog->State() == DialogState::Open)
        dialog->modalTrigger->OnPointerClick({});
      ThreadPool::AwaitAll();  // dialogs open when their images are loaded
      RunFrame(0.1f);
    }
    // Finish may be reached while gauges and texts still move, so 20 more frames run before the
    // values are read.
    for (int frame = 0; frame < 20; ++frame) {
      ThreadPool::AwaitAll();
      RunFrame(0.1f);
    }

    // timeScale is global, so the faster pace must not reach the code that runs after this.
    timeScale = 1;

    std::string shown;  // includes hidden objects, since they were visible before
    presenter->view->object->Visit([&](const Object& object) {
      const auto label = object.Get<Label>();
      const auto gauge = object.Get<GaugeBar>();
      // One line per object: "no " if it is inactive, then its name, its label text and its gauge
      // amount where it has them. A difference in any of these makes two runs unequal.
      shown += (object.IsActive() ? "" : "no ") + object.name + (label ? " " + label->ShownText() : "") +
               (gauge ? " " + std::to_string(gauge->amount) : "") + "\n";
    });
    return shown;
  }

  ResultArgumentsPointer won;
  int taps = 0, eventOfAdvent = 0;
};

TEST_F(ResultLoop, TapsAndSkipsDoNotChangeTheFinalValues) {
  // The reference run. It must contain 480, the total event points set in Begin, or equal but
  // incomplete screens could pass the comparisons below.
  const std::string played = End(ResultState::Finish, false);
  EXPECT_NE(played.find("480"), std::string::npos) << played;
  for (int step = static_cast<int>(ResultState::Enter); step < static_cast<int>(ResultState::Finish); ++step)
    for (const bool skips : {false, true})
      EXPECT_EQ(End(ResultState(step), skips), played) << (skips ? "skipped in " : "tapped in ") << NameOf(ResultState(step));
}

TEST_F(ResultLoop, StoppingAutoRepeatReturnsToManualTaps) {
  // Changes a copy, so that everything except the control type stays as in the other tests.
  auto repeated = std::make_shared<ResultWinSceneArguments>(*won);
  repeated->ControlType = ControlType::AutoRepeat;
  won = repeated;
  const auto presenter = Begin();
  for (int frame = 0; presenter->model->State != ResultState::PlayerStatusWaitTap && frame < 1000; ++frame) {
    ThreadPool::AwaitAll();
    RunFrame(0.1f);
  }
  // Ends the automatic play in the step that waits for a tap. The state must still be the same 5
  // seconds later, which shows that nothing advances it any more.
  presenter->autoRepeatView->button->OnPointerClick({});
  GameTest::Play(5);
  EXPECT_EQ(presenter->model->State, ResultState::PlayerStatusWaitTap);
  EXPECT_TRUE(presenter->view->tapToNextText->IsActiveInTree());
  EXPECT_FALSE(presenter->autoRepeatView->object->IsActiveInTree());
}

TEST_F(ResultLoop, AdventOfAnEventNeedsOneMoreTap) {
  auto advent = std::make_shared<BattleArguments>();
  advent->QuestType = advent->Origin.Type = AppConst::QuestType::AdventQuestStory;
  advent->Origin.ScheduleId = 1;
  auto result = std::make_shared<ResultWinSceneArguments>(*won);
  result->Battle = advent;
  won = result;
  // The member itself is the loop variable because Begin links the advent schedule to this event
  // id. With 0 one tap is expected; with 1, the event that has points in the store, two are.
  for (eventOfAdvent = 0; eventOfAdvent < 2; ++eventOfAdvent) {
    taps = 0;
    End(ResultState::Finish, false);
    EXPECT_EQ(taps, 1 + eventOfAdvent);
  }
}

}  // namespace
}  // namespace Velnor::Battle
