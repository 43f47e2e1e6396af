/*
 * Turns two text files into a Score: instruments with their layers, and pieces with a flat list of
 * timed notes. ReadScore() reads the instruments first, since the notes of each piece point to
 * them. A PieceReader then goes through the lines of one piece from top to bottom, collects chords
 * and parts, and appends notes whenever a part is played. Mistakes in the text are reported
 * through Fail() of the line concerned, and the code after such a call relies on it not returning.
 */
#include <array>
#include <map>

#include "engine/base/config_node.h"
#include "piece.h"

using Engine::ConfigNode;

namespace {

// Links the name of a field in the text to the member that stores it, so that SetFields() can
// serve layers, instruments and pieces alike.
template <class T>
using Fields = std::map<std::string_view, float T::*>;

const Fields<Layer> layerFields{{"gain", &Layer::gain},     {"transpose", &Layer::transpose}, {"voices", &Layer::voices},
                                {"detune", &Layer::detune}, {"width", &Layer::width},         {"attack", &Layer::attack},
                                {"decay", &Layer::decay},   {"sustain", &Layer::sustain},     {"release", &Layer::release},
                                {"bend", &Layer::bend},     {"bendTime", &Layer::bendTime},   {"low", &Layer::low},
                                {"band", &Layer::band},     {"high", &Layer::high},           {"resonance", &Layer::resonance},
                                {"sweep", &Layer::sweep},   {"sweepTime", &Layer::sweepTime}, {"ratio", &Layer::ratio},
                                {"depth", &Layer::depth},   {"depthTime", &Layer::depthTime}, {"vibrato", &Layer::vibrato},
                                {"drive", &Layer::drive}};
const Fields<Instrument> instrumentFields{
    {"gain", &Instrument::gain}, {"pan", &Instrument::pan},   {"reverb", &Instrument::reverb}, {"delay", &Instrument::delay},
    {"duck", &Instrument::duck}, {"kick", &Instrument::kick}, {"pitch", &Instrument::pitch}};
const Fields<Piece> pieceFields{
    {"tempo", &Piece::tempo}, {"swing", &Piece::swing}, {"loudness", &Piece::loudness}, {"room", &Piece::room}};
const std::map<std::string, Layer::Wave> waves{{"sine", Layer::Sine},     {"triangle", Layer::Triangle}, {"saw", Layer::Saw},
                                               {"square", Layer::Square}, {"noise", Layer::Noise},       {"bell", Layer::Bell}};

// Fields that the line doesn't mention keep the defaults of their struct.
template <class T>
void SetFields(T& target, const ConfigNode& line, const Fields<T>& fields) {
  for (auto& [name, text] : line.fields) {
    const auto field = fields.find(name);
    if (field == fields.end()) line.Fail("\"" + line.type + "\" has no field \"" + name + "\"");
    target.*field->second = line.Number(name);
  }
}

// Returns a reference into the map, so the entry has to stay there while the result is in use.
const auto& Find(const auto& all, const std::string& name, const ConfigNode& line) {
  const auto found = all.find(name);
  if (found == all.end()) line.Fail("there is no \"" + name + "\"");
  return found->second;
}

// Removes a note like "c4", "f#3" or "bb2" from the start of the text and returns its MIDI number; 0 if there is none.
float TakePitch(std::string_view& text) {
  // Semitones above c, indexed from 'a': the octave begins at c, so a and b are the highest two.
  static constexpr int semitones[] = {9, 11, 0, 2, 4, 5, 7};
  if (text.size() < 2 || text[0] < 'a' || text[0] > 'g') return 0;
  // A "b" in second place is a flat, even after the note b: "bb2" is b flat.
  const int shift = text[1] == '#' ? 1 : text[1] == 'b' ? -1 : 0;
  const std::size_t end = shift ? 2 : 1;
  // The text is still untouched here, so the caller can try to read it as something else.
  if (end >= text.size() || text[end] < '0' || text[end] > '8') return 0;
  // "c4" gives 0 + 0 + 12 * 5 = 60 and "bb2" gives 11 - 1 + 12 * 3 = 46. The lowest result is 11,
  // for "cb0", so 0 is free to mean that there is no note.
  const int pitch = semitones[text[0] - 'a'] + shift + 12 * (text[end] - '0' + 1);
  text.remove_prefix(end + 1);
  return static_cast<float>(pitch);
}

using Chord = std::vector<float>;  // pitches, bass first

struct Step {
  char symbol;  // see ReadSteps(); 'c': a note with its own pitch
  float pitch, octaves = 0, velocity = 0.8f;
};

// Reads the steps of a line, 16 to a bar unless the line has another value for `steps`. Spaces are ignored, "|" may separate bars.
//   c4 f#3 bb2   note
//   x            the instrument's own pitch, for drums
//   0 to 9       note of the current chord; 0: its bass
//   *            all notes of the chord except its bass
//   -            holds the previous note
//   .            rest
// After a note, ' raises it by an octave, ! makes it louder and ? softer.
void ReadSteps(const ConfigNode& line, std::size_t stepsInBar, std::vector<Step>& steps) {
  for (std::string_view text = line.name; !text.empty();) {
    // Has to come before the symbols, as it also takes the octave: the 4 of "c4" must not become a
    // chord note.
    if (const float pitch = TakePitch(text)) {
      steps.push_back({'c', pitch});
      continue;
    }
    const char symbol = text[0];
    text.remove_prefix(1);
    // The steps of an instrument's earlier lines count too. With 16 steps to a bar, "|" may follow
    // 0, 16 or 32 steps; after 20 it fails and names bar 2.
    if (symbol == '|' && steps.size() % stepsInBar)
      line.Fail("\"|\" inside bar " + std::to_string(steps.size() / stepsInBar + 1));
    if (symbol == '|' || symbol == ' ') continue;
    // These change the step before them and add none. Each ' adds another octave, while the last
    // of ! and ? wins. Without a step before them they end in the error below.
    if (std::string_view("'!?").find(symbol) != std::string_view::npos && !steps.empty()) {
      if (symbol == '\'')
        ++steps.back().octaves;
      else
        steps.back().velocity = symbol == '!' ? 1 : 0.5f;
    } else if (std::string_view("x*.-0123456789").find(symbol) != std::string_view::npos) {
      steps.push_back({symbol, 0});
    } else {
      line.Fail("step " + std::to_string(steps.size() + 1) + " can't begin with \"" + symbol + "\"");
    }
  }
}

// The pointers refer to lines of the piece file, which must outlive every copy of the part.
struct Part {
  std::vector<std::array<Chord, 2>> bars;                       // the chords of each bar's first and second half
  std::map<std::string, std::vector<const ConfigNode*>> lines;  // by instrument; its lines are played one after another
};

// Builds one piece, entirely in its constructor; the result is in `piece`. Chords and parts must
// be defined above the lines that use them.
class PieceReader {
 public:
  PieceReader(const std::map<std::string, const Instrument*>& instruments, const ConfigNode& line) : instruments(instruments) {
    piece.name = line.name;
    piece.isMusic = line.type == "music";
    if (!piece.isMusic && line.type != "effect") line.Fail("expected \"music\" or \"effect\"");
    // Tempo and swing must be known before the first Append(), which turns steps into seconds.
    SetFields(piece, line, pieceFields);

    // The chords of these bars are empty, so steps like 0 or * fail here; notes and x work.
    Part whole{.bars = std::vector<std::array<Chord, 2>>(4),
               .lines = {}};  // for sound effects, which have no parts: up to four bars, trimmed later
    for (const ConfigNode& child : line.lines) {
      if (child.type == "chord")
        chords[child.name] = ReadChord(child);
      else if (child.type == "part")
        parts[child.name] = ReadPart(child);
      else if (child.type == "play")
        for (auto& name : Engine::SplitNames(child.name)) Append(Find(parts, name, child));
      else
        whole.lines[child.type].push_back(&child);
    }
    if (!whole.lines.empty()) Append(whole);
    if (piece.notes.empty()) line.Fail("it has no notes");
  }
  Piece piece;

