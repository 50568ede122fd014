#pragma once
#include <array>
#include <exception>
#include <string>
#include <string_view>

namespace TovakCoreLib {

// Base of all exceptions. Made inside a catch block, it keeps the exception at hand as its cause.
class Error : public std::exception {
 public:
  explicit Error(std::string message);
  const char* what() const noexcept override { return message_.c_str(); }
  const std::string& message() const { return message_; }
  std::exception_ptr cause() const { return cause_; }
  std::string stack() const;  // a line for each call; names are looked up here, not when thrown

 private:
  std::string message_;
  std::exception_ptr cause_;
  std::array<void*, 24> calls_{};
  int depth_ = 0;
};

// Message of any exception, also of one that isn't an Error.
std::string messageOf(const std::exception_ptr& failure);
std::string stackOf(const std::exception_ptr& failure);
std::exception_ptr causeOf(const std::exception_ptr& failure);

// Kept out of line so that checks cost callers a single branch.
[[noreturn]] void throwNone(std::string_view type);
[[noreturn]] void throwOutOfRange(long index, long size);

}  // namespace TovakCoreLib
