#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "TovakCoreLib/base/ByteView.h"

namespace TovakCoreLib {

// A 128-bit hash, written as 32 hexadecimal digits.
struct Hash128 {
  std::array<uint8_t, 16> bytes{};
  friend bool operator==(const Hash128&, const Hash128&) = default;
};
std::string toText(const Hash128& hash);
bool tryParse(std::string_view text, Hash128& hash);

// Computes the digest of data that is added in parts.
class Md5 {
 public:
  Md5();
  ~Md5();
  Md5(const Md5&) = delete;
  Md5& operator=(const Md5&) = delete;
  void add(ByteView part);
  Hash128 finish();  // can only be called once

 private:
  void* state_;
};
Hash128 md5(ByteView data);

std::array<uint8_t, 32> hmacSha256(ByteView key, ByteView data);

uint32_t crc32(ByteView data);
uint32_t adler32(ByteView data);

}  // namespace TovakCoreLib
