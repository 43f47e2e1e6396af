/*
 * Offers two ways into a battle. The scene builds a BattleSetup itself, from the stage under trial
 * or from its own fields, loads the field and then starts the BattleManager that its base class
 * created. FightAsPlayer instead requests the start of a quest and passes the answer to the
 * regular battle scene as arguments.
 */
#include "development/battle_trial.h"

#include "battle/stage/stage_data.h"
#include "calls/network_model_base.h"
#include "common/constants/quests.h"
#include "core/game_manager.h"
#include "development/developer_battle_scene.h"
#include "engine/scene/scenes.h"
#include "engine/ui/button.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/battle.h"
#include "masterdata/tables/quests.h"
#include "quest/quest_model_base.h"

// Test battle without an account: --scene BattleTrial
namespace Velnor::Battle {

// Adds nothing to its base and gives the scene a component for loading the remote data.
class BattleTrialModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, BattleTrialModel);
};

class BattleTrialScene : public DeveloperBattleScene {
 public:
  Ref<BattleTrialModel> model;
  std::string stageName;
  int level = 20, enemyLevel = 5;
  Ref<Button> editorButton;  // returns to the stage editor
  LAYOUT_OF(DeveloperBattleScene, BattleTrialScene, model, stageName, level, enemyLevel, editorButton);

 protected:
  Task<> OnStartAsync() override {
    // The master tables are read further down, so a failed setup ends here without a battle.
    if (!co_await model->SetupRemoteData("", 0)) co_return;
    editorButton->object->SetActive(triedStage.has_value());
    editorButton->OnClick().Subscribe([] { Scenes::LoadOnly("StageEditor"); }).AddTo(*this);
    // A stage from the editor takes precedence over the scene's fields. Without one, characters,
    // skill level and time limit keep the defaults of StageTrial.
    const StageTrial trial =
        triedStage ? *triedStage : StageTrial{.Level = level, .EnemyLevel = enemyLevel, .Waves = ReadStage(stageName)};
    auto arguments = std::make_shared<BattleArguments>();
    arguments->LimitTime = trial.LimitTime;
    arguments->BgmQueId = 2001;
    arguments->TribePower = 100;
    arguments->ControlType = ControlType::SemiAuto;
    BattleSetup setup{.Arguments = arguments, .Waves = trial.Waves, .Members = {}, .Enemies = {}};
    for (int id : trial.CharacterIds)
      setup.Members.push_back(CharacterParameter::CreateDummy(MasterCharacterId(id), trial.Level, trial.SkillLevel));
    // Takes in the whole enemy table, not just those that appear in the waves.
    for (auto& enemy : MasterDataManager::Get<MasterData::Enemies>())
      setup.Enemies[enemy.Id] = CharacterParameter::Parse(enemy, trial.EnemyLevel, false);
    // Needs at least one wave. It also has to precede Initialize, which takes over the setup by
    // move.
    co_await Scenes::Load("Field/" + setup.Waves.front().FieldName)->done.First();
    BattleDamageCalculation::SetConstValues(false);
    current->Initialize(std::move(setup));
    current->Play();
  }
};

}  // namespace Velnor::Battle

namespace Velnor {

// The stage name is passed by value because it is used after the first wait, when a caller's
// temporary could be gone.
Task<> FightAsPlayer(int questEpisodeId, int limitTime, std::string stageName) {
  const auto& episodes = MasterDataManager::Get<MasterData::QuestEpisodes>();
  // The id must exist in the table, as the row is dereferenced at once.
  const QuestOrigin origin{.QuestId = questEpisodeId, .ScheduleId = episodes.ListByKey(questEpisodeId)->QuestChapterId};
  const auto quest = FindQuest(origin).value();
  // Temporary carrier for the model, in the persistent scene so that it doesn't depend on the
  // current one.
  const Ref<Object> caller = &Object::Create("fight", &Scenes::Persistent());
  const Ref<QuestModelBase> model = &caller->Add<QuestModelBase>();
  const auto before = episodes.ListByKey(episodes.ListByKey(questEpisodeId)->UnlockQuestEpisodeId);
  // If the episode that unlocks this one is a scenario, it is reported as read before the battle
  // is requested.
  if (before && before->Type == Server::Const::AppConst::EpisodeType::Scenario) co_await model->RequestReadFinishScenario(before->Id);
  const auto start = co_await model->RequestStartBattle(origin, 0);
  // Removed before the result is checked, so a failed start leaves no object behind.
  caller->Destroy();
  if (!start.IsSuccess) co_return;
  auto arguments = std::make_shared<Battle::BattleArguments>(origin, quest);
  arguments->SetStart(start);
  // The replacements follow SetStart, so it can't overwrite them. A limit of 0 keeps that of the
  // quest.
  if (limitTime > 0) arguments->LimitTime = static_cast<float>(limitTime);
  if (!stageName.empty()) arguments->StageDataName = stageName;
  arguments->TribePower = 100;
  arguments->ControlType = Battle::ControlType::SemiAuto;
  GameManager::ChangeScene(SceneName::Battle, Battle::BattleArgumentsPointer(arguments));
}

}  // namespace Velnor
