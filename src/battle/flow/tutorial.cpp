#include "battle/flow/battle_manager.h"
#include "battle/flow/presentation.h"

namespace Velnor::Battle {

using Step = MasterConst::TutorialId;

// One lesson: it is shown until the player has done what it asks for, and the server has heard of it.
Task<> BattleManager::Lesson(Battle::TutorialState state, Step step, std::function<bool()> isDone) {
  tutorialState.Set(state);
  Presentation::ShowLesson(state);
  co_await WaitUntil(std::move(isDone));
  if (RequestTutorialProgress) co_await RequestTutorialProgress(step);
  co_await Presentation::CompleteLesson(state);
}

Task<> BattleManager::Teach() {
  const auto lastKill = std::make_shared<std::optional<AttackType>>();
  const auto kills = onDeadEnemy.Subscribe([=](AttackType attack) { *lastKill = attack; });
  const auto killsBy = [=](std::optional<AttackType> attack) {  // from now on
    lastKill->reset();
    return std::function<bool()>([=] {
      const auto last = std::exchange(*lastKill, std::nullopt);
      return last && (!attack || *last == *attack);
    });
  };
  const auto isCalm = [this] { return !isBeginning && !*steered->model->IsUsingSkill; };

  co_await WaitUntil(isCalm);
  co_await Lesson(TutorialState::State1, Step::FinishBattleTutorial1, [this] { return !Stage->IsFirstWave(); });
  co_await WaitUntil(isCalm);
  co_await Lesson(TutorialState::State2, Step::FinishBattleTutorial2, killsBy({}));
  co_await Lesson(TutorialState::State3, Step::FinishBattleTutorial3, killsBy(AttackType::Skill));
  co_await WaitUntil(isCalm);
  {
    // Who has spent all his special skills finds another one.
    const auto stock = Party->SpSkillStock.Subscribe([this](int left) {
      if (left == 0) Events::Execute<IStageObjects>([this](auto& objects) { objects.CreateStageItem(104, WaveCenterPosition()); });
    });
    co_await Lesson(TutorialState::State4, Step::FinishBattleTutorial4, killsBy(AttackType::SpSkill));
  }
  co_await WaitUntil(isCalm);
  const Ref<CharacterPresenter> before = steered;
  co_await Lesson(TutorialState::State5, Step::FinishBattleTutorial5, [this, before] { return steered != before; });
  co_await Lesson(TutorialState::State6, Step::FinishBattleTutorial6, [this] { return Stage->IsLastWave() && !isBeginning; });
  co_await Lesson(TutorialState::State7, Step::FinishBattleTutorial7, [this] { return finisher.IsRunning(); });
  tutorialState.Set(TutorialState::State8);
}

}  // namespace Velnor::Battle
