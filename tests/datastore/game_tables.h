/*
 * Replaces the few rows of the base fixture with the built master data before each test.
 */
#pragma once
#include "data_store_test.h"
#include "engine/base/files.h"

// Data stores with the game's own master tables.
class GameTables : public DataStoreTest {
 protected:
  GameTables() {
    MasterDataManager::Release();
    WriteFile(MasterDataManager::FilePath(), ReadFile("build/content/server/master_data"));
    MasterDataManager::LoadAsync(ReadFile("build/content/server/master_data.key")).Forget();
    // Loading may alternate between pool and main loop, so one round may not finish it.
    for (int i = 0; i < 3; ++i) {
      ThreadPool::AwaitAll();
      Run(0);
    }
    TakeEvents();
  }
};
