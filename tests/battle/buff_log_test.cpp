/*
 * Drives a BuffLogPresenter through scripted time and checks which message and which icons it
 * shows. The fixture installs its own battle clock, loads three message texts and gives the log
 * bare components. The tests add and remove buffs, then call After, which advances clock and
 * frames together and returns the visible state as one string, such as "防御力300ダウン|2": the message,
 * a bar, then the category numbers of the icon row.
 */
#include "battle/hud/buff_log.h"

#include "battle/battle_facts.h"
#include "common/constants/battle.h"
#include "datastore/data_store_test.h"
#include "masterdata/tables/battle.h"

namespace Velnor::Battle::UI {
namespace {

using Category = MasterConst::BuffEffectCategory;

// At namespace scope because the provider lambda captures nothing and the static Buff reads the
// time; the constructor resets it for each test.
BattleFacts facts;

// The components of the log, without their layout.
class BuffLog : public DataStoreTest {
 protected:
  BuffLog() {
    facts = {};
    BattleServiceLocator::GetBattleDataProvider = []() -> IBattleDataProvider* { return &facts; };
    LoadRows<ParameterEffectLogs>({{.Id = 1, .EffectCategory = 2, .IsRate = 1, .Text = "攻撃力{0}%アップ"},
                                   {.Id = 2, .EffectCategory = 3, .PlusMinus = 1, .Text = "防御力{0}ダウン"},
                                   {.Id = 3, .EffectCategory = 4, .IsRate = 1, .Text = "会心率{0}%アップ"}});
    log.line = Make<CanvasGroup>()->object;
    log.lineGround = Make<Image>();
    log.lineIcon = Make<Image>();
    log.lineText = Make<Label>();
    for (int i = 0; i < 2; ++i) log.icons.push_back(Make<Image>());
  }
  ~BuffLog() override { BattleServiceLocator::Destroy(); }

  // The limit counts from the battle time of this call, not from Add. With 0 seconds the buff has
  // no time limit.
  static BuffPointer Buff(Category category, bool isRate, int value, int seconds = 0) {
    const BuffEffectCondition condition{.HasTimeLimit = seconds > 0, .EffectTime = seconds};
    auto buff =
        std::make_shared<BuffEffect>(condition, BuffEffectParameter{.Category = category, .IsRate = isRate, .Value = value});
    buff->SetBuffStartTime(facts.time);
    return buff;
  }

  // Returns the text line and the categories of the icon row after this time.
  std::string After(float seconds) {
    for (float left = seconds; left > 0; left -= 0.05f) {
      // The clock moves before the frame, so the components see the new time.
      facts.time += 0.05f;
      Run(0.05f);
    }
    std::string shown = (log.line->IsActive() ? log.lineText->text : "") + "|";
    for (auto& buff : log.Row()) shown += std::to_string(static_cast<int>(buff->Parameter.Category));
    return shown;
  }

  BuffLogPresenter& log = *Make<BuffLogPresenter>();
};

TEST_F(BuffLog, ShowsOneMessageAtATimeAndKeepsIconsOfActiveBuffs) {
  const auto attack = Buff(Category::Attack, true, 1550), defense = Buff(Category::Defense, false, -300);
  EXPECT_EQ(After(0.1f), "|");
  log.Add(attack);
  log.Add(defense);
  // The second message waits while the first is shown, and the first buff gets its icon only after
  // its own message.
  EXPECT_EQ(After(2.8f), "攻撃力15.5%アップ|");
  EXPECT_EQ(After(0.8f), "防御力300ダウン|2");
  log.Remove(defense);
  EXPECT_EQ(After(1), "防御力300ダウン|2") << "a message stays for its full time, even if its buff is removed";
  EXPECT_EQ(After(2.5f), "|2") << "a removed buff gets no icon";

  const auto critical = Buff(Category::CriticalProbability, true, 1000);
  log.Add(critical);
  log.Add(defense);
  log.Remove(defense);
  EXPECT_EQ(After(3.6f), "|42") << "newest first; no message for a buff that was removed while it waited";
  log.Remove(attack);
  EXPECT_EQ(After(0.1f), "|4");

  TakeEvents();
  log.Add(Buff(Category::Freeze, false, 1));
  EXPECT_EQ(After(0.1f), "|4") << "this buff has an icon, but no message";
}

TEST_F(BuffLog, ShowsActiveBuffsAfterAChangeOfCharacter) {
  After(0.1f);
  log.Add(Buff(Category::Attack, true, 100));
  facts.time = 100;
  const auto past = Buff(Category::Attack, true, 100, 5), present = Buff(Category::CriticalProbability, true, 100, 5);
  // This buff ran from 90 to 95, so at 100 it is over and gets no icon. The other one lasts until
  // 105 and has about 2.2 s left at the last check.
  past->SetBuffStartTime(90);
  log.SetBuffList({past, present});
  EXPECT_EQ(After(0.1f), "|4");
  EXPECT_EQ(log.icons[0]->color.a, 1);
  After(2.7f);
  EXPECT_LT(log.icons[0]->color.a, 1) << "the icon blinks before its buff ends";
}

}  // namespace
}  // namespace Velnor::Battle::UI
