#pragma once
#include "Kelvo/net/GameClient.h"

// How screens ask the server. The points that a reply brings are on the character before the callback runs:
//
//   auto request = make<SelectTeam>();
//   request->teamId = id;
//   NetMsgExtension::Request(request, Callback<SelectTeam::Result&>(*this, &SelectChrWindow::onSelected));
//
// That callback keeps its object, so it has to ask gone() before it touches the screen. Without a game client nothing
// happens.
namespace Kelvo::NetMsgExtension {

void Request(const Ref<NetMsgBase>& request);  // nobody waits for the reply

// For who takes a message itself: the points that it brings.
void applyPoints(const NetMsgResult& reply);

// For all below: `with` is the client to ask, or none for the current one.
void RequestReply(Ref<NetMsgBase> request, int replyCode, GameClient::ReplyCallback callback, ErrorCallback onErr,
                  int timeoutMs, bool withLock, Live<GameClient> with = nullptr);

template <class M>
void Request(const Ref<M>& request, Callback<typename M::Result&> callback, ErrorCallback onErr = {}, int timeoutMs = 0,
             Live<GameClient> with = nullptr) {
  using R = typename M::Result;
  auto reply = [callback](NetMsgResult& result) {
    if (callback) callback(static_cast<R&>(result));
  };
  RequestReply(request, R::Code, reply, onErr, timeoutMs, false, with);
}

// The player can press nothing until the reply is there, for 5 seconds at most.
template <class M>
void RequestWithLock(const Ref<M>& request, Callback<typename M::Result&> callback, ErrorCallback onErr = {},
                     int timeoutMs = 0) {
  using R = typename M::Result;
  auto reply = [callback](NetMsgResult& result) {
    if (callback) callback(static_cast<R&>(result));
  };
  RequestReply(request, R::Code, reply, onErr, timeoutMs, true);
}

// For routines: co_await RequestCoroutine(request, callback). Ends also when no reply comes.
Handle RequestCoroutine(Ref<NetMsgBase> request, int replyCode, GameClient::ReplyCallback callback);
template <class M>
Handle RequestCoroutine(const Ref<M>& request, Callback<typename M::Result&> callback) {
  using R = typename M::Result;
  return RequestCoroutine(request, R::Code, [callback](NetMsgResult& result) {
    if (callback) callback(static_cast<R&>(result));
  });
}

}  // namespace Kelvo::NetMsgExtension
