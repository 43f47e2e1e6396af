/*
 * Writes each step of the count to the label and remembers it, so that a new target continues from
 * the number last shown.
 */
#include "ui/counting_label.h"

#include "common/text_manager.h"

namespace Velnor {

void CountingLabel::Write(int number) {
  shown = number;
  object->Get<Label>()->text = TextManager::Format(format, number);
}

Tween CountingLabel::Set(int number) {
  counting.Kill();
  if (shown && IsRunning()) return counting = Count(this, *shown, number, seconds, [this](int now) { Write(now); });
  Write(number);
  return {};
}

}  // namespace Velnor
