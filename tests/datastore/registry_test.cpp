/*
 * Checks the life cycle of data stores: creation on first request, removal when Initialize throws,
 * and reloading of saved values. Three small stores log from Initialize or from a frame
 * subscription, so the event log shows the order of creation and any leftover activity.
 */
#include "data_store_test.h"
#include "datastore/collection.h"
#include "engine/core/clock.h"

namespace {

class Inner final : public DataStoreBase {
 public:
  SavedCollection<std::vector<int>> seen{this, "Seen"};
  void Initialize() override { LogEvent("inner"); }
};
class Outer final : public DataStoreBase {
  void Initialize() override {
    // Requesting another store inside Initialize completes that one first, hence "inner" before
    // "outer".
    GetDataStore<Inner>();
    LogEvent("outer");
  }
};
class Broken final : public DataStoreBase {
  void Initialize() override {
    // Subscribes before throwing, so a subscription that outlived the failed store would log
    // "frame".
    EveryFrame().Subscribe([] { LogEvent("frame"); }).AddTo(*this);
    throw InvalidOperation("no table");
  }
};

}  // namespace

using RegistryTest = DataStoreTest;

TEST_F(RegistryTest, CreatesEachStoreOnceWithItsDependencies) {
  // FindDataStore only looks a store up. If it created one, this check would fail.
  EXPECT_FALSE(dataManager->FindDataStore<Outer>());
  Outer& outer = GetDataStore<Outer>();
  EXPECT_EQ(&GetDataStore<Outer>(), &outer);
  GetDataStore<Inner>();
  EXPECT_EQ(TakeEvents(), "inner outer");
}

TEST_F(RegistryTest, RemovesAStoreWhoseConstructionFails) {
  EXPECT_THROW(GetDataStore<Broken>(), InvalidOperation);
  EXPECT_FALSE(dataManager->FindDataStore<Broken>());
  Run(0);
  // Drops what was logged up to here, so that the last check covers the second frame alone.
  TakeEvents();
  Run(0);
  EXPECT_EQ(TakeEvents(), "");
}

TEST_F(RegistryTest, SavedValuesAreLoadedAgainAfterALogout) {
  auto& seen = GetDataStore<Inner>().seen;
  seen.Edit() = {3, 5};
  seen.NotifyAndSave();
  dataManager->DeleteAllDataStore();
  EXPECT_EQ(*GetDataStore<Inner>().seen, (std::vector{3, 5})) << "loaded again, even in the same frame";
  // Clear needs no NotifyAndSave: the next store already loads an empty list.
  GetDataStore<Inner>().seen.Clear();
  dataManager->DeleteAllDataStore();
  EXPECT_TRUE(GetDataStore<Inner>().seen->empty());

  WriteFile(SaveUtility::GetEncryptSavePath("Seen"), "damaged");
  dataManager->DeleteAllDataStore();
  EXPECT_TRUE(GetDataStore<Inner>().seen->empty()) << "a damaged file counts as empty";
}
