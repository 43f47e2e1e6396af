/*
 * Builds small scenes and checks what is drawn, mostly by turning a screenshot into text with one
 * letter per pixel. The fixture supplies a camera and a root object, and the tests add boxes,
 * canvases and further cameras below that root. Screen() and Middle() take a new screenshot at
 * each call, so a test can change one property and look again. The remaining tests compare
 * numbers: the count of draw calls, canvas sizes, converted points and the graphics under a
 * pointer.
 */
#include "engine/draw/drawing.h"

#include "engine/core/frame.h"
#include "engine/draw/screen.h"
#include "engine/scene/scenes.h"

using namespace Engine;

namespace {

const Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};

// Scene on a screen of 8 x 4 pixels. One unit is one pixel; the origin is in the center.
struct DrawnScene : ScreenTest {
  // The camera looks along z, so graphics at z = 0 are at a distance of 10.
  DrawnScene() : ScreenTest(8, 4) { camera.transform.position.z = -10; }
  ~DrawnScene() override {
    root.Destroy();
    RunFrame(0);
  }
  // Adds a rectangle. The x and y of `place` are its lower left corner.
  Image& Box(Rect place, Color color, Object* parent = nullptr) {
    Object& object = Object::Create("box", parent ? parent : &root);
    object.transform.position = {place.x, place.y};
    object.transform.size = {place.width, place.height};
    // With the pivot in the lower left corner, `position` is that corner. It is also the point at
    // which Fit aligns an image.
    object.transform.pivot = {0, 0};
    Image& image = object.Add<Image>();
    image.color = color;
    return image;
  }
  Object& WorldCanvas() {
    Object& object = Object::Create("canvas", nullptr);
    object.Add<Canvas>().mode = CanvasMode::World;
    object.SetParent(&root, false);
    return object;
  }
  static std::string Screen() { return Letters(TakeScreenshot()); }
  // Each row has 8 letters and a line break, and the top row comes first. Index 22 is therefore
  // column 4 of row 2, the pixel just right of and below the center.
  static char Middle() { return Screen()[2 * 9 + 4]; }

  // The order of these members matters: the camera is created as a child of `root`, and its
  // component is added to the camera.
  Object& root = Object::Create("scene", &Scenes::Persistent());
  Object& camera = Object::Create("camera", &root);
  Camera& cameraComponent = camera.Add<Camera>();
};

TEST_F(DrawnScene, SortsByHierarchyDepthAndSortingOrder) {
  Image& first = Box({-4, -2, 8, 4}, red);
  Image& second = Box({-4, -2, 8, 4}, green);
  EXPECT_EQ(Middle(), 'g') << "the later one in the tree is on top";
  // Moves the green box to a distance of 11, behind the red one at 10.
  second.object->transform.position.z = 1;
  EXPECT_EQ(Middle(), 'r') << "the nearer one is on top";
  second.sortingOrder = 1;
  EXPECT_EQ(Middle(), 'g') << "the higher sorting order is on top";

  Object& canvas = Object::Create("canvas", &root);
  canvas.Add<Canvas>().camera = &cameraComponent;
  Object& below = Object::Create("below", &canvas);
  Image& onCanvas = Box({-400, -400, 800, 800}, blue, &below);
  // The sorting order now equals that of the green box, so the distance decides: 11 is nearer than
  // 100.
  canvas.Get<Canvas>()->sortingOrder = 1;
  EXPECT_EQ(Middle(), 'g') << "graphics on a canvas have the distance of its plane, 100";
  // 1 from the outer canvas and 1 from this one make 2, which beats the 1 of the green box.
  below.Add<Canvas>().sortingOrder = 1;
  EXPECT_EQ(Middle(), 'b') << "a nested canvas adds its sorting order";
  onCanvas.SetEnabled(false);
  EXPECT_EQ(Middle(), 'g');
  second.object->SetActive(false);
  first.color.a = 0;
  EXPECT_EQ(Middle(), '.');
}

TEST_F(DrawnScene, RotatedEdgesAreAntialiased) {
  const auto countSoft = [] {
    const Bitmap screen = TakeScreenshot();
    int soft = 0;
    // Counts the pixels whose red value lies between full red and none, which happens where an
    // edge covers a pixel only partly.
    for (int i = 0; i < screen.width * screen.height; ++i) soft += screen.pixels[4 * i] > 20 && screen.pixels[4 * i] < 235;
    return soft;
  };
  Image& box = Box({-2, -1, 4, 2}, red);
  // The edges of the unrotated box lie exactly between pixels.
  EXPECT_EQ(countSoft(), 0);
  box.object->transform.rotation.z = 20;
  EXPECT_GT(countSoft(), 3);
}

