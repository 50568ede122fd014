#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"

// Parties.
namespace host {

static Parties& parties(Visitor& visitor) { return visitor.host.parties; }

static void partyCreate(Visitor& visitor, const PartyCreate&) { parties(visitor).create(visitor.team->Id()); }
static void partyInvite(Visitor& visitor, const PartyInvite& request) {
  parties(visitor).invite(visitor.team->Id(), request.targetId);
}
static void partyInviteCancel(Visitor& visitor, const PartyInviteCancel& request) {
  parties(visitor).cancel(visitor.team->Id(), request.targetId);
}
static Ref<PartyJoin::Result> partyJoin(Visitor& visitor, const PartyJoin& request) {
  auto reply = make<PartyJoin::Result>();
  reply->expired = !parties(visitor).join(visitor.team->Id(), request.partyId);
  return reply;
}
// The id of another party declines its invitation.
static void partyLeave(Visitor& visitor, const PartyLeave& request) {
  auto id = visitor.team->Id();
  if (request.partyId == 0 || request.partyId == parties(visitor).idOf(id))
    parties(visitor).leave(id);
  else
    parties(visitor).decline(id, request.partyId);
}
static void partyBan(Visitor& visitor, const PartyBan& request) {
  parties(visitor).ban(visitor.team->Id(), request.teamId);
}
static void partySetMaster(Visitor& visitor, const PartySetMaster& request) {
  parties(visitor).setMaster(visitor.team->Id(), request.teamId);
}

Handlers partyHandlers() {
  return handlers<partyCreate, partyInvite, partyInviteCancel, partyJoin, partyLeave, partyBan, partySetMaster>();
}

}  // namespace host
