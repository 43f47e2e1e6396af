#pragma once
#include "core/presented_scene.h"
#include "quest/episode_list.h"
#include "quest/quest.h"
#include "ui/tabs.h"

namespace Velnor {

// A tab that may be locked, or new.
class QuestDifficultyTab : public ViewBase {
 public:
  Ref<Object> lockedObject, badgeView;
  LAYOUT_OF(ViewBase, QuestDifficultyTab, lockedObject, badgeView);
  void Show(AppConst::EpisodeState state) {
    lockedObject->SetActive(state == AppConst::EpisodeState::Hide);
    badgeView->SetActive(state == AppConst::EpisodeState::Unlocked);
    object->Get<SelectableClickSound>()->seType = lockedObject->IsActive() ? SEType::SeNg : SEType::SeOk;
  }
};

// Episodes in three difficulties, as a street of shops: a chapter of the story, or an event.
class EpisodeStreetPresenter : public ScreenPresenter {
 public:
  Ref<EpisodeList> list;
  Ref<TabButtonGroup> difficulties;
  std::vector<Ref<QuestDifficultyTab>> tabs;
  Ref<Image> street;
  Ref<Label> sign;
  LAYOUT_FIELDS(PresenterBase, list, difficulties, tabs, street, sign)

  Task<> Reveal() override { return list->Enter(std::exchange(opened, 0)); }

 protected:
  struct Episode {
    int Id = 0;
    AppConst::Difficulty Difficulty{};
    bool IsScenario = false;
  };
  virtual std::vector<Episode> Episodes() const = 0;
  virtual AppConst::EpisodeState StateOf(AppConst::Difficulty difficulty) const = 0;
  virtual Task<> ReadScenario(int episodeId) = 0;
  virtual Task<bool> CheckOpen() { co_return true; }  // whether its quests can be played; else the player has been told

  void Initialize() override;
  void Begin(QuestOrigin next);  // shows it, and follows what changes
  virtual void Show();

  QuestOrigin origin;  // its list, and the difficulty that is shown
  std::vector<EpisodeRow> rows;
  int opened = 0;  // by the last battle

 private:
  void SetDifficulty(AppConst::Difficulty difficulty);
  Task<> Open(int episodeId);
  bool hasEntered = false, isOpening = false;
};

}  // namespace Velnor
