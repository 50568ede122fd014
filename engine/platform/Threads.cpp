#include "engine/platform/Threads.h"

#include <condition_variable>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "TovakCoreLib/log/Logger.h"

namespace engine {
namespace {

using Work = std::vector<std::function<void()>>;

// Logs exceptions, so that one failing function doesn't stop the others.
void runAll(Work& work) {
  for (auto& piece : work) {
    try {
      piece();
    } catch (...) {
      TovakCoreLib::Logger::exception();
    }
    piece = nullptr;  // releases its captures before the next one runs
  }
}

struct Queue {
  void add(std::function<void()> piece) {
    std::lock_guard guard(lock);
    work.push_back(std::move(piece));
    more.notify_one();
  }
  Work take() {
    std::lock_guard guard(lock);
    return std::exchange(work, {});
  }
  std::mutex lock;
  std::condition_variable_any more;
  Work work;
};

Queue& mainQueue() {
  static auto* queue = new Queue;  // never destroyed, since threads may still post while the program ends
  return *queue;
}

struct Background : Queue {
  std::jthread thread{[this](std::stop_token stop) {
    while (!stop.stop_requested()) {
      {
        std::unique_lock guard(lock);
        more.wait(guard, stop, [&] { return !work.empty(); });
      }
      auto taken = take();
      runAll(taken);
    }
  }};
};

}  // namespace

void postToMain(std::function<void()> work) { mainQueue().add(std::move(work)); }

void runPosted() {
  auto work = mainQueue().take();
  runAll(work);
}

void runInBackground(std::function<void()> work) {
  static Background background;
  background.add(std::move(work));
}

void runForVideos(std::function<void()> work) {
  static Background background;
  background.add(std::move(work));
}

}  // namespace engine
