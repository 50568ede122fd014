#include "KelvoBattleLib/protocol/SerializerHelper.h"

#include <algorithm>

#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

static Frame plainFrame(Record& record) {
  int code = codeOf(record);
  Frame frame(frameHeaderSize);
  SynchronizerMem writer(&frame);
  record.syncWhole(writer);
  writer.finish();
  if (frame.size() > maxFrameLength) {
    Logger::error(format("a frame of type {0} can't hold {1} bytes", code, frame.size()));
    return {};
  }
  setLength(frame, frame.size());
  frame[2] = uint8_t(code);
  frame[3] = uint8_t(code >> 8);
  return frame;
}

static void report(const Refusals& refusals, int code, size_t length, const INetMsgSession* session, bool inbound) {
  for (auto rule : refusals) {
    Logger::error(format("OnErrorPacketShield(rule={0}, sessionIdx={1}, inbound={2})", rule,
                         session ? std::to_string(session->sessionIdx()) : "", inbound));
    if (SerializerHelper::onErrorPacketShield) SerializerHelper::onErrorPacketShield({rule, code, length, inbound});
  }
}

static Frame shielded(Frame frame, PacketShield* shield) {
  if (frame.empty() || !shield) return frame;
  auto refusals = shield->OutBound(frame);
  report(refusals, getPtIdx(frame), frame.size(), nullptr, false);
  return refusals.empty() ? std::move(frame) : Frame();
}

Frame SerializerHelper::encode(Record& record, PacketShield* shield) { return shielded(plainFrame(record), shield); }

Frame SerializerHelper::encodeData(Record& record, const FileShield& shield) {
  auto frame = plainFrame(record);
  if (!frame.empty()) shield.Encode(frame);
  return frame;
}

// Cuts the first frame out of the bytes, with what its length doesn't count.
static Frame takeFrame(ByteView& bytes, size_t appended) {
  auto all = std::exchange(bytes, {});
  size_t length = all.size() < frameHeaderSize ? 0 : getLength(all);
  if (length < frameHeaderSize || length + appended > all.size())
    throw Error(format("len error!! {0} of {1} bytes", length + appended, all.size()));
  bytes = all.subspan(length + appended);
  return Frame(all.begin(), all.begin() + length + appended);
}

static Ref<Record> read(TypeSet set, const Frame& frame) {
  int code = getPtIdx(frame);
  auto* type = findType(set, code);
  if (!type) throw Error(format("unknown type code {0}", code));
  auto record = type->make();
  SynchronizerMem reader(ByteView(frame).subspan(frameHeaderSize));
  record->syncWhole(reader);
  return record;
}

Ref<Record> SerializerHelper::decode(TypeSet set, ByteView& bytes, PacketShield* shield,
                                     const INetMsgSession* session) {
  if (bytes.empty()) return nullptr;
  auto frame = takeFrame(bytes, 0);
  if (shield) {
    int code = getPtIdx(frame);
    auto length = frame.size();
    auto refusals = shield->InBound(frame);
    report(refusals, code, length, session, true);
    if (!refusals.empty()) return nullptr;
  }
  auto record = read(set, frame);
  if (session && set == TypeSet::Messages && Filter(static_cast<Message&>(*record), *session)) {
    Logger::warning(format("session {0} hasn't signed in: {1} dropped", session->sessionIdx(), getPtIdx(frame)));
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

bool SerializerHelper::Filter(const Message& message, const INetMsgSession& session) {
  constexpr int open[] = {241, 243, 247, 1509};  // Auth, AuthToGameServer, Ping, AuthToGlobalServer
  return !session.isAuthd() && std::ranges::find(open, message.typeCode()) == std::end(open);
}

}  // namespace KelvoBattleLib
