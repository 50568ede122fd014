#pragma once
#include <array>

#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/base/List.h"

namespace TovakCoreLib {

// Triple DES in ECB mode with PKCS#7 padding. The key has 16 bytes (two-key form) or 24.
Bytes encryptTripleDes(ByteView plain, ByteView key);
// Throws if the padding shows that the data wasn't encrypted with this key.
Bytes decryptTripleDes(ByteView cipher, ByteView key);

// Fills the buffer with random bytes that are secure enough for keys and tokens.
void secureRandom(std::span<uint8_t> fill);
template <size_t count>
std::array<uint8_t, count> secureRandom() {
  std::array<uint8_t, count> bytes;
  secureRandom(bytes);
  return bytes;
}

}  // namespace TovakCoreLib
