/*
 * Turns a ColorType into a color object or a text tag. Both ways go through one table lookup, so
 * they agree on the color and on the opaque black that replaces an undefined type.
 */
#include "common/color_type.h"

#include <cstdio>

#include "engine/base/log.h"

namespace Velnor {

// ARGB values, in the order of ColorType from CommonWhiteText on.
static constexpr uint32_t colors[] = {
    0xFFFFFFFF, 0xFF191919, 0xFF448ACA, 0xFF28F7FF, 0xFFFF3333, 0xFFCC1315, 0xFFFFFFFF, 0xFF4D4D4D, 0xFF868686, 0xFF0064FF,
    0xFFFF0000, 0xFF52DF18, 0xFF5979F0, 0xFFBD62EC, 0xFF4B4B4B, 0xFF242424, 0xFFFFE200, 0xFFFF8080, 0xFF01F8F8, 0xFFFFFFFF,
    0xFFFFFFFF, 0xFFD30000, 0xFFFA8380, 0xFFFF8080, 0xFFFF8080, 0xFFFFD544, 0xFFFFD544, 0xFF80ECFF, 0xFFFF8080, 0xFFFFFFFF,
    0xFFC7C5C1, 0xFFFFE8A8, 0xFFF59124, 0xFFFFC390, 0xFFF46C42, 0xFF82F7E6, 0xFF28AEC6, 0xFFF1FF0B, 0xFF5DC600, 0xFFFFEAB6,
    0xFFDD442A, 0xFFCC9A13, 0xFF37CEE5, 0xFF52BC3D, 0xFF500606, 0xFF3C3C3C, 0xFFFFD301, 0xFFF50009, 0xFFFFFFFF, 0xFF272727,
    0xFF7D7D7D, 0xFFFFD544, 0xFFFFFFFF, 0xFF4D4D4D, 0xFF5C5C5C, 0xFFFFD544, 0xFF5C5C5C,
};

static uint32_t Packed(ColorType type) {
  // CommonWhiteText = 1 takes index 0 and the values from 1000 on follow without a gap: CommonText
  // = 1000 gives 1, Link = 1001 gives 2. Non gives -999 and fails the check below.
  const int value = static_cast<int>(type), index = value == 1 ? 0 : value - 999;
  if (value > 0 && index >= 0 && index < static_cast<int>(std::size(colors))) return colors[index];
  Engine::LogError("GetColor fail colorType=" + Engine::NameOf(type) + "(" + std::to_string(value) +
                   ") e=attribute is not defined.");
  return 0xFF000000;
}

Engine::Color GetColor(ColorType type) {
  const uint32_t packed = Packed(type);
  // Alpha is in the top byte; the shift is unsigned, so it needs no mask.
  return {(packed >> 16 & 0xFF) / 255.0f, (packed >> 8 & 0xFF) / 255.0f, (packed & 0xFF) / 255.0f, (packed >> 24) / 255.0f};
}

std::string AddColorTag(const std::string& text, ColorType type) {
  const uint32_t packed = Packed(type);
  char digits[9];
  // The tag has alpha last, so the value is rotated by one byte: 0xFF448ACA becomes 448ACAFF.
  // Eight digits and the terminating zero fill the buffer exactly.
  std::snprintf(digits, sizeof digits, "%08X", packed << 8 | packed >> 24);
  return "<color=#" + std::string(digits) + ">" + text + "</color>";
}

}  // namespace Velnor
