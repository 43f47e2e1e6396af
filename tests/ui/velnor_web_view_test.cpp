/*
 * Feeds a web view from a map of pages instead of a network and compares what it shows after each
 * step. The fixture replaces the hooks for HTTP, browser and scene changes, then loads a small
 * scene that holds the view. Shown() lets the game run briefly and joins the logged events, the
 * visible labels and the error sign into one string, so a single comparison covers all three.
 */
#include "ui/velnor_web_view.h"

#include "core/game_test.h"
#include "engine/base/browser.h"
#include "engine/net/http.h"

// Web pages inside the game, from a simulated server.
class WebView : public GameTest {
 protected:
  WebView() {
    Write("scenes/Page",
          "Camera camera layer=Scene-middle\n  + CameraSetter\nCanvas canvas camera=camera layer=Scene-middle\n  PageView page\n");
    // The handler captures this fixture, so the destructor has to take it out before the fixture
    // is gone.
    performExchange = [this](const HttpRequest& request) -> HttpReply {
      const std::string name = PathOf(request.url);
      if (!pages.contains(name)) return {.status = 404, .error = "gone"};
      return {.status = 200, .body = pages[name]};
    };
    openInBrowser = [](const std::string& url) { LogEvent("browser " + url); };
    VelnorWebView::openScene = [](::SceneName scene) { LogEvent("scene " + NameOf(scene)); };
    VelnorButton::OnChangeScene();  // ends the click cooldown that an earlier test may have left
    Scenes::LoadOnly("Page");
    Play(3);
    view = Scenes::Active().GetInChildren<VelnorWebView>();
  }
  ~WebView() override {
    performExchange = exchangeBefore;
    openInBrowser = browserBefore;
  }
  // Sends the link straight to the last text of the view. The pages themselves contain no links,
  // so any address can be tried.
  void Follow(const std::string& link) { view->object->AllInChildren<LinkText>().back()->OnClickLink.Send(link); }
  std::string Shown() {
    std::string text = Play(0.3f);
    for (auto& label : view->content->AllInChildren<Label>())
      if (label->object->IsActiveInTree()) text += "|" + label->text;
    return text + (view->errorSign->IsActive() ? "|error" : "");
  }

  std::map<std::string, std::string> pages{{"/a/one", "<p>one"}, {"/a/two", "<p>two"}};
  Ref<VelnorWebView> view;
  // Member initializers run before the constructor's body, so these two still copy the hooks from
  // before the replacement.
  const decltype(performExchange) exchangeBefore = performExchange;
  const decltype(openInBrowser) browserBefore = openInBrowser;
};

TEST_F(WebView, OpensLinksAsPageInTheBrowserOrAsScreen) {
  view->Initialize("http://localhost/a/one");
  EXPECT_EQ(Shown(), "|one");
  // Relative to /a/one, "two" replaces the last segment and gives /a/two.
  Follow("two");
  EXPECT_EQ(Shown(), "|two");
  EXPECT_TRUE(*view->CanGoBack() && !*view->CanGoForward());
  view->GoBack();
  EXPECT_EQ(Shown(), "|one");
  Follow("https://elsewhere.example/x");
  EXPECT_EQ(Shown(), "browser https://elsewhere.example/x|one");
  Follow("scene://Config/now");
  EXPECT_EQ(Shown(), "scene Config|one");
  Follow("scene://Nowhere");
  EXPECT_EQ(Shown(), "['Nowhere' is not a member of the GameSceneName enumeration.]|one");
  Follow("javascript:alert(1)");
  EXPECT_EQ(Shown(), "[webview load error : gone]|error");  // resolved like any other relative address
}

TEST_F(WebView, ShowsLoadErrorAndRetries) {
  view->Initialize("http://localhost/a/three");
  EXPECT_EQ(Shown(), "[webview load error : gone]|error");
  // The page appears only after the first failure, so the retry has to send a new request to find
  // it.
  pages["/a/three"] = "<p>three";
  view->retryButton->OnPointerClick({});
  EXPECT_EQ(Shown(), "|three");
  // An address that isn't http is refused with its own message, and the page shown before stays.
  view->Initialize("file:///etc/passwd");
  EXPECT_EQ(Shown(), "[It is not http address\nfile:///etc/passwd]|three");
}
