#pragma once
#include "battle/battle.h"
#include "common/constants/characters.h"
#include "common/velnor.h"
#include "ui/gauge_bar.h"
#include "ui/num_image.h"
#include "ui/velnor_button.h"

namespace Velnor::Battle::UI {

using namespace Server::Const;

// HP gauge. Lost HP remain visible for a moment.
class HPGaugeView : public ViewBase {
 public:
  Ref<GaugeBar> gauge, trail;
  Ref<Image> attributeImage;
  LAYOUT_OF(ViewBase, HPGaugeView, gauge, trail, attributeImage);

  void SetDrawData(int nowHp, int prevHp, int maxHp, MasterConst::Attribute attribute, Color hpGaugeColor);
  Task<> RiseUpHp();  // fills up during the boss's entrance

 private:
  Tween fall, rise;  // fall: lost HP after a hit; rise: entrance of the boss
};

void ShowAttribute(Image& image, MasterConst::Attribute attribute);

// Status of the player's character.
class PlayerStatusView : public ViewBase {
 public:
  Ref<Image> characterButtonImage, attributeIconImage;
  Ref<HPGaugeView> hpGauge;
  Ref<NumImage> currentHpNumImage, maxHpNumImage;
  LAYOUT_OF(ViewBase, PlayerStatusView, characterButtonImage, attributeIconImage, hpGauge, currentHpNumImage, maxHpNumImage);

  void Initialize(MasterConst::Attribute attribute, int hp, int maxHp);
  virtual void LoadCharacterIcon(const std::string& iconName);
  void UpdateHp(int hp);  // animated
  void SetHp(int hp);     // without animation

 protected:
  Subscription charaIconDisposable;

 private:
  int maxHp = 0, previousHp = 0;
  Tween tweener;
};

// Status of a member in reserve. A tap substitutes it, once its waiting time is over.
class ReserveStatusView : public PlayerStatusView {
 public:
  Ref<Label> nameText;
  Ref<VelnorButton> characterButton;
  Ref<GaugeBar> coolTimeGauge;
  Ref<Object> knockOutImage, coolingImage;
  Ref<NumImage> numImage;
  LAYOUT_OF(PlayerStatusView, ReserveStatusView, nameText, characterButton, coolTimeGauge, knockOutImage, coolingImage, numImage);

  Stream<> OnClick() const { return characterButton->OnClick(); }
  void LoadCharacterIcon(const std::string& iconName) override;
  void SetActive(bool isActive);  // false: knocked out
  void SetWaitEndTime(float waitEndTime);
  void OnFrame() override;

 private:
  float waitEndTime = 0, targetWaitTime = 0;  // targetWaitTime: full duration of the waiting time
};

// Name and HP gauge of the boss.
class BossStatusView : public ViewBase {
 public:
  Ref<Object> root, bossIcon;  // bossIcon follows the boss on the field
  Ref<HPGaugeView> bossHPGaugeView;
  Ref<Label> bossNameText;
  Ref<Image> attributeImage;
  LAYOUT_OF(ViewBase, BossStatusView, root, bossIcon, bossHPGaugeView, bossNameText, attributeImage);

  void SetStatus(const std::string& bossName, MasterConst::Attribute attribute);
  Task<> RiseUpGaugeAsync();
  void DrawBoss(const HpChange& hp);
  void FollowBossIcon(std::function<Vec3()> getPosition);  // position on the battlefield
  void DeactiveBossIcon() { bossIcon->SetActive(false); }
  void OnLateFrame() override;

 private:
  std::function<Vec3()> getPosition;
};

}  // namespace Velnor::Battle::UI
