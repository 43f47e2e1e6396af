/*
 * Replaces a fight with two buttons, for a win and a loss, and reports a made-up result for it.
 * The scene takes the battle from its arguments and passes it with the outcome to the model. The
 * model then either completes the tutorial step or saves the quest result and returns to the list.
 */
#include "battle/battle.h"
#include "core/game_manager.h"
#include "core/velnor_scene_base.h"
#include "datastore/character_data_store.h"
#include "datastore/user_deck_data_store.h"
#include "engine/text/label.h"
#include "net/endpoints/account.h"
#include "quest/quest_model_base.h"
#include "ui/velnor_button.h"

namespace Velnor {

using Model::GetDataStore;

class QuickBattleModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, QuickBattleModel);
  Task<> Finish(Battle::BattleArgumentsPointer battle, bool isWon) {
    // The dynamic type marks a tutorial battle. It sends only the tutorial step, and the scene
    // stays open if that fails.
    if (dynamic_cast<const Battle::TutorialBattleArguments*>(battle.get())) {
      const auto reply = co_await CallApi(Models::SaveTutorialRequest{.TutorialId = Battle::MasterConst::TutorialId::FinishBattle},
                                          Server::Tutorial::TutorialSaveTutorialPost);
      if (reply) GameManager::ChangeScene(SceneName::UserLogin);
      co_return;
    }
    const auto& deck = GetDataStore<Model::UserDeckDataStore>().List.at(battle->UseDeckIndex);
    std::vector<int32_t> hps;
    // Ids without a character in the store are left out, so the list can be shorter than four. A
    // loss reports 0 for each character found.
    for (const int64_t id : {deck.UserCharacterId1, deck.UserCharacterId2, deck.UserCharacterId3, deck.UserCharacterId4})
      if (const auto* one = GetDataStore<Model::Character::CharacterDataStore>().Characters->Find(UserCharacterId(id)))
        hps.push_back(isWon ? (*one)->Hp() : 0);
    // Only the win flag, the HP and the clear time vary: a limit of 180 gives a clear time of 150.
    const Models::QuestBattleResult result{.StageClearState = isWon,
                                           .StageClearTime = static_cast<int>(battle->LimitTime) - 30,
                                           .CharacterRestHps = hps,
                                           .UniqueSkillCount = 2,
                                           .SkillCount = 8,
                                           .SkillKillCount = 5};
    // Awaited, so that the list opens only after the request has ended.
    co_await RequestSave(battle->Origin, battle->UserQuestTransactionId, result);
    GoToList(battle->Origin);
  }
};

// A fight that is decided by a tap.
class QuickBattleScene : public VelnorSceneBase {
 public:
  Ref<QuickBattleModel> model;
  Ref<Label> name;
  Ref<VelnorButton> winButton, loseButton;
  LAYOUT_OF(VelnorSceneBase, QuickBattleScene, model, name, winButton, loseButton);

 protected:
  Task<> CoEntranceDirection(SceneName previous) override {
    // Without a battle the scene still opens, but its buttons do nothing.
    if (const auto battle = GameManager::GetArguments<Battle::BattleArgumentsPointer>()) {
      name->text = (*battle)->EpisodeName;
      // The handlers keep their own copy of `battle`, since they run after this coroutine has
      // ended.
      winButton->OnClick().Subscribe([this, battle] { model->Finish(*battle, true).Forget(); }).AddTo(*this);
      loseButton->OnClick().Subscribe([this, battle] { model->Finish(*battle, false).Forget(); }).AddTo(*this);
    }
    co_await VelnorSceneBase::CoEntranceDirection(previous);
  }
};

}  // namespace Velnor
