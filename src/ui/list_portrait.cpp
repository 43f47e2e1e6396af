/*
 * Fills the portrait once, on start, with the card image of the active deck's first member, and
 * hands the object to the list if there is one.
 */
#include "ui/list_portrait.h"

#include "datastore/character_data.h"
#include "datastore/data_store.h"
#include "datastore/user_deck_data_store.h"
#include "ui/icon_loader.h"

namespace Velnor {

void ListPortrait::OnCreate() {
  if (list) list->SetPortrait(object);
}

void ListPortrait::OnStart() {
  const auto target = object->GetInChildren<Image>();
  // A sprite from the layout wins, and the decks aren't read at all.
  if (target->sprite) return;
  const auto& decks = Model::GetDataStore<Model::UserDeckDataStore>();
  const auto members = decks.MembersOf(*decks.MyDeckIndex);
  if (!members.empty()) image = CharacterCardLoader::LoadCharacterCardImage(members[0].Image, *target);
}

}  // namespace Velnor
