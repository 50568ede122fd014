/*
 * Handles the requests by which guilds offer, accept, refuse, withdraw and end unions. A handler
 * takes the guild from the player's own team, never from the request, then finds the union by its
 * uid and expected type, and leaves the change to host.unions. A union starts as a Request and is
 * looked up as Complete once it is to be ended. Listing needs the rank Member, everything else
 * SubMaster.
 */
#include "host/Handlers.h"
#include "host/Host.h"

// Unions between guilds, which their leaders decide on.
namespace host {

using Rank = GuildSchema::MemberType;
using UnionType = GuildUnionSchema::UnionType;

static Guild& ownGuild(ClientSession& session) {
  return session.host.guilds.requireRank(session.team->Id(), Rank::SubMaster);
}

// Unions count whichever side the guild is on, and the type isn't checked, so open requests are
// listed beside completed unions.
static Ref<GuildUnionList::Result> guildUnionList(ClientSession& session, const GuildUnionList&) {
  auto& guilds = session.host.guilds;
  auto id = guilds.requireRank(session.team->Id(), Rank::Member).id();
  auto reply = make<GuildUnionList::Result>();
  reply->unions = empty;
  for (auto& one : guilds.unions())
    if (one->fromGuildId == id || one->toGuildId == id) reply->unions.add(one);
  return reply;
}

static Ref<GuildUnionRequest::Result> guildUnionRequest(ClientSession& session, const GuildUnionRequest& request) {
  auto& guild = ownGuild(session);
  auto other = session.host.guilds.find(request.targetGuildId);
  // The null check must come first, since id() reads the guild. Naming one's own guild is refused
  // like an unknown one.
  if (!other || other->id() == guild.id()) throw Refusal("guild.unknown");
  return session.host.unions.offer(guild, *other, session.team->Id());
}

static Ref<GuildUnionComplete::Result> guildUnionComplete(ClientSession& session, const GuildUnionComplete& request) {
  auto& guild = ownGuild(session);
  auto& unions = session.host.unions;
  auto one = unions.findOf(guild, request.unionUid, UnionType::Request);
  // Only the receiver may accept: if guild 5 asked guild 8, guild 5 can't complete the union
  // itself.
  if (one->toGuildId != guild.id()) throw Refusal("guild.norights");
  return unions.accept(one, guild, session.team->Id());
}

// Looks only for completed unions; open requests end through the cancel and reject handlers below.
static Ref<GuildUnionDestroy::Result> guildUnionDestroy(ClientSession& session, const GuildUnionDestroy& request) {
  auto& guild = ownGuild(session);
  auto& unions = session.host.unions;
  return unions.end(unions.findOf(guild, request.unionUid, UnionType::Complete), guild, session.team->Id());
}

// Ends several requests. `side` is the guild that may do so: the receiver rejects requests, and the sender withdraws
// them.
template <class Request, auto drop>
static Ref<typename Request::Result> endRequests(ClientSession& session, const Request& request,
                                                 uint64_t GuildUnionSchema::* side) {
  auto& guild = ownGuild(session);
  auto& unions = session.host.unions;
  auto reply = make<typename Request::Result>();
  reply->guildId = guild.id();
  reply->unionUids = empty;
  for (auto uid : request.unionUids) {
    auto one = unions.findOf(guild, uid, UnionType::Request);
    // `side` picks the field to compare. For a request from guild 5 to guild 8, cancelling needs 5
    // and rejecting needs 8.
    if ((*one).*side != guild.id()) throw Refusal("guild.norights");
    (unions.*drop)(one, guild, session.team->Id());
    // Added only after the drop, so the reply names just the requests that were ended.
    reply->unionUids.add(uid);
  }
  return reply;
}
// The method and the field belong together: cancel goes with fromGuildId, reject with toGuildId.
// Mixing them would let the wrong guild act.
static Ref<GuildUnionRequestCancel::Result> guildUnionRequestCancel(ClientSession& session,
                                                                    const GuildUnionRequestCancel& request) {
  return endRequests<GuildUnionRequestCancel, &Unions::cancel>(session, request, &GuildUnionSchema::fromGuildId);
}
static Ref<GuildUnionRequestReject::Result> guildUnionRequestReject(ClientSession& session,
                                                                    const GuildUnionRequestReject& request) {
  return endRequests<GuildUnionRequestReject, &Unions::reject>(session, request, &GuildUnionSchema::toGuildId);
}

// The handlers above are static, so they can be reached from elsewhere only through this list.
Handlers unionHandlers() {
  return handlers<guildUnionList, guildUnionRequest, guildUnionComplete, guildUnionDestroy, guildUnionRequestCancel,
                  guildUnionRequestReject>();
}

}  // namespace host
