/*
 * Protects frames with trailers and a stream cipher. Outgoing packets get a running number (client
 * side only), then a checksum, and are encrypted behind the header; incoming ones are decrypted
 * and lose the trailers in reverse order. Files get two checksums and no number. A shield without
 * a session acts as the client side, one with a session as the server side.
 */
#include "KelvoBattleLib/protocol/Shields.h"

#include <algorithm>
#include <bit>
#include <fstream>
#include <numeric>

#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Hash.h"
#include "TovakCoreLib/util/Json.h"

namespace KelvoBattleLib {

RECORDS(ShieldSettings)

Ref<ShieldSettings> loadShieldSettings(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw Error("can't read " + path);
  auto settings = make<ShieldSettings>();
  fromJson(std::string(std::istreambuf_iterator<char>(file), {}), *settings);
  return settings;
}

// --- cipher

StreamCipher::StreamCipher(const Text& key, int step, bool rotates) : step_(step), rotates_(rotates) {
  auto units = key.utf16();
  if (units.empty()) throw Error("the shield has no key");
  std::iota(state_.begin(), state_.end(), 0);
  uint8_t j = 0;
  for (int i = 0; i < 256; ++i) {
    // Short keys repeat, and the sum wraps at 256, so only the low byte of each UTF-16 unit
    // counts.
    j += uint8_t(state_[i] + units[i % units.size()]);
    std::swap(state_[i], state_[j]);
  }
}

template <class Transform>
void StreamCipher::transform(std::span<uint8_t> bytes, Transform change) const {
  // Works on a copy, so each call starts from the same state and frames can be decrypted
  // independently.
  auto s = state_;
  uint8_t i = 0, j = 0;
  for (auto& byte : bytes) {
    i += uint8_t(step_);
    j += s[i];
    std::swap(s[i], s[j]);
    uint8_t k = s[s[uint8_t(s[i] + s[j])]];  // the format needs this double lookup
    // With rotation, the low three bits of the key byte also give the number of bits to turn: 0xB5
    // turns by 5.
    byte = change(byte, k, rotates_ ? k & 7 : 0);
  }
}

void StreamCipher::encipher(std::span<uint8_t> bytes) const {
  // Deciphering has to undo these steps in reverse: with b = 1 and k = 2, 1 ^ 2 = 3 is turned left
  // by 2 to 12; turning right gives 3, and 3 ^ 2 = 1.
  transform(bytes, [](uint8_t b, uint8_t k, int turn) { return std::rotl(uint8_t(b ^ k), turn); });
}
void StreamCipher::decipher(std::span<uint8_t> bytes) const {
  transform(bytes, [](uint8_t b, uint8_t k, int turn) { return uint8_t(std::rotr(b, turn) ^ k); });
}

// --- trailers

static std::span<uint8_t> afterHeader(Frame& frame) {
  // The minimum keeps the start inside frames shorter than a header.
  return std::span(frame).subspan(std::min(frameHeaderSize, frame.size()));
}

static void append(Frame& frame, ByteView trailer) { frame.insert(frame.end(), trailer.begin(), trailer.end()); }

// Removes the trailer. Returns true if it matches what "seal" calculates for the remaining frame.
template <class Seal>
static bool take(Frame& frame, Seal seal) {
  // Only the type is taken from "seal", which isn't called here; its array size is the trailer's
  // length.
  decltype(seal(frame)) trailer;
  if (frame.size() < trailer.size()) return false;
  std::copy(frame.end() - trailer.size(), frame.end(), trailer.begin());
  // Has to happen before "seal" is called, since a trailer covers only the bytes before it.
  frame.resize(frame.size() - trailer.size());
  return trailer == seal(frame);
}

static std::array<uint8_t, 4> bytesOf(uint32_t number) {
  // Lowest byte first: 0x12345678 becomes 78 56 34 12.
  return {uint8_t(number), uint8_t(number >> 8), uint8_t(number >> 16), uint8_t(number >> 24)};
}
static std::array<uint8_t, 4> crcOf(const Frame& frame) { return bytesOf(crc32(frame)); }
static std::array<uint8_t, 4> adlerOf(const Frame& frame) { return bytesOf(adler32(frame)); }
static std::array<uint8_t, 16> md5Of(const Frame& frame) { return md5(frame).bytes; }

// --- packets

PacketShield::PacketShield(const ShieldSettings& settings, const INetMsgSession* session)
    : session_(session), md5_(settings.packetMd5), cipher_(settings.packetKey.reveal(), settings.packetStep, false) {}

Refusals PacketShield::OutBound(Frame& frame) {
  std::lock_guard lock(mutex_);
  size_t length = frame.size() + (!session_ ? 4 : 0) + (md5_ ? 16 : 4);
  // Refuses before a number is used or the frame is changed, so the next frame stays in sequence.
  if (length > maxFrameLength) return {"Verification"};

  // The receiver accepts only the next number, so frames have to be sent in the order in which
  // they got theirs.
  if (!session_) append(frame, bytesOf(number_++));
  if (md5_)
    append(frame, md5Of(frame));
  else
    append(frame, crcOf(frame));
  cipher_.encipher(afterHeader(frame));
  setLength(frame, length);  // set last, since the checksum covers the length of the plain frame
  return {};
}

Refusals PacketShield::InBound(Frame& frame) {
  std::lock_guard lock(mutex_);
  Refusals refusals;
  auto check = [&](std::string_view step, bool sound) {
    if (!sound) refusals.push_back(step);
  };

  size_t trailers = (session_ ? 4 : 0) + (md5_ ? 16 : 4);
  bool fits = frame.size() >= frameHeaderSize + trailers && getLength(frame) == frame.size();
  // Restores the plain length, which the sender's checksum covers.
  if (fits) setLength(frame, frame.size() - trailers);
  check("Verification", fits);

  cipher_.decipher(afterHeader(frame));

  check("Checksum", md5_ ? take(frame, md5Of) : take(frame, crcOf));

  if (session_) {
    bool next = take(frame, [&](const Frame&) { return bytesOf(number_); });
    // Moves on only for a matching number, even if the checksum has failed, so a repeated frame
    // doesn't disturb the count.
    if (next) ++number_;
    check("Sequence", next);
  }
  return refusals;
}

void PacketShield::ResetIOBound() {
  std::lock_guard lock(mutex_);
  number_ = 0;
}

// --- files

FileShield::FileShield(const ShieldSettings& settings) : cipher_(settings.fileKey.reveal(), settings.fileStep, true) {}

void FileShield::Encode(Frame& file) const {
  // The order matters: the second checksum also covers the first.
  append(file, crcOf(file));
  append(file, adlerOf(file));
  cipher_.encipher(afterHeader(file));
}

bool FileShield::Decode(Frame& file, std::string_view name) const {
  bool sound = true;
  cipher_.decipher(afterHeader(file));
  // Last added, first removed. The loop goes on after a failure, so one file can log two errors.
  for (auto hash : {adlerOf, crcOf}) {
    if (take(file, hash)) continue;
    Logger::error(format("OnErrorFileShield(rule=Checksum, name={0})", name));
    sound = false;
  }
  return sound;
}

}  // namespace KelvoBattleLib
