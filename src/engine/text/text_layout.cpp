/*
 * Shapes a text once and then arranges it for any box. The constructor parses the markup, adds up
 * an advance for each character and marks where lines may start; Break() works on these numbers
 * alone. Measure() uses temporary lines and changes nothing, while Place() stores the lines,
 * scale, glyphs and edges. Caret(), CaretNear() and LinkAt() read what the last Place() stored, so
 * they need one before them.
 */
#include "engine/text/text_layout.h"

#include "engine/text/line_break.h"

namespace Engine {

constexpr float rounding = 0.01f;  // tolerance, so that a text fits into its measured size
static bool IsBlank(char32_t code) { return code == ' ' || code == U'　'; }
static bool IsPause(char32_t code) { return code == U'、' || code == U'。'; }
static bool IsHiragana(char32_t code) { return code >= U'ぁ' && code <= U'ゟ'; }

// Returns true between a particle and the next word, where a line break disturbs least.
static bool IsBetweenPhrases(char32_t before, char32_t after) {
  // 私は東京 may part after は, but はなす may not: before another hiragana, は can be part of a word.
  return std::u32string_view(U"はがをにでともへのやて").find(before) != std::u32string_view::npos && !IsHiragana(after);
}

TextLayout::TextLayout(std::string_view source, const TextStyle& style)
    : style(style), text(ReadMarkup(source, {style.fontSize, style.weight}, style.hasTags)) {
  ShapeCharacters();
  mayStartLine.resize(Length());
  for (int i = 1; i < Length(); ++i) {
    mayStartLine[i] = StyleOf(i).raise == 0 && MayBreak(text.characters[i - 1].code, text.characters[i].code);
    // Negative space moves back to write furigana above the characters since the last tag: these stay on one line.
    if (text.characters[i].space >= 0) continue;
    // In 東京<b>漢字</b><space=-2em>かん, the space belongs to か. The loop clears the flag of 字 and
    // stops at 漢, where the style index changes, so 漢字 can still move to the next line as a whole.
    for (int base = i - 1; base > 0 && text.characters[base].style == text.characters[base - 1].style; --base) {
      mayStartLine[base] = false;
    }
  }
}

void TextLayout::ShapeCharacters() {
  std::u32string codes;
  for (auto& character : text.characters) codes += character.code;
  advances.resize(codes.size());
  for (int first = 0, end; first < Length(); first = end) {
    const Weight weight = StyleOf(first).weight;
    // Each run has one weight and no newline. A newline isn't shaped, so its advance stays 0.
    for (end = first; end < Length() && codes[end] != '\n' && StyleOf(end).weight == weight;) ++end;
    size_t next = shapes.size();
    ShapeText(codes, first, end, weight, shapes);
    for (; next < shapes.size(); ++next) {
      Shape& shape = shapes[next];
      const CharacterStyle& style = StyleOf(shape.character);
      // A shape covers the characters up to that of the next shape: with shapes at 3 and 5, the
      // first one's advance is split between 3 and 4. If two shapes share a character, max() keeps
      // the count at 1, and the division below valid.
      const int last = next + 1 < shapes.size() ? std::max(shapes[next + 1].character, shape.character + 1) : end;
      const int count = last - shape.character;
      float advance = shape.advance * style.size;
      shape.offset = shape.offset * style.size;
      if (style.pitch > 0) {
        // Centers the shape in its fixed width: with a pitch of 20 and an advance of 12 it moves
        // right by 4.
        shape.offset.x += (style.pitch * count - advance) / 2;
        advance = style.pitch * count;
      }
      for (int i = shape.character; i < last; ++i) advances[i] += advance / count + this->style.letterSpacing;
    }
    // Without this step, the next run would start at the newline and stay empty.
    if (end < Length() && codes[end] == '\n') ++end;
  }
}

// Returns the lines of the text for this width. Breaks lines within a phrase only if that saves a line.
std::vector<TextLayout::Line> TextLayout::Break(float width) const {
  std::vector<Line> lines = Break(width, true);
  if (lines.size() == 1) return lines;
  std::vector<Line> fewest = Break(width, false);
  return fewest.size() < lines.size() ? fewest : lines;
}

// Ends a line after 、 or 。 if it is long enough, or else after a particle if `keepsPhrases` is set.
std::vector<TextLayout::Line> TextLayout::Break(float width, bool keepsPhrases) const {
  std::vector<Line> lines;
  bool isWrapped = false;
  // Includes Length(), so an empty text has one line and "a\n" has two. SizeOf() relies on at
  // least one line.
  for (int next = 0; next <= Length();) {
    Line line;
    line.first = line.end = next;
    // Copies of the line as it would be if it ended at the latest break of each kind. While `end`
    // equals `first`, there was none.
    Line best = line, phrase = line, clause = line;
    float pen = 0;
    for (; line.end < Length() && text.characters[line.end].code != '\n'; ++line.end) {
      const auto& [code, _, space] = text.characters[line.end];
      if (mayStartLine[line.end]) {
        best = line;
        const char32_t before = line.end > line.first ? text.characters[line.end - 1].code : 0;
        if (IsPause(before)) clause = line;
        if (keepsPhrases && IsBetweenPhrases(before, code)) phrase = line;
      }
      // A wrapped line drops the extra space before its first character; the first line of a
      // paragraph keeps it.
      if (!isWrapped || line.end > line.first) pen += space;
      pen += advances[line.end];
      // Blanks move the pen, but don't cause a break, and count in the width only once a visible
      // character follows.
      if (!IsBlank(code)) {
        // The last condition lets a line take its first character even if that is wider than the
        // line.
        if (style.wraps && pen > width + rounding && line.end > line.first) break;
        line.width = std::max(line.width, pen);
      }
      line.size = std::max(line.size, StyleOf(line.end).size);
    }
    isWrapped = line.end < Length() && text.characters[line.end].code != '\n';
    // Without a permitted break, the line stays split where it became too wide, even within a
    // word.
    if (isWrapped && best.end > best.first) {
      int rest = 0;
      while (rest < 3 && best.end + rest < Length() && text.characters[best.end + rest].code != '\n') ++rest;
      // For a width of 300, a clause or phrase must be wider than 200 if three or more characters
      // would follow the last possible break, but only wider than 100 if fewer would.
      const float enough = width * (rest < 3 ? 1 : 2) / 3;  // accepts a shorter line if the next one would get only 1 or 2 characters
      line = clause.width > enough ? clause : phrase.width > enough ? phrase : best;
    }
    // An empty line takes its height from the style of its newline or of the end mark.
    if (line.size == 0) line.size = StyleOf(line.end).size;
    lines.push_back(line);
    // Skips the newline; after a wrap, the character at `end` starts the next line.
    next = line.end + !isWrapped;
  }
  return lines;
}

Vec2 TextLayout::SizeOf(const std::vector<Line>& lines) const {
  // Starts with the part above the first baseline and the part below the last. Two lines of size
  // 20 with a spacing of 1.5 give 17.6 + 2.4 + 30 = 50.
  Vec2 size{0, ascent * lines.front().size + (1 - ascent) * lines.back().size};
  for (const Line& line : lines) {
    size.x = std::max(size.x, line.width);
    if (&line != &lines.front()) size.y += style.lineSpacing * line.size;
  }
  return size;
}

Vec2 TextLayout::Measure(float width) const { return SizeOf(Break(width)); }

void TextLayout::Shrink(Vec2 available) {
  // Each try overwrites `scale` and `lines`, so the last call decides the result.
  const auto fits = [&](float next) {
    scale = next;
    // Lines are broken in unscaled units: at a scale of 0.5, a box of width 100 holds lines of
    // 200.
    lines = Break(available.x / scale);
    const Vec2 size = SizeOf(lines) * scale;
    return size.x <= available.x + rounding && size.y <= available.y + rounding;
  };
  if (fits(1)) return;
  float small = 0.1f, large = 1;
  while (large - small > 0.003f) {
    const float middle = (small + large) / 2;
    (fits(middle) ? small : large) = middle;
  }
  // The last try may have been too large, so this restores the best one that fit. If none did, the
  // scale is 0.1 and the text still extends beyond the box.
  fits(small);
}

void TextLayout::Cut(Vec2 available) {
  const size_t count = lines.size();
  while (lines.size() > 1 && SizeOf(lines).y > available.y + rounding) lines.pop_back();
  for (Line& line : lines) {
    // If lines were dropped, the last remaining one gets an ellipsis even if it fits.
    const bool isLast = &line == &lines.back() && lines.size() < count;
    if (!isLast && line.width <= available.x + rounding) continue;
    const int end = line.end;
    line.isCut = true;
    line.width = line.size;  // of the ellipsis, which is as wide as high
    // Refills the line after reserving the ellipsis: with size 20, a box of 100 and advances of
    // 20, four characters remain.
    for (line.end = line.first; line.end < end && line.width + advances[line.end] <= available.x + rounding; ++line.end) {
      line.width += advances[line.end];
    }
  }
}

void TextLayout::Place(const Rect& box) {
  // Without a limit, a size of 0 makes the free space below negative, so a centered text extends
  // equally to both sides of the position.
  const Vec2 available{box.width > 0 ? box.width : unlimited, box.height > 0 ? box.height : unlimited};
  scale = 1;
  lines = Break(available.x);
  if (style.overflow == Overflow::Shrink) Shrink(available);
  if (style.overflow == Overflow::Ellipsis) Cut(available);

  static constexpr float shares[] = {0, 0.5f, 1};  // part of the free space that is before the text
  const float height = SizeOf(lines).y * scale;
  // The top edge of the text, since y points up: a text of height 40 in the middle of a box from 0
  // to 100 starts at 70.
  float y = box.y + box.height - (box.height - height) * shares[static_cast<int>(style.verticalAlign)];
  glyphs.clear();
  edges.assign(Length() + 1, 0);
  size_t shape = 0;
  for (Line& line : lines) {
    y -= (&line == &lines.front() ? ascent : style.lineSpacing) * line.size * scale;
    line.start = {box.x + (box.width - line.width * scale) * shares[static_cast<int>(style.align)], y};
    PlaceLine(line, shape);
  }
}

// Place() passes the same `shape` for each line, so lines must come in text order. Shapes of
// characters that were cut off are skipped.
void TextLayout::PlaceLine(const Line& line, size_t& shape) {
  // Must agree with `isWrapped` in Break(), or the glyphs wouldn't match the measured width.
  const bool isWrapped = line.first > 0 && text.characters[line.first - 1].code != '\n';
  Vec2 pen = line.start;
  for (int i = line.first; i < line.end; ++i) {
    if (!isWrapped || i > line.first) pen.x += text.characters[i].space * scale;
    edges[i] = pen.x;
    while (shape < shapes.size() && shapes[shape].character < i) ++shape;
    const CharacterStyle& style = StyleOf(i);
    for (; shape < shapes.size() && shapes[shape].character == i; ++shape) {
      const Vec2 offset = shapes[shape].offset + Vec2{0, style.raise};
      glyphs.push_back({shapes[shape].glyph, i, pen + offset * scale, style.size * scale, style.weight, style.color});
    }
    pen.x += advances[i] * scale;
  }
  // After a wrap, the next line overwrites this with its own start.
  edges[line.end] = pen.x;
  if (!line.isCut) return;
  // The ellipsis takes weight and color from the first character that it replaces.
  const CharacterStyle& style = StyleOf(line.end);
  std::vector<Shape> ellipsis;
  ShapeText(U"…", 0, 1, style.weight, ellipsis);
  for (auto& one : ellipsis) glyphs.push_back({one.glyph, line.end, pen, line.size * scale, style.weight, style.color});
}

const TextLayout::Line& TextLayout::LineNear(float y) const {
  // Points above the text get the first line, points below it the last.
  for (const Line& line : lines)
    if (y >= line.start.y - (1 - ascent) * line.size * scale) return line;
  return lines.back();
}

Rect TextLayout::Caret(int character) const {
  character = std::clamp(character, 0, Length());
  // Finds the last line that starts at or before the character, so at a wrap the caret is at the
  // start of the new line.
  const auto next = std::ranges::upper_bound(lines, character, {}, &Line::first);
  const Line& line = *std::prev(next);
  const float size = line.size * scale;
  // Characters that were cut off share the edge where the ellipsis starts.
  return {edges[std::min(character, line.end)], line.start.y - (1 - ascent) * size, 0, size};
}

int TextLayout::CaretNear(Vec2 point) const {
  const Line& line = LineNear(point.y);
  int character = line.first;
  while (character < line.end && point.x > edges[character] + advances[character] * scale / 2) ++character;
  return character;
}

const std::string* TextLayout::LinkAt(Vec2 point) const {
  const Line& line = LineNear(point.y);
  // LineNear() returns a line for distant points too, so these are refused here.
  if (std::abs(point.y - line.start.y) > style.lineSpacing * line.size * scale) return nullptr;
  for (int i = line.first; i < line.end; ++i) {
    const int link = StyleOf(i).link;
    if (link >= 0 && point.x >= edges[i] && point.x < edges[i] + advances[i] * scale) return &text.links[link];
  }
  return nullptr;
}

}  // namespace Engine
