// make_sound INSTRUMENTS SCORE OUTPUT: plays a score and writes its cue sheet, OUTPUT.acb, and for music OUTPUT.awb.
#include <cstdio>

#include "engine/sound/sheet_writer.h"
#include "piece.h"

int main(int count, char** arguments) try {
  if (count != 4) throw std::invalid_argument("make_sound INSTRUMENTS SCORE OUTPUT");
  const std::string output = arguments[3];
  const Score score = ReadScore(arguments[1], arguments[2]);
  std::vector<Engine::CueSamples> cues;
  for (const Piece& piece : score.pieces) {
    auto& cue = cues.emplace_back(Engine::CueSamples{piece.name, piece.isMusic, {}});
    for (Stereo sample : Perform(piece)) cue.samples.insert(cue.samples.end(), {sample.left, sample.right});
  }
  Engine::WriteSheet(cues, output + ".acb", output + ".awb");
} catch (const std::exception& failure) {
  std::fprintf(stderr, "%s\n", failure.what());
  return 1;
}
