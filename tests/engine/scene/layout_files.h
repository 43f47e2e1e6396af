#pragma once
#include <filesystem>
#include <fstream>
#include <string>

#include "engine/core/event_log_test.h"
#include "engine/core/thread_pool.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"

// Fixture for tests that write their own layout files, in a temporary content folder.
class LayoutFilesTest : public EventLogTest {
 protected:
  LayoutFilesTest() {
    std::filesystem::remove_all(folder);
    Engine::contentFolder = folder;
  }
  ~LayoutFilesTest() override {
    Engine::Scenes::End();
    Engine::contentFolder = "build/content";
  }
  void Write(const std::string& name, const std::string& text) {
    const auto path = std::filesystem::path(folder + "/" + name + ".layout");
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path) << text;
  }
  // Runs frames; before each one, all worker jobs are finished.
  static void RunFrames(int count) {
    for (int i = 0; i < count; ++i) {
      Engine::ThreadPool::AwaitAll();
      Run(0.02f);
    }
  }

  const std::string folder = testing::TempDir() + testing::UnitTest::GetInstance()->current_test_info()->name();
};
