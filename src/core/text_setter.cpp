/*
 * Fills a label from its key once the game is loaded, leaving text that is already there.
 */
#include "core/text_setter.h"

#include "common/text_manager.h"
#include "core/game_manager.h"

namespace Velnor {

void TextSetter::OnCreate() {
  VorbexBase::OnCreate();
  if (key.empty()) return;
  GameManager::IsLoaded().Subscribe([this] {
    if (!textLabel) textLabel = object->Get<Label>();
    if (!textLabel->text.empty()) return;  // its screen has already set another text
    // Only the first colon separates, so "KEY:1:2" passes "1:2" as the argument.
    const std::size_t colon = key.find(':');
    textLabel->text = colon == key.npos ? Text(key) : TextManager::Format(key.substr(0, colon), key.substr(colon + 1));
  }).AddTo(*this);
}

}  // namespace Velnor
