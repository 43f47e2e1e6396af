/*
 * Puts figures on a stage, plays their motions at a chosen speed and attaches an effect to them.
 * ViewerManager holds the selection: its buttons, lists and slider act on the selected figure, and
 * a figure that is pressed asks to be selected. Each figure keeps its own play state and passes it
 * on to its effect, so that both run, pause and restart together. The chosen effect is also
 * repeated alone in a preview.
 */
#include <filesystem>

#include "development/name_list.h"
#include "engine/base/files.h"
#include "engine/base/format.h"
#include "engine/draw/graphics.h"
#include "engine/draw/particles.h"
#include "engine/motion/timeline.h"
#include "engine/scene/template.h"
#include "ui/character_skelar.h"

// Viewer for figures, their animations, and battle effects: --scene SkelarViewer
namespace Velnor::SkelarViewer {

using Development::NameList;

// Converts pixels to the units of a stage that is 750 high: in a window of 1500 pixels, a drag of
// 10 gives 5.
static float ToStage(float pixels) { return pixels * 750 / static_cast<float>(graphics->height); }

// Figure with an effect in sync with its animation. It can be dragged.
class ViewerCharacterView : public ViewBase, public IPointerDown, public IDrag {
 public:
  enum class State { Play, Pause, Stop };
  static constexpr float MinSpeed = 0, MaxSpeed = 2;

  Ref<CharacterSkelar> skelar;
  Ref<Object> marker, effects;
  Subject<> OnSelect{this};
  LAYOUT_OF(ViewBase, ViewerCharacterView, skelar, marker, effects);

  State CurrentState() const { return state; }
  const Ref<Figure>& Animation() const { return skelar->Renderer; }

  void OnStart() override {
    ViewBase::OnStart();
    skelar->OnFinish.Subscribe([this] { FinishMotion(); }).AddTo(*this);
  }
  void OnFrame() override {
    // Figures load in the background, so there may be no animation yet.
    if (!Animation()) return;
    // Pausing works through a speed of 0, which keeps the animation at its current time.
    Animation()->speed = state == State::Play ? speed : 0;
    // Looping clips don't emit OnFinish.
    if (state == State::Play && Animation()->Time() < previousTime) isLoop ? RestartEffects() : FinishMotion();
    // Stored after the comparison above: a time that falls from 1.9 to 0.1 shows that the clip has
    // started over.
    previousTime = Animation()->Time();
  }
  void OnPointerDown(const Pointer&) override { OnSelect.Send(); }
  void OnDrag(const Pointer& pointer) override {  // can't leave the ground
    Vec3& place = object->transform.position;
    // Divided by the scale of the stage, so the figure stays under the pointer when zoomed: at
    // scale 2, a drag of 10 units moves it by 5.
    place.x += ToStage(pointer.delta.x) / object->Parent()->transform.scale.x;
    place.y = std::clamp(place.y + ToStage(pointer.delta.y) / object->Parent()->transform.scale.y, -120.0f, 120.0f);
  }

  // Resumes a paused animation. A different one starts from the beginning.
  void Play(const std::string& name, bool loops) {
    if (!Animation()) return;
    // A change of the loop mode also starts the motion over, even under the same name.
    if (state == State::Stop || Animation()->Playing() != name || isLoop != loops) {
      Animation()->Play(name);
      Animation()->Seek(0);
      RestartEffects();
    }
    isLoop = loops;
    // Keeps OnFrame from taking the jump back to the start for the end of a round.
    previousTime = 0;
    SetState(State::Play);
  }
  void Pause() {
    if (state == State::Play) SetState(State::Pause);
  }
  // Rewinds to the first frame and hides the effect, unlike a motion that ends by itself.
  void Stop() {
    if (!Animation()) return;
    Animation()->Seek(0);
    effects->SetActive(false);
    SetState(State::Stop);
  }
  void SetTrackTime(const std::string& name, float share) {  // share: 0 to 1; pauses the animation at this point
    if (!Animation()) return;
    if (Animation()->Playing() != name) Animation()->Play(name);
    SetState(State::Pause);
    // A share of 0.25 in a clip of 2 seconds seeks to 0.5.
    Animation()->Seek(share * Animation()->Length());
  }
  void SetSpeed(float next) { speed = std::clamp(next, MinSpeed, MaxSpeed); }
  void SwitchFlip() {
    skelar->FlipX.Set(!*skelar->FlipX);
    // Sets only the sign and keeps the size, so the effect faces the same way as the figure after
    // any number of flips: 1.5 becomes -1.5 and then 1.5 again.
    effects->transform.scale.x = std::copysign(effects->transform.scale.x, *skelar->FlipX ? -1.0f : 1.0f);
  }
  void ShowEffect(const std::string& name) {  // empty: no effect
    while (!effects->Children().empty()) effects->Children().back()->DetachAndDestroy();
    if (!name.empty()) Instantiate("Effect/" + name, effects.Get());
  }

