/*
 * Loads pages over HTTP, builds them from copies of pattern objects and keeps a browsing history.
 * Initialize() and Follow() change `history`; Go() moves within it and starts Load(), which
 * empties the page, awaits the reply and passes the parsed parts to Show(). Tapped links return
 * through LinkText to Follow(). The current history entry is also the base for resolving links and
 * image addresses, so the index must be right before parts are shown.
 */
#include "ui/velnor_web_view.h"

#include "common/asset_catalog_utility.h"
#include "common/scene_name.h"
#include "common/utility.h"
#include "engine/base/format.h"
#include "engine/scene/template.h"
#include "ui/image_loader.h"

namespace Velnor {

constexpr size_t maxPageSize = 1 << 20;

void VelnorWebView::OnStart() {
  VorbexBase::OnStart();
  for (auto& part : {titlePart, headingPart, textPart, itemPart, imagePart}) part->SetActive(false);
  // A step of 0 loads the current page again, and does nothing while the history is empty.
  retryButton->OnClick().Subscribe([this] { Go(0); }).AddTo(*this);
}

void VelnorWebView::Initialize(const std::string& url) {
  if (url.empty()) return LogError("Url not set");
  if (!url.starts_with("http")) return LogError("It is not http address\n" + url);
  history = {url};
  historyIndex = 0;
  SetVisibility(true);
  Go(0);
}

std::string VelnorWebView::CreateCacheBustingUrl(std::string url) {
  url = ReplaceAll(std::move(url), " ", "%20");
  // The changing number keeps a cache from answering with an old copy. An address that already has
  // a query gets &v=, any other ?v=; `history` keeps the address without it.
  const auto seconds = static_cast<int64_t>((utcClock() - DateTime(1970, 1, 1)).TotalSeconds());
  return url + (url.find('?') == url.npos ? "?v=" : "&v=") + std::to_string(seconds);
}

void VelnorWebView::Go(int step) {
  if (historyIndex + step < 0 || historyIndex + step >= static_cast<int>(history.size())) return;
  historyIndex += step;
  canGoBack.Set(historyIndex > 0);
  canGoForward.Set(historyIndex + 1 < static_cast<int>(history.size()));
  loading = Load(history[historyIndex]);
}

void VelnorWebView::BindHistory(Ref<VelnorButton> goBackButton, Ref<VelnorButton> goNextButton) {
  const auto bind = [this](Ref<VelnorButton> button, const Observable<bool>& can, int step) {
    button->OnClick().Subscribe([this, step] { Go(step); }).AddTo(*this);
    can.Subscribe([button](bool isOn) {
      button->SetGrayout(!isOn);
      // Needed besides the grayout, because a grayed-out button still emits clicks.
      button->SetInteractable(isOn);
    }).AddTo(*this);
  };
  bind(goBackButton, canGoBack, -1);
  bind(goNextButton, canGoForward, 1);
}

static std::string HostOf(const std::string& url) { return url.substr(0, url.find('/', url.find("://") + 3)); }

void VelnorWebView::Follow(const std::string& link) {
  if (link.starts_with("scene://")) {
    const std::string name = link.substr(8, link.find('/', 8) - 8);
    const int* scene = TableOf(SceneName()).Find(name);
    if (!scene) return LogError("'" + name + "' is not a member of the GameSceneName enumeration.");
    OnLeave.Send();
    return openScene(static_cast<SceneName>(*scene));
  }
  const std::string url = ResolveUrl(history[historyIndex], link);
  if (!url.starts_with("http://") && !url.starts_with("https://")) return LogError("message is illegal\n" + link);
  if (HostOf(url) != HostOf(history[historyIndex])) return Utility::OpenURL(url);
  // Drops the pages ahead of the current one: at index 1 of three pages, the first two stay and
  // the new page becomes the third.
  history.resize(historyIndex + 1);
  history.push_back(url);
  Go(1);
}

// Takes the address by value, since `history` may change during the wait and invalidate a
// reference into it.
Task<> VelnorWebView::Load(std::string url) {
  Show({});
  errorSign->SetActive(false);
  loadingSign->SetActive(true);
  const HttpReply reply = co_await Exchange({.method = "GET", .url = CreateCacheBustingUrl(url), .maxBytes = maxPageSize});
  loadingSign->SetActive(false);
  const bool isPage = reply.error.empty();
  if (!isPage) LogWarning("webview load error : " + reply.error);
  errorSign->SetActive(!isPage);
  if (isPage) Show(ReadPage(reply.body));
}

void VelnorWebView::Show(const std::vector<PagePart>& parts) {
  // Released before the images that these loads were started for are destroyed.
  imageLoads.clear();
  for (auto& part : shown) part->DetachAndDestroy();
  shown.clear();
  for (auto& part : parts) {
    // Indexed by the value of part.kind, so the order must match PagePart::Kind.
    const Ref<Object> patterns[] = {titlePart, headingPart, textPart, itemPart, imagePart};
    Object& object = Copy(*patterns[static_cast<int>(part.kind)], content.Get());
    object.SetActive(true);
    shown.push_back(&object);
    if (part.kind == PagePart::Kind::Image) {
      ShowImage(object, part.text);
      continue;
    }
    object.GetInChildren<Label>()->text = (part.kind == PagePart::Kind::Item ? "・" : "") + part.text;
    if (const auto link = object.GetInChildren<LinkText>())
      link->OnClickLink.Subscribe([this](auto& address) { Follow(address); }).AddTo(*link);
  }
  page->SetPosition({0, 1});
}

// Only images from the game's server are loaded, all others are hidden.
void VelnorWebView::ShowImage(Object& part, const std::string& address) {
  // The slash at the end keeps a longer host name that begins with the same text from matching,
  // and is cut off together with the server below.
  const std::string url = ResolveUrl(history[historyIndex], address), server = AssetCatalogUtility::RuntimeUrl + "/";
  const auto image = part.GetInChildren<Image>();
  if (url.starts_with(server))
    imageLoads.push_back(ImageLoader::Shared().LoadImage(url.substr(server.size()), ImageLoader::LoadSpriteFromUrl, *image));
  else
    part.SetActive(false);
}

void LinkText::OnPointerClick(const Pointer& pointer) {
  // A tap beside the links finds none and sends nothing.
  if (const auto* link = object->Get<Label>()->LinkAt(pointer.position)) OnClickLink.Send(*link);
}

void RichTextLink::OnStart() {
  LinkText::OnStart();
  OnClickLink.Subscribe([](const std::string& address) { Utility::OpenURL(address); }).AddTo(*this);
}

}  // namespace Velnor
