#include "core/text_setter.h"

#include "common/text_manager.h"
#include "core/game_manager.h"

namespace Velnor {

void TextSetter::OnCreate() {
  VorbexBase::OnCreate();
  if (key.empty()) return;
  GameManager::IsLoaded().Subscribe([this] {
    if (!textLabel) textLabel = object->Get<Label>();
    if (textLabel->text.empty()) textLabel->text = Text(key);  // a screen may have said more before it was first shown
  }).AddTo(*this);
}

}  // namespace Velnor
