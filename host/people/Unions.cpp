#include "host/people/Unions.h"

#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

using UnionType = GuildUnionSchema::UnionType;

static bool isOf(const GuildUnionSchema& one, uint64_t guildId) {
  return one.fromGuildId == guildId || one.toGuildId == guildId;
}

bool Unions::IsUnion(const Monster& m1, const Monster& m2) const {
  return m1.getGuildId() && m2.getGuildId() && host_.guilds.areAllied(m1.getGuildId(), m2.getGuildId());
}

Unions::Union Unions::findOf(const Guild& guild, uint64_t unionUid, UnionType type) const {
  auto found = host_.guilds.unions().getIf([&](auto& one) { return one->unionUid == unionUid; });
  if (!found || found->unionType != type || !isOf(*found, guild.id())) throw Refusal("guild.unknown");
  return found;
}

Ref<Guild> Unions::otherOf(const GuildUnionSchema& one, const Guild& guild) const {
  return host_.guilds.find(one.fromGuildId == guild.id() ? one.toGuildId : one.fromGuildId);
}

// Each type of news is followed by the matching one for the other guild.
void Unions::addNews(Guild& guild, Guild& other, GuildNewsType type) {
  host_.guilds.addNews(guild, type, other.info->Name());
  host_.guilds.addNews(other, GuildNewsType(int(type) + 1), guild.info->Name());
}

Ref<GuildUnionRequest::Result> Unions::offer(Guild& guild, Guild& other, uint64_t by) {
  auto reply = make<GuildUnionRequest::Result>();
  reply->guildId = guild.id();
  auto& unions = host_.guilds.unions();
  if (unions.any([&](auto& one) { return isOf(*one, guild.id()) && isOf(*one, other.id()); })) {
    reply->errorCode = GuildUnionSchema::UnionErrorType::eWRAP_QUERY_RESULT_FAIL_GUILD_UNION_STATE;
    return reply;
  }
  auto made = reply->guildUnion = unions.add(make<GuildUnionSchema>());
  made->Id = made->unionUid = Uid::genUnique();
  made->fromGuildId = guild.id();
  made->toGuildId = other.id();
  made->UnionComplete(UnionType::Request, uint32_t(TimeUtil::GetCurrentUSec()));
  addNews(guild, other, GuildNewsType::Union_Request);
  letAnswer(*made, other);
  return host_.guilds.share(guild, by, reply, &other);
}

Ref<GuildUnionComplete::Result> Unions::accept(const Union& one, Guild& guild, uint64_t by) {
  auto other = otherOf(*one, guild);
  one->UnionComplete(UnionType::Complete, uint32_t(TimeUtil::GetCurrentUSec()));
  addNews(guild, *other, GuildNewsType::Union_Complete);
  auto reply = make<GuildUnionComplete::Result>();
  reply->guildUnion = one;
  if (auto tired = suitor(); isOf(*one, tired->id())) {
    constexpr double patience = 200;  // multiplies People::thinkingTime, to about five minutes
    later(*one, patience, [this](auto& one) { end(one, *suitor()); });
  }
  return host_.guilds.share(guild, by, reply, other.get());
}

template <class Reply>
Ref<Reply> Unions::drop(const Union& one, Guild& guild, uint64_t by, GuildNewsType news) {
  auto other = otherOf(*one, guild);
  host_.guilds.unions().remove(one);
  addNews(guild, *other, news);
  auto reply = make<Reply>();
  if constexpr (requires { reply->unionUids; })
    reply->unionUids = {one->unionUid};
  else
    reply->unionUid = one->unionUid;
  return host_.guilds.share(guild, by, reply, other.get());
}
Ref<GuildUnionRequestCancel::Result> Unions::takeBack(const Union& one, Guild& guild, uint64_t by) {
  return drop<GuildUnionRequestCancel::Result>(one, guild, by, GuildNewsType::Union_Request_Cancel);
}
Ref<GuildUnionRequestReject::Result> Unions::refuse(const Union& one, Guild& guild, uint64_t by) {
  return drop<GuildUnionRequestReject::Result>(one, guild, by, GuildNewsType::Union_Request_Reject);
}
Ref<GuildUnionDestroy::Result> Unions::end(const Union& one, Guild& guild, uint64_t by) {
  return drop<GuildUnionDestroy::Result>(one, guild, by, GuildNewsType::Union_Destroy);
}

void Unions::endAll(Guild& guild) {
  for (auto& one : List(host_.guilds.unions())) {
    if (!isOf(*one, guild.id())) continue;
    if (one->unionType == UnionType::Complete)
      end(one, guild);
    else if (one->fromGuildId == guild.id())
      takeBack(one, guild);
    else
      refuse(one, guild);
  }
}

// --- server-controlled guilds

Ref<Guild> Unions::suitor() const { return host_.guilds.find(host_.people.guilds.last()->Id); }

void Unions::later(const GuildUnionSchema& one, double thinkingTimes, std::function<void(const Union&)> action) {
  host_.loop.after(People::thinkingTime * thinkingTimes,
                   [this, uid = one.unionUid, type = one.unionType, action = std::move(action)] {
                     auto now = host_.guilds.unions().getIf([&](auto& other) { return other->unionUid == uid; });
                     if (!now || now->unionType != type) return;
                     action(now);
                     host_.books.save();
                   });
}

void Unions::letAnswer(const GuildUnionSchema& one, const Guild& asked) {
  auto* master = host_.people.find(asked.info->info->masterId);
  if (!master || master->manner == Person::Manner::KeepsSilent) return;
  later(one, 1, [this, id = asked.id(), agrees = master->manner == Person::Manner::Agrees](auto& one) {
    auto guild = host_.guilds.find(id);
    if (agrees)
      accept(one, *guild);
    else
      refuse(one, *guild);
  });
}

void Unions::onFounded(const Guild& guild) {
  host_.people.later([this, id = guild.id()] {
    auto founded = host_.guilds.find(id);
    if (!founded) return;
    offer(*suitor(), *founded);
    host_.books.save();
  });
}

}  // namespace host
