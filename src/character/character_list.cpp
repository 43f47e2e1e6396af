#include "character/character_detail.h"
#include "character/character_unit.h"
#include "core/game_manager.h"
#include "datastore/user_deck_data_store.h"

namespace Velnor {

// The box of characters: everybody whom the player has.
class CharacterListScene : public UnitListScene<CharacterUnit> {
 public:
  LAYOUT_OF(UnitListScene, CharacterListScene);

 protected:
  Task<> CoEntranceDirection(SceneName previous) override {
    if (previous == SceneName::CharacterDetail) grid->ScrollTo(CharacterDetailArguments::seenLast);
    return UnitListScene::CoEntranceDirection(previous);
  }
  void Open(const CharacterData& character) override {
    CharacterDetailArguments arguments{.shown = character.Id};
    for (auto& one : list.DataList()) arguments.ids.push_back(one->Id);
    GameManager::ChangeScene(SceneName::CharacterDetail, std::move(arguments));
  }
  void Mark(const CharacterData& character, CharacterMarks& marks) override {
    UnitListScene::Mark(character, marks);
    marks.isInDeck = *view->Mode == MultiEdit::None && Model::GetDataStore<Model::UserDeckDataStore>().IsInDeck(character.Id);
  }
};

}  // namespace Velnor
