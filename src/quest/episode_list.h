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

// One quest on the episode map.
struct EpisodeRow {
  int Id = 0, No = 0;
  std::string Name, Number;
  Server::Const::AppConst::EpisodeState State{};
  bool IsMasked = false;  // locked, or without plays left
  int Power = 0, Stamina = 0;  // Power 0: a scenario
  std::array<bool, 3> Stars{};
  std::vector<Server::Models::CommonItem> Drops;
  std::string Note;  // price or unlock condition, if masked
};
EpisodeRow MakeRow(int id, const Quest& quest);

// One quest on the episode map, drawn as a shop. Only the shop of the next quest is open.
class EpisodeViewItem : public ViewBase {
 public:
  Ref<CanvasGroup> open;
  Ref<Object> shut, battleRoot, storyRoot, received, lockImage, newBadge, clearTag, completeTag;
  Ref<Label> number, title, powerCount, useAbilityCount, releaseCondition;
  std::vector<Ref<Object>> stars;  // shown for completed missions
  std::vector<Ref<RewardIconView>> rewardIcons;
  Ref<VelnorButton> detailsButton;
  Color nextColor, otherColor;  // text colors of `number`
  LAYOUT_OF(ViewBase, EpisodeViewItem, nextColor, otherColor, open, shut, battleRoot, storyRoot, received, lockImage, newBadge, clearTag,
            completeTag, number, title, powerCount, useAbilityCount, releaseCondition, stars, rewardIcons, detailsButton);

  void Show(const EpisodeRow& row, bool isNext);
  void SetOpen(bool isOpen);
  Task<> Shut();  // closes the shutter
  Task<> Open();  // opens the shutter, while the light flickers on
  const EpisodeRow& Shown() const { return row; }
  VelnorButton& Button() const { return *object->Get<VelnorButton>(); }

 private:
  EpisodeRow row;
  Tween shutter, light;
};

// Episode map: the quests of a chapter or schedule, as shops along a street. The first row is the newest and the rightmost. Each shop's
// object is named after its quest id.
class EpisodeList : public ViewBase {
 public:
  Ref<Object> rowPrefab, dark, noContent;  // dark: houses to the right of the newest quest
  Ref<StandingFigure> walker;              // the deck's leader, in front of the next quest's shop
  LAYOUT_OF(ViewBase, EpisodeList, rowPrefab, dark, noContent, walker);

  void Show(const std::vector<EpisodeRow>& rows, bool isPlayedAgain = false);  // true: if all are cleared, the newest stays open
  Task<> Enter(int opened = 0);  // fades the shops in; `opened`: newly unlocked quest, whose shop opens
  Stream<int> OnClick() const { return click; }                // quest id
  Stream<int> OnClickMask() const { return clickMask; }        // id of a masked quest
  Stream<int> OnClickDetails() const { return clickDetails; }  // id of the quest whose missions are requested

 private:
  EpisodeViewItem& MakeItem();
  Task<> PlayUnlock(int opened);
  void ScrollToNewest();
  std::vector<Ref<EpisodeViewItem>> items;
  int newest = 0, next = 0;  // quest ids
  bool hasEntered = false;
  Task<> unlocking, walking;  // unlocking: canceled by Show()
  Subject<int> click{this}, clickMask{this}, clickDetails{this};
};

}  // namespace Velnor
