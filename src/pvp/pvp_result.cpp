#include "common/color_type.h"
#include "common/text_manager.h"
#include "core/fade_manager.h"
#include "core/game_manager.h"
#include "core/header_history.h"
#include "core/velnor_scene_base.h"
#include "datastore/pvp_data_store.h"
#include "datastore/user_data_store.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/vip.h"
#include "media/sound_manager.h"
#include "pvp/pvp_battle.h"
#include "pvp/pvp_parts.h"
#include "ui/ui_direction.h"
#include "ui/character_skelar.h"
#include "ui/experience.h"

namespace Velnor {

using Model::GetDataStore;
using Model::UserDataStore;

class PvpResultView : public ViewBase {
 public:
  Ref<VelnorButton> skipButton, nextButton;
  LAYOUT_OF(ViewBase, PvpResultView, skipButton, nextButton, winObject, loseObject, people, characterSkelars, battleRankingView, battleRankView, battleExpView,
            beforeRankingText, afterRankingText, pvpRankIconImage, rankGauge, nextPvpRankPointText, gotPvpPointText, expGauge, gotExpText,
            pvpRankPtVipText, playerExpVipText);

  Task<> SetResult(PvpBattleArguments arguments);
  Task<> Play();
  void SetCompleteData();

 private:
  void SetVipData();
  static Task<> SlideIn(Ref<UIDirection> block);

  Ref<Object> winObject, loseObject, people;
  std::vector<Ref<CharacterSkelar>> characterSkelars;
  Ref<UIDirection> battleRankingView, battleRankView, battleExpView;  // the three blocks
  Ref<Label> beforeRankingText, afterRankingText, nextPvpRankPointText, gotPvpPointText, gotExpText, pvpRankPtVipText, playerExpVipText;
  Ref<PvpRankIconImage> pvpRankIconImage;
  Ref<ResultExpView> rankGauge, expGauge;
  PvpData before, after;
};

void PvpResultView::SetVipData() {
  const int level = *GetDataStore<UserDataStore>().VipLevel;
  for (auto& text : {pvpRankPtVipText, playerExpVipText}) text->object->SetActive(level > 0);
  const auto vip = MasterDataManager::Get<MasterData::VipLevels>().ListByKey(level + 1);
  if (!vip) return;
  pvpRankPtVipText->text = TextManager::Format("PVP_RESULT_VIP_POINT", static_cast<float>(vip->PvpPointRate) * 0.001f);
  playerExpVipText->text = TextManager::Format("PVP_RESULT_VIP_EXP", static_cast<float>(vip->PvpExpRate) * 0.001f);
}

Task<> PvpResultView::SetResult(PvpBattleArguments arguments) {
  const auto& reply = arguments.SavePvpResponse;
  before = arguments.BeforePvpData;
  after = reply.UserPvp ? PvpData(*reply.UserPvp, reply.PvpRanking, {}, before.BattlePower) : before;
  const bool isWin = reply.IsPlayerWin;
  winObject->SetActive(isWin);
  loseObject->SetActive(!isWin);
  SetVipData();

  beforeRankingText->text = before.GetRankingText();
  const bool isBetter = !before.Ranking || after.Ranking < before.Ranking;
  afterRankingText->text = AddColorTag(after.GetRankingText(), isBetter                          ? ColorType::Positive
                                                               : after.Ranking > before.Ranking ? ColorType::Negative
                                                                                                 : ColorType::CommonWhiteText);
  pvpRankIconImage->SetIcon(before.PvpRank);
  rankGauge->Set({before.PvpRank, after.PvpRank, before.RankRate(), after.RankRate()}, false, PvpRanksExtensions::NameOf);
  gotPvpPointText->text = TextManager::Format("PVP_RESULT_GAINED", after.TotalPvpPoint - before.TotalPvpPoint);
  nextPvpRankPointText->text = TextManager::Format("PVP_RESULT_NEXT_RANK", after.OffsetNextPvpPoint - after.OffsetPvpPoint);
  const int exp = *GetDataStore<UserDataStore>().Exp;
  expGauge->Set(LevelWay::OfPlayer(arguments.BeforeExp, exp), true);
  gotExpText->text = TextManager::Format("PVP_RESULT_EXP", exp - arguments.BeforeExp);
  for (auto& block : {battleRankingView, battleRankView, battleExpView}) block->object->SetActive(false);
  nextButton->object->SetActive(false);

  std::vector<Task<>> loads;
  for (std::size_t i = 0; i < characterSkelars.size(); ++i) {
    characterSkelars[i]->object->SetActive(i < before.CharacterDatas.size());
    if (i < before.CharacterDatas.size()) loads.push_back(characterSkelars[i]->Load(before.CharacterDatas[i].AvatarName));
  }
  co_await AllOf(std::move(loads));
  if (!isWin) people->transform.position.x -= 56;  // who kneels reaches further forward
  for (auto& one : characterSkelars) one->Play(isWin ? "victory" : "failure");
}

Task<> PvpResultView::SlideIn(Ref<UIDirection> block) {
  PlaySE(SEType::SeGchFixedM);
  block->object->SetActive(true);
  co_await block->Play();
}

// The place, the points of the rank, the player's experience: each comes, and fills its gauge.
Task<> PvpResultView::Play() {
  const auto& sound = SoundManager::Instance()->SE;
  co_await SlideIn(battleRankingView);
  co_await SlideIn(battleRankView);
  sound->PlayLoop(SEType::SePvpRoulette);
  co_await rankGauge->Play();
  sound->Stop();
  if (after.PvpRank != before.PvpRank) co_await pvpRankIconImage->PlayRankUpAnimation(after.PvpRank);
  co_await SlideIn(battleExpView);
  sound->PlayLoop(SEType::SePvpRoulette);
  co_await expGauge->Play();
}

void PvpResultView::SetCompleteData() {
  SoundManager::Instance()->SE->Stop();
  for (auto& block : {battleRankingView, battleRankView, battleExpView}) block->object->SetActive(true);
  rankGauge->Settle();
  expGauge->Settle();
  pvpRankIconImage->SetIcon(after.PvpRank);
  skipButton->object->SetActive(false);
  nextButton->object->SetActive(true);
}

class PvpResultPresenter : public PresenterBase {
 public:
  Ref<PvpResultView> view;
  LAYOUT_OF(PresenterBase, PvpResultPresenter, view);

  Task<> Enter() {
    const auto arguments = GameManager::GetArguments<PvpBattleArguments>();
    if (!arguments) throw ArgumentError("PvpResultScene Parameter None!");
    co_await view->SetResult(*arguments);
  }
  Task<> Play() {
    co_await FirstOf(view->Play(), view->skipButton->OnClick().First());
    view->SetCompleteData();
  }

 protected:
  void Initialize() override {
    view->nextButton->OnClick().Subscribe([] { GameManager::ChangeScene(SceneName::PvpTop); }).AddTo(*this);
  }

 private:
  Subscription block = HeaderHistory::Instance()->GetBlockHandler();  // the way on is the only one
};

// What the match has brought.
class PvpResultScene : public VelnorSceneBase {
 public:
  LAYOUT_OF(VelnorSceneBase, PvpResultScene, presenter);

 protected:
  Task<> CoEntranceDirection(SceneName) override {
    co_await presenter->Enter();
    wholeCanvasGroup->object->SetActive(true);
    co_await FadeManager::Instance()->FadeInAnimationPVP();
    presenter->Play().Forget();
  }

 private:
  Ref<PvpResultPresenter> presenter;
};

}  // namespace Velnor
