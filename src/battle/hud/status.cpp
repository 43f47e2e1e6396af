/*
 * Draws HP gauges, member status and the boss display. Both the player's and the boss's HP end up
 * in HPGaugeView::SetDrawData(), which sets the gauge at once and lets a trail shrink after it.
 * Reserve members also compare their waiting time with the battle clock each frame.
 */
#include "battle/hud/status.h"

#include "battle/hud/hud.h"
#include "ui/icon_loader.h"

namespace Velnor::Battle::UI {

static constexpr float trailTime = 0.5f, hpAnimationTime = 0.2f, riseTime = 1;

// A maximum of 0 gives an empty gauge instead of a division by zero.
static float Share(int now, int max) { return max > 0 ? Clamp01(static_cast<float>(now) / static_cast<float>(max)) : 0; }

void ShowAttribute(Image& image, MasterConst::Attribute attribute) {
  const bool hasIcon = attribute != MasterConst::Attribute::None;
  image.SetEnabled(hasIcon);
  if (hasIcon) image.sprite = ImageLoader::GetBattleAttributeIcon("icon_chara_attribute_" + std::to_string(static_cast<int>(attribute)));
}

// ---------------------------------------------------------------- HP gauge

void HPGaugeView::SetDrawData(int nowHp, int prevHp, int maxHp, MasterConst::Attribute attribute, Color hpGaugeColor) {
  fall.Kill();
  // The entrance animates the same gauge towards 1, so it has to end before the real share is set.
  rise.Complete();  // a hit during the entrance ends its animation
  gauge->amount = Share(nowHp, maxHp);
  gauge->color = hpGaugeColor;
  // A second hit while the trail still shrinks starts from its current, longer amount. If the
  // trail is at 0.7 and prevHp gives 0.6, it stays at 0.7 and falls from there.
  trail->amount = std::max(trail->amount, Share(prevHp, maxHp));
  fall = Change(*trail, trail->amount, gauge->amount, trailTime);
  if (attributeImage) ShowAttribute(*attributeImage, attribute);
}

Task<> HPGaugeView::RiseUpHp() {
  fall.Kill();
  gauge->amount = 0;
  trail->amount = 0;
  rise = Change(*gauge, gauge->amount, 1, riseTime);
  co_await rise;
}

// ---------------------------------------------------------------- members

void PlayerStatusView::Initialize(MasterConst::Attribute attribute, int hp, int maxHp) {
  if (attributeIconImage) ShowAttribute(*attributeIconImage, attribute);
  this->maxHp = maxHp;
  tweener.Kill();
  // SetDrawData() never shortens the trail at once, so without this reset the gauge would show the
  // HP set before as a loss.
  hpGauge->trail->amount = 0;
  SetHp(previousHp = hp);
  if (maxHpNumImage) maxHpNumImage->SetNum(maxHp);
}

void PlayerStatusView::LoadCharacterIcon(const std::string& iconName) {
  charaIconDisposable = IconLoader::Load(ImageKind::CharacterBattleIcon, iconName, *characterButtonImage);
}

void PlayerStatusView::UpdateHp(int hp) {
  tweener.Kill();
  // previousHp takes the new target at once. If HP go from 100 to 80 and a hit to 60 follows
  // during the count, the new count runs from 80 to 60, wherever the old one stopped.
  tweener = Count(this, std::exchange(previousHp, hp), hp, hpAnimationTime, [this](int now) { SetHp(now); });
}

void PlayerStatusView::SetHp(int hp) {
  hp = std::max(0, hp);
  const float share = Share(hp, maxHp);
  static constexpr Color low{1, 0.757f, 0.271f}, last{1, 0.294f, 0.243f};
  // Passes hp as prevHp too, so the trail comes only from what it already shows. Of 1000 HP, 299
  // gives the low color and 149 the last one; exactly 300 keeps the default.
  hpGauge->SetDrawData(hp, hp, maxHp, MasterConst::Attribute::None,
                       share < 0.15f ? last : share < 0.3f ? low : Color());
  if (currentHpNumImage) currentHpNumImage->SetNum(hp);
}

void ReserveStatusView::LoadCharacterIcon(const std::string& iconName) {
  charaIconDisposable = IconLoader::LoadCharacterIcon(iconName, *characterButtonImage);
}

void ReserveStatusView::SetActive(bool isActive) {
  characterButton->SetInteractable(isActive);
  knockOutImage->SetActive(!isActive);
}

void ReserveStatusView::SetWaitEndTime(float waitEndTime) {
  const auto* provider = BattleServiceLocator::GetBattleDataProvider();
  this->waitEndTime = waitEndTime;
  // Measured from the moment of the call, so call it when the waiting starts. With an end at 30
  // and a clock at 20, the duration is 10; at 26 the gauge shows 1 - 4 / 10 = 0.6.
  targetWaitTime = provider ? waitEndTime - provider->CurrentTime() : 0;
}

void ReserveStatusView::OnFrame() {
  PlayerStatusView::OnFrame();
  const auto* provider = BattleServiceLocator::GetBattleDataProvider();
  const float left = provider ? waitEndTime - provider->CurrentTime() : 0;
  // A knocked-out member shows no waiting time, even if some is left.
  const bool isCooling = left > 0 && !knockOutImage->IsActive();
  coolingImage->SetActive(isCooling);
  numImage->object->SetActive(isCooling);
  coolTimeGauge->amount = isCooling && targetWaitTime > 0 ? 1 - Clamp01(left / targetWaitTime) : 1;
  if (isCooling) numImage->SetNum(ToInt(std::ceil(left)));
}

// ---------------------------------------------------------------- boss

void BossStatusView::SetStatus(const std::string& bossName, MasterConst::Attribute attribute) {
  bossNameText->text = bossName;
  ShowAttribute(*attributeImage, attribute);
}

Task<> BossStatusView::RiseUpGaugeAsync() {
  root->SetActive(true);
  co_await bossHPGaugeView->RiseUpHp();
}

void BossStatusView::DrawBoss(const HpChange& hp) {
  bossHPGaugeView->SetDrawData(hp.NowHp, hp.PrevHp, hp.MaxHp, hp.Attribute, hp.HpGaugeColor);
}

void BossStatusView::FollowBossIcon(std::function<Vec3()> getPosition) {
  this->getPosition = std::move(getPosition);
  bossIcon->SetActive(true);
}

void BossStatusView::OnLateFrame() {
  // Runs each frame because the boss moves; a hidden icon skips the position call.
  if (getPosition && bossIcon->IsActive()) bossIcon->SetLocalPosition(GetViewportPosition(*bossIcon->Parent(), getPosition()));
}

}  // namespace Velnor::Battle::UI
