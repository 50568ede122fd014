#pragma once
#include <cstdint>
#include <mutex>
#include <vector>

namespace TovakCoreLib {

// Buffers of one size for data on its way out, from any thread. A returned buffer rests until the lists have been
// swapped once around, since the network may still be reading it.
class SendBufferPool {
 public:
  using Buffer = std::vector<uint8_t>;

  explicit SendBufferPool(int bufferSize, int bufferListCount = 10)
      : bufferSize_(bufferSize), lists_(bufferListCount) {}

  Buffer allocSendBuffer() {
    std::lock_guard lock(guard_);
    auto& list = lists_[(release_ + 1) % lists_.size()];
    if (list.empty()) return Buffer(bufferSize_);
    Buffer buffer = std::move(list.back());
    list.pop_back();
    return buffer;
  }
  void releaseSendBuffer(Buffer buffer) {
    std::lock_guard lock(guard_);
    lists_[release_].push_back(std::move(buffer));
  }
  void swapBuffers() {
    std::lock_guard lock(guard_);
    release_ = (release_ + 1) % lists_.size();
  }

 private:
  const int bufferSize_;
  std::mutex guard_;
  std::vector<std::vector<Buffer>> lists_;
  size_t release_ = 0;  // the list that takes returned buffers; the next one hands them out
};

}  // namespace TovakCoreLib
