/*
 * Measures the time of one battle frame with 20 attacking characters. The scene is built before
 * the timed loop and destroyed after it, so the result contains only the attack requests and the
 * engine frame.
 */
#include <benchmark/benchmark.h>

#include "battle/characters/character_presenter.h"
#include "battle/characters/enemy_presenter.h"
#include "battle/effects/effect_pool.h"
#include "engine/core/frame.h"
#include "engine/scene/template.h"

using namespace Velnor::Battle;

// One frame of 20 characters that attack without a pause, including their effects, but without rendering.
static void FightersStrike(benchmark::State& state) {
  Object& street = Object::CreateRoot("street");
  street.SetActive(true);
  street.Add<EffectPool>();
  SearchManager search;
  SearchManager::Models party;
  std::vector<Ref<CharacterPresenter>> members;
  search.SetPlayerModels(party);
  for (int i = 0; i < 20; ++i) {
    static constexpr const char* people[] = {"asahi", "hotaru", "iwao", "nagisa", "shiori", "kaoru"};
    auto person = CharacterParameter::CreateDummy();
    person.PersonName = person.AvatarName = people[i % 6];
    person.MotionListName = "normal";
    members.push_back(CreateMember(street, person, i, search));
    members.back()->SetManualControl(true);
    members.back()->view->CreateShadow();
    // One unit apart in x and spread over five rows in z: number 7 stands at x = 7, z = 0.
    members.back()->model->SetPosition({i * 1.0f, 0, i % 5 - 2.0f});
  }
  for (auto _ : state) {
    // Requested again before each frame, so that a character whose attack has ended starts the
    // next one.
    for (auto& member : members) member->RequestAttack();
    Engine::RunFrame(1 / 60.0f);
  }
  // Done while search and party, which are locals of this function, still exist.
  street.Destroy();
  Engine::Destroyable::DestroyMarked();
}
BENCHMARK(FightersStrike)->Unit(benchmark::kMillisecond);
