/*
 * Stages a match whose result is already known. Entering the scene completes the data, furnishes
 * the opponent's room and loads the characters and hit effects. Then the fight runs until it ends
 * or the player skips it, and both ways lead to the same ending. A second later the finish button
 * is activated, which passes the arguments on to the result screen. The view gets the winner as a
 * parameter, so nothing here computes an outcome.
 */
#include "pvp/pvp_battle.h"

#include "common/text_manager.h"
#include "core/fade_manager.h"
#include "core/game_manager.h"
#include "core/header_history.h"
#include "core/presented_scene.h"
#include "engine/scene/template.h"
#include "housing/pvp_room.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "media/sound_manager.h"
#include "pvp/npc_room.h"
#include "ui/character_skelar.h"
#include "ui/velnor_button.h"

namespace Velnor {

static constexpr const char *middleHit = "hit_middle_single_01", *largeHit = "hit_large_single_01";

// One of the two teams: its name, its power and its first characters.
class PvpBattlePlayerView : public ViewBase {
 public:
  std::vector<Ref<CharacterSkelar>> skelars;
  Color outline;
  LAYOUT_OF(ViewBase, PvpBattlePlayerView, skelars, outline, nameText, totalPowerText);

  Task<> Setup(Models::PvpBattleObject team) {
    nameText->text = team.Nickname;
    totalPowerText->text = TextManager::Format("COMMON_SET_COMMA", team.BattlePower);
    std::vector<Task<>> loads;
    // The view has a fixed number of places. A place without a character id, or whose id has no
    // master row, is hidden and loads nothing: with three places and two ids, the third is hidden.
    for (std::size_t i = 0; i < skelars.size(); ++i) {
      const auto one = i < team.CharacterIds.size() ? MasterDataManager::Get<MasterData::Characters>().ListByKey(team.CharacterIds[i])
                                                    : MasterData::Row<MasterData::Characters>();
      skelars[i]->object->SetActive(bool(one));
      if (one) loads.push_back(skelars[i]->Load(one->AvatarName));
    }
    co_await AllOf(std::move(loads));
    for (auto& one : skelars) one->SetOutlineColor(outline);
    Play("guard");
  }
  void Play(const std::string& clip) {
    for (auto& one : skelars) one->Play(clip);
  }

 private:
  Ref<Label> nameText, totalPowerText;
};

class PvpBattleView : public ViewBase {
 public:
  Ref<VelnorButton> skipButton, finishButton;
  Ref<PvpBattlePlayerView> playerView, opponentView;
  Ref<Label> areaNameText;
  LAYOUT_OF(ViewBase, PvpBattleView, skipButton, finishButton, playerView, opponentView, areaNameText, room, field, hits, won, lost);

  void LoadVuvo(const Models::SavePvpResponse& reply);
  Task<> Fight(bool isPlayerWin);
  void ShowEnd(bool isPlayerWin);

 private:
  Task<> Attack(int place, bool isByPlayer, bool isLast);
  void Hop(PvpBattlePlayerView& team, float distance);

