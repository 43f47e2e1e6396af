/*
 * Runs whole screen changes of GameManager on small layouts that the tests write, and compares the
 * walk as one string of events. TrialScene logs each entrance and exit, Play advances the frames
 * and hands over the events since the last call, and log messages other than Info appear among
 * them in brackets. A change takes several frames, so what a call of ChangeScene does depends on
 * whether an earlier change is still running. The tests also cover failing starts, the back key,
 * fades and the tap effect.
 */
#include "core/game_manager.h"

#include "common/constants/tutorial.h"
#include "common/scene_number.h"
#include "core/fade_manager.h"
#include "core/game_test.h"
#include "core/header_history.h"
#include "core/velnor_scene_base.h"
#include "datastore/data_store.h"
#include "datastore/user_data_store.h"
#include "engine/input/input.h"
#include "masterdata/rows.h"
#include "masterdata/tables/game_constants.h"
#include "ui/back_key.h"
#include "ui/velnor_button.h"

struct ShopArguments {
  int tab = 0;
};

// Writes the walk in a short form: "Home>Shop" when Home is left for Shop, and "Shop<Home3" when
// Shop is entered from Home with tab 3. Without ShopArguments the number is left out. Both
// overrides log before they await the base method, so the order of events is the order in which
// the directions begin.
class TrialScene : public VelnorSceneBase {
 public:
  LAYOUT_OF(VelnorSceneBase, TrialScene);

 protected:
  Task<> CoEntranceDirection(::SceneName previous) override {
    const auto arguments = GameManager::GetArguments<ShopArguments>();
    LogEvent(GetSceneName() + "<" + NameOf(previous) + (arguments ? std::to_string(arguments->tab) : ""));
    co_await VelnorSceneBase::CoEntranceDirection(previous);
  }
  Task<> CoExitDirection(::SceneName next) override {
    LogEvent(GetSceneName() + ">" + NameOf(next));
    GameManager::KeepArguments(ShopArguments{9});  // too late: the next screen would get them
    co_await VelnorSceneBase::CoExitDirection(next);
  }
};

class Game : public GameTest {
 protected:
  Game() {
    for (const char* scene : {"Home", "Shop", "ItemList", "Vip", "CharacterTop", "CharacterList"}) {
      // Only Home preloads another screen. The CanvasGroup "all" is the part that a screen shows
      // or hides as a whole, which is why the tests ask whether it is active.
      Write("scenes/" + std::string(scene),
            "TrialScene root wholeCanvasGroup=all" + std::string(scene == std::string("Home") ? " PreloadScenes=Shop" : "") +
                "\nCamera camera layer=Scene-middle\n  + CameraSetter\nCanvas canvas camera=camera layer=Scene-middle\n"
                "  CanvasGroup all\n");
    }
  }
};

