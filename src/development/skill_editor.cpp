/*
 * Fills two lists from the master tables, builds a battle in code from the chosen entries and
 * starts it once the field is loaded. From then on a step in each frame keeps the battle ready for
 * tests: it refills the skill stock and the finisher gauge, and gives active enemies a passive
 * actor and full HP. The play button keeps the choice in static strings and reloads the scene, so
 * a restart takes the same path as the first start.
 */
#include "calls/network_model_base.h"
#include "development/battle_tools.h"
#include "development/developer_battle_scene.h"
#include "engine/base/format.h"
#include "engine/scene/scenes.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/battle.h"
#include "masterdata/tables/characters.h"

// Test battle for skills, finishers and attacks: one player-controlled fighter against an enemy that can't die. --scene SkillEditor
namespace Velnor::Battle {

// Enemy that doesn't attack. If it is moved, it returns to its initial position.
class DebugEnemy final : public Actor::ActorBase {
 public:
  // The position to return to is the one at which the enemy stands when this actor is created.
  explicit DebugEnemy(IActorModel& self) : ActorBase(self), initPosition(self.CurrentPosition()) {}
  void NextAction() override {
    // Up to 1 unit counts as still in place: pushed from x = 8 to 8.5 the enemy stays and turns to
    // the player, pushed to 10 it walks back.
    if ((self.CurrentPosition() - initPosition).Length() > 1) return self.Move(initPosition);
    if (const Fighter player = self.Search()) self.LookAt(player);
    self.Wait(5);
  }

 private:
  Vec3 initPosition;
};

class SkillEditorScene : public DeveloperBattleScene {
 public:
  Ref<NetworkModelBase> model;
  Ref<NameList> players, enemies;
  Ref<Button> playButton, choiceButton, gridButton, logButton, statusButton, cameraButton;
  Ref<Object> choice, log, status, camera;
  Ref<DebugGridMapManager> grid;
  LAYOUT_OF(DeveloperBattleScene, SkillEditorScene, model, players, enemies, playButton, choiceButton, gridButton, logButton, statusButton,
            cameraButton, choice, log, status, camera, grid);

  void OnFrame() override {
    VelnorSceneBase::OnFrame();
    // Frames can come while OnStartAsync() still waits, before there is a party. Members()[0]
    // below also needs a list that isn't empty.
    if (!current || !current->Party || current->Members().empty()) return;
    auto& party = *current->Party;
    if (*party.SpSkillStock < party.SpSkillStockMax) party.AddStockSpSkill(party.SpSkillStockMax);
    // The gauge is left alone while a finisher plays; otherwise one step adds the maximum.
    if (!party.CanTribeFinish() && !current->Members()[0]->Model().IsPlayingTribeFinish())
      party.AddTribeFinishValue(PartyModel::TribeFinishMaxValue);
    for (auto& enemy : current->object->AllInChildren<EnemyPresenter>()) {
      if (!enemy->object->IsActiveInTree() || !enemy->model) continue;
      // The check makes this happen once per enemy. A new actor in each frame would take the
      // pushed position as the initial one.
      if (!dynamic_cast<DebugEnemy*>(enemy->actor.get())) enemy->SetActor(std::make_unique<DebugEnemy>(*enemy->model));
      // Damage can't add up over frames, so only the hits of a single frame count against the HP
      // set in OnStartAsync().
      enemy->model->CurrentHp.Set(enemy->model->MaxHp());
    }
  }

 protected:
  Task<> OnStartAsync() override {
    if (!co_await model->SetupRemoteData("", 0)) co_return;
    // Has to run before the setup below, which reads the chosen entries of both lists.
    ShowControls();
    WaveData wave{.WaveId = 1, .FieldName = "alley", .StartPosition = {-8, 0}, .Distance = 14, .Speed = 14, .LeftLimit = -2,
                  .RightLimit = 22};
    // The entrance starts at x = -8 and covers 14, so it ends at x = 6, 2 units before this enemy.
    wave.Spawns.push_back({.Id = 1, .Position = {8, 0}, .EnemyIds = {IdOf(*enemies->Chosen())}, .IsLeft = true});
    wave.StageObjects.push_back({.Position = {3, 0, 1.6f}, .ObjectId = 1});
    auto arguments = std::make_shared<BattleArguments>();
    arguments->TribePower = 100;
    arguments->BgmQueId = 2001;
    arguments->ControlType = ControlType::Manual;
    // Two waves, since the last one would start with a warning.
    BattleSetup setup{.Arguments = arguments, .Waves = {wave, wave}, .Members = {}, .Enemies = {}};
    setup.Members.push_back(CharacterParameter::CreateDummy(MasterCharacterId(IdOf(*players->Chosen())), 50, 1));
    for (auto& skill : setup.Members[0].BattleSkills)
      if (skill) skill->CoolTime = 0;
    // Every enemy of the table is entered under its id, so the spawn finds its parameters
    // whichever one was chosen.
    for (auto& row : MasterDataManager::Get<MasterData::Enemies>()) {
      auto& enemy = setup.Enemies[row.Id] = CharacterParameter::Parse(row, 1, false);
      enemy.HP = 9'999'999;  // more than any attack deals
    }
    co_await Scenes::Load("Field/" + wave.FieldName)->done.First();
    BattleDamageCalculation::SetConstValues(false);
    current->Initialize(std::move(setup));
    current->Play();
  }

 private:
  // std::stoi stops at the colon, and throws if the entry doesn't start with a number.
  static int IdOf(const std::string& name) { return std::stoi(name); }  // id at the start of a list entry, e.g. "101:アサヒ★3"

  void ShowControls() {
    std::vector<std::string> names;
    for (auto& row : MasterDataManager::Get<MasterData::Characters>())
      names.push_back(Format("{0}:{1}★{2}", row.Id, row.Name, row.InitialRarity));
    players->Show(names);
    names.clear();
    for (auto& row : MasterDataManager::Get<MasterData::Enemies>()) names.push_back(Format("{0}:{1}", row.Id, row.Name));
    enemies->Show(names);
    if (!chosenPlayer.empty()) players->Choose(chosenPlayer), enemies->Choose(chosenEnemy);

    const auto toggle = [this](const Ref<Button>& button, const Ref<Object>& window) {
      button->OnClick().Subscribe([=] { window->SetActive(!window->IsActive()); }).AddTo(*this);
    };
    toggle(choiceButton, choice), toggle(logButton, log), toggle(statusButton, status), toggle(cameraButton, camera);
    gridButton->OnClick().Subscribe([this] { grid->SwicthGridActive(); }).AddTo(*this);
    playButton->OnClick().Subscribe([this] {  // restarts the battle with the selected fighters
      chosenPlayer = *players->Chosen();
      chosenEnemy = *enemies->Chosen();
      Scenes::LoadOnly("SkillEditor");
    }).AddTo(*this);
  }

  // Static, since the scene object doesn't outlive the reload. Both are empty until the play
  // button is first used.
  static inline std::string chosenPlayer, chosenEnemy;
};

}  // namespace Velnor::Battle
