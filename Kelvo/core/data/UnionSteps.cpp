/*
 * Brings the unions in the DataStore up to date with the server's answers. Most steps follow one
 * order: answer the press that is waiting, change the store, then raise the event. Code that waits
 * for a press therefore runs before the change, and listeners of the events run after it. Whether
 * an event is raised depends on the player's rank in the guild.
 */
#include "Kelvo/core/data/DataStoreSteps.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"

namespace Kelvo::DataStoreSteps {

using enum GuildSchema::MemberType;
using Press = DataStore::UnionPress;

// Both the entry for the press and the function in it may be missing, so both are tested before
// the call.
static void answerPress(DataStore& store, Press press) {
  if (auto onAnswer = store.takeUnionPress(press); onAnswer && *onAnswer) (*onAnswer)();
}

// Union requests are reported to the leaders of the guild only, unions to all members.
static void tellLeaders() {
  if (GuildJoinStateSchema::hasJoinedGuild(joinState(), SubMaster)) DataStore::onUnionsChanged.raise();
}
static void tellMembers() {
  if (!GuildJoinStateSchema::hasJoinedGuild(joinState(), Member)) return;
  DataStore::onUnionsChanged.raise();
  redrawPlates();
}

// If the server sent no list, nothing happens at all. With a list, the event follows once, after
// the last removal.
static void endRequests(DataStore& store, const List<uint64_t>& unionUids) {
  if (unionUids.isNone()) return;
  for (auto uid : unionUids) store.DeleteUnion(uid);
  tellLeaders();
}

// A failed request takes the waiting press without answering it and shows a message instead. If no
// press was waiting, the error stays silent.
static void onRequest(DataStore& store, GuildUnionRequest::Result& message) {
  if (message.errorCode == GuildUnionSchema::UnionErrorType::None) {
    answerPress(store, Press::Request);
  } else if (store.takeUnionPress(Press::Request)) {
    Toast::ShowMsg(Toast::Key("errormsgs", "union.db.state"));
  }
  if (!message.guildUnion) return;
  store.putUnion(message.guildUnion);
  tellLeaders();
}

static void onCancel(DataStore& store, GuildUnionRequestCancel::Result& message) {
  answerPress(store, Press::Cancel);
  endRequests(store, message.unionUids);
}

static void onReject(DataStore& store, GuildUnionRequestReject::Result& message) {
  answerPress(store, Press::Reject);
  endRequests(store, message.unionUids);
}

static void onAutoCancel(DataStore& store, GuildUnionReuqestAutoCancel::Result& message) {
  endRequests(store, message.unionUids);
}

// The union to delete is handled before the early return, so it also goes away when no new union
// is sent.
static void onComplete(DataStore& store, GuildUnionComplete::Result& message) {
  answerPress(store, Press::Complete);
  if (message.deleteReversUnion) store.DeleteUnion(message.deleteReversUnion->unionUid);
  if (!message.guildUnion) return;
  store.putUnion(message.guildUnion);
  tellMembers();
}

static void onDestroy(DataStore& store, GuildUnionDestroy::Result& message) {
  answerPress(store, Press::Destroy);
  // DeleteUnion hands back the removed union, which the event needs because the store no longer
  // has it. An unknown union raises no event.
  auto ended = store.DeleteUnion(message.unionUid);
  if (!ended || !GuildJoinStateSchema::hasJoinedGuild(joinState(), Member)) return;
  DataStore::onUnionEnded.raise(message.guildId, ended);
  redrawPlates();
}

// Does nothing if the join state is missing or the list is empty. Otherwise one event covers the
// whole list.
static void onList(DataStore& store, GuildUnionList::Result& message) {
  if (!joinState() || message.unions.isEmpty()) return;
  for (auto& one : message.unions) store.putUnion(one);
  tellMembers();
}

Steps ofUnions() { return messageSteps<onRequest, onCancel, onReject, onAutoCancel, onComplete, onDestroy, onList>(); }

}  // namespace Kelvo::DataStoreSteps
