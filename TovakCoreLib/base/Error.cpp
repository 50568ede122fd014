#include "TovakCoreLib/base/Error.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdlib>
#include <memory>

namespace TovakCoreLib {

Error::Error(std::string message) : message_(std::move(message)), cause_(std::current_exception()) {
  depth_ = backtrace(calls_.data(), int(calls_.size()));
}

std::string Error::stack() const {
  std::string text;
  for (int i = 1; i < depth_; ++i) {  // skips this constructor
    Dl_info info{};
    char line[64];
    if (dladdr(calls_[i], &info) && info.dli_sname) {
      int status = 0;
      std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status),
                                                  std::free);
      text += status == 0 ? name.get() : info.dli_sname;
      snprintf(line, sizeof line, " +%#zx\n", size_t((char*)calls_[i] - (char*)info.dli_saddr));
    } else {
      // an offset for addr2line
      snprintf(line, sizeof line, "%#zx\n", size_t((char*)calls_[i] - (char*)info.dli_fbase));
    }
    text += line;
  }
  return text;
}

namespace {
template <class Take>
auto takeFrom(const std::exception_ptr& failure, Take take) -> decltype(take(std::declval<const Error&>())) {
  if (!failure) return {};
  try {
    std::rethrow_exception(failure);
  } catch (const Error& e) {
    return take(e);
  } catch (...) {
    return {};
  }
}
}  // namespace

std::string messageOf(const std::exception_ptr& failure) {
  if (!failure) return {};
  try {
    std::rethrow_exception(failure);
  } catch (const std::exception& e) {
    return e.what();
  } catch (...) {
    return "unknown failure";
  }
}

std::string stackOf(const std::exception_ptr& failure) {
  return takeFrom(failure, [](const Error& e) { return e.stack(); });
}

std::exception_ptr causeOf(const std::exception_ptr& failure) {
  return takeFrom(failure, [](const Error& e) { return e.cause(); });
}

void throwNull(std::string_view type) { throw Error(std::string(type) + " is null"); }

void throwOutOfRange(long index, long size) {
  throw Error("index " + std::to_string(index) + " is out of range for " + std::to_string(size) + " elements");
}

}  // namespace TovakCoreLib
