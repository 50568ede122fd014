/*
 * Installs design data from a zip into a folder, encrypting files on the way, and decrypts such
 * data in memory, with Triple DES and a key made from the build settings. Both jobs go through
 * run(), which queues each behind the former one of its kind; counters, progress and errors are
 * guarded by lock_, so that a caller can poll them. encrypt and decrypt log a failure and return
 * null, which the jobs turn into an error of their own.
 */
#include "Kelvo/devtools/battle/BalanceDataTool.h"

#include <algorithm>
#include <chrono>

#include "engine/assets/Zip.h"
#include "engine/platform/Files.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Cipher.h"
#include "TovakCoreLib/util/Hash.h"

namespace Kelvo {

using std::chrono::milliseconds;

BalanceDataTool& BalanceDataTool::instance() {
  static BalanceDataTool tool;
  return tool;
}

BalanceDataTool::BalanceDataTool() : extractPath_(files::dataFolder() + "/Update") {}
// The threads use members of this object, so they must end first. Joining the newest thread of a
// kind is enough, as it has joined its predecessor.
BalanceDataTool::~BalanceDataTool() {
  for (auto* worker : {&updater_, &decrypter_})
    if (worker->joinable()) worker->join();
}

// --- encryption

static Hash128 key() {
  // A missing key throws; encrypt and decrypt catch that and return null.
  auto& text = KelvoBuildSetting::instance().balanceDataKey.reveal();
  if (text.isEmpty()) throw Error("the settings have no balanceDataKey");
  return md5(ByteView(reinterpret_cast<const uint8_t*>(text.view().data()), text.view().size()));
}

Bytes BalanceDataTool::encrypt(const Bytes& sourceBytes) try {
  return encryptTripleDes(sourceBytes, key().bytes);
} catch (...) {
  Logger::log(messageOf(std::current_exception()));
  return nullptr;
}

Bytes BalanceDataTool::decrypt(const Bytes& sourceBytes) try {
  constexpr size_t block = 8, piece = 2'048'000, behind = 10'000;
  if (sourceBytes.isAbsent()) return nullptr;
  auto source = ByteView(sourceBytes);
  auto cipherKey = key();
  std::vector<uint8_t> plain(source.size() + behind);
  // Appended to all pieces but the last, since decryption expects padding at the end.
  auto padding = encryptTripleDes({}, cipherKey.bytes);
  auto read = [&](size_t at, size_t count, bool isEnd) {
    std::vector<uint8_t> part(source.begin() + ptrdiff_t(at), source.begin() + ptrdiff_t(at + count));
    if (!isEnd) part.insert(part.end(), padding.begin(), padding.end());
    std::ranges::copy(decryptTripleDes(part, cipherKey.bytes), plain.begin() + ptrdiff_t(at));
  };
  // `last` is where the final whole block starts. For 24 bytes it is 16: the loop reads bytes 0 to
  // 15, and the step after it the rest. For 20 bytes it is 8, and as 20 is no multiple of 8,
  // everything from byte 8 on stays zero.
  size_t blocks = source.size() / block, last = blocks > 0 ? (blocks - 1) * block : 0;
  for (size_t at = 0; at < last; at += piece) {
    size_t count = std::min(piece, last - at);
    read(at, count, false);
    if (count < piece) break;
    auto& tool = instance();
    tool.set(tool.decryptProgress_, float(at + count) / float(source.size()));
    std::this_thread::sleep_for(milliseconds(1));
  }
  if (blocks > 0 && source.size() % block == 0) try {
      read(last, block, true);
    } catch (const Error&) {  // leaves out a last block that can't be decrypted
    }
  return Bytes(plain.begin(), plain.end());
} catch (...) {
  Logger::log(messageOf(std::current_exception()));
  return nullptr;
}

// --- background jobs

template <class Work>
void BalanceDataTool::run(std::thread& worker, int& running, Text& error, Work work) {
  {
    // Counted before the thread exists, so that a poll right after the call already sees the job.
    std::lock_guard lock(lock_);
    ++running;
  }
  // The new thread takes over the former one and joins it first, which keeps jobs in order. It
  // also leaves `worker` empty for the assignment; assigning to a joinable std::thread would end
  // the program.
  worker = std::thread([this, &running, &error, work = std::move(work), before = std::move(worker)]() mutable {
    if (before.joinable()) before.join();
    Text failure = "";
    try {
      work();
    } catch (...) {
      failure = messageOf(std::current_exception());
      Logger::warning(failure);
    }
    // Error and count change under one lock: whoever sees no running job also finds its result.
    // Success writes an empty text over an older failure.
    std::lock_guard lock(lock_);
    error = failure;
    --running;
  });
}

void BalanceDataTool::updateBalanceData(Bytes buffer) {
  auto& tool = instance();
  tool.run(tool.updater_, tool.updating_, tool.updateError_,
           [&tool, buffer = std::move(buffer)] { tool.update(buffer); });
}

// Reads the whole archive before changing the first file, and replaces each file as a whole.
void BalanceDataTool::update(const Bytes& archive) {
  ZipReader zip(archive);
  std::vector<std::pair<std::string, Bytes>> found;
  for (int i = 0; i < zip.entries().size(); ++i)
    if (auto& name = zip.entries()[i].name; !name.view().ends_with('/')) found.push_back({name.str(), zip.read(i)});
  // Only files at the top of the archive are encrypted and counted for the progress; "a/b.txt" is
  // written as it is. With four such files the progress moves in steps of 0.25.
  auto isDirect = [](auto& file) { return file.first.find('/') == std::string::npos; };
  auto count = std::ranges::count_if(found, isDirect);
  int done = 0;
  for (auto& file : found) {
    auto& [name, content] = file;
    if (isDirect(file)) {
      if (_useEncrypt) content = encrypt(content);
      if (content.isAbsent()) throw Error(format("{0} can't be encrypted", name));
      set(updateProgress_, float(++done) / float(count));
    }
    files::write(files::inside(extractPath_, name), ByteView(content));
    std::this_thread::sleep_for(milliseconds(10));
  }
  // Comes after all writes, so a job that fails midway removes nothing.
  for (auto& old : files::list(extractPath_))
    if (std::ranges::none_of(found, [&](auto& file) { return file.first == old.view(); }))
      files::remove(extractPath_ + '/' + old.str());
}

void BalanceDataTool::decryptBalanceData(Ref<RawBalanceData> rawData) {
  run(decrypter_, decrypting_, decryptError_, [this, rawData] { decryptAll(*rawData); });
}

// A file that fails keeps its encrypted bytes and doesn't stop the others. If "a" and "b" fail,
// the error reads "can't decrypt: a b".
void BalanceDataTool::decryptAll(RawBalanceData& data) {
  std::string failed;
  int step = 0;
  List<Text> names = empty;
  for (auto [name, file] : data.files) names.add(name);
  for (auto& name : names) {
    set(decryptStep_, step++);
    auto& file = data.files[name];
    if (auto plain = decrypt(file); !plain.isAbsent())
      file = plain;
    else
      failed += " " + name.str();
  }
  if (!failed.empty()) throw Error("can't decrypt:" + failed);
}

}  // namespace Kelvo
