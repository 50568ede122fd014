/*
 * Checks the packed format byte by byte, then the handling of damaged input, full disks and names
 * that lead out of the target, and finally the ZIP functions. Each test works with real files in a
 * temporary folder, and steps the routines to their end without waiting for real frames. Callbacks
 * are joined into one text, so a single comparison covers their order and arguments.
 */
#include "Kelvo/assets/CompressHelper.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>
#include <sstream>

#include "engine/assets/Zip.h"
#include "engine/platform/Files.h"
#include "Kelvo/assets/ZipUtil2.h"
#include "TovakCoreLib/log/LogLines.h"

namespace Kelvo {
namespace {

using testing::Contains;
using testing::HasSubstr;

// The process number keeps test processes that run at the same time out of each other's folder. It
// is also cleared beforehand, in case an earlier run left files.
struct PackTest : testing::Test {
  PackTest() { files::remove(folder); }
  ~PackTest() override { files::remove(folder); }
  const std::string folder = testing::TempDir() + "pack" + std::to_string(getpid()) + "/";

  static void run(Routine routine) {
    while (routine.step()) continue;
  }
  // Returns the calls of all callbacks.
  std::string unpack(std::string_view content) {
    files::write(folder + "packed", content);
    std::string events;
    // The buffer of 3 bytes forces longer files through several reads. "no" gets no path and is
    // skipped.
    run(CompressHelper::DecompactFolder(
        folder + "packed", [&](int count) { events += "begin " + std::to_string(count); },
        [&](const Text& name) { return name == "no" ? Text() : Text(folder + "out/" + name.str()); },
        [&](const Text& name) { events += ", " + name.str(); },
        [&](const Text& error) { events += ", " + error.str(); }, 3));
    return events;
  }
};

TEST_F(PackTest, PacksFoldersInTheSharedFormat) {
  files::write(folder + "in/a", "12345");
  files::write(folder + "in/no", "678");
  files::write(folder + "in/z", "");
  files::write(folder + "in/deeper/b", "left out");
  // 200 bytes are too many for a length of 7 bits, so this name needs a length of two bytes, C8
  // 01.
  std::string name(200, 'n');
  files::write(folder + "in/" + name, "9");
  CompressHelper::CompactFolder(folder + "out.group", folder + "in");
  auto packed = files::readText(folder + "out.group");
  using namespace std::string_literals;
  // The literals are split before digits because "\0" followed by "1" would be read as a single
  // octal escape. The suffix keeps the zero bytes. The count is 4, since the file in the deeper
  // folder is left out.
  EXPECT_EQ(packed, "\4\0\0\0\1a\5\0\0\0"s + "12345\xC8\1"s + name + "\1\0\0\0"s + "9\2no\3\0\0\0"s +
                        "678\1z\0\0\0\0\7__END__"s);

  EXPECT_EQ(unpack(packed), "begin 4, a, " + name + ", z");
  EXPECT_EQ(files::readText(folder + "out/a"), "12345");
  EXPECT_EQ(files::size(folder + "out/z"), 0);
  EXPECT_FALSE(files::exists(folder + "out/no"));
  EXPECT_EQ(unpack("\0\0\0\0\7__END__"s), "begin 0");

  run(CompressHelper::DecompactFolder(folder + "out.group", folder + "all", 100));
  EXPECT_EQ(files::list(folder + "all").size(), 4);
}

TEST_F(PackTest, RemovesTruncatedFiles) {
  using namespace std::string_literals;
  // The second file claims 4 bytes, but only 2 follow. The first one was complete and stays.
  auto whole = "\2\0\0\0\1a\2\0\0\0"s + "12\1b\4\0\0\0"s + "34"s;
  EXPECT_EQ(unpack(whole), "begin 2, a, Decompact failed");
  EXPECT_EQ(files::list(folder + "out"), List<Text>{"a"});
  // In turn: a count cut off after two bytes, a name length of 2147483647, a content length of -1,
  // and a skipped file whose 5 bytes are missing.
  for (auto bad : {"\2\0"s, "\1\0\0\0\xFF\xFF\xFF\xFF\7"s, "\1\0\0\0\1a\xFF\xFF\xFF\xFF"s, "\1\0\0\0\2no\5\0\0\0"s})
    EXPECT_THAT(unpack(bad), HasSubstr("Decompact failed"));
}

TEST_F(PackTest, ThrowsIfTheDiskIsFull) {
  using namespace std::string_literals;
  files::makeFolder(folder + "out");
  // On Linux, each write to this device fails as if the disk were full. The 2 bytes fit into the
  // stream's buffer, so the failure may not show until the file is closed.
  ASSERT_EQ(symlink("/dev/full", (folder + "out/a").c_str()), 0);
  EXPECT_THROW(unpack("\1\0\0\0\1a\2\0\0\0"s + "12\7__END__"), Error);
}

TEST_F(PackTest, IgnoresNamesThatLeadOutOfTheFolder) {
  using namespace std::string_literals;
  LogLines log;
  files::write(folder + "packed", "\2\0\0\0\4../x\1\0\0\0"s + "1\1y\1\0\0\0"s + "2\7__END__");
  // The target lies two folders deep, so a file that escaped by one level would still appear in
  // the listing.
  run(CompressHelper::DecompactFolder(folder + "packed", folder + "deep/out", 10));
  EXPECT_EQ(files::list(folder, true), (List<Text>{"deep/out/y", "packed"}));
  EXPECT_THAT(log.take(), Contains(HasSubstr("leads out")));

  ZipWriter zip;
  zip.add("good", bytesOf("1"));
  zip.add("../bad", bytesOf("2"));
  files::write(folder + "bad.zip", zip.finish());
  EXPECT_FALSE(ZipUtil2::UnZipFiles(folder + "bad.zip", folder + "deep/zip/", nullptr, true));
  EXPECT_THROW(run(CompressHelper::ExtractZipFileByFrames(folder + "bad.zip", folder + "deep/zip", 10)), Error);
  // Neither function has left "good" behind, although it comes before the bad name in the archive.
  EXPECT_EQ(files::list(folder, true), (List<Text>{"bad.zip", "deep/out/y", "packed"}));
}

TEST_F(PackTest, ZipsAndUnzipsFolders) {
  files::write(folder + "bin/a.txt", "one");
  files::write(folder + "bin/inner/b.txt", "two");
  files::makeFolder(folder + "bin/void");
  auto zipped = folder + "bin.zip";
  ASSERT_TRUE(ZipUtil2::ZipFiles(folder + "bin", zipped, "secret", true));
  EXPECT_FALSE(files::isFolder(folder + "bin"));
  // The folder is gone after the first call. The failed attempt must leave the existing archive
  // intact, since the next steps unpack it.
  EXPECT_FALSE(ZipUtil2::ZipFiles(folder + "bin", zipped, nullptr, false));
  // Asks for the archive to be deleted, which must not happen after a wrong password.
  EXPECT_FALSE(ZipUtil2::UnZipFiles(zipped, folder, "wrong", true));
  ASSERT_TRUE(ZipUtil2::UnZipFiles(zipped, folder + "back/", "secret", true));
  EXPECT_FALSE(files::exists(zipped));
  EXPECT_EQ(files::readText(folder + "back/bin/inner/b.txt"), "two");
  EXPECT_TRUE(files::isFolder(folder + "back/bin/void"));

  CompressHelper::CreateZip(zipped, folder + "back/bin", 9);
  run(CompressHelper::ExtractZipFileByFrames(zipped, folder + "frames", 2));
  EXPECT_EQ(files::list(folder + "frames", true), (List<Text>{"a.txt", "inner/b.txt"}));
  EXPECT_EQ(files::readText(folder + "frames/a.txt"), "one");
}

TEST_F(PackTest, UnzipsTextsAsUtf8) {
  EXPECT_EQ(ZipUtil2::UnzipString(ZipUtil2::ZipString("\xEA\xB0\x80")), "\xEA\xB0\x80");
  // A UTF-16 byte order mark, low byte first, and the character U+0201, which is C8 81 in UTF-8.
  auto archive = ZipUtil2::ZipString("\xFF\xFE\x01\x02");
  std::istringstream stream{std::string(textOf(archive))};
  EXPECT_EQ(ZipUtil2::UnzipString(stream), "\xC8\x81");
}

TEST_F(PackTest, FileIsReadyOnceItsWriterHasClosedIt) {
  auto path = folder + "file";
  files::write(path, "");
  EXPECT_FALSE(ZipUtil2::IsFileReady(path));
  std::ofstream writer(path);
  // Flushed, so the content is already in the file and only the open writer can keep it from being
  // ready.
  writer << "content" << std::flush;
  EXPECT_FALSE(ZipUtil2::IsFileReady(path));
  writer.close();
  EXPECT_TRUE(ZipUtil2::IsFileReady(path));
  EXPECT_FALSE(ZipUtil2::IsFileReady(folder + "none"));
}

}  // namespace
}  // namespace Kelvo
