// Fuzz test: tasks, streams, components and scenes start, send, wait, move and end in random order. The sanitizers detect the errors.
#include <random>

#include "engine/core/clock.h"
#include "engine/motion/tween.h"
#include "engine/scene/layout.h"
#include "engine/scene/layout_files.h"

using namespace Engine;

static int held = 0;  // number of existing Hold objects; running coroutines own them
struct Hold {
  Hold() { ++held; }
  // A copy would lower `held` in its destructor without having raised it, so copying is ruled out
  // and the count stays exact.
  Hold(const Hold&) = delete;
  ~Hold() { --held; }
};

class RandomLife : public LayoutFilesTest {
 public:
  // Returns 0 to end - 1, so Any(10) == 0 is a chance of one in ten. `end` must be at least 1.
  static int Any(int end) { return std::uniform_int_distribution(0, end - 1)(dice); }
  // The single source of randomness, reseeded for each run, so that the seed determines the
  // choices.
  static inline std::mt19937 dice;
};
static int Any(int end) { return RandomLife::Any(end); }

struct Actor;
static std::vector<Ref<Actor>> actors;
static std::vector<Task<>> tasks;

struct Actor : Component {
  Subject<int> event{this};
  Observable<int> value{this};
  Ref<Actor> other;
  Task<> task;
  Tween tween;
  Subscription subscription;
  LAYOUT(Actor, other);

  void OnCreate() override {
    actors.push_back(this);
    if (Any(10) == 0) object->SetActive(false);
  }
  void OnStart() override { Act(); }
  void OnEnable() override { if (Any(10) == 0) Act(); }
  void OnDisable() override { if (Any(10) == 0) Act(); }
  void OnFrame() override { if (Any(50) == 0) Act(); }
  void OnDestroy() override { if (Any(3) == 0) Act(); }

  void Act();
  Task<> Live(int depth);
};

// First drops the references whose actors are gone, so the result is an existing actor, or an
// empty reference if none is left.
static Ref<Actor> AnyActor() {
  std::erase_if(actors, [](auto& one) { return !one; });
  return actors.empty() ? Ref<Actor>() : actors[Any(static_cast<int>(actors.size()))];
}

static Task<int> Await(Ref<Actor> actor, int depth) {
  Hold hold;
  // Beyond depth 3 only cases 0 to 5 remain. They start no further Await() or Live(), which ends
  // the nesting.
  switch (Any(depth > 3 ? 6 : 11)) {
    case 0: co_await NextFrame(); break;
    case 1: co_await Delay(0.01f * static_cast<float>(Any(20))); break;
    case 2: co_return co_await actor->event.First();
    case 3: co_return co_await actor->value.Where([](int now) { return now % 3 == 0; }).First();
    case 4: co_await actor->tween; break;
    case 5: throw std::runtime_error("random");
    // These two waits run one after the other, unlike the ones in AllOf() and FirstOf() below.
    case 6: co_return co_await Await(actor, depth + 1) + co_await Await(AnyActor(), depth + 1);
    case 7: co_return co_await FirstOf(Await(actor, depth + 1), Await(AnyActor(), depth + 1), Delay(0.1f));
    case 8: co_await AllOf(Await(actor, depth + 1), Await(AnyActor(), depth + 1)); break;
    case 9: co_return co_await OnWorker([] { return 1; });
    case 10: co_await actor->Live(depth + 1); break;
  }
  // Reached after the cases that end with `break`; the others have returned a number or thrown.
  if (Any(3) == 0) actor->Act();
  co_return Any(10);
}

Task<> Actor::Live(int depth) {
  Hold hold;
  // Runs one to four rounds: if Any(4) gives 3, `i` goes 3, 2, 1, 0.
  for (int i = Any(4); i >= 0; --i) {
    switch (Any(4)) {
      case 0: co_await Delay(0.01f * static_cast<float>(Any(10))); break;
      case 1: co_await NextFrame(); break;
      case 2: value.Set(co_await Await(AnyActor(), depth + 1)); break;
      case 3: co_await WaitUntil([] { return Any(5) == 0; }); break;
    }
    if (Any(4) == 0) Act();
  }
}

