#include "Kelvo/net/NetMsgExtension.h"

#include "engine/ResetAtStart.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "Kelvo/ui/windows/InfoBar.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo::NetMsgExtension {

static constexpr float lockTime = 5;

void applyPoints(const NetMsgResult& reply) {
  if (reply.points.isAbsent()) return;
  if (auto team = Session::getTeamInfo())
    for (auto& change : reply.points) team->addPoint(change);
  InfoBar::Refresh();
}

void Request(const Ref<NetMsgBase>& request) {
  if (auto client = GameClient::Instance()) client->Request(request, 0, {}, {}, 0);
}

Routine waitForDoubleTap() { co_await seconds(0.3f); }

namespace detail {

void ask(const Ref<NetMsgBase>& request, int replyCode, OnReply callback, ErrorCallback onErr, int timeoutMs,
         Live<GameClient> with) {
  auto client = with ? with : GameClient::Instance();
  if (!client) return;
  auto onReply = [callback = std::move(callback)](NetMsgResult& reply) {
    applyPoints(reply);
    callback(reply);
  };
  client->Request(request, replyCode, onReply, std::move(onErr), timeoutMs);
}

static Routine unlockAfter(Ref<AsyncOp> work, Ref<LockUI::LockState> lock) {
  co_await work;
  lock->Dispose();
}

static bool spendsCrystals(const NetMsgResult& reply) {
  return reply.points.any([](auto& change) { return change->type == RewardType::Crystal && change->point < 0; });
}

// A request of RequestWithLock() that has no reply yet. Owned by the callbacks of the request.
struct LockedRequest : Object, engine::Living {
  Ref<NetMsgBase> request;
  double sentAt = frameTime.game;
  Ref<LockUI::LockState> lock;
  OnReply callback;
  ErrorCallback onErr;
  bool isFromRedraw = WidgetBase::isRedrawing();
};
static std::vector<Live<LockedRequest>>& lockedRequests = resetAtStart();

// Excludes the header, which contains the request number.
static std::vector<uint8_t> contentOf(NetMsgBase& request) {
  std::vector<uint8_t> bytes;
  SynchronizerMem writer(&bytes);
  request.sync(writer);
  writer.finish();
  return bytes;
}

// Returns an identical request whose lock has expired without a reply, so that the player could press again. After
// `timeout`, its reply counts as lost, and the request may be sent again.
static Ref<LockedRequest> findUnanswered(const GameClient& client, NetMsgBase& request) {
  constexpr float timeout = 30;
  std::erase_if(lockedRequests, [&](auto& pending) { return !pending || !client.isWaitingFor(*pending->request); });
  for (auto& pending : lockedRequests) {
    double waited = frameTime.game - pending->sentAt;
    if (pending->request->typeCode() == request.typeCode() && waited >= lockTime && waited < timeout &&
        contentOf(*pending->request) == contentOf(request))
      return pending.get();
  }
  return nullptr;
}

void askWithLock(const Ref<NetMsgBase>& request, int replyCode, OnReply callback, ErrorCallback onErr, int timeoutMs) {
  auto client = GameClient::Instance();
  if (!client) return;
  auto pending = findUnanswered(*client, *request);
  bool isNew = !pending;
  if (isNew) {
    pending = make<LockedRequest>();
    pending->request = request;
    lockedRequests.push_back(*pending);
  }
  // A repeated request, perhaps from a reopened window, receives the reply to the first one, so that it is paid only
  // once.
  pending->lock = LockUI::Lock(lockTime);
  pending->callback = std::move(callback);
  pending->onErr = std::move(onErr);
  if (!isNew) return;

  auto onReply = [=](NetMsgResult& reply) {
    try {
      applyPoints(reply);
      if (!pending->isFromRedraw) WindowManager::Invalidate();
      auto work = pending->callback(reply);
      // Crystals cost real money, so a double tap must not spend them twice, even if the reply arrives between the
      // taps.
      if (!work && spendsCrystals(reply)) work = client->start(waitForDoubleTap());
      if (work)
        client->start(unlockAfter(work, pending->lock));
      else
        pending->lock->Dispose();
    } catch (...) {
      pending->lock->Dispose();
      if (pending->onErr) pending->onErr({ReqError::Type::Exception, nullptr});
      throw;
    }
  };
  auto onError = [=](const ReqError& error) {
    pending->lock->Dispose();
    if (pending->onErr) pending->onErr(error);
  };
  client->Request(request, replyCode, onReply, onError, timeoutMs);
}

// Receives the reply before all other handlers. Also accepts any push of the same class.
struct NetMsgWaiter : engine::Living, IReceiveFilter {
  Ref<NetMsgBase> req;
  int replyCode = 0;
  OnReply callback;
  bool received = false;

  void OnMsg(const Ref<NetMsgResult>& message) override {
    if (received || message->typeCode() != replyCode) return;
    auto* reply = dynamic_cast<NetMsgResponse*>(message.get());
    if (reply && reply->reqPacketIdx != req->packetIdx) return;
    received = true;
    applyPoints(*message);
    callback(*message);
  }
};

static Routine wait(Ref<NetMsgBase> request, int replyCode, OnReply callback, int timeoutMs) {
  auto client = GameClient::Instance();
  NetMsgWaiter waiter;
  waiter.req = request;
  waiter.replyCode = replyCode;
  waiter.callback = std::move(callback);
  client->addReceiveFilter(waiter);
  client->Request(request, replyCode, [](auto&) {}, {}, timeoutMs);
  while (client && client->isWaitingFor(*request) && !waiter.received) co_await nextFrame();
}

Handle askAndWait(const Ref<NetMsgBase>& request, int replyCode, OnReply callback, int timeoutMs) {
  auto client = GameClient::Instance();
  return client ? client->start(wait(request, replyCode, std::move(callback), timeoutMs)) : nullptr;
}

}  // namespace detail
}  // namespace Kelvo::NetMsgExtension
