/*
 * Advances a coroutine and the chain of routines it waits for, and unwinds them. When an inner
 * routine ends, the outer one goes on within the same step, and a routine that it then awaits also
 * runs at once.
 */
#include "TovakCoreLib/tasks/Routine.h"

#include "TovakCoreLib/log/Logger.h"

namespace TovakCoreLib {

bool Routine::step() {
  if (!frame_) return false;
  auto frame = frame_;  // this Routine may be moved or destroyed during the call
  auto& promise = frame.promise();
  promise.running = true;
  do {
    if (promise.inner) {
      try {
        if (promise.inner.step()) break;
      } catch (...) {
        Logger::exception();
      }
      if (promise.ended) break;
    }
    frame.resume();
  } while (promise.inner && !promise.ended && !frame.done());
  promise.running = false;

  if (!promise.ended && !frame.done()) return true;
  // The exception is stored in the frame, which is destroyed next.
  auto failure = promise.failure;
  if (promise.ended)
    frame.destroy();
  else
    end();
  if (failure) std::rethrow_exception(failure);
  return false;
}

void Routine::end() noexcept {
  auto frame = std::exchange(frame_, nullptr);
  if (!frame) return;
  // The code of this frame is still executing, so step() destroys it once it has suspended.
  if (frame.promise().running) {
    frame.promise().ended = true;
    frame.promise().inner.end();
  } else {
    frame.destroy();
  }
}

void Routine::endInnermost() noexcept {
  if (frame_ && frame_.promise().inner)
    frame_.promise().inner.endInnermost();
  else
    end();
}

}  // namespace TovakCoreLib
