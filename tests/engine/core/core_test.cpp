// Components, tasks, the frame loop and streams.
#include "engine/core/clock.h"
#include "engine/core/object.h"
#include "engine/core/stream.h"
#include "engine/core/thread_pool.h"
#include "engine/core/event_log_test.h"

using namespace Engine;

// ---------------------------------------------------------------- helpers

static Task<int> Return(int value) { co_return value; }
// The co_return is never reached, but it makes this a coroutine, so the exception is kept in the
// task and not thrown at the caller.
static Task<int> Fail(std::string text) {
  throw std::runtime_error(text);
  co_return 0;
}
// Passes on the result of a task it owns. `held` logs "-deeper" when the coroutine ends or is
// cancelled, so tests can see the order in which nested coroutines release their resources.
static Task<int> Deeper(Task<int> task) {
  Held held{"deeper"};
  co_return co_await std::move(task);
}
// Logs its name once the time is over, and "-" with the name when it is released. The second
// without the first means that it was cancelled.
static Task<int> After(float seconds, std::string name) {
  Held held{name};
  co_await Delay(seconds);
  LogEvent(name);
  co_return 0;
}

// Knows nothing of components, so it can show that a Ref works through a plain interface.
struct Named {
  virtual ~Named() = default;
  virtual std::string Name() const = 0;
};

// A component that logs "bye" in OnDestroy and "~" with its name in its destructor, since the two
// may happen at different times. Its coroutines use members after waiting, which tests whether the
// room still exists then.
struct Room : Component, Named {
  Subject<> event{this};
  Ref<Room> other;
  // Part of the name, so the log shows whether a visit got its reply.
  int visits = 0;
  ~Room() override { LogEvent("~" + Name()); }
  std::string Name() const override { return "room" + std::to_string(visits); }
  // Destroys itself again and the other room from within the callback. Each room must still log
  // "bye" only once.
  void OnDestroy() override {
    LogEvent("bye");
    Destroy();
    if (other) other->Destroy();
  }

  // "never" would appear if the wait went on after its room was destroyed.
  Task<int> Wait() {
    Held wait{"wait"};
    co_await event.First();
    LogEvent("never");
    co_return 0;
  }
  Task<> Blink() {
    for (;;) {
      co_await NextFrame();
      LogEvent("blink");
    }
  }
  // Writes a member after the wait, then uses `other`. The tests leave that unset or destroyed, so
  // the access throws before "never".
  Task<> Visit(Task<int> reply) {
    visits = co_await std::move(reply);
    LogEvent(Name());
    other->event.Send();
    LogEvent("never");
  }
};

class Core : public EventLogTest {};

// ---------------------------------------------------------------- components

TEST_F(Core, SenderDestroyedByAHandlerLivesUntilTheEndOfTheFrame) {
  auto* room = Make<Room>();
  // Destroy only marks the room: its name can still be read, the second handler still runs, and
  // "bye" and the destructor follow at the end of the frame.
  auto first = room->event.Subscribe([room] {
    room->Destroy();
    LogEvent(room->Name());
  });
  auto second = room->event.Subscribe([] { LogEvent("second"); });
  Run(0, {[&] { room->event.Send(); }});
  EXPECT_EQ(TakeEvents(), "room0 second bye ~room0");
}

TEST_F(Core, ReferenceToAnInterfaceIsNullAfterDestruction) {
  auto* room = Make<Room>();
  Ref<Named> named = room;
  LogEvent(named->Name());
  room->Destroy();
  Run(0);
  LogEvent(named ? "there" : "gone");
  EXPECT_EQ(TakeEvents(), "room0 bye ~room0 gone");
}

TEST_F(Core, DestroyedComponentEndsItsSubscriptionsTimersAndTasks) {
  Subject<> bell(nullptr);
  auto* room = Make<Room>();
  bell.Subscribe([] { LogEvent("bell"); }).AddTo(*room);
  // When the room goes, the innermost coroutine is released first: "-wait" precedes both
  // "-deeper".
  Deeper(Deeper(room->Wait())).Forget();
  room->Blink().Forget();
  room->Destroy();
  // In the first frame the room still exists, so bell and blink are logged before "bye". The other
  // two frames log nothing more, which shows that the subscription and the tasks have ended.
  for (int i = 0; i < 3; ++i) Run(0, {[&] { bell.Send(); }});
  EXPECT_EQ(TakeEvents(), "bell blink bye -wait -deeper -deeper ~room0");
}

