/*
 * Finds images by name in packed pages and draws them as quads. PlaceOf looks a name up in its
 * folder's index; Find, or LoadPage with a worker, brings in the page, and the sprite then holds
 * its texture. The caches keep weak pointers, so a page lives as long as a sprite or a caller
 * holds it. Deferred sprites start without a texture: FindDeferred puts them in a group, and the
 * first call of TextureOf for one of them reads the pages of the whole group. The drawing
 * functions add geometry only; the caller has to select the texture in the batch.
 */
#include "engine/draw/deferred_images.h"

#include <filesystem>
#include <set>
#include <unordered_map>

#include "engine/base/config_node.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/thread_pool.h"
#include "engine/draw/canvas.h"
#include "engine/scene/template.h"

namespace Engine {

// ---------------------------------------------------------------- image index

namespace {

struct Folder {
  std::filesystem::path path;
  std::unordered_map<std::string, PackedImage> images;
  struct Page {
    std::weak_ptr<Texture> texture;
    const PackedImage* image;  // any image on it; all have the same scale
    float reduction;           // factor by which the page was reduced
  };
  std::unordered_map<int, Page> pages;
};
// Entries are never removed, and the nodes of an unordered_map keep their address when it grows.
// So a Place may hold a reference to a folder and a pointer to an image even across a co_await.
std::unordered_map<std::string, Folder>& folders = *new std::unordered_map<std::string, Folder>;

struct Place {
  Folder& folder;
  const PackedImage* image;  // null: the image doesn't exist
  std::filesystem::path Page() const { return folder.path / std::to_string(image->page); }
};
Place PlaceOf(const std::string& name) {
  // Throws if the name leads out of the folder: some names come from the server.
  const auto path = Below(std::filesystem::path(contentFolder) / "images", name);
  const auto [known, isNew] = folders.try_emplace(path.parent_path());
  Folder& folder = known->second;
  if (isNew) {
    folder.path = path.parent_path();
    for (auto& image : ReadIndex(folder.path / "index")) folder.images.emplace(image.name, image);
  }
  const auto found = folder.images.find(path.filename());
  return {folder, found == folder.images.end() ? nullptr : &found->second};
}

// ---------------------------------------------------------------- page loading and resolution

// Returns the pixels per unit that the screen can show.
float PixelsPerUnit() { return graphics->height <= 900 ? 1 : graphics->height <= 1125 ? 1.5f : 2; }
// With 1, 1.5 and 2, pages of scale 2 are reduced by 2, 4/3 and 1, while those of scale 1 stay as
// they are. A screen height of 1000 gives 1.5.
float texturePixelsPerUnit = 1;  // that of the loaded pages

// Scales both sides to 3/4. Each new pixel is the weighted mean of two neighbors in both directions.
Bitmap ThreeQuarters(const Bitmap& image) {
  static constexpr int parts[3][2] = {{3, 1}, {2, 2}, {1, 3}};  // weights of the pixel at that position and the next one
  Bitmap smaller(image.width * 3 / 4, image.height * 3 / 4);
  for (int y = 0; y < smaller.height; ++y) {
    const auto [above, below] = parts[y % 3];
    for (int x = 0; x < smaller.width; ++x) {
      const auto [left, right] = parts[x % 3];
      // Four old pixels become three: x = 4 has x % 3 = 1 and mixes the old pixels 5 and 6
      // equally. The weights of both directions add up to 16, and the 8 rounds.
      const uint8_t *first = image.At(x / 3 * 4 + x % 3, y / 3 * 4 + y % 3), *second = first + size_t{4} * image.width;
      uint8_t* to = smaller.At(x, y);
      for (int i = 0; i < 4; ++i)
        to[i] = static_cast<uint8_t>((above * (left * first[i] + right * first[i + 4]) +
                                      below * (left * second[i] + right * second[i + 4]) + 8) / 16);
    }
  }
  return smaller;
}

// Returns the factor by which to reduce a page: 1, 4/3 or 2.
float ReductionOf(const PackedImage& image) { return image.scale == 2 ? 2 / texturePixelsPerUnit : 1; }

Bitmap ReadPage(const std::string& path, float reduction) {
  Bitmap page = Engine::ReadPage(path);
  return reduction == 2 ? Halved(page.width, page.height, page.pixels.data()) : reduction > 1 ? ThreeQuarters(page) : page;
}

// Records the present ReductionOf with the page, so `pixels` must have been read with that same
// factor; otherwise Find would compute wrong texture coordinates.
std::shared_ptr<Texture> MakePage(const Place& place, const Bitmap& pixels) {
  const bool isLarge = place.image->scale == 1;
  auto page = std::make_shared<Texture>(pixels, isLarge ? Texture::Kind::Image : Texture::Kind::Small);
  place.folder.pages[place.image->page] = {page, place.image, ReductionOf(*place.image)};
  return page;
}

}  // namespace

static auto& spriteCache = *new std::unordered_map<std::string, std::weak_ptr<Sprite>>;
static auto& deferredGroups = *new std::unordered_map<const Sprite*, std::shared_ptr<DeferredImages>>;  // groups of the deferred images

static std::shared_ptr<Sprite> Make(const std::string& name, const PackedImage& at) {
  // The deleter takes the sprite out of deferredGroups, whose keys are plain addresses: a later
  // sprite at the same address would otherwise inherit the group.
  const std::shared_ptr<Sprite> sprite(new Sprite, [](Sprite* old) {
    deferredGroups.erase(old);
    delete old;
  });
  sprite->name = name;
  sprite->size = {float(at.width) / at.scale, float(at.height) / at.scale};
  sprite->borders = {float(at.left), float(at.top), float(at.right), float(at.bottom)};
  spriteCache[name] = sprite;
  return sprite;
}

// Reuses a living sprite even if it has no texture yet, and fills it in place, so whoever already
// holds a deferred image sees it appear.
std::shared_ptr<const Sprite> Sprite::Find(const std::string& name) {
  auto sprite = spriteCache[name].lock();
  if (sprite && sprite->texture) return sprite;
  const Place place = PlaceOf(name);
  if (!place.image) return LogErrorOnce("there is no image called " + name), nullptr;
  const PackedImage& at = *place.image;
  auto page = place.folder.pages[at.page].texture.lock();
  try {
    if (!page) page = MakePage(place, ReadPage(place.Page(), ReductionOf(at)));
  } catch (const std::exception& failure) {
    return LogErrorOnce(failure.what()), nullptr;
  }
  if (!sprite) sprite = Make(name, at);
  // Taken from the page and not from ReductionOf, which may have changed while the old page is
  // still shown. The index counts pixels of the full page: 768 wide with reduction 4/3 is 1024, so
  // x = 256 gives 0.25.
  const float reduction = place.folder.pages[at.page].reduction;
  const float width = float(page->width) * reduction, height = float(page->height) * reduction;
  sprite->uv = {at.x / width, at.y / height, at.width / width, at.height / height};
  sprite->texture = std::move(page);
  return sprite;
}

// Scripted runs load pages immediately instead of spreading the work over frames, unless frame times are measured.
static bool LoadsSynchronously() { return isDriven && !frameListener; }

static Task<> Read(std::shared_ptr<DeferredImages> group) {
  // Set before the first co_await, so that further calls of TextureOf don't start the same loading
  // again. It stays set after a failure, which TextureOf therefore doesn't retry.
  group->isRequested = true;
  try {
    // Keeps the loaded textures alive until the sprites hold them; the page cache has only weak
    // pointers, and Find would read the files again.
    std::vector<std::shared_ptr<Texture>> pages;
    if (!LoadsSynchronously()) pages = co_await LoadPages(group->names);
    for (auto& name : group->names) Sprite::Find(name);
  } catch (const std::exception& failure) {
    LogErrorOnce(failure.what());
  }
}

const Texture* TextureOf(const Sprite& sprite) {
  if (sprite.texture) return sprite.texture.get();
  const auto group = deferredGroups.find(&sprite);
  if (group != deferredGroups.end() && !group->second->isRequested) Read(group->second).Forget();
  return sprite.texture.get();
}

Task<> LoadDeferredImages(Ref<Object> object) {
  std::set<std::shared_ptr<DeferredImages>> missing;
  for (const auto& image : object->AllInChildren<Image>())
    if (const auto group = deferredGroups.find(image->sprite.get()); group != deferredGroups.end() && !image->sprite->texture)
      missing.insert(group->second);
  for (const auto& group : missing) co_await Read(group);
}

bool Sprite::Exists(const std::string& name) try {
  return PlaceOf(name).image;
} catch (const ContentError&) {
  return false;
}

// Limits the time that texture uploads take per frame: once it is used up, the other pages wait for the next frame.
static double busyFrame = -1, busyFor = 0;
// Checks again after each frame, since other waiting pages may have used up the time first. Two
// uploads of 5 ms fit into a frame, as 5 is below the limit of 8; a third waits.
static Task<> AwaitTurn() {
  static constexpr double perFrame = 0.008;
  while (busyFrame == unscaledClock.Now() && busyFor > perFrame && !LoadsSynchronously()) co_await NextFrame();
}
static void TakeTurn(const auto& action) {
  if (std::exchange(busyFrame, unscaledClock.Now()) != unscaledClock.Now()) busyFor = 0;
  const double start = CpuTime();
  action();
  busyFor += CpuTime() - start;
}

static Task<std::shared_ptr<Texture>> LoadPage(Place place) {
  auto& known = place.folder.pages[place.image->page].texture;
  if (auto page = known.lock()) co_return page;
  const float reduction = ReductionOf(*place.image);
  Bitmap pixels = co_await OnWorker([path = place.Page(), reduction] { return ReadPage(path, reduction); });
  co_await AwaitTurn();
  if (auto page = known.lock()) co_return page;  // loaded by another caller in the meantime
  // The window may have been resized while loading.
  if (reduction != ReductionOf(*place.image)) pixels = ReadPage(place.Page(), ReductionOf(*place.image));
  std::shared_ptr<Texture> page;
  // Nothing suspends after the checks above, so no other caller can add the page in between, and
  // the reduction that MakePage records fits the pixels.
  TakeTurn([&] { page = MakePage(place, pixels); });
  co_return page;
}

// Reloads all pages in the new resolution, one at a time. The old ones are shown until then.
static Task<> ReadPagesAgain() {
  // Collected first, because the maps can grow during a co_await, which would invalidate the
  // iterators of these loops.
  std::vector<Place> places;
  for (auto& [path, folder] : folders)
    for (auto& [number, page] : folder.pages)
      if (!page.texture.expired()) places.push_back({folder, page.image});
  for (const Place& place : places) {
    auto& page = place.folder.pages[place.image->page];
    const float reduction = ReductionOf(*place.image);
    if (page.texture.expired() || page.reduction == reduction) continue;
    try {
      Bitmap pixels;
      if (LoadsSynchronously()) pixels = ReadPage(place.Page(), reduction);
      else pixels = co_await OnWorker([path = place.Page(), reduction] { return ReadPage(path, reduction); });
      co_await AwaitTurn();
      const auto texture = page.texture.lock();
      if (!texture || reduction != ReductionOf(*place.image)) continue;  // the window was resized while loading
      // The texture object stays the same, so its sprites need no update: their coordinates are
      // shares of the page and fit any resolution.
      TakeTurn([&] { texture->Replace(pixels); });
      page.reduction = reduction;
    } catch (const std::exception& failure) {
      LogErrorOnce(failure.what());
    }
  }
}

void UpdateTextureResolution() {
  if (std::exchange(texturePixelsPerUnit, PixelsPerUnit()) != texturePixelsPerUnit) ReadPagesAgain().Forget();
}

Task<std::shared_ptr<const Sprite>> Sprite::Load(std::string name) {
  const Place place = PlaceOf(name);
  // Holds the page until Find has given it to the sprite. If loading failed, Find tries once more.
  std::shared_ptr<Texture> page;
  try {
    if (place.image) page = co_await LoadPage(place);
  } catch (const std::exception&) {  // Find() logs it
  }
  co_return Find(name);
}

Task<std::vector<std::shared_ptr<Texture>>> LoadPages(std::vector<std::string> names) {
  using Pages = std::vector<std::shared_ptr<Texture>>;
  const auto pages = std::make_shared<Pages>();
  std::vector<Task<>> loads;
  std::set<std::pair<Folder*, int>> asked;
  for (auto& name : names) {
    const Place place = PlaceOf(name);
    if (!place.image || !asked.emplace(&place.folder, place.image->page).second) continue;
    // The lambda is gone after this statement while its coroutine may still run, so it captures
    // nothing and gets everything as parameters, which live in the coroutine.
    loads.push_back([](Place place, std::shared_ptr<Pages> pages) -> Task<> { pages->push_back(co_await LoadPage(place)); }(place, pages));
  }
  co_await AllOf(std::move(loads));
  co_return std::move(*pages);
}

std::shared_ptr<const Sprite> Sprite::From(const Bitmap& image) {
  auto sprite = std::make_shared<Sprite>();
  sprite->texture = std::make_shared<Texture>(image);
  sprite->size = {float(image.width), float(image.height)};
  return sprite;
}

// Returns an image of a deferred part: with its texture if the page is already loaded, otherwise registered for loading.
static std::shared_ptr<const Sprite> FindDeferred(const std::string& name, DeferredImages& group) {
  const Place place = PlaceOf(name);
  if (!place.image || !place.folder.pages[place.image->page].texture.expired()) return Sprite::Find(name);
  auto sprite = spriteCache[name].lock();
  if (!sprite) sprite = Make(name, *place.image);
  // Keeps the group alive as long as the sprite, unless a later group takes the sprite over.
  // shared_from_this needs a group that is held by a shared_ptr.
  deferredGroups[sprite.get()] = group.shared_from_this();
  group.names.push_back(name);
  return sprite;
}

bool FromText(const std::string& text, std::shared_ptr<const Sprite>& sprite) {
  sprite = DeferredImages::reading ? FindDeferred(text, *DeferredImages::reading) : Sprite::Find(text);
  return sprite != nullptr;
}

// ---------------------------------------------------------------- images

bool FromText(const std::string& text, Fill& fill) {
  const auto words = SplitNames(text);
  const int* direction = words.empty() ? nullptr : TableOf(fill.direction).Find(words[0]);
  if (!direction || words.size() > 2 || (words.size() == 2 && words[1] != "reversed")) return false;
  fill.direction = static_cast<FillDirection>(*direction);
  fill.isReversed = words.size() == 2;
  return true;
}

namespace {

// Interval on one axis of a rectangle, with the texture coordinates of its ends.
struct Span {
  float from, to, uvFrom, uvTo;
  // Cuts off what lies outside and moves the texture coordinates along: 0 to 10 with 0 to 1, cut
  // to 2 to 5, gives 0.2 to 0.5. A span wholly outside shrinks to no length, which Append skips.
  Span Within(float low, float high) const {
    const float perUnit = to > from ? (uvTo - uvFrom) / (to - from) : 0;
    const float newFrom = std::clamp(from, low, high), newTo = std::clamp(to, low, high);
    return {newFrom, newTo, uvFrom + (newFrom - from) * perUnit, uvTo + (newTo - to) * perUnit};
  }
};

void Append(Batch& batch, const Span& x, const Span& y, Color32 color) {
  if (x.to > x.from && y.to > y.from) {
    // Positions count upwards but texture rows downwards, so y.uvTo, at the top, is the start of
    // the rectangle.
    batch.Quad({x.from, y.from, x.to - x.from, y.to - y.from}, {x.uvFrom, y.uvTo, x.uvTo - x.uvFrom, y.uvFrom - y.uvTo}, color);
  }
}

// Splits one axis for nine-slicing: border, middle, border. The borders shrink only if both don't fit. The middle is stretched or cropped,
// but not compressed, which would blur its edges.
std::array<Span, 3> Slice(const Span& side, float size, float first, float last) {
  const float length = side.to - side.from, borders = first + last;
  // Returns before the division by `size`, which is 0 for the plain color.
  if (borders <= 0) return {{{}, side, {}}};
  const float shrunk = borders > length ? length / borders : 1, perUnit = (side.uvTo - side.uvFrom) / size;
  const float begin = side.from + first * shrunk, end = side.to - last * shrunk;
  const float uvBegin = side.uvFrom + first * perUnit, uvEnd = side.uvTo - last * perUnit;
  // Borders of 10 and a size of 40 leave a middle of 20: at length 100 these 20 are stretched to
  // 80, at length 30 just the first 10 of them are shown.
  const float uvMiddle = uvBegin + std::min(end - begin, size - borders) * perUnit;
  return {{{side.from, begin, side.uvFrom, uvBegin}, {begin, end, uvBegin, uvMiddle}, {end, side.to, uvEnd, side.uvTo}}};
}

void DrawRadial(Batch& batch, const Rect& place, const Rect& uv, Color32 color, const Fill& fill) {
  // Center, top, up to four corners and the end point make 7 vertices at most, or 5 triangles.
  Vertex corners[7];
  uint16_t count = 0;
  const auto add = [&](float x, float y) {  // from -1 to 1
    // Mirrors only the path of the sweep: the texture coordinates follow the same x, so the image
    // itself isn't mirrored.
    if (fill.isReversed) x = -x;
    corners[count++] = {{place.x + place.width * (x + 1) / 2, place.y + place.height * (y + 1) / 2},
                        {uv.x + uv.width * (x + 1) / 2, uv.y + uv.height * (1 - y) / 2}, color};
  };
  const float end = Clamp01(fill.amount) * 360;
  add(0, 0);
  add(0, 1);
  static constexpr Vec2 around[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
  // The corners lie at 45, 135, 225 and 315 degrees. An amount of 0.5 ends at 180, so it passes
  // the first two.
  for (int i = 0; i < 4 && end > 45 + 90.0f * i; ++i) add(around[i].x, around[i].y);
  // Dividing by the longer part moves the end point from the circle out to the edge of the square.
  const float x = std::sin(end * radians), y = std::cos(end * radians), longer = std::max(std::abs(x), std::abs(y));
  add(x / longer, y / longer);
  static constexpr uint16_t fan[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6};
  batch.Triangles({corners, count}, {fan, size_t(3) * (count - 2)});
}

}  // namespace

void DrawImage(Batch& batch, const Sprite* sprite, const Rect& place, Color32 color, const Fill& fill) {
  static const Sprite plain;
  if (!sprite) sprite = &plain;
  const Rect& uv = sprite->uv;
  const Borders& borders = sprite->borders;
  const float amount = Clamp01(fill.amount);
  if (amount <= 0 && fill.direction != FillDirection::Whole) return;
  if (fill.direction == FillDirection::Radial) return DrawRadial(batch, place, uv, color, fill);
  const Span x{place.x, place.x + place.width, uv.x, uv.x + uv.width};
  const Span y{place.y, place.y + place.height, uv.y + uv.height, uv.y};
  const auto shown = [&](const Span& side, FillDirection direction) {
    const float length = fill.direction == direction ? (side.to - side.from) * amount : side.to - side.from;
    return fill.isReversed ? std::pair(side.to - length, side.to) : std::pair(side.from, side.from + length);
  };
  const auto [left, right] = shown(x, FillDirection::Horizontal);
  const auto [bottom, top] = shown(y, FillDirection::Vertical);
  // Sliced at full size and cut afterwards, so a gauge that fills up uncovers its borders instead
  // of squeezing them.
  for (const Span& row : Slice(y, sprite->size.y, borders.bottom, borders.top)) {
    for (const Span& column : Slice(x, sprite->size.x, borders.left, borders.right)) {
      Append(batch, column.Within(left, right), row.Within(bottom, top), color);
    }
  }
  if (fill.direction == FillDirection::Whole) batch.SoftenEdge(place, uv, color);
}

void DrawTiles(Batch& batch, const Sprite* sprite, const Rect& place, Color32 color) {
  if (!sprite) return DrawImage(batch, sprite, place, color);
  const auto [width, height] = sprite->size;
  const Rect& uv = sprite->uv;
  // Such small steps would take very many rounds, and with 0 the loops would never end.
  if (width < 1 || height < 1) return;
  const float right = place.x + place.width, top = place.y + place.height;
  for (float y = place.y; y < top; y += height) {
    for (float x = place.x; x < right; x += width) {
      // The last column and row are cropped, not squeezed: tiles of 40 in a width of 100 give 40,
      // 40 and the left half of a third.
      Append(batch, Span{x, x + width, uv.x, uv.x + uv.width}.Within(x, std::max(x, right)),
             Span{y, y + height, uv.y + uv.height, uv.y}.Within(y, std::max(y, top)), color);
    }
  }
}

}  // namespace Engine
