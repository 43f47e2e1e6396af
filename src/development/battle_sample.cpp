#include "development/battle_sample.h"

#include "engine/core/clock.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"

namespace Velnor::Development {

static constexpr float drawnUnit = 1 / 450.0f;  // of a person's drawing, in units of the field
static constexpr float walkingSpeed = 2.2f;

static const struct {
  std::string name;
  Vec3 place;
  std::vector<std::string> attacks;
} cast[] = {
    {"asahi", {-5.4f, 0, -1}, {"fist_1", "fist_2", "fist_3", "fist_4"}},
    {"hotaru", {-3.8f, 0, 1.6f}, {"kick_1", "kick_2", "kick_3", "kick_4"}},
    {"iwao", {-2.2f, 0, -2}, {"fist_1", "fist_2", "launch_attack"}},
    {"nagisa", {-0.6f, 0, 0.6f}, {"kick_1", "kick_2", "nagisa_finisher"}},
    {"shiori", {0.6f, 0, -1.6f}, {"kick_1", "kick_2", "shiori_finisher"}},
    {"kaoru", {1.8f, 0, 1.8f}, {"fist_1", "fist_2", "kaoru_finisher"}},
    {"shadow_fist", {3.4f, 0, -0.6f}, {"windup", "fist_1", "fist_2"}},
    {"shadow_spear", {4.4f, 0, 1.2f}, {"windup", "fist_2", "fist_4"}},
    {"shadow_boss", {5.6f, 0, -2}, {"windup", "fist_3", "fist_4"}},
};

void BattleSample::OnStart() {
  for (const auto& [name, place, attacks] : cast) {
    Object& spot = Object::Create(name, fighters.Get());
    spot.transform.position = place;
    spot.transform.scale = Vec3(name.starts_with("shadow") ? -1 : 1, 1, 1) * drawnUnit;
    Live(Instantiate("Character/" + name, &spot)->Get<Figure>(), attacks).Forget();
  }
  stageButton->OnClick().Subscribe([this] { ShowNextStage().Forget(); }).AddTo(*this);
  ShowNextStage().Forget();
}

Task<> BattleSample::ShowNextStage() {
  static constexpr const char* stages[] = {"Field/alley", "Field/harbor", "Field/crossing", "Field/neon"};
  const auto before = stage;
  const auto load = Scenes::Load(stages[shown++ % std::size(stages)]);
  co_await load->done.First();
  stage = load->root;
  if (before) co_await Scenes::Unload(before);
}

// Breathes, walks and strikes, there and back.
Task<> BattleSample::Live(Ref<Figure> figure, std::vector<std::string> attacks) {
  Object& spot = *figure->object->Parent();
  for (float way = 1;; way = -way) {
    figure->Play("idle");
    co_await Delay(1.2f);
    figure->Play(way > 0 ? "walk" : "walk_behind");
    for (float time = 0; time < 0.6f; time += FrameTime()) {
      spot.transform.position.x += way * std::copysign(walkingSpeed, spot.transform.scale.x) * FrameTime();
      co_await NextFrame();
    }
    for (auto& attack : attacks) {
      figure->Play(attack);
      co_await figure->OnFinish().First();
    }
  }
}

}  // namespace Velnor::Development
