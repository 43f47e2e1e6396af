/*
 * Covers several independent helpers: scale and size calculations for screens, a mask drawn
 * through materials, and the choice of how many materials to spend. The calculations are called
 * directly, while the mask is updated by calling OnLateFrame by hand after each change.
 */
#include "ui/screen_fit.h"

#include <gtest/gtest.h>

#include "common/auto_material_select.h"
#include "engine/draw/bitmap.h"
#include "ui/rect_alpha_mask.h"

using namespace Velnor;

namespace {

TEST(ScreenFit, ShrinksButNeverGrows) {
  // The smaller ratio wins: 800 / 1000 = 0.8 against 600 / 500 = 1.2.
  EXPECT_FLOAT_EQ(AspectRatioScaleFitter::ScaleFor({800, 600}, {1000, 500}), 0.8f);
  EXPECT_FLOAT_EQ(AspectRatioScaleFitter::ScaleFor({1200, 400}, {1000, 500}), 0.8f);
  EXPECT_FLOAT_EQ(AspectRatioScaleFitter::ScaleFor({2000, 1000}, {1000, 500}), 1);
  // The result has the aspect ratio 2 and covers the given area: a height of 80 needs a width of
  // 160, and a width of 300 needs a height of 150.
  EXPECT_EQ(ContentSizeAspectFitter::SizeFor(2, {100, 80}), Vec2(160, 80));
  EXPECT_EQ(ContentSizeAspectFitter::SizeFor(2, {300, 80}), Vec2(300, 150));
}

TEST(ScreenFit, EnlargesABackgroundForOtherAspectRatios) {
  auto& scaler = Object::CreateRoot("screen").Add<BackgroundScaler>();
  // The rate is 0 at 1334:750, -1 at 4:3 and 1 at 2:1, and goes on evenly beyond them: for 5:4 it
  // is (1.25 - 1.7787) / (1.7787 - 1.3333) = -1.187. The scale stops at 1.2.
  const struct {
    float shape, scale, rate;
  } cases[] = {{1334 / 750.0f, 1, 0}, {4 / 3.0f, 1.2f, -1}, {2, 1.2f, 1}, {5 / 4.0f, 1.2f, -1.1872f}, {2.4f, 1.2f, 2.807f}};
  for (auto& [shape, scale, rate] : cases) {
    scaler.Fit(shape);
    EXPECT_NEAR(scaler.object->transform.scale.x, scale, 1e-3f) << shape;
    EXPECT_NEAR(*scaler.ScaleRate, rate, 1e-3f) << shape;
  }
  scaler.object->Destroy();
  Destroyable::DestroyMarked();
}

// The mask's image covers all objects below it that have no material of their own, and moves with the mask.
TEST(RectAlphaMask, AppliesToDescendantsWithoutAMaterial) {
  Object& root = Object::CreateRoot("mask");
  root.SetSize({200, 100});
  root.Add<Image>().sprite = Sprite::From(Bitmap(2, 2));
  auto& mask = root.Add<RectAlphaMask>();
  auto& plain = Object::Create("plain", &root).Add<Image>();
  auto& own = Object::Create("own", &root).Add<Image>();
  own.material = std::make_shared<Engine::Material>();
  const auto before = own.material;
  mask.OnLateFrame();
  ASSERT_TRUE(plain.material);
  EXPECT_EQ(own.material, before);
  // The matrix turns positions into image coordinates from 0 to 1. The corner at 100, 50 of the
  // 200 by 100 mask gives 1, 1; with the mask moved right by 50, x becomes 50 / 200 + 0.5 = 0.75.
  const auto corner = [&] { return std::get<Matrix>(*plain.material->properties.Find("_MaskMatrix")).Point({100, 50, 0}); };
  EXPECT_FLOAT_EQ(corner().x, 1);
  EXPECT_FLOAT_EQ(corner().y, 1);
  root.transform.position.x = 50;
  mask.OnLateFrame();
  EXPECT_FLOAT_EQ(corner().x, 0.75f);
  root.Get<Image>()->sprite.reset();
  mask.OnLateFrame();
  EXPECT_FALSE(plain.material);
  root.Destroy();
  Destroyable::DestroyMarked();
}

struct Candidate {
  float Value;
  int MaxCount, SelectCount = 0;
};

TEST(AutoMaterialSelect, ComesCloseToTheTarget) {
  // For 1250, one of 1000 and one of 100 would fall short at 1100, so two of 1000 are chosen. A
  // target beyond the total takes everything.
  const struct {
    std::vector<Candidate> materials;
    float target;
    std::vector<int> chosen;
  } cases[] = {{{{100, 10}, {1000, 2}, {300, 5}}, 2450, {2, 1, 2}},
               {{{1000, 2}, {100, 1}}, 1250, {2, 0}},
               {{{1000, 2}, {100, 1}}, 0, {0, 0}},
               {{{1000, 2}, {100, 1}}, 5000, {2, 1}},
               {{}, 100, {}}};
  for (auto& one : cases) {
    // The counts are written into the materials, so each case works on a copy.
    auto materials = one.materials;
    AutoMaterialSelect::CalcSelectCount(materials, one.target);
    std::vector<int> chosen;
    for (auto& material : materials) chosen.push_back(material.SelectCount);
    EXPECT_EQ(chosen, one.chosen) << one.target;
  }
}

}  // namespace
