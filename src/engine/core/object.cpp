/*
 * Passes the active state of a scene tree down to child objects and components, and calls the
 * per-frame methods of components from lists. Attaching an object or setting its flag leads to
 * UpdateActive(), which calls Component::Update() where the state flips; that creates the
 * component once, lists it and switches it on or off. StartNewComponents() has to come before
 * RunSteps() for new components to take part, since Run() skips those that haven't started.
 */
#include "engine/core/object.h"

#include "engine/core/frame.h"

namespace Engine {

// Components that override one per-frame method, in order of activation. Add() and Remove() may be called during Run().
class StepList {
 public:
  explicit StepList(int kind) : kind(kind) {}
  void Add(Component& component) {
    component.places[kind] = static_cast<int>(all.size());
    all.push_back(&component);
  }
  void Remove(Component& component) {
    // Leaves a null in the slot instead of erasing it, so a Run() in progress keeps its indexes
    // and the places of other components stay right. A component that isn't listed has place -1
    // and is ignored.
    const int place = std::exchange(component.places[kind], -1);
    if (place < 0) return;
    all[place] = nullptr;
    hasHoles = true;
  }
  void Run(void (Component::*step)()) {
    Tidy();
    // Components added by a step land past this count and wait for the next Run(). Access is by
    // index because push_back() may reallocate the vector.
    const std::size_t count = all.size();
    for (std::size_t i = 0; i < count; ++i) {
      Component* one = all[i];
      if (one && one->isRunning && one->hasStarted) Step([&] { (one->*step)(); });
    }
  }
  void Start() {  // inactive components stay in the list until they are activated
    for (std::size_t i = 0; i < all.size(); ++i) {
      Component* one = all[i];
      if (!one || !one->isRunning) continue;
      Remove(*one);
      one->hasStarted = true;
      Step([&] { one->OnStart(); });
    }
    Tidy();
  }

 private:
  void Tidy() {
    if (!std::exchange(hasHoles, false)) return;
    std::erase(all, nullptr);
    for (std::size_t i = 0; i < all.size(); ++i) all[i]->places[kind] = static_cast<int>(i);
  }
  const int kind;
  std::vector<Component*> all;
  bool hasHoles = false;
};
static auto& frameSteps = *new StepList(0);
static auto& lateSteps = *new StepList(1);
static auto& fixedSteps = *new StepList(2);
static auto& motionSteps = *new StepList(3);
static auto& startSteps = *new StepList(4);  // components whose OnStart() hasn't been called

void StartNewComponents() { startSteps.Start(); }
void RunSteps(Steps kind) {
  if (kind == FrameStep) frameSteps.Run(&Component::OnFrame);
  if (kind == MotionStep) motionSteps.Run(&Component::OnMotion);
  if (kind == LateStep) lateSteps.Run(&Component::OnLateFrame);
  if (kind == FixedStep) fixedSteps.Run(&Component::OnFixedFrame);
}

// ---------------------------------------------------------------- components

void Component::SetEnabled(bool value) {
  isEnabled = value;
  Update(object && object->IsActiveInTree());
}

void Component::Update(bool isObjectActive) {
  if (isObjectActive && !isCreated) {
    // Set before OnCreate(), which may reenter Update() through SetEnabled() or SetActive() and
    // would otherwise be called twice.
    isCreated = true;
    startSteps.Add(*this);
    if (steps & FrameStep) frameSteps.Add(*this);
    if (steps & MotionStep) motionSteps.Add(*this);
    if (steps & LateStep) lateSteps.Add(*this);
    if (steps & FixedStep) fixedSteps.Add(*this);
    LogExceptions([this] { OnCreate(); });
    isObjectActive = object->IsActiveInTree();  // OnCreate() may have deactivated the object
  }
  const bool runs = isEnabled && isObjectActive;
  // Handlers run only on a flip: if isEnabled is false, activating the object leaves both values
  // false and calls nothing. The new state is stored first, so a handler that changes it again
  // starts from the current one.
  if (std::exchange(isRunning, runs) != runs) LogExceptions([&] { runs ? OnEnable() : OnDisable(); });
}

void Component::End() {
  // A component whose object was never active got no OnCreate(), so it gets no OnDestroy().
  if (!isCreated) return;
  if (std::exchange(isRunning, false)) LogExceptions([this] { OnDisable(); });
  OnDestroy();
}

void Component::Unlink() {
  for (StepList* list : {&frameSteps, &motionSteps, &lateSteps, &fixedSteps, &startSteps}) list->Remove(*this);
  if (object && !object->isMarked) std::erase(object->components, this);
}

// ---------------------------------------------------------------- objects

Object& Object::Create(std::string name, Object* parent) {
  auto& object = *new Object(std::move(name));
  object.Attach(parent);
  return object;
}

Object& Object::CreateRoot(std::string name) {
  auto& root = *new Object(std::move(name));
  root.isRoot = true;
  root.isActive = false;
  return root;
}

void Object::Add(Component& component, unsigned steps) {
  component.object = this;
  component.steps = steps;
  components.push_back(&component);
  if (isMarked) component.Destroy();
  if (isActiveInTree) component.Update(true);
}

void Object::End() {
  for (Component* component : components) component->Destroy();
  for (Object* child : children) child->Destroy();
}

void Object::Unlink() {
  if (parent && !parent->isMarked) std::erase(parent->children, this);
}

void Object::Attach(Object* next) {
  if (parent) std::erase(parent->children, this);
  parent = next;
  if (next) next->children.push_back(this);
  if (next && next->isMarked) Destroy();
  UpdateActive();
}

void Object::SetParent(Object* next, bool keepsWorldPlace) {
  if (next == parent) return;
  // Starts at the new parent itself, so it also catches an object made its own parent. A cycle
  // would make the recursion in Place() endless.
  for (const Object* one = next; one; one = one->parent)
    if (one == this) throw InvalidOperation("an object can't be its own descendant: " + name);
  // Read before Attach() changes the parent. With an unrotated, unscaled parent at x = 100 and
  // this object at x = 130, the local x becomes 30.
  const Matrix world = ToWorld();
  Attach(next);
  if (!keepsWorldPlace) return;
  const Matrix local = next ? next->ToWorld().Inverse() * world : world;
  transform.rotation = local.Degrees();
  transform.scale = local.Scale();
  SetLocalPosition(local.origin);
}

void Object::DetachAndDestroy() {
  Attach(nullptr);
  Destroy();
}

Object& Object::Root() { return parent ? parent->Root() : *this; }

int Object::Index() const {
  if (!parent) return 0;
  return static_cast<int>(std::ranges::find(parent->children, this) - parent->children.begin());
}

void Object::SetIndex(int index) {
  if (!parent) return;
  auto& siblings = parent->children;
  std::erase(siblings, this);
  // The size no longer counts this object, so the clamp still allows the end: in A, B, C, moving A
  // to 5 clamps to 2 and gives B, C, A.
  siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())), this);
}