TEST_F(Core, TaskOutlivesItsComponentUntilItUsesADestroyedObject) {
  Promise<int> reply;
  auto* room = Make<Room>();
  room->other = Make<Room>();
  room->Visit(reply.Get()).Forget();
  room->Destroy();
  Run(0);
  // The reply arrives a frame after the destruction. The waiting coroutine has kept the room in
  // memory, so "room7" can be logged. Using the destroyed `other` then ends the task, and the
  // room's destructor runs.
  Run(0, {[&] { reply.Deliver(7); }});
  EXPECT_EQ(TakeEvents(), "bye bye ~room0 room7 ~room7");

  room = Make<Room>();
  // The reply is ready, so the visit runs at once up to `other`, which isn't set yet. Below, the
  // same step meets a destroyed room and gives a different message.
  room->Visit(Return(1)).Forget();
  room->other = Make<Room>();
  room->other->Destroy();
  Run(0);
  room->Visit(Return(2)).Forget();
  room->Destroy();
  Run(0);
  EXPECT_EQ(TakeEvents(), "room1 [the reference has never been set] bye ~room0 room2 [the object has been destroyed] bye ~room2")
      << "the exception is logged only while the component exists";
}

TEST_F(Core, ParentMayBeDestroyedWhenItsChildEnds) {
  Object& parent = Object::Create("parent", &root);
  Object& first = Object::Create("first", &parent);
  Object::Create("second", &parent).Destroy();
  // Each child destroys the parent when it ends, and "second" is already marked for destruction.
  // The parent is therefore destroyed from within the destruction of its own children.
  for (Object* one : {&first, parent.Children()[1]}) Subscription([&parent] { parent.Destroy(); }).AddTo(*one);
  first.Destroy();
  Run(0);
  Run(0);
  EXPECT_TRUE(root.Children().empty());
}

TEST_F(Core, DestroyedComponentCancelsItsDelay) {
  struct Sleeper : Component {
    Task<> Sleep() {
      Held held{"bed"};
      // Far longer than the test runs, so "-bed" can only come from the cancellation.
      co_await Delay(100);
      LogEvent("never");
    }
  };
  auto* sleeper = Make<Sleeper>();
  sleeper->Sleep().Forget();
  sleeper->Destroy();
  Run(0);
  EXPECT_EQ(TakeEvents(), "-bed") << "the resources of the coroutine are released immediately";
}

// Logs its callbacks, so that tests can compare which ones run and in what order.
struct Stepped : Component {
  void OnCreate() override { LogEvent("create:" + object->name); }
  void OnEnable() override { LogEvent("enable"); }
  void OnDisable() override { LogEvent("disable"); }
  void OnStart() override { LogEvent("start:" + object->name); }
  void OnFrame() override { LogEvent("frame"); }
  void OnLateFrame() override { LogEvent("late"); }
  void OnDestroy() override { LogEvent("bye:" + object->name); }
};

TEST_F(Core, FrameCallbacksRunOnlyWhileTheObjectIsActive) {
  Object& hall = Object::Create("hall", &root);
  hall.SetActive(false);
  // Added below an inactive object, so even OnCreate waits for the activation.
  auto* stepped = &Object::Create("inner", &hall).Add<Stepped>();
  Run(0);
  EXPECT_EQ(TakeEvents(), "");
  hall.SetActive(true);
  // OnCreate and OnEnable run within SetActive, while OnStart waits for the next frame and
  // precedes the first OnFrame.
  EXPECT_EQ(TakeEvents(), "create:inner enable");
  Run(0);
  EXPECT_EQ(TakeEvents(), "start:inner frame late");
  stepped->SetEnabled(false);
  Run(0);
  stepped->SetEnabled(true);
  Run(0);
  // Enabling it again doesn't repeat "start".
  EXPECT_EQ(TakeEvents(), "disable enable frame late");
  hall.DetachAndDestroy();
  // The object is inactive at once but exists until the end of the frame, so it may still be read
  // here.
  EXPECT_FALSE(stepped->object->IsActiveInTree());
  Run(0);
  EXPECT_EQ(TakeEvents(), "disable bye:inner");
}

