#include <set>

#include "battle/flow/battle_manager.h"
#include "battle/flow/presentation.h"

namespace Velnor::Battle {

using Step = MasterConst::TutorialId;

// Whoever has left goes on with the lesson that he had reached, and where it takes place.
void BattleManager::ResumeTutorial(Step lastStep, std::vector<WaveData>& waves) {
  const int lesson = std::clamp(lastStep - Step::FinishBattleTutorial1 + 1, 0, static_cast<int>(TutorialState::State7));
  tutorialState.Set(Battle::TutorialState(lesson));
  waves.erase(waves.begin(), waves.begin() + (lesson >= static_cast<int>(TutorialState::State7)) + (lesson > 0));
}

// Each lesson is shown until the player has done what it asks for, and the server has heard of it.
Task<> BattleManager::Teach() {
  std::set<AttackType> kills;  // during the lesson
  Ref<CharacterPresenter> before;
  bool isShown = false;
  const std::function<bool()> isDone[] = {[&] { return !Stage->IsFirstWave(); },
                                          [&] { return !kills.empty(); },
                                          [&] { return kills.contains(AttackType::Skill); },
                                          [&] { return kills.contains(AttackType::SpSkill); },
                                          [&] { return steered != before; },
                                          [&] { return Stage->IsLastWave() && !isBeginning; },
                                          [&] { return finisher.IsRunning(); }};
  // What a lesson asks for is always ready: it may have been spent before, or have missed.
  const auto endRest = [this] {
    for (std::size_t skill = 0; skill < steered->model->SkillCoolEndTimes->size(); ++skill)
      steered->model->SkillCoolEndTimes.Replace(skill, 0);
  };
  Subscriptions all;
  all.Keep(onDeadEnemy.Subscribe([&](AttackType attack) { kills.insert(attack); }));
  for (auto& member : members)
    all.Keep(member->model->IsUsingSkill.Skip(1).Subscribe([&, model = member->model](bool isUsing) {
      if (isShown) Presentation::ShowLesson(*tutorialState, !isUsing || !model->IsUsingSpSkill());
      if (isShown && !isUsing) endRest();
    }));

  for (int lesson = static_cast<int>(*tutorialState); lesson < static_cast<int>(std::size(isDone)); ++lesson) {
    co_await WaitUntil([this] { return !isBeginning && !*steered->model->IsUsingSkill; });
    kills.clear();
    before = steered;
    tutorialState.Set(Battle::TutorialState(lesson));
    Presentation::ShowLesson(*tutorialState, isShown = true);
    endRest();
    Subscription stock;  // who has spent all his special skills finds another one, in the middle or as near to it as he can see
    if (*tutorialState == TutorialState::State4)
      stock = Party->SpSkillStock.Subscribe([this](int left) {
        if (left > 0) return;
        constexpr float sight = 4;
        const float here = steered->model->CurrentPosition().x, middle = std::clamp(WaveCenterPosition().x, here - sight, here + sight);
        Events::Execute<IStageObjects>([=](auto& objects) { objects.CreateStageItem(104, {middle, 0}); });
      });
    constexpr int nearlyFull = 85;  // a few more blows, and everybody sees what fills it
    if (*tutorialState == TutorialState::State7) Party->AddTribeFinishValue(std::max(0, nearlyFull - *Party->TribeFinishValue));
    co_await WaitUntil(isDone[lesson]);
    isShown = false;
    if (RequestTutorialProgress) co_await RequestTutorialProgress(Step(Step::FinishBattleTutorial1 + lesson));
    co_await Presentation::CompleteLesson(*tutorialState != TutorialState::State6);
  }
  tutorialState.Set(TutorialState::State8);
  co_await WaitUntil([this] { return !finisher.IsRunning(); });
  Presentation::ShowLesson(*tutorialState, !isCleared);  // somebody may still stand
  co_await WaitUntil([this] { return isCleared; });
  Presentation::ShowLesson(*tutorialState, false);
}

}  // namespace Velnor::Battle
