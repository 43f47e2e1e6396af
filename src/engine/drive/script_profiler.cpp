/*
 * Gathers figures about a scripted run through listeners that the constructor installs and the
 * destructor removes. The sound listener counts clipping samples, and CheckSound turns too many of
 * them into an error. LogRound reads the process's own entries in /proc, so growth shows when
 * rounds are compared.
 */
#include "engine/drive/script_profiler.h"

#include <unistd.h>

#include <ctime>
#include <filesystem>
#include <fstream>

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "engine/sound/sound.h"

namespace Engine {

static double ProcessTime() { return static_cast<double>(std::clock()) / CLOCKS_PER_SEC; }

ScriptProfiler::ScriptProfiler(const std::string& line, float slowFrame) : begun(ProcessTime()) {
  Sound::listener = [this](std::span<const float> samples) {
    // Starts a new second once the old one is full; `mostClipped` still keeps the worst one.
    if ((counted += static_cast<int>(samples.size())) > 2 * Sound::sampleRate) counted = clipped = 0;  // counts per second
    clipped += static_cast<int>(std::ranges::count_if(samples, [](float sample) { return std::abs(sample) > 1; }));
    mostClipped = std::max(mostClipped, clipped);
  };
  if (slowFrame > 0)
    frameListener = [&line, slowFrame](float milliseconds) {
      if (milliseconds > slowFrame) LogWarning(Format("a frame of {0:F0} ms at: {1}", milliseconds, line));
    };
}
ScriptProfiler::~ScriptProfiler() { Sound::listener = nullptr, frameListener = nullptr; }

void ScriptProfiler::CheckSound() {
  constexpr int inaudible = 20;  // clipped samples per second
  const int count = std::exchange(mostClipped, 0);
  if (count > inaudible) throw ContentError(Format("{0} sound samples per second clip", count));
}

void ScriptProfiler::LogRound() {
  long pages = 0, residentPages = 0;
  // The second number in statm is the resident memory in pages: 25600 pages of 4096 bytes are
  // logged as 100 MB.
  std::ifstream("/proc/self/statm") >> pages >> residentPages;
  const auto files = std::distance(std::filesystem::directory_iterator("/proc/self/fd"), {});
  const double now = ProcessTime();
  LogInfo(Format("round {0}: {1:F1} s, {2} MB, {3} files, {4} sounds", ++rounds, now - begun,
                 residentPages * sysconf(_SC_PAGESIZE) >> 20, files, Sound::CountVoices()));
  begun = now;
}

}  // namespace Engine