TEST_F(Core, SizeAndPositionReflectChangesImmediately) {
  root.transform.size = {1000, 500};
  Object& bar = Object::Create("bar", &root);
  bar.transform.anchorMin = {0, 1};
  bar.transform.anchorMax = {1, 1};
  bar.transform.pivot = {0.5f, 1};
  bar.transform.size = {-100, 80};
  Object& knob = Object::Create("knob", &bar);
  knob.transform.anchorMin = knob.transform.anchorMax = {1, 0.5f};
  knob.transform.position = {-10, 0};
  // The bar's anchors span the width of the root, to which its size is added: 1000 - 100 = 900. In
  // height the anchors coincide, so 80 is the size itself.
  EXPECT_EQ(bar.Size(), Vec2(900, 80));
  // The bar's right edge is at 450, and 10 less is 440. Its top is at 250, half of the root's
  // height, and the knob is fixed 40 below that, at its middle.
  EXPECT_EQ(knob.WorldPosition(), Vec3(440, 210));
  root.transform.size.x = 800;
  // The bar is now 700 wide, so the knob is at 350 - 10.
  EXPECT_EQ(knob.WorldPosition(), Vec3(340, 210));
  knob.SetParent(&root);
  // A new parent leaves the position in the world unchanged.
  EXPECT_EQ(knob.WorldPosition(), Vec3(340, 210));
  knob.SetSize({30, 20});
  EXPECT_EQ(knob.Size(), Vec2(30, 20));
}

// ---------------------------------------------------------------- tasks

TEST_F(Core, TaskMayFinishSynchronouslyAndItsFailureIsCaughtOrLoggedOnce) {
  // Runs to its end within this call, since none of the awaited tasks has to wait. A failure that
  // nobody receives is logged in brackets, whether its task is dropped or forgotten; one that is
  // caught isn't.
  []() -> Task<> {
    LogEvent(std::to_string(co_await Return(1)));
    Return(2).Forget();
    { auto dropped = Fail("dropped"); }
    try {
      co_await Deeper(Fail("caught"));
    } catch (const std::exception& failure) {
      LogEvent(failure.what());
    }
    co_await Deeper(Fail("forgotten"));
  }().Forget();
  EXPECT_EQ(TakeEvents(), "1 [dropped] -deeper caught -deeper [forgotten]");
}

TEST_F(Core, DroppedTaskReleasesItsResourcesImmediately) {
  Subject<> event(nullptr);
  auto waiting = Deeper(Deeper(After(1, "2")));
  auto woken = [](Stream<> stream) -> Task<> {
    co_await stream.First();
    LogEvent("never");
  }(event);
  // The event only schedules the coroutine. Dropping the task before it resumes must still keep it
  // from logging "never".
  event.Send();
  woken = {};
  waiting = {};
  LogEvent("dropped");
  EXPECT_EQ(TakeEvents(), "-2 -deeper -deeper dropped");

  static Task<> self;
  // The task destroys itself while it is running: it continues as far as its next wait, logging
  // "here", and only then releases its resources. The variable is static so that the lambda needs
  // no capture.
  self = []() -> Task<> {
    Held held{"self"};
    co_await Delay(0.01f);
    self = {};
    LogEvent("here");
    co_await NextFrame();
  }();
  Run(0.02f);
  EXPECT_EQ(TakeEvents(), "here -self");
}