TEST_F(DrawnScene, EachCameraDrawsItsLayersByDepth) {
  Box({-4, -2, 8, 4}, red);
  Box({-2, -2, 4, 4}, green).object->layer = 3;
  Object& other = Object::Create("other", &root);
  // This camera stands one unit further left, so what it sees appears one pixel further right. The
  // green box, from x = -2 to 2, fills columns 3 to 6 instead of 2 to 5.
  other.transform.position = {-1, 0, -10};
  Camera& above = other.Add<Camera>();
  // `layers` is a bit mask: bit 3 selects layer 3, and the value 1 below selects layer 0.
  above.layers.bits = 1 << 3;
  cameraComponent.layers.bits = 1;
  EXPECT_EQ(Screen().substr(0, 8), "rrrggggr");
  // The camera with the higher depth draws later, so its red box now covers the green one.
  cameraComponent.depth = 1;
  EXPECT_EQ(Screen().substr(0, 8), "rrrrrrrr");
  // No object is on layer 5 yet, so this camera adds nothing and the picture of the other one
  // stays visible.
  cameraComponent.layers.bits = 1 << 5;
  above.clears = true;
  above.background = blue;
  EXPECT_EQ(Screen().substr(0, 8), "bbbggggb");

  // The second camera now draws into a texture, and its depth of -1 puts it first. The box on
  // layer 5, which only the first camera sees, then shows that texture in the same frame.
  above.target = std::make_shared<Texture>(8, 4, Texture::Kind::Target);
  above.depth = -1;
  auto image = std::make_shared<Sprite>();
  image->texture = above.target;
  Image& screen = Box({-4, -2, 8, 4}, Color());
  screen.object->layer = 5;
  screen.sprite = image;
  EXPECT_EQ(Screen().substr(0, 8), "bbbggggb");
}

TEST_F(DrawnScene, CanvasGroupsFadeAndClipAreasClip) {
  Object& group = WorldCanvas();
  Object& inner = Object::Create("inner", &group);
  Object& area = Object::Create("area", &inner);
  // This area reaches from x = -2 to 2 and y = -1 to 1, the inner one from x = 0 to 4 and y = -2
  // to 2. Only their intersection, 2 x 2 pixels in columns 4 and 5, shows the red box.
  area.transform.size = {4, 2};
  area.Add<ClipArea>();
  Object& innerArea = Object::Create("innerArea", &area);
  innerArea.transform.position = {2, 0};
  innerArea.transform.size = {4, 4};
  innerArea.Add<ClipArea>();
  Box({-8, -8, 16, 16}, red, &innerArea);
  // A child of the canvas itself, outside both areas, so it isn't clipped.
  Box({-4, -2, 8, 1}, green, &group);
  EXPECT_EQ(Screen(), "........\n....rr..\n....rr..\ngggggggg\n");

  group.Add<CanvasGroup>().alpha = 0.6f;
  auto& faded = inner.Add<CanvasGroup>();
  // The alphas are multiplied: 0.6 * 0.6 = 0.36 is too faint to count as a letter, while the green
  // box with 0.6 still does.
  faded.alpha = 0.6f;
  EXPECT_EQ(Screen(), "........\n........\n........\ngggggggg\n");
  faded.ignoresParents = true;
  EXPECT_EQ(Screen(), "........\n....rr..\n....rr..\ngggggggg\n");
}

