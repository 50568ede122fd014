/*
 * Makes sounds by calculation: play() turns a note into samples, add() mixes them into a longer
 * sum, reverb() derives a left and a right room sound, and loudness() measures a result. A tone is
 * a sum of sine partials chosen by instrument, while wind is filtered noise; both follow a pitch
 * worked out beforehand for each sample. Where a function takes wraps, true means that the sound
 * is a loop whose end runs on into its start.
 */
#include "Kelvo/devtools/sounds/Synth.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>

namespace Kelvo::synth {

namespace {

constexpr float fullCircle = 2 * std::numbers::pi_v<float>;

// A sine wave that is part of a tone.
struct Partial {
  float pitch;  // relative to the tone
  float volume;
  float decay = 1;  // speed at which it fades, relative to the tone
};

std::vector<Partial> partialsOf(Instrument instrument) {
  using enum Instrument;
  std::vector<Partial> partials;
  auto addHarmonics = [&](int count, float dullness, float detuning = 1) {
    for (int i = 1; i <= count; ++i) {
      auto harmonic = float(i);
      // Higher harmonics are softer and fade sooner: with a dullness of 2, the third gets volume
      // 1/9 and decay 2.
      partials.push_back({harmonic * detuning, std::pow(harmonic, -dullness), 0.5f + 0.5f * harmonic});
    }
  };
  switch (instrument) {
    case Bell:
      return {{1, 1, 1}, {2, 0.22f, 1.6f}, {2.76f, 0.2f, 2.4f}, {5.4f, 0.08f, 4}};
    case Wood:
      return {{1, 1, 1}, {3.93f, 0.25f, 3}, {9.2f, 0.08f, 6}};
    case Drum:
      return {{1, 1, 1}, {1.59f, 0.35f, 2}, {2.14f, 0.2f, 3}};
    case Harp:
      addHarmonics(14, 0.9f);
      for (auto& partial : partials)  // plucked at a fifth of its length, a string lacks each fifth harmonic
        partial.volume *= std::abs(std::sin(fullCircle / 2 * partial.pitch / 5));
      break;
    case Flute:
      addHarmonics(5, 2);
      break;
    case Horn:
      addHarmonics(12, 1.1f);
      break;
    case Strings:  // several players are never quite in tune
      for (float detuning : {0.9965f, 1.f, 1.0042f}) addHarmonics(14, 1.15f, detuning);
      break;
    case Wind:
      break;
  }
  return partials;
}

float attackOf(Instrument instrument) {
  using enum Instrument;
  switch (instrument) {
    case Flute:
      return 0.06f;
    case Horn:
      return 0.04f;
    case Strings:
      return 0.35f;
    case Harp:
      return 0.003f;
    default:
      return 0.0015f;
  }
}

// Passes frequencies near the pitch.
struct BandPass {
  float low = 0, band = 0;
  float next(float input, float pitch) {
    constexpr float damping = 0.8f;
    // The limit keeps speed at about 0.93 or less, since this kind of filter becomes unstable when
    // speed gets too large.
    float speed = 2 * std::sin(fullCircle / 2 * std::min(pitch, rate / 6.5f) / rate);
    low += speed * band;
    band += speed * (input - low - damping * band);
    return band;
  }
};

}  // namespace

Samples play(const Note& note) {
  auto count = size_t(note.length * rate);
  bool held = isHeld(note.instrument);
  Samples samples(count), pitches(count);
  for (size_t i = 0; i < count; ++i) {
    // The pitch glides by the factor slide over the note: a slide of 2 gives 1.41 times the pitch
    // halfway.
    float time = float(i) / rate, part = time / note.length;
    if (note.instrument == Instrument::Drum) part = 1 - std::exp(-12 * part);  // soon reaches its final pitch
    float vibrato = held ? 0.004f * std::min(time, 1.f) * std::sin(fullCircle * 5.2f * time) : 0;
    pitches[i] = note.pitch * std::pow(note.slide, part) * (1 + vibrato);
  }

  if (note.instrument == Instrument::Wind) {
    std::minstd_rand random(unsigned(note.pitch * 7 + note.length * 1000) + 1);
    BandPass band, narrower;
    for (size_t i = 0; i < count; ++i) {
      float noise = 2 * float(random()) / float(random.max()) - 1;
      float swell = std::sin(fullCircle / 2 * std::sqrt(float(i) / float(count)));  // loudest after a quarter
      samples[i] = note.volume * swell * swell * narrower.next(band.next(noise, pitches[i]), pitches[i]);
    }
    return samples;
  }

  float phase = 1;  // partials that all start at 0 would add up to a peak
  for (auto& partial : partialsOf(note.instrument)) {
    // Leaves out partials that would come near half the sample rate, where they'd fold back as
    // false tones. A rising slide is highest at its end and a falling one at its start, hence the
    // max().
    if (note.pitch * partial.pitch * std::max(note.slide, 1.f) > rate * 0.45f) continue;
    // The upper partials of a horn come later, which makes it blare.
    float rising = note.instrument == Instrument::Horn ? 1 / (0.02f * partial.pitch * rate) : 1;
    // With a decay of 1, the volume falls to exp(-5), under 1 percent, by the end of the note.
    // Held instruments keep their level.
    float fading = held ? 1 : std::exp(-5 * partial.decay / float(count)), loud = note.volume * partial.volume;
    phase += 2.4f;
    for (size_t i = 0; i < count; ++i) {
      phase += fullCircle * pitches[i] * partial.pitch / rate;
      if (phase > fullCircle) phase -= fullCircle;
      samples[i] += loud * std::min(float(i) * rising, 1.f) * std::sin(phase);
      loud *= fading;
    }
  }
  // The thirds keep attack and release from overlapping in short notes: strings of 0.3 s get 0.1 s
  // for each.
  float attack = std::min(attackOf(note.instrument), note.length / 3), release = std::min(0.15f, note.length / 3);
  for (size_t i = 0; i < count; ++i) {
    float fall = std::min(float(count - i) / rate / release, 1.f);
    samples[i] *= std::min(float(i) / rate / attack, 1.f) * fall * fall;
  }
  return samples;
}

void add(Samples& sum, const Samples& sound, float start, float volume, bool wraps) {
  auto first = size_t(start * rate);
  if (!wraps && sum.size() < first + sound.size()) sum.resize(first + sound.size());
  // With wraps, the sum keeps its size and mustn't be empty: 30 samples added at 80 to a sum of
  // 100 put the last 10 at its start.
  for (size_t i = 0; i < sound.size(); ++i) sum[(first + i) % sum.size()] += volume * sound[i];
}

namespace {

// Returns repeated echoes that become duller. Lengths in seconds.
Samples echoes(const Samples& sound, float distance, float seconds, bool wraps) {
  Samples delayed(size_t(distance * rate)), out(sound.size());
  // Apart from the dulling, echoes fall to a thousandth within the given seconds: a distance of
  // 0.03 and 1.5 seconds make 50 passes at about 0.87 each.
  float feedback = std::pow(0.001f, distance / seconds), dull = 0;
  size_t at = 0;
  // A loop is run through twice: the first round fills the delay with the tail, so that the
  // second, which overwrites the output, starts with echoes of the end.
  for (int round = wraps ? 0 : 1; round < 2; ++round)
    for (size_t i = 0; i < sound.size(); ++i) {
      out[i] = delayed[at];
      dull += 0.6f * (delayed[at] - dull);
      delayed[at] = sound[i] + feedback * dull;
      at = (at + 1) % delayed.size();
    }
  return out;
}

// Spreads echoes in time without colouring them.
void diffuse(Samples& sound, float distance, bool wraps) {
  Samples delayed(size_t(distance * rate));
  size_t at = 0;
  // The second round needs the unchanged input, but the first has overwritten it.
  auto source = sound;
  for (int round = wraps ? 0 : 1; round < 2; ++round)
    for (size_t i = 0; i < sound.size(); ++i) {
      float old = delayed[at];
      sound[i] = old - 0.5f * source[i];
      delayed[at] = source[i] + 0.5f * sound[i];
      at = (at + 1) % delayed.size();
    }
}

}  // namespace

Stereo reverb(const Samples& sound, float seconds, bool wraps) {
  Stereo room;
  for (auto* side : {&room.left, &room.right}) {
    float wider = side == &room.left ? 0 : 0.0007f;
    // The result is as long as the sound and holds just the echoes. Without wraps, a tail beyond
    // the end is lost, so the sound needs enough silence after it.
    side->resize(sound.size());
    for (float distance : {0.0297f, 0.0371f, 0.0411f, 0.0437f})
      add(*side, echoes(sound, distance + wider, seconds, wraps), 0, 0.25f, true);
    for (float distance : {0.005f, 0.0017f}) diffuse(*side, distance + wider, wraps);
  }
  return room;
}

float loudness(const Samples& sound, float seconds) {
  auto window = size_t(seconds * rate);
  double loudest = 0, sum = 0;
  float low = 0;
  std::vector<double> squares;
  for (float sample : sound) {
    low += 0.06f * (sample - low);  // up to about 300 Hz
    double heard = sample - 0.7f * low;
    squares.push_back(heard * heard);
    sum += squares.back();
    if (squares.size() > window) sum -= squares[squares.size() - window - 1];
    // Dividing by the whole window even before it's full makes short sounds count as quieter: half
    // a window at a steady heard level gives 0.71 of that level.
    loudest = std::max(loudest, sum / double(window));
  }
  return float(std::sqrt(loudest));
}

}  // namespace Kelvo::synth
