/*
 * Measures how long it takes to load a large encrypted archive, to find a row by its id, and to
 * encrypt a file. Rows generates tables with regular ids, and LargeArchive packs four of them into
 * one archive. Two benchmarks search for the same ids, one through MasterDataManager and one
 * directly with FlatBuffers, so their times can be compared.
 */
#include <benchmark/benchmark.h>

#include "engine/base/settings.h"
#include "engine/core/frame.h"
#include "engine/core/thread_pool.h"
#include "framework/files/crypto_file.h"
#include "masterdata/rows.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/quests.h"
#include "masterdata/tables/texts.h"
#include "own_data_folder.h"

using namespace MasterData;
namespace MasterDataManager = Orsik::MasterDataManager;

// Table of the size that is expected after some years.
template <class List>
static std::vector<typename Table<List>::Type> Rows(int count, auto fill) {
  // The ids are 1, 4, 7 and so on: ascending, as a binary search needs them, and with gaps, so
  // that searches can also fail. The id is set before fill runs, because some of the functions
  // passed in build their text from it.
  std::vector<typename Table<List>::Type> rows(count);
  for (int i = 0; i < count; ++i) {
    rows[i].Id = 3 * i + 1;
    fill(rows[i]);
  }
  return rows;
}

// The version goes into the rows of all four tables, so each one differs from that of the previous
// archive.
static std::string LargeArchive(int version) {
  const auto number = [=](auto& row) { row.Rarity = version; };
  const auto text = [=](auto& row) { row.Ja = "新しい街で、仲間と出会おう。" + std::to_string(row.Id * version); };
  const auto name = [=](auto& row) { row.Name = "路地裏の決闘 " + std::to_string(row.Id * version); };
  return PackArchive({{"texts", PackRows<Texts>(Rows<Texts>(10'000, text))},
                      {"characters", PackRows<Characters>(Rows<Characters>(500, name))},
                      {"character_parameters", PackRows<CharacterParameters>(Rows<CharacterParameters>(20'000, number))},
                      {"quest_episodes", PackRows<QuestEpisodes>(Rows<QuestEpisodes>(3'000, name))}});
}

static void OpenTheArchiveWithAllTables(benchmark::State& state) {
  const OwnDataFolder own;
  Engine::Settings::Load("settings.local");
  Engine::logHandler = [](auto, auto&) {};
  int version = 0;
  for (auto _ : state) {
    state.PauseTiming();  // new content each time, since unchanged tables aren't opened again
    Engine::WriteFile(MasterDataManager::FilePath(), Orsik::EncryptFile(LargeArchive(++version), "key"));
    // Loaded tables stay in use until they are released, so without this the new file wouldn't be
    // used.
    MasterDataManager::Release();
    state.ResumeTiming();
    auto loading = MasterDataManager::LoadAsync("key");
    // Loading alternates between worker threads and the main thread: AwaitAll waits for the
    // workers, and a frame lets the waiting coroutine go on.
    while (loading.IsRunning()) {
      Engine::ThreadPool::AwaitAll();
      Engine::RunFrame(0);
    }
    // Uses every table, so that the time includes opening them even if loading leaves that to the
    // first access.
    benchmark::DoNotOptimize(MasterDataManager::Get<Texts>().ListLength() + MasterDataManager::Get<Characters>().ListLength() +
                             MasterDataManager::Get<CharacterParameters>().ListLength() +
                             MasterDataManager::Get<QuestEpisodes>().ListLength());
  }
}
// Real time, because the CPU time of the main thread would leave out the workers. The fixed count
// limits the costly preparation, which is repeated in each iteration.
BENCHMARK(OpenTheArchiveWithAllTables)->Iterations(10)->Unit(benchmark::kMillisecond)->UseRealTime();

static void FindARowById(benchmark::State& state) {
  MasterDataManager::Release();
  LoadRows<Characters>(Rows<Characters>(500, [](auto&) {}));
  unsigned i = 0;
  // 7919 and 1500 have no common factor, so the keys jump through all values from 0 to 1499 before
  // they repeat. A third of them exist: i = 1 gives 419, which is missing, and i = 2 gives 838,
  // the id of row 279.
  for (auto _ : state) benchmark::DoNotOptimize(MasterDataManager::Get<Characters>().ListByKey(i++ * 7919 % 1500));
}
BENCHMARK(FindARowById);

static void FindARowByIdWithFlatBuffers(benchmark::State& state) {
  // rows points into this string, which has to live as long as the loop.
  const std::string bytes = PackRows<Characters>(Rows<Characters>(500, [](auto&) {}));
  const auto& rows = *flatbuffers::GetRoot<Characters>(bytes.data())->List();
  unsigned i = 0;
  for (auto _ : state) benchmark::DoNotOptimize(rows.LookupByKey(static_cast<int>(i++ * 7919 % 1500)));
}
BENCHMARK(FindARowByIdWithFlatBuffers);

static void Encrypt100KB(benchmark::State& state) {
  Engine::Settings::Load("settings.local");
  const std::string content(100'000, 'x');
  // No key is passed here, unlike in the archive benchmark.
  for (auto _ : state) benchmark::DoNotOptimize(Orsik::EncryptFile(content));
}
BENCHMARK(Encrypt100KB)->Unit(benchmark::kMicrosecond);
