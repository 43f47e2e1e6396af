/*
 * Fills a character's card in a list. Show keeps the given character as the card's unit, then
 * derives the sprites, texts and tags from it and from the marks; the status text follows the sort
 * order in the marks.
 */
#include "character/character_grid.h"

#include "common/text_manager.h"
#include "datastore/icon_type.h"
#include "datastore/still_data_store.h"
#include "ui/icon_loader.h"

namespace Velnor {

// Text on the card: the battle type or battle value that the list is sorted by; for other orders, level and rank.
static std::string StatusOf(const CharacterData& character, int order) {
  using namespace CharacterOrderCondition;
  if (order == BattleType) return Text(Model::Icon::IconType::CharacterBattleTypeNames[character.BattleType]);
  // The range test relies on the sequence of the enum, and the order doubles as the index into
  // `orders`: Hp is 4, so orders[4] supplies the number.
  if (order >= TotalPower && order <= Agility)
    return TextManager::Format("COMMON_SET_COMMA", static_cast<int>(CharacterKind().orders[order].value(character)));
  const std::string level = TextManager::Format("COMMON_LEVEL_VALUE", character.Level);
  return character.Rank > 0 ? level + " " + TextManager::Format("COMMON_PLUS", character.Rank) : level;
}

void CharacterIconView::Show(Unit next, const CharacterIconData& marks) {
  unit = std::move(next);
  ShowMarks(marks);
  // Clamping keeps the sprite names within card_1 to card_6.
  const std::string rarity = std::to_string(std::clamp(unit->Rarity, 1, 6));
  back->sprite = Sprite::Find("kit/card_back_" + rarity);
  frame->sprite = Sprite::Find("kit/card_" + rarity);
  ShowImage(ImageKind::CharacterCard, unit->Image, face);
  status->text = StatusOf(*unit, marks.order);
  tag->SetActive(marks.isInDeck);
  // If the character itself is in the deck, its own tag takes precedence.
  otherTag->SetActive(marks.isInDeckOther && !marks.isInDeck);
  // Without IsVisibleEquipNum the lookup is skipped, and the null board counts as 0, which hides
  // the badge.
  const auto* board =
      marks.IsVisibleEquipNum ? Model::GetDataStore<Model::Still::StillBoardDataStore>().Dict.Find(unit->Id) : nullptr;
  const auto count = board ? Model::Still::GetUserStillIds(*board).size() : 0;
  stills->SetActive(count > 0);
  stillCount->text = std::to_string(count);
  object->name = std::to_string(unit->CharacterId.Value);  // for test scripts
}

}  // namespace Velnor
