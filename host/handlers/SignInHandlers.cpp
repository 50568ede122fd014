/*
 * Leads a client from its account to the game port in two stages. auth() compares protocol and
 * tables, opens the account and issues a ticket; selectGameServer() then either puts the session
 * into a queue or names the address of the game. There authToGameServer() redeems the ticket,
 * which ties the new connection to the account that signed in before. ping() and timeSync() return
 * the client's own values together with the server's ticks.
 */
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

// Signing in, from the account to the game port, and the ping that keeps a connection alive.
namespace host {

// Returns the message for a client that doesn't fit this server, usually because it was running during an update.
static Text refusal(const Auth& request) {
  bool hasProtocol = request.packetver == SerializerHelper::version;
  // An empty hash counts as a match, so a client is refused for its tables only if it names
  // different ones.
  bool hasTables = request.datahash.isEmpty() || request.datahash == Data::current()->hash;
  if (hasProtocol && hasTables) return "";
  Logger::warning(format("Refused a client with {0}. If it is newer than this server, restart the server",
                         hasProtocol ? "other tables" : "another protocol"));
  // If both differ, the protocol decides, so the client is told to get another app rather than new
  // tables.
  return hasProtocol ? "newdata" : "gotoappmarket";
}

static Ref<Auth::Result> auth(ClientSession& session, const Auth& request) {
  auto reply = make<Auth::Result>();
  reply->result = refusal(request);
  // An empty result stands for success. Every failure returns before the session is signed in and
  // before a ticket exists.
  if (!reply->result.isEmpty()) return reply;
  if (request.userNid == 0) {
    reply->result = "login fail";
    return reply;
  }
  session.signIn(session.host.accounts.open(request.userNid));
  reply->userNid = request.userNid;
  reply->isManager = session.host.managers;
  reply->otp = session.host.issueTicket(request.userNid);
  auto server = make<GameServerStatus>();
  server->idx = Host::serverIdx;
  reply->gameServerList = {server};
  reply->recommendServerIdx = Host::serverIdx;
  reply->myCharacters = empty;
  for (auto& character : session.account->characters) {
    auto mine = make<MyCharacter>();
    mine->name = character->team->teamName;
    mine->serverIdx = Host::serverIdx;
    reply->myCharacters.add(mine);
  }
  return reply;
}

static Ref<SelectGameServer::Result> selectGameServer(ClientSession& session, const SelectGameServer&) {
  auto reply = make<SelectGameServer::Result>();
  reply->error = "";
  reply->waitingOrder = session.joinLoginQueue();
  // The address is held back as long as the client has to wait: an order of 3 is sent with an
  // empty address, an order of 0 with the real one.
  reply->gameServerAddr = reply->waitingOrder ? "" : session.host.gameAddress;
  return reply;
}

static Ref<CancelSelectGameServer::Result> cancelSelectGameServer(ClientSession& session,
                                                                  const CancelSelectGameServer&) {
  session.leaveLoginQueue();
  auto reply = make<CancelSelectGameServer::Result>();
  reply->error = "";
  return reply;
}

static Ref<AuthToGameServer::Result> authToGameServer(ClientSession& session, const AuthToGameServer& request) {
  auto reply = make<AuthToGameServer::Result>();
  reply->errmsg = "";
  reply->ServerIdx = Host::serverIdx;
  // The ticket must be valid before anything else happens. Otherwise a failed attempt could
  // disconnect the player who is already signed in.
  if (!session.host.takeTicket(request.userNid, request.otp.reveal())) {
    reply->errmsg = "login fail";
    return reply;
  }
  // Another client, or a lost connection that hasn't been closed yet.
  if (auto* before = session.host.findPlayer(request.userNid)) before->disconnectForNewSignIn();
  // The older session was looked up before this one signs in, since afterwards the search by the
  // same id could find this session itself. The session and the client get the same key.
  int key = session.host.newKey();
  session.signIn(session.host.accounts.open(request.userNid), key);
  reply->authKey = key;
  return reply;
}

static Ref<Ping::Result> ping(ClientSession&, const Ping& request) {
  auto reply = make<Ping::Result>();
  reply->sendTime = request.sendTime;
  reply->serverTick = GameTime::getGameTick();
  return reply;
}

static Ref<TimeSync::Result> timeSync(ClientSession&, const TimeSync& request) {
  auto reply = make<TimeSync::Result>();
  reply->count = request.count;
  reply->clienttick = request.clienttick;
  reply->testTick = TimeUtil::GetTickProvider()->GetTestTick();
  // The test offset is sent on its own and therefore taken out of the tick: a game tick of 5000
  // with an offset of 200 is sent as 4800 and 200.
  reply->servertick = GameTime::getGameTick() - reply->testTick;
  reply->timebasis = TimeUtil::timebasis();
  return reply;
}

// Needs no action and returns nothing, but is registered below so that the message has a handler.
static void appPauseState(ClientSession&, const AppPauseState&) {}

Handlers signInHandlers() {
  return handlers<auth, selectGameServer, cancelSelectGameServer, authToGameServer, ping, timeSync, appPauseState>();
}

}  // namespace host
