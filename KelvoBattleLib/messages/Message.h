#pragma once
#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/ByteView.h"

namespace KelvoBattleLib {

struct INetMsgSession;
struct PointElem;

// Base of all messages. A message's own list names its own fields; the head that all of its kind have comes first on
// the wire. So one message may extend another and put base<BuyItem>(this) where its fields belong.
struct Message : Record {
  virtual void syncHead(ISynchronizer& s) = 0;
  void syncWhole(ISynchronizer& s) final {
    syncHead(s);
    sync(s);
  }
};

// From the client. Stamped immediately before it is sent.
struct NetMsgBase : Message {
  Secret<Text> deviceId;
  Secret<int> authKey;
  int packetIdx = 0;

  virtual bool IsLobbyMsg() const { return false; }
  void syncHead(ISynchronizer& s) override;
};

// From the server.
struct NetMsgResult : Message {
  List<Ref<PointElem>> points = empty;  // what the server has added and taken with this message

  void syncHead(ISynchronizer& s) override;
};

struct NetMsgResponse : NetMsgResult {
  int reqPacketIdx = -1;  // of the request that it answers

  void syncHead(ISynchronizer& s) override;
};

struct GuildMsgResult : NetMsgResponse {
  uint64_t guildId = 0;

  void syncHead(ISynchronizer& s) override;
};

// Base of messages: struct CombineItem : Request<1323>, or Request<1186, BuyItem> to extend another message.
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
struct GuildResult : Coded<code, GuildMsgResult> {};  // replies and pushes
// Part of signing in and of staying connected, not of the game.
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

// What counts of bytes that came with their length; throws when it can't be true.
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
