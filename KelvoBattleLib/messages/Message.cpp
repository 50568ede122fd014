/*
 * Syncs the heads that precede a message's own fields, and takes a counted part out of a byte
 * buffer. The heads build on each other: a guild result calls the head of a reply, which in turn
 * calls that of a plain result.
 */
#include "KelvoBattleLib/messages/Message.h"

#include "KelvoBattleLib/model/RewardRecords.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

void NetMsgBase::syncHead(ISynchronizer& s) { s.all("deviceId, authKey, packetIdx", deviceId, authKey, packetIdx); }

void NetMsgResult::syncHead(ISynchronizer& s) { s("points", points); }

// A reply's head is reqPacketIdx followed by points, and a guild result adds guildId after both.
// Since the same calls read and write, changing their order changes the layout that the other side
// has to understand.
void NetMsgResponse::syncHead(ISynchronizer& s) {
  s("reqPacketIdx", reqPacketIdx);
  NetMsgResult::syncHead(s);
}

void GuildMsgResult::syncHead(ISynchronizer& s) {
  NetMsgResponse::syncHead(s);
  s("guildId", guildId);
}

ByteView counted(const Bytes& buf, int length) {
  // A buffer of 8 bytes accepts lengths from 0 to 8; a length of 9 throws "8 bytes instead of 9".
  // Negative values must be refused before the cast to size_t, which would turn -1 into a huge
  // count.
  if (length < 0 || length > buf.size()) throw Error(format("{0} bytes instead of {1}", buf.size(), length));
  return ByteView(buf.data(), size_t(length));
}

}  // namespace KelvoBattleLib
