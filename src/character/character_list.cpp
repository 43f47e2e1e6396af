/*
 * Shows the player's characters as a list and leads from it to the detail screen. The base class
 * runs the list; the overrides add the way there and back and the deck tag.
 */
#include "character/character_detail.h"
#include "character/character_unit.h"
#include "core/game_manager.h"
#include "datastore/user_deck_data_store.h"

namespace Velnor {

// Inventory screen for characters.
class CharacterListPresenter : public UnitListPresenter<CharacterUnit> {
 public:
  LAYOUT_OF(UnitListPresenter, CharacterListPresenter);

 protected:
  Task<> Enter() override {
    // Returning from the detail screen brings the character seen last into view, which may differ
    // from the one tapped.
    if (GameManager::GetPreviousSceneName() == SceneName::CharacterDetail) grid->ScrollTo(CharacterDetailArguments::seenLast);
    return UnitListPresenter::Enter();
  }
  void Open(const CharacterData& character) override {
    CharacterDetailArguments arguments{.shown = character.Id};
    // Passes on the ids in the order of this list.
    for (auto& one : list.DataList()) arguments.ids.push_back(one->Id);
    GameManager::ChangeScene(SceneName::CharacterDetail, std::move(arguments));
  }
  void Mark(const CharacterData& character, CharacterIconData& marks) override {
    UnitListPresenter::Mark(character, marks);
    // While several characters are being edited, the deck tag is hidden.
    marks.isInDeck = *view->Mode == MultiEditMode::None && Model::GetDataStore<Model::UserDeckDataStore>().IsInDeck(character.Id);
  }
};

class CharacterListScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, CharacterListScene);
};

}  // namespace Velnor
