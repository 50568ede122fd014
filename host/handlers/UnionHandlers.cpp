#include "host/Handlers.h"
#include "host/Host.h"

// Unions between guilds, which their leaders decide on.
namespace host {

using Rank = GuildSchema::MemberType;
using UnionType = GuildUnionSchema::UnionType;

static Guild& ownGuild(Visitor& visitor) { return visitor.host.guilds.ledBy(visitor.team->Id(), Rank::SubMaster); }

static Ref<GuildUnionList::Result> guildUnionList(Visitor& visitor, const GuildUnionList&) {
  auto& guilds = visitor.host.guilds;
  auto id = guilds.ledBy(visitor.team->Id(), Rank::Member).id();
  auto reply = make<GuildUnionList::Result>();
  reply->unions = empty;
  for (auto& one : guilds.unions())
    if (one->fromGuildId == id || one->toGuildId == id) reply->unions.add(one);
  return reply;
}

static Ref<GuildUnionRequest::Result> guildUnionRequest(Visitor& visitor, const GuildUnionRequest& request) {
  auto& guild = ownGuild(visitor);
  auto other = visitor.host.guilds.find(request.targetGuildId);
  if (!other || other->id() == guild.id()) throw Refusal("guild.unknown");
  return visitor.host.unions.offer(guild, *other, visitor.team->Id());
}

static Ref<GuildUnionComplete::Result> guildUnionComplete(Visitor& visitor, const GuildUnionComplete& request) {
  auto& guild = ownGuild(visitor);
  auto& unions = visitor.host.unions;
  auto one = unions.findOf(guild, request.unionUid, UnionType::Request);
  if (one->toGuildId != guild.id()) throw Refusal("guild.norights");
  return unions.accept(one, guild, visitor.team->Id());
}

static Ref<GuildUnionDestroy::Result> guildUnionDestroy(Visitor& visitor, const GuildUnionDestroy& request) {
  auto& guild = ownGuild(visitor);
  auto& unions = visitor.host.unions;
  return unions.end(unions.findOf(guild, request.unionUid, UnionType::Complete), guild, visitor.team->Id());
}

// Ends several requests. `side` is the guild that may do so: the receiver rejects requests, and the sender withdraws
// them.
template <class Request, auto drop>
static Ref<typename Request::Result> endRequests(Visitor& visitor, const Request& request,
                                                 uint64_t GuildUnionSchema::* side) {
  auto& guild = ownGuild(visitor);
  auto& unions = visitor.host.unions;
  auto reply = make<typename Request::Result>();
  reply->guildId = guild.id();
  reply->unionUids = empty;
  for (auto uid : request.unionUids) {
    auto one = unions.findOf(guild, uid, UnionType::Request);
    if ((*one).*side != guild.id()) throw Refusal("guild.norights");
    (unions.*drop)(one, guild, visitor.team->Id());
    reply->unionUids.add(uid);
  }
  return reply;
}
static Ref<GuildUnionRequestCancel::Result> guildUnionRequestCancel(Visitor& visitor,
                                                                    const GuildUnionRequestCancel& request) {
  return endRequests<GuildUnionRequestCancel, &Unions::takeBack>(visitor, request, &GuildUnionSchema::fromGuildId);
}
static Ref<GuildUnionRequestReject::Result> guildUnionRequestReject(Visitor& visitor,
                                                                    const GuildUnionRequestReject& request) {
  return endRequests<GuildUnionRequestReject, &Unions::refuse>(visitor, request, &GuildUnionSchema::toGuildId);
}

Handlers unionHandlers() {
  return handlers<guildUnionList, guildUnionRequest, guildUnionComplete, guildUnionDestroy, guildUnionRequestCancel,
                  guildUnionRequestReject>();
}

}  // namespace host
