/*
 * Renders the effects and the music described in two JSON files into audio files. An effect
 * becomes one mono signal: its notes are mixed, given an echo, freed of low frequencies, scaled to
 * the wanted loudness and trimmed. A piece becomes a stereo signal while it is constructed: each
 * part is rendered alone, scaled and mixed in, and one room echo is added at the end. Both measure
 * the finished signal before scaling it, so the order of these steps matters. `writeSounds` drives
 * it all and adds the place of the entry to errors.
 */
#include "Kelvo/devtools/sounds/WorldSounds.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <nlohmann/json.hpp>
#include <random>
#include <sstream>

#include "engine/platform/Files.h"
#include "engine/play/SoundFile.h"
#include "Kelvo/devtools/sounds/Synth.h"
#include "Kelvo/devtools/world/References.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/util/Json.h"

namespace Kelvo {

using namespace synth;

namespace {

std::vector<std::string> wordsOf(const Json& json) {
  std::istringstream text(json.get<std::string>());
  return {std::istream_iterator<std::string>(text), {}};
}

// Keys are numbered from 0 for C0, with 12 in each octave.
float pitchOf(int key) { return 440 * std::exp2(float(key - 57) / 12); }

// Reads a name such as "Bb" at the start of the text, and removes it. Returns a key of the lowest octave.
int takeKey(std::string_view& text) {
  // An octave starts at C, so A and B are its last tones, 9 and 11. "Cb" gives -1, which is still
  // right once the octave is added: "Cb4" is -1 + 48 = 47, the same key as "B3".
  constexpr std::array keys{9, 11, 0, 2, 4, 5, 7};  // A to G
  if (text.empty() || text[0] < 'A' || text[0] > 'G') throw Error("unknown tone " + std::string(text));
  int key = keys[size_t(text[0] - 'A')];
  text.remove_prefix(1);
  if (!text.starts_with('b')) return key;
  text.remove_prefix(1);
  return key - 1;
}

// Reads a tone such as "Bb4", or a number in Hz.
float pitchOf(std::string_view tone) {
  if (float pitch = 0; tryParse(tone, pitch)) return pitch;
  int key = takeKey(tone);
  // `takeKey` has left only the octave. "Bb4" is 10 + 12 * 4 = 58, one key above A4, or about 466
  // Hz.
  return pitchOf(key + 12 * parse<int>(tone));
}

constexpr float peak = 0.05f;  // seconds that determine how loud a sound seems
// Converts decibels to a factor: 0 gives 1, and -20 gives 0.1. Callers divide it by the measured
// loudness, so it is a target and not a plain gain.
float volumeOf(const Json& json) { return std::pow(10.f, json.at("loudness").get<float>() / 20); }

// Effects

void addNotes(Samples& sum, const Json& json) {
  Note note{.instrument = parseEnum<Instrument>(json.at("play").get<std::string>()),
            .length = json.at("length"),
            .volume = json.value("volume", 1.f),
            .slide = json.value("slide", 1.f)};
  auto tones = wordsOf(json.at("tones"));
  float start = json.value("start", 0.f);
  // The generator has its default seed, so "within" yields the same moments in each run.
  std::minstd_rand random;
  for (int i = 0, times = json.value("times", int(tones.size())); i < times; ++i) {
    // Tones start over if "times" exceeds their number: "D7 A6" played 3 times is D7 A6 D7.
    note.pitch = pitchOf(tones[size_t(i) % tones.size()]);
    float later = json.contains("within") ? json["within"].get<float>() * float(random()) / float(random.max())
                                          : json.value("step", 0.f) * float(i);
    add(sum, play(note), start + later, 1);
  }
}

// Removes frequencies that no phone can play, and a constant offset, which clicks.
void removeLow(Samples& sound) {
  float low = 0;
  for (auto& sample : sound) {
    // `low` slowly follows the signal, so subtracting it leaves the faster changes. The limit is
    // about 0.008 * 32000 / 2π = 41 Hz, so the factor has to change along with `rate`.
    low += 0.008f * (sample - low);  // up to about 40 Hz
    sample -= low;
  }
}

Samples effectOf(const Json& json) {
  Samples sound;
  for (auto& notes : json.at("notes")) addNotes(sound, notes);
  if (float echo = json.value("echo", 0.f); echo > 0) {
    // The echo is only as long as the sound passed in, so silence is appended first to give it
    // room to fade.
    sound.resize(sound.size() + size_t(echo * rate));
    add(sound, reverb(sound, echo).left, 0, 0.25f);
  }
  // This comes before the loudness is measured, so that frequencies that are removed anyway don't
  // count.
  removeLow(sound);
  float volume = volumeOf(json) / loudness(sound, peak);
  // The result stays within -1 and 1. Quiet samples hardly change, as 0.1 becomes 0.0997, while 2
  // becomes 0.96.
  for (auto& sample : sound) sample = std::tanh(volume * sample);  // compresses peaks
  // Cuts off the quiet end, then fades the last 320 samples linearly. The last sample becomes
  // exactly 0, which avoids a click.
  constexpr float inaudible = 0.0015f, fade = 0.01f * rate;
  while (!sound.empty() && std::abs(sound.back()) < inaudible) sound.pop_back();
  for (size_t i = 0; i < sound.size(); ++i) sound[i] *= std::min(float(sound.size() - 1 - i) / fade, 1.f);
  // "length" can only extend the sound. The silence is added last, or the trimming above would
  // remove it again.
  sound.resize(std::max(sound.size(), size_t(json.value("length", 0.f) * rate)));
  return sound;
}

// Music

constexpr int stepsPerBar = 8;

// Renders a whole piece in its constructor; afterwards only `sound` is of use. The chords are read
// first, because their number determines the length and the patterns look them up by bar.
class Piece {
 public:
  explicit Piece(const Json& json)
      : step_(json.at("bar").get<float>() / stepsPerBar), loops_(json.value("loop", false)) {
    for (auto& chord : wordsOf(json.at("chords"))) chords_.push_back(tonesOf(chord));
    // A loop lasts exactly as long as its bars, so that its rounds join: 4 bars of 2.7 seconds are
    // 10.8 seconds. Other pieces get extra time for the echo to fade.
    float echo = json.at("echo"), length = step_ * float(stepsPerBar * chords_.size()) + (loops_ ? 0 : echo);
    Samples silence(size_t(length * rate));
    sound_ = {silence, silence};
    for (auto& part : json.at("parts")) {
      // Each part starts from silence, so that its loudness is measured without the parts before
      // it.
      part_ = {silence, silence};
      part.contains("melody") ? addMelody(part) : addPatterns(part);
      // Combines both sides as the root of their squares. This fits the way `addTone` divides a
      // tone between them, so "side" hardly affects the loudness of a part.
      float volume = volumeOf(part) / std::hypot(loudness(part_.left, peak), loudness(part_.right, peak));
      add(sound_.left, part_.left, 0, volume);
      add(sound_.right, part_.right, 0, volume);
    }
    // The room hears both sides together. Its echo is computed from this copy before anything is
    // added back to either side.
    Samples both = sound_.left;
    add(both, sound_.right, 0, 1);
    auto room = reverb(both, echo, loops_);
    add(sound_.left, room.left, 0, 0.2f);
    add(sound_.right, room.right, 0, 0.2f);
  }
  const Stereo& sound() const { return sound_; }

