#include "battle/hud/out_area.h"

#include "battle/hud/hud.h"

namespace Velnor::Battle {

static constexpr Vec2 most{1620, 1001};  // as wide as backgrounds are drawn, and as high as on a tablet
static constexpr float changeTime = 0.3f;

static void Paint(const std::vector<Ref<Image>>& images, int team) {
  const Color color = FindTeamColors(team).Fire;
  for (auto& image : images) image->color = color;
}

void BattleUIOutAreaView::OnCreate() {
  ViewBase::OnCreate();
  for (auto& band : outArea) {
    teamInOutImages.push_back(band->object->Find("now")->Get<Image>());
    teamOutInImages.push_back(band->object->Find("next")->Get<Image>());
  }
}

void BattleUIOutAreaView::OutAreaUISize(Vec2 screen) {
  const Vec2 part(std::min(screen.x, most.x), std::min(screen.y, most.y)), gap = (screen - part) * 0.5f;
  for (auto& rect : aspectScaleRect) rect->SetSize(part);
  for (std::size_t side = 0; side < outArea.size(); ++side) {
    const bool isRow = side < 2;
    const float width = isRow ? gap.y : gap.x;
    outArea[side]->object->SetActive(width > 0);
    outArea[side]->object->SetSize(isRow ? Vec2(screen.x, width) : Vec2(width, screen.y));
  }
}

void BattleUIOutAreaView::OnLateFrame() {
  const Vec2 screen = object->Size();
  if (std::exchange(fitted, screen) != screen) OutAreaUISize(screen);
}

void BattleUIOutAreaView::SetTeamColor(int team) {
  Paint(teamInOutImages, team);
  Paint(teamOutInImages, team);
}

Task<> BattleUIOutAreaView::ChangeSideBand(int team) {
  change.Kill();
  Paint(teamOutInImages, team);
  change = Engine::Count(this, 0.0f, 1.0f, changeTime, [this](float share) {
    for (auto& image : teamOutInImages) image->fill.amount = share;
  });
  co_await change.End();
  Paint(teamInOutImages, team);
}

}  // namespace Velnor::Battle
