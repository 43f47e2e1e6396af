#pragma once
#include <any>
#include <functional>

#include "engine/core/object.h"
#include "engine/scene/layout.h"

namespace Orsik {

using namespace Engine;

// Base of all screen components. Overrides of these methods call the base version, which runs the hooks.
class VorbexBase : public Component {
 public:
  // Optional hooks for the application, called for every component.
  using Hook = std::function<void(VorbexBase&)>;
  static inline Hook CommonCreateEvent, CommonFirstFrameEvent, CommonFrameEvent, CommonDestroyEvent;

  void OnCreate() override { Call(CommonCreateEvent); }
  void OnStart() override { Call(CommonFirstFrameEvent); }
  void OnFrame() override { Call(CommonFrameEvent); }
  void OnDestroy() override { Call(CommonDestroyEvent); }

 private:
  void Call(const Hook& hook) {
    if (hook) hook(*this);
  }
};

struct IInitializable {
  virtual ~IInitializable() = default;
  virtual bool IsInitialized() const = 0;
  virtual void Initialize() = 0;
};

// Interface of objects that must be initialized before the screen is ready, and are notified when it is.
struct IInitializeNotification {
  virtual ~IInitializeNotification() = default;
  virtual bool IsInitialized() const = 0;
  virtual bool HasFailed() const { return false; }  // it will never be initialized
  virtual void OnInitializedScene() = 0;
};

// Base of models, which hold the state of a screen. Initialized by their presenter.
class ModelBase : public VorbexBase, public IInitializable {
 public:
  bool IsInitialized() const override { return isInitialized; }
  void Initialize() override {}

 protected:
  bool isInitialized = false;
};

// Base of views, which display data. Registered on the event bus from OnStart() on.
class ViewBase : public VorbexBase {
 public:
  bool IsRefreshed() const { return isRefreshed; }
  virtual void Refresh(const std::any&) { isRefreshed = true; }
  void OnStart() override;
  void OnDestroy() override;

 protected:
  bool isRefreshed = false;
};

// Base of views for data of one type.
template <class T>
class TypedViewBase : public ViewBase {
 public:
  void Refresh(const std::any& data) final {
    const T* typed = std::any_cast<T>(&data);
    if (!typed) throw InvalidCast("the view can't show data of this type");
    Refresh(*typed);
  }
  virtual void Refresh(const T&) { isRefreshed = true; }
};

// Base of presenters, which connect view and model. Registered on the event bus from OnCreate() on.
class PresenterBase : public VorbexBase, public IInitializeNotification {
 public:
  bool IsInitialized() const override { return isInitialized; }
  bool HasFailed() const override { return hasFailed; }
  void OnInitializedScene() override {}  // once per screen, when all its presenters are initialized

  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override;

 protected:
  virtual void Initialize() {}  // called by OnStart(); if it finishes asynchronously, override IsInitialized() too
  bool isInitialized = false;

 private:
  bool isRegistered = false, hasFailed = false;
};

}  // namespace Orsik
