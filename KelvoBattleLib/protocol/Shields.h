#pragma once
#include <mutex>

#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/protocol/Frame.h"

namespace KelvoBattleLib {

struct INetMsgSession;

// Keys and checksums of frames and data files. Client, servers and the tools that write data need the same values.
struct ShieldSettings : Record {
  bool packetMd5 = false;  // MD5 in place of CRC-32
  int packetStep = 1;
  Secret<Text> packetKey;
  int fileStep = 1;
  Secret<Text> fileKey;
  Secret<Text> tokenKey;  // signs what web pages ask of a player
  FIELDS(packetMd5, packetStep, packetKey, fileStep, fileKey, tokenKey)
};
Ref<ShieldSettings> loadShieldSettings(const std::string& path);

// Hides bytes from casual readers. It starts afresh with every frame, which peers rely on; this is no protection
// against somebody who knows the program.
class StreamCipher {
 public:
  // With `rotates` each byte is also turned by some bits.
  StreamCipher(const Text& key, int step, bool rotates);
  void encipher(std::span<uint8_t> bytes) const;
  void decipher(std::span<uint8_t> bytes) const;

 private:
  template <class Transform>
  void transform(std::span<uint8_t> bytes, Transform change) const;
  std::array<uint8_t, 256> state_;
  const int step_;
  const bool rotates_;
};

// The steps of a seal that refused a frame; none when it is sound.
using Refusals = std::vector<std::string_view>;

// Seals the frames of one connection: a running number from the client, a checksum, and all behind the header
// enciphered. The frame's length counts what the seal adds.
class PacketShield {
 public:
  // Refuses, and leaves the running number alone, when the frame would outgrow its 16-bit length.
  Refusals OutBound(Frame& frame);
  // Every step runs also after one has refused. What the sender's seal added is taken off.
  Refusals InBound(Frame& frame);
  void ResetIOBound();  // for a new connection
  // Whose messages a server reads with it; none on a client.
  const INetMsgSession* session() const { return session_; }

 protected:
  PacketShield(const ShieldSettings& settings, const INetMsgSession* session);

 private:
  const INetMsgSession* const session_;
  const bool md5_;
  const StreamCipher cipher_;
  std::mutex mutex_;  // frames come in on another thread than they go out
  uint32_t number_ = 0;
};
struct ClientPacketShield : PacketShield {
  explicit ClientPacketShield(const ShieldSettings& settings) : PacketShield(settings, nullptr) {}
};
// Each session has its own, and until it has signed in only the messages for that come through.
struct ServerPacketShield : PacketShield {
  ServerPacketShield(const ShieldSettings& settings, const INetMsgSession& session)
      : PacketShield(settings, &session) {}
};

// Seals data files: two checksums, and all but the first 4 bytes enciphered.
class FileShield {
 public:
  explicit FileShield(const ShieldSettings& settings);
  static constexpr int AppendedSize = 8;
  void Encode(Frame& file) const;
  // Takes the checksums off. False, and lines in the log, when it refuses the file.
  bool Decode(Frame& file, std::string_view name) const;

 private:
  const StreamCipher cipher_;
};

}  // namespace KelvoBattleLib
