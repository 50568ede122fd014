/*
 * Writes small descriptions to a temporary folder, renders them with `writeSounds`, and decodes
 * the resulting files to check what can be heard. The fixture offers `write` for the first half
 * and `hear` for the second, and its destructor removes the folder.
 */
#include "Kelvo/devtools/sounds/WorldSounds.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cmath>
#include <fstream>

#include "engine/play/SoundFile.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"

namespace Kelvo {
namespace {

struct WorldSoundsTest : testing::Test {
  ~WorldSoundsTest() override { std::filesystem::remove_all(folder); }
  void write(const char* effects, const char* music) {
    std::filesystem::create_directories(folder / "sounds");
    std::ofstream(folder / "sounds/effects.json") << effects;
    std::ofstream(folder / "sounds/music.json") << music;
    writeSounds(folder);
  }
  struct Heard {
    double length = 0;  // in seconds
    float loudest = 0, last = 0;
    int waves = 0;
  };
  Heard hear(const char* file) {
    auto content = FileSystemDataProvider::loadFile((folder / file).string());
    Bytes bytes(content.begin(), content.end());
    engine::SoundFile sound(bytes);
    Heard heard{.length = sound.length()};
    // `last` is updated after the body, so inside it is still the previous sample. A wave is
    // counted at each rise from below zero, which gives the pitch when divided by the length. Only
    // the left side is examined.
    for (engine::SoundFile::Frame frame; sound.read(frame); heard.last = frame.left) {
      heard.loudest = std::max(heard.loudest, std::abs(frame.left));
      heard.waves += heard.last < 0 && frame.left >= 0;
    }
    return heard;
  }
  // The process number keeps test runs at the same time from sharing a folder.
  std::filesystem::path folder = std::filesystem::temp_directory_path() / ("sounds" + std::to_string(getpid()));
};

TEST_F(WorldSoundsTest, PlayTheDescribedTones) {
  write(R"({"sfx/tone": {"loudness": -20, "notes": [{"play": "Flute", "tones": "A4 440", "step": 0.5, "length": 0.5}]},
            "sfx/loud": {"loudness": 0, "notes": [{"play": "Drum", "tones": "C4", "length": 0.2}]}})",
        R"({"loop": {"bar": 0.5, "echo": 1, "loop": true, "chords": "Dm Bb", "parts": [
            {"play": "Harp", "loudness": -20, "octave": 3, "patterns": "0.2-3---"},
            {"play": "Bell", "loudness": -20, "from": 1, "melody": "-:4 Eb5:4"}]}})");
  auto tone = hear("sfx/tone.wav");
  // "A4" and "440" are the same pitch, and two tones of half a second make one second, hence 440
  // waves.
  EXPECT_NEAR(tone.waves, 440, 10);
  EXPECT_NEAR(tone.length, 1, 0.1);
  EXPECT_EQ(tone.last, 0) << "clicks at the end";
  EXPECT_LE(hear("sfx/loud.wav").loudest, 1);
  // Two bars of half a second; the echo of one second must not lengthen a loop.
  EXPECT_DOUBLE_EQ(hear("bgm/loop.ogg").length, 1) << "has a gap between its rounds";
  // Tones go from A to G, so "H4" is rejected.
  EXPECT_THROW(write(R"({"sfx/tone": {"loudness": 0, "notes": [{"play": "Bell", "tones": "H4", "length": 1}]}})", "{}"),
               Error);
}

}  // namespace
}  // namespace Kelvo
