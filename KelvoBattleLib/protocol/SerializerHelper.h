#pragma once
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

// Behind a wrong length no further frame can be found: the link has to be closed.
struct LostFrameError : Error {
  using Error::Error;
};

// Records as frames and back.
struct SerializerHelper {
  // Names the layout of the packets; peers with another one don't talk to each other.
  static constexpr std::string_view version = "+lja+xcEFX40lT/Og6Zmrw==";

  // An empty frame, and a line in the log, for what is too long for one. Without a shield the frame is plain.
  static Frame encode(Record& record, PacketShield* shield = nullptr);
  // Throws for what is too long, since a file has nobody who would miss it.
  static Frame encodeData(Record& record, const FileShield& shield);

  // Takes the first frame off `bytes`. None for no bytes, and for a frame that its shield refuses or whose sender has
  // to sign in first. A frame that can't be read throws an Error, and the next one may be read; after a LostFrameError
  // none can.
  static Ref<Record> decode(TypeSet set, ByteView& bytes, PacketShield* shield = nullptr);
  // A data file; its name is for the log.
  static Ref<Record> decodeData(std::string_view name, TypeSet set, ByteView& bytes, const FileShield& shield);

  // Whether a message is to be dropped, since the session hasn't signed in.
  static bool Filter(const Message& message, const INetMsgSession& session);
};

}  // namespace KelvoBattleLib
