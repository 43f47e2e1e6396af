#pragma once
#include "engine/base/type_name.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"

namespace Orsik {

// A component that exists once and survives scene changes. It is built on first use: from the template that `static constexpr
// const char* Prefab` names, or on an object of its own.
template <class T>
class Singleton : public Engine::Component {
 public:
  static Engine::Ref<T> Instance() {
    if (!instance) Build();
    return instance;
  }

  void OnCreate() override {
    if (instance && instance.Get() != static_cast<T*>(this)) return Destroy();  // the first one stays
    instance = static_cast<T*>(this);
    if (&object->Root() != &Engine::Scenes::Surviving()) object->SetParent(&Engine::Scenes::Surviving());
  }

 private:
  static void Build() {
    if constexpr (requires { T::Prefab; }) {
      if (!Engine::Instantiate(T::Prefab, &Engine::Scenes::Surviving()))
        Engine::LogError("Prefabが存在しない \"" + Engine::TypeName(typeid(T)) + "\"");
    } else {
      Engine::Object::Create("SingletonObject", &Engine::Scenes::Surviving()).template Add<T>();
    }
  }
  static inline auto& instance = *new Engine::Ref<T>;  // each sets it at its creation
};

}  // namespace Orsik
