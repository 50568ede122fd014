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

// `with` is the client to ask, or none for the current one.
void RequestReply(Ref<NetMsgBase> request, int replyCode, GameClient::ReplyCallback callback, ErrorCallback onErr,
                  int timeoutMs, Live<GameClient> with);
template <class M>
void Request(const Ref<M>& request, Callback<typename M::Result&> callback, ErrorCallback onErr = {}, int timeoutMs = 0,
             Live<GameClient> with = nullptr) {
  using R = typename M::Result;
  auto reply = [callback](NetMsgResult& result) {
    if (callback) callback(static_cast<R&>(result));
  };
  RequestReply(request, R::Code, reply, onErr, timeoutMs, with);
}

// The player can press nothing until the reply is there, and until the work that the callback may return is done, for
// 5 seconds at most.
using LockedCallback = std::function<Ref<AsyncOp>(NetMsgResult&)>;
void RequestReplyWithLock(Ref<NetMsgBase> request, int replyCode, LockedCallback callback, ErrorCallback onErr,
                          int timeoutMs);
template <class M>
void RequestWithLock(const Ref<M>& request, Callback<typename M::Result&> callback, ErrorCallback onErr = {},
                     int timeoutMs = 0) {
  using R = typename M::Result;
  auto reply = [callback](NetMsgResult& result) {
    if (callback) callback(static_cast<R&>(result));
    return nullptr;
  };
  RequestReplyWithLock(request, R::Code, reply, onErr, timeoutMs);
}
template <class M, class F>
  requires std::convertible_to<std::invoke_result_t<F&, typename M::Result&>, Ref<AsyncOp>>
void RequestWithLock(const Ref<M>& request, F callback, ErrorCallback onErr = {}, int timeoutMs = 0) {
  using R = typename M::Result;
  auto reply = [callback](NetMsgResult& result) { return callback(static_cast<R&>(result)); };
  RequestReplyWithLock(request, R::Code, reply, onErr, timeoutMs);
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
