#pragma once
#include "TovakCoreLib/base/List.h"
#include "TovakCoreLib/util/Hash.h"

namespace TovakCoreLib {

// Triple DES in ECB mode with PKCS#7 padding. The key has 16 bytes (two-key form) or 24.
Bytes encryptTripleDes(ByteView plain, ByteView key);
// Throws for what this key didn't encipher, as far as the padding shows it.
Bytes decryptTripleDes(ByteView cipher, ByteView key);

// Unpredictable bytes, fit for keys and tokens.
Bytes secureRandom(int count);

}  // namespace TovakCoreLib
