/*
 * Shows how a match changed the player's ranking, rank points and experience. The presenter passes
 * the battle's arguments to the view, which fills each section with its starting values and keeps
 * it hidden. Play then slides the sections in one by one and animates the gauges. When it ends or
 * the player skips it, SetCompleteData puts everything into its final state, so a section with an
 * animation must know its end values from the start. The two gauge sections share a base class
 * that steps through the levels and calls virtual methods for the texts.
 */
#include "common/color_type.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/header_history.h"
#include "core/presented_scene.h"
#include "datastore/player_levels.h"
#include "datastore/pvp_data_store.h"
#include "datastore/user_data_store.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/vip.h"
#include "media/sound_manager.h"
#include "pvp/pvp_battle.h"
#include "pvp/pvp_parts.h"
#include "ui/character_skelar.h"
#include "ui/counting_label.h"
#include "ui/experience.h"
#include "ui/ui_direction.h"

namespace Velnor {

using Model::GetDataStore;
using Model::UserDataStore;

// Section of the result, whose lines appear one after another.
class PvPResultViewBase : public ViewBase {
 public:
  // The task lasts as long as the slide, so the caller can start the section's own animation after
  // it.
  Task<> SlideIn() {
    PlaySE(SEType::SeGchFixedM);
    object->SetActive(true);
    co_await object->Get<UIDirection>()->Play();
  }
};

class PvpBattleRankingView : public PvPResultViewBase {
 public:
  LAYOUT_OF(PvPResultViewBase, PvpBattleRankingView, beforeRankingText, afterRankingText);

  void SetData(const PvpData& before, const PvpData& after) {
    // A lower number is a better ranking: from 120 to 95 is Positive, from 95 to 120 is Negative,
    // and no change stays white. Having had no ranking before counts as better.
    const bool isBetter = !before.Ranking || after.Ranking < before.Ranking, isWorse = !isBetter && after.Ranking > before.Ranking;
    beforeRankingText->text = before.GetRankingText();
    afterRankingText->text = after.GetRankingText();
    afterRankingText->color = GetColor(isBetter ? ColorType::Positive : isWorse ? ColorType::Negative : ColorType::CommonWhiteText);
  }

 private:
  Ref<Label> beforeRankingText, afterRankingText;
};

// Section with a gauge. Its animation takes half a second, however many levels it passes.
class PvpBattleGaugeView : public PvPResultViewBase {
 public:
  LAYOUT_FIELDS(ViewBase, beforePointGauge, afterPointGauge, nextText, upImage)
  virtual void SetAfterData() { Show(progress.ToLevel, progress.To); }

 protected:
  // The progress must be stored before Show is called, because Show compares the level with
  // progress.FromLevel.
  void SetProgress(const LevelProgress& next) {
    progress = next;
    beforePointGauge->amount = progress.From;
    Show(progress.FromLevel, progress.From);
  }
  Task<> PlayGauge();
  virtual void Show(int level, float part);
  virtual std::string NextText(int level, float missingPart) const = 0;  // empty at the last level

 private:
  Ref<GaugeBar> beforePointGauge, afterPointGauge;  // beforePointGauge: the points before the match
  Ref<Label> nextText;
  Ref<Object> upImage;
  LevelProgress progress;
};

// The distance is measured in full gauges: from level 3 at 0.8 to level 5 at 0.5 it is 2 + 0.5 -
// 0.8 = 1.7. The steps fill 0.2, 1 and 0.5 of a gauge and take about 0.06, 0.29 and 0.15 seconds,
// together half a second.
Task<> PvpBattleGaugeView::PlayGauge() {
  const float totalLevels = static_cast<float>(progress.ToLevel - progress.FromLevel) + progress.To - progress.From;
  // Without progress the loop body never runs, which also avoids a division by zero; the gauge
  // stays as SetProgress left it.
  for (int level = progress.FromLevel; totalLevels > 0 && level <= progress.ToLevel; ++level) {
    const float from = level == progress.FromLevel ? progress.From : 0, to = level == progress.ToLevel ? progress.To : 1;
    co_await Tween(this, 0.5f * (to - from) / totalLevels, [=, this](float share) { Show(level, Lerp(from, to, share)); }, Ease::OutSine);
  }
}

// Draws one moment of the animation, with part running from 0 to 1 within the level. Above the
// starting level the gauge fills from empty again, so the mark of the old points no longer applies
// and is hidden, while upImage appears.
void PvpBattleGaugeView::Show(int level, float part) {
  afterPointGauge->amount = part;
  nextText->text = NextText(level, 1 - part);
  beforePointGauge->object->SetActive(level == progress.FromLevel);
  upImage->SetActive(level > progress.FromLevel);
}

// Rounds to the nearest point, so a float product just under 75 still gives 75.
static int PartOf(int points, float part) { return ToInt(std::round(static_cast<float>(points) * part)); }

// Section for the rank, which depends on all points ever won. The remaining points can be spent.
class PvpBattleRankView : public PvpBattleGaugeView {
 public:
  LAYOUT_OF(PvpBattleGaugeView, PvpBattleRankView, totalPvpPointText, afterGotPvpPointText, beforeGotPvpPointText, pvpRankIconImage);

