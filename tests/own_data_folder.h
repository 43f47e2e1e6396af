#pragma once
#include <unistd.h>

#include "engine/base/files.h"
#include "engine/core/thread_pool.h"

// Replaces the data folder with an empty temporary one, until this object is destroyed.
struct OwnDataFolder {
  const std::filesystem::path before = Engine::dataFolder;
  OwnDataFolder() {
    Engine::dataFolder = std::filesystem::temp_directory_path() / ("data." + std::to_string(getpid()));
    Engine::DeleteFolder(Engine::dataFolder);
  }
  ~OwnDataFolder() {
    Engine::ThreadPool::AwaitAll();  // they may still be writing
    Engine::DeleteFolder(Engine::dataFolder);
    Engine::dataFolder = before;
  }
};
