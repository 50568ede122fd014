/*
 * Produces the MT19937 sequence and turns its words into numbers in a range. Seeding fills the
 * state and leaves the index at its end, so the first ordinary draw calls twist() to renew all
 * words. Each draw then goes through genrand_int32(), which tempers one word and moves on.
 * getInt() and getFloat() set the index themselves and so read the current state without renewing
 * it.
 */
#include "TovakCoreLib/random/MersenneTwister.h"

#include <algorithm>
#include <bit>
#include <chrono>
#include <cmath>
#include <utility>

#include "TovakCoreLib/base/Error.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/util/Cipher.h"

namespace TovakCoreLib {

namespace {

// Next(100, 0) draws the same number as Next(0, 100): a share of 0.5488 gives 54.88 for both.
template <class Number>
double between(double share, Number a, Number b) {
  if (a > b) std::swap(a, b);
  return a + share * (b - a);
}

}  // namespace

void MersenneTwister::Initialize() {
  using namespace std::chrono;
  auto now = duration_cast<milliseconds>(system_clock::now().time_since_epoch());
  Initialize(int32_t(now.count() % 1000));
}

void MersenneTwister::Initialize(std::span<const int32_t> init) {
  init_by_array({reinterpret_cast<const uint32_t*>(init.data()), init.size()});
}

void MersenneTwister::init_genrand(uint32_t s) {
  seed = s;
  mt[0] = s;
  for (mti = 1; mti < N; ++mti) mt[mti] = 1812433253u * (mt[mti - 1] ^ mt[mti - 1] >> 30) + uint32_t(mti);
}

void MersenneTwister::init_by_array(std::span<const uint32_t> init_key) {
  if (init_key.empty()) throwOutOfRange(0, 0);
  // Also sets the seed, so Seed() returns this constant whatever the key is.
  init_genrand(19650218);
  int i = 1;
  // Reads the word before i, so i must never be 0. That is why next() copies the last word to the
  // front and goes on at 1.
  auto mix = [&](uint32_t factor) { return mt[i] ^ (mt[i - 1] ^ mt[i - 1] >> 30) * factor; };
  auto next = [&] {
    if (++i < N) return;
    mt[0] = mt[N - 1];
    i = 1;
  };
  size_t j = 0;
  // Enough rounds to use each word of the state and of the key, whichever is longer.
  for (size_t k = std::max(size_t(N), init_key.size()); k > 0; --k) {
    mt[i] = mix(1664525) + init_key[j] + uint32_t(j);
    next();
    j = (j + 1) % init_key.size();
  }
  for (int k = 1; k < N; ++k) {
    mt[i] = mix(1566083941) - uint32_t(i);
    next();
  }
  // Makes sure that the state isn't all zeros, from which twist() could only produce zeros.
  mt[0] = 0x80000000;
}

MersenneTwister MersenneTwister::unpredictable() {
  return MersenneTwister(std::bit_cast<std::array<int32_t, 8>>(secureRandom<32>()));
}

MersenneTwister& MersenneTwister::instance() {
  static thread_local auto own = unpredictable();
  return own;
}

void MersenneTwister::twist() {
  // Works in place and in this order: from k = 227 on, mt[(k + M) % N] is a word already renewed
  // in this pass.
  for (int k = 0; k < N; ++k) {
    uint32_t y = (mt[k] & UPPER_MASK) | (mt[(k + 1) % N] & LOWER_MASK);
    mt[k] = mt[(k + M) % N] ^ y >> 1 ^ (y & 1 ? MATRIX_A : 0);
  }
  mti = 0;
}

uint32_t MersenneTwister::genrand_int32() {
  if (mti >= N) twist();
  uint32_t y = mt[mti++];
  y ^= y >> 11;
  y ^= y << 7 & 0x9D2C5680;
  y ^= y << 15 & 0xEFC60000;
  return y ^ y >> 18;
}

int32_t MersenneTwister::Next(int32_t minValue, int32_t maxValue) {
  // Rounding towards zero could return 0 for the bounds -10 and 0, though the larger bound is
  // excluded.
  return toInt(std::floor(between(NextDouble(), minValue, maxValue)));
}

int64_t MersenneTwister::Next(int64_t minValue, int64_t maxValue) {
  return toLong(std::floor(between(NextDouble(), minValue, maxValue)));
}

float MersenneTwister::Next(float minValue, float maxValue) { return float(between(NextDouble(), minValue, maxValue)); }

double MersenneTwister::Next53BitRes() {
  // The order of the draws matters: the first gives the upper 27 bits, the second the lower 26.
  uint32_t high = genrand_int32() >> 5, low = genrand_int32() >> 6;
  return (high * 67108864.0 + low) * 0x1p-53;
}

int32_t MersenneTwister::getInt(int64_t v) {
  moveTo(v);
  return Next();
}

float MersenneTwister::getFloat(int64_t v) {
  moveTo(v);
  return NextFloat();
}

// 622 instead of N, since the server leaves out the last two words.
void MersenneTwister::moveTo(int64_t v) { mti = int32_t(std::abs(v % 622)); }

}  // namespace TovakCoreLib