  Ref<Object> room;          // the opponent's
  Ref<Object> field, hits;  // field: both teams; hits: parent of the hit effects
  Ref<Object> won, lost;     // shown at the end, according to the result
};

void PvpBattleView::LoadVuvo(const Models::SavePvpResponse& reply) {
  std::string name;
  // If loading throws, name stays empty, and the label's parent is hidden below.
  LogExceptions([&] { name = Vuvo2::VuvoViewLoader::Load(reply, *room); });  // a room that can't be loaded doesn't stop the match
  areaNameText->text = name;
  areaNameText->object->Parent()->SetActive(!name.empty());
}

// Starts the jumps and returns at once. The steps take 0.14 + 0.12 + 0.1 + 0.2 = 0.56 s, which
// Fight covers with a wait of 0.58 s. Attack takes the current positions as the places to return
// to, so the characters must be home by then.
void PvpBattleView::Hop(PvpBattlePlayerView& team, float distance) {
  for (auto& one : team.skelars) {
    const Vec3 home = one->object->transform.position;
    Sequence(one.Get())
        .Append(Move(one->object, home + Vec3(distance, 46), 0.14f, Ease::OutQuad))
        .Append(Move(one->object, home + Vec3(distance, 0), 0.12f, Ease::InQuad))
        .AppendInterval(0.1f)
        .Append(Move(one->object, home, 0.2f, Ease::InOutSine));
  }
}

// A character runs up to the first opponent and hits.
Task<> PvpBattleView::Attack(int place, bool isByPlayer, bool isLast) {
  static constexpr const char* clips[] = {"heavy_fist_2", "fist_2", "kick_2"};
  const Ref<CharacterSkelar> attacker = (isByPlayer ? playerView : opponentView)->skelars[place];
  const Ref<CharacterSkelar> defender = (isByPlayer ? opponentView : playerView)->skelars[0];
  // A hit needs a loaded figure on both sides. Otherwise it is left out and takes no time, which
  // Fight makes up for at its end.
  if (!attacker->Renderer || !defender->Renderer) co_return;
  const float way = isByPlayer ? 1 : -1;  // 1: to the right
  const Ref<Object> runner = attacker->object, target = defender->object, shaken = field;
  const Vec3 from = runner->transform.position, stand = target->transform.position;
  attacker->OrderInLayer.Set(1);
  attacker->Play(clips[place]);
  // The runner stops 210 short of the target, on its own side. For a target at x = 300 the
  // player's character runs to 90; an opponent whose target is at -300 runs to -90.
  co_await Move(runner, stand - Vec3(way * 210, 0), 0.14f, Ease::OutCubic);
  defender->Play(isLast ? "damage_middle" : "guard");
  const Ref<Object> hit = Instantiate(std::string("Effect/") + (isLast ? largeHit : middleHit), hits.Get());
  hit->transform.position = Vec3(way * 0.5f, 0.2f);
  // Recoil and shake run alongside and aren't awaited. The recoil takes 0.26 s, and this attack
  // goes on for 0.14 + 0.14 = 0.28 s, so the defender is back in place when the next attack reads
  // its position.
  Sequence(target.Get()).Append(Move(target, stand + Vec3(way * (isLast ? 40.0f : 16.0f), 0), 0.06f)).Append(Move(target, stand, 0.2f));
  // The shake ends at zero, so the field's resting position has to be zero.
  Sequence(shaken.Get())
      .Append(Move(shaken, Vec3(way * 8, -5), 0.04f))
      .Append(Move(shaken, Vec3(way * -4, 3), 0.05f))
      .Append(Move(shaken, Vec3(), 0.05f));
  co_await Delay(0.14f);
  co_await Move(runner, from, 0.14f, Ease::InOutSine);
  attacker->OrderInLayer.Set(0);
  attacker->Play("guard");
  if (hit) hit->Destroy();
}

// Both teams guard and jump, then three hits follow. The last one is the winner's.
Task<> PvpBattleView::Fight(bool isPlayerWin) {
  PlaySE(SEType::SeBattleStart);
  co_await Delay(1);
  playerView->Play("dodge");
  opponentView->Play("dodge");
  Hop(*playerView, -36);
  Hop(*opponentView, 36);
  co_await Delay(0.58f);
  PlaySE(SEType::SePvpBattle);
  playerView->Play("guard");
  opponentView->Play("guard");
  const float begun = static_cast<float>(scaledClock.Now());
  // The loser strikes first, then the winner twice. If the player wins, the opponent's place 1
  // attacks, followed by the player's places 2 and 0.
  co_await Attack(1, !isPlayerWin, false);
  co_await Attack(2, isPlayerWin, false);
  co_await Attack(0, isPlayerWin, true);
  // Three complete hits take about 3 * 0.42 = 1.26 s, which leaves about 0.16 s to wait. If hits
  // were left out, the wait grows up to 1.42 s, so that the ending doesn't come earlier.
  co_await Delay(std::max(0.0f, 1.42f - (static_cast<float>(scaledClock.Now()) - begun)));
}

void PvpBattleView::ShowEnd(bool isPlayerWin) {
  // After a skip, sounds of the fight may still be playing; they are cut off before the jingle
  // starts.
  SoundManager::Instance()->SE->Stop();
  PlaySE(isPlayerWin ? SEType::JgPvpWin : SEType::JgPvpLose);
  playerView->Play(isPlayerWin ? "victory" : "failure");
  opponentView->Play(isPlayerWin ? "failure" : "victory");
  skipButton->object->SetActive(false);
  (isPlayerWin ? won : lost)->SetActive(true);
}

class PvpBattlePresenter : public ScreenPresenter {
 public:
  Ref<PvpBattleView> view;
  LAYOUT_OF(ScreenPresenter, PvpBattlePresenter, view);

  Task<> Enter() override;
  Task<> OnEntered() override {
    // Not awaited, so OnEntered finishes while the fight goes on.
    RunOrReturnToTitle(Fight());
    co_return;
  }
  Task<> Exit(SceneName) override { return FadeManager::Instance()->FadeOutAnimationPVP(); }

 protected:
  void Initialize() override {
    view->finishButton->OnClick().Subscribe([this] { GameManager::ChangeScene(SceneName::PvpResult, *arguments); }).AddTo(*this);
  }

 private:
  Task<> Fight();
  std::optional<PvpBattleArguments> arguments;
  Subscription block = HeaderHistory::Instance()->GetBlockHandler();  // disables the back button: the match is already decided
};

Task<> PvpBattlePresenter::Enter() {
  arguments = GameManager::GetArguments<PvpBattleArguments>();
  if (!arguments) throw ArgumentError("PvpBattleScene Parameter None!");
  auto& reply = arguments->SavePvpResponse;
  // Both teams are dereferenced below, so a missing one has to be replaced first.
  for (auto* team : {&reply.PlayerPvpBattleObject, &reply.OpponentPvpBattleObject})
    if (!*team) *team = Models::PvpBattleObject();  // an empty team
  // An opponent without a user id is an NPC. The room has to be exchanged before LoadVuvo reads
  // the response.
  if (!reply.OpponentPvpBattleObject->UserId) SetNPCVuvoData(reply);
  view->LoadVuvo(reply);
  // Attack instantiates these effects without waiting, so they are loaded before the fight.
  for (auto* hit : {largeHit, middleHit}) co_await CharacterSkelarLoader::LoadEffectTemplate(hit);
  co_await AllOf(view->playerView->Setup(*reply.PlayerPvpBattleObject), view->opponentView->Setup(*reply.OpponentPvpBattleObject));
}

Task<> PvpBattlePresenter::Fight() {
  const bool isPlayerWin = arguments->SavePvpResponse.IsPlayerWin;
  // A skip can leave the fight at any point, so ShowEnd sets the final clips of both teams itself.
  co_await FirstOf(view->Fight(isPlayerWin), view->skipButton->OnClick().First());
  view->ShowEnd(isPlayerWin);
  co_await Delay(1);
  view->finishButton->object->SetActive(true);
}

// Plays a match in the opponent's room. The server has already determined the result.
class PvpBattleScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, PvpBattleScene);
};

}  // namespace Velnor
