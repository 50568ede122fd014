#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

// Thrown for a wrong length. The next frame can't be found then, so the connection has to be closed.
struct LostFrameError : Error {
  using Error::Error;
};

// Converts records to frames and back.
struct SerializerHelper {
  // 16 random bytes in Base64. Peers with different versions refuse to talk to each other.
  static constexpr std::string_view version = "+lja+xcEFX40lT/Og6Zmrw==";

  // Returns an empty frame and logs an error if the record is too long. Without a shield, the frame isn't encrypted.
  static Frame encode(Record& record, PacketShield* shield = nullptr);
  // Throws if the record is too long, as nobody would notice that it is missing in the file.
  static Frame encodeData(Record& record, const FileShield& shield);

  // Removes the first frame from "bytes" and reads it. Returns null if there are no bytes, if the shield refuses the
  // frame, or if the sender has to sign in first. Throws an Error if the frame can't be read. The next frame can still
  // be read then, except after a LostFrameError.
  static Ref<Record> decode(TypeSet set, ByteView& bytes, PacketShield* shield = nullptr);
  // Reads a frame of a data file. The name is only used in the log.
  static Ref<Record> decodeData(std::string_view name, TypeSet set, ByteView& bytes, const FileShield& shield);

  // Returns true if the message has to be dropped because the session hasn't signed in.
  static bool Filter(const Message& message, const INetMsgSession& session);
};

}  // namespace KelvoBattleLib
