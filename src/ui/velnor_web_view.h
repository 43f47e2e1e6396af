#pragma once
#include "engine/net/http.h"
#include "engine/text/label.h"
#include "engine/ui/scroll_area.h"
#include "ui/page_reader.h"
#include "ui/velnor_button.h"

enum class SceneName : int;

namespace Velnor {

// Shows pages of the web inside the game: words and pictures, links, and the way back and forward. A link to another host opens in the
// device's browser, and one like scene://Shop leads to a screen.
class VelnorWebView : public VorbexBase {
 public:
  Ref<ScrollArea> page;
  Ref<Object> content;                                        // holds one of each of these, to be copied
  Ref<Object> titlePart, headingPart, textPart, itemPart, picturePart;
  Ref<Object> loadingSign, errorSign;
  Ref<VelnorButton> retryButton;
  LAYOUT(VelnorWebView, page, content, titlePart, headingPart, textPart, itemPart, picturePart, loadingSign, errorSign, retryButton);

  static inline std::function<void(SceneName)> openScene;  // the game's own way to change screens
  Subject<> OnLeave{this};                                 // before it does so

  void Initialize(const std::string& url);  // with a history that begins there
  void SetVisibility(bool isVisible) { object->SetActive(isVisible); }
  const Observable<bool>& CanGoBack() const { return canGoBack; }
  const Observable<bool>& CanGoForward() const { return canGoForward; }
  void GoBack() { Go(-1); }
  void BindHistory(Ref<VelnorButton> goBackButton, Ref<VelnorButton> goNextButton);  // grey where there is nothing

  void OnStart() override;
  static std::string CreateCacheBustingUrl(std::string url);

 private:
  void Go(int step);
  void Follow(const std::string& link);
  Task<> Load(std::string url);
  void Show(const std::vector<PagePart>& parts);
  void ShowPicture(Object& part, const std::string& address);

  std::vector<std::string> history;
  int place = 0;
  Observable<bool> canGoBack{this}, canGoForward{this};
  Task<> loading;
  std::vector<Ref<Object>> shown;
  std::vector<Subscription> pictures;
};

// Stands on a text of a page: a tap on a link tells its address.
class LinkText : public VorbexBase, public IPointerClick {
 public:
  Subject<std::string> OnClickLink{this};
  LAYOUT(LinkText);
  void OnPointerClick(const Pointer& pointer) override;
};

// The same for any label: the link opens in the device's browser.
class RichTextLink : public LinkText {
 public:
  LAYOUT_OF(LinkText, RichTextLink);
  void OnStart() override;
};

}  // namespace Velnor