 private:
  using Chord = std::array<int, 3>;  // keys from the root on
  static Chord tonesOf(std::string_view name) {
    int root = takeKey(name);
    // What `takeKey` leaves of the name decides the third: "Dm" gives 2, 5, 9, and "D" gives 2, 6,
    // 9. Keys may exceed 11, as in "Bb" with 10, 14, 17.
    return {root, root + (name == "m" ? 3 : 4), root + 7};
  }

  void addTone(const Json& part, float pitch, int step, float steps, float accent = 1) {
    Note note{
        .instrument = parseEnum<Instrument>(part.at("play").get<std::string>()), .pitch = pitch, .volume = accent};
    switch (note.instrument) {
      case Instrument::Wood:
        note.length = 0.2f;
        break;
      case Instrument::Wind:
        note.length = 0.07f;
        break;
      case Instrument::Drum:
        note.length = 0.7f;
        note.slide = 0.7f;
        break;
      default:  // strings and bells sound on, and held tones overlap a little
        // With steps of 0.25 seconds, a held tone of 2 steps lasts 0.62 seconds. A harp would get
        // 0.75, and is raised to 1.2 to fade naturally.
        note.length = isHeld(note.instrument) ? steps * step_ + 0.12f : std::max(steps * step_ * 1.5f, 1.2f);
    }
    auto sound = play(note);
    float side = part.value("side", 0.f), start = float(step) * step_;
    // The squares of the two factors add up to 1, so a tone keeps its power wherever it is placed.
    // A side of -0.5 gives 0.87 on the left and 0.5 on the right.
    add(part_.left, sound, start, std::sqrt((1 - side) / 2), true);
    add(part_.right, sound, start, std::sqrt((1 + side) / 2), true);
  }
  void addPatterns(const Json& part) {
    auto patterns = wordsOf(part.at("patterns"));
    for (int bar = part.value("from", 0); bar < int(chords_.size()); ++bar) {
      // The bar is counted from the start of the piece, so a part that starts at bar 1 begins with
      // its second pattern.
      auto& pattern = patterns[size_t(bar) % patterns.size()];
      for (size_t i = 0; i < pattern.size(); ++i) {
        if (!std::isdigit(pattern[i])) continue;
        // The remainder selects the tone of the chord and the quotient raises the octave: 4 is the
        // second tone, one octave higher.
        int tone = pattern[i] - '0', key = chords_[size_t(bar)][size_t(tone % 3)];
        // Finds the end of the dots after the digit. In "0.2-", the 0 lasts 2 steps and the 2
        // lasts 1. Dots up to the end of the pattern stop there, so a tone isn't prolonged into
        // the next bar.
        auto end = std::min(pattern.find_first_not_of('.', i + 1), pattern.size());
        float accent = i == 0 ? 1 : i % 4 == 0 ? 0.85f : 0.7f;
        addTone(part, pitchOf(key + 12 * (part.at("octave").get<int>() + tone / 3)), bar * stepsPerBar + int(i),
                float(end - i), accent);
      }
    }
  }
  void addMelody(const Json& part) {
    int at = part.value("from", 0) * stepsPerBar;
    for (auto& word : wordsOf(part.at("melody"))) {
      auto colon = word.find(':');
      if (colon == word.npos) throw Error("no length in " + word);
      int steps = parse<int>(word.substr(colon + 1));
      // A rest plays nothing but still advances `at` below. The melody "A4:3 -:2 G4:1" has its
      // tones at steps 0 and 5.
      if (word[0] != '-') addTone(part, pitchOf(word.substr(0, colon)), at, float(steps));
      at += steps;
    }
  }

