#pragma once
#include <string>
#include <type_traits>
#include <vector>

#include "engine/core/lifetime.h"
#include "engine/core/transform.h"

namespace Engine {

class Component;
class Drawing;
class Layout;
class Object;

// The per-frame methods that a component type overrides; the others are never called.
enum Steps : unsigned { FrameStep = 1, LateStep = 2, FixedStep = 4, MotionStep = 8 };
// Entry of a component class in the registry from which layouts create components.
struct ComponentType {
  const char* name;
  Component* (*make)();
  unsigned steps;
};

// Behavior attached to an object. Its per-frame methods are called only while IsRunning().
class Component : public Destroyable {
 public:
  Ref<Object> object;

  virtual void SetFields(Layout&) {}
  virtual void OnCreate() {}      // once, when its object first becomes active: inside Add() if it already is
  virtual void OnEnable() {}      // each time IsRunning() becomes true
  virtual void OnDisable() {}
  virtual void OnStart() {}       // once, before its first per-frame step
  virtual void OnFrame() {}
  virtual void OnMotion() {}      // after the tweens: animators, figures, particles
  virtual void OnLateFrame() {}   // after all animation, before drawing
  virtual void OnFixedFrame() {}  // every 0.02 s of scaled time
  virtual void OnDraw(Drawing&) {}  // adds graphics, or changes the drawing state that descendants inherit

  void SetEnabled(bool value);
  bool IsEnabled() const { return isEnabled; }
  bool IsRunning() const { return isRunning; }  // enabled, and its object and all ancestors are active

 private:
  friend class Object;
  friend class StepList;
  void End() override;
  void Unlink() override;
  void Update(bool isObjectActive);

  unsigned steps = 0;
  int places[5] = {-1, -1, -1, -1, -1};  // index in the StepList of each kind; -1: not in it
  bool isEnabled = true, isRunning = false, isCreated = false, hasStarted = false;
};

template <class T>
inline constexpr unsigned stepsOf = (std::is_same_v<decltype(&T::OnFrame), void (Component::*)()> ? 0 : FrameStep) |
                                    (std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()> ? 0 : LateStep) |
                                    (std::is_same_v<decltype(&T::OnFixedFrame), void (Component::*)()> ? 0 : FixedStep) |
                                    (std::is_same_v<decltype(&T::OnMotion), void (Component::*)()> ? 0 : MotionStep);

// Node of the scene tree: a transform with components and child objects, both of which it owns.
class Object final : public Destroyable {
 public:
  std::string name;
  int layer = 0;  // only cameras with this layer render it
  Transform transform;
  std::shared_ptr<const struct LayoutSource> source;  // layout line that it was built from; null if created in code

  explicit Object(std::string name) : name(std::move(name)) {}
  static Object& Create(std::string name, Object* parent);  // without a parent it belongs to no scene and is inactive
  static Object& CreateRoot(std::string name);              // root of a scene, inactive until SetActive(true)

  // Hierarchy.
  Object* Parent() const { return parent; }
  const std::vector<Object*>& Children() const { return children; }
  Object& Root();
  void SetParent(Object* next, bool keepsWorldPlace = true);
  int Index() const;             // among its siblings; later ones are drawn on top
  void SetIndex(int index);      // clamped to the number of siblings
  void SetActive(bool value);
  bool IsActive() const { return isActive; }      // its own flag
  bool IsActiveInTree() const { return isActiveInTree; }  // it and all its ancestors are active, up to the root of a scene
  void DetachAndDestroy();       // detaches it now, destroys it at the end of the frame

  // Components.
  template <class T>
  T& Add() {
    T& component = *new T;
    Add(component, stepsOf<T>);
    return component;
  }
  void Add(Component& component, unsigned steps);
  const std::vector<Component*>& Components() const { return components; }
  // Finds components by class or interface, inactive ones included. Get: the first on this object; GetInParents: also on its ancestors,
  // nearest first; GetInChildren: also on its descendants, depth first. All and AllInChildren return every match.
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
  Ref<T> GetInParents() const {
    for (const Object* one = this; one; one = one->parent)
      if (auto found = one->Get<T>()) return found;
    return {};
  }
  template <class T>
  Ref<T> GetInChildren() const {
    if (auto found = Get<T>()) return found;
    for (const Object* child : children)
      if (auto found = child->GetInChildren<T>()) return found;
    return {};
  }
  template <class T>
  std::vector<Ref<T>> AllInChildren() const {
    std::vector<Ref<T>> all;
    Visit([&](const Object& one) {
      for (auto& found : one.All<T>()) all.push_back(found);
    });
    return all;
  }
  Ref<Object> Find(const std::string& name) const;  // this object or a descendant, depth first
  void Visit(const auto& action) const {
    action(*this);
    for (const Object* child : children) child->Visit(action);
  }

  // Geometry. Computed from the ancestors on every call, so never outdated.
  Frame2D Frame() const { return Place().second; }
  Vec2 Size() const { return Frame().size; }
  void SetSize(Vec2 size);  // keeps the anchors
  Matrix ToWorld() const { return Place().first; }
  Vec3 WorldPosition() const { return ToWorld().origin; }
  void SetWorldPosition(Vec3 position);
  Vec3 LocalPosition() const;  // measured from the parent's pivot
  void SetLocalPosition(Vec3 position);

 private:
  friend class Component;
  void End() override;
  void Unlink() override;
  void Attach(Object* next);
  void UpdateActive();
  std::pair<Matrix, Frame2D> Place() const;  // transform to world space, and rectangle in local space

  Object* parent = nullptr;
  std::vector<Object*> children;
  std::vector<Component*> components;
  bool isActive = true, isActiveInTree = false;
  bool isRoot = false;
};

// Steps of the frame: OnStart() of newly active components, and one kind of per-frame method of all components that override it.
void StartNewComponents();
void RunSteps(Steps kind);

}  // namespace Engine
