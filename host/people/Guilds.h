#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/server/GuildInfo.h"

namespace KelvoBattleLib {
struct AvatarGuildSchema;
}

namespace host {

class Host;

struct Guild : Record {
  Ref<GuildInfo> info = make<GuildInfo>();  // members, stones, raids, news
  Text chatNotice = "";
  Text castle = "";  // id of the guild's castle, or empty
  FIELDS(info, chatNotice, castle)

  uint64_t id() const { return info->Id(); }
  // Whether the character is a member of at least this rank.
  bool has(uint64_t teamId, GuildSchema::MemberType rank = GuildSchema::MemberType::Member) const;
};

// All guilds, including those of server-controlled characters. Notify the members of each change:
//
//   auto& guild = guilds.requireRank(id, GuildSchema::MemberType::SubMaster);
//   guild.info->info->notice = request.notice;
//   return guilds.share(guild, id, reply);
class Guilds {
 public:
  explicit Guilds(Host& host) : host_(host) {}

  List<Ref<Guild>>& all() const;
  List<Ref<GuildUnionSchema>>& unions() const;  // requested and completed ones
  Ref<Guild> find(uint64_t guildId) const;
  Ref<Guild> find(const Text& name) const;
  Ref<Guild> of(uint64_t teamId) const;  // also a guild that the character has applied to; null if there is none
  Ref<GuildJoinStateSchema> membershipOf(uint64_t teamId) const;  // membership or application; null if there is none
  bool inSameGuild(uint64_t teamId, uint64_t otherId) const;      // whether both are members of the same guild
  bool areAllied(uint64_t guildId, uint64_t otherId) const;
  // Returns the character's guild. Refuses the request if the character's rank is lower.
  Guild& requireRank(uint64_t teamId, GuildSchema::MemberType rank) const;

  void add(Guild& guild, uint64_t teamId, GuildSchema::MemberType rank);
  void remove(Guild& guild, uint64_t teamId);
  // Also accepts applicants; ban() rejects them. `by` isn't notified, since that character receives the reply.
  void setRank(Guild& guild, uint64_t teamId, GuildSchema::MemberType rank, uint64_t by = 0);
  void ban(Guild& guild, uint64_t teamId, uint64_t by = 0);
  void contribute(Guild& guild, uint64_t teamId, int points, int stones = 0);
  void addActivity(Guild& guild, int points);
  void addStones(Guild& guild, int stones);  // a negative number removes stones

  // --- notifications

  void send(const Guild& guild, const Ref<GuildMsgResult>& news, uint64_t except = 0) const;
  // Sends a copy of the reply to all other members, and to the members of `other`. Returns the reply for the requester.
  template <class Reply>
  Ref<Reply> share(const Guild& guild, uint64_t requester, const Ref<Reply>& reply,
                   const Guild* other = nullptr) const {
    reply->guildId = guild.id();
    auto news = make<Reply>(*reply);
    news->points = empty;
    send(guild, news, requester);
    if (other) send(*other, news);
    return reply;
  }
  void addNews(Guild& guild, GuildNewsType type, const Text& text, int number = 0);
  // Call this after each change of a membership. Updates the name plate for all players in the field.
  void updateNamePlate(uint64_t teamId) const;

 private:
  Host& host_;
};

}  // namespace host
