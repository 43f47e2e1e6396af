#pragma once
#include <any>
#include <functional>

#include "engine/core/object.h"
#include "engine/scene/layout.h"

namespace Orsik {

using namespace Engine;

// What every component of a screen derives from. Whoever overrides a step calls the base's first.
class VorbexBase : public Component {
 public:
  // For an application that wants to watch them all.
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

// Who must be ready before a screen is, and hears when it is.
struct IInitializeNotification {
  virtual ~IInitializeNotification() = default;
  virtual bool IsInitialized() const = 0;
  virtual bool HasFailed() const { return false; }  // it will never be ready
  virtual void OnInitializedScene() = 0;
};

// Holds the state of a screen. Its presenter initializes it.
class ModelBase : public VorbexBase, public IInitializable {
 public:
  bool IsInitialized() const override { return isInitialized; }
  void Initialize() override {}

 protected:
  bool isInitialized = false;
};

// Shows data. It is on the event bus from its first frame.
class ViewBase : public VorbexBase {
 public:
  bool IsRefreshed() const { return isRefreshed; }
  virtual void Refresh(const std::any&) { isRefreshed = true; }
  void OnStart() override;
  void OnDestroy() override;

 protected:
  bool isRefreshed = false;
};

// One that shows data of one type.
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

// Binds view and model. It is on the event bus from its creation, and initializes itself in its first frame.
class PresenterBase : public VorbexBase, public IInitializeNotification {
 public:
  bool IsInitialized() const override { return isInitialized; }
  bool HasFailed() const override { return hasFailed; }
  void OnInitializedScene() override {}  // once for each screen, when all its presenters are ready

  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override;

 protected:
  virtual void Initialize() {}  // its first frame; whoever is ready only later says so in IsInitialized
  bool isInitialized = false;

 private:
  bool isRegistered = false, hasFailed = false;
};

}  // namespace Orsik
