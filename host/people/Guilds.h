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
  Text castle = "";  // that it owns
  FIELDS(info, chatNotice, castle)

  uint64_t id() const { return info->Id(); }
  // Whether he is in it, with that rank at least.
  bool has(uint64_t teamId, GuildSchema::MemberType rank = GuildSchema::MemberType::Member) const;
};

// All guilds, with those of the people whom the server plays. Whoever changes one tells its members:
//
//   auto& guild = guilds.ledBy(id, GuildSchema::MemberType::SubMaster);
//   guild.info->info->notice = request.notice;
//   return guilds.share(guild, id, reply);
class Guilds {
 public:
  explicit Guilds(Host& host) : host_(host) {}

  List<Ref<Guild>>& all() const;
  List<Ref<GuildUnionSchema>>& unions() const;  // asked for, and completed
  Ref<Guild> find(uint64_t guildId) const;
  Ref<Guild> find(const Text& name) const;
  Ref<Guild> of(uint64_t teamId) const;                       // also that to which he has applied
  Ref<GuildJoinStateSchema> tieOf(uint64_t teamId) const;     // with that guild
  bool areTogether(uint64_t teamId, uint64_t otherId) const;  // as members of one
  bool areAllied(uint64_t guildId, uint64_t otherId) const;
  // That of somebody with such a rank. Refuses all others.
  Guild& ledBy(uint64_t teamId, GuildSchema::MemberType rank) const;

  void add(Guild& guild, uint64_t teamId, GuildSchema::MemberType rank);
  void remove(Guild& guild, uint64_t teamId);
  // Also let an applicant in, or refuse him. `by` gets a reply, and so isn't told.
  void setRank(Guild& guild, uint64_t teamId, GuildSchema::MemberType rank, uint64_t by = 0);
  void ban(Guild& guild, uint64_t teamId, uint64_t by = 0);
  void contribute(Guild& guild, uint64_t teamId, int points, int stones = 0);
  void addStones(Guild& guild, int stones);  // or takes them

  // --- what they hear

  void tell(const Guild& guild, const Ref<GuildMsgResult>& news, uint64_t except = 0) const;
  // The reply to one of them, which the others hear, too, and perhaps another guild.
  template <class Reply>
  Ref<Reply> share(const Guild& guild, uint64_t asker, const Ref<Reply>& reply, const Guild* other = nullptr) const {
    reply->guildId = guild.id();
    auto news = make<Reply>(*reply);
    news->points = empty;
    tell(guild, news, asker);
    if (other) tell(*other, news);
    return reply;
  }
  void addNews(Guild& guild, GuildNewsType type, const Text& text, int number = 0);
  void showTie(uint64_t teamId) const;  // his name plate, to all who see him

 private:
  Host& host_;
};

}  // namespace host
