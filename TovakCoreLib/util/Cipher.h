#pragma once
#include <array>

#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/base/List.h"

namespace TovakCoreLib {

// Triple DES in ECB mode with PKCS#7 padding. The key has 16 bytes (two-key form) or 24.
Bytes encryptTripleDes(ByteView plain, ByteView key);
// Throws for what this key didn't encipher, as far as the padding shows it.
Bytes decryptTripleDes(ByteView cipher, ByteView key);

// Unpredictable bytes, fit for keys and tokens.
void secureRandom(std::span<uint8_t> fill);
template <size_t count>
std::array<uint8_t, count> secureRandom() {
  std::array<uint8_t, count> bytes;
  secureRandom(bytes);
  return bytes;
}

}  // namespace TovakCoreLib
