/*
 * Posts an encoded message to a path below serverAddress and passes the decoded reply to the
 * callback, which isn't called if the transfer or decoding fails.
 */
#include "Kelvo/net/WebClient.h"

#include "Kelvo/net/WebClientExtension.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

void WebClient::RequestWeb(const Text& restapi, const Ref<NetMsgBase>& message, Reply callback) {
  start(DoRequestWeb(serverAddress + restapi, message, std::move(callback)));
}

// Takes its parameters by value, since the coroutine goes on after RequestWeb() has returned and
// references could dangle.
Routine WebClient::DoRequestWeb(Text address, Ref<NetMsgBase> message, Reply callback) {
  auto request = make<HttpRequest>(address, "POST");
  auto frame = SerializerHelper::encode(*message);
  request->body = {.content = Bytes(frame.begin(), frame.end()), .type = "application/x-www-form-urlencoded"};
  co_await WebClientExtension::fetch(request);
  try {
    if (!request->error().isEmpty()) throw Error(request->error().str());
    ByteView answer = request->data();
    auto reply = SerializerHelper::decode(TypeSet::Messages, answer).as<NetMsgResult>();
    // A ServerError ends the request without a callback or a log entry.
    if (!reply.as<ServerError>()) callback(reply);
  } catch (...) {
    Logger::exception("When requesting " + address.str());
  }
}

}  // namespace Kelvo