 private:
  static Chord ReadChord(const ConfigNode& line) {
    Chord chord;
    for (auto& name : Engine::SplitNames(line.Get("notes"))) {
      std::string_view text = name;
      chord.push_back(TakePitch(text));
      if (!text.empty()) line.Fail("\"" + name + "\" isn't a note");
    }
    return chord;
  }

  // A part may be `like` an earlier one and state only the differences. The model is applied after
  // all lines are read, so the place of `like` among them doesn't matter.
  Part ReadPart(const ConfigNode& line) const {
    Part part, model;
    for (const ConfigNode& child : line.lines) {
      if (child.type == "like")
        model = Find(parts, child.name, child);
      else if (child.type == "chords")
        part.bars = ReadBars(child);
      else
        part.lines[child.type].push_back(&child);
    }
    if (part.bars.empty()) part.bars = model.bars;
    // An instrument that the part mentions replaces all of the model's lines for it, not just
    // some.
    part.lines.merge(model.lines);  // keeps the part's own lines
    return part;
  }

  // Reads one chord for each bar; "Am7/D9" changes in the middle of the bar.
  std::vector<std::array<Chord, 2>> ReadBars(const ConfigNode& line) const {
    std::vector<std::array<Chord, 2>> bars;
    for (auto& bar : Engine::SplitNames(line.name)) {
      // For "Am7/D9" the middle is 3, which gives "Am7" and "D9". Without a slash it is the size
      // of the text, and one chord serves both halves.
      const auto middle = std::min(bar.find('/'), bar.size());
      const Chord& first = Find(chords, bar.substr(0, middle), line);
      bars.push_back({first, middle < bar.size() ? Find(chords, bar.substr(middle + 1), line) : first});
    }
    return bars;
  }

