/*
 * Encrypts and decrypts with Triple DES through OpenSSL, using one routine for both directions so
 * that they share the key check, the buffer size and the error handling, and fills buffers with
 * random bytes from the operating system.
 */
#include "TovakCoreLib/util/Cipher.h"

#include <openssl/evp.h>
#include <unistd.h>

#include <algorithm>
#include <memory>

namespace TovakCoreLib {

static Bytes tripleDes(ByteView input, ByteView key, bool encrypt) {
  const EVP_CIPHER* kind = key.size() == 16 ? EVP_des_ede_ecb() : key.size() == 24 ? EVP_des_ede3_ecb() : nullptr;
  if (!kind) throw Error("A Triple DES key has 16 or 24 bytes");

  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  Bytes output;
  // Padding adds 1 to 8 bytes, so 8 spare bytes are enough: 24 bytes of input become 32.
  output.resize(int(input.size()) + 8);
  int body = 0, tail = 0;
  // The last step writes behind the bytes of the update, so their order matters. When decrypting,
  // it also checks the padding and fails if the input isn't made of whole blocks of 8 bytes.
  if (EVP_CipherInit_ex(context.get(), kind, nullptr, key.data(), nullptr, encrypt) != 1 ||
      EVP_CipherUpdate(context.get(), output.data(), &body, input.data(), int(input.size())) != 1 ||
      EVP_CipherFinal_ex(context.get(), output.data() + body, &tail) != 1)
    throw Error(encrypt ? "Triple DES failed" : "the data wasn't encrypted with this Triple DES key");
  output.resize(body + tail);
  return output;
}

Bytes encryptTripleDes(ByteView plain, ByteView key) { return tripleDes(plain, key, true); }
Bytes decryptTripleDes(ByteView cipher, ByteView key) { return tripleDes(cipher, key, false); }

// Uses the system's generator. OpenSSL's one keeps a state per thread, which isn't freed for threads that outlive the
// library.
void secureRandom(std::span<uint8_t> fill) {
  while (!fill.empty()) {
    constexpr size_t most = 256;  // limit of getentropy()
    size_t count = std::min(most, fill.size());
    if (getentropy(fill.data(), count) != 0) throw Error("No secure random numbers available");
    fill = fill.subspan(count);
  }
}

}  // namespace TovakCoreLib
