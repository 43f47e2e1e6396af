/*
 * Writes numbers to labels, either capped and optionally with commas, or at a fixed width.
 */
#include "ui/num_image.h"

#include "common/text_manager.h"

namespace Velnor {

void NumImage::SetNum(int num) {
  if (maximumNumber > 0) num = std::min(num, maximumNumber);
  object->Get<Label>()->text = hasCommas ? TextManager::Format("COMMON_SET_COMMA", num) : std::to_string(num);
}

void BattleNumImage::SetNumFill(int num) {
  std::string digits = std::to_string(num);
  // With 2 places, 7 becomes "07", 42 stays as it is, and 123 becomes "99".
  if (const auto room = static_cast<std::size_t>(places); digits.size() > room) digits.assign(room, '9');
  else digits.insert(0, room - digits.size(), '0');
  object->Get<Label>()->text = digits;
}

void BattleNumImage::SetEmpty() { object->Get<Label>()->text = std::string(static_cast<std::size_t>(places), '-'); }

}  // namespace Velnor