void Actor::Act() {
  static int depth = 0;
  // Act() can call itself through the events, values and callbacks that it triggers. This stops
  // the recursion; the return comes before the increment, so nothing has to be undone.
  if (depth > 20) return;
  ++depth;
  // Lowers `depth` when the scope is left, which covers the early returns below as well as
  // exceptions.
  const Subscription end([] { --depth; });
  const auto one = AnyActor();
  if (!one) return;
  switch (Any(20)) {
    case 0: Destroy(); break;
    case 1: if (one->object != object) one->object->Destroy(); break;
    case 2: if (Any(4) == 0) one->object->DetachAndDestroy(); break;
    case 3: object->SetActive(Any(3)); break;
    case 4: one->SetEnabled(Any(3)); break;
    case 5: event.Send(Any(10)); break;
    case 6: one->event.Send(Any(10)); break;
    case 7: one->value.Set(Any(10)); break;
    case 8: task = Live(0); break;
    // Live() calls Act(), so this can replace the very task whose coroutine is running at the
    // moment.
    case 9: one->task = {}; break;
    case 10: tasks[Any(static_cast<int>(tasks.size()))] = one->Live(0); break;
    case 11: Live(0).Forget(); break;
    case 12: Await(one, 0).Forget(); break;
    case 13: subscription = one->event.Take(2).Subscribe([this] { Act(); }); break;
    case 14: one->value.TakeUntil(event).Subscribe([one] { if (one) one->Act(); }).AddTo(*this); break;
    // `one` can be gone by the time a value arrives, so the handler checks it.
    case 15: tween = Move(one->object, {1, 2}, 0.01f * static_cast<float>(Any(9))).OnComplete([one] { one->Act(); }); break;
    case 16: one->tween.Complete(); break;
    case 17: one->tween.Kill(); break;
    // An object must not become a child of itself or of its own descendant. If the way up from the
    // new parent meets this object, Act() ends without moving it.
    case 18: for (const Object* up = one->object.Get(); up; up = up->Parent()) if (up == object.Get()) return;
             object->SetParent(one->object.Get()); break;
    // The limit keeps copies, which add themselves to `actors` in OnCreate(), from multiplying
    // without end.
    case 19: if (actors.size() < 300) Copy(*one->object, Any(2) ? one->object.Get() : nullptr); break;
  }
}

TEST_F(RandomLife, SurvivesRandomOrdersOfEvents) {
  const char* lives = getenv("RANDOM_LIVES");  // number of random runs; default: 10
  logHandler = [](LogType, const std::string&) {};
  // The indentation makes b a child of a, and c a child of b. The references form a circle between
  // a and b and also cross from the second tree, d, into the first.
  Write("scenes/Town", "Actor a other=b\n  Actor b other=a\n    Actor c other=a\nActor d other=c\n");
  // The number serves as both count and seed: with 7, the seeds are 7, 6 and so on down to 1.
  for (int seed = lives ? std::stoi(lives) : 10; seed > 0; --seed) {
    dice.seed(seed);
    tasks = std::vector<Task<>>(20);
    for (int frame = 0; frame < 300; ++frame) {
      if (Scenes::All().size() < 4) Scenes::Load("Town");
      if (Any(50) == 0 && Scenes::All().size() > 1) Scenes::Unload(Scenes::All().back()).Forget();
      if (Any(200) == 0) Scenes::LoadOnly("Town");
      if (const auto one = AnyActor()) Step([&] { one->Act(); });
      RunFrame(0.01f);
    }
    // Empties the tasks but keeps all 20 places, because OnDisable() and OnDestroy() can still
    // call Act() while the scenes end, and Act() picks a place by the size of the vector. The
    // tasks started that way are ended by clear() afterwards, before `held` is checked.
    for (auto& task : tasks) task = {};
    Scenes::End();
    tasks.clear();
    ASSERT_EQ(held, 0) << "seed " << seed;
  }
}
