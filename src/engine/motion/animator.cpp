/*
 * Runs state machines that play clips, one current state per layer. OnCreate reads layers, states
 * and transitions from a file, and OnEnable starts each layer at its first state. Advance then
 * moves the clips on and lets Follow pick a transition by triggers, conditions or the end of the
 * clip. Enter is where a state begins, and its counter `changes` lets Advance and WaitForState
 * notice a change that happened in between.
 */
#include "engine/motion/animator.h"

#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/scene/template.h"

namespace Engine {

Animator::Transition Animator::ReadTransition(const ConfigNode& line) {
  if (line.type != "Go") line.Fail("expected Go STATE");
  Transition transition{line.name, line.Get("trigger"), {}};
  for (auto& [name, text] : line.fields) {
    if (name == "trigger") continue;
    // Conditions are stored as integers: "true" becomes 1, "false" 0, and other texts must be a
    // number.
    float value = text == "true";
    if (text != "true" && text != "false" && !ReadNumbers(text, &value, 1)) line.Fail(name + ": \"" + text + "\" does not fit");
    transition.conditions.emplace_back(name, ToInt(value));
  }
  return transition;
}

void Animator::OnCreate() {
  if (file.empty()) return;
  const ConfigNode read = ConfigNode::Read(contentFolder + "/animators/" + file + ".animator");
  std::vector<Layer> all;  // only kept if the whole file is valid
  for (auto& part : read.lines) {
    if (part.type == "Any") {
      for (auto& line : part.lines) any.push_back(ReadTransition(line));
      continue;
    }
    if (part.type != "Layer" || part.lines.empty()) part.Fail("expected Any, or a Layer with states");
    Layer& layer = all.emplace_back();
    for (auto& line : part.lines) {
      if (line.type != "State") line.Fail("expected State NAME");
      const auto clip = line.Find("clip") ? Clip::Find(line.Get("clip")) : nullptr;
      layer.states.push_back({line.name, BoundClip(clip, *object, places), line.Find("loop") || (clip && clip->isLoop),
                              line.Number("speed", 1), {}});
      for (auto& below : line.lines) layer.states.back().transitions.push_back(ReadTransition(below));
    }
    // Targets are checked only after all states of the layer are read, since a transition may lead
    // to a state further down.
    for (auto& line : part.lines)
      for (auto& below : line.lines)
        if (!std::ranges::count(layer.states, below.name, &StateData::name)) below.Fail("this layer has no state " + below.name);
  }
  layers = std::move(all);
}

void Animator::OnEnable() {
  // State 0 exists, because OnCreate rejects a layer without lines.
  for (auto& layer : layers) Enter(layer, 0, 0);
}

void Animator::Enter(Layer& layer, std::size_t state, float normalizedTime) {
  // Counts even if the same state is entered again, which comparing state numbers would miss.
  ++layer.changes;
  layer.current = state;
  const BoundClip& clip = layer.states[state].clip;
  // With a clip of 2 s, a normalized time of 0.5 starts at 1 s.
  layer.time = clip ? normalizedTime * clip->length : 0;
  if (clip) clip.Begin(layer.time);
}

// Sends the exit event last, since a subscriber may start another state.
void Animator::Change(Layer& layer, std::size_t state, float normalizedTime) {
  const std::string& left = layer.states[layer.current].name;
  Enter(layer, state, normalizedTime);
  exit.Send(left);
}

void Animator::Play(const std::string& state, int layer, float normalizedTime) {
  if (layer >= static_cast<int>(layers.size())) return;
  auto& states = layers[layer].states;
  const auto found = std::ranges::find(states, state, &StateData::name);
  if (found == states.end()) return LogWarning("the animator " + file + " has no state " + state);
  Change(layers[layer], found - states.begin(), normalizedTime);
}

const std::string& Animator::State(int layer) const {
  static const std::string none;
  return layer < static_cast<int>(layers.size()) ? layers[layer].states[layers[layer].current].name : none;
}

float Animator::NormalizedTime(int layer) const {
  if (layer >= static_cast<int>(layers.size())) return 1;
  const auto& [states, current, time, changes] = layers[layer];
  const BoundClip& clip = states[current].clip;
  // A state without a clip counts as finished, so nobody waits for it.
  return clip && clip->length > 0 ? static_cast<float>(time / clip->length) : 1;
}
int Animator::Changes(int layer) const { return layer < static_cast<int>(layers.size()) ? layers[layer].changes : 0; }

Task<> Animator::WaitForState(int layer) {
  const int now = Changes(layer);
  // In a looping state this ends after the first pass, since the layer's time isn't wrapped and
  // the normalized time goes on beyond 1. It also ends when the animator stops.
  co_await WaitUntil([=, this] { return !IsRunning() || Changes(layer) != now || NormalizedTime(layer) >= 1; });
}

bool Animator::Follow(Layer& layer, const std::vector<Transition>& transitions, bool hasEnded) {
  for (auto& transition : transitions) {
    // Without trigger and conditions, a transition waits for the end of the clip. One that has
    // either can interrupt the clip.
    if (transition.trigger.empty() && transition.conditions.empty() && !hasEnded) continue;
    if (!transition.trigger.empty() && !parameters[transition.trigger]) continue;
    if (!std::ranges::all_of(transition.conditions, [&](auto& one) { return parameters[one.first] == one.second; })) continue;
    const auto next = std::ranges::find(layer.states, transition.to, &StateData::name);
    // A transition under Any is skipped if its state is already current; otherwise it would
    // restart the state as long as its conditions hold.
    if (next == layer.states.end() || (&transitions == &any && next - layer.states.begin() == static_cast<long>(layer.current))) continue;
    // A trigger is used up only by a transition that is taken; until then it stays set. It is
    // cleared before Change, so a handler can set it again.
    if (!transition.trigger.empty()) parameters[transition.trigger] = 0;
    Change(layer, next - layer.states.begin(), 0);
    return true;
  }
  return false;
}

void Animator::Advance(float seconds) {
  if (!IsRunning()) return;
  for (auto& layer : layers) {
    const StateData& state = layer.states[layer.current];
    const double length = state.clip ? state.clip->length : 0, before = layer.time;
    const int changes = layer.changes;
    layer.time += seconds * speed * state.speed;
    const auto inClip = [&](double time) {
      // For a clip of 2 s, a time of 5 is at 1 if the state loops, and stays at 2 if it doesn't.
      return static_cast<float>(state.isLoop && length > 0 ? std::fmod(time, length) : std::min(time, length));
    };
    if (state.clip) state.clip.Advance(inClip(before), inClip(layer.time));
    // The new state has just begun, so the end and the transitions of the old one no longer apply.
    if (layer.changes != changes) continue;  // an event handler has changed the state
    // Without a clip the length is 0, so a state that doesn't loop ends at once.
    const bool hasEnded = !state.isLoop && layer.time >= length;
    // Transitions under Any come first, and a layer follows at most one per call.
    if (!Follow(layer, any, hasEnded)) Follow(layer, state.transitions, hasEnded);
  }
}

void Animator::OnMotion() { Advance(DeltaTime()); }

}  // namespace Engine