  // Puts the old values on display and keeps the new ones for the animation and for SetAfterData.
  void SetData(const PvpData& before, const PvpData& after) {
    beforeRank = before.PvpRank;
    afterData = after;
    totalPvpPointText->Set(before.TotalPvpPoint);
    afterGotPvpPointText->Set(before.PvpPoint);
    beforeGotPvpPointText->text = TextManager::Format("COMMON_SET_COMMA", before.PvpPoint);
    pvpRankIconImage->SetIcon(before.PvpRank);
    SetProgress({before.PvpRank, after.PvpRank, before.RankRate(), after.RankRate()});
  }
  // The points count up first, then the gauge moves. The icon keeps the old rank until both are
  // done and is replaced only if the rank changed.
  Task<> PlayRankUpAnimation() {
    co_await WithCountingSound(PlayPoints());
    co_await WithCountingSound(PlayGauge());
    if (afterData.PvpRank != beforeRank) co_await pvpRankIconImage->PlayRankUpAnimation(afterData.PvpRank);
  }
  // Sets the same end values as the animation, so it completes a skipped one and leaves a finished
  // one as it is.
  void SetAfterData() override {
    PvpBattleGaugeView::SetAfterData();
    totalPvpPointText->Set(afterData.TotalPvpPoint).Complete();
    afterGotPvpPointText->Set(afterData.PvpPoint).Complete();
    pvpRankIconImage->SetIcon(afterData.PvpRank);
  }

 protected:
  std::string NextText(int rank, float missingPart) const override {
    using namespace PvpRanksExtensions;
    if (rank == FindMaxRank()) return "";
    // The difference between the two thresholds is the size of this rank. With thresholds of 300
    // and 500 it is 200 points, and a missing part of 0.25 gives 50 points to go.
    return TextManager::Format("PVP_RESULT_NEXT_RANK", PartOf(FindNextPoint(rank) - FindNextPoint(rank - 1), missingPart));
  }

 private:
  // Both counts start together, but only the total is waited for.
  Task<> PlayPoints() {
    afterGotPvpPointText->Set(afterData.PvpPoint);
    co_await totalPvpPointText->Set(afterData.TotalPvpPoint);
  }
  Ref<CountingLabel> totalPvpPointText, afterGotPvpPointText;
  Ref<Label> beforeGotPvpPointText;
  Ref<PvpRankIconImage> pvpRankIconImage;
  int beforeRank = 0;
  PvpData afterData;
};

class PvpBattleExpView : public PvpBattleGaugeView {
 public:
  LAYOUT_OF(PvpBattleGaugeView, PvpBattleExpView, levelText, gotExpText);

  // Both values are totals, so 1200 before and 1350 now show a gain of 150.
  void SetData(int beforeExp, int exp) {
    SetProgress(LevelProgress::OfPlayer(beforeExp, exp));
    gotExpText->text = TextManager::Format("PVP_RESULT_EXP", exp - beforeExp);
  }
  Task<> PlayGaugeAnimation() { return WithCountingSound(PlayGauge()); }

 protected:
  // The base class draws its start, each animation step and the end through Show, so the level
  // number set here always matches the gauge.
  void Show(int level, float part) override {
    levelText->text = std::to_string(level);
    PvpBattleGaugeView::Show(level, part);
  }
  std::string NextText(int level, float missingPart) const override {
    using namespace PlayerLevelsExtensions;
    // The last level is recognised by the lack of a record for the one after it.
    if (!FindRecordFromLevel(level + 1)) return "";
    return TextManager::Format("PVP_RESULT_NEXT_LEVEL",
                               PartOf(FindNextLevelExpFromLevel(level) - FindLevelExpFromLevel(level), missingPart));
  }

 private:
  Ref<Label> levelText, gotExpText;
};

class PvpResultView : public ViewBase {
 public:
  Ref<VelnorButton> skipButton, nextButton;
  LAYOUT_OF(ViewBase, PvpResultView, skipButton, nextButton, winObject, loseObject, people, characterSkelars, battleRankingView,
            battleRankView, battleExpView, pvpRankPtVipText, playerExpVipText);

  Task<> SetResult(PvpBattleArguments arguments);
  Task<> Play();
  void SetCompleteData();

 private:
  void SetVipData();
  std::array<Ref<Object>, 3> Blocks() const { return {battleRankingView->object, battleRankView->object, battleExpView->object}; }

