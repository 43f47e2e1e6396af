/*
 * Fills the data stores with a made-up player, party and event, then lets each button open one of
 * the result screens. Win builds the outcome of a won battle; ShowResult passes it on whole, while
 * the detail buttons pick the parts their screen needs. Load holds the state after the battle and
 * Win the state before it, with the same character ids, so the two must be changed together.
 */
#include "battle/result/result_details.h"
#include "battle/result/result_win.h"
#include "common/constants/quests.h"
#include "common/constants/tutorial.h"
#include "core/game_manager.h"
#include "datastore/character_data_store.h"
#include "datastore/event_quest_data_store.h"

namespace Velnor::Battle {

class ResultSampleModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, ResultSampleModel);

  // Mock data of the player and four characters, as they are after the battle.
  Task<bool> Load() {
    // If the download fails, none of the mock data is stored.
    if (!co_await SetupRemoteData("", 0)) co_return false;
    // Win starts the player at level 3 with 180 experience, so these values amount to a level-up.
    UpdateUser(Models::User{.Level = 4, .Exp = 420, .ActionPoint = 20, .TutorialState = Server::Const::AppConst::TutorialState::Completed});
    std::vector<Models::UserCharacter> characters;
    for (const int id : {101, 201, 301, 401})
      characters.push_back({.Id = id, .CharacterId = id, .Rarity = 3, .Level = 12, .Exp = 4200});
    UpdateUserCharacters(characters);

    auto& events = Model::GetDataStore<Model::EventQuestDataStore>();
    // Starts today and lasts 7 * 86400 seconds, a week, so the event is current on whichever day
    // the sample runs. Its id is the ScheduleId that Win puts into the origin.
    events.SetEventQuestSchedules(
        {{.Id = 1, .StartAt = DateTime::Today(), .EndAt = DateTime::Today() + TimeSpan::FromSeconds(7 * 86400)}});
    events.SetEventQuestRewards({{1, 1, 300, 1, 1, 3000}, {2, 1, 450, 2, 601001, 1}, {3, 1, 600, 1, 2, 50}});
    // Win reports a gain of 240, so the total went from 240 to 480. That passes the rewards at 300
    // and 450 but not the one at 600, which fits the two EventRewards in Win.
    events.ApplyUserEventRankingObject(Models::UserEventRankingObject{.EventQuestScheduleId = 1, .TotalPoint = 480});
    co_return true;
  }
};

// Results of a story or event battle with mock data, and the screens for their details: --scene ResultSample
class ResultSampleScene : public VelnorSceneBase {
 public:
  Ref<ResultSampleModel> model;
  LAYOUT_OF(VelnorSceneBase, ResultSampleScene, model);

 protected:
  Task<> OnStartAsync() override {
    // The buttons are connected after the load, because some handlers read the stores that it
    // fills.
    co_await model->Load();
    // The layout must have a button object for each name used below, as the result of the search
    // is used without a check.
    const auto on = [this](const char* button, std::function<void()> action) {
      object->Root().Find(button)->Get<Button>()->OnClick().Subscribe(std::move(action)).AddTo(*this);
    };
    on("story", [] { ShowResult(AppConst::QuestType::QuestStory); });
    on("event", [] { ShowResult(AppConst::QuestType::EventQuestStory); });
    // These three screens take the same arguments and differ only in the scene that is opened.
    for (const auto& [button, scene] : {std::pair{"player", SceneName::ResultUserDetail}, {"party", SceneName::ResultCharacterDetail},
                                        {"boxes", SceneName::ResultDropItem}})
      on(button, [scene] {
        const auto won = Win(AppConst::QuestType::QuestStory);
        ResultDetailArguments result{.PreviousUserData = won->UserBefore, .UserData = {.Level = 4, .Exp = 420},
                                     .PreviousCharactersData = won->PreviousCharactersData, .CharactersData = {},
                                     .DropItemsData = won->Saved.Drops};
        // Looks up the current state by the id of each earlier one, so both lists have the same
        // order and length.
        for (auto& before : won->PreviousCharactersData)
          result.CharactersData.push_back(*Model::GetDataStore<Model::Character::CharacterDataStore>().Get(before.Id));
        GameManager::ChangeScene(scene, result);
      });
    on("points", [] {
      const auto won = Win(AppConst::QuestType::EventQuestStory);
      GameManager::ChangeScene(SceneName::ResultEventDetail, ResultEventDetailArguments{.Origin = won->Battle->Origin,
                                                                                        .GainEventPoint = won->Saved.EventPoint,
                                                                                        .EventRewards = won->Saved.EventRewards});
    });
  }

 private:
  // Builds new arguments on each call. `type` sets the quest type, the origin and the number of
  // drops; the rest is the same for both types.
  static std::shared_ptr<ResultWinSceneArguments> Win(AppConst::QuestType type) {
    auto battle = std::make_shared<BattleArguments>();
    battle->QuestType = type;
    battle->Origin = {.Type = type, .QuestId = 1105, .ScheduleId = 1};
    auto won = std::make_shared<ResultWinSceneArguments>();
    won->Battle = battle;
    won->ClearTime = 84;
    won->CharactersTotalHp = 1842;
    won->CharactersTotalMaxHp = 2300;
    won->UserBefore = {.Level = 3, .Exp = 180};
    // Characters 101 and 201 rise from level 11 to the 12 set in Load. 301 and 401 are already at
    // 12 and only gain experience, from 3950 to 4200, so both cases can be seen.
    for (const int id : {101, 201, 301, 401}) {
      Model::Character::CharacterData before;
      before.SetData(Models::UserCharacter{
          .Id = id, .CharacterId = id, .Rarity = 3, .Level = id < 300 ? 11 : 12, .Exp = id < 300 ? 3600 : 3950});
      won->PreviousCharactersData.push_back(before);
    }
    won->CurrentCharacterTeamId = won->PreviousCharactersData[0].TeamId;
    won->QuestBefore.ClearLimitTime = 180;
    static constexpr const char* missions[] = {"だれもたおれずにクリア", "2分以内にクリア", "奥義を2回以上使う"};
    // Describes the quest before this battle: the first mission was already cleared, the other two
    // were not.
    for (int i = 0; i < 3; ++i)
      won->QuestBefore.Missions.push_back({.Number = i + 1, .Description = missions[i], .Reward = {1, 1, 500}, .IsClear = i == 0});
    const int rounds = type == AppConst::QuestType::EventQuestStory ? 2 : 1;  // enough to scroll
    // Each round adds seven drops, so a story battle has 7 and an event battle 14. The amount
    // follows from the id: 101001 % 4 is 1, which gives 2 pieces.
    for (int round = 0; round < rounds; ++round)
      for (const int item : {101001, 101002, 201002, 302001, 304001, 401001, 601001})
        won->Saved.Drops.push_back({.CategoryId = 2, .ReferenceId = item, .ItemCount = 1 + item % 4});
    won->Saved.EventPoint = 240;
    won->Saved.EventRewards = {{1, 1, 3000}, {2, 601001, 1}};
    return won;
  }
  static void ShowResult(AppConst::QuestType type) {
    GameManager::ChangeScene(SceneName::BattleWinResult, ResultArgumentsPointer(Win(type)));
  }
};

}  // namespace Velnor::Battle
