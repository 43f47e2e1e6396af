#include "battle/hud/out_area.h"

#include "battle/hud/hud.h"

namespace Velnor::Battle {

static constexpr Vec2 maxArea{1620, 1001};  // between the bands: width of the backgrounds, height of a 4:3 screen
static constexpr float changeTime = 0.3f;

// Each band has two images: "now" with the current color, and "next", which fills with the new color when the character changes.
static Image& ImageOf(const Ref<Image>& band, const char* which) { return *band->object->Find(which)->Get<Image>(); }
static void Paint(const std::vector<Ref<Image>>& bands, const char* which, int team) {
  const Color color = FindTeamColors(team).Fire;
  for (auto& band : bands) ImageOf(band, which).color = color;
}

void BattleUIOutAreaView::OutAreaUISize(Vec2 screen) {
  const Vec2 part(std::min(screen.x, maxArea.x), std::min(screen.y, maxArea.y)), gap = (screen - part) * 0.5f;
  for (auto& rect : aspectScaleRect) rect->SetSize(part);
  for (std::size_t side = 0; side < outArea.size(); ++side) {
    const bool isRow = side < 2;
    const float width = isRow ? gap.y : gap.x;
    outArea[side]->object->SetSize(isRow ? Vec2(screen.x, width) : Vec2(width, screen.y));
    outArea[side]->object->SetActive(width > 0);  // after resizing, since its components read the size when activated
  }
}

void BattleUIOutAreaView::OnLateFrame() {
  const Vec2 screen = object->Size();
  if (std::exchange(fitted, screen) != screen) OutAreaUISize(screen);
}

void BattleUIOutAreaView::SetTeamColor(int team) {
  Paint(outArea, "now", team);
  Paint(outArea, "next", team);
}

Task<> BattleUIOutAreaView::ChangeSideBand(int team) {
  change.Kill();
  Paint(outArea, "next", team);
  change = Engine::Count(this, 0.0f, 1.0f, changeTime, [this](float share) {
    for (auto& band : outArea) ImageOf(band, "next").fill.amount = share;
  });
  co_await change.End();
  Paint(outArea, "now", team);
}

}  // namespace Velnor::Battle
