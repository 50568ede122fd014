#pragma once
#include "Kelvo/net/GameClient.h"

// Sends requests to the server. The reply is passed to a method, or to a function whose first parameter is the object:
//
//   auto request = make<LevelUpPet>();
//   request->petId = id;
//   NetMsgExtension::Request(request, *this, &PetWindow::onLevelUp);
//   NetMsgExtension::Request(request, *this, [id](PetWindow& self, auto& reply) { self.show(id, reply.level); });
//
// An error callback of the same form and a time limit in milliseconds may follow. The client itself shows errors that
// the server reports. The object stays in memory until one of the callbacks runs, so check isDestroyed() before using
// the screen. Without an object, the function must not capture anything. The points in a reply are added to the
// character before the callback runs. Without a game client, nothing happens.
namespace Kelvo::NetMsgExtension {

void Request(const Ref<NetMsgBase>& request);  // ignores the reply

// Adds the points in a message to the character. Only needed for messages that aren't passed to a callback of
// Request().
void applyPoints(const NetMsgResult& reply);

// A reply to RequestWithLock() may return this, started, to keep the screen locked until a double tap has ended.
// Replies that spend crystals do so by themselves.
Routine waitForDoubleTap();

namespace detail {

using OnReply = std::function<Ref<AsyncOp>(NetMsgResult&)>;
void ask(const Ref<NetMsgBase>& request, int replyCode, OnReply onReply, ErrorCallback onErr, int timeoutMs,
         Live<GameClient> with);
void askWithLock(const Ref<NetMsgBase>& request, int replyCode, OnReply onReply, ErrorCallback onErr, int timeoutMs);
Handle askAndWait(const Ref<NetMsgBase>& request, int replyCode, OnReply onReply, int timeoutMs);

template <class M>
constexpr int replyCode() {
  static_assert(std::derived_from<typename M::Result, NetMsgResponse>, "this message is never answered");
  return M::Result::Code;
}

// A function that captures nothing, or a Callback passed on by the caller.
template <class F, class Arg>
concept Alone = std::same_as<F, std::nullptr_t> || std::same_as<F, Callback<Arg>> || Captureless<F>;

template <class R, class F, class... X>
OnReply onReply(F function, Ref<X>... object) {
  if constexpr (std::same_as<F, std::nullptr_t>)
    return [](NetMsgResult&) { return nullptr; };
  else
    return [=](NetMsgResult& result) mutable -> Ref<AsyncOp> {
      static_assert(std::is_invocable_v<F&, X&..., R&>, "onReply must accept this message's Result");
      auto& reply = static_cast<R&>(result);
      if constexpr (std::same_as<F, Callback<R&>>)
        if (!function) return nullptr;
      if constexpr (std::convertible_to<std::invoke_result_t<F&, X&..., R&>, Ref<AsyncOp>>) {
        return std::invoke(function, *object..., reply);
      } else {
        std::invoke(function, *object..., reply);
        return nullptr;
      }
    };
}
template <class F, class X>
ErrorCallback onError(F function, Ref<X> object) {
  if constexpr (std::same_as<F, std::nullptr_t>)
    return {};
  else
    return [=](const ReqError& error) mutable { std::invoke(function, *object, error); };
}

}  // namespace detail

// `with` is the client that sends the request, or null for the current one.
template <class M, std::derived_from<Object> X, class F, class E = std::nullptr_t>
void Request(const Ref<M>& request, X& object, F onReply, E onErr = {}, int timeoutMs = 0,
             Live<GameClient> with = nullptr) {
  Ref<X> held(&object);
  detail::ask(request, detail::replyCode<M>(), detail::onReply<typename M::Result>(onReply, held),
              detail::onError(onErr, held), timeoutMs, with);
}
template <class M, detail::Alone<typename M::Result&> F, detail::Alone<const ReqError&> E = std::nullptr_t>
void Request(const Ref<M>& request, F onReply, E onErr = {}, int timeoutMs = 0, Live<GameClient> with = nullptr) {
  detail::ask(request, detail::replyCode<M>(), detail::onReply<typename M::Result>(onReply), onErr, timeoutMs, with);
}

// Blocks all input until the reply has been handled, including any asynchronous operation that its callback returns,
// but for at most 5 seconds. If the same request is made again after that, it isn't sent twice: the new callbacks
// receive the reply to the first one, so that the player pays only once. Then all open windows are redrawn, unless the
// request was sent by a redraw.
template <class M, std::derived_from<Object> X, class F, class E = std::nullptr_t>
void RequestWithLock(const Ref<M>& request, X& object, F onReply, E onErr = {}, int timeoutMs = 0) {
  Ref<X> held(&object);
  detail::askWithLock(request, detail::replyCode<M>(), detail::onReply<typename M::Result>(onReply, held),
                      detail::onError(onErr, held), timeoutMs);
}
template <class M, detail::Alone<typename M::Result&> F = std::nullptr_t,
          detail::Alone<const ReqError&> E = std::nullptr_t>
void RequestWithLock(const Ref<M>& request, F onReply = {}, E onErr = {}, int timeoutMs = 0) {
  detail::askWithLock(request, detail::replyCode<M>(), detail::onReply<typename M::Result>(onReply), onErr, timeoutMs);
}

// For routines: co_await RequestCoroutine(request, *this, &X::onReply). Also ends if there is no reply.
template <class M, std::derived_from<Object> X, class F>
Handle RequestCoroutine(const Ref<M>& request, X& object, F onReply, int timeoutMs = 0) {
  return detail::askAndWait(request, detail::replyCode<M>(),
                            detail::onReply<typename M::Result>(onReply, Ref<X>(&object)), timeoutMs);
}
template <class M, detail::Alone<typename M::Result&> F = std::nullptr_t>
Handle RequestCoroutine(const Ref<M>& request, F onReply = {}, int timeoutMs = 0) {
  return detail::askAndWait(request, detail::replyCode<M>(), detail::onReply<typename M::Result>(onReply), timeoutMs);
}

}  // namespace Kelvo::NetMsgExtension
