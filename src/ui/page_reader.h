#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Velnor {

// What the game shows of a web page: its words and pictures, one below the other.
struct PagePart {
  enum class Kind { Title, Heading, Text, Item, Picture } kind;
  std::string text;  // ready for a label, with its links; of a picture the address
};

// Everything else of the page is skipped. However broken it is, something readable comes out.
std::vector<PagePart> ReadPage(std::string_view html);

// An address as a page names it, seen from the page that it stands on.
std::string ResolveUrl(const std::string& page, const std::string& link);

}  // namespace Velnor
