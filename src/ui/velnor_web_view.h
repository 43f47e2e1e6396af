#pragma once
#include "engine/net/http.h"
#include "engine/text/label.h"
#include "engine/ui/scroll_area.h"
#include "ui/page_reader.h"
#include "ui/velnor_button.h"

enum class SceneName : int;

namespace Velnor {

// Shows web pages inside the game: texts, images, links, and a history. Links to other hosts open in the device's browser; a link like
// scene://Shop opens a screen.
class VelnorWebView : public VorbexBase {
 public:
  Ref<ScrollArea> page;
  Ref<Object> content;                                        // parent of the page's parts, which are copies of the following
  Ref<Object> titlePart, headingPart, textPart, itemPart, imagePart;
  Ref<Object> loadingSign, errorSign;
  Ref<VelnorButton> retryButton;
  LAYOUT(VelnorWebView, page, content, titlePart, headingPart, textPart, itemPart, imagePart, loadingSign, errorSign, retryButton);

  static inline std::function<void(SceneName)> openScene;  // changes the screen; set by GameManager
  Subject<> OnLeave{this};                                 // before a link changes the screen

  void Initialize(const std::string& url);  // starts a new history
  void SetVisibility(bool isVisible) { object->SetActive(isVisible); }
  const Observable<bool>& CanGoBack() const { return canGoBack; }
  const Observable<bool>& CanGoForward() const { return canGoForward; }
  void GoBack() { Go(-1); }
  void BindHistory(Ref<VelnorButton> goBackButton, Ref<VelnorButton> goNextButton);  // disabled at the ends of the history

  void OnStart() override;
  static std::string CreateCacheBustingUrl(std::string url);

 private:
  void Go(int step);
  void Follow(const std::string& link);
  Task<> Load(std::string url);
  void Show(const std::vector<PagePart>& parts);
  void ShowImage(Object& part, const std::string& address);

  std::vector<std::string> history;
  int historyIndex = 0;  // of the current page
  Observable<bool> canGoBack{this}, canGoForward{this};
  Task<> loading;
  std::vector<Ref<Object>> shown;
  std::vector<Subscription> imageLoads;
};

// Makes the links in its object's label clickable.
class LinkText : public VorbexBase, public IPointerClick {
 public:
  Subject<std::string> OnClickLink{this};
  LAYOUT(LinkText);
  void OnPointerClick(const Pointer& pointer) override;
};

// LinkText that opens its links in the device's browser.
class RichTextLink : public LinkText {
 public:
  LAYOUT_OF(LinkText, RichTextLink);
  void OnStart() override;
};

}  // namespace Velnor
