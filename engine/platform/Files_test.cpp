/*
 * Tests the file functions on a real temporary folder, including failures forced through the
 * operating system, and the order in which posted work runs. The fixture removes its folder before
 * and after each test, and the process id in the name keeps parallel runs apart.
 */
#include "engine/platform/Files.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>

#include "engine/platform/Threads.h"

namespace engine {
namespace {

struct FilesTest : testing::Test {
  std::string folder = testing::TempDir() + "engine_files" + std::to_string(getpid());
  void SetUp() override { files::remove(folder); }
  void TearDown() override { files::remove(folder); }
};

TEST_F(FilesTest, WritesReadsAndListsSorted) {
  files::write(folder + "/b/deep.txt", "deep");
  files::write(folder + "/z.txt", "old");
  files::write(folder + "/z.txt", "new");
  files::write(folder + "/a.txt", "");

  EXPECT_EQ(files::readText(folder + "/z.txt"), "new");
  EXPECT_EQ(files::read(folder + "/a.txt").size(), 0);
  EXPECT_EQ(files::list(folder), (List<Text>{"a.txt", "z.txt"}));
  EXPECT_EQ(files::list(folder, true), (List<Text>{"a.txt", "b/deep.txt", "z.txt"}));
  EXPECT_TRUE(files::list(folder + "/none").isEmpty());

  // Replaces only the byte at offset 1: "new" becomes "now", and the last letter stays because the
  // file isn't truncated.
  files::writeAt(folder + "/z.txt", 1, bytesOf("o"));
  EXPECT_EQ(files::readText(folder + "/z.txt"), "now");

  EXPECT_TRUE(files::exists(folder + "/z.txt"));
  EXPECT_FALSE(files::exists(folder + "/b"));
  EXPECT_EQ(files::size(folder + "/z.txt"), 3);
  EXPECT_EQ(files::size(folder + "/none"), -1);
  EXPECT_THROW(files::read(folder + "/none"), Error);
  EXPECT_THROW(files::read(folder), Error);
  files::write(folder + "/huge", "");
  // Sets the size to 2^31, one more than INT32_MAX, without writing data. The read must throw
  // before it allocates a buffer.
  ASSERT_EQ(truncate((folder + "/huge").c_str(), int64_t(1) << 31), 0);
  EXPECT_THROW(files::read(folder + "/huge"), Error);
}

// While it exists, only the beginning of a file can be written.
struct SmallFiles {
  SmallFiles() {
    // By default this signal would end the process. Ignored, it lets the write fail with an error
    // instead.
    signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &before);
    // Lowers only the soft limit, since raising a hard limit again would need privileges.
    rlimit small{1000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
  }
  ~SmallFiles() {
    setrlimit(RLIMIT_FSIZE, &before);
    signal(SIGXFSZ, SIG_DFL);
  }
  rlimit before;
};

TEST_F(FilesTest, FailedWriteKeepsTheOldContent) {
  files::write(folder + "/save", "old");
  files::makeFolder(folder + "/save.part");  // prevents creating the temporary file
  EXPECT_THROW(files::write(folder + "/save", "new"), Error);
  EXPECT_EQ(files::readText(folder + "/save"), "old");
  files::remove(folder + "/save.part");
  {
    SmallFiles limit;
    // The first 1000 of the 5000 bytes fit, then the next pwrite() fails, so this covers a failure
    // in the middle of the content.
    EXPECT_THROW(files::write(folder + "/save", std::string(5000, 'x')), Error);
  }
  // Opening the side file follows the link to a device whose writes fail with ENOSPC. The cleanup
  // then unlinks the link, not the device.
  ASSERT_EQ(symlink("/dev/full", (folder + "/save.part").c_str()), 0);
  EXPECT_THROW(files::write(folder + "/save", "new"), files::DiskFullError);
  EXPECT_EQ(files::readText(folder + "/save"), "old");
  EXPECT_EQ(files::list(folder), List<Text>{"save"});  // the incomplete file was removed
}

TEST(Files, RejectsNamesThatLeadOutOfTheFolder) {
  // Dots are fine within a longer part, as in "..b" and "c..", and so is a "." part.
  for (auto name : {"a", "a/b.c", "a/..b/c..", "a/./b"}) EXPECT_TRUE(files::staysInside(name)) << name;
  for (auto name : {"", "/a", "\\a", "..", "../a", "a/../../b", "a\\..\\..\\b", "a/..", "C:\\a", "c:a"})
    EXPECT_FALSE(files::staysInside(name)) << name;
  EXPECT_EQ(files::inside("folder", "a/b"), "folder/a/b");
  EXPECT_THROW(files::inside("folder", "../b"), Error);
}

TEST(Threads, RunPostedLeavesNewWorkForTheNextFrame) {
  std::string ran;
  postToMain([&] {
    // Posts "c" while the queue is running, then throws. The first runPosted() must still reach
    // "b" but leave "c" for the second.
    ran += 'a';
    postToMain([&] { ran += 'c'; });
    throw Error("logged, and the next one runs");
  });
  postToMain([&] { ran += 'b'; });
  runPosted();
  EXPECT_EQ(ran, "ab");
  runPosted();
  EXPECT_EQ(ran, "abc");
}

}  // namespace
}  // namespace engine
