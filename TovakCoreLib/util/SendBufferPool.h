#pragma once
#include <cstdint>
#include <mutex>
#include <vector>

namespace TovakCoreLib {

// Thread-safe pool of buffers for outgoing data, all of the same size. Since the network may still be reading a
// released buffer, it is only reused once swapBuffers() has gone through all lists.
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
  size_t release_ = 0;  // the list that receives released buffers; the next one provides buffers
};

}  // namespace TovakCoreLib