TEST_F(Game, ChangesScreensAndGoesBack) {
  Scenes::LoadOnly("Home");
  // The first screen has no real predecessor and gets TitleSplash as the previous one.
  EXPECT_EQ(Play(5), "Home<TitleSplash");
  EXPECT_TRUE(GameManager::IsInitialized());
  EXPECT_EQ(FadeManager::Instance()->Alpha(), 0);
  EXPECT_FALSE(Scenes::Find("Shop")->Find("all")->IsActiveInTree()) << "preloaded, and still hidden";

  GameManager::ChangeScene(SceneName::Shop, ShopArguments{3});
  GameManager::ChangeScene(SceneName::Shop, ShopArguments{4});      // ignored: this screen is already being entered
  GameManager::ChangeScene(SceneName::Vip);
  GameManager::ChangeScene(SceneName::ItemList, ShopArguments{5});  // replaces Vip as the next screen
  GameManager::ChangeScene(SceneName::PvpTop);                      // has no layout
  // The current name changes as soon as ChangeScene accepts a screen, long before that screen is
  // entered.
  EXPECT_EQ(GameManager::GetCurrentSceneName(), SceneName::Shop);
  // The waiting change to ItemList starts only after Shop has been entered. Shop gets 3 from the
  // accepted call, not 4 from the ignored one, and the error about PvpTop leaves the waiting
  // change as it is.
  EXPECT_EQ(Play(8), "Home>Shop [there is no scene called PvpTop] Shop<Home3 Shop>ItemList ItemList<Shop5");

  LoadRows<MasterData::GameConstants>({{.Id = 1, .TextKey = "ACTION_POINT_RECOVERY_TIME", .Value = "180"},
                                       {.Id = 2, .TextKey = "MAX_ACTION_POINT", .Value = "999"}});
  Input::PressKey(Key::Back);
  EXPECT_EQ(Play(1), "") << "the back key is disabled during the tutorial";
  Model::GetDataStore<Model::UserDataStore>().TutorialState.Set(Server::Const::AppConst::TutorialState::Completed);
  {
    const auto dialog = AndroidBackKeyManager::AddAction([] { LogEvent("dialog"); });
    // This action is newer and its condition returns false, so it doesn't run, and the older one
    // below it isn't tried either. Both end with this block; otherwise they would still catch the
    // later presses.
    const auto refusing = AndroidBackKeyManager::AddAction([] { LogEvent("never"); }, [] { return false; });
    Input::PressKey(Key::Back);
    EXPECT_EQ(Play(0.1f), "") << "only the newest back key action counts";
  }
  const auto dialog = std::make_unique<Subscription>(AndroidBackKeyManager::AddAction([] { LogEvent("dialog"); }));
  Input::PressKey(Key::Back);
  EXPECT_EQ(Play(0.1f), "dialog");
  // Once no action is left, the back key returns to the previous screen.
  dialog->Dispose();
  Input::PressKey(Key::Back);
  // The tab is 3 again, although the exit of Shop has meanwhile called KeepArguments with 9.
  EXPECT_EQ(Play(8), "ItemList>Shop Shop<ItemList3") << "the previous screen gets its arguments again";
  Input::PressKey(Key::Back);
  EXPECT_EQ(Play(8), "Shop>Home Home<Shop");
  EXPECT_EQ(GameManager::GetArguments<std::string>(), std::nullopt);
}

TEST_F(Game, ChangeToTitleCannotBeReplaced) {
  Write("scenes/Title", "TrialScene root wholeCanvasGroup=all\nCanvas canvas\n  CanvasGroup all\n");
  Scenes::LoadOnly("Home");
  Play(5);
  GameManager::ChangeScene(SceneName::Title);
  // Title is already being entered, so Vip is dropped instead of waiting as the next screen.
  GameManager::ChangeScene(SceneName::Vip);
  EXPECT_EQ(Play(8), "Home>Title Title<Home");
  GameManager::ChangeScene(SceneName::Vip);
  // Here Title is the waiting screen while Vip is being entered. Unlike Vip in the test above, it
  // keeps its place against the two later calls.
  GameManager::ChangeScene(SceneName::Title);
  GameManager::ChangeScene(SceneName::ItemList);
  GameManager::ChangeScene(SceneName::Vip);
  EXPECT_EQ(Play(12), "Title>Vip Vip<Title Vip>Title Title<Vip");
}

TEST_F(Game, RetriesWhenShippedTablesCannotBeLoaded) {
  const std::string shipped = folder + "/MasterData", away = folder + "/away";
  // GameTest puts MasterData into the folder as a symbolic link, so this renames the link and
  // leaves the built content alone.
  std::filesystem::rename(shipped, away);
  // "all" starts inactive, so finding it active at the end shows that the second attempt got
  // through.
  Write("scenes/Home", "TrialScene root wholeCanvasGroup=all\nCanvas canvas\n  CanvasGroup all active=false\nCommonDialog commonDialog\n");
  Scenes::LoadOnly("Home");
  const std::string told = Play(3);
  EXPECT_TRUE(told.find("local_texts") != std::string::npos) << told;
  const auto all = Scenes::Find("Home")->Find("all");
  EXPECT_FALSE(all->IsActive());

  std::filesystem::rename(away, shipped);
  // The tables have to be back before this click, because it makes the screen start again at once.
  Scenes::Find("Home")->Find("neutral")->Get<VelnorButton>()->OnPointerClick({});
  EXPECT_EQ(Play(5), "Home<TitleSplash");
  EXPECT_TRUE(all->IsActive());
}