TEST_F(Core, FirstOfCancelsTheOthersAndAllOfRunsConcurrently) {
  []() -> Task<> {
    // The promise is gone at once, so this task can never deliver. It must not count as the first
    // to finish.
    auto cancelled = Promise<int>().Get();
    // The result is the index of the winner, hence the "2" in the log after the third task ends.
    // The first one is cancelled and logs "-5" without "5".
    LogEvent(std::to_string(co_await FirstOf(After(0.05f, "5"), std::move(cancelled), After(0.01f, "1"))));
    co_await AllOf(After(0.02f, "2"), After(0.01f, "1"));
    // A failure also counts as finishing first: it cancels the delay and is thrown on.
    co_await FirstOf(After(0.01f, "1"), Fail("first"));
  }().Forget();
  for (int i = 0; i < 3; ++i) Run(0.02f);
  EXPECT_EQ(TakeEvents(), "1 -1 -5 2 1 -1 2 -2 -1 [first]");
}

TEST_F(Core, FailureInAllOfCancelsTheOtherTasks) {
  const auto fail = []() -> Task<> {
    co_await Delay(0.01f);
    throw std::runtime_error("second");
  };
  [](Task<int> first, Task<> second) -> Task<> {
    co_await AllOf(std::move(first), std::move(second));
  }(After(100, "first"), fail()).Forget();
  std::vector<Task<>> tasks;
  tasks.push_back(Delay(100));
  // A task whose promise is gone counts as cancelled. That cancels the whole AllOf and the
  // coroutine waiting for it, so "-cancelled" is logged at once and without an error.
  tasks.push_back(Promise<>().Get());
  [](std::vector<Task<>> tasks) -> Task<> {
    Held held{"cancelled"};
    co_await AllOf(std::move(tasks));
  }(std::move(tasks)).Forget();
  Run(0.02f);
  // The failure after 0.01 s releases the task that would wait 100 s and is logged once.
  EXPECT_EQ(TakeEvents(), "-cancelled -first [second]");
}

TEST_F(Core, TaskContinuesOnTheMainThreadAfterAWorkerJob) {
  [](std::thread::id main) -> Task<> {
    // May fail on the worker before anyone awaits it. The exception is kept until the co_await at
    // the end.
    auto failing = OnWorker([]() -> int { throw std::runtime_error("worker"); });
    // The coroutine takes the main thread's id as a parameter, since it may not capture it; the
    // job itself may.
    LogEvent(std::to_string(co_await OnWorker([=] { return std::this_thread::get_id() == main ? 1 : 2; })));
    LogEvent(std::this_thread::get_id() == main ? "main" : "worker");
    co_await std::move(failing);
  }(std::this_thread::get_id()).Forget();
  // Both jobs are finished after this, so a single frame is enough for the coroutine to resume on
  // the main thread and run to its end.
  ThreadPool::AwaitAll();
  Run(0);
  EXPECT_EQ(TakeEvents(), "2 main [worker]");
}

// ---------------------------------------------------------------- frames and streams

TEST_F(Core, FrameRunsEventsStepsDelaysThenDestruction) {
  auto every = EveryFrame().Subscribe([] { LogEvent("step"); });
  []() -> Task<> {
    co_await Delay(0.02f);
    LogEvent("later");
  }().Forget();
  []() -> Task<> {
    // A delay of 0 doesn't wait for a frame, so "now" comes before anything that Run does.
    co_await Delay(0);
    LogEvent("now");
    co_await Delay(0.01f);
    LogEvent("sooner");
  }().Forget();
  auto* room = Make<Room>();
  Run(0.1f, {[&] {
        room->Destroy();
        LogEvent("event");
      }});
  // Delays end in the order of their times, not of their start: 0.01 s comes before 0.02 s, though
  // the longer one was started first.
  EXPECT_EQ(TakeEvents(), "now event step sooner later bye ~room0");

  Subject<int> event(nullptr);
  [](Stream<int> stream) -> Task<> { LogEvent(std::to_string(co_await Deeper(stream.First()))); }(event).Forget();
  [](Stream<int> stream) -> Task<> {
    co_await stream.First();
    LogEvent("second");
  }(event).Forget();
  auto handler = event.Subscribe([] { LogEvent("handler"); });
  Run(0, {[&] { event.Send(1); }});
  EXPECT_EQ(TakeEvents(), "handler -deeper 1 second step") << "coroutines resume after all handlers, in waiting order";
}

