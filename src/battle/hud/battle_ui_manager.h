#pragma once
#include <map>

#include "battle/hud/status.h"

namespace Velnor::Battle::UI {

// Damage number above a fighter, with labels such as "critical".
class DamageView : public ViewBase {
 public:
  Ref<Label> number, mark;
  LAYOUT_OF(ViewBase, DamageView, number, mark);
  void Show(const DamageData& damage);
  Rect Area() const;  // occupied area, relative to its position

 private:
  Tween pop;
};

// HP gauges and damage numbers above the fighters. The newest number is at the bottom; older ones move up to avoid overlaps, also between
// fighters. All are shown for the same real time, independent of the battle speed.
class BattleUIManager : public VorbexBase, public IUpdateGaugeHandler, public IDamageDrawHandler {
 public:
  Ref<Object> hpGaugePrefab, damagePrefab;
  LAYOUT_OF(VorbexBase, BattleUIManager, hpGaugePrefab, damagePrefab);

  using Component::OnDraw;
  void OnDraw(InstanceId fighter, Ref<Object> avatar, const HpChange& hp) override;
  void OnDrawBoss(const HpChange& hp) override;
  void OnDraw(InstanceId fighter, Ref<Object> avatar, const DamageData& damage) override;

  void OnCreate() override;
  void OnDestroy() override;
  void OnLateFrame() override;

 private:
  struct Floating {
    Ref<Object> shown;
    double endTime = 0;
    float rise = 0;  // upward offset that avoids overlaps
  };
  struct Fighter {
    Ref<Object> avatar;
    Vec3 lastPlace;  // last known position, since the numbers can outlast the fighter
    Floating gauge;
    std::vector<Floating> numbers;  // newest first
  };
  Fighter& Find(InstanceId fighter, const Ref<Object>& avatar);
  static Ref<Object> Take(std::vector<Ref<Object>>& pool, const Ref<Object>& prefab);
  void PlaceAll();

  std::map<InstanceId, Fighter> fighters;
  std::vector<Ref<Object>> gauges, numbers;  // unused objects
};

}  // namespace Velnor::Battle::UI
