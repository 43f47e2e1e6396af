// pack_images SOURCE TARGET: rasterizes every SVG and PNG below SOURCE and packs those of each folder into atlas pages below TARGET.
// Only changed files are drawn again, and those that include a changed one: <xi:include href="ItemIcon/gold.svg" parse="xml"/> inserts
// another image, by its path below SOURCE.
// pack_images SOURCE TARGET SINGLE: converts each SVG below SINGLE to a PNG below TARGET instead. Includes still refer to SOURCE.
#include <librsvg/rsvg.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <map>
#include <thread>

#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/draw/bitmap.h"

using namespace Engine;
namespace fs = std::filesystem;

namespace {

constexpr int pageSize = 1024;  // pixels; small, since a screen rarely shows everything on a page
constexpr int margin = 4;         // pixels around each packed image, filled with its edge color, so that neighbors don't bleed in
constexpr int large = 900 * 900;  // square units; larger images are drawn with 1 pixel per unit, others with 2
constexpr int alone = 128 * 128;  // square units; larger images get their own page, so that showing one doesn't load others
constexpr int widest = pageSize - 2 * margin, largest = 4096;  // maximum side in pixels: on a shared page, on its own page (phone GPUs)
constexpr char indexName[] = "index";
constexpr int64_t drawingVersion = 1;  // of the drawing code: increase it to draw all images again
constexpr int64_t packingVersion = 1;  // of the packing code: increase it to pack them again

struct Source {
  fs::path path, root;
  PackedImage place;
  Bitmap bitmap;
  bool IsAlone() const {  // has its own page; shared pages contain only images with scale 2
    return place.scale == 1 || place.width * place.height > alone * 4 || std::max(place.width, place.height) > widest;
  }
};

// Reads the nine-slice borders from the file's first comment: "Nine-slice: left 16, top 0, right 64, bottom 0."
void ReadBorders(const std::string& svg, PackedImage& place) {
  const size_t start = svg.find("<!--"), end = svg.find("-->", start);
  const size_t words = svg.find("Nine-slice:", start);
  if (start == std::string::npos || words > end) return;
  if (std::sscanf(&svg[words], "Nine-slice: left %d, top %d, right %d, bottom %d", &place.left, &place.top, &place.right,
                  &place.bottom) != 4) {
    throw ContentError("its first comment should say \"Nine-slice: left 0, top 0, right 0, bottom 0.\"");
  }
}

int64_t NewestChange(const fs::path& path, const fs::path& root, int depth = 0) {
  if (depth > 8) throw ContentError(path.string() + ": it includes itself");
  int64_t newest = fs::last_write_time(path).time_since_epoch().count();
  if (path.extension() != ".svg") return newest;
  const std::string svg = ReadFile(path), include = "<xi:include href=\"";
  for (size_t at = svg.find(include); at != std::string::npos; at = svg.find(include, at)) {
    at += include.size();
    const fs::path other = root / svg.substr(at, svg.find('"', at) - at);
    if (!fs::exists(other)) throw ContentError(path.string() + ": it includes " + other.string() + ", which is missing");
    newest = std::max(newest, NewestChange(other, root, depth + 1));
  }
  return newest;
}

// Text of a file and of all files that it includes, one after another.
std::string ReadWhole(const fs::path& path, const fs::path& root) {
  std::string whole = ReadFile(path);
  const std::string include = "<xi:include href=\"";
  for (size_t at = whole.find(include), end = whole.size(); at < end; at = whole.find(include, at)) {
    at += include.size();
    whole += ReadWhole(root / whole.substr(at, whole.find('"', at) - at), root);
  }
  return whole;
}

// Path of a drawn image in the cache that all checkouts of this machine share. Drawing everything takes minutes.
fs::path CachePathOf(const Source& source) {
  const char* home = getenv("HOME");
  if (!home) return {};
  uint64_t hash = 14695981039346656037u + static_cast<uint64_t>(drawingVersion);
  for (const char letter : ReadWhole(source.path, source.root)) hash = (hash ^ static_cast<uint8_t>(letter)) * 1099511628211u;
  return fs::path(home) / ".cache/velnor/images" / (std::to_string(hash) + "_" + std::to_string(source.place.scale));
}
void AddToCache(const Bitmap& bitmap, const fs::path& path) {
  if (path.empty()) return;
  static std::atomic<int> number;  // two threads may draw the same image
  const fs::path own = path.string() + "_" + std::to_string(getpid()) + "_" + std::to_string(number++);
  fs::create_directories(path.parent_path());
  WritePage(bitmap, own);
  fs::rename(own, path);
}

void DrawSvg(Source& source) {
  const std::string svg = ReadFile(source.path);
  ReadBorders(svg, source.place);
  GError* error = nullptr;
  const auto check = [&](bool isGood) {
    if (isGood) return;
    const std::string words = error ? error->message : "it has no width and height in pixels";
    g_clear_error(&error);
    throw ContentError(words);
  };
  using Object = std::unique_ptr<void, void (*)(void*)>;
  const Object text(g_memory_input_stream_new_from_data(svg.data(), svg.size(), nullptr), g_object_unref);
  const Object root(g_file_new_for_path((source.root / "image.svg").c_str()), g_object_unref);  // the base for include paths
  const std::unique_ptr<RsvgHandle, void (*)(void*)> handle(
      rsvg_handle_new_from_stream_sync(G_INPUT_STREAM(text.get()), G_FILE(root.get()), RSVG_HANDLE_FLAGS_NONE, nullptr, &error),
      g_object_unref);
  check(handle != nullptr);
  double width = 0, height = 0;
  check(rsvg_handle_get_intrinsic_size_in_pixels(handle.get(), &width, &height) && width >= 1 && height >= 1);
  if (std::max(width, height) > largest) throw ContentError("it is larger than " + std::to_string(largest) + " units");

  auto& place = source.place;
  place.scale = width * height > large || 2 * std::max(width, height) > largest ? 1 : 2;
  place.width = static_cast<int>(std::ceil(width * place.scale));
  place.height = static_cast<int>(std::ceil(height * place.scale));
  if (place.left + place.right > width || place.top + place.bottom > height)
    throw ContentError("its nine-slice borders overlap");

  const fs::path cached = CachePathOf(source);
  if (fs::exists(cached)) return void(source.bitmap = ReadPage(cached));
  source.bitmap = Bitmap(place.width, place.height);
  auto& pixels = source.bitmap.pixels;
  cairo_surface_t* surface =
      cairo_image_surface_create_for_data(pixels.data(), CAIRO_FORMAT_ARGB32, place.width, place.height, 4 * place.width);
  cairo_t* canvas = cairo_create(surface);
  const RsvgRectangle whole{0, 0, width * place.scale, height * place.scale};
  const bool isDrawn = rsvg_handle_render_document(handle.get(), canvas, &whole, &error);
  cairo_destroy(canvas);
  cairo_surface_destroy(surface);
  check(isDrawn);
  for (size_t i = 0; i < pixels.size(); i += 4) std::swap(pixels[i], pixels[i + 2]);  // BGRA to RGBA
  AddToCache(source.bitmap, cached);
}

bool Draw(Source& source) {
  if (source.path.extension() == ".svg") {
    DrawSvg(source);
    return true;
  }
  const std::string file = ReadFile(source.path);
  source.bitmap = ReadBitmap({reinterpret_cast<const uint8_t*>(file.data()), file.size()});
  source.place.width = source.bitmap.width;
  source.place.height = source.bitmap.height;
  return true;
}

// Processes all elements on all cores. Prints exceptions with the element's path, and returns whether all succeeded.
template <class T>
bool ForAll(const std::vector<T*>& all, bool (*work)(T&)) {
  std::atomic<size_t> next = 0;
  std::atomic<bool> isGood = true;
  std::vector<std::jthread> workers(std::min<size_t>(std::thread::hardware_concurrency(), all.size()));
  for (auto& worker : workers) {
    worker = std::jthread([&] {
      for (size_t one; (one = next++) < all.size();) {
        try {
          if (!work(*all[one])) isGood = false;
        } catch (const std::exception& failure) {
          std::fprintf(stderr, "%s: %s\n", all[one]->path.c_str(), failure.what());
          isGood = false;
        }
      }
    });
  }
  workers.clear();  // waits for them
  return isGood;
}

void Copy(const Bitmap& from, int fromX, int fromY, Bitmap& to, int toX, int toY, int width, int height) {
  for (int y = 0; y < height; ++y) std::copy_n(from.At(fromX, fromY + y), 4 * width, to.At(toX, toY + y));
}

void CopyWithEdge(const Source& source, Bitmap& page) {
  const PackedImage& at = source.place;
  for (int y = -margin; y < at.height + margin; ++y) {
    const int row = std::clamp(y, 0, at.height - 1);
    for (int x = -margin; x < at.width + margin; ++x) {
      std::copy_n(source.bitmap.At(std::clamp(x, 0, at.width - 1), row), 4, page.At(at.x + x, at.y + y));
    }
  }
}

// Places the images in rows, tallest first, and returns the pages.
std::vector<Bitmap> Pack(std::vector<Source*> sources) {
  std::ranges::sort(sources, {},
                    [](const Source* one) { return std::tuple(-one->place.height, -one->place.width, one->place.name); });
  const auto room = [](int size) { return (size + 2 * margin + 3) & ~3; };  // a multiple of 4, since pages have two smaller mip levels
  double area = 0;
  int width = 0;
  for (const Source* one : sources) {
    if (one->IsAlone()) continue;
    area += double(room(one->place.width)) * room(one->place.height);
    width = std::max(width, room(one->place.width));
  }
  width = std::max(width, std::min(pageSize, room(static_cast<int>(std::sqrt(area) * 1.05))));

  struct Row {
    int page, y, used;
  };
  std::vector<Row> rows;
  std::vector<std::pair<int, int>> sizes;
  int last = -1;  // page to which rows are added; -1: none yet
  for (Source* one : sources) {
    PackedImage& place = one->place;
    if (one->IsAlone()) {
      place.page = static_cast<int>(sizes.size());
      place.x = place.y = 0;
      sizes.emplace_back(place.width, place.height);
      continue;
    }
    const int needsWidth = room(place.width), needsHeight = room(place.height);
    auto row = std::ranges::find_if(rows, [&](const Row& each) { return each.used + needsWidth <= width; });
    if (row == rows.end()) {
      if (last < 0 || sizes[last].second + needsHeight > pageSize) {
        last = static_cast<int>(sizes.size());
        sizes.emplace_back(width, 0);
      }
      row = rows.insert(row, {last, sizes[last].second, 0});
      sizes[last].second += needsHeight;
    }
    place.page = row->page;
    place.x = row->used + margin;
    place.y = row->y + margin;
    row->used += needsWidth;
  }
  std::vector<Bitmap> pages;
  for (const auto& [pageWidth, pageHeight] : sizes) pages.emplace_back(pageWidth, pageHeight);
  for (const Source* one : sources) {
    Bitmap& to = pages[one->place.page];
    one->IsAlone() ? Copy(one->bitmap, 0, 0, to, 0, 0, one->place.width, one->place.height) : CopyWithEdge(*one, to);
  }
  return pages;
}

struct Folder {
  fs::path path, target;
  std::vector<Source> sources;
};

// Deletes the folder's files, the index first: if this is interrupted, no index refers to missing pages.
void Clear(const fs::path& target) {
  fs::create_directories(target);
  fs::remove(target / indexName);
  for (const auto& entry : fs::directory_iterator(target)) {
    if (entry.is_regular_file()) fs::remove(entry.path());
  }
}

// Returns whether all images of the folder could be drawn.
bool PackFolder(Folder& folder) {
  auto& [path, target, sources] = folder;
  auto before = ReadIndex(target / indexName);
  std::map<int, Bitmap> oldPages;
  std::vector<Source*> changed, all;
  for (Source& source : sources) {
    all.push_back(&source);
    const auto old = std::ranges::find_if(
        before, [&](const PackedImage& one) { return one.name == source.place.name && one.stamp == source.place.stamp; });
    if (old == before.end())
      changed.push_back(&source);
    else
      source.place = *old;
  }
  if (changed.empty() && before.size() == sources.size()) return true;
  if (!ForAll(changed, Draw)) return false;
  for (Source& source : sources) {
    if (!source.bitmap.pixels.empty()) continue;
    const PackedImage& at = source.place;
    if (!oldPages.contains(at.page)) oldPages[at.page] = ReadPage(target / std::to_string(at.page));
    source.bitmap = Bitmap(at.width, at.height);
    Copy(oldPages[at.page], at.x, at.y, source.bitmap, 0, 0, at.width, at.height);
  }
  Clear(target);
  const auto pages = Pack(all);
  for (size_t i = 0; i < pages.size(); ++i) WritePage(pages[i], target / std::to_string(i));
  std::vector<PackedImage> index;
  for (const Source& source : sources) index.push_back(source.place);
  WriteIndex(index, target / indexName);
  std::printf("%s: %zu of %zu images drawn, %zu pages\n", path.filename().c_str(), changed.size(), sources.size(),
              pages.size());
  return true;
}

struct Single : Source {
  fs::path target;
};

bool DrawSingle(Single& single) {
  DrawSvg(single);
  fs::create_directories(single.target.parent_path());
  WritePng(single.bitmap, single.target);
  return true;
}

bool DrawSingles(const fs::path& from, const fs::path& to, const fs::path& root) {
  std::vector<Single> singles;
  for (const auto& entry : fs::recursive_directory_iterator(from)) {
    if (entry.path().extension() != ".svg") continue;
    const fs::path target = (to / entry.path().lexically_relative(from)).replace_extension(".png");
    const bool isCurrent = fs::exists(target) && fs::last_write_time(target).time_since_epoch().count() > NewestChange(entry, root);
    if (!isCurrent) singles.push_back({{entry, root, {}, {}}, target});
  }
  std::vector<Single*> all;
  for (Single& single : singles) all.push_back(&single);
  return ForAll(all, DrawSingle);
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 3 && count != 4) throw std::runtime_error("usage: pack_images SOURCE TARGET [SINGLE]");
  const fs::path from = arguments[1], to = arguments[2];
  if (count == 4) return DrawSingles(arguments[3], to, from) ? 0 : 1;
  std::map<fs::path, Folder> folders;
  for (const auto& entry : fs::recursive_directory_iterator(from)) {
    const fs::path& path = entry.path();
    if (path.extension() != ".svg" && path.extension() != ".png") continue;
    Source source{path, from, {}, {}};
    source.place.name = path.stem();
    source.place.stamp = NewestChange(path, from) + drawingVersion + packingVersion;
    folders[path.parent_path().lexically_relative(from)].sources.push_back(std::move(source));
  }
  std::vector<Folder*> all;
  for (auto& [name, folder] : folders) {
    auto& sources = folder.sources;
    std::ranges::sort(sources, {}, [](const Source& one) { return one.place.name; });
    const auto twice = std::ranges::adjacent_find(sources, {}, [](const Source& one) { return one.place.name; });
    if (twice != sources.end()) throw ContentError(twice->path.string() + ": another image has that name too");
    folder.path = from / name;
    folder.target = to / name;
    all.push_back(&folder);
  }
  const bool isGood = ForAll(all, PackFolder);
  fs::create_directories(to);
  for (const auto& entry : fs::recursive_directory_iterator(to)) {
    if (entry.is_directory() && !folders.contains(entry.path().lexically_relative(to))) Clear(entry.path());
  }
  return isGood ? 0 : 1;
} catch (const std::exception& failure) {
  std::fprintf(stderr, "%s\n", failure.what());
  return 1;
}
