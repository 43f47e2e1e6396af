#pragma once
#include <map>

#include "engine/core/stream.h"
#include "engine/motion/clip.h"
#include "engine/scene/layout.h"

namespace Engine {

// Animation state machine, defined in content/animators/NAME.animator. Each layer is in one state at a time:
//
//   Layer
//     State Idle                              # initial state, entered whenever the object is shown
//     State Cover clip=fade_cover
//       Go Idle Fade=false                    # when Fade is 0; without a condition: at the clip's end
//     State Shine clip=shine loop speed=2
//   Any                                       # from every state
//     Go Cover Fade=true Type=0
//
// Parameters are integers; true is 1. A trigger stays set until a transition uses it: "Go Open trigger=Open". Without a file, the component
// does nothing.
class Animator : public Component {
 public:
  void Play(const std::string& state, int layer = 0, float normalizedTime = 0);  // immediately
  void Set(const std::string& parameter, int value) { parameters[parameter] = value; }
  void SetTrigger(const std::string& name) { parameters[name] = 1; }

  const std::string& State(int layer = 0) const;
  float NormalizedTime(int layer = 0) const;  // 1 after the first pass; keeps growing in a loop
  int Changes(int layer = 0) const;           // number of times that a state was entered
  Stream<std::string> OnExit() const { return exit; }  // name of the state that was left
  // Completes when the current state has played once or was left, or the object is hidden.
  Task<> WaitForState(int layer = 0);

  float speed = 1;  // 0 freezes the pose
  void Advance(float seconds);  // called in every frame; an extra call skips ahead

  void OnCreate() override;
  void OnEnable() override;
  void OnMotion() override;
  LAYOUT(Animator, file, speed);

 private:
  struct Transition {
    std::string to, trigger;
    std::vector<std::pair<std::string, int>> conditions;
  };
  struct StateData {
    std::string name;
    BoundClip clip;
    bool isLoop;
    float speed;
    std::vector<Transition> transitions;
  };
  struct Layer {
    std::vector<StateData> states;
    std::size_t current = 0;
    double time = 0;  // seconds in this state; isn't reset by a loop
    int changes = 0;
  };
  static Transition ReadTransition(const ConfigNode& line);
  // Makes the first possible transition. Returns false if there is none.
  bool Follow(Layer& layer, const std::vector<Transition>& transitions, bool hasEnded);
  void Enter(Layer& layer, std::size_t state, float normalizedTime);
  void Change(Layer& layer, std::size_t state, float normalizedTime);

  std::string file;
  std::vector<Layer> layers;
  std::vector<Transition> any;  // possible from every state
  std::map<std::string, int> parameters;
  BoundClip::Places places;
  Subject<std::string> exit{this};
};

}  // namespace Engine
