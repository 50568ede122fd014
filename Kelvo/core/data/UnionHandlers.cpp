/*
 * Applies the server's answers about guild unions to the DataStore. Where an answer belongs to an
 * action of the player, its waiting callback runs first, so it still sees the old unions. Then the
 * store is changed, and last come the events, whose listeners see the new unions. Changes that
 * concern members also redraw the name plates.
 */
#include "Kelvo/core/data/DataStoreHandlers.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"

namespace Kelvo::DataStoreHandlers {

using enum GuildSchema::MemberType;
using Action = DataStore::UnionAction;

// There may be no callback for the action, or an empty one; neither is called.
static void runUnionCallback(DataStore& store, Action action) {
  if (auto onAnswer = store.takeUnionCallback(action); onAnswer && *onAnswer) (*onAnswer)();
}

// Union requests are reported to the leaders of the guild only, unions to all members.
static void notifyLeaders() {
  if (GuildJoinStateSchema::hasJoinedGuild(Session::guildJoinState(), SubMaster)) DataStore::onUnionsChanged.raise();
}
static void notifyMembers() {
  if (!GuildJoinStateSchema::hasJoinedGuild(Session::guildJoinState(), Member)) return;
  DataStore::onUnionsChanged.raise();
  redrawNamePlates();
}

// An absent list ends here without an event, whereas an empty one removes nothing but still
// notifies the leaders.
static void removeRequests(DataStore& store, const List<uint64_t>& unionUids) {
  if (unionUids.isAbsent()) return;
  for (auto uid : unionUids) store.DeleteUnion(uid);
  notifyLeaders();
}

// After an error the callback is taken but not run, and the message appears only if one was
// waiting. A union that comes with the answer is stored in either case.
static void onRequest(DataStore& store, GuildUnionRequest::Result& message) {
  if (message.errorCode == GuildUnionSchema::UnionErrorType::None) {
    runUnionCallback(store, Action::Request);
  } else if (store.takeUnionCallback(Action::Request)) {
    Toast::ShowMsg(Toast::Key("errormsgs", "union.db.state"));
  }
  if (!message.guildUnion) return;
  store.putUnion(message.guildUnion);
  notifyLeaders();
}

static void onCancel(DataStore& store, GuildUnionRequestCancel::Result& message) {
  runUnionCallback(store, Action::Cancel);
  removeRequests(store, message.unionUids);
}

static void onReject(DataStore& store, GuildUnionRequestReject::Result& message) {
  runUnionCallback(store, Action::Reject);
  removeRequests(store, message.unionUids);
}

static void onAutoCancel(DataStore& store, GuildUnionReuqestAutoCancel::Result& message) {
  removeRequests(store, message.unionUids);
}

// The union in deleteReversUnion is removed even if the answer brings no new one.
static void onComplete(DataStore& store, GuildUnionComplete::Result& message) {
  runUnionCallback(store, Action::Complete);
  if (message.deleteReversUnion) store.DeleteUnion(message.deleteReversUnion->unionUid);
  if (!message.guildUnion) return;
  store.putUnion(message.guildUnion);
  notifyMembers();
}

static void onDestroy(DataStore& store, GuildUnionDestroy::Result& message) {
  runUnionCallback(store, Action::Destroy);
  // The event carries the removed union, since listeners can't find it in the store any more. If
  // the store didn't know it, nothing is reported.
  auto ended = store.DeleteUnion(message.unionUid);
  if (!ended || !GuildJoinStateSchema::hasJoinedGuild(Session::guildJoinState(), Member)) return;
  DataStore::onUnionEnded.raise(message.guildId, ended);
  redrawNamePlates();
}

// All unions are stored before the single notification, so listeners don't see a partial list.
static void onList(DataStore& store, GuildUnionList::Result& message) {
  if (!Session::guildJoinState() || message.unions.isEmpty()) return;
  for (auto& one : message.unions) store.putUnion(one);
  notifyMembers();
}

MessageHandlers unionHandlers() {
  return messageHandlers<onRequest, onCancel, onReject, onAutoCancel, onComplete, onDestroy, onList>();
}

}  // namespace Kelvo::DataStoreHandlers
