/*
 * Keeps each union as a record in the guild store that starts as a request and becomes complete
 * once it's accepted. Players' requests and the server's own guilds go through the same methods:
 * each changes the record, adds news to both guilds and lets the guild store share the reply.
 * Cancelled, rejected and expired offers and ended unions share one removal path. Guilds led by
 * bots act through delayed actions, which look the record up again by its uid. Accepting and
 * removing don't check the record's type themselves; that is the task of the lookup that refuses
 * unfit unions.
 */
#include "host/people/Unions.h"

#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

using UnionType = GuildUnionSchema::UnionType;

static bool isOf(const GuildUnionSchema& guildUnion, uint64_t guildId) {
  return guildUnion.fromGuildId == guildId || guildUnion.toGuildId == guildId;
}

// The guild ids are tested first, since 0 stands for a monster without a guild, which has no
// allies.
bool Unions::IsUnion(const Monster& m1, const Monster& m2) const {
  return m1.getGuildId() && m2.getGuildId() && host_.guilds.areAllied(m1.getGuildId(), m2.getGuildId());
}

// An unknown uid, a wrong type and a union of two other guilds get the same refusal, so the reply
// doesn't tell which it was.
Unions::Union Unions::findOf(const Guild& guild, uint64_t unionUid, UnionType type) const {
  auto found = host_.guilds.unions().getIf([&](auto& guildUnion) { return guildUnion->unionUid == unionUid; });
  if (!found || found->unionType != type || !isOf(*found, guild.id())) throw Refusal("guild.unknown");
  return found;
}

// Expects one of the union's two guilds. For a third guild, it would return the sender.
Ref<Guild> Unions::otherOf(const GuildUnionSchema& guildUnion, const Guild& guild) const {
  return host_.guilds.find(guildUnion.fromGuildId == guild.id() ? guildUnion.toGuildId : guildUnion.fromGuildId);
}

// Each type of news is followed by the matching one for the other guild.
void Unions::addNews(Guild& guild, Guild& other, GuildNewsType type) {
  // The acting guild gets the given type and the other guild the next value, so nothing may be
  // inserted between the two values of a pair.
  host_.guilds.addNews(guild, type, other.info->Name());
  host_.guilds.addNews(other, GuildNewsType(int(type) + 1), guild.info->Name());
}

Ref<GuildUnionRequest::Result> Unions::offer(Guild& guild, Guild& other, uint64_t by) {
  auto reply = make<GuildUnionRequest::Result>();
  reply->guildId = guild.id();
  auto& unions = host_.guilds.unions();
  // A record of either type and in either direction blocks a new offer. This is reported in the
  // reply instead of thrown, and nothing is shared.
  if (unions.any([&](auto& guildUnion) { return isOf(*guildUnion, guild.id()) && isOf(*guildUnion, other.id()); })) {
    reply->errorCode = GuildUnionSchema::UnionErrorType::eWRAP_QUERY_RESULT_FAIL_GUILD_UNION_STATE;
    return reply;
  }
  auto made = reply->guildUnion = unions.add(make<GuildUnionSchema>());
  made->Id = made->unionUid = Uid::genUnique();
  made->fromGuildId = guild.id();
  made->toGuildId = other.id();
  made->UnionComplete(UnionType::Request, uint32_t(TimeUtil::GetCurrentUSec()));
  addNews(guild, other, GuildNewsType::Union_Request);
  // The offer is made even if a guild is full. Its cancellation is left to the loop, so that the
  // offer is shared before it's withdrawn.
  if (isFull(guild) || isFull(other))
    later(*made, 0, [this](auto&) { cancelStaleOffers(); });
  else
    letBotAnswer(*made, other);
  return host_.guilds.share(guild, by, reply, &other);
}

Ref<GuildUnionComplete::Result> Unions::accept(const Union& guildUnion, Guild& guild, uint64_t by) {
  auto other = otherOf(*guildUnion, guild);
  guildUnion->UnionComplete(UnionType::Complete, uint32_t(TimeUtil::GetCurrentUSec()));
  addNews(guild, *other, GuildNewsType::Union_Complete);
  auto reply = make<GuildUnionComplete::Result>();
  reply->guildUnion = guildUnion;
  // Has to follow the change of type, so that this union already counts when the limits of both
  // guilds are checked.
  cancelStaleOffers();
  letBotEnd(*guildUnion);
  return host_.guilds.share(guild, by, reply, other.get());
}

template <class Reply>
Ref<Reply> Unions::drop(const Union& guildUnion, Guild& guild, uint64_t by, GuildNewsType news) {
  auto other = otherOf(*guildUnion, guild);
  // The record is still read after its removal, so the caller's reference must not be the one
  // inside the list.
  host_.guilds.unions().remove(guildUnion);
  addNews(guild, *other, news);
  auto reply = make<Reply>();
  // Automatic cancellations carry a list of uids, the other replies a single one.
  if constexpr (requires { reply->unionUids; })
    reply->unionUids = {guildUnion->unionUid};
  else
    reply->unionUid = guildUnion->unionUid;
  return host_.guilds.share(guild, by, reply, other.get());
}
Ref<GuildUnionRequestCancel::Result> Unions::cancel(const Union& guildUnion, Guild& guild, uint64_t by) {
  return drop<GuildUnionRequestCancel::Result>(guildUnion, guild, by, GuildNewsType::Union_Request_Cancel);
}
Ref<GuildUnionRequestReject::Result> Unions::reject(const Union& guildUnion, Guild& guild, uint64_t by) {
  return drop<GuildUnionRequestReject::Result>(guildUnion, guild, by, GuildNewsType::Union_Request_Reject);
}
Ref<GuildUnionDestroy::Result> Unions::end(const Union& guildUnion, Guild& guild, uint64_t by) {
  return drop<GuildUnionDestroy::Result>(guildUnion, guild, by, GuildNewsType::Union_Destroy);
}

