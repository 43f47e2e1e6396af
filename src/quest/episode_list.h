#pragma once
#include <array>
#include <string>
#include <vector>

#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/motion/tween.h"
#include "engine/ui/scroll_area.h"
#include "quest/quest.h"
#include "ui/reward.h"
#include "ui/standing_figure.h"

namespace Velnor {

// A row of the street where the quests of a chapter or a schedule stand.
struct EpisodeRow {
  int Id = 0, No = 0;
  std::string Name, Number;
  Server::Const::AppConst::EpisodeState State{};
  bool IsMasked = false;
  int Power = 0, Stamina = 0;  // a scenario has no power
  std::array<bool, 3> Stars{};
  std::vector<Server::Models::CommonItem> Drops;
  std::string Note;  // the price or condition, on masked rows
};
EpisodeRow MakeRow(int id, const Quest& quest);

// One quest: a shop that is open when it comes next, and has its shutter down when it is done.
class EpisodeViewItem : public ViewBase {
 public:
  Ref<CanvasGroup> open;
  Ref<Object> shut, battleRoot, storyRoot, received, lockImage, newBadge, clearTag, completeTag;
  Ref<Label> number, title, powerCount, useAbilityCount, releaseCondition;
  std::vector<Ref<Object>> stars;  // the golden ones
  std::vector<Ref<RewardIconView>> rewardIcons;
  Ref<VelnorButton> detailsButton;
  Color nextColor, otherColor;  // of its number
  LAYOUT_OF(ViewBase, EpisodeViewItem, nextColor, otherColor, open, shut, battleRoot, storyRoot, received, lockImage, newBadge, clearTag,
            completeTag, number, title, powerCount, useAbilityCount, releaseCondition, stars, rewardIcons, detailsButton);

  void Show(const EpisodeRow& row, bool isNext);
  void SetOpen(bool isOpen);
  Task<> Shut();  // the shutter comes down
  Task<> Open();  // it rises, while the light flickers
  const EpisodeRow& Shown() const { return row; }
  VelnorButton& Button() const { return *object->Get<VelnorButton>(); }

 private:
  EpisodeRow row;
  Tween shutter, light;
};

// The street itself. The first row is the newest; it stands on the right, and the others follow to its left. Their objects have the
// ids of the quests for names.
class EpisodeList : public ViewBase {
 public:
  Ref<Object> rowPrefab, dark, noContent;  // dark: the houses behind the newest
  Ref<StandingFigure> walker;              // in front of the shop that comes next
  LAYOUT_OF(ViewBase, EpisodeList, rowPrefab, dark, noContent, walker);

  void Show(const std::vector<EpisodeRow>& rows, bool isPlayedAgain = false);  // then a shop stays open when nothing new is left
  Task<> Enter(int opened = 0);  // one after another; then the one that has just been opened
  Stream<int> OnClick() const { return click; }                // by the id of the quest
  Stream<int> OnClickMask() const { return clickMask; }        // of a masked one
  Stream<int> OnClickDetails() const { return clickDetails; }  // its missions

 private:
  EpisodeViewItem& MakeItem();
  Task<> GoOn(int opened);
  void ScrollToNewest();
  std::vector<Ref<EpisodeViewItem>> items;
  int newest = 0, next = 0;  // rows by their ids
  bool hasEntered = false;
  Task<> goingOn, walking;  // the first ends when other rows are shown
  Subject<int> click{this}, clickMask{this}, clickDetails{this};
};

}  // namespace Velnor
