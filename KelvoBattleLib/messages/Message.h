#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/ByteView.h"

namespace KelvoBattleLib {

struct INetMsgSession;
struct PointElem;

// Base of all messages. The field list of a message has only its own fields; the head that all messages of its kind
// have is written first. So a message can extend another one, and place base<BuyItem>(this) where the fields of that
// one belong.
struct Message : Record {
  virtual void syncHead(ISynchronizer& s) = 0;
  void syncWithHeader(ISynchronizer& s) final {
    syncHead(s);
    sync(s);
  }
};

// Base of requests from the client. These members are set immediately before sending.
struct NetMsgBase : Message {
  Secret<Text> deviceId;
  Secret<int> authKey;
  int packetIdx = 0;

  virtual bool IsLobbyMsg() const { return false; }
  void syncHead(ISynchronizer& s) override;
};

// Base of all messages from the server.
struct NetMsgResult : Message {
  List<Ref<PointElem>> points = empty;  // points that the server has added or taken with this message

  void syncHead(ISynchronizer& s) override;
};

struct NetMsgResponse : NetMsgResult {
  int reqPacketIdx = -1;  // packetIdx of the request; -1 if there was none

  void syncHead(ISynchronizer& s) override;
};

struct GuildMsgResult : NetMsgResponse {
  uint64_t guildId = 0;

  void syncHead(ISynchronizer& s) override;
};

// Bases of messages: struct CombineItem : Request<1323>, or Request<1186, BuyItem> to extend another message.
template <int code, class Base>
struct Coded : Base {
  TYPE_CODE(code)
};
template <int code, class Base = NetMsgBase>
struct Request : Coded<code, Base> {};
template <int code, class Base = NetMsgResponse>
struct Reply : Coded<code, Base> {};
template <int code, class Base = NetMsgResult>
struct Push : Coded<code, Base> {};
template <int code>
struct GuildResult : Coded<code, GuildMsgResult> {};  // for replies and pushes
// Request for signing in or for keeping the connection, not for the game itself.
template <int code>
struct LobbyRequest : Coded<code, NetMsgBase> {
  bool IsLobbyMsg() const override { return true; }
};

template <class R>
Ref<R> replyTo(const NetMsgBase& request) {
  auto reply = make<R>();
  reply->reqPacketIdx = request.packetIdx;
  return reply;
}

// Returns the first "length" bytes of the buffer. Throws if it has fewer.
ByteView counted(const Bytes& buf, int length);

// A player's connection, as a server sees it.
struct INetMsgSession {
  virtual ~INetMsgSession() = default;
  virtual uint64_t id() const = 0;
  virtual uint32_t sessionIdx() const = 0;
  virtual bool isAuthd() const = 0;
  virtual void Close() = 0;
  virtual void Send(const Ref<NetMsgResult>& message) = 0;
  virtual void AddToSection(uint64_t battleStateId, int x, int y) = 0;
  virtual void LeaveSection(uint64_t battleStateId, int x, int y) = 0;
};

}  // namespace KelvoBattleLib
