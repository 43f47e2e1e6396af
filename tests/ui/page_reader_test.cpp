/*
 * Checks that a page of HTML is split into parts of text and images, and that link addresses are
 * resolved against the page's own. Broken or unclosed markup must still give a sensible result.
 */
#include "ui/page_reader.h"

#include <gtest/gtest.h>

using namespace Velnor;

static std::string Read(std::string_view html) {
  std::string all;
  // The part's kind is used as an index into this string, so the letters have to follow the order
  // of the enum.
  for (auto& part : ReadPage(html)) all += "TH.-P"[static_cast<int>(part.kind)] + part.text + "|";
  return all;
}

TEST(PageReader, ExtractsTextsImagesAndLinks) {
  // An escaped "<" gets a zero-width space after it, since the resulting text has markup of its
  // own, such as color and link.
  const struct { const char *html, *text; } cases[] = {
      {"<!doctype html><head><title>x</title><style>p{}</style></head><h1>お知らせ</h1>\n<p>一行\n  目<br>二行目</p>", "Tお知らせ|.一行 目\n二行目|"},
      {"<ul><li>a<li>b &amp; c</ul>", "-a|-b & c|"},
      {"<p>見る：<a class=\"x\" href=\"info.html\">ここ</a></p>", ".見る：<color=#4FE3D3><link=info.html>ここ</link></color>|"},
      {"<h2>x<img src='a.png' alt=\"\">y", "Hx|Pa.png|Hy|"},
      {"<p>&lt;b&gt; &#12354;&#x3044; &unknown; 1 &", ".<\u200bb> あい 1 &|"},   // escaped tags stay text
      {"<p>never <a href=", ".never|"},                                          // truncated tag
      {"<script>while (1 < 2) {}</script><!-- <p>no --><STYLE>p{}</STYLE><p>yes", ".yes|"},
      {"", ""}};
  for (auto& one : cases) EXPECT_EQ(Read(one.html), one.text) << one.html;
  EXPECT_LE(Velnor::ReadPage(std::string(1 << 20, '<')).size(), 1u);
}

TEST(PageReader, ResolvesAddressesAsABrowserDoes) {
  const std::string page = "http://localhost:80/files/Web/info.html?v=3";
  EXPECT_EQ(ResolveUrl(page, "news.html"), "http://localhost:80/files/Web/news.html");
  EXPECT_EQ(ResolveUrl(page, "/help.html"), "http://localhost:80/help.html");
  EXPECT_EQ(ResolveUrl(page, "https://other/x"), "https://other/x");
  // The "://" here belongs to the query, so the address is still relative to the host.
  EXPECT_EQ(ResolveUrl(page, "/search?from=https://other"), "http://localhost:80/search?from=https://other");
}
