#pragma once
#include "datastore/data_store.h"
#include "engine/base/settings.h"
#include "engine/core/event_log_test.h"
#include "engine/core/thread_pool.h"
#include "masterdata/rows.h"
#include "masterdata/tables/game_constants.h"
#include "masterdata/tables/player_levels.h"
#include "own_data_folder.h"

using namespace MasterData;
using namespace Velnor;
using namespace Velnor::Model;
namespace MasterDataManager = Orsik::MasterDataManager;

// Data stores of one account. The master tables contain a few basic rows, and those that the test loads.
class DataStoreTest : public EventLogTest {
 protected:
  DataStoreTest() {
    Settings::Load("settings.local");
    DataStoreManager::Create(&root);
    MasterDataManager::Release();
    LoadRows<GameConstants>({{.TextKey = "ACTION_POINT_RECOVERY_TIME", .Value = "300"},
                             {.TextKey = "MAX_ACTION_POINT", .Value = "999"}});
    LoadRows<PlayerLevels>({Level(1, 100, 50, 4), Level(2, 250, 100, 4), Level(3, 450, 100, 5)});
  }

  static PlayerLevelT Level(int level, int nextLevelExp, int maxActionPoint, int maxPvpMember) {
    return {.Id = level, .Level = level, .NextLevelExp = nextLevelExp, .MaxActionPoint = maxActionPoint,
            .MaxPvpMember = maxPvpMember, .MaxCharacterCount = 50 + 10 * level, .MaxStillCount = 70 + 10 * level};
  }

  // Clears the event log. From now on, each change logs `name`.
  template <class T>
  void Watch(const char* name, const Stream<T>& stream) {
    stream.Subscribe([name] { LogEvent(name); }).AddTo(root);
    TakeEvents();
  }

 private:
  OwnDataFolder own;
};