void Unions::endAll(Guild& guild) {
  // Loops over a copy, since each branch removes a record from the original.
  for (auto& guildUnion : List(host_.guilds.unions())) {
    if (!isOf(*guildUnion, guild.id())) continue;
    if (guildUnion->unionType == UnionType::Complete)
      end(guildUnion, guild);
    else if (guildUnion->fromGuildId == guild.id())
      cancel(guildUnion, guild);
    else
      reject(guildUnion, guild);
  }
}

// Open offers don't count. With a limit of 3, a guild with two unions and five offers isn't full,
// but one with three unions is.
bool Unions::isFull(const Guild& guild) const {
  auto isUnion = [&](auto& one) { return one->unionType == UnionType::Complete && isOf(*one, guild.id()); };
  return host_.guilds.unions().count(isUnion) >= Data::table<GameParameters>()->guildUnionLimitCount;
}

void Unions::cancelStaleOffers() {
  using enum GuildNewsType;
  // Three days are 259200 seconds. The elapsed time is compared with this directly, so it must be
  // in seconds too, whatever its name suggests.
  constexpr uint32_t lifetime = 3 * TimeUtil::Const_SecPerDay;
  auto expire = [this](auto& offer, Guild& guild, GuildNewsType news) {
    drop<GuildUnionReuqestAutoCancel::Result>(offer, guild, 0, news);
    host_.books.save();
  };
  for (auto& offer : List(host_.guilds.unions())) {
    if (offer->unionType != UnionType::Request) continue;
    auto sender = host_.guilds.find(offer->fromGuildId), receiver = host_.guilds.find(offer->toGuildId);
    // The news goes to the guild whose partner is full. If both are full, the first case wins and
    // the sender gets it. Both guilds must still exist, which relies on endAll having removed the
    // records of disbanded ones.
    if (isFull(*receiver))
      expire(offer, *sender, Union_Auto_Cancel_Send_TargetFull);
    else if (isFull(*sender))
      expire(offer, *receiver, Union_Auto_Cancel_Send_TargetFull);
    else if (TimeUtil::GetElapsedUSec(offer->changeTime) >= lifetime)
      expire(offer, *sender, Union_Auto_Cancel_Send);
  }
}

// --- server-controlled guilds

Ref<Guild> Unions::offeringGuild() const { return host_.guilds.find(host_.bots.guilds.last()->Id); }

void Unions::later(const GuildUnionSchema& guildUnion, double thinkingTimes, std::function<void(const Union&)> action) {
  host_.loop.after(Bots::thinkingTime * thinkingTimes,
                   [this, uid = guildUnion.unionUid, type = guildUnion.unionType, action = std::move(action)] {
                     auto now = host_.guilds.unions().getIf([&](auto& other) { return other->unionUid == uid; });
                     // A cancelled offer is gone and an accepted one has another type, so an
                     // answer that comes too late does nothing.
                     if (!now || now->unionType != type) return;
                     action(now);
                     host_.books.save();
                   });
}

// Without a bot as master, a player has to answer. The bot's manner is read now, but the guild is
// found again when the answer is due.
void Unions::letBotAnswer(const GuildUnionSchema& guildUnion, const Guild& asked) {
  auto* master = host_.bots.find(asked.info->info->masterId);
  if (!master || master->manner == Bot::Manner::KeepsSilent) return;
  later(guildUnion, 1, [this, id = asked.id(), agrees = master->manner == Bot::Manner::Agrees](auto& guildUnion) {
    auto guild = host_.guilds.find(id);
    if (agrees)
      accept(guildUnion, *guild);
    else
      reject(guildUnion, *guild);
  });
}

// Applies whichever of the two guilds made the offer. The type is checked because onStart passes
// open offers too.
void Unions::letBotEnd(const GuildUnionSchema& guildUnion) {
  if (guildUnion.unionType != UnionType::Complete || !isOf(guildUnion, offeringGuild()->id())) return;
  constexpr double delay = 200;  // multiplies Bots::thinkingTime, to about five minutes
  later(guildUnion, delay, [this](auto& guildUnion) { end(guildUnion, *offeringGuild()); });
}

// Delayed actions don't outlive the process, so they are scheduled again here, and the full delay
// starts anew.
void Unions::onStart() {
  for (auto& guildUnion : host_.guilds.unions()) letBotEnd(*guildUnion);
}

void Unions::onFounded(const Guild& guild) {
  host_.bots.later([this, id = guild.id()] {
    auto founded = host_.guilds.find(id);
    // The new guild may be gone by now. An offer from a full guild would be cancelled at once, so
    // none is made.
    if (!founded || isFull(*offeringGuild())) return;
    offer(*offeringGuild(), *founded);
    host_.books.save();
  });
}

}  // namespace host
