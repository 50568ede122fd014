#pragma once
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

// A record on its own as bytes and back, absent ones too; so tables keep their rows until somebody asks for them.
template <class T>
struct Serializer {
  static std::vector<uint8_t> serialize(Ref<T> info) {
    std::vector<uint8_t> bytes;
    SynchronizerMem writer(&bytes);
    writer("info", info);
    writer.finish();
    return bytes;
  }
  // None, and lines in the log, for bytes that can't be read.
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