TEST_F(DrawnScene, FitDecidesHowAnImageIsScaled) {
  Bitmap halves(4, 2);  // red on the left, green on the right
  // `x / 2` is the color channel: 0, red, for columns 0 and 1, and 1, green, for columns 2 and 3.
  // Channel 3 is alpha.
  for (int x = 0; x < 4; ++x)
    for (int y = 0; y < 2; ++y) halves.At(x, y)[x / 2] = halves.At(x, y)[3] = 255;
  Image& image = Box({-4, -2, 8, 4}, {});
  image.sprite = Sprite::From(halves);
  const auto shown = [&](Rect place, Fit fit) {
    image.object->transform.position = {place.x, place.y};
    image.object->transform.size = {place.width, place.height};
    image.fit = fit;
    return Screen();
  };
  // The image is 4 x 2. Contain uses the smaller scale, here 1 = min(8 / 4, 2 / 2), and leaves the
  // rest of the box empty.
  EXPECT_EQ(shown({-4, -2, 8, 2}, Fit::Contain), "........\n........\nrrgg....\nrrgg....\n") << "aligned at the pivot, lower left";
  EXPECT_EQ(shown({-4, -2, 4, 4}, Fit::Contain), "........\n........\nrrgg....\nrrgg....\n");
  // Cover uses the larger scale, 2 = max(4 / 4, 4 / 2). The image becomes 8 x 4, and the box shows
  // the half at its pivot.
  EXPECT_EQ(shown({-4, -2, 4, 4}, Fit::Cover), "rrrr....\nrrrr....\nrrrr....\nrrrr....\n") << "the right half is cropped";
  EXPECT_EQ(shown({-4, -2, 8, 2}, Fit::Stretch), "........\n........\nrrrrgggg\nrrrrgggg\n");
}

TEST_F(DrawnScene, IsRedrawnOnlyAfterChanges) {
  struct Counting : Graphics {
    int drawn = 0;
    void Draw(const DrawList&) override { ++drawn; }
  };
  auto counting = std::make_unique<Counting>();
  // Stays valid when the pointer is moved into `graphics`, since the object itself stays where it
  // is.
  const int& drawn = counting->drawn;
  Image& box = Box({-4, -2, 8, 4}, red);
  // The real device is kept here and put back at the end, since the count needs a device of its
  // own only for this test.
  std::unique_ptr<Graphics> device = std::exchange(graphics, std::move(counting));
  const auto draw = [&] {
    const int before = drawn;
    DrawFrame();
    return drawn - before;
  };
  // Brings the screen up to date first, so that the next call has nothing to draw.
  draw();
  EXPECT_EQ(draw(), 0);
  box.color = green;
  EXPECT_EQ(draw(), 1);
  EXPECT_EQ(draw(), 0);
  {
    Texture another(1, 1);
    EXPECT_EQ(draw(), 1) << "redrawn, since the new texture could be visible";
  }
  graphics = std::move(device);
}

TEST_F(DrawnScene, CanvasesFitTheScreen) {
  // The canvas is designed for 1334 x 750. Expand takes the smaller of the two ratios, Shrink the
  // larger and Width the horizontal one; the size is the screen divided by that scale. For 2668 x
  // 750 the ratios are 2 and 1: Expand gives 2668 x 750, and Shrink gives 1334 x 375.
  const struct { int width, height; CanvasMatch match; float scale; Vec2 size; } cases[] = {
      {1334, 750, CanvasMatch::Expand, 1, {1334, 750}},      {2668, 750, CanvasMatch::Expand, 1, {2668, 750}},
      {1334, 1500, CanvasMatch::Expand, 1, {1334, 1500}},    {2668, 750, CanvasMatch::Shrink, 2, {1334, 375}},
      {667, 750, CanvasMatch::Width, 0.5f, {1334, 1500}},
  };
  Object& object = Object::Create("canvas", &root);
  Canvas& canvas = object.Add<Canvas>();
  canvas.camera = &cameraComponent;
  // Turned this way, the camera at (0, 0, -10) has the canvas plane at x = 100.
  camera.transform.rotation = {0, 90, 0};
  for (auto& [width, height, match, scale, size] : cases) {
    graphics->Resize(width, height);
    canvas.match = match;
    canvas.Fit();
    EXPECT_EQ(object.Size(), size) << width << " x " << height;
    EXPECT_NEAR(object.ToWorld().Scale().x, scale, 1e-5f);
    EXPECT_LT((object.WorldPosition() - Vec3(100, 0, -10)).Length(), 1e-3f) << "in front of a camera that looks along x";
    // The lower right corner of the screen has to be the lower right corner of the canvas, whose
    // origin is in its center. The result is dereferenced, as it can be empty.
    const auto corner = canvas.view.ScreenToLocal({float(width), 0}, object.ToWorld());
    EXPECT_LT((*corner - Vec2(size.x / 2, -size.y / 2)).Length(), 0.01f);
  }

  // Middle() counts on rows of 8 pixels, so the size has to be restored before it is used.
  graphics->Resize(8, 4);
  cameraComponent.nearPlane = 0.5f;
  canvas.planeDistance = cameraComponent.farPlane;
  Box({-700, -700, 1400, 1400}, blue, &object);
  EXPECT_EQ(Middle(), 'b') << "the far plane is visible";
}

