/*
 * Turns characters into glyph indices and positions with HarfBuzz, and glyph indices into gray
 * bitmaps with FreeType. Both libraries read the same font file, so an index from ShapeText fits
 * DrawGlyph as long as the weight is the same. The fonts are opened on first use and then kept.
 * Calls share the text buffer, the size setting and the stroker, so they must not overlap on
 * different threads.
 */
#include "engine/text/font.h"

#include <ft2build.h>
#include <hb.h>

#include <memory>
#include <string>

#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include "engine/base/error.h"
#include "engine/text/line_break.h"

namespace Engine {
namespace {

void Check(FT_Error error, const char* action) {
  if (error) throw ContentError(std::string("font error: ") + action + " failed with code " + std::to_string(error));
}

template <auto end>
struct Deleter {
  void operator()(auto* one) const { end(one); }
};

// One font file, opened by both libraries. The FreeType face reads directly from the memory of
// `file`, which must outlive it: the destructor closes the face before the members are released.
struct Font {
  std::unique_ptr<hb_blob_t, Deleter<hb_blob_destroy>> file;  // memory-mapped, so that only the used parts take memory
  std::unique_ptr<hb_font_t, Deleter<hb_font_destroy>> shapes;
  std::unique_ptr<hb_buffer_t, Deleter<hb_buffer_destroy>> buffer{hb_buffer_create()};
  FT_Face face = nullptr;
  float unitsPerEm = 1000;

  Font(FT_Library library, const char* path) : file(hb_blob_create_from_file_or_fail(path)) {
    if (!file) throw ContentError(std::string(path) + ": there is no such font (package fonts-noto-cjk)");
    constexpr int japanese = 0;  // index of the face; each region has one, with its own forms of the characters
    std::unique_ptr<hb_face_t, Deleter<hb_face_destroy>> tables(hb_face_create(file.get(), japanese));
    shapes.reset(hb_font_create(tables.get()));
    unitsPerEm = hb_face_get_upem(tables.get());
    unsigned length;
    const char* data = hb_blob_get_data(file.get(), &length);
    Check(FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(data), length, japanese, &face), "opening the file");
  }
  Font(const Font&) = delete;
  ~Font() { FT_Done_Face(face); }
};

class Fonts {
 public:
  Font& Get(Weight weight) { return weight == Weight::Bold ? bold : regular; }
  FT_Stroker stroker = nullptr;

  Fonts() { Check(FT_Stroker_New(library.get(), &stroker), "creating a stroker"); }
  Fonts(const Fonts&) = delete;
  ~Fonts() { FT_Stroker_Done(stroker); }

 private:
  static FT_Library Open() {
    FT_Library library;
    Check(FT_Init_FreeType(&library), "starting FreeType");
    return library;
  }
  // Declared before the fonts, so that it is created before them and destroyed after their faces
  // are closed.
  std::unique_ptr<FT_LibraryRec_, Deleter<FT_Done_FreeType>> library{Open()};
  Font regular{library.get(), "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc"};
  Font bold{library.get(), "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc"};
};

// If a font is missing, the error comes from the first call, and the next call tries again, since
// the static isn't initialized yet.
Fonts& GetFonts() {
  static Fonts fonts;
  return fonts;
}

}  // namespace

void ShapeText(std::u32string_view text, size_t first, size_t end, Weight weight, std::vector<Shape>& shapes) {
  Font& font = GetFonts().Get(weight);
  hb_buffer_t* buffer = font.buffer.get();
  static const hb_language_t japanese = hb_language_from_string("ja", -1);
  // No ligatures, since texts can appear character by character. No kerning in Japanese, whose characters all have the same width.
  constexpr hb_feature_t noLigatures{HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
  constexpr hb_feature_t noKerning{HB_TAG('k', 'e', 'r', 'n'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
  const hb_feature_t features[] = {noLigatures, noKerning};

  // Each pass shapes the longest run whose characters agree in IsJapanese, since script and
  // features apply to a whole run.
  for (size_t next; first < end; first = next) {
    const bool isJapanese = IsJapanese(text[first]);
    for (next = first + 1; next < end && IsJapanese(text[next]) == isJapanese;) ++next;

    hb_buffer_clear_contents(buffer);
    // Passes the whole text and marks the run in it, so that clusters are indices into `text`
    // rather than into the run.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()), text.size(), first, next - first);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, isJapanese ? HB_SCRIPT_HAN : HB_SCRIPT_LATIN);
    hb_buffer_set_language(buffer, japanese);
    // The count selects the first features of the array: noLigatures for both kinds of run,
    // noKerning only for Japanese.
    hb_shape(font.shapes.get(), buffer, features, isJapanese ? 2 : 1);

    unsigned count;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; ++i) {
      // The font has its default scale, so lengths arrive in font units: with 1000 units per em,
      // an advance of 500 becomes 0.5.
      shapes.push_back({glyphs[i].codepoint, static_cast<int>(glyphs[i].cluster), places[i].x_advance / font.unitsPerEm,
                        Vec2{float(places[i].x_offset), float(places[i].y_offset)} * (1 / font.unitsPerEm)});
    }
  }
}

GlyphBitmap DrawGlyph(uint32_t index, Weight weight, int size, float outline) {
  Fonts& fonts = GetFonts();
  FT_Face face = fonts.Get(weight).face;
  Check(FT_Set_Pixel_Sizes(face, 0, size), "setting the size");
  Check(FT_Load_Glyph(face, index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP), "reading a glyph");
  // Owns the current glyph. The outline and bitmap calls below replace it and free the previous
  // one, so whichever is left is freed here, also after an error.
  struct Copy {
    FT_Glyph glyph = nullptr;
    ~Copy() { FT_Done_Glyph(glyph); }
  } copy;
  FT_Glyph& glyph = copy.glyph;
  Check(FT_Get_Glyph(face->glyph, &glyph), "copying a glyph");
  if (outline > 0) {
    // The radius is in 1/64 pixel: an outline of 1.5 becomes 96.
    FT_Stroker_Set(fonts.stroker, ToInt(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    Check(FT_Glyph_StrokeBorder(&glyph, fonts.stroker, false, true), "outlining a glyph");
  }
  Check(FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true), "drawing a glyph");

  const auto bitmap = reinterpret_cast<FT_BitmapGlyph>(glyph);
  GlyphBitmap image{int(bitmap->bitmap.width), int(bitmap->bitmap.rows), bitmap->left, bitmap->top, {}};
  image.pixels.reserve(size_t(image.width) * image.height);
  for (int y = 0; y < image.height; ++y) {
    // Rows can be padded, so the pitch, not the width, leads to the next one.
    const uint8_t* row = bitmap->bitmap.buffer + y * bitmap->bitmap.pitch;
    image.pixels.insert(image.pixels.end(), row, row + image.width);
  }
  return image;
}

}  // namespace Engine
