/*
 * Turns HTML into a flat list of texts and images in one pass, without building a tree. ReadPage
 * gathers text in `now` until a block tag or an image makes `finish` store it. ReadEntity and
 * AttributeOf decode the details on the way. Addresses are returned as the page has them;
 * ResolveUrl is a separate step for the caller.
 */
#include "ui/page_reader.h"

#include <algorithm>
#include <cstdlib>
#include <map>

#include "engine/base/utf8.h"

namespace Velnor {

using Kind = PagePart::Kind;
// Tested before each step. An image can store the text before it and itself in one step, so 501
// parts are possible.
constexpr size_t maxParts = 500;
constexpr int maxImages = 20;

static bool IsSpace(char c) { return c == ' ' || c == '\n' || c == '\r' || c == '\t'; }
static std::string Lower(std::string text) {
  // Changes ASCII letters only and keeps the length, so that positions in the lowered page are
  // valid in the original too.
  std::ranges::transform(text, text.begin(), [](unsigned char c) { return c < 128 ? std::tolower(c) : c; });
  return text;
}

// Decodes the HTML entity at `at`, and moves `at` behind it.
static std::string ReadEntity(std::string_view html, size_t& at) {
  static const std::map<std::string_view, const char*> named{{"amp", "&"}, {"lt", "<"}, {"gt", ">"}, {"quot", "\""}, {"nbsp", " "}};
  // The semicolon must be at most 9 characters behind the "&". Otherwise, as in "R&D", the "&" is
  // plain text.
  const size_t end = html.substr(0, at + 10).find(';', at);
  if (end == html.npos) return std::string(1, html[at++]);
  const std::string_view name = html.substr(at + 1, end - at - 1);
  at = end + 1;
  if (const auto found = named.find(name); found != named.end()) return found->second;
  if (!name.starts_with('#')) return "";
  const bool isHex = name.size() > 1 && (name[1] == 'x' || name[1] == 'X');
  // "&#65;" and "&#x41;" both give "A". Without valid digits the code is 0, which is dropped like
  // other control characters.
  const long code = std::strtol(std::string(name.substr(isHex ? 2 : 1)).c_str(), nullptr, isHex ? 16 : 10);
  return code >= ' ' && code < 0x110000 ? Engine::ToUtf8(std::u32string(1, static_cast<char32_t>(code))) : "";
}

static std::string AttributeOf(std::string_view tag, std::string_view name) {
  for (size_t at = tag.find(name); at != tag.npos; at = tag.find(name, at + 1)) {
    size_t value = at + name.size();
    // Needs a space before the name and "=" right behind it, so "data-src=" isn't taken for "src".
    // Callers pass a tag that begins with its own name, so `at` is at least 1.
    if (!IsSpace(tag[at - 1]) || value + 1 >= tag.size() || tag[value] != '=') continue;
    const char quote = tag[++value];
    if (quote != '"' && quote != '\'') return std::string(tag.substr(value, tag.find(' ', value) - value));
    const size_t end = tag.find(quote, value + 1);
    // Without a closing quote, the value is the rest of the tag.
    return std::string(tag.substr(value + 1, end == tag.npos ? end : end - value - 1));
  }
  return "";
}

std::vector<PagePart> ReadPage(std::string_view html) {
  static const std::map<std::string, Kind> blocks{{"h1", Kind::Title}, {"h2", Kind::Heading}, {"h3", Kind::Heading}, {"p", Kind::Text},
                                                  {"div", Kind::Text}, {"td", Kind::Text},    {"li", Kind::Item}};
  const std::string lower = Lower(std::string(html));
  std::vector<PagePart> parts;
  PagePart now{Kind::Text, ""};
  int images = 0;
  bool isInLink = false;
  const auto finish = [&](Kind next) {
    // Each part needs balanced tags of its own. A link that spans two blocks therefore ends with
    // the first.
    if (isInLink) now.text += "</link></color>";
    isInLink = false;
    while (!now.text.empty() && IsSpace(now.text.back())) now.text.pop_back();
    if (!now.text.empty()) parts.push_back(now);
    now = {next, ""};
  };

  for (size_t at = 0; at < html.size() && parts.size() < maxParts;) {
    if (html[at] == '<') {
      if (html.substr(at).starts_with("<!--")) {
        const size_t close = html.find("-->", at);
        at = close == html.npos ? html.size() : close + 3;
        continue;
      }
      const size_t end = html.find('>', at);
      if (end == html.npos) break;
      const std::string_view tag = html.substr(at + 1, end - at - 1);
      // The search starts at 1 for a closing tag, which keeps its slash: "/p" stays "/p", while
      // "br/" becomes "br".
      const std::string name = Lower(std::string(tag.substr(0, tag.find_first_of(" \n\t/", tag.starts_with('/')))));
      at = end + 1;
      if (name == "script" || name == "style" || name == "title") {
        // Skips the content up to the closing tag. If there is none, npos is cut to the page size,
        // which ends the loop.
        at = std::min(html.size(), lower.find("</" + name, end));
      } else if (name == "br") {
        now.text += '\n';
      } else if (name == "a" && !isInLink) {
        now.text += "<color=#4FE3D3><link=" + AttributeOf(tag, "href") + ">";
        isInLink = true;
      } else if (name == "/a" && isInLink) {
        now.text += "</link></color>";
        isInLink = false;
      } else if (name == "img" && ++images <= maxImages) {
        // Keeps the kind, so that text behind an image in a heading is still a heading.
        finish(now.kind);
        parts.push_back({Kind::Image, AttributeOf(tag, "src")});
      } else if (const auto block = blocks.find(name.starts_with('/') ? name.substr(1) : name); block != blocks.end()) {
        finish(name.starts_with('/') ? Kind::Text : block->second);
      }
    } else if (IsSpace(html[at])) {
      if (!now.text.empty() && !IsSpace(now.text.back())) now.text += ' ';
      ++at;
    } else {
      // A "<" can only come from an entity here, because a bare one is read as a tag above.
      const std::string character = html[at] == '&' ? ReadEntity(html, at) : std::string(1, html[at++]);
      now.text += character == "<" ? "<\u200b" : character;  // zero-width space: keeps labels from parsing it as a tag
    }
  }
  finish(Kind::Text);
  return parts;
}

std::string ResolveUrl(const std::string& page, const std::string& link) {
  if (const size_t scheme = link.find("://"); scheme != link.npos && scheme < link.find_first_of("/?#")) return link;
  // The page address must be absolute, with a "://".
  const size_t host = page.find("://") + 3;
  if (link.starts_with('/')) return page.substr(0, page.find('/', host)) + link;
  const size_t folder = page.rfind('/', page.find('?'));
  return (folder >= host && folder != page.npos ? page.substr(0, folder) : page) + "/" + link;
}

}  // namespace Velnor