  // Every instrument of the part starts at the present end of the piece, so the length may grow
  // only after all of them are done. A bar is four beats: at tempo 120, 240 / 120 = 2 seconds.
  void Append(const Part& part) {
    const double bar = 240.0 / piece.tempo;
    for (auto& [name, lines] : part.lines) AppendLines(part, lines, *Find(instruments, name, *lines[0]), bar);
    piece.length += part.bars.size() * bar;
  }

  void AppendLines(const Part& part, const std::vector<const ConfigNode*>& lines, const Instrument& instrument, double bar) {
    // Only the first line's `steps` counts for all lines of the instrument, and errors below are
    // reported there.
    const ConfigNode& line = *lines[0];
    const int stepsInBar = std::max(1, static_cast<int>(line.Number("steps", 16)));
    std::vector<Step> steps;
    for (const ConfigNode* one : lines) ReadSteps(*one, stepsInBar, steps);
    const std::size_t total = part.bars.size() * stepsInBar;
    // An effect may stop early and is filled up with rests. Music has to fit evenly: in two bars
    // of 16, 16 steps are played twice, but 24 are an error. The check for no steps comes first,
    // as it guards the division.
    if (!piece.isMusic && steps.size() < total) steps.resize(total, {'.', 0});
    if (steps.empty() || total % steps.size())
      line.Fail(std::to_string(steps.size()) + " steps don't fill the part's " + std::to_string(total));

    const double length = bar / stepsInBar;
    std::size_t held = piece.notes.size();  // index of the first note that "-" extends
    for (std::size_t i = 0; i < total; ++i) {
      const Step& step = steps[i % steps.size()];
      // Extends all notes of the last step that wasn't "-", so a whole chord is held. After a rest
      // there is nothing to extend. At tempo 120 a step lasts 0.125 s, and "c4--" gives one note
      // of 0.375 s.
      if (step.symbol == '-') {
        for (std::size_t note = held; note < piece.notes.size(); ++note) piece.notes[note].length += length;
        continue;
      }
      held = piece.notes.size();
      // Swing delays the odd steps of a 16-step bar: 0.2 at 0.125 s per step makes them 0.025 s
      // late.
      const double start = piece.length + (i + (i % 2 && stepsInBar == 16 ? piece.swing : 0)) * length;
      // The second index is the half of the bar: of 16 steps, step 7 gives 14 / 16 = 0 and step 8
      // gives 16 / 16 = 1.
      const Chord& chord = part.bars[i / stepsInBar][i % stepsInBar * 2 / stepsInBar];
      for (float pitch : Pitches(step, chord, instrument, line))
        piece.notes.push_back({&instrument, start, length, pitch + 12 * step.octaves, step.velocity});
    }
  }

  // Returns the pitches that a step starts, none for a rest. AppendLines() handles "-" itself, so
  // it doesn't get here.
  static Chord Pitches(const Step& step, const Chord& chord, const Instrument& instrument, const ConfigNode& line) {
    switch (step.symbol) {
      case 'c':
        return {step.pitch};
      case 'x':
        return {instrument.pitch};
      case '.':
        return {};
    }
    // A digit selects one note by its index and * all from index 1, so * needs a chord of at least
    // two notes.
    const std::size_t place = step.symbol == '*' ? 1 : step.symbol - '0';
    if (place >= chord.size()) line.Fail(std::string("a chord has no note \"") + step.symbol + "\"");
    return Chord(chord.begin() + place, step.symbol == '*' ? chord.end() : chord.begin() + place + 1);
  }

  // Only a reference: the map must outlive the reader.
  const std::map<std::string, const Instrument*>& instruments;
  std::map<std::string, Chord> chords;
  std::map<std::string, Part> parts;
};

}  // namespace

Score ReadScore(const std::string& instrumentFile, const std::string& pieceFile) {
  Score score;
  std::map<std::string, const Instrument*> instruments;
  // Both trees stay alive until the end of the function, because parts keep pointers to their
  // lines.
  const ConfigNode instrumentLines = ConfigNode::Read(instrumentFile), pieceLines = ConfigNode::Read(pieceFile);
  for (const ConfigNode& line : instrumentLines.lines) {
    // Notes point to instruments, so each has its own allocation: its address stays the same while
    // the vector grows and when the score is moved.
    auto& instrument = score.instruments.emplace_back(std::make_unique<Instrument>());
    SetFields(*instrument, line, instrumentFields);
    for (const ConfigNode& child : line.lines) {
      Layer& layer = instrument->layers.emplace_back();
      layer.wave = Find(waves, child.type, child);
      SetFields(layer, child, layerFields);
    }
    // If a name occurs twice, pieces use the later instrument.
    instruments[line.type] = instrument.get();
  }
  for (const ConfigNode& line : pieceLines.lines) score.pieces.push_back(PieceReader(instruments, line).piece);
  return score;
}
