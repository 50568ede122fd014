#pragma once
#include <array>
#include <exception>
#include <string>
#include <string_view>

namespace TovakCoreLib {

// Base of all exceptions. If it is created inside a catch block, the caught exception is stored as its cause.
class Error : public std::exception {
 public:
  explicit Error(std::string message);
  const char* what() const noexcept override { return message_.c_str(); }
  const std::string& message() const { return message_; }
  std::exception_ptr cause() const { return cause_; }
  std::string stack() const;  // one line for each call; the names are only looked up here

 private:
  std::string message_;
  std::exception_ptr cause_;
  std::array<void*, 24> calls_{};
  int depth_ = 0;
};

// Returns the message of any exception, not only of an Error.
std::string messageOf(const std::exception_ptr& failure);
std::string stackOf(const std::exception_ptr& failure);
std::exception_ptr causeOf(const std::exception_ptr& failure);

// Not inlined, so that a check adds no more than a branch to its caller.
[[noreturn]] void throwNull(std::string_view type);
[[noreturn]] void throwOutOfRange(long index, long size);

}  // namespace TovakCoreLib