void Object::SetActive(bool value) {
  isActive = value;
  UpdateActive();
}

void Object::UpdateActive() {
  const bool isShown = isActive && (parent ? parent->isActiveInTree : isRoot);
  // An unchanged state ends the walk, so the subtree of a child hidden by its own flag isn't
  // visited. The new state is stored before the children compute theirs from it.
  if (std::exchange(isActiveInTree, isShown) == isShown) return;
  // Iterates over copies: handlers may add, move or hide objects. The pointers stay valid until the end of the frame.
  for (Component* component : std::vector(components))
    if (isActiveInTree == isShown) component->Update(isShown);
  for (Object* child : std::vector(children))
    if (child->parent == this) child->UpdateActive();
}

Ref<Object> Object::Find(const std::string& wanted) const {
  if (name == wanted) return const_cast<Object*>(this);
  for (const Object* child : children)
    if (auto found = child->Find(wanted)) return found;
  return {};
}

std::pair<Matrix, Frame2D> Object::Place() const {
  if (!parent) return {Matrix::Place(transform.position, transform.rotation, transform.scale), {transform.size, transform.pivot}};
  const auto [world, frame] = parent->Place();
  return {world * frame.MatrixOf(transform), frame.Of(transform)};
}

void Object::SetSize(Vec2 size) {
  // Anchors that lie apart already span part of the parent, and only the rest is stored: from 0.25
  // to 0.75 of a width of 400 they span 200, so a size of 300 stores 100.
  const Vec2 spanned = parent ? (transform.anchorMax - transform.anchorMin) * parent->Size() : Vec2();
  transform.size = size - spanned;
}

Vec3 Object::LocalPosition() const {
  return parent ? transform.position + Vec3(parent->Frame().AnchorOf(transform)) : transform.position;
}
// Inverse of LocalPosition(): the stored position counts from the anchor, so with an anchor at x =
// 50, a local x of 70 is stored as 20.
void Object::SetLocalPosition(Vec3 position) {
  transform.position = parent ? position - Vec3(parent->Frame().AnchorOf(transform)) : position;
}
void Object::SetWorldPosition(Vec3 position) {
  SetLocalPosition(parent ? parent->ToWorld().Inverse().Point(position) : position);
}

}  // namespace Engine