namespace {

// Screen whose start takes `time` seconds, and can open another screen or throw.
class SlowScene : public TrialScene {
 public:
  // The names after the class are the fields that a layout line can set, as in "SlowScene root
  // leadsTo=ItemList".
  LAYOUT_OF(VelnorSceneBase, SlowScene, time, leadsTo, fails);

 protected:
  Task<> OnStartAsync() override {
    co_await Delay(time);
    // TitleSplash stands for opening no other screen. The call comes after the delay, while this
    // screen is still starting.
    if (leadsTo != ::SceneName::TitleSplash) GameManager::ChangeScene(leadsTo);
    if (fails) throw InvalidOperation("a row is missing");
  }

 private:
  float time = 0.1f;
  ::SceneName leadsTo = ::SceneName::TitleSplash;
  bool fails = false;
};

}  // namespace

TEST_F(Game, FailedStartOfAScreenIsNoDeadEnd) {
  const std::string rest = "\nCanvas canvas\n  CanvasGroup all\nCommonDialog commonDialog\n";
  const auto isShown = [](const char* scene) { return Scenes::Find(scene) && Scenes::Find(scene)->Find("all")->IsActiveInTree(); };
  Write("scenes/Home", "TrialScene root wholeCanvasGroup=all PreloadScenes=PvpTop" + rest);
  Write("scenes/Title", "TrialScene root wholeCanvasGroup=all" + rest);
  Write("scenes/Shop", "SlowScene root wholeCanvasGroup=all leadsTo=ItemList" + rest);
  Write("scenes/Vip", "SlowScene root wholeCanvasGroup=all fails=true" + rest);
  Write("scenes/PvpTop", "SlowScene root wholeCanvasGroup=all time=5" + rest);
  Scenes::LoadOnly("Home");
  // The start of the preloaded PvpTop takes 5 seconds, so it can't be finished after these 2.
  Play(2);

  GameManager::ChangeScene(SceneName::PvpTop);
  EXPECT_EQ(Play(8), "Home>PvpTop PvpTop<Home");
  EXPECT_TRUE(isShown("PvpTop")) << "entered while its start was still running";

  GameManager::ChangeScene(SceneName::Shop);
  EXPECT_EQ(Play(8), "PvpTop>Shop Shop>ItemList ItemList<Shop") << "a screen whose start opens another one isn't entered";

  GameManager::ChangeScene(SceneName::Vip);
  // The failed screen stays hidden and its dialog appears instead. The button "neutral" of that
  // dialog leads to Title.
  EXPECT_EQ(Play(5), "ItemList>Vip [a row is missing]");
  EXPECT_FALSE(isShown("Vip"));
  Scenes::Find("Vip")->Find("neutral")->Get<VelnorButton>()->OnPointerClick({});
  EXPECT_EQ(Play(8), "Vip>Title Title<Vip");
  // A block handler left over from the failed change would keep ReturnMethod from giving a way
  // back.
  EXPECT_FALSE(HeaderHistory::Instance()->isReturnBlock());
}

TEST_F(Game, ScreenLeftWhileItsImagesLoadIsNotEntered) {
  Write("scenes/Vip", "TrialScene root wholeCanvasGroup=all\nCanvas canvas\n  CanvasGroup all\n"
                      "    Object more active=later\n      Image image sprite=kit/card_1\n");
  Scenes::LoadOnly("Home");
  // Leaves Vip after 0 to 29 frames of 0.05 seconds, so the second change falls into many
  // different moments of the loading. Each round begins by playing out the return to Home.
  for (int frames = 0; frames < 30; ++frames) {
    Play(4);
    GameManager::ChangeScene(SceneName::Vip, ShopArguments{1});
    // RunFrame is called directly because Play waits for the thread pool before each frame, and
    // the images would then be loaded too early.
    for (int i = 0; i < frames; ++i) RunFrame(0.05f);
    GameManager::ChangeScene(SceneName::ItemList, ShopArguments{2});
    const std::string way = Play(4);
    // "Vip<Home2" would mean that Vip was entered with the arguments meant for ItemList.
    EXPECT_EQ(way.find("Vip<Home2"), way.npos) << way << " after " << frames;
    GameManager::ChangeScene(SceneName::Home);
  }
}