TEST_F(Core, TimerSendsOverdueTicksAndNoneAfterDispose) {
  int ticks = 0;
  Subscription timer = Timer(0.03f, 0.03f).Subscribe([&] { ++ticks; });
  // Ticks are due every 0.03 s: three within 0.1 s, six within 0.2 s and ten within 0.3 s. Each
  // Run sends all that have become due.
  for (int expected : {3, 6, 10}) {
    Run(0.1f);
    EXPECT_EQ(ticks, expected);
  }
  timer = Timer(0, 0.01f).Subscribe([&](int i) {
    LogEvent(std::to_string(i));
    // More ticks are overdue at this point, and disposing the timer in its own handler must
    // discard them.
    if (i == 1) timer.Dispose();
  });
  EXPECT_EQ(TakeEvents(), "") << "a timer never fires inside the call that starts it";
  Run(0.1f);
  EXPECT_EQ(TakeEvents(), "0 1");
  timer = Timer(0, 0.1f).Subscribe([](int i) {
    LogEvent(std::to_string(i));
    if (i == 0) throw std::runtime_error("tick");
  });
  for (int i = 0; i < 2; ++i) Run(0.1f);
  EXPECT_EQ(TakeEvents(), "0 [tick] 1 2") << "continues after an exception of its handler";
}

TEST_F(Core, HandlersMayUnsubscribeSubscribeSendDestroyTheSubjectAndThrow) {
  // Held by pointer so that one of its handlers can delete it while it is sending.
  auto subject = std::make_unique<Subject<int>>(nullptr);
  auto ones = subject->Where([](int value) { return value == 1; });
  Subscription own, late;
  own = subject->Subscribe([&](int value) {
    LogEvent("own" + std::to_string(value));
    own.Dispose();
  });
  auto sending = ones.Subscribe([&] {
    late = subject->Subscribe([] { LogEvent("late"); });
    // A nested send reaches `last` and the new `late`, but no longer `own`, which has disposed
    // itself. So "2 late" is logged before `last` gets the outer 1.
    subject->Send(2);
  });
  // The exception doesn't stop the handlers after it. Send throws it on when they are done, so
  // "handler" is logged last, after the subject has been deleted.
  auto failing = ones.Subscribe([] { throw std::runtime_error("handler"); });
  auto ending = ones.Subscribe([&] { subject.reset(); });
  auto last = subject->Subscribe([](int value) { LogEvent(std::to_string(value)); });
  try {
    subject->Send(1);
  } catch (const std::exception& failure) {
    LogEvent(failure.what());
  }
  // `late` isn't called for the 1, since it subscribed while that was being sent.
  EXPECT_EQ(TakeEvents(), "own1 2 late 1 handler");
}

TEST_F(Core, ObservableSendsItsCurrentValueThenChangesButNoOutdatedOnes) {
  Observable<int> level(nullptr, 1);
  auto limit = level.Subscribe([&](int value) {
    // Sets another value while 9 is being sent. `shown` subscribed later, so it gets the 5 and
    // never the outdated 9.
    if (value > 5) level.Set(5);
  });
  auto shown = level.Subscribe([](int value) { LogEvent(std::to_string(value)); });
  auto counted = level.Where([left = 1](int) mutable { return left-- > 0; });  // one counter per subscription
  auto one = counted.Subscribe([] { LogEvent("one"); }), two = counted.Subscribe([] { LogEvent("two"); });
  // The first 1 and the second 2 change nothing and aren't sent.
  for (int value : {1, 2, 2, 9}) level.Set(value);
  // Sends the current value again without a change, which gives the second 5.
  level.Notify();
  EXPECT_EQ(TakeEvents(), "1 one two 2 5 5");

  Observable<int> late(nullptr, Unset());
  auto first = late.Subscribe([](int value) { LogEvent("late" + std::to_string(value)); });
  late.Set(0);
  EXPECT_EQ(TakeEvents(), "late0") << "without an initial value, the first Set() always notifies";
}

