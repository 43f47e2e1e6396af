#pragma once
#include <string>
#include <type_traits>
#include <vector>

#include "engine/core/living.h"
#include "engine/core/transform.h"

namespace Engine {

class Component;
class Drawing;
class Layout;
class Object;

// What the frame needs to know of a kind of component.
enum Steps : unsigned { FrameStep = 1, LateStep = 2, FixedStep = 4, MotionStep = 8 };
struct ComponentType {
  const char* name;
  Component* (*make)();
  unsigned steps;
};

// Gives an object behaviour. Its steps come only while its object is active in the tree and it is enabled itself.
class Component : public Living {
 public:
  Ref<Object> object;

  virtual void SetFields(Layout&) {}
  virtual void OnCreate() {}      // once, when it is first active: inside the call that adds it, or when its scene is shown
  virtual void OnEnable() {}      // whenever it becomes active
  virtual void OnDisable() {}
  virtual void OnStart() {}       // once, before its first frame
  virtual void OnFrame() {}
  virtual void OnMotion() {}      // with all that moves by itself: animators, figures, particles
  virtual void OnLateFrame() {}   // after all motion, before drawing
  virtual void OnFixedFrame() {}  // every 0.02 s of scaled time
  virtual void OnDraw(Drawing&) {}  // adds what it shows, or changes what holds for all below it

  void SetEnabled(bool value);
  bool IsEnabled() const { return isEnabled; }
  bool IsRunning() const { return isRunning; }  // enabled, and its object is active in the tree

 private:
  friend class Object;
  friend class StepList;
  void End() override;
  void Leave() override;
  void Update(bool isObjectActive);

  unsigned steps = 0;
  int places[5] = {-1, -1, -1, -1, -1};  // in the lists of those that have a step of each kind
  bool isEnabled = true, isRunning = false, isCreated = false, hasStarted = false;
};

template <class T>
inline constexpr unsigned stepsOf = (std::is_same_v<decltype(&T::OnFrame), void (Component::*)()> ? 0 : FrameStep) |
                                    (std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()> ? 0 : LateStep) |
                                    (std::is_same_v<decltype(&T::OnFixedFrame), void (Component::*)()> ? 0 : FixedStep) |
                                    (std::is_same_v<decltype(&T::OnMotion), void (Component::*)()> ? 0 : MotionStep);

// A node of a scene's tree: a place, components, children. It owns both.
class Object final : public Living {
 public:
  std::string name;
  int layer = 0;
  Transform transform;
  std::shared_ptr<const struct LayoutSource> source;  // the line of the layout that it was built from, if it was

  explicit Object(std::string name) : name(std::move(name)) {}
  static Object& Create(std::string name, Object* parent);  // without a parent it is in no scene, and not shown
  static Object& CreateRoot(std::string name);              // the top of a scene's tree, hidden until SetActive(true)

  // The tree.
  Object* Parent() const { return parent; }
  const std::vector<Object*>& Children() const { return children; }
  Object& Root();
  void SetParent(Object* next, bool keepsWorldPlace = true);
  int Index() const;             // among its brothers: later ones are drawn on top
  void SetIndex(int index);      // beyond the end: last
  void SetActive(bool value);
  bool IsActive() const { return isActive; }      // its own flag
  bool IsShown() const { return isActiveInTree; }  // and that of all above it
  void DestroyAtOnce();          // off the tree now, gone at the end of the frame

  // Components.
  template <class T>
  T& Add() {
    T& component = *new T;
    Add(component, stepsOf<T>);
    return component;
  }
  void Add(Component& component, unsigned steps);
  const std::vector<Component*>& Components() const { return components; }
  // The first component that is a T, on this object, or also on those above or below it, nearest first; hidden ones count. All that
  // are one, on this object or below it.
  template <class T>
  Ref<T> Get() const {
    for (Component* one : components)
      if (auto* found = dynamic_cast<T*>(one)) return found;
    return {};
  }
  template <class T>
  std::vector<Ref<T>> All() const {
    std::vector<Ref<T>> all;
    for (Component* one : components)
      if (auto* found = dynamic_cast<T*>(one)) all.push_back(found);
    return all;
  }
  template <class T>
  Ref<T> GetAbove() const {
    for (const Object* one = this; one; one = one->parent)
      if (auto found = one->Get<T>()) return found;
    return {};
  }
  template <class T>
  Ref<T> GetBelow() const {
    if (auto found = Get<T>()) return found;
    for (const Object* child : children)
      if (auto found = child->GetBelow<T>()) return found;
    return {};
  }
  template <class T>
  std::vector<Ref<T>> AllBelow() const {
    std::vector<Ref<T>> all;
    Visit([&](const Object& one) {
      for (auto& found : one.All<T>()) all.push_back(found);
    });
    return all;
  }
  Ref<Object> Find(const std::string& name) const;  // depth first, itself included
  void Visit(const auto& action) const {
    action(*this);
    for (const Object* child : children) child->Visit(action);
  }

  // Places. Rectangles and positions answer at once, whatever has moved above.
  Frame2D Frame() const { return Place().second; }
  Vec2 Size() const { return Frame().size; }
  void SetSize(Vec2 size);  // with the anchors that it has
  Matrix ToWorld() const { return Place().first; }
  Vec3 WorldPosition() const { return ToWorld().origin; }
  void SetWorldPosition(Vec3 position);
  Vec3 LocalPosition() const;  // measured from the parent's pivot
  void SetLocalPosition(Vec3 position);

 private:
  friend class Component;
  void End() override;
  void Leave() override;
  void Attach(Object* next);
  void UpdateActive();
  std::pair<Matrix, Frame2D> Place() const;

  Object* parent = nullptr;
  std::vector<Object*> children;
  std::vector<Component*> components;
  bool isActive = true, isActiveInTree = false;
  bool isRoot = false;
};

// The frame's steps: first-frame steps of all components that have become active, and one step of all that have it.
void StartNewComponents();
void RunSteps(Steps kind);

}  // namespace Engine
