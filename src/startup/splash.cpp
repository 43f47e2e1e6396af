#include "core/fade_manager.h"
#include "core/game_manager.h"
#include "core/header_history.h"
#include "core/presented_scene.h"
#include "engine/motion/tween.h"
#include "engine/ui/button.h"

namespace Velnor {

// One panel of the splash screen: a logo or a notice.
class TitleSplash : public ViewBase {
 public:
  Color BackColor;
  LAYOUT_OF(ViewBase, TitleSplash, BackColor, waitTime);

  Task<> PlayAnimation() {
    const auto group = object->Get<CanvasGroup>();
    group->alpha = 0;
    object->SetActive(true);
    sequence = Sequence(this).Append(Fade(group, 1, 0.5f)).AppendInterval(waitTime).Append(Fade(group, 0, 0.5f));
    co_await sequence;
  }
  void Hide() {
    sequence.Kill();
    object->SetActive(false);
  }

 private:
  float waitTime = 3;
  Tween sequence;
};

class TitleSplashView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, TitleSplashView, background, splashes, button);

  Task<> Play() {
    for (auto& splash : splashes) {
      if (background->color != splash->BackColor) co_await Tint(background, splash->BackColor, 0.2f);
      co_await FirstOf(splash->PlayAnimation(), button->OnClick().First());  // a tap skips to the next one
      splash->Hide();
    }
  }

 private:
  Ref<Image> background;
  std::vector<Ref<TitleSplash>> splashes;
  Ref<Button> button;
};

class TitleSplashPresenter : public ScreenPresenter {
 public:
  LAYOUT_OF(ScreenPresenter, TitleSplashPresenter, view);

  void OnCreate() override {
    ScreenPresenter::OnCreate();
    FadeManager::Instance()->HideScreen();
  }
  Task<> Enter() override {
    HeaderHistory::Instance()->DeleteAll();
    co_return;
  }
  Task<> Reveal() override { return view->Play(); }
  Task<> OnEntered() override {
    GameManager::ChangeScene(SceneName::Title);
    co_return;
  }

 private:
  Ref<TitleSplashView> view;
};

// First screen: shows the splash panels, then opens the title screen.
class TitleSplashScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, TitleSplashScene);
};

}  // namespace Velnor
