/*
 * Works out how a gain of experience spreads over levels and animates it on two gauges. Set stores
 * the progress and shows its start, so it has to come before Play or Settle, which both draw
 * through Show.
 */
#include "ui/experience.h"

#include "common/text_manager.h"
#include "datastore/player_levels.h"
#include "media/sound_manager.h"

namespace Velnor {

static float CalcExpRate(int exp, int begin, int end) {
  // Experience 150 between 100 and 300 gives 0.25.
  return end > begin ? Clamp01(static_cast<float>(exp - begin) / static_cast<float>(end - begin)) : 1;  // the last level is full
}

LevelProgress LevelProgress::OfPlayer(int expBefore, int expNow) {
  using namespace PlayerLevelsExtensions;
  const int from = FindLevelFromExp(expBefore), to = FindLevelFromExp(expNow);
  // Without a record for the next level, the level is the last one and counts as full.
  const auto part = [](int level, int exp) {
    return FindRecordFromLevel(level + 1) ? CalcExpRate(exp, FindLevelExpFromLevel(level), FindNextLevelExpFromLevel(level)) : 1;
  };
  return {from, to, part(from, expBefore), part(to, expNow)};
}
LevelProgress LevelProgress::OfCharacter(const Model::Character::CharacterData& before, const Model::Character::CharacterData& now) {
  const auto part = [](auto& one) { return one.IsMaxLevel() ? 1 : CalcExpRate(one.OffsetExp, 0, one.OffsetNextExp); };
  return {before.Level, now.Level, part(before), part(now)};
}

void ResultExpView::Set(const LevelProgress& next, bool ofPlayer, std::function<std::string(int, float)> texts) {
  progress = next;
  isPlayer = ofPlayer;
  expOf = std::move(texts);
  levelUpEffect->SetActive(false);
  expGaugeCurrent->amount = progress.From;
  Show(progress.FromLevel, progress.From);
}

void ResultExpView::Show(int level, float part) {
  lvText->text = isPlayer ? std::to_string(level) : TextManager::Format("COMMON_LEVEL_VALUE", level);
  if (expText) expText->text = expOf ? expOf(level, part) : "";
  expGaugeRiseUp->amount = part;
  // Within the first level, the gauge for the earlier experience keeps its start value. On later
  // levels it is emptied, because that experience belongs to a level already passed.
  if (level == progress.FromLevel) return;
  levelUpEffect->SetActive(true);
  lvText->color = {1, 0.757f, 0.271f};
  expGaugeCurrent->amount = 0;
}

Task<> ResultExpView::Play() {
  // Measures the gain in levels: from level 3 at 0.5 to level 5 at 0.25, the total is 2 + 0.25 -
  // 0.5 = 1.75. A character then takes 0.15 seconds per level, times 3, so 0.45 seconds; many
  // levels take at least 0.1 seconds each.
  const auto levels = static_cast<float>(progress.ToLevel - progress.FromLevel);
  const float total = levels + progress.To - progress.From, secondsPerLevel = std::max(0.3f / std::max(levels, 1.0f), 0.1f);
  int shown = progress.FromLevel;
  co_await Tween(this, isPlayer ? 0.3f : secondsPerLevel * (levels + 1), [=, this](float share) mutable {
    const float at = progress.From + total * share;
    // The cap matters if the last level ends full: without it, a part of 1 would count as one more
    // level.
    const int passed = std::min(ToInt(at), progress.ToLevel - progress.FromLevel);
    if (progress.FromLevel + passed > shown) PlaySE(SEType::SeCmEvtPos);
    shown = progress.FromLevel + passed;
    // Ends on the exact target, free of rounding errors.
    Show(shown, share == 1 ? progress.To : at - static_cast<float>(passed));
  });
}
void ResultExpView::Settle() { Show(progress.ToLevel, progress.To); }

Task<> WithCountingSound(Task<> play) {
  const auto& sound = SoundManager::Instance()->SE;
  sound->PlayLoop(SEType::SePvpRoulette);
  co_await std::move(play);
  sound->Stop();
}

}  // namespace Velnor
