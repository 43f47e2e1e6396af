#include "ui/gauge_bar.h"

namespace Velnor {

static constexpr float lean = 0.25f, lightPart = 0.25f;  // slant and highlight at the upper edge, relative to the height

void GaugeBar::Draw(Batch& batch, const Rect& bounds) {
  const float slant = bounds.height * lean, length = Clamp01(amount) * bounds.width;
  if (length <= 0) return;
  Use(batch, nullptr);
  const auto rightEdge = [&](float height) {  // 0: lower edge, 1: upper edge
    return bounds.x + std::max(length - slant * (1 - height), length * 0.5f);
  };
  const auto band = [&](float from, float to, const Color& tone) {
    const float low = bounds.y + bounds.height * from, high = bounds.y + bounds.height * to;
    const Color32 drawn = batch.Tint(tone);
    batch.Quad({{{bounds.x, low}, {}, drawn}, {{bounds.x, high}, {}, drawn}, {{rightEdge(to), high}, {}, drawn},
                {{rightEdge(from), low}, {}, drawn}});
  };
  const float shine = 0.3f * std::max({color.r, color.g, color.b});  // dark bars, such as an empty background, get no highlight
  const auto lighter = [=](float part) { return Lerp(part, 1.0f, shine); };
  band(0, 1 - lightPart, color);
  band(1 - lightPart, 1, {lighter(color.r), lighter(color.g), lighter(color.b), color.a});
}

}  // namespace Velnor