 private:
  void FinishMotion() {
    // The end can be reported by OnFinish and by OnFrame; once the motion has stopped, a further
    // report is ignored.
    if (state != State::Play) return;
    if (!isLoop) return SetState(State::Stop);  // stays on its last frame
    // For clips that don't loop by themselves: the same motion is started again.
    Animation()->Play(Animation()->Playing());
    RestartEffects();
  }
  // Relies on the parts of an effect starting over when their object becomes active.
  void RestartEffects() {
    effects->SetActive(false);
    effects->SetActive(true);
  }
  // Later changes of the state must go through here, as this is where timelines and particles
  // learn of them.
  void SetState(State next) {
    state = next;
    for (auto& one : effects->AllInChildren<Timeline>()) one->SetPaused(state != State::Play);
    for (auto& one : effects->AllInChildren<Particles>()) one->isPaused = state != State::Play;
  }

  State state = State::Stop;
  bool isLoop = true;
  float speed = 1;
  float previousTime = 0;  // of the animation, in the previous frame
};

// Repeats the selected effect, without a figure.
class EffectPreview : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, EffectPreview);
  // The name is taken by value, because the coroutine goes on after the caller's string is gone.
  Task<> Show(std::string name) {  // empty: no effect
    while (!object->Children().empty()) object->Children().back()->DetachAndDestroy();
    if (name.empty() || !co_await CharacterSkelarLoader::LoadEffectTemplate(name)) co_return;
    // Has no exit of its own. ViewerManager keeps the task in `previewing` and replaces it with
    // each new choice.
    for (const Ref<Object> effect = Instantiate("Effect/" + name, object.Get());;) {
      co_await Delay(1.5f);
      effect->SetActive(false);
      effect->SetActive(true);
    }
  }
};

class ViewerManager : public ViewBase, public IDrag, public IScroll {
 public:
  Ref<Object> ground;
  Ref<ViewerCharacterView> person;
  Ref<EffectPreview> preview;
  Ref<NameList> figures, motions, effects;
  Ref<Button> addButton, playButton, pauseButton, stopButton, loopButton, flipButton, deleteButton, slowerButton, resetButton, fasterButton;
  Ref<Slider> track;
  Ref<Label> speedText, loopText;
  LAYOUT_OF(ViewBase, ViewerManager, ground, person, preview, figures, motions, effects, addButton, playButton, pauseButton, stopButton,
            loopButton, flipButton, deleteButton, slowerButton, resetButton, fasterButton, track, speedText, loopText);