TEST_F(Core, OperatorsKeepTheirStatePerSubscription) {
  Subject<int> left(nullptr), right(nullptr);
  // Joins the values without a space, so "13" is 1 from the left and 3 from the right.
  const auto text = [](auto... value) { LogEvent((std::to_string(value) + ...)); };
  Subscriptions all;
  // Sends nothing until both sides have a value. After that each change on either side sends a
  // pair: "13", then "23".
  all.Keep(CombineLatest<int, int>(left, right).Subscribe([=](auto& both) { std::apply(text, both); }));
  all.Keep(left.Pairwise().Subscribe([=](auto& pair) { LogEvent("pair"); text(pair.first, pair.second); }));
  auto once = Merge<int>(left, right).Take(1);
  // Both subscribe to the same stream object, yet each takes its own first value.
  for (int i = 0; i < 2; ++i) all.Keep(once.Subscribe([](int value) { LogEvent("once" + std::to_string(value)); }));
  // Logs only the first 1: the second is a repetition, and the 3 on the right ends it before the
  // 2.
  all.Keep(left.TakeUntil(right).DistinctUntilChanged().Subscribe([](int value) { LogEvent("until" + std::to_string(value)); }));
  // Of the values 1, 1 and 2 sent before the frame, only the last arrives.
  all.Keep(OncePerFrame<int>(left).Subscribe([](int value) { LogEvent("frame" + std::to_string(value)); }));
  left.Send(1);
  left.Send(1);
  right.Send(3);
  left.Send(2);
  Run(0);
  EXPECT_EQ(TakeEvents(), "once1 once1 until1 pair 11 13 23 pair 12 frame2");
  all.Dispose();
  left.Send(4);
  EXPECT_EQ(TakeEvents(), "");

  Once<> loaded(nullptr);
  auto early = loaded.Subscribe([] { LogEvent("early"); });
  loaded.Send();
  // Has no effect. Whoever subscribes after the first Send is called at once.
  loaded.Send();
  auto late = loaded.Subscribe([] { LogEvent("late"); });
  EXPECT_EQ(TakeEvents(), "early late");
  auto ended = left.TakeUntil(loaded).Subscribe([] { LogEvent("never"); });
  left.Send(5);
  EXPECT_EQ(TakeEvents(), "") << "the other stream had already emitted";
}

// These coroutines don't compile, since a reference or `this` could dangle after a co_await:
//   Task<> Show(const std::string& text);      [text]() -> Task<> { ... };      struct Plain { int field; Task<> Run(); };
static_assert(canBeTask<std::string, Ref<Room>> && canBeTask<Room&> && !canBeTask<const std::string&> && !canBeTask<int*>);

static struct Exit {  // static destructors may destroy a task that is still waiting
  Task<> task;
  ~Exit() { task = {}; }
} atExit;
// Checks nothing by itself. The task is left waiting, and its release at the end of the program
// must not fail.
TEST_F(Core, StaticObjectsMayHoldTasksAtExit) { atExit.task = []() -> Task<> { co_await Delay(1); }(); }

TEST_F(Core, ListReportsTheIndexOfEachChange) {
  ObservableList<int> list(nullptr);
  // Makes a handler that logs the given sign, the index and the value, such as "+0:1".
  const auto tell = [](const char* what) {
    return [what](const ObservableList<int>::Change& change) {
      LogEvent(what + std::to_string(change.index) + ":" + std::to_string(change.value));
    };
  };
  const auto added = list.OnAdd().Subscribe(tell("+")), replaced = list.OnReplace().Subscribe(tell("=")),
             removed = list.OnRemove().Subscribe(tell("-"));
  for (int i = 1; i <= 4; ++i) list.Add(i);
  list.Replace(0, 6);
  EXPECT_EQ(TakeEvents(), "+0:1 +1:2 +2:3 +3:4 =0:6");
  // Removes from the back, so each reported index is valid in the list at that moment: 6, 2, 3, 4
  // loses index 3, then 1, then 0, and 3 remains.
  list.RemoveAll([](int value) { return value % 2 == 0; });
  EXPECT_EQ(TakeEvents(), "-3:4 -1:2 -0:6");
  // Clearing reports the removed value like a single removal.
  list.Clear();
  EXPECT_EQ(TakeEvents(), "-0:3");
}
