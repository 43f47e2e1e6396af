/*
 * Provides settings, frame rate measurement, log capture and a fallback audio listener for the
 * whole program. Init() adds the framework component to the persistent scene, OnCreate() puts the
 * frame rate component beside it, and OnStart() keeps the audio listener in step with scene loads
 * and unloads. The log handler is independent of these and hooks itself in when constructed.
 */
#include "framework/orsik_framework.h"

#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/draw/camera.h"
#include "engine/sound/audio_listener.h"
#include "framework/scene_base.h"

namespace Orsik {

FrameworkSettings& FrameworkSettings::Object() {
  static auto& settings = *new FrameworkSettings;
  return settings;
}

void FrameRate::SetFrameRate(int frameRate) { Engine::targetFrameRate = defaultFrameRate = frameRate; }

void FrameRate::OnStart() {
  SetFrameRate(defaultFrameRate);
  frameCount = 0;
  prevTime = Engine::RealTime();
}

void FrameRate::OnFrame() {
  ++frameCount;
  const double elapsed = Engine::RealTime() - prevTime;
  if (elapsed < 0.5) return;
  // 18 frames in 0.6 s give 30. Until the first half second is over, Current() returns 0.
  current = static_cast<float>(frameCount / elapsed);
  frameCount = 0;
  prevTime = Engine::RealTime();
}

void OrsikFramework::Init() { Engine::Object::Create("OrsikFramework", &Engine::Scenes::Persistent()).Add<OrsikFramework>(); }

void OrsikFramework::OnCreate() {
  Singleton::OnCreate();
  FrameRate = &object->Add<Orsik::FrameRate>();
}

void OrsikFramework::OnStart() {
  object->Add<Engine::AudioListener>();
  for (auto& scenesHaveChanged : {SceneBase::OnLoadScene(), SceneBase::OnUnloadScene()})
    scenesHaveChanged.Subscribe([this] { CheckAudioListeners(); }).AddTo(*this);
  CheckAudioListeners();
}

// The framework's own listener is enabled only while no camera has an active one.
void OrsikFramework::CheckAudioListeners() {
  bool isHeard = false;
  for (Engine::Object* scene : Engine::Scenes::All()) {
    for (auto& camera : scene->AllInChildren<Engine::Camera>()) {
      // Looks only at camera objects: counting the framework's own listener would make it switch
      // itself off.
      const auto listener = camera->object->Get<Engine::AudioListener>();
      isHeard |= listener && listener->IsRunning();
    }
  }
  object->Get<Engine::AudioListener>()->SetEnabled(!isHeard);
}

LogHandler::LogHandler() {
  Engine::logHandler = [logs = logs, before = std::move(Engine::logHandler)](Engine::LogType type, const std::string& text) {
    if (type != Engine::LogType::Exception) {
      logs->push_back(text);
      // The 101st line pushes out the oldest.
      if (logs->size() > KeepLogLimit) logs->pop_front();
    }
    if (before) before(type, text);
  };
}

}  // namespace Orsik
