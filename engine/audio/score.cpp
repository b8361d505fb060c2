/*
 * Turns the text of a piece into notes with times in seconds, line by line. A line sets a value,
 * introduces a voice, names a phrase or gives a voice its next bars. Notes get their times as
 * their line is read, so tempo and beats belong above the bars, a voice above its first bar and a
 * phrase above its uses. Whatever exception a line throws comes out as a Mistake with the line's
 * number. In the end the voices have equally many bars, on which seconds relies.
 */
#include "engine/audio/score.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>
#include <map>
#include <sstream>

#include "engine/text/numbers.h"
#include "engine/text/strings.h"

namespace {

using Words = std::vector<std::string>;
using Names = std::map<std::string, int, std::less<>>;

// The player takes a voice's place as its channel, and channel 9 is the drums', so the places 0 to
// 8 never meet it.
constexpr std::size_t kMostVoices = 9;
constexpr int kSoft = 52, kUsual = 76, kLoud = 102;
constexpr float kStrum = 0.014f;  // seconds from one note of a chord to the next

const Names kInstruments = {{"piano", 0},
                            {"electric-piano", 4},
                            {"celesta", 8},
                            {"music-box", 10},
                            {"vibraphone", 11},
                            {"marimba", 12},
                            {"bells", 14},
                            {"dulcimer", 15},
                            {"accordion", 21},
                            {"harmonica", 22},
                            {"nylon-guitar", 24},
                            {"steel-guitar", 25},
                            {"electric-guitar", 27},
                            {"muted-guitar", 28},
                            {"overdriven-guitar", 29},
                            {"harmonics", 31},
                            {"upright-bass", 32},
                            {"bass-guitar", 33},
                            {"violin", 40},
                            {"viola", 41},
                            {"cello", 42},
                            {"double-bass", 43},
                            {"tremolo-strings", 44},
                            {"plucked-strings", 45},
                            {"harp", 46},
                            {"timpani", 47},
                            {"strings", 48},
                            {"slow-strings", 49},
                            {"choir", 52},
                            {"trombone", 57},
                            {"horn", 60},
                            {"clarinet", 71},
                            {"flute", 73},
                            {"whistle", 78},
                            {"warm-pad", 89},
                            {"banjo", 105},
                            {"big-drum", 116},
                            {"drums", Score::kDrums}};
const Names kDrumKeys = {{"kick", 36},  {"stick", 37},  {"snare", 38}, {"floor", 41}, {"hat", 42},
                         {"tom", 45},   {"open", 46},   {"crash", 49}, {"ride", 51},  {"tambourine", 54},
                         {"conga", 64}, {"shaker", 70}, {"block", 77}};
const Names kLetters = {{"C", 0}, {"D", 2}, {"E", 4}, {"F", 5}, {"G", 7}, {"A", 9}, {"B", 11}};

int numberOf(const Names& names, std::string_view name, const char* kind) {
  const auto found = names.find(name);
  if (found == names.end()) throw Score::Mistake(fmt::format("\"{}\" is no {}", name, kind));
  return found->second;
}

Words wordsOf(const std::string& text) {
  std::istringstream stream(text);
  return {std::istream_iterator<std::string>(stream), {}};
}

// "C4", "F#2", "Bb3"
int keyOf(std::string_view note) {
  // C4 is 12 * (4 + 1) + 0 = 60, and Bb3 is 12 * (3 + 1) + 11 − 1 = 58. An empty note has no
  // letter to look up and ends here as a Mistake.
  const int letter = numberOf(kLetters, note.substr(0, 1), "note");
  const int sign = note.size() < 2 ? 0 : note[1] == '#' ? 1 : note[1] == 'b' ? -1 : 0;
  return 12 * (valueOf<int>(note.substr(sign ? 2 : 1)) + 1) + letter + sign;
}

class ScoreReader {
 public:
  void readLine(const std::string& line) {
    const Words words = wordsOf(line);
    if (words.empty() || words[0].starts_with("//")) return;
    if (words.size() < 2) throw Score::Mistake("a line has at least two words");
    if (words[0] == "tempo") {
      // barSeconds divides by the tempo, so it stays at 1 or more.
      score.tempo = std::max(valueOf<float>(words[1]), 1.0f);
    } else if (words[0] == "beats") {
      score.beats = valueOf<int>(words[1]);
    } else if (words[0] == "room") {
      score.room = valueOf<float>(words[1]);
    } else if (words[1] == "plays") {
      addVoice(words);
    } else if (words[1] == "=") {
      // Phrases within the text are resolved and copied now: naming one anew further down leaves
      // its earlier uses alone.
      phrases_[words[0]] = barsOf(line.substr(line.find('=') + 1));
    } else {
      Score::Voice& voice = voiceNamed(words[0]);
      // Looks for the name instead of counting from the start, since the line may be indented.
      for (const Bar& bar : barsOf(line.substr(line.find(words[0]) + words[0].size()))) addBar(voice, bar);
    }
  }

  Score score;

 private:
  struct Bar {
    Words steps;
    int shift = 0;  // in semitones
  };

