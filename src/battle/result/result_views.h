#pragma once
#include <map>

#include "battle/result/result.h"
#include "common/velnor.h"
#include "engine/motion/timeline.h"
#include "engine/text/label.h"
#include "ui/experience.h"
#include "ui/gauge_bar.h"
#include "ui/num_image.h"
#include "ui/reward.h"
#include "ui/velnor_button.h"

// Parts of the result screen. Play() animates them, Settle() shows the final state immediately.
namespace Velnor::Battle {

// Rank, remaining time and remaining HP.
class ResultWinClearRankView : public ViewBase, public IClipEvents {
 public:
  Ref<Label> clearTimerText, hpText;
  Ref<GaugeBar> rankGauge;
  std::vector<Ref<Object>> rankMarks;  // from B to SSS, lit when the gauge reaches them
  Ref<Image> rankIcon;
  Ref<Timeline> stamp;
  LAYOUT_OF(ViewBase, ResultWinClearRankView, clearTimerText, hpText, rankGauge, rankMarks, rankIcon, stamp);

  void Initialize(const ResultWinSceneArguments& arguments, int limitTime);
  Task<> Play();
  void Settle();
  void OnClipEvent(const std::string& name, int number) override;

 private:
  float Target() const {
    return static_cast<float>(rankMarks.size() - static_cast<std::size_t>(rank)) / static_cast<float>(rankMarks.size());
  }
  void ShowGauge(float amount);
  void ShowValues(float share);
  void ShowRank();
  Task<> LoadIcon(std::string name);
  int hp = 0, rank = 0;
  float time = 0;
};

// Mission: star, description and reward.
class QuestMissionObjectView : public ViewBase {
 public:
  Ref<Label> descriptionText, rewardText;
  Ref<Object> starOn, edge;
  Ref<Timeline> timeline;
  LAYOUT_OF(ViewBase, QuestMissionObjectView, descriptionText, rewardText, starOn, edge, timeline);
  void SetDescription(const std::string& text) { descriptionText->text = text; }
  void SetReward(const CommonItem& reward);
  void SetCleared(bool isClear);
  Task<> PlayClearAnimation();
  void CancelClearAnimation();
};

class ResultWinClearMissionsView : public ViewBase {
 public:
  std::vector<Ref<QuestMissionObjectView>> missions;
  LAYOUT_OF(ViewBase, ResultWinClearMissionsView, missions);
  void SetMissions(const Quest& before, const Quest& now);
  Task<> Play();
  void Settle();

 private:
  std::map<std::size_t, int> newMissions;  // missions completed in this battle: row, number
};

class ResultWinExpCharacterIconView : public ResultExpView {
 public:
  Ref<Image> back, face, frame;
  LAYOUT_OF(ResultExpView, ResultWinExpCharacterIconView, back, face, frame);
  void SetCharacterData(const Model::Character::CharacterData& before, const Model::Character::CharacterData& now);

 private:
  Subscription imageLoad;
};

// Experience of the party members, side by side.
class ResultWinExpView : public ViewBase {
 public:
  std::vector<Ref<ResultWinExpCharacterIconView>> expCharacterIconViews;
  LAYOUT_OF(ViewBase, ResultWinExpView, expCharacterIconViews);
  void SetCharacterData(const std::vector<Model::Character::CharacterData>& before,
                        const std::vector<Model::Character::CharacterData>& now);
  Task<> Play();
  void Settle();
};

// Reward box that lands, opens, and shows its content.
class ResultDropItemIconView : public ViewBase, public IClipEvents {
 public:
  Ref<Image> box;
  Ref<RewardIconView> item;
  Ref<Label> itemText;
  Ref<Object> rarityEffect;
  LAYOUT_OF(ViewBase, ResultDropItemIconView, box, item, itemText, rarityEffect);
  void Show(const CommonItem& data);
  Task<> Play();
  void Settle();
  void OnClipEvent(const std::string& name, int number) override;

 private:
  void ShowBox(bool isOpen);
  Timeline& Motion() { return *object->Get<Timeline>(); }  // on the same object; an event of its clip opens the box
  bool isRare = false;
};

}  // namespace Velnor::Battle
