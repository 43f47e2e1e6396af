// make_sound SOURCE TARGET: renders each score below SOURCE that has changed into a cue sheet below TARGET.
#include <cstdio>
#include <filesystem>
#include <future>

#include "engine/sound/sheet_writer.h"
#include "piece.h"

namespace fs = std::filesystem;

static Engine::CueSamples Record(const Piece& piece) {
  Engine::CueSamples cue{piece.name, piece.isMusic, {}};
  for (Stereo sample : Perform(piece)) cue.samples.insert(cue.samples.end(), {sample.left, sample.right});
  return cue;
}

static void MakeSheet(const fs::path& instruments, const fs::path& from, const fs::path& to) {
  const Score score = ReadScore(instruments, from);
  std::vector<std::future<Engine::CueSamples>> recordings;
  for (const Piece& piece : score.pieces) recordings.push_back(std::async(std::launch::async, Record, std::cref(piece)));
  std::vector<Engine::CueSamples> cues;
  for (auto& recording : recordings) cues.push_back(recording.get());

  fs::create_directories(to.parent_path());
  const fs::path sheet = fs::path(to).replace_extension(".acb"), stream = fs::path(to).replace_extension(".awb");
  Engine::WriteSheet(cues, to.string() + ".new", stream);
  fs::rename(to.string() + ".new", sheet);  // as the last step: a sheet newer than its score counts as finished
  std::printf("%s: %zu recorded\n", from.filename().c_str(), cues.size());
}

int main(int count, char** arguments) try {
  if (count != 3) throw std::invalid_argument("make_sound SOURCE TARGET");
  const fs::path from = arguments[1], to = arguments[2], instruments = from / "instruments.txt";
  // Sheets older than the instruments or this program are rendered again, even if their score is unchanged.
  const auto newestInput = std::max(fs::last_write_time(instruments), fs::last_write_time("/proc/self/exe"));
  std::vector<std::future<void>> sheets;
  for (const auto& entry : fs::recursive_directory_iterator(from)) {
    const fs::path &score = entry.path(), target = to / score.lexically_relative(from).replace_extension();
    const fs::path sheet = fs::path(target).replace_extension(".acb");
    if (score.extension() != ".txt" || score == instruments) continue;
    if (fs::exists(sheet) && fs::last_write_time(sheet) > std::max(newestInput, entry.last_write_time())) continue;
    sheets.push_back(std::async(std::launch::async, MakeSheet, instruments, score, target));
  }
  for (auto& sheet : sheets) sheet.get();
} catch (const std::exception& failure) {
  std::fprintf(stderr, "%s\n", failure.what());
  return 1;
}
