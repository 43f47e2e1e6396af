#include "media/sound_define.h"

#include <algorithm>
#include <cctype>

namespace Velnor {

// Converts "SeOkStrong" to "se_ok_strong". A number belongs to the word before it, unless areNumbersApart is set or the member is listed
// here.
static std::string ToLabel(const std::string& member, bool areNumbersApart) {
  static const std::string apart[] = {"SeAdvPunch2",     "SeAdvPunch3",      "SeAdvDrumcan2",
                                      "SeAdvSteelpipe2", "SeAdvMobileRing2", "SeAdvDoorBell2"};
  areNumbersApart |= std::ranges::find(apart, member) != std::end(apart);
  std::string label;
  for (const char letter : member) {
    const bool beginsNumber = std::isdigit(letter) && !std::isdigit(label.back());
    if (!label.empty() && (std::isupper(letter) || (beginsNumber && areNumbersApart))) label += '_';
    label += static_cast<char>(std::tolower(letter));
  }
  return label;
}

std::string GetLabel(BGMType type) { return type == BGMType::None ? "" : ToLabel(Engine::NameOf(type), false); }
std::string GetLabel(SEType type) {
  const std::string& name = Engine::NameOf(type);
  return type == SEType::None ? "" : ToLabel(name, name.find('0') != std::string::npos);  // zero-padded: "se_any_01"
}
std::string GetLabel(VoiceSuffix suffix) { return suffix == VoiceSuffix::Common ? "_common" : ""; }

}  // namespace Velnor
