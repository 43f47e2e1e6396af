#include "engine/motion/animator.h"

#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/scene/template.h"

namespace Engine {

static auto& animators = *new std::vector<Ref<Animator>>;

Animator::Transition Animator::ReadTransition(const Outline& line) {
  if (line.type != "Go") line.Fail("expected Go STATE");
  Transition transition{line.name, line.Get("trigger"), {}};
  for (auto& [name, text] : line.fields) {
    if (name == "trigger") continue;
    float value = text == "true";
    if (text != "true" && text != "false" && !ReadNumbers(text, &value, 1)) line.Fail(name + ": \"" + text + "\" does not fit");
    transition.conditions.emplace_back(name, ToInt(value));
  }
  return transition;
}

void Animator::OnCreate() {
  animators.push_back(this);
  const Outline read = Outline::Read(contentFolder + "/animators/" + file + ".animator");
  for (auto& part : read.lines) {
    if (part.type == "Any") {
      for (auto& line : part.lines) any.push_back(ReadTransition(line));
      continue;
    }
    if (part.type != "Layer" || part.lines.empty()) part.Fail("expected Any, or a Layer with states");
    Layer& layer = layers.emplace_back();
    for (auto& line : part.lines) {
      const std::string clip = line.Get("clip");
      layer.states.push_back({line.name, clip.empty() ? BoundClip() : BoundClip(Clip::Find(clip), *object), line.Find("loop") != nullptr,
                              line.Number("speed", 1), {}});
      for (auto& below : line.lines) layer.states.back().transitions.push_back(ReadTransition(below));
    }
  }
}
void Animator::OnDestroy() { std::erase(animators, Ref<Animator>(this)); }

void Animator::OnEnable() {
  for (auto& layer : layers) Enter(layer, 0, 0);
}

void Animator::Enter(Layer& layer, std::size_t state, float normalizedTime) {
  if (layer.changes++) exit.Send(layer.states[layer.current].name);
  layer.current = state;
  const BoundClip& clip = layer.states[state].clip;
  layer.time = clip ? normalizedTime * clip->length : 0;
  if (!clip) return;
  clip.Show(layer.time);
  if (normalizedTime == 0) clip.CallEvents(-1, 0);
}

void Animator::Play(const std::string& state, int layer, float normalizedTime) {
  if (layer >= static_cast<int>(layers.size())) return;
  auto& states = layers[layer].states;
  const auto found = std::ranges::find(states, state, &StateData::name);
  if (found == states.end()) return LogWarning("the animator " + file + " has no state " + state);
  Enter(layers[layer], found - states.begin(), normalizedTime);
}

const std::string& Animator::State(int layer) const {
  static const std::string none;
  return layer < static_cast<int>(layers.size()) ? layers[layer].states[layers[layer].current].name : none;
}

float Animator::NormalizedTime(int layer) const {
  if (layer >= static_cast<int>(layers.size())) return 1;
  const auto& [states, current, time, changes] = layers[layer];
  const BoundClip& clip = states[current].clip;
  return clip && clip->length > 0 ? time / clip->length : 1;
}
int Animator::Changes(int layer) const { return layer < static_cast<int>(layers.size()) ? layers[layer].changes : 0; }

Task<> Animator::WaitForState(int layer) {
  const int now = Changes(layer);
  co_await WaitUntil([=, this] { return !IsRunning() || Changes(layer) != now || NormalizedTime(layer) >= 1; });
}

bool Animator::Follow(Layer& layer, const std::vector<Transition>& transitions, bool hasEnded) {
  for (auto& transition : transitions) {
    if (transition.trigger.empty() && transition.conditions.empty() && !hasEnded) continue;
    if (!transition.trigger.empty() && !parameters[transition.trigger]) continue;
    if (!std::ranges::all_of(transition.conditions, [&](auto& one) { return parameters[one.first] == one.second; })) continue;
    const auto next = std::ranges::find(layer.states, transition.to, &StateData::name);
    if (next == layer.states.end() || (&transitions == &any && next - layer.states.begin() == static_cast<long>(layer.current))) continue;
    if (!transition.trigger.empty()) parameters[transition.trigger] = 0;
    Enter(layer, next - layer.states.begin(), 0);
    return true;
  }
  return false;
}

void Animator::Advance(float seconds) {
  if (!IsRunning()) return;
  for (auto& layer : layers) {
    const StateData& state = layer.states[layer.current];
    const float length = state.clip ? state.clip->length : 0, before = layer.time;
    layer.time += seconds * speed * state.speed;
    const bool hasEnded = !state.isLoop && layer.time >= length;
    if (state.clip) {
      const float from = state.isLoop && length > 0 ? std::fmod(before, length) : before;
      const float to = state.isLoop && length > 0 ? std::fmod(layer.time, length) : layer.time;
      state.clip.Show(std::min(to, length));
      if (to < from) state.clip.CallEvents(from, length);
      state.clip.CallEvents(to < from ? -1 : from, to);
    }
    if (!Follow(layer, any, hasEnded)) Follow(layer, layer.states[layer.current].transitions, hasEnded);
  }
}

void RunAnimators() {
  for (std::size_t i = 0; i < animators.size(); ++i)
    if (const auto animator = animators[i]) Step([&] { animator->Advance(FrameTime()); });
}

}  // namespace Engine