TEST_F(Game, TransitionDependsOnTheNextScreen) {
  Scenes::LoadOnly("Home");
  Play(5);
  // The way to CharacterTop is covered without any black, while the way from there to
  // CharacterList goes through full black.
  for (const auto& [next, darkest] : {std::pair(SceneName::CharacterTop, 0.0f), std::pair(SceneName::CharacterList, 1.0f)}) {
    GameManager::ChangeScene(next);
    float black = 0;
    bool wasCovered = false;
    // Looks at the fade after each of 60 frames, 3 seconds in total. By then the cover must have
    // come and gone.
    for (int i = 0; i < 60; ++i) {
      Play(0.05f);
      black = std::max(black, FadeManager::Instance()->Alpha());
      wasCovered |= FadeManager::Instance()->IsCovering();
    }
    EXPECT_EQ(black, darkest) << NameOf(next);
    EXPECT_TRUE(wasCovered && !FadeManager::Instance()->IsCovering());
  }
}

TEST_F(Game, FadeOutDuringAFadeInStaysBlack) {
  Scenes::LoadOnly("Vip");
  Play(5);
  const auto fade = FadeManager::Instance();
  fade->HideScreen();
  fade->FadeIn().Forget();
  Play(0.3f);
  // The fade-in is still running here. Its end must not switch off the black object that the new
  // fade-out needs, so the object is checked after each of the next 15 frames.
  fade->FadeOut().Forget();
  for (int i = 0; i < 15; ++i) {
    Play(0.05f);
    EXPECT_TRUE(fade->object->Find("black")->IsActiveInTree());
  }
  fade->ShowScreen();
}

TEST(SceneNumber, ConvertsTheServersNumbersToScreens) {
  using Number = Server::Const::MasterConst::SceneNumber;
  EXPECT_EQ(SceneNumberExtensions::ToSceneName(Number::StillDrawEffect), SceneName::StillDrawEffectWindow);
  EXPECT_EQ(SceneNumberExtensions::ToSceneName(Number::Daily), SceneName::DailyQuest);
  // A number without a screen throws, whether it has a name in the enum or, like 9999, lies
  // outside it.
  for (Number none : {Number::None, Number::CharacterDetail, Number(9999)})
    EXPECT_THROW(SceneNumberExtensions::ToSceneName(none), InvalidOperation);
}

TEST_F(Game, ShowsTheTapEffectOnEveryScreen) {
  Scenes::LoadOnly("Home");
  Play(5);
  // The effect lives among the persistent objects, so it outlasts a change of screens. Its stage
  // is active only while an effect is visible.
  const Ref<Object> stage = Scenes::Persistent().Find("TouchEffectController")->Find("stage");
  EXPECT_FALSE(stage->IsActive());
  for (const float x : {200.0f, 900.0f}) {
    Input::Press(0, {x, 300});
    Input::Release(0);
    Play(0.2f);  // the second tap comes while the effect of the first one is still visible
    EXPECT_TRUE(stage->IsActive());
    // Takes the origin of the spark through the view of its canvas to screen pixels, where it must
    // match the tapped point.
    const Vec3 place = stage->Find("canvas")->Get<Canvas>()->view.WorldToScreen(stage->Find("spark")->ToWorld().Point({}));
    EXPECT_NEAR(place.x, x, 0.1f);
    EXPECT_NEAR(place.y, 300, 0.1f);
  }
  Play(0.2f);
  EXPECT_FALSE(stage->IsActive());
}
