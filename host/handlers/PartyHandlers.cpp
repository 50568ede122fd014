/*
 * Passes party requests on to the Parties of the host, which keep all the state. The acting player
 * is taken from the session and never from the request, so a client can name a target but not act
 * for somebody else. Only partyJoin builds a reply here.
 */
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"

// Parties.
namespace host {

static Parties& parties(ClientSession& session) { return session.host.parties; }

static void partyCreate(ClientSession& session, const PartyCreate&) { parties(session).create(session.team->Id()); }
static void partyInvite(ClientSession& session, const PartyInvite& request) {
  // Comes first, so that a refusal here leaves the parties untouched.
  checkFrequency(session);
  parties(session).invite(session.team->Id(), request.targetId);
}
static void partyInviteCancel(ClientSession& session, const PartyInviteCancel& request) {
  parties(session).cancel(session.team->Id(), request.targetId);
}
static Ref<PartyJoin::Result> partyJoin(ClientSession& session, const PartyJoin& request) {
  auto reply = make<PartyJoin::Result>();
  // A failed join is reported as expired in a normal reply instead of a refusal.
  reply->expired = !parties(session).join(session.team->Id(), request.partyId);
  return reply;
}
// The id of another party declines its invitation.
static void partyLeave(ClientSession& session, const PartyLeave& request) {
  auto id = session.team->Id();
  // Zero also stands for the player's own party. For a member of party 7, both 0 and 7 leave it,
  // while 9 declines the invitation to party 9.
  if (request.partyId == 0 || request.partyId == parties(session).idOf(id))
    parties(session).leave(id);
  else
    parties(session).decline(id, request.partyId);
}
static void partyBan(ClientSession& session, const PartyBan& request) {
  parties(session).ban(session.team->Id(), request.teamId);
}
static void partySetMaster(ClientSession& session, const PartySetMaster& request) {
  parties(session).setMaster(session.team->Id(), request.teamId);
}

Handlers partyHandlers() {
  return handlers<partyCreate, partyInvite, partyInviteCancel, partyJoin, partyLeave, partyBan, partySetMaster>();
}

}  // namespace host
