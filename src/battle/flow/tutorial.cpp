#include <set>

#include "battle/flow/battle_manager.h"
#include "battle/flow/presentation.h"

namespace Velnor::Battle {

using Step = MasterConst::TutorialId;

// Resumes after the last completed tutorial step, and removes the waves that the player has already finished.
void BattleManager::ResumeTutorial(Step lastStep, std::vector<WaveData>& waves) {
  const int step = std::clamp(lastStep - Step::FinishBattleTutorial1 + 1, 0, static_cast<int>(TutorialState::State7));
  tutorialState.Set(Battle::TutorialState(step));
  waves.erase(waves.begin(), waves.begin() + (step >= static_cast<int>(TutorialState::State7)) + (step > 0));
}

// Shows each tutorial step until the player has completed it and the server has saved the progress.
Task<> BattleManager::RunTutorial() {
  std::set<AttackType> kills;  // kinds of attacks that have defeated enemies during the current step
  Ref<CharacterPresenter> before;
  bool isShown = false;  // a step is in progress; its instructions are visible, except during special skills
  const std::function<bool()> isDone[] = {[&] { return !Stage->IsFirstWave(); },
                                          [&] { return !kills.empty(); },
                                          [&] { return kills.contains(AttackType::Skill); },
                                          [&] { return kills.contains(AttackType::SpSkill); },
                                          [&] { return controlled != before; },
                                          [&] { return Stage->IsLastWave() && !isBeginning; },
                                          [&] { return finisher.IsRunning(); }};
  // Resets the cooldowns, so that the step's skill is ready even if it was already used or has missed.
  const auto resetCooldowns = [this] {
    for (std::size_t skill = 0; skill < controlled->model->SkillCoolEndTimes->size(); ++skill)
      controlled->model->SkillCoolEndTimes.Replace(skill, 0);
  };
  Subscriptions all;
  all.Keep(onDeadEnemy.Subscribe([&](AttackType attack) { kills.insert(attack); }));
  for (auto& member : members)
    all.Keep(member->model->IsUsingSkill.Skip(1).Subscribe([&, model = member->model](bool isUsing) {
      if (isShown) Presentation::ShowTutorialStep(*tutorialState, !isUsing || !model->IsUsingSpSkill());
      if (isShown && !isUsing) resetCooldowns();
    }));

  for (int step = static_cast<int>(*tutorialState); step < static_cast<int>(std::size(isDone)); ++step) {
    co_await WaitUntil([this] { return !isBeginning && !*controlled->model->IsUsingSkill; });
    kills.clear();
    before = controlled;
    tutorialState.Set(Battle::TutorialState(step));
    Presentation::ShowTutorialStep(*tutorialState, isShown = true);
    resetCooldowns();
    Subscription stock;  // if the stock is empty, drops an item that refills it, within the player's view
    if (*tutorialState == TutorialState::State4)
      stock = Party->SpSkillStock.Subscribe([this](int left) {
        if (left > 0) return;
        constexpr float sight = 4;
        const float here = controlled->model->CurrentPosition().x, middle = std::clamp(WaveCenterPosition().x, here - sight, here + sight);
        Events::Execute<IStageObjects>([=](auto& objects) { objects.CreateStageItem(104, {middle, 0}); });
      });
    constexpr int nearlyFull = 85;  // a few more hits show the player what fills the gauge
    if (*tutorialState == TutorialState::State7) Party->AddTribeFinishValue(std::max(0, nearlyFull - *Party->TribeFinishValue));
    co_await WaitUntil(isDone[step]);
    isShown = false;
    if (RequestTutorialProgress) co_await RequestTutorialProgress(Step(Step::FinishBattleTutorial1 + step));
    co_await Presentation::CompleteTutorialStep(*tutorialState != TutorialState::State6);
  }
  tutorialState.Set(TutorialState::State8);
  co_await WaitUntil([this] { return !finisher.IsRunning(); });
  Presentation::ShowTutorialStep(*tutorialState, !isCleared);  // enemies may be left
  co_await WaitUntil([this] { return isCleared; });
  Presentation::ShowTutorialStep(*tutorialState, false);
}

}  // namespace Velnor::Battle
