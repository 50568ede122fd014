/*
 * Computes digests and checksums with OpenSSL and zlib and converts 128-bit hashes to and from
 * hexadecimal text. An Md5 object owns its OpenSSL context from construction to destruction; add()
 * feeds the context and finish() closes the digest. md5() runs that sequence for data that is
 * already complete.
 */
#include "TovakCoreLib/util/Hash.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <zlib.h>

#include "TovakCoreLib/base/Error.h"

namespace TovakCoreLib {

std::string toText(const Hash128& hash) {
  std::string text;
  for (uint8_t byte : hash.bytes) {
    text += "0123456789abcdef"[byte >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

bool tryParse(std::string_view text, Hash128& hash) {
  Hash128 read;
  // Two digits per byte. This also keeps the index i / 2 below within the array.
  if (text.size() != 2 * read.bytes.size()) return false;
  for (size_t i = 0; i < text.size(); ++i) {
    char c = text[i];
    int digit = c >= '0' && c <= '9'   ? c - '0'
                : c >= 'a' && c <= 'f' ? c - 'a' + 10
                : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                       : -1;
    if (digit < 0) return false;
    // The first digit of a pair moves to the upper half when the second arrives: "F9" gives 0x0F,
    // then 0xF9.
    read.bytes[i / 2] = uint8_t(read.bytes[i / 2] << 4 | digit);
  }
  // Assigned after all digits have passed, so invalid text leaves the caller's hash unchanged.
  hash = read;
  return true;
}

static EVP_MD_CTX* context(void* state) { return static_cast<EVP_MD_CTX*>(state); }

Md5::Md5() : state_(EVP_MD_CTX_new()) {
  if (EVP_DigestInit_ex(context(state_), EVP_md5(), nullptr) != 1) {
    // The destructor doesn't run when a constructor throws, so the context is freed here.
    EVP_MD_CTX_free(context(state_));
    throw Error("MD5 is not available");
  }
}
Md5::~Md5() { EVP_MD_CTX_free(context(state_)); }

void Md5::add(ByteView part) { EVP_DigestUpdate(context(state_), part.data(), part.size()); }

Hash128 Md5::finish() {
  Hash128 hash;
  EVP_DigestFinal_ex(context(state_), hash.bytes.data(), nullptr);
  return hash;
}

Hash128 md5(ByteView data) {
  Md5 digest;
  digest.add(data);
  return digest.finish();
}

std::array<uint8_t, 32> hmacSha256(ByteView key, ByteView data) {
  std::array<uint8_t, 32> mac;
  const uint8_t none = 0;  // with a null pointer, the library would reuse an earlier key
  if (!HMAC(EVP_sha256(), key.empty() ? &none : key.data(), int(key.size()), data.data(), data.size(), mac.data(),
            nullptr))
    throw Error("HMAC-SHA256 failed");
  return mac;
}

uint32_t crc32(ByteView data) { return uint32_t(::crc32_z(0, data.data(), data.size())); }

// Adler-32 starts at 1, which is also the result for empty data.
uint32_t adler32(ByteView data) { return uint32_t(::adler32_z(1, data.data(), data.size())); }

}  // namespace TovakCoreLib
