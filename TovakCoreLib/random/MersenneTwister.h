#pragma once
#include <array>
#include <cstdint>
#include <span>

namespace TovakCoreLib {

// The game's random generator, MT19937. Client and server have to draw the same numbers from the same seed, so each
// operation takes a fixed number of 32-bit draws: one, or two for 53 bits.
class MersenneTwister {
 public:
  static constexpr int N = 624;
  static constexpr int M = 397;
  static constexpr uint32_t MATRIX_A = 0x9908B0DF;
  static constexpr uint32_t UPPER_MASK = 0x80000000;
  static constexpr uint32_t LOWER_MASK = 0x7FFFFFFF;
  static constexpr int32_t MaxRandomInt = 0x7FFFFFFF;

  // Seeded with the clock's milliseconds, so there are only 1000 different sequences.
  MersenneTwister() { Initialize(); }
  explicit MersenneTwister(int32_t seed) { Initialize(seed); }
  explicit MersenneTwister(std::span<const int32_t> init) { Initialize(init); }
  void Initialize();
  void Initialize(int32_t seed) { init_genrand(uint32_t(seed)); }
  void Initialize(std::span<const int32_t> init);
  void init_genrand(uint32_t s);
  void init_by_array(std::span<const uint32_t> init_key);
  int32_t Seed() const { return int32_t(seed); }

  // Returns a generator with a secret seed, so that players can't foresee the server's draws.
  static MersenneTwister unpredictable();
  // Returns the generator of the calling thread, which is unpredictable until somebody seeds it.
  static MersenneTwister& instance();
  static int32_t Range(int32_t min, int32_t max) { return instance().Next(min, max); }

  uint32_t genrand_int32();
  int32_t genrand_int31() { return int32_t(genrand_int32() >> 1); }
  int32_t Next() { return genrand_int31(); }
  int32_t Next(int32_t maxValue) { return Next(0, maxValue); }
  // Returns a number from the smaller bound up to, but not including, the larger one. The bounds can have either order.
  int32_t Next(int32_t minValue, int32_t maxValue);
  int64_t Next(int64_t minValue, int64_t maxValue);
  float Next(float minValue, float maxValue);  // can return the larger bound

  float NextFloat() { return float(NextDouble()); }  // returns exactly 1 about once in 30 million draws
  float NextFloat(bool includeOne) { return float(NextDouble(includeOne)); }
  float NextFloatPositive() { return float(NextDoublePositive()); }
  double NextDouble() { return genrand_int32() * 0x1p-32; }
  double NextDouble(bool includeOne) { return genrand_int32() * (includeOne ? 1.0 / 4294967295.0 : 0x1p-32); }
  double NextDoublePositive() { return (genrand_int32() + 0.5) * 0x1p-32; }
  double Next53BitRes();

  double genrand_real1() { return NextDouble(true); }
  double genrand_real2() { return NextDouble(); }
  double genrand_real3() { return NextDoublePositive(); }
  double genrand_res53() { return Next53BitRes(); }

  // Draw at the position given by v. The result depends only on the seed and v, as long as nothing else is drawn.
  int32_t getInt(int64_t v);
  float getFloat(int64_t v);

 private:
  void twist();
  void moveTo(int64_t v);

  uint32_t seed = 0;
  std::array<uint32_t, N> mt;
  int32_t mti = N;  // index of the next word to return
};

}  // namespace TovakCoreLib
