#pragma once
#include <concepts>
#include <cstdint>

#include "TovakCoreLib/base/ByteView.h"

namespace TovakCoreLib {

// A short checksum of a record, for a cheap test whether it has changed: Crc16().Compute(name).Compute(level).Build()
class Crc16 {
 public:
  constexpr Crc16& Compute(ByteView bytes) {
    for (uint8_t byte : bytes) fold(byte);
    return *this;
  }
  Crc16& Compute(std::string_view text) { return Compute(bytesOf(text)); }
  template <std::integral I>
  constexpr Crc16& Compute(I val) {  // all bytes of the type, lowest first
    for (size_t i = 0; i < sizeof(I); ++i) fold(uint8_t(uint64_t(val) >> 8 * i));
    return *this;
  }
  constexpr uint16_t Build() const { return crc_; }

 private:
  constexpr void fold(uint8_t byte) {
    crc_ ^= byte;
    for (int bit = 0; bit < 8; ++bit) crc_ = uint16_t(crc_ & 1 ? crc_ >> 1 ^ 0xA001 : crc_ >> 1);
  }
  uint16_t crc_ = 0;
};

}  // namespace TovakCoreLib