  const float step_;  // in seconds
  const bool loops_;
  std::vector<Chord> chords_;  // by bar
  // `part_` holds the part being rendered, where `addTone` mixes its tones; `sound_` collects the
  // scaled parts.
  Stereo sound_, part_;
};

}  // namespace

void writeSounds(const std::filesystem::path& data, const std::string& only) {
  auto read = [&](const char* file) { return parseJson(engine::files::readText((data / "sounds" / file).string())); };
  auto effects = read("effects.json"), music = read("music.json");
  // An unknown name fails here, before any folder is created, instead of silently writing nothing.
  if (!only.empty() && !effects.contains(only) && !music.contains(only)) throw Error("there is no sound " + only);
  auto isWanted = [&](const std::string& name) { return only.empty() || name == only; };
  for (auto* folder : {"sfx", "bgm"}) std::filesystem::create_directories(data / folder);
  auto readEntry = [&](const char* file, const std::string& name, const auto& read) {
    try {
      return read();
    } catch (const std::exception& fault) {
      throw Error(format("{0}: {1}: {2}", placeOf(data / "sounds" / file, name), name, fault.what()));
    }
  };
  for (auto& [name, json] : effects.items()) {
    if (!isWanted(name)) continue;
    auto sound = readEntry("effects.json", name, [&] { return effectOf(json); });
    // The name contains the folder, and its prefix selects the format: effects in "sfx/" become
    // WAV files, the others Ogg files.
    engine::saveSound(data / (name + (name.starts_with("sfx/") ? ".wav" : ".ogg")), sound, rate, 1);
  }
  for (auto& [name, json] : music.items()) {
    if (!isWanted(name)) continue;
    auto piece = readEntry("music.json", name, [&] { return Piece(json); });
    auto& [left, right] = piece.sound();
    Samples both;
    // Stereo files take their samples in pairs of left and right, so both sides must be equally
    // long, as `Piece` ensures.
    for (size_t i = 0; i < left.size(); ++i) both.insert(both.end(), {left[i], right[i]});
    engine::saveSound(data / "bgm" / (name + ".ogg"), both, rate, 2);
  }
}

}  // namespace Kelvo
