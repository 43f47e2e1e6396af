#pragma once
#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "engine/core/object.h"

// Event log of a test: Tell() appends a word, Told() returns the text and clears it. The engine's log messages are appended in brackets.
inline std::string story;
inline void Tell(const std::string& word) { story += (story.empty() ? "" : " ") + word; }
inline std::string Told() { return std::exchange(story, {}); }

struct Held {  // a resource that a coroutine owns, such as an overlay or a dialog; logs its release
  std::string name;
  ~Held() { Tell("-" + name); }
};

class StoryTest : public testing::Test {
 protected:
  StoryTest() {
    story.clear();
    before = std::exchange(Engine::logHandler, [](Engine::LogType, const std::string& text) { Tell("[" + text + "]"); });
    root.SetActive(true);
  }
  ~StoryTest() override {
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
