#pragma once
#include <map>

#include "battle/hud/status.h"

namespace Velnor::Battle::UI {

// A number over a fighter's head: how much, and what kind of blow it was.
class DamageView : public ViewBase {
 public:
  Ref<Label> number, mark;
  LAYOUT_OF(ViewBase, DamageView, number, mark);
  void Show(const DamageData& damage);
  Rect Area() const;  // that it takes up, about its place

 private:
  Tween pop;
};

// What floats over the field: for each fighter who is hit a gauge, and his numbers, the newest at the bottom. Older ones make room, over
// a crowd too. All of it stays for the same real time, whatever the speed of the fight.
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
    float rise = 0;  // to make room
  };
  struct Fighter {
    Ref<Object> avatar;
    Vec3 lastPlace;  // he may be gone before his numbers are
    Floating gauge;
    std::vector<Floating> numbers;  // the newest first
  };
  Fighter& Find(InstanceId fighter, const Ref<Object>& avatar);
  static Ref<Object> Take(std::vector<Ref<Object>>& pool, const Ref<Object>& prefab);
  void PlaceAll();

  std::map<InstanceId, Fighter> fighters;
  std::vector<Ref<Object>> gauges, numbers;  // free ones
};

}  // namespace Velnor::Battle::UI
