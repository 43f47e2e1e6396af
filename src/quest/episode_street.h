#pragma once
#include "core/presented_scene.h"
#include "quest/episode_list.h"
#include "quest/quest.h"
#include "ui/tabs.h"

namespace Velnor {

// Difficulty tab, with a lock and a badge for new episodes.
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

// Base of the episode maps of story chapters and events, with a tab for each of the three difficulties.
class EpisodeStreetPresenter : public ScreenPresenter {
 public:
  Ref<EpisodeList> list;
  Ref<TabButtonGroup> difficulties;
  std::vector<Ref<QuestDifficultyTab>> tabs;
  Ref<Image> street;  // background
  Ref<Label> sign;    // name of the chapter or event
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
  virtual Task<bool> CheckOpen() { co_return true; }  // returns whether the quests can be played; if not, notifies the player

  void Initialize() override;
  void Begin(QuestOrigin next);  // shows the episodes of `next`; Show() has no effect before
  virtual void Show();

  QuestOrigin origin;  // current list and difficulty
  std::vector<EpisodeRow> rows;
  int opened = 0;  // id of a newly unlocked episode; 0: none

 private:
  void SetDifficulty(AppConst::Difficulty difficulty);
  Task<> Open(int episodeId);
  bool hasEntered = false, isOpening = false;
};

}  // namespace Velnor
