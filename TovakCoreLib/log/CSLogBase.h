#pragma once
#include <cstdint>
#include <string_view>

namespace TovakCoreLib {

// A log record of named values. An ObjectPool can reuse it.
struct CSLogBase {
  virtual ~CSLogBase() = default;
  virtual std::string_view getLogType() const = 0;
  virtual void clear() = 0;
  virtual void addData(std::string_view key, int32_t val) = 0;
  virtual void addData(std::string_view key, std::string_view val) = 0;
  virtual void addData(std::string_view key, bool val) = 0;
  virtual void addData(std::string_view key, uint64_t val) = 0;
  virtual void addData(std::string_view key, float val) = 0;
};

}  // namespace TovakCoreLib
