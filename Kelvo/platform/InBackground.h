#pragma once
#include <type_traits>

#include "engine/platform/Threads.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/tasks/AsyncOp.h"

namespace Kelvo {

// Result of work on another thread, or the default value if it fails.
template <class T>
struct Background : AsyncOp {
  T result{};
  bool ended = false;
  bool done() const override { return ended; }
};

//   auto zipped = inBackground([text] { return zip(text); });
//   co_await zipped;
//   use(zipped->result);
template <class F>
auto inBackground(F work) {
  auto op = make<Background<std::invoke_result_t<F&>>>();
  runInBackground([op, work = std::move(work)]() mutable {
    std::invoke_result_t<F&> result{};
    try {
      result = work();
    } catch (...) {
      Logger::error("[DONTSEND]" + messageOf(std::current_exception()));
    }
    postToMain([op, result = std::move(result)] {
      op->result = result;
      op->ended = true;
    });
  });
  return op;
}

}  // namespace Kelvo
