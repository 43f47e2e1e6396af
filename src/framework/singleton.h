#pragma once
#include "engine/base/type_name.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"

namespace Orsik {

// Base of components with a single instance that survives scene changes. It is created on first access: from the template that `static
// constexpr const char* Prefab` names, or on a new object.
template <class T>
class Singleton : public Engine::Component {
 public:
  static Engine::Ref<T> Instance() {
    if (!instance) Build();
    return instance;
  }

  void OnCreate() override {
    if (instance && instance.Get() != static_cast<T*>(this)) return Destroy();  // keeps the existing instance
    instance = static_cast<T*>(this);
    if (&object->Root() != &Engine::Scenes::Persistent()) object->SetParent(&Engine::Scenes::Persistent());
  }

 private:
  static void Build() {
    if constexpr (requires { T::Prefab; }) {
      if (!Engine::Instantiate(T::Prefab, &Engine::Scenes::Persistent()))
        Engine::LogError("Prefabが存在しない \"" + Engine::TypeName(typeid(T)) + "\"");
    } else {
      Engine::Object::Create("SingletonObject", &Engine::Scenes::Persistent()).template Add<T>();
    }
  }
  static inline auto& instance = *new Engine::Ref<T>;  // set by OnCreate()
};

}  // namespace Orsik
