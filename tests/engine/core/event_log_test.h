#pragma once
#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "engine/core/object.h"

// Event log of a test: LogEvent() appends a word, TakeEvents() returns the text and clears it. The engine's log messages are appended in
// brackets.
inline std::string eventLog;
inline void LogEvent(const std::string& word) { eventLog += (eventLog.empty() ? "" : " ") + word; }
inline std::string TakeEvents() { return std::exchange(eventLog, {}); }

struct Held {  // a resource that a coroutine owns, such as an overlay or a dialog; logs its release
  std::string name;
  ~Held() { LogEvent("-" + name); }
};

class EventLogTest : public testing::Test {
 protected:
  EventLogTest() {
    eventLog.clear();
    before = std::exchange(Engine::logHandler, [](Engine::LogType, const std::string& text) { LogEvent("[" + text + "]"); });
    root.SetActive(true);
  }
  ~EventLogTest() override {
    root.Destroy();
    Engine::RunFrame(0);
    Engine::RunFrame(0);
    Engine::logHandler = before;
  }
  template <class T>
  T* Make(const std::string& name = "object") {
    return &Engine::Object::Create(name, &root).Add<T>();
  }
  // Runs each event handler as a step of its own, then one frame.
  static void Run(float seconds, const std::vector<std::function<void()>>& events = {}) {
    for (auto& event : events) Engine::Step(event);
    Engine::RunFrame(seconds);
  }

  Engine::Object& root = Engine::Object::CreateRoot("root");

 private:
  Engine::LogHandler before;
};
