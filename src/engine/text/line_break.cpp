/*
 * Decides from two exclusion lists, then from the kinds of the two characters, whether a line may
 * end between them.
 */
#include "engine/text/line_break.h"

#include <string_view>

namespace Engine {

bool IsJapanese(char32_t character) { return character >= 0x2190; }

bool MayBreak(char32_t before, char32_t after) {
  static constexpr std::u32string_view neverFirst =
      U" 　)]},.:;!?%’”"
      U"、。，．・：；？！％‰℃゛゜´｀¨ヽヾゝゞ々〻ー―‐–—…‥〜～♪）〕］｝〉》」』】〙〗〟｠»"
      U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ｡｣､･ｧｨｩｪｫｬｭｮｯｰﾞﾟ\u3099\u309A";
  static constexpr std::u32string_view neverLast = U"([{‘“（〔［｛〈《「『【〘〖〝｟«｢￥＄￡＃№";
  // Because neverFirst contains the space, a break comes after several spaces, not between them.
  if (neverFirst.find(after) != neverFirst.npos || neverLast.find(before) != neverLast.npos) return false;
  return before == ' ' || IsJapanese(before) || IsJapanese(after);
}

}  // namespace Engine