  Ref<Object> winObject, loseObject, people;
  std::vector<Ref<CharacterSkelar>> characterSkelars;
  Ref<PvpBattleRankingView> battleRankingView;
  Ref<PvpBattleRankView> battleRankView;
  Ref<PvpBattleExpView> battleExpView;
  Ref<Label> pvpRankPtVipText, playerExpVipText;
};

void PvpResultView::SetVipData() {
  const int level = *GetDataStore<UserDataStore>().VipLevel;
  for (auto& text : {pvpRankPtVipText, playerExpVipText}) text->object->SetActive(level > 0);
  const auto vip = MasterDataManager::Get<MasterData::VipLevels>().ListByKey(level + 1);  // ids start at 1, levels at 0
  if (!vip) return;
  // The rates are stored in thousandths: 1500 is shown as 1.5.
  pvpRankPtVipText->text = TextManager::Format("PVP_RESULT_VIP_POINT", static_cast<float>(vip->PvpPointRate) * 0.001f);
  playerExpVipText->text = TextManager::Format("PVP_RESULT_VIP_EXP", static_cast<float>(vip->PvpExpRate) * 0.001f);
}

// The arguments are taken by value because a coroutine keeps its parameters in its own frame:
// reply and before refer into them and are still used after the loads have been awaited.
Task<> PvpResultView::SetResult(PvpBattleArguments arguments) {
  const auto& reply = arguments.SavePvpResponse;
  const PvpData& before = arguments.BeforePvpData;
  // Without UserPvp in the reply the old data serves as the new, so nothing moves. The new data
  // gets an empty character list, which is why the figures below are taken from before.
  const PvpData after = reply.UserPvp ? PvpData(*reply.UserPvp, reply.PvpRanking, {}, before.BattlePower) : before;
  const bool isWin = reply.IsPlayerWin;
  winObject->SetActive(isWin);
  loseObject->SetActive(!isWin);
  SetVipData();
  battleRankingView->SetData(before, after);
  battleRankView->SetData(before, after);
  // The end value comes from the user data store, which must therefore already include the
  // experience from this match.
  battleExpView->SetData(arguments.BeforeExp, *GetDataStore<UserDataStore>().Exp);
  for (auto& block : Blocks()) block->SetActive(false);
  nextButton->object->SetActive(false);

  std::vector<Task<>> loads;
  // Figures without a character are hidden: with five figures and three characters, the last two
  // disappear. The loads are gathered and awaited together, so the poses start when all the
  // figures are ready.
  for (std::size_t i = 0; i < characterSkelars.size(); ++i) {
    characterSkelars[i]->object->SetActive(i < before.CharacterDatas.size());
    if (i < before.CharacterDatas.size()) loads.push_back(characterSkelars[i]->Load(before.CharacterDatas[i].AvatarName));
  }
  co_await AllOf(std::move(loads));
  // The shift is relative to the current position, so SetResult must run only once per view.
  if (!isWin) people->transform.position.x -= 56;  // kneeling figures need more space in front of them
  for (auto& one : characterSkelars) one->Play(isWin ? "victory" : "failure");
}

Task<> PvpResultView::Play() {
  co_await battleRankingView->SlideIn();
  co_await battleRankView->SlideIn();
  co_await battleRankView->PlayRankUpAnimation();
  co_await battleExpView->SlideIn();
  co_await battleExpView->PlayGaugeAnimation();
}

// Must work from any point of the animation. A counting sound may still be playing and later
// sections may still be hidden, so the sound is stopped and all sections are shown before their
// end values are set.
void PvpResultView::SetCompleteData() {
  SoundManager::Instance()->SE->Stop();
  for (auto& block : Blocks()) block->SetActive(true);
  battleRankView->SetAfterData();
  battleExpView->SetAfterData();
  skipButton->object->SetActive(false);
  nextButton->object->SetActive(true);
}

class PvpResultPresenter : public ScreenPresenter {
 public:
  Ref<PvpResultView> view;
  LAYOUT_OF(ScreenPresenter, PvpResultPresenter, view);

  Task<> Enter() override {
    const auto arguments = GameManager::GetArguments<PvpBattleArguments>();
    if (!arguments) throw ArgumentError("PvpResultScene Parameter None!");
    co_await view->SetResult(*arguments);
  }
  Task<> OnEntered() override {
    // Show isn't awaited here, so entering the scene doesn't wait for the animation or a tap.
    RunOrReturnToTitle(Show());
    co_return;
  }

 protected:
  void Initialize() override {
    view->nextButton->OnClick().Subscribe([] { GameManager::ChangeScene(SceneName::PvpTop); }).AddTo(*this);
  }

 private:
  Task<> Show() {
    // Goes on at the end of the animation or at the first tap on skip, whichever comes first.
    // SetCompleteData is needed in both cases, as it swaps the skip button for the next button.
    co_await FirstOf(view->Play(), view->skipButton->OnClick().First());
    view->SetCompleteData();
  }
  Subscription block = HeaderHistory::Instance()->GetBlockHandler();  // disables the back button
};

// Result of a match.
class PvpResultScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, PvpResultScene);
};

}  // namespace Velnor
