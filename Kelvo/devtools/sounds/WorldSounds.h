#pragma once
#include <filesystem>
#include <string>

namespace Kelvo {

// Synthesizes the sounds and the music that are described in the folder `sounds` of data/, and writes them to `sfx` and
// `bgm`.
//
// effects.json has an entry for each file:
//   "sfx/selling": {"loudness": -24, "echo": 0.2, "notes": [
//     {"play": "Bell", "tones": "D7 A6", "start": 0.1, "step": 0.06, "length": 0.3, "volume": 0.5, "slide": 2}]}
// The loudness is in decibels: sounds with the same number seem equally loud. Times are in seconds. The tones, given by
// name or in Hz, start one `step` after another, and slide to a multiple of their pitch. "times" and "within" repeat
// them at random moments instead. "length" adds silence to a sound that is played in a loop.
//
// music.json has an entry for each piece. It consists of bars with eight steps, and has a chord for each bar:
//   "camp": {"bar": 2.7, "echo": 1.4, "loop": true, "chords": "F Dm Bb C", "parts": [
//     {"play": "Harp", "loudness": -27, "side": -0.5, "octave": 3, "patterns": "0.2-3-2- 02343432"},
//     {"play": "Flute", "loudness": -24, "from": 2, "melody": "A4:3 G4:1 F4:2 -:2"}]}
// Patterns alternate from bar to bar. Their digits are tones of the chord, where 3 is its first one an octave higher. A
// dot prolongs a tone, and a dash is silence. Melodies have the length of each tone in steps. Parts start at the bar
// `from`, and `side` is -1 for left and 1 for right.
//
// With a name, such as "sfx/selling" or "camp", writes only that file.
void writeSounds(const std::filesystem::path& data, const std::string& name = "");

}  // namespace Kelvo
