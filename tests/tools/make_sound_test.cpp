/*
 * Tests the tool that turns text scores into sound, from reading to the finished wave. Short
 * scores written in the tests check notes, error messages and the seam of a loop, while the
 * shipped scores are checked for loudness and for completeness against the cue tables. A score
 * passes through ReadScore, which gives pieces with notes, and Perform, which gives samples.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <future>
#include <map>
#include <regex>

#include "../tools/make_sound/filter.h"
#include "../tools/make_sound/piece.h"
#include "engine/base/error.h"

namespace {

Score Read(const std::string& text) {
  // The process id keeps test processes that run at the same time from overwriting each other's
  // score.
  const std::string path = testing::TempDir() + "score" + std::to_string(getpid());
  // The stream is a temporary that closes at the end of this statement, so the text is complete on
  // disk before it is read.
  std::ofstream(path) << text;
  return ReadScore("content/sound/instruments.txt", path);
}

TEST(MakeSound, ReadsPartsChordsAndHeldNotes) {
  // At tempo 120 a bar of four beats lasts 2 seconds, so two parts of two bars make 8. The bass
  // pattern has 16 steps of 0.125 seconds and repeats in the second bar. There "Am/F" changes the
  // chord halfway, so the high root at 3 seconds is 41 instead of 45.
  const Score score = Read(R"(
music song tempo=120 swing=0.5
  chord Am notes="a1 c4 e4"
  chord F  notes="f1 c4 f4"
  part verse
    chords "Am Am/F"
    bass   "0--- .... 0'!... ...."
    piano  "*." steps=2
  part chorus
    like   verse
    bass   "c2" steps=1
  play "verse chorus"
)");
  const Piece& song = score.pieces.at(0);
  EXPECT_DOUBLE_EQ(song.length, 8);
  std::vector<std::string> notes;
  // Start and length are in hundredths of a second. The length is rounded: 0.125 seconds become
  // 12.5 + 0.5 = 13.
  for (const Note& note : song.notes)
    notes.push_back(std::to_string(int(note.start * 100)) + " " + std::to_string(int(note.pitch)) + " " +
                    std::to_string(int(note.length * 100 + 0.5)));
  EXPECT_THAT(notes, testing::ElementsAre("0 33 50", "100 45 13", "200 33 50", "300 41 13",  // the bass changes with the chord
                                          "0 60 100", "0 64 100", "200 60 100", "200 64 100", "400 36 200",
                                          "600 36 200",  // the chorus has its own bass
                                          "400 60 100", "400 64 100", "600 60 100", "600 64 100"));
}

TEST(MakeSound, ReportsFileAndLineOfErrors) {
  const std::string part = "music song\n  chord Am notes=\"a1 c4\"\n  part verse\n    chords \"Am\"\n";
  for (auto& [score, message] : std::map<std::string, std::string>{
           {"song x\n", ":1: expected"},
           {"music song temp=120\n", ":1: \"music\" has no field \"temp\""},
           {"music song\n", ":1: it has no notes"},
           {"music song\n  chord Am notes=\"h1\"\n", ":2: \"h1\" isn't a note"},
           {"music song\n  play \"verse\"\n", ":2: there is no \"verse\""},
           {part + "    bass \"0...\"\n    hat \"xxx\"\n  play verse\n", ":6: 3 steps don't fill the part's 16"},
           {part + "    bass \"0.|..\"\n  play verse\n", ":5: \"|\" inside bar 1"},
           {part + "    bass \"0.q.\"\n  play verse\n", ":5: step 3 can't begin with \"q\""},
           {part + "    bass \"7...\"\n  play verse\n", ":5: a chord has no note \"7\""},
           {part + "    trumpet \"0...\"\n  play verse\n", ":5: there is no \"trumpet\""}}) {
    try {
      Read(score);
      ADD_FAILURE() << score;
    } catch (const Engine::ContentError& failure) {
      EXPECT_THAT(failure.what(), testing::HasSubstr(message)) << score;
    }
  }
}

TEST(MakeSound, MusicLoopsWithoutAClickAndEffectsEndSilent) {
  const Score score = Read(R"(
music song tempo=240 loudness=-20
  chord Am notes="a1 c4 e4"
  part verse
    chords "Am"
    bass "...0"
    piano ".............*--"
  play "verse"
effect tap tempo=300
  glass "f6"
)");
  const Wave song = Perform(score.pieces[0]), tap = Perform(score.pieces[1]);
  // At tempo 240 a bar lasts one second, which is 48000 samples. Reverb after the end must not
  // make the piece longer, or the loop would lose its beat.
  EXPECT_EQ(song.size(), 48000);
  EXPECT_NEAR(MeasureLoudness(song), -20, 0.5);
  EXPECT_GT(song[100].Peak(), 0.001f);  // reverb of the end, which continues at the start of the loop
  // The last sample is followed by the first when the music repeats, and a jump between them would
  // be heard as a click.
  EXPECT_LT(std::abs(song.front().left - song.back().left), 0.02f);
  EXPECT_LT(tap.size(), 96000);
  EXPECT_LT(tap.back().Peak(), 0.0001f);
}

// Attenuates what is below 450 Hz, like the speaker of a phone.
Wave OnAPhone(Wave wave) {
  // Two filters in series cut the low frequencies more steeply than one.
  StereoFilter first(450), second(450);
  for (Stereo& sample : wave) sample = second.High(first.High(sample));
  return wave;
}

// A sum and not a mean, so values can be compared between waves of equal length.
float Power(const Wave& wave) {
  float sum = 0;
  for (const Stereo sample : wave) sum += sample.Power();
  return sum;
}

TEST(MakeSound, EffectsAreAudibleOnAPhoneAndHeavierHitsLouder) {
  std::map<std::string, std::future<float>> effects;  // highest level on a phone, by effect
  for (auto& file : std::filesystem::directory_iterator("content/sound/SE")) {
    const auto score = std::make_shared<Score>(ReadScore("content/sound/instruments.txt", file.path()));
    for (const Piece& piece : score->pieces)
      effects[piece.name] = std::async(std::launch::async, [score, &piece] {
        const Wave wave = Perform(piece), rest = OnAPhone(wave);
        // A loss of 8 dB leaves about 0.16 of the power.
        EXPECT_GT(Power(rest), Power(wave) * 0.16f) << piece.name << " loses more than 8 dB";
        float loudest = 0;
        // Windows of 9600 samples, a fifth of a second, are moved on by 480 at a time. The loudest
        // one counts, so a long quiet ending doesn't make an effect seem louder. Windows near the
        // end are cut off there.
        for (auto at = rest.begin(); at < rest.end(); at += 480) loudest = std::max(loudest, Power({at, std::min(at + 9600, rest.end())}));
        return loudest;
      });
  }
  float before = 0;
  // From the lightest blow to the heaviest, each needs more than 1.5 times the power of the one
  // before. A missing effect makes at() throw.
  for (const char* blow : {"se_battle_swing", "se_battle_attack_weak", "se_battle_attack_strong", "se_tribefinish"}) {
    const float now = effects.at(blow).get();
    EXPECT_GT(now, before * 1.5f) << blow;
    before = now;
  }
}

TEST(MakeSound, EveryCueOfTheTablesHasAScore) {
  for (const auto& [table, folder] : {std::pair("bgm_cues", "BGM"), {"local_bgm_cues", "BGM"}, {"se_cues", "SE"},
                                      {"local_se_cues", "SE"}}) {
    std::ifstream rows(std::string("content/tables/") + table + ".json");
    // The raw string needs its own delimiter, since the pattern itself contains a bracket followed
    // by a quote.
    const std::regex cue(R"_("cue_name": "(\w+)", "file_name": "(\w+)")_");
    for (std::string row; std::getline(rows, row);) {
      std::smatch names;
      if (!std::regex_search(row, names, cue)) continue;
      std::ifstream score(std::string("content/sound/") + folder + "/" + names[2].str() + ".txt");
      const std::string text(std::istreambuf_iterator<char>(score), {});
      // The file named by the row must contain a piece with the name of the cue. A missing file
      // gives an empty text and fails here. The pattern begins with a line break, so the piece
      // can't be on the very first line.
      EXPECT_THAT(text, testing::ContainsRegex("\n(music|effect) " + names[1].str() + " ")) << names[2];
    }
  }
}

}  // namespace