  void addVoice(const Words& words) {
    if (score.voices.size() == kMostVoices) throw Score::Mistake("there are too many voices");
    Score::Voice voice{words[0], numberOf(kInstruments, words.size() > 2 ? words[2] : "", "instrument")};
    // From here on names and values take turns, as in "volume 0.5 side -1".
    for (std::size_t place = 3; place < words.size(); place += 2) {
      const std::string& name = words[place];
      float* setting = name == "volume"  ? &voice.volume
                       : name == "side"  ? &voice.side
                       : name == "rings" ? &voice.rings
                                         : nullptr;
      if (!setting || place + 1 == words.size())
        throw Score::Mistake("a voice has a volume, a side and how long it rings");
      *setting = valueOf<float>(words[place + 1]);
    }
    score.voices.push_back(std::move(voice));
  }

  // The reference holds until the next addVoice, which may move the voices.
  Score::Voice& voiceNamed(const std::string& name) {
    const auto found = std::ranges::find(score.voices, name, &Score::Voice::name);
    if (found == score.voices.end()) throw Score::Mistake(fmt::format("nobody called \"{}\" plays", name));
    return *found;
  }

  // Between the bar lines stand steps, or the name of a phrase; either may end in "x2" and "up3" or "down3".
  std::vector<Bar> barsOf(const std::string& text) const {
    std::vector<Bar> bars;
    for (const std::string& part : split(text, "|")) {
      Words steps = wordsOf(part);
      // The repeat is taken first and so stands last: "theme up3 x2" is the phrase twice, three
      // semitones higher.
      const int times = takeEnding(steps, "x", 1);
      const int shift = takeEnding(steps, "up", 0) - takeEnding(steps, "down", 0);
      // Nothing need stand before the first bar line or after the last. Skipping it also keeps
      // addBar from dividing by zero steps.
      if (steps.empty()) continue;
      const auto phrase = steps.size() == 1 ? phrases_.find(steps[0]) : phrases_.end();
      const std::vector<Bar> once = phrase == phrases_.end() ? std::vector<Bar>{{steps}} : phrase->second;
      for (int round = 0; round < times; ++round) {
        // Shifts add up: a phrase written with up3 and used with down1 comes out 2 higher.
        for (const Bar& bar : once) bars.push_back({bar.steps, bar.shift + shift});
      }
    }
    return bars;
  }

  static int takeEnding(Words& steps, std::string_view word, int without) {
    if (steps.empty() || !steps.back().starts_with(word)) return without;
    const auto number = fromText<int>(steps.back().substr(word.size()));
    // A word that only starts alike, such as a phrase called "upbeat", has no number after it and
    // stays.
    if (number) steps.pop_back();
    return number.value_or(without);
  }

  // The steps of a bar share it evenly.
  void addBar(Score::Voice& voice, const Bar& bar) {
    // At 80 beats a minute a bar of 4 beats lasts 3 seconds, so each of 4 steps gets 0.75.
    const float stepSeconds = score.barSeconds() / static_cast<float>(bar.steps.size());
    float at = score.barSeconds() * static_cast<float>(voice.bars++);
    // An index, since the notes may move as more are added. It outlives the bar, so that a "-" at
    // the start of a bar holds the chord of the bar before.
    std::size_t& sounding = sounding_[voice.name];
    for (std::string_view step : bar.steps) {
      if (step == "-") {
        for (std::size_t note = sounding; note < voice.notes.size(); ++note) voice.notes[note].seconds += stepSeconds;
      } else {
        // Set for a rest too: a "-" after a "." then finds no notes to lengthen.
        sounding = voice.notes.size();
        if (step != ".") addChord(voice, step, {at, stepSeconds, bar.shift});
      }
      at += stepSeconds;
    }
  }

  // The note comes with the time and length of its step, and with the shift in the place where its
  // key will be.
  void addChord(Score::Voice& voice, std::string_view chord, Score::Note note) {
    note.force = chord[0] == '!' ? kLoud : chord[0] == ',' ? kSoft : kUsual;
    if (note.force != kUsual) chord.remove_prefix(1);
    const bool isDrum = voice.instrument == Score::kDrums;
    const int shift = note.key;
    for (const std::string& name : split(chord, "+")) {
      note.key = isDrum ? numberOf(kDrumKeys, name, "drum") : keyOf(name) + shift;
      voice.notes.push_back(note);
      // C4+E4+G4 at 0 starts at 0, 0.014 and 0.028.
      if (!isDrum) note.at += kStrum;
    }
  }

  std::map<std::string, std::vector<Bar>> phrases_;
  std::map<std::string, std::size_t> sounding_;  // of each voice: the first note of its last chord
};

}  // namespace

Score Score::read(std::string_view text) {
  ScoreReader reader;
  int number = 0;
  for (const std::string& line : split(text, "\n")) {
    ++number;
    try {
      reader.readLine(line);
    } catch (const std::exception& mistake) {
      throw Mistake(fmt::format("line {}: {}", number, mistake.what()));
    }
  }
  const std::vector<Voice>& voices = reader.score.voices;
  for (const Voice& voice : voices) {
    if (voice.bars != voices[0].bars)
      throw Mistake(
          fmt::format("{} has {} bars, and {} has {}", voice.name, voice.bars, voices[0].name, voices[0].bars));
  }
  // A member of a local isn't moved by itself on return; without std::move all the notes would be
  // copied.
  return std::move(reader.score);
}

float Score::seconds() const {
  return voices.empty() ? 0 : barSeconds() * static_cast<float>(voices[0].bars);
}
