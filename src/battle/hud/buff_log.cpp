/*
 * Announces new buffs one at a time as a line of text and then keeps them as a row of icons. A
 * buff moves from the waiting queue to the text line and on to the front of the row; ShowLines
 * drives these steps, and Remove can take the buff out at each of them. OnFrame draws the row
 * every frame, sliding icons to their places and blinking those about to end. After a change of
 * character, the row is filled directly, without text.
 */
#include "battle/hud/buff_log.h"

#include "battle/characters/character_presenter.h"
#include "engine/base/format.h"
#include "engine/core/clock.h"
#include "engine/motion/tween.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/battle.h"

namespace Velnor::Battle::UI {

static constexpr float lineTime = 3, hideTime = 0.4f, blinksFor = 3;  // seconds; blinksFor: before the end of a buff

// The sign is dropped, so the text itself must say up or down. A decimal appears only if needed: a
// rate of 1500 gives 15, and a plain -20 gives 20.
std::string ToMessage(const std::string& format, bool isRate, int value) {
  const int hundredths = std::abs(value) * (isRate ? 1 : 100);
  return Format(format, Format(hundredths % 100 ? "{0:F1}" : "{0:F0}", hundredths / 100.0));
}

// Returns a pointer into the table, or null if no row fits. Add and SetBuffList turn away buffs
// without a row, so ShowLines and OnFrame can use the result unchecked.
static const MasterData::ParameterEffectLogT* GetEffectLog(const BuffEffect& buff) {
  for (auto& row : MasterDataManager::Get<MasterData::ParameterEffectLogs>()) {
    if (row.EffectCategory == static_cast<int>(buff.Parameter.Category) && (row.PlusMinus == 0) == buff.IsPositive() &&
        (row.IsRate != 0) == buff.Parameter.IsRate)
      return &row;
  }
  LogWarning(Format("no log text for buffs of category {0}", static_cast<int>(buff.Parameter.Category)));
  return nullptr;
}
static std::shared_ptr<const Sprite> IconOf(const std::string& name) { return Sprite::Find("battle/buff/" + name); }

float BuffLogPresenter::TimeLeft(const BuffEffect& buff) {
  const auto* provider = BattleServiceLocator::GetBattleDataProvider();
  if (!buff.Condition.HasTimeLimit || !provider) return 1000;  // unlimited
  return buff.StartTime + static_cast<float>(buff.Condition.EffectTime) - provider->CurrentTime();
}

void BuffLogPresenter::Initialize() {
  line->SetActive(false);
  for (auto& icon : icons) icon->object->SetActive(false);
  first = icons.at(0)->object->transform.position;
}

void BuffLogPresenter::Add(const BuffPointer& buff) {
  if (!GetEffectLog(*buff)) return;
  waiting.push_back(buff);
  // While a line is shown, the running ShowLines gets to the new buff by itself.
  if (!shownBuff) showingLines = ShowLines();
}

void BuffLogPresenter::Remove(const BuffPointer& buff) {
  std::erase(waiting, buff);
  std::erase(row, buff);
  if (shownBuff == buff) shownBuff = nullptr;  // its text stays visible, but no icon follows
}

void BuffLogPresenter::OnChangedCharacter(CharacterPresenter& presenter) {
  SetBuffList(*presenter.Model().BuffRateCalculater->BuffList);
}

void BuffLogPresenter::SetBuffList(const std::vector<BuffPointer>& buffs) {
  showingLines = {};
  shownBuff = nullptr;
  waiting.clear();
  row.clear();
  line->SetActive(false);
  for (auto& buff : buffs)
    if (TimeLeft(*buff) > 0 && GetEffectLog(*buff)) row.push_back(buff);
}

Task<> BuffLogPresenter::ShowLines() {
  while (!waiting.empty()) {
    shownBuff = waiting.front();
    waiting.erase(waiting.begin());
    const auto* log = GetEffectLog(*shownBuff);
    lineIcon->sprite = IconOf(log->IconName);
    lineText->text = ToMessage(log->Text, shownBuff->Parameter.IsRate, shownBuff->Parameter.Value);
    // The end of the previous line disabled the text and shrank the ground to width 0, so both are
    // restored.
    lineText->SetEnabled(true);
    lineGround->object->transform.size = line->Size();
    line->SetActive(true);
    co_await Delay(lineTime);
    lineText->SetEnabled(false);
    co_await Resize(lineGround->object, {0, line->Size().y}, hideTime);
    line->SetActive(false);
    // Empty if Remove was called for this buff during the waits above.
    if (shownBuff) row.insert(row.begin(), std::exchange(shownBuff, nullptr));
  }
}

void BuffLogPresenter::OnFrame() {
  PresenterBase::OnFrame();
  static constexpr float width = 36;
  // The keys are plain addresses; a leftover entry could give its offset to a later buff at the
  // same address.
  std::erase_if(places, [this](auto& one) { return std::ranges::find(row, one.first, &BuffPointer::get) == row.end(); });
  for (std::size_t i = 0; i < icons.size(); ++i) {
    const bool isShown = i < row.size();
    icons[i]->object->SetActive(isShown);
    if (!isShown) continue;
    const Vec2 place(width * static_cast<float>(i), 0);
    Vec2& now = places.try_emplace(row[i].get(), place + Vec2(0, width)).first->second;  // new icons come from the line of text above
    // Covers a share of the remaining way: 0.4 of it in a frame of 0.02 s, so 36 becomes 21.6. The
    // limit of 1 prevents overshooting in frames longer than 0.05 s.
    now = now + (place - now) * std::min(1.0f, 20 * scaledClock.Frame());
    icons[i]->object->transform.position = first + Vec3(now);
    icons[i]->sprite = IconOf(GetEffectLog(*row[i])->IconName);
    const float left = TimeLeft(*row[i]);
    // Fades from opaque to clear twice per second: 2.3 s left gives 0.3 * 2 = 0.6. An overdue buff
    // stays invisible until it is removed.
    icons[i]->color.a = left < blinksFor ? std::fmod(std::max(0.0f, left), 0.5f) * 2 : 1;
  }
}

}  // namespace Velnor::Battle::UI
