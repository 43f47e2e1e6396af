/*
 * Measures reading and writing a large login response with the project's own JSON code, and the
 * same work with RapidJSON for comparison. All four benchmarks share one text, which is built on
 * first use and then kept. The byte counts they report turn the timings into throughput.
 */
#include <benchmark/benchmark.h>
#include <rapidjson/document.h>
#include <rapidjson/writer.h>

#include "net/endpoints/account.h"

using namespace Server::Models;
using Orsik::Network::FromJson;
using Orsik::Network::ToJson;

// Login response of a player who owns a lot: 1 MB.
static const std::string& LoginReply() {
  static const std::string text = [] {
    LoginResponse reply{.User = User{.UserId = 12345, .PublicUserId = "987654321", .Nickname = "月光街のルカ"}};
    // A fixed time keeps the text the same from run to run.
    const Engine::DateTime now(2024, 3, 1, 9, 5, 7, 0, Engine::DateTimeKind::Local);
    // Each round adds one character, one still, one skill and three items, 6000 records in all.
    // The ids from 5'000'000'000 up don't fit in 32 bits, so long numbers are part of the
    // measurement.
    for (int i = 1; i <= 1000; ++i) {
      reply.UserCharacters.push_back({.Id = 5'000'000'000 + i, .UserId = 12345, .CharacterId = 101 + i, .Rarity = 4, .Level = 55,
                                      .Exp = 48210, .StateChangedAt = now, .CreatedAt = now});
      reply.UserStills.push_back({.Id = 6'000'000'000 + i, .UserId = 12345, .StillId = i, .StillEffectId1 = 1010, .Level = 12});
      reply.UserSkills.push_back({.Id = 7'000'000'000 + i, .UserId = 12345, .PersonId = i, .BattleSkillId = i, .Level = 3});
      for (int j = 0; j < 3; ++j) reply.UserItems.push_back({.Id = i, .UserId = 12345, .ItemId = 101000 + i, .ItemCount = 17});
    }
    return ToJson(reply);
  }();
  return text;
}

static void ReadLogin(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(FromJson<LoginResponse>(LoginReply()));
  state.SetBytesProcessed(state.iterations() * LoginReply().size());
}
BENCHMARK(ReadLogin)->Unit(benchmark::kMicrosecond);

// Builds RapidJSON's generic document but doesn't copy it into typed records, so it does less than
// ReadLogin.
static void ReadLoginWithRapidJson(benchmark::State& state) {
  for (auto _ : state) {
    rapidjson::Document document;
    document.Parse(LoginReply().data(), LoginReply().size());
    benchmark::DoNotOptimize(document);
  }
  state.SetBytesProcessed(state.iterations() * LoginReply().size());
}
BENCHMARK(ReadLoginWithRapidJson)->Unit(benchmark::kMicrosecond);

static void WriteLogin(benchmark::State& state) {
  // Parsed before the loop, so that just the writing is timed.
  const auto reply = FromJson<LoginResponse>(LoginReply());
  for (auto _ : state) benchmark::DoNotOptimize(ToJson(*reply));
  state.SetBytesProcessed(state.iterations() * LoginReply().size());
}
BENCHMARK(WriteLogin)->Unit(benchmark::kMicrosecond);

static void WriteLoginWithRapidJson(benchmark::State& state) {
  rapidjson::Document document;
  document.Parse(LoginReply().data(), LoginReply().size());
  for (auto _ : state) {
    // A new buffer for each round includes the cost of its growth, as ToJson also returns a new
    // string each time.
    rapidjson::StringBuffer buffer;
    rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
    document.Accept(writer);
    benchmark::DoNotOptimize(buffer.GetString());
  }
  state.SetBytesProcessed(state.iterations() * LoginReply().size());
}
BENCHMARK(WriteLoginWithRapidJson)->Unit(benchmark::kMicrosecond);