  void OnStart() override {
    ViewBase::OnStart();
    figures->Show(Names("resources/Character"));
    motions->Show(Names("clips/figure"));
    auto all = Names("resources/Effect");
    // Inserted after the sorting, so it stays at the top. ShowEffect turns it into the empty name.
    all.insert(all.begin(), "なし");
    effects->Show(all);
    const auto on = [this](const Ref<Button>& button, auto action) { button->OnClick().Subscribe(action).AddTo(*this); };
    on(addButton, [this] { AddCharacter(*figures->Chosen()); });
    on(playButton, [this] {
      if (selected) selected->Play(*motions->Chosen(), loops);
    });
    on(pauseButton, [this] { if (selected) selected->Pause(); });
    on(stopButton, [this] { if (selected) selected->Stop(); });
    on(flipButton, [this] { if (selected) selected->SwitchFlip(); });
    // Leaves no figure selected until one is pressed or added, which is why the handlers test
    // `selected`.
    on(deleteButton, [this] { if (selected) selected->object->Destroy(); });
    on(loopButton, [this] {
      loops = !loops;
      loopText->text = loops ? "くり返す" : "一度だけ";
      // A playing figure starts over in the new mode at once; a paused or stopped one gets it with
      // the next Play.
      if (selected && selected->CurrentState() == ViewerCharacterView::State::Play) selected->Play(*motions->Chosen(), loops);
    });
    on(slowerButton, [this] { CalceTimeScale(speed - 0.2f); });
    on(fasterButton, [this] { CalceTimeScale(speed + 0.2f); });
    on(resetButton, [this] { CalceTimeScale(1); });
    // Skips the value that is there at the start; the first effect is shown by AddCharacter below.
    effects->Chosen().Skip(1).Subscribe([this](auto&) { ShowEffect(); }).AddTo(*this);
    track->Value().Skip(1).Subscribe([this](float share) {
      // Without the check for isFollowing, each update from OnFrame would count as a drag and
      // pause the figure.
      if (selected && !isFollowing) selected->SetTrackTime(*motions->Chosen(), share);
    }).AddTo(*this);
    CalceTimeScale(1);
    AddCharacter(*figures->Chosen());
  }
  void OnFrame() override {
    // While paused the slider is left alone, so it stays where the user put it.
    if (!selected || !selected->Animation() || selected->CurrentState() == ViewerCharacterView::State::Pause) return;
    isFollowing = true;
    // A clip without length keeps the slider at 0 and avoids a division by zero.
    track->Set(selected->Animation()->Length() > 0 ? selected->Animation()->Time() / selected->Animation()->Length() : 0);
    isFollowing = false;
  }

  // A drag beside the figures moves the stage; the wheel zooms.
  void OnDrag(const Pointer& pointer) override { ground->transform.position.x += ToStage(pointer.delta.x); }
  void OnScroll(float notches) override {
    float& scale = ground->transform.scale.x;
    // Both axes get the same value, so the stage keeps its proportions: from 1, three notches lead
    // to 1.3.
    scale = ground->transform.scale.y = std::clamp(scale + notches * 0.1f, 0.4f, 2.5f);
  }

 private:
  static std::vector<std::string> Names(const std::string& folder) {
    std::vector<std::string> names;
    for (auto& file : std::filesystem::directory_iterator(contentFolder + "/" + folder)) names.push_back(file.path().stem());
    // The directory iterator promises no order, so the names are sorted.
    std::ranges::sort(names);
    return names;
  }
  void AddCharacter(const std::string& name) {
    // `person` serves as the pattern for the figures on the stage.
    const auto one = Copy(*person->object, ground.Get()).Get<ViewerCharacterView>();
    one->object->name = "viewed_" + name;  // for test scripts
    // Gives -170, 0 and 170 in turn; the fourth figure starts at the place of the first.
    one->object->transform.position.x = static_cast<float>(added++ % 3 * 170 - 170);
    one->object->SetActive(true);
    one->OnSelect.Subscribe([=, this] { Select(one); }).AddTo(*one);
    // Must come before ShowEffect, which gives the effect to the selected figure.
    Select(one);
    ShowEffect();
    one->skelar->Load(name).Forget();
  }
  void Select(Ref<ViewerCharacterView> one) {
    // The former figure may have been deleted in the meantime.
    if (selected) selected->marker->SetActive(false);
    selected = one;
    selected->marker->SetActive(true);
    selected->SetSpeed(speed);
  }
  void ShowEffect() {
    const std::string name = *effects->Chosen() == "なし" ? "" : *effects->Chosen();
    if (selected) selected->ShowEffect(name);
    previewing = preview->Show(name);
  }
  void CalceTimeScale(float next) {  // rounded to tenths
    // Rounding removes the small errors that steps of 0.2 add up to: 1.2000001 becomes 12 and then
    // 1.2. A step from 2 to 2.2 stays at 2.
    speed = std::nearbyint(std::clamp(next, ViewerCharacterView::MinSpeed, ViewerCharacterView::MaxSpeed) * 10) * 0.1f;
    speedText->text = Format("速度　　{0:F1}", speed);
    if (selected) selected->SetSpeed(speed);
  }

  Ref<ViewerCharacterView> selected;
  Task<> previewing;
  bool loops = true;
  bool isFollowing = false;  // the slider is being set to the time of the animation, not by the user
  float speed = 1;
  int added = 0;
};

}  // namespace Velnor::SkelarViewer
