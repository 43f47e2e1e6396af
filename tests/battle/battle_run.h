#pragma once
#include "battle/flow/battle_manager.h"
#include "battle/stage/stage_data.h"
#include "datastore/game_tables.h"
#include "engine/base/random.h"
#include "engine/scene/template.h"
#include "masterdata/tables/battle.h"
#include "ui/camera_setter.h"

// Complete battles with the game's own master tables, without a HUD or rendering.
class BattleRun : public GameTables {
 protected:
  using Manager = Velnor::Battle::BattleManager;
  using Setup = Velnor::Battle::BattleSetup;

  BattleRun() {
    Engine::Random::Seed(1);
    Engine::layerNames = Velnor::LayerNames();  // for the transition to another battlefield
    Velnor::Battle::BattleAvatar::hasFigures = false;
    Velnor::Battle::BattleDamageCalculation::SetConstValues(false);
    Velnor::Battle::BattleServiceLocator::GetBattleDataProvider = []() -> Velnor::Battle::IBattleDataProvider* { return current.Get(); };
  }
  ~BattleRun() override { Velnor::Battle::BattleServiceLocator::Destroy(); }

  // Four computer-controlled members of `level` against `waves` with enemies of `enemyLevel`. `limit` is the battle's time in seconds.
  static Setup Against(std::vector<Velnor::Battle::WaveData> waves, int level, int enemyLevel, float limit = 120) {
    auto arguments = std::make_shared<Velnor::Battle::BattleArguments>();
    arguments->LimitTime = limit;
    arguments->TribePower = 100;
    arguments->ControlType = Velnor::Battle::ControlType::SemiAuto;
    Setup setup{.Arguments = arguments, .Waves = std::move(waves), .Members = {}, .Enemies = {}};
    for (int id : {101, 201, 301, 401})
      setup.Members.push_back(Velnor::Battle::CharacterParameter::CreateDummy(MasterCharacterId(id), level, 1));
    for (auto& enemy : MasterDataManager::Get<Enemies>())
      setup.Enemies[enemy.Id] = Velnor::Battle::CharacterParameter::Parse(enemy, enemyLevel, false);
    return setup;
  }

  Manager& Begin(Setup setup) {
    Manager& battle = *Make<Manager>("battle");
    current = &battle;
    battle.OnGameClear.Subscribe([] { LogEvent("won"); }).AddTo(battle);
    battle.OnGameOver.Subscribe([] { LogEvent("lost"); }).AddTo(battle);
    battle.Initialize(std::move(setup));
    battle.Play();
    return battle;
  }
  void End() {
    current->object->Destroy();
    Run(0);
    Run(0);
  }

  // Runs frames until something is logged or `seconds` of game time have passed. Returns the game time that has passed.
  static float PlayOn(float seconds) {
    float time = 0;
    for (; time < seconds && eventLog.empty(); time += frame * Engine::timeScale) Engine::RunFrame(frame);
    return time;
  }

 private:
  static constexpr float frame = 1 / 60.0f;
  static inline auto& current = *new Engine::Ref<Manager>;
};
