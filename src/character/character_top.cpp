/*
 * Runs the character menu: buttons lead straight to a list or through the selection screen, badges
 * follow id lists in the character store, and the picture shows a deck leader. Initialize() sets
 * all of this up. Afterwards the badges react to changes in the store, while the picture is loaded
 * only that one time.
 */
#include "character/character_select.h"
#include "character/deck_edit_model.h"
#include "core/navigate_on_click.h"
#include "core/presented_scene.h"
#include "datastore/character_data_store.h"
#include "datastore/user_deck_data_store.h"
#include "ui/badges.h"
#include "ui/icon_loader.h"

namespace Velnor {

using Model::GetDataStore;
using Model::Character::CharacterDataStore;

// Menu of the character screens.
class CharacterTopPresenter : public ScreenPresenter {
 public:
  Ref<Image> person;
  Ref<VelnorButton> listButton, lvReinforceButton, evolutionButton, rankUpButton, limitBreakButton, battleSkillReinforceButton;
  Ref<ExclamationBadgeView> characterBadgeView, evolutionBadgeView, limitBreakBadgeView;
  LAYOUT_OF(ScreenPresenter, CharacterTopPresenter, person, listButton, lvReinforceButton, evolutionButton, rankUpButton,
            limitBreakButton, battleSkillReinforceButton, characterBadgeView, evolutionBadgeView, limitBreakBadgeView);

 protected:
  void Initialize() override {
    NavigateOnClick(*listButton, SceneName::CharacterList);
    NavigateOnClick(*battleSkillReinforceButton, SceneName::BattleSkillCharacterList);
    // This button and the next three open the same scene. They differ only in the argument, which
    // names the scene to open after the selection.
    NavigateOnClick(*lvReinforceButton, SceneName::CharacterSelect,
                    [] { return CharacterSelectArguments{SceneName::CharacterReinforce}; });
    NavigateOnClick(*evolutionButton, SceneName::CharacterSelect,
                    [] { return CharacterSelectArguments{SceneName::CharacterEvolution}; });
    NavigateOnClick(*rankUpButton, SceneName::CharacterSelect, [] { return CharacterSelectArguments{SceneName::CharacterRankUp}; });
    NavigateOnClick(*limitBreakButton, SceneName::CharacterSelect,
                    [] { return CharacterSelectArguments{SceneName::CharacterLimitBreak}; });

    auto& store = GetDataStore<CharacterDataStore>();
    // Shows the badge while the id list has entries. The inner lambda outlives this call, so it
    // holds its own copy of `badge`; AddTo() ties the subscription to this presenter.
    const auto bind = [this](auto& ids, auto badge) {
      ids.Subscribe([=](auto& now) { badge->Show(!now.empty()); }).AddTo(*this);
    };
    bind(store.NewCharacterIds, characterBadgeView);
    bind(store.EvolutionCapableAndEnoughItemsCharacterIds, evolutionBadgeView);
    bind(store.LimitBreakCapableAndEnoughItemsCharacterIds, limitBreakBadgeView);
    ShowLeader();
  }

 private:
  // Shows the leader of the deck that was edited last.
  void ShowLeader() {
    const auto& decks = GetDataStore<Model::UserDeckDataStore>().List;
    const int index = NormalDeckEditModel::LoadLastEditDeckIndex();
    // The saved index may not fit the current decks. Without decks even index 0 is refused, since
    // 0 >= 0, and the picture stays as it is.
    if (index < 0 || index >= std::ssize(decks)) return;
    // The id in the first slot may have no character in the store; then nothing is loaded.
    if (const auto leader = GetDataStore<CharacterDataStore>().Get(UserCharacterId(decks[index].UserCharacterId1)))
      imageLoad = CharacterCardLoader::LoadCharacterCardImage(leader->Image, *person);
  }
  // A member, because a local variable in ShowLeader() would give up the load as soon as the
  // method returns.
  Subscription imageLoad;
};

class CharacterTopScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, CharacterTopScene);
};

}  // namespace Velnor
