/*
 * Runs the pack_images tool as a separate process on small SVG files and loads the result with the
 * engine's own code. Write() fills the folder "in", Pack() turns it into packed images below
 * "out", and contentFolder points there, so that sprites and layouts are looked up in it. The
 * sources must therefore be written and packed before a sprite is looked up.
 */
#include <filesystem>
#include <fstream>

#include "engine/base/error.h"
#include "engine/core/frame.h"
#include "engine/core/thread_pool.h"
#include "engine/draw/canvas.h"
#include "engine/draw/deferred_images.h"
#include "engine/draw/screen.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"

using namespace Engine;
namespace fs = std::filesystem;

namespace {

struct PackImages : ScreenTest {
  PackImages() : ScreenTest(8, 4) {
    // Output left by an earlier test would make the tool skip images that haven't changed.
    fs::remove_all(folder);
    contentFolder = folder + "/out";
  }
  // The variable is global, so a later test in the same process would otherwise look into this
  // folder.
  ~PackImages() override { contentFolder = "build/content"; }

  static void Write(const std::string& name, const std::string& text) {
    const fs::path path = folder + "/in/" + name;
    fs::create_directories(path.parent_path());
    // The temporary stream closes the file at the end of the statement, before the tool can read
    // it.
    std::ofstream(path) << text;
  }
  static std::string Svg(int width, int height, const std::string& content) {
    return "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + std::to_string(width) + "\" height=\"" +
           std::to_string(height) + "\">" + content + "</svg>";
  }
  // Runs the tool and returns its output, after "failed: " if it has failed.
  static std::string Pack() {
    // On Linux this link leads to the running test program; the tool is expected beside it,
    // whatever the working directory is.
    const std::string tool = fs::read_symlink("/proc/self/exe").parent_path() / "pack_images";
    const std::string command = tool + " " + folder + "/in " + folder + "/out/images 2>&1";
    FILE* output = popen(command.c_str(), "r");
    std::string text(2000, 0);
    // Reads up to 2000 bytes, including errors because of 2>&1, and cuts off the unused zeros so
    // that texts can be compared.
    text.resize(std::fread(text.data(), 1, text.size(), output));
    return pclose(output) ? "failed: " + text : text;
  }
  static inline const std::string folder = testing::TempDir() + "pack_images_test";
};

TEST_F(PackImages, PackedImagesCanBeDrawnAsSprites) {
  Write("signs/open.svg", Svg(4, 4, "<!-- Nine-slice: left 1, top 0, right 2, bottom 0. -->"
                                    "<path d=\"M0 0h4v2H0z\" fill=\"#F00\"/><path d=\"M0 2h4v2H0z\" fill=\"#00F\"/>"));
  Write("signs/shut.svg", Svg(30, 6, "<rect width=\"30\" height=\"6\" fill=\"#0F0\"/>"));
  Write("signs/night/street.svg", Svg(1600, 700, "<rect width=\"1600\" height=\"700\" fill=\"#FFF\"/>"));
  Pack();

  const auto open = Sprite::Find("signs/open"), shut = Sprite::Find("signs/shut"), street = Sprite::Find("signs/night/street");
  ASSERT_TRUE(open && shut && street);
  EXPECT_EQ(open->size, Vec2(4, 4));
  EXPECT_EQ(open->borders, (Borders{1, 0, 2, 0}));
  EXPECT_EQ(open->texture, shut->texture);
  EXPECT_EQ(street->texture->width, 1600) << "a large image has its own page";
  Batch batch;
  batch.BeginPass(nullptr, Color{0, 0, 0, 1}, {0.25f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0, 0, -1, -1, 0, 1});
  // Once is enough for both images, since they share a page.
  batch.Use(open->texture.get());
  DrawImage(batch, open.get(), {0, 0, 6, 4}, Color32());
  DrawImage(batch, shut.get(), {6, 0, 2, 4}, Color32());
  graphics->Draw(batch.List());
  EXPECT_EQ(Letters(graphics->ReadScreen()), "rrrrrrgg\nrrrrrrgg\nbbbbbbgg\nbbbbbbgg\n");

  EXPECT_EQ(Sprite::Find("signs/missing"), nullptr);
  EXPECT_THROW(Sprite::Find("signs/../../secret"), ContentError) << "names can't lead out of the folder";
}

TEST_F(PackImages, DeferredImagesAreLoadedWhenShown) {
  Write("windows/open.svg", Svg(4, 4, "<rect width=\"4\" height=\"4\" fill=\"#F00\"/>"));
  Write("windows/large.svg", Svg(300, 300, "<rect width=\"300\" height=\"300\" fill=\"#0F0\"/>"));
  Pack();
  // The path leads from "in" over to out/resources. The part is marked active=later, so its images
  // know their size but have no texture yet.
  Write("../out/resources/window.layout", "Object all\n  CanvasGroup window active=later\n"
                                          "    Image one sprite=windows/open\n    Image two sprite=windows/large\n");
  const auto all = Instantiate("window", &Scenes::Persistent());
  const auto one = all->Find("one")->Get<Image>()->sprite, two = all->Find("two")->Get<Image>()->sprite;
  EXPECT_EQ(two->size, Vec2(300, 300));
  EXPECT_FALSE(one->texture || two->texture);
  // Asking for the texture of the first image starts the loading. The second is not asked for, but
  // must arrive as well.
  EXPECT_FALSE(TextureOf(*one)) << "still loading";
  // The limit of 9 rounds lets the test fail rather than hang if the texture doesn't arrive.
  for (int i = 0; i < 9 && !two->texture; ++i) {
    ThreadPool::AwaitAll();
    RunFrame(0.1f);
  }
  EXPECT_TRUE(TextureOf(*one) && two->texture) << "all images of the part are loaded together";
  all->Destroy();
}

TEST_F(PackImages, DrawsOnlyChangedImagesAndReportsInvalidOnes) {
  Write("a/one.svg", Svg(8, 8, ""));
  Write("a/two.svg", Svg(8, 8, ""));
  EXPECT_EQ(Pack(), "a: 2 of 2 images drawn, 1 pages\n");
  EXPECT_EQ(Pack(), "");
  Write("a/two.svg", Svg(9, 8, ""));
  // An hour ago is older than the packed output, so a search for newer files alone would miss this
  // change.
  fs::last_write_time(folder + "/in/a/two.svg", fs::file_time_type::clock::now() - std::chrono::hours(1));
  EXPECT_EQ(Pack(), "a: 1 of 2 images drawn, 1 pages\n");
  fs::remove(folder + "/in/a/one.svg");
  // The removal alone counts as a change: nothing is drawn again, yet the tool doesn't stay silent
  // as it does for an unchanged folder.
  EXPECT_EQ(Pack(), "a: 0 of 1 images drawn, 1 pages\n");

  // One is cut off within a tag, one has no size, and one names two borders instead of four.
  for (const std::string broken : {"<svg", "<svg xmlns=\"http://www.w3.org/2000/svg\"/>", "<!-- Nine-slice: 3, 4 --><svg/>"}) {
    Write("a/broken.svg", broken);
    EXPECT_TRUE(Pack().starts_with("failed: " + folder + "/in/a/broken.svg: ")) << broken;
  }
  // The borders take 6 + 6 = 12 of a width of 8.
  Write("a/broken.svg", Svg(8, 8, "<!-- Nine-slice: left 6, top 0, right 6, bottom 0. -->"));
  EXPECT_EQ(Pack(), "failed: " + folder + "/in/a/broken.svg: its nine-slice borders overlap\n");
}

}  // namespace
