#pragma once
#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "engine/core/object.h"

// What has happened since the last check, in words. Errors in the log stand in brackets.
inline std::string story;
inline void Tell(const std::string& word) { story += (story.empty() ? "" : " ") + word; }
inline std::string Told() { return std::exchange(story, {}); }

struct Held {  // an overlay, a block, a dialog: whatever a flow holds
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
  // One frame that begins with these events.
  static void Run(float seconds, const std::vector<std::function<void()>>& events = {}) {
    for (auto& event : events) Engine::Step(event);
    Engine::RunFrame(seconds);
  }

  Engine::Object& root = Engine::Object::CreateRoot("root");

 private:
  Engine::LogHandler before;
};
