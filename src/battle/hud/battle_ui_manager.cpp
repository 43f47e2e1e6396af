/*
 * Shows HP gauges and damage numbers over the heads of fighters and takes them away after a fixed
 * real time. Events from the bus reach the OnDraw overloads, which record the object in the entry
 * of its fighter. PlaceAll then computes the positions afresh, and again in each late frame, so
 * that they follow moving avatars. Objects circulate between these entries and two pools: Take
 * hands them out, and OnLateFrame puts them back when their time is up. Boss HP bypasses all this
 * and goes straight to the boss view.
 */
#include "battle/hud/battle_ui_manager.h"

#include "battle/hud/hud.h"
#include "battle/rules/damage.h"
#include "common/text_manager.h"
#include "engine/core/clock.h"
#include "engine/scene/template.h"
#include "framework/events.h"

namespace Velnor::Battle::UI {

static constexpr double shownFor = 0.75;  // seconds
static constexpr std::size_t maxNumbers = 6;  // for each fighter
static constexpr Vec2 overHead{0, 245};   // offset of the gauge from the position of its fighter, in layout units
static constexpr Vec2 fromEdge{80, 130};  // minimum distance of the gauge from the sides and the top of the screen

// ---------------------------------------------------------------- damage number

void DamageView::Show(const DamageData& damage) {
  struct Look {
    float size, popScale;
    Color color;
  };
  static constexpr Color white, gold{1, 0.757f, 0.271f}, grey{0.788f, 0.8f, 0.839f}, teal{0.18f, 0.769f, 0.714f};
  // The first match wins, so a heal ignores the other flags, and critical or weak outranks guard
  // or resist: a guarded critical hit appears in gold at size 64.
  const Look look = damage.IsHeal                         ? Look{40, 1.25f, teal}
                    : damage.IsCritical || damage.IsWeak  ? Look{64, 1.35f, gold}
                    : damage.IsGuard || damage.IsRegist   ? Look{30, 1, grey}
                                                          : Look{40, 1.25f, white};
  number->text = TextManager::Format("COMMON_SET_COMMA", damage.Damage);
  number->fontSize = look.size;
  number->color = look.color;
  std::string marks;
  for (const auto& [applies, key] : {std::pair(damage.IsCritical, "BATTLE_DAMAGE_CRITICAL"), {damage.IsWeak, "BATTLE_DAMAGE_WEAK"},
                                  {damage.IsGuard, "BATTLE_DAMAGE_GUARD"}, {damage.IsRegist, "BATTLE_DAMAGE_RESIST"}})
    if (applies && !damage.IsHeal) marks += (marks.empty() ? "" : " ") + Text(key);
  mark->text = marks;
  mark->color = look.color;
  mark->object->transform.position.y = look.size / 2 + 10;
  object->transform.scale = {1, 1, 1};
  // A pooled object can come back with its old pop unfinished, and that tween would compete with
  // the new one for the scale.
  pop.Kill();
  pop = Sequence(this).Append(Scale(object, look.popScale, 0.1f)).Append(Scale(object, 1, 0.06f)).SetUnscaled();
}

// The width is an estimate: 0.6 of the font size for each char. Five characters at size 40 give x
// from -60 to 60 and y from -16 to 16; a label raises the top to 60.
Rect DamageView::Area() const {
  const float size = number->fontSize, width = size * 0.6f * static_cast<float>(number->text.size());
  const float above = mark->text.empty() ? 0 : 44;  // space for the label
  return {-width / 2, -0.4f * size, width, 0.8f * size + above};
}

// ---------------------------------------------------------------- gauges and damage numbers

void BattleUIManager::OnCreate() {
  VorbexBase::OnCreate();
  hpGaugePrefab->SetActive(false);
  damagePrefab->SetActive(false);
  Events::AddHandler(*this);
}
void BattleUIManager::OnDestroy() {
  Events::RemoveHandler(*this);
  VorbexBase::OnDestroy();
}

BattleUIManager::Fighter& BattleUIManager::Find(InstanceId fighter, const Ref<Object>& avatar) {
  Fighter& found = fighters[fighter];
  found.avatar = avatar;
  return found;
}

// The caller holds the object until it puts it back into the same pool. A copy is made only when
// the pool is empty.
Ref<Object> BattleUIManager::Take(std::vector<Ref<Object>>& pool, const Ref<Object>& prefab) {
  Ref<Object> taken;
  if (pool.empty()) {
    taken = &Copy(*prefab);
  } else {
    taken = pool.back();
    pool.pop_back();
  }
  taken->SetActive(true);
  return taken;
}

void BattleUIManager::OnDraw(InstanceId fighter, Ref<Object> avatar, const HpChange& hp) {
  Fighter& found = Find(fighter, avatar);
  if (!found.gauge.shown) found.gauge.shown = Take(gauges, hpGaugePrefab);
  found.gauge.endTime = unscaledClock.Now() + shownFor;
  found.gauge.shown->Get<HPGaugeView>()->SetDrawData(hp.NowHp, hp.PrevHp, hp.MaxHp, hp.Attribute, hp.HpGaugeColor);
  PlaceAll();
}

void BattleUIManager::OnDrawBoss(const HpChange& hp) {
  if (const auto boss = Events::GetReference<BossStatusView>()) boss->DrawBoss(hp);
}

void BattleUIManager::OnDraw(InstanceId fighter, Ref<Object> avatar, const DamageData& damage) {
  Fighter& found = Find(fighter, avatar);
  // The pool is used from its end, so the object retired here is the one that Take returns below:
  // the seventh number of a fighter replaces its oldest.
  if (found.numbers.size() >= maxNumbers) {
    found.numbers.back().shown->SetActive(false);
    numbers.push_back(found.numbers.back().shown);
    found.numbers.pop_back();
  }
  const auto shown = Take(numbers, damagePrefab);
  shown->SetIndex(1 << 30);  // in front of the older ones
  shown->Get<DamageView>()->Show(damage);
  found.numbers.insert(found.numbers.begin(), {shown, unscaledClock.Now() + shownFor});
  PlaceAll();
}

void BattleUIManager::PlaceAll() {
  struct PlacedNumber {
    Floating* number;
    Vec2 at;  // position without overlaps
  };
  std::vector<PlacedNumber> placed;
  const Vec2 halfScreen = damagePrefab->Parent()->Size() * 0.5f;
  for (auto& [_, fighter] : fighters) {
    if (fighter.avatar) fighter.lastPlace = fighter.avatar->WorldPosition();
    Vec2 head = GetViewportPosition(*damagePrefab->Parent(), fighter.lastPlace) + overHead;
    // Must be tested before the clamp, which pulls x inside the screen. With a parent 1280 wide, a
    // head at 700 is hidden, while one at 600 is shown at 560.
    const bool isSeen = std::abs(head.x) < halfScreen.x;
    // Stays inside the screen, even if the fighter is launched higher.
    head = {std::clamp(head.x, fromEdge.x - halfScreen.x, halfScreen.x - fromEdge.x), std::min(head.y, halfScreen.y - fromEdge.y)};
    if (fighter.gauge.shown) {
      fighter.gauge.shown->SetActive(isSeen);
      fighter.gauge.shown->SetLocalPosition(head);
    }
    for (Floating& number : fighter.numbers)
      if (isSeen) placed.push_back({&number, head + Vec2(0, 38)});  // above the gauge
      else number.shown->SetActive(false);
  }
  // Newest first: it stays at its position, and the older ones move up.
  std::ranges::sort(placed, std::greater(), [](const PlacedNumber& one) { return std::pair(one.number->endTime, one.number); });

  std::vector<Rect> occupied;
  for (auto& [number, at] : placed) {
    const Rect bounds = number->shown->Get<DamageView>()->Area();
    const auto area = [&] { return Rect{bounds.x + at.x + number->rise / 4, bounds.y + at.y + number->rise, bounds.width, bounds.height}; };
    // Each pass lifts the number 1 unit above an area it overlaps, then searches again, since the
    // new place may be taken too. With two unlabeled numbers of size 40 at one spot, the older
    // goes up by 16 + 16 + 1 = 33 and right by 8.25. The rise is kept between frames and only
    // grows, so numbers don't drop back when a lower one disappears.
    for (bool isFree = false; !isFree;) {
      const Rect now = area();
      const auto other = std::ranges::find_if(occupied, [&](const Rect& one) {
        return now.x < one.x + one.width && one.x < now.x + now.width && now.y < one.y + one.height && one.y < now.y + now.height;
      });
      isFree = other == occupied.end();
      if (!isFree) number->rise += other->y + other->height - now.y + 1;
    }
    occupied.push_back(area());
    number->shown->SetActive(occupied.back().y + occupied.back().height < halfScreen.y);  // hides numbers pushed off the screen
    number->shown->SetLocalPosition(at + Vec2(number->rise / 4, number->rise));
  }
}

void BattleUIManager::OnLateFrame() {
  const double now = unscaledClock.Now();
  const auto drop = [now](Floating& one, std::vector<Ref<Object>>& pool) {
    // A fighter without a gauge has no object here. The exchange below restores that state, so
    // OnDraw takes a new gauge next time and no object enters the pool twice.
    if (!one.shown || now < one.endTime) return false;
    one.shown->SetActive(false);
    pool.push_back(std::exchange(one.shown, {}));
    return true;
  };
  for (auto& [_, fighter] : fighters) {
    drop(fighter.gauge, gauges);
    std::erase_if(fighter.numbers, [&](Floating& number) { return drop(number, numbers); });
  }
  PlaceAll();
  // An entry stays while a gauge or number remains; a later hit creates it again.
  std::erase_if(fighters, [](auto& one) { return !one.second.gauge.shown && one.second.numbers.empty(); });
}

}  // namespace Velnor::Battle::UI
