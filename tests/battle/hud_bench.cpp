/*
 * Times the HUD built from the BattleUI layout, fed by a fake battle instead of a running one. The
 * setup registers the data provider and loads the effect row before it builds the layout, and runs
 * one frame before it looks up the buff log and the skill buttons through Events. In the loop,
 * hits and messages go to handler interfaces, the combo goes directly to its view, and RunFrame
 * follows.
 */
#include <benchmark/benchmark.h>

#include "battle/battle_facts.h"
#include "battle/hud/battle_ui_manager.h"
#include "battle/hud/buff_log.h"
#include "battle/hud/members.h"
#include "battle/hud/overlays.h"
#include "battle/rules/damage.h"
#include "common/constants/battle.h"
#include "engine/base/files.h"
#include "engine/core/frame.h"
#include "engine/scene/scope.h"
#include "engine/scene/template.h"
#include "framework/events.h"
#include "masterdata/rows.h"
#include "masterdata/tables/battle.h"
#include "ui/camera_setter.h"

using namespace Velnor::Battle;
using Orsik::Events;

struct BusyFight : BattleFacts {
  Engine::Ref<Engine::Camera> camera;
  Engine::Ref<Engine::Camera> FieldCamera() const override { return camera; }
};
// Static, because the data provider returns its address from a lambda without captures. Its time
// runs on from one call of the benchmark function to the next, while its camera is replaced in
// each.
static BusyFight fight;

// One frame of the HUD in a busy battle, without rendering: ten hits every 0.1 s, cooldowns, eight buffs, combos and log messages.
static void ControlsInABusyFight(benchmark::State& state) {
  Engine::layerNames = Velnor::LayerNames();
  Engine::Object& root = Engine::Object::CreateRoot("BattleUI");
  const std::string file = Engine::contentFolder + "/scenes/BattleUI.layout", text = Engine::ReadFile(file);
  fight.camera = &Engine::Object::Create("eye", &root).Add<Engine::Camera>();
  BattleServiceLocator::GetBattleDataProvider = []() -> IBattleDataProvider* { return &fight; };
  Orsik::MasterDataManager::Release();
  LoadRows<MasterData::ParameterEffectLogs>({{.Id = 1, .EffectCategory = 2, .IsRate = 1, .Text = "攻撃力{0}%アップ",
                                              .IconName = "buff_attack_up"}});
  // Skips the first line of the layout, as the root exists already. Without a line break, npos + 1
  // wraps to 0 and the whole text is parsed.
  Engine::BuildLayout(std::make_shared<const Engine::ConfigNode>(Engine::ConfigNode::Parse(text.substr(text.find('\n') + 1), file)), root);
  root.SetActive(true);
  Engine::RunFrame(1 / 60.0f);

  std::vector<BuffPointer> buffs;
  for (int i = 0; i < 8; ++i)
    buffs.push_back(std::make_shared<BuffEffect>(
        BuffEffectCondition{.HasTimeLimit = true, .EffectTime = 1 << 20},
        BuffEffectParameter{.Category = MasterConst::BuffEffectCategory::Attack, .IsRate = true, .Value = 1000}));
  Events::GetReference<UI::BuffLogPresenter>()->SetBuffList(buffs);
  const auto skills = Events::GetReference<UI::SkillButtonView>();
  for (int i = 0; i < 3; ++i) {
    skills->Lock(i, false);
    skills->UpdateCoolTime(i, 1e6f, 2e6f);
  }
  std::vector<Engine::Object*> fighters;
  for (int i = 0; i < 10; ++i) fighters.push_back(&Engine::Object::Create("fighter", &root));

  int frame = 0;
  for (auto _ : state) {
    fight.time += 1 / 60.0f;
    if (++frame % 6 == 0) {
      for (auto* fighter : fighters) {
        Events::Execute<IDamageDrawHandler>([&](auto& one) { one.OnDraw(fighter, fighter, {.Damage = 100 + frame}); });
        Events::Execute<IUpdateGaugeHandler>([&](auto& one) {
          // At multiples of 6 the remainder is at most 894, so NowHp falls from 894 to 6, jumps to
          // 900 at frame 900 and never reaches 0.
          one.OnDraw(fighter, fighter, {.NowHp = 900 - frame % 900, .PrevHp = 900, .MaxHp = 900});
        });
      }
      Events::GetReference<UI::ComboView>()->SetCombo(frame);
    }
    // 30 is a multiple of 6, so a message arrives in a frame that also has the hits.
    if (frame % 30 == 0) Events::Execute<IActionLogMessageHandler>([](auto& log) { log.PopMessage("スキル発動"); });
    Engine::RunFrame(1 / 60.0f);
  }
  BattleServiceLocator::Destroy();
  root.Destroy();
  Engine::Destroyable::DestroyMarked();
}
BENCHMARK(ControlsInABusyFight)->Unit(benchmark::kMillisecond);
