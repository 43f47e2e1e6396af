#pragma once
#include "engine/text/label.h"
#include "pvp/pvp_data.h"
#include "ui/gauge_bar.h"
#include "ui/reward.h"
#include "ui/velnor_button.h"

// Views shared by the PvP screens.
namespace Velnor {

// Icon of a PvP rank, with its name.
class PvpRankIconImage : public ViewBase {
 public:
  Ref<Image> baseImage;
  Ref<Label> nameText;  // null in small icons
  LAYOUT_OF(ViewBase, PvpRankIconImage, baseImage, nameText);
  void SetIcon(int rank);
  Task<> PlayRankUpAnimation(int nextRank);
};

// The player's rank with its gauge, ranking position and battle power.
class PvpStandingView : public ViewBase {
 public:
  Ref<PvpRankIconImage> rank;
  Ref<GaugeBar> gauge;
  Ref<Label> offsetPointText, rankingText, battlePowerText;
  LAYOUT_OF(ViewBase, PvpStandingView, rank, gauge, offsetPointText, rankingText, battlePowerText);
  void SetData(const PvpData& data);
};

// Matches left today: the free ones or, if none are left, the paid ones. Updates itself.
class PvpTicketView : public ViewBase {
 public:
  Ref<Label> titleText, countText;
  LAYOUT_OF(ViewBase, PvpTicketView, titleText, countText);
  void OnStart() override;
};

// Slot of the player's team: with a character, empty, or locked until the player reaches a level.
class PvpBattleMemberIconView : public ViewBase {
 public:
  Ref<RewardIconView> icon;
  Ref<Label> levelText, openLevelText;
  Ref<Object> emptyObj, openCondObj;
  LAYOUT_OF(ViewBase, PvpBattleMemberIconView, icon, levelText, openLevelText, emptyObj, openCondObj);
  void SetData(int openLevel, bool isOpen, const Model::Character::CharacterData* data);
  void SetData(const Model::Character::CharacterData& data) { SetData(0, true, &data); }
  void OnStart() override;

 private:
  UserCharacterId id;
};

// One of the stills that raise the season's boost, dimmed if the player doesn't own it. A long press opens its details.
class PvpBoostStillIconView : public ViewBase {
 public:
  Ref<RewardIconView> icon;
  Ref<Label> boostText;  // null in small icons
  LAYOUT_OF(ViewBase, PvpBoostStillIconView, icon, boostText);
  void SetData(const PvpBoostStillData::Still& still);
  void OnStart() override;

 private:
  MasterStillId id;
};

}  // namespace Velnor
