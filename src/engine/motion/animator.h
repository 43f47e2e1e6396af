#pragma once
#include <map>

#include "engine/core/stream.h"
#include "engine/motion/clip.h"
#include "engine/scene/layout.h"

namespace Engine {

// Plays the states of a file, content/animators/NAME.animator, one at a time in each layer:
//
//   Layer
//     State Idle                              # the first one is played whenever the object is shown
//     State Cover clip=fade_cover
//       Go Idle Fade=false                    # as soon as the parameters are so; without any, at the clip's end
//     State Shine clip=shine loop speed=2
//   Any                                       # in whatever state
//     Go Cover Fade=true Type=0
//
// Parameters are numbers; true is 1. A trigger is set until a transition takes it: "Go Open trigger=Open". Without a file it does
// nothing.
class Animator : public Component {
 public:
  void Play(const std::string& state, int layer = 0, float normalizedTime = 0);  // at once
  void Set(const std::string& parameter, int value) { parameters[parameter] = value; }
  void SetTrigger(const std::string& name) { parameters[name] = 1; }

  const std::string& State(int layer = 0) const;
  float NormalizedTime(int layer = 0) const;  // 1 when it has played once; it never wraps
  int Changes(int layer = 0) const;           // how often a state has begun
  Stream<std::string> OnExit() const { return exit; }  // the name of a state that is left
  // Until the state that is played now has played once, or is left.
  Task<> WaitForState(int layer = 0);

  float speed = 1;  // 0 holds the pose
  void Advance(float seconds);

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
    double time = 0;  // of a loop it only grows
    int changes = 0;
  };
  static Transition ReadTransition(const Outline& line);
  bool Follow(Layer& layer, const std::vector<Transition>& transitions, bool hasEnded);
  void Enter(Layer& layer, std::size_t state, float normalizedTime);
  void Change(Layer& layer, std::size_t state, float normalizedTime);

  std::string file;
  std::vector<Layer> layers;
  std::vector<Transition> any;
  std::map<std::string, int> parameters;
  BoundClip::Places places;
  Subject<std::string> exit{this};
};

}  // namespace Engine
