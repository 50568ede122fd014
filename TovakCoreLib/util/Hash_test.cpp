/*
 * Checks the hashes, checksums, ciphers and Base64 functions against known results and against
 * each other. Binary results are compared as hexadecimal text, which keeps failure messages
 * readable. The tests also cover empty input, data added in parts and input that has to be
 * refused.
 */
#include "TovakCoreLib/util/Hash.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/util/Base64.h"
#include "TovakCoreLib/util/Cipher.h"
#include "TovakCoreLib/util/Crc16.h"

namespace TovakCoreLib {
namespace {

std::string hex(ByteView bytes) {
  std::string text;
  for (uint8_t b : bytes) text += std::string{"0123456789abcdef"[b >> 4], "0123456789abcdef"[b & 15]};
  return text;
}
// Reads two digits per byte, so the text needs an even number of digits.
Bytes fromHex(std::string_view text) {
  Bytes bytes = empty;
  for (size_t i = 0; i < text.size(); i += 2)
    bytes.add(uint8_t(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
  return bytes;
}

TEST(Hash, Md5OfRfc1321) {
  EXPECT_EQ(toText(md5({})), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(toText(md5(bytesOf("message digest"))), "f96b697d7cb7938d525a2f31aaf161d0");
  Md5 parts;
  // Splitting the data must not change the digest.
  parts.add(bytesOf("message "));
  parts.add(bytesOf("digest"));
  EXPECT_EQ(parts.finish(), md5(bytesOf("message digest")));
}

TEST(Hash, TextForm) {
  Hash128 hash;
  // Capital and small digits may be mixed.
  ASSERT_TRUE(tryParse("F96B697d7cb7938d525a2f31aaf161d0", hash));
  EXPECT_EQ(hash, md5(bytesOf("message digest")));
  // One digit short, then a letter beyond f.
  EXPECT_FALSE(tryParse("f96b697d7cb7938d525a2f31aaf161d", hash));
  EXPECT_FALSE(tryParse("g96b697d7cb7938d525a2f31aaf161d0", hash));
  // The two failed calls must have left the earlier hash in place.
  EXPECT_EQ(hash, md5(bytesOf("message digest")));
}

TEST(Hash, HmacSha256OfRfc4231) {
  EXPECT_EQ(hex(hmacSha256(bytesOf("Jefe"), bytesOf("what do ya want for nothing?"))),
            "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
  // An empty key is valid and must not be mistaken for a missing one.
  EXPECT_EQ(hex(hmacSha256({}, {})), "b613679a0814d9ec772f95d778c35fc5ff1697c493715653c6c712144292c5ad");
}

TEST(Hash, Checksums) {
  EXPECT_EQ(crc32(bytesOf("123456789")), 0xCBF43926u);
  EXPECT_EQ(crc32({}), 0u);
  EXPECT_EQ(adler32(bytesOf("Wikipedia")), 0x11E60398u);
  EXPECT_EQ(adler32({}), 1u);
}

TEST(Crc16, FoldsBytesInOrder) {
  EXPECT_EQ(Crc16().Build(), 0);
  EXPECT_EQ(Crc16().Compute("123456789").Build(), 0xBB3D);
  // The number is folded as the bytes 01 00 00 00. The text needs its explicit length, or it would
  // end at the first zero byte.
  EXPECT_EQ(Crc16().Compute(int32_t(1)).Build(), Crc16().Compute(std::string_view("\1\0\0\0", 4)).Build());
  // The width of the type counts: the three zero bytes that follow still change a checksum that
  // isn't zero.
  EXPECT_NE(Crc16().Compute(int32_t(1)).Build(), Crc16().Compute(uint8_t(1)).Build());
}

TEST(Cipher, TripleDesOfSp80067) {
  auto key = fromHex("0123456789abcdef23456789abcdef01456789abcdef0123");
  auto plain = bytesOf("The qufck brown fox jump");
  auto cipher = encryptTripleDes(plain, key);
  // The known result covers the three blocks of text, so the padding block is left out.
  EXPECT_EQ(hex(ByteView(cipher).first(24)), "a826fd8ce53b855fcce21c8112256fe668d5c05dd9b6b900");
  EXPECT_EQ(cipher.size(), 32);  // whole blocks are followed by a block of padding
  EXPECT_EQ(hex(decryptTripleDes(cipher, key)), hex(plain));
}

TEST(Cipher, TwoKeyFormAndInvalidData) {
  auto key = fromHex("0123456789abcdef23456789abcdef01");
  // Repeats the first 8 bytes of the short key as the third part, which is what the two-key form
  // means.
  auto longKey = fromHex("0123456789abcdef23456789abcdef010123456789abcdef");
  // Lengths 0, 7, 8 and 16 cover an empty text, a partly filled block and whole blocks.
  for (std::string_view text : {"", "seven b", "eight by", "some longer text"}) {
    auto cipher = encryptTripleDes(bytesOf(text), key);
    EXPECT_EQ(cipher, encryptTripleDes(bytesOf(text), longKey));
    EXPECT_EQ(hex(decryptTripleDes(cipher, key)), hex(bytesOf(text)));
  }
  auto cipher = encryptTripleDes(bytesOf("text"), key);
  // 7 bytes aren't a whole block. Empty data fails as well, since even an empty text encrypts to
  // one block of padding.
  EXPECT_THROW(decryptTripleDes(ByteView(cipher).first(7), key), Error);
  EXPECT_THROW(decryptTripleDes({}, key), Error);
  EXPECT_THROW(encryptTripleDes(bytesOf("text"), ByteView(key).first(8)), Error);
}

TEST(Base64, VectorsOfRfc4648) {
  // The last case yields both "+" and "/", the two characters in which the URL-safe alphabet
  // differs.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xFB\xFF", "+/8="}};
  for (auto [plain, text] : cases) {
    EXPECT_EQ(toBase64(bytesOf(plain)), text);
    EXPECT_EQ(hex(fromBase64(text)), hex(bytesOf(plain)));
  }
  EXPECT_EQ(hex(fromBase64("Zm9v\r\n Yg==")), hex(bytesOf("foob")));
  // These have missing padding, data after the padding, a single digit, a foreign character and
  // padding in the middle.
  for (auto bad : {"Zg", "Zg=", "Zg==Zg==", "Z===", "Zm9*", "Z=g="}) EXPECT_THROW(fromBase64(bad), FormatError) << bad;
}

}  // namespace
}  // namespace TovakCoreLib
