#pragma once
#include <vector>

#include "TovakCoreLib/base/ByteView.h"

namespace KelvoBattleLib {
using TovakCoreLib::ByteView;

// Serialized record, as sent over the network or stored in a file: 2 bytes length, 2 bytes type code, then the fields.
using Frame = std::vector<uint8_t>;
constexpr size_t frameHeaderSize = 4;
constexpr size_t maxFrameLength = 65535;

inline size_t getLength(ByteView frame) { return frame[0] | frame[1] << 8; }
inline int getPtIdx(ByteView frame) { return frame[2] | frame[3] << 8; }
inline void setLength(Frame& frame, size_t length) {
  frame[0] = uint8_t(length);
  frame[1] = uint8_t(length >> 8);
}
// Returns true if the first frame is complete, or if its length is too small to be valid.
inline bool checkLength(ByteView bytes) { return bytes.size() >= frameHeaderSize && bytes.size() >= getLength(bytes); }

}  // namespace KelvoBattleLib