TEST_F(DrawnScene, CamerasConvertPoints) {
  graphics->Resize(1600, 800);
  // The center of the screen is (800, 400), which gives 900 and 350. The third number is the
  // distance from the camera: 20 + 10.
  EXPECT_LT((cameraComponent.View().WorldToScreen({100, -50, 20}) - Vec3(900, 350, 30)).Length(), 1e-3f) << "one unit is one pixel";

  cameraComponent.isOrthographic = false;
  cameraComponent.fieldOfView = 90;
  camera.transform.rotation = {45, 0, 0};  // 45 degrees down
  camera.transform.position = {0, 10, -10};
  const View view = cameraComponent.View();
  // The camera is 10 above and 10 in front of the origin and looks straight at it, so the origin
  // is in the middle at a distance of sqrt(100 + 100).
  EXPECT_LT((view.WorldToViewport({}) - Vec3(0.5f, 0.5f, std::sqrt(200.0f))).Length(), 1e-4f);
  for (const Vec3 point : {Vec3(1, 2, 3), Vec3(-4, 0, 9)}) {
    EXPECT_LT((view.ScreenToWorld(view.WorldToScreen(point)) - point).Length(), 1e-3f);
    EXPECT_LT((view.ViewportToWorld(view.WorldToViewport(point)) - point).Length(), 1e-3f);
    const Ray ray = view.ScreenToRay(view.WorldToScreen(point).XY());
    // The cross product is zero exactly if the point lies on the line of the ray.
    EXPECT_LT(Cross(point - ray.origin, ray.direction).Length(), 1e-3f);
  }
  // The projection matrix for the GPU gives the same result.
  const Projection to = view.ToScreen();
  const Vec3 point{1, 2, 3}, screen = view.WorldToViewport(point);
  // The matrix is stored column by column, so the elements of a row are 4 apart. Dividing by row 3
  // gives coordinates from -1 to 1, hence the conversion from the viewport's 0 to 1.
  const auto row = [&](int i) { return to[i] * point.x + to[4 + i] * point.y + to[8 + i] * point.z + to[12 + i]; };
  EXPECT_NEAR(row(0) / row(3), screen.x * 2 - 1, 1e-4f);
  EXPECT_NEAR(row(1) / row(3), screen.y * 2 - 1, 1e-4f);
  EXPECT_TRUE(std::abs(row(2) / row(3)) < 1);
}

TEST_F(DrawnScene, TheTopmostGraphicsTakeThePointer) {
  Object& canvas = WorldCanvas();
  Object& group = Object::Create("group", &canvas);
  auto& state = group.Add<CanvasGroup>();
  Box({-4, -2, 8, 4}, red, &canvas).object->name = "screen";
  Box({-2, -2, 4, 4}, Color{0, 0, 0, 0}, &group).object->name = "dialog";
  // The group was created before the red box and would lie under it. Index 1 moves it behind that
  // box in the tree and so on top.
  group.SetIndex(1);
  const auto under = [](Vec2 point) {
    std::string names;
    for (auto& [graphic, isInteractable] : GraphicsAt(point)) names += graphic->object->name + (isInteractable ? " " : "! ");
    return names;
  };
  EXPECT_EQ(under({4, 2}), "dialog screen ") << "also hit if they draw nothing";
  EXPECT_EQ(under({1, 2}), "screen ");
  EXPECT_EQ(under({9, 2}), "");
  // The dialog stays in the list and in front, but is marked as not interactable.
  state.isInteractable = false;
  EXPECT_EQ(under({4, 2}), "dialog! screen ");
  state.takesPointers = false;
  EXPECT_EQ(under({4, 2}), "screen ");
  state.takesPointers = true;
  // The clip area spans only x = 3.5 to 4.5 on the screen, so the point at 3 misses the dialog
  // although its box is there.
  group.transform.size = {1, 1};
  group.Add<ClipArea>();
  EXPECT_EQ(under({3, 2}), "screen ");
  canvas.Get<Canvas>()->takesPointers = false;
  EXPECT_EQ(under({4, 2}), "");
}

}  // namespace
