/*
 * Writes archives in memory and reads them back, with and without a password, then checks that
 * altered, truncated and oversized ones are refused. Damage is made by replacing text in the bytes
 * of a finished archive.
 */
#include "engine/assets/Zip.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace engine {
namespace {

Bytes zipOf(std::initializer_list<std::pair<const char*, std::string>> entries, int level = 9, Text password = {}) {
  ZipWriter writer(level, password);
  for (auto& [name, content] : entries) writer.add(name, bytesOf(content));
  return writer.finish();
}

std::string refusalOf(const Bytes& archive) {
  try {
    ZipReader reader(archive);
    // Opening checks the names and sizes, but a wrong checksum shows up only when the content is
    // read.
    for (int i = 0; i < reader.entries().size(); ++i) reader.read(i);
  } catch (const Error& error) {
    return error.message();
  }
  return "";
}

// Renames an entry, whose name is in both its local and its central header.
Bytes renamed(Bytes archive, std::string_view from, std::string_view to) {
  std::string text(textOf(archive));
  // Both texts need the same length, or the sizes and offsets stored in the archive no longer fit.
  // `to` must not contain `from`, since the search resumes at the start of the replacement.
  for (size_t at = 0; (at = text.find(from, at)) != text.npos;) text.replace(at, from.size(), to);
  return Bytes(text.begin(), text.end());
}

TEST(Zip, ReadsWhatItWrote) {
  std::string large(300'000, 'x');
  for (int level : {0, 1, 9}) {
    auto archive = zipOf({{"a/b.txt", "text"}, {"none", ""}, {"folder/", ""}, {"\ud55c\uad6d", large}}, level);
    EXPECT_EQ(archive, zipOf({{"a/b.txt", "text"}, {"none", ""}, {"folder/", ""}, {"\ud55c\uad6d", large}}, level));
    ZipReader reader(archive);
    ASSERT_EQ(reader.entries().size(), 4);
    EXPECT_EQ(reader.entries()[0].name, "a/b.txt");
    EXPECT_EQ(reader.entries()[2].name, "folder/");
    EXPECT_EQ(reader.entries()[3].name, "\ud55c\uad6d");
    EXPECT_EQ(textOf(reader.read(0)), "text");
    EXPECT_EQ(reader.read(1).size(), 0);
    EXPECT_EQ(textOf(reader.read(3)), large);
  }
  EXPECT_EQ(ZipReader(zipOf({})).entries().size(), 0);
}

TEST(Zip, PasswordProtects) {
  auto archive = zipOf({{"secret", "text"}}, 7, "key");
  EXPECT_EQ(textOf(ZipReader(archive, "key").read(0)), "text");
  // Listing the entries works without the password, so it is read() that throws here.
  EXPECT_THROW(ZipReader(archive).read(0), Error);
  EXPECT_THROW(ZipReader(archive, "kex").read(0), Error);
}

TEST(Zip, ThrowsForDamagedAndUnsafeArchives) {
  // Level 0 stores the content as it is, so that renamed() can find and change it while the old
  // checksum stays.
  auto stored = zipOf({{"data", "some content"}}, 0);
  EXPECT_EQ(refusalOf(stored), "");
  EXPECT_THAT(refusalOf(renamed(stored, "content", "c0ntent")), testing::HasSubstr("entry \"data\": CRC error"));
  EXPECT_THAT(refusalOf(renamed(stored, "data", "../a")), testing::HasSubstr("\"../a\" leads out of its folder"));
  EXPECT_THAT(refusalOf(renamed(stored, "data", "/abc")), testing::HasSubstr("leads out of its folder"));
  // 40 bytes cover the local header of 30, the name of 4 and 6 bytes of content. The directory at
  // the end is missing.
  EXPECT_NE(refusalOf(Bytes(stored.begin(), stored.begin() + 40)), "");
  EXPECT_NE(refusalOf(Bytes{1, 2, 3}), "");

  auto bomb = zipOf({{"zeros", std::string(90'000'000, '\0')}});
  // Below 200,000 bytes, the limit is less than 67,108,864 + 20,000,000 = 87,108,864, which the
  // 90,000,000 zeros exceed.
  ASSERT_LT(bomb.size(), 200'000);
  EXPECT_THAT(refusalOf(bomb), testing::HasSubstr("suspiciously large"));
  EXPECT_THROW(ZipReader("/none/such.zip"), Error);
}

}  // namespace
}  // namespace engine
