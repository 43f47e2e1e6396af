#pragma once
#include "engine/text/label.h"
#include "pvp/pvp_data.h"
#include "ui/gauge_bar.h"
#include "ui/reward.h"
#include "ui/velnor_button.h"

// What several screens of the matches show.
namespace Velnor {

// The sign of a rank, with its name.
class PvpRankIconImage : public ViewBase {
 public:
  Ref<Image> baseImage;
  Ref<Label> nameText;  // a small one has none
  LAYOUT_OF(ViewBase, PvpRankIconImage, baseImage, nameText);
  void SetIcon(int rank);
  Task<> PlayRankUpAnimation(int nextRank);
};

// How the player stands: his rank and the way to the next, his place, his strength.
class PvpStandingView : public ViewBase {
 public:
  Ref<PvpRankIconImage> rank;
  Ref<GaugeBar> gauge;
  Ref<Label> offsetPointText, rankingText, battlePowerText;
  LAYOUT_OF(ViewBase, PvpStandingView, rank, gauge, offsetPointText, rankingText, battlePowerText);
  void SetData(const PvpData& data);
};

// How many matches are left today, free ones first. It follows the store.
class PvpTicketView : public ViewBase {
 public:
  Ref<Label> titleText, countText;
  LAYOUT_OF(ViewBase, PvpTicketView, titleText, countText);
  void OnStart() override;
};

// One of the player's team: there, missing, or a place that opens later.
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

// A still of the boost, on its canvas group: dark when the player lacks it. A long press shows more of it.
class PvpBoostStillIconView : public ViewBase {
 public:
  Ref<RewardIconView> icon;
  Ref<Label> boostText;  // a small one has none
  LAYOUT_OF(ViewBase, PvpBoostStillIconView, icon, boostText);
  void SetData(const PvpBoostStillData::Still& still);
  void OnStart() override;

 private:
  MasterStillId id;
};

}  // namespace Velnor
