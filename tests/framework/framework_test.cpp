#include "engine/core/clock.h"
#include "engine/scene/layout_files.h"
#include "framework/events.h"
#include "framework/orsik_framework.h"
#include "framework/scene_base.h"

using namespace Orsik;

// ---------------------------------------------------------------- event bus

struct Listener : Component {
  void Hear() { LogEvent(object->name); }
};
struct OtherListener : Listener {};

class EventBus : public EventLogTest {
 protected:
  ~EventBus() override {
    for (Object* child : root.Children()) child->Destroy();
    Run(0);
    Events::RemoveDisableHandlers();
  }
  Listener* Join(const std::string& name) {
    auto* listener = Make<Listener>(name);
    Events::AddHandler(*listener);
    return listener;
  }
  static std::string Call() {
    Events::Execute<Listener>([](Listener& one) { one.Hear(); });
    return TakeEvents();
  }
};

TEST_F(EventBus, CallsLiveHandlersAndRemovesDestroyedOnes) {
  auto *a = Join("A"), *b = Join("B"), *c = Join("C"), *d = Join("D");
  Join("E");
  Events::AddHandler(*b);
  EXPECT_EQ(Call(), "A B C D E B");
  EXPECT_TRUE(Events::RemoveHandler(*b));
  EXPECT_EQ(Call(), "A C D E B");
  a->Destroy();
  d->Destroy();
  Run(0);
  EXPECT_EQ(Call(), "[無効なHandlerが登録されています、RemoveHandler忘れがないか確認してください。\nType=Listener] C "
                    "[無効なHandlerが登録されています、RemoveHandler忘れがないか確認してください。\nType=Listener] E B");
  EXPECT_EQ(Call(), "B C E") << "the last handler takes the place of a destroyed one";
  EXPECT_FALSE(Events::RemoveHandler(*Make<OtherListener>()));

  bool hasJoined = false;
  Events::Execute<Listener>([&](Listener& one) {
    one.Hear();
    if (!std::exchange(hasJoined, true)) Join("F");
  });
  EXPECT_EQ(TakeEvents(), "B C E F") << "a handler added during a broadcast is called in it";
  EXPECT_FALSE(Events::GetReference<OtherListener>());
  EXPECT_EQ(Events::GetReference<Listener>().Get(), b);
  Events::RemoveHandler(*b);
  EXPECT_EQ(Events::GetReference<Listener>().Get(), b) << "the cached result stays valid while the component exists";
  b->Destroy();
  Run(0);
  EXPECT_EQ(Events::GetReference<Listener>().Get(), c);
}

// ---------------------------------------------------------------- singletons

struct Keeper : Singleton<Keeper> {};
struct Templated : Singleton<Templated> {
  static constexpr const char* Prefab = "Singletons/Templated";
  int height = 0;
  LAYOUT(Templated, height);
};

class Framework : public LayoutFilesTest {};

TEST_F(Framework, SingletonIsCreatedOnceAndSurvivesSceneChanges) {
  auto* first = Make<Keeper>();
  EXPECT_EQ(Keeper::Instance().Get(), first);
  EXPECT_EQ(&first->object->Root(), &Scenes::Persistent());
  Ref<Keeper> second = Make<Keeper>();
  Run(0);
  EXPECT_FALSE(second);
  first->object->Destroy();
  Run(0);
  EXPECT_EQ(Keeper::Instance()->object->name, "SingletonObject");

  EXPECT_FALSE(Templated::Instance());
  EXPECT_EQ(TakeEvents(), "[" + folder + "/resources/Singletons/Templated.layout: there is no such file] [Prefabが存在しない \"Templated\"]");
}

// ---------------------------------------------------------------- screens

struct TestScreen : SceneBase {
  void OnCreate() override {
    SceneBase::OnCreate();
    LogEvent("create:" + object->Root().name);
    OnPreload.Subscribe([this] { LogEvent("preloaded:" + GetSceneName()); }).AddTo(*this);
  }
  void OnDestroy() override {
    LogEvent("gone:" + GetSceneName());
    SceneBase::OnDestroy();
  }
  LAYOUT_OF(SceneBase, TestScreen);
};
struct TestPresenter : PresenterBase {
  int delay = 0;
  bool isReady = false;
  void Initialize() override {
    LogEvent("initialize:" + object->Root().name);
    [](Ref<TestPresenter> self, int frames) -> Task<> {
      while (frames-- > 0) co_await Engine::NextFrame();
      self->isReady = true;
    }(this, delay).Forget();
  }
  bool IsInitialized() const override { return isReady; }
  void OnInitializedScene() override { LogEvent("ready:" + object->Root().name); }
  LAYOUT(TestPresenter, delay);
};

TEST_F(Framework, ScreenIsReadyWhenItsPreloadsAndPresentersAre) {
  Write("scenes/Title", "TestScreen root PreloadScenes=Header,Menu,Header\nTestPresenter presenter delay=12\n");
  Write("scenes/Header", "TestScreen root _dontDestroy=true\n");
  Write("scenes/Menu", "TestScreen root\n");
  Write("scenes/Home", "TestScreen root PreloadScenes=Header\nTestPresenter presenter\n");
  Scenes::LoadOnly("Title");
  RunFrames(9);
  EXPECT_EQ(TakeEvents(), "create:Title initialize:Title create:Header create:Menu preloaded:Header preloaded:Menu preloaded:Title");
  RunFrames(9);
  EXPECT_EQ(TakeEvents(), "ready:Title");

  SceneBase::ActiveScene()->ChangeScene("Home");
  SceneBase::ActiveScene()->ChangeScene("Menu");  // ignored: another change is in progress
  EXPECT_FALSE(SceneBase::IsInitialized());
  RunFrames(12);
  EXPECT_EQ(TakeEvents(), "gone:Menu [ChangeScene Home] create:Home initialize:Home gone:Title preloaded:Home ready:Home");
  EXPECT_EQ(SceneBase::CurrentSceneName() + SceneBase::PrevSceneName(), "HomeTitle");
  EXPECT_THROW(SceneBase::ActiveScene()->ChangeScene("Nowhere"), InvalidOperation);

  SceneBase::ActiveScene()->ChangeScene("Home");
  RunFrames(12);
  EXPECT_EQ(TakeEvents(), "[ChangeScene Home] create:Home initialize:Home gone:Header gone:Home "
                    "create:Header preloaded:Header preloaded:Home ready:Home");
}

TEST_F(Framework, ScreenPreloadedByTwoOthersIsLoadedOnce) {
  Write("scenes/List", "TestScreen root PreloadScenes=Detail,Header,Nowhere\n");
  Write("scenes/Detail", "TestScreen root PreloadScenes=Header\n");
  Write("scenes/Header", "TestScreen root\n");
  Scenes::LoadOnly("List");
  RunFrames(20);
  EXPECT_EQ(TakeEvents(), "create:List [there is no scene called Nowhere] create:Detail "
                    "create:Header preloaded:Header preloaded:Detail preloaded:List");
  EXPECT_TRUE(SceneBase::IsInitialized());
}

TEST_F(Framework, TheLogKeepsItsLastLines) {
  static Orsik::LogHandler handler;
  for (int i = 0; i < 101; ++i) LogInfo(std::to_string(i));
  LogException(std::make_exception_ptr(std::runtime_error("failure")));
  EXPECT_EQ(handler.Logs().size(), 100u);
  EXPECT_EQ(handler.Logs().front() + handler.Logs().back(), "1100");
}
