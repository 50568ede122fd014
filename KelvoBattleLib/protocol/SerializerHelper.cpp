/*
 * Turns records into frames and frames into records. Writing builds a plain frame, checks its
 * length and lets a shield add its trailer and encrypt it. Reading goes the other way: the frame
 * is cut from the buffer, the shield checks and decrypts it, and the type code selects the record
 * to create. The buffer moves on before any check, so a refused or unreadable frame doesn't block
 * the one behind it.
 */
#include "KelvoBattleLib/protocol/SerializerHelper.h"

#include "KelvoBattleLib/messages/session/ConnectionMessages.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

static Frame plainFrame(Record& record) {
  int code = codeOf(record);
  // Reserves the header, which is filled in last because the length is known only after the body
  // has been written.
  Frame frame(frameHeaderSize);
  SynchronizerMem writer(&frame);
  record.syncWithHeader(writer);
  writer.finish();
  setLength(frame, frame.size());
  frame[2] = uint8_t(code);
  frame[3] = uint8_t(code >> 8);
  return frame;
}

// Logs no other data of the frame, since it is already decrypted and contains keys.
static void report(const Refusals& refusals, int code, size_t length, const INetMsgSession* session, bool inbound) {
  for (auto rule : refusals)
    Logger::error(format("OnErrorPacketShield(rule={0}, sessionIdx={1}, inbound={2}, type={3}, length={4})", rule,
                         session ? std::to_string(session->sessionIdx()) : "", inbound, code, length));
}

static std::string tooLong(const Frame& frame) {
  return format("a frame of type {0} can't hold {1} bytes", getPtIdx(frame), frame.size());
}

Frame SerializerHelper::encode(Record& record, PacketShield* shield) {
  auto frame = plainFrame(record);
  if (frame.size() > maxFrameLength) {
    Logger::error(tooLong(frame));
    return {};
  }
  if (!shield) return frame;
  auto refusals = shield->OutBound(frame);
  report(refusals, getPtIdx(frame), frame.size(), shield->session(), false);
  // A refused frame may be incomplete, so the caller gets an empty one instead.
  return refusals.empty() ? std::move(frame) : Frame();
}

Frame SerializerHelper::encodeData(Record& record, const FileShield& shield) {
  auto frame = plainFrame(record);
  if (frame.size() > maxFrameLength) throw Error(tooLong(frame));
  shield.Encode(frame);
  return frame;
}

// Removes the first frame from the bytes, together with the bytes behind it that its length doesn't count.
static Frame takeFrame(ByteView& bytes, size_t appended) {
  // Empties the caller's view first, so that nothing is left to read if the length turns out to be
  // wrong.
  auto all = std::exchange(bytes, {});
  // A length of 0 stands for an incomplete header and fails the next check.
  size_t length = all.size() < frameHeaderSize ? 0 : getLength(all);
  if (length < frameHeaderSize || length + appended > all.size())
    throw LostFrameError(format("len error!! {0} of {1} bytes", length + appended, all.size()));
  bytes = all.subspan(length + appended);
  return Frame(all.begin(), all.begin() + length + appended);
}

static Ref<Record> read(TypeSet set, const Frame& frame) {
  int code = getPtIdx(frame);
  auto* type = findType(set, code);
  if (!type) throw Error(format("unknown type code {0}", code));
  auto record = type->make();
  SynchronizerMem reader(ByteView(frame).subspan(frameHeaderSize));
  record->syncWithHeader(reader);
  return record;
}

Ref<Record> SerializerHelper::decode(TypeSet set, ByteView& bytes, PacketShield* shield) {
  if (bytes.empty()) return nullptr;
  auto frame = takeFrame(bytes, 0);
  auto* session = shield ? shield->session() : nullptr;
  if (shield) {
    // Taken before the shield runs, because it cuts off trailers, and from a very short frame even
    // header bytes.
    int code = getPtIdx(frame);
    auto length = frame.size();
    auto refusals = shield->InBound(frame);
    report(refusals, code, length, session, true);
    if (!refusals.empty()) return nullptr;
  }
  auto record = read(set, frame);
  // Runs after reading, since the decision depends on the message's type. The cast is valid only
  // for the message set, so that test has to come first.
  if (session && set == TypeSet::Messages && Filter(static_cast<Message&>(*record), *session)) {
    Logger::warning(
        format("Session {0} hasn't signed in: dropped message {1}", session->sessionIdx(), getPtIdx(frame)));
    return nullptr;
  }
  return record;
}

Ref<Record> SerializerHelper::decodeData(std::string_view name, TypeSet set, ByteView& bytes,
                                         const FileShield& shield) {
  if (bytes.empty()) return nullptr;
  auto frame = takeFrame(bytes, FileShield::AppendedSize);
  if (shield.Decode(frame, name)) return read(set, frame);
  Logger::error("FAILED TO FILESHIELD DECODE! : " + std::string(name));
  return nullptr;
}

template <class... T>
static bool isOneOf(const Message& message) {
  // The pointer form of the cast gives null for another type instead of throwing.
  return (dynamic_cast<const T*>(&message) || ...);
}

bool SerializerHelper::Filter(const Message& message, const INetMsgSession& session) {
  return !session.isAuthd() && !isOneOf<Auth, AuthToGameServer, AuthToGlobalServer, Ping>(message);
}

}  // namespace KelvoBattleLib
