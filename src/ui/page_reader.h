#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Velnor {

// Part of a web page that the game can show: a text block or an image.
struct PagePart {
  enum class Kind { Title, Heading, Text, Item, Image } kind;
  std::string text;  // rich text for a label, with links; for Image: the address
};

// Extracts the texts and images of a page, and skips everything else. Accepts malformed HTML.
std::vector<PagePart> ReadPage(std::string_view html);

// Resolves a link relative to the address of its page.
std::string ResolveUrl(const std::string& page, const std::string& link);

}  // namespace Velnor
