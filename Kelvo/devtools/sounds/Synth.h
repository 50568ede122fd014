#pragma once
#include <vector>

#include "Kelvo/Base.h"

// Synthesizes musical instruments and noises.
namespace Kelvo::synth {

inline constexpr int rate = 32000;  // samples per second

using Samples = std::vector<float>;
struct Stereo {
  Samples left, right;
};

// Bells, wood, harps and drums fade by themselves; the others sound for the whole length. Wind is noise around the
// pitch, for blows and rustling.
ENUM(Instrument, Bell, Wood, Harp, Drum, Flute, Horn, Strings, Wind);
inline bool isHeld(Instrument instrument) { return instrument >= Instrument::Flute; }

struct Note {
  Instrument instrument{};
  float start = 0, length = 0.5f;  // in seconds
  float pitch = 440;               // in Hz
  float volume = 1;
  float slide = 1;  // factor by which the pitch has changed at the end
};

Samples play(const Note& note);
// Mixes the sound into a longer one. With `wraps`, what exceeds the end continues at the start, as in a loop.
void add(Samples& sum, const Samples& sound, float start, float volume, bool wraps = false);
// Returns the echo of a room, which is as long as the sound. With `wraps`, it includes the echo of the previous round.
Stereo reverb(const Samples& sound, float seconds, bool wraps = false);
// Returns the volume of the loudest part of this length. Low pitches count less, as they do for the ear.
float loudness(const Samples& sound, float seconds);

}  // namespace Kelvo::synth
