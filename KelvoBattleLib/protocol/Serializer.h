#pragma once
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

// Converts a single record to bytes and back; the record may be null. Tables keep their rows in this form until they
// are needed.
template <class T>
struct Serializer {
  static std::vector<uint8_t> serialize(Ref<T> info) {
    std::vector<uint8_t> bytes;
    SynchronizerMem writer(&bytes);
    writer("info", info);
    writer.finish();
    return bytes;
  }
  // Returns null and logs the error if the bytes can't be read.
  static Ref<T> deserialize(const Segment& bytes) {
    try {
      Ref<T> info;
      SynchronizerMem reader(bytes);
      reader("info", info);
      return info;
    } catch (const std::exception&) {
      Logger::exception();
      return nullptr;
    }
  }
};

}  // namespace KelvoBattleLib
