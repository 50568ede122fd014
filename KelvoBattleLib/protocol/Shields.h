#pragma once
#include <mutex>

#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/protocol/Frame.h"

namespace KelvoBattleLib {

struct INetMsgSession;

// Keys and checksums for frames and data files. Client, servers and the tools that write data files need the same
// values.
struct ShieldSettings : Record {
  bool packetMd5 = false;  // true uses MD5 instead of CRC-32
  int packetStep = 1;
  Secret<Text> packetKey;
  int fileStep = 1;
  Secret<Text> fileKey;
  Secret<Text> tokenKey;  // signs the parameters of web pages
  FIELDS(packetMd5, packetStep, packetKey, fileStep, fileKey, tokenKey)
};
Ref<ShieldSettings> loadShieldSettings(const std::string& path);

// Hides data from casual readers. It starts from the same state for each frame, which peers rely on, so it gives no
// protection against anyone who knows the program.
class StreamCipher {
 public:
  // If "rotates" is true, the bits of each byte are rotated as well.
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

// Names of the checks that have refused a frame; empty if it is valid.
using Refusals = std::vector<std::string_view>;

// Seals the frames of one connection. Adds a running number (only from the client) and a checksum, and encrypts
// everything behind the header. The length in the header includes the added bytes.
class PacketShield {
 public:
  // If the sealed frame would exceed its 16-bit length, returns a refusal and doesn't use up a running number.
  Refusals OutBound(Frame& frame);
  // Runs all checks, even if one has failed. Removes the bytes that the sender's shield has added.
  Refusals InBound(Frame& frame);
  void ResetIOBound();  // for a new connection
  // The session whose messages a server reads with this shield; null on a client.
  const INetMsgSession* session() const { return session_; }

 protected:
  PacketShield(const ShieldSettings& settings, const INetMsgSession* session);

 private:
  const INetMsgSession* const session_;
  const bool md5_;
  const StreamCipher cipher_;
  std::mutex mutex_;  // frames are sent and received on different threads
  uint32_t number_ = 0;
};
struct ClientPacketShield : PacketShield {
  explicit ClientPacketShield(const ShieldSettings& settings) : PacketShield(settings, nullptr) {}
};
// Shield for one session on a server. Until the session has signed in, only sign-in messages and pings are accepted.
struct ServerPacketShield : PacketShield {
  ServerPacketShield(const ShieldSettings& settings, const INetMsgSession& session)
      : PacketShield(settings, &session) {}
};

// Seals data files: adds two checksums and encrypts everything but the first 4 bytes.
class FileShield {
 public:
  explicit FileShield(const ShieldSettings& settings);
  static constexpr int AppendedSize = 8;
  void Encode(Frame& file) const;
  // Removes the checksums. Returns false and logs an error if one of them is wrong.
  bool Decode(Frame& file, std::string_view name) const;

 private:
  const StreamCipher cipher_;
};

}  // namespace KelvoBattleLib
