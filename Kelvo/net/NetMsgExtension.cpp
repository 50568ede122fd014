#include "Kelvo/net/NetMsgExtension.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/ui/CustomRaycaster.h"
#include "Kelvo/ui/InfoBar.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo::NetMsgExtension {

static constexpr float lockTime = 5;

void applyPoints(const NetMsgResult& reply) {
  if (reply.points.isNone()) return;
  if (auto team = Session::getTeamInfo())
    for (auto& change : reply.points) team->addPoint(change);
  InfoBar::Refresh();
}

void Request(const Ref<NetMsgBase>& request) {
  if (auto client = GameClient::Instance()) client->Request(request, 0, {}, {}, 0);
}

void RequestReply(Ref<NetMsgBase> request, int replyCode, GameClient::ReplyCallback callback, ErrorCallback onErr,
                  int timeoutMs, bool withLock, Live<GameClient> with) {
  auto client = with ? with : GameClient::Instance();
  if (!client) return;
  auto lock = withLock ? LockUI::Lock(lockTime) : nullptr;
  auto unlock = [lock] {
    if (lock) lock->Dispose();
  };
  client->Request(
      request, replyCode,
      [callback, onErr, unlock, withLock](NetMsgResult& reply) {
        applyPoints(reply);
        try {
          callback(reply);
          unlock();
        } catch (...) {
          unlock();
          if (withLock && onErr) onErr({ReqError::Type::Exception, nullptr});
          throw;
        }
      },
      [onErr, unlock](const ReqError& error) {
        unlock();
        if (onErr) onErr(error);
      },
      timeoutMs);
}

// Sees the reply before anybody else. A push of that class will do, whatever it answers.
struct NetMsgWaiter : engine::Living, IReceiveFilter {
  Ref<NetMsgBase> req;
  int replyCode = 0;
  GameClient::ReplyCallback callback;
  bool over = false;

  void OnDisconnected(GameClient&, Network&) override { over = true; }
  void OnMsg(const Ref<NetMsgResult>& message) override {
    if (auto error = message.as<ServerError>()) over |= error->reqPacketIdx == req->packetIdx;
    if (over || message->typeCode() != replyCode) return;
    auto* reply = dynamic_cast<NetMsgResponse*>(message.get());
    if (reply && reply->reqPacketIdx != req->packetIdx) return;
    over = true;
    applyPoints(*message);
    if (callback) callback(*message);
  }
};

static Routine wait(Ref<NetMsgBase> request, int replyCode, GameClient::ReplyCallback callback) {
  auto client = GameClient::Instance();
  NetMsgWaiter waiter;
  waiter.req = request;
  waiter.replyCode = replyCode;
  waiter.callback = std::move(callback);
  client->addReceiveFilter(waiter);
  Request(request);
  while (!waiter.over && client) co_await nextFrame();
}

Handle RequestCoroutine(Ref<NetMsgBase> request, int replyCode, GameClient::ReplyCallback callback) {
  auto client = GameClient::Instance();
  return client ? client->start(wait(std::move(request), replyCode, std::move(callback))) : nullptr;
}

}  // namespace Kelvo::NetMsgExtension
