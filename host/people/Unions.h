#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"

namespace host {

struct Guild;
class Host;

// Unions between guilds. The members of both guilds are notified of each change. `by` is the leader who receives the
// reply, or 0 if the server acts for a guild.
//
// Server-controlled guilds respond as their masters do. One of them offers a union to each new guild, and ends it after
// a while.
class Unions : public IUnionChecker {
 public:
  using Union = Ref<GuildUnionSchema>;
  explicit Unions(Host& host) : host_(host) {}

  // Returns a union of this guild if it has this type, and refuses the request otherwise.
  Union findOf(const Guild& guild, uint64_t unionUid, GuildUnionSchema::UnionType type) const;
  Ref<GuildUnionRequest::Result> offer(Guild& guild, Guild& other, uint64_t by = 0);
  Ref<GuildUnionComplete::Result> accept(const Union& guildUnion, Guild& guild, uint64_t by = 0);
  Ref<GuildUnionRequestCancel::Result> cancel(const Union& guildUnion, Guild& guild, uint64_t by = 0);
  Ref<GuildUnionRequestReject::Result> reject(const Union& guildUnion, Guild& guild, uint64_t by = 0);
  Ref<GuildUnionDestroy::Result> end(const Union& guildUnion, Guild& guild, uint64_t by = 0);

  void endAll(Guild& guild);  // called when the guild is disbanded
  // Cancels offers that nobody has answered for some days, and those of guilds that can't have any more unions.
  void cancelStaleOffers();
  void onFounded(const Guild& guild);
  void onStart();  // called when the server has started

  bool IsUnion(const Monster& m1, const Monster& m2) const override;

 private:
  bool isFull(const Guild& guild) const;
  Ref<Guild> otherOf(const GuildUnionSchema& guildUnion, const Guild& guild) const;
  void addNews(Guild& guild, Guild& other, GuildNewsType type);
  template <class Reply>
  Ref<Reply> drop(const Union& guildUnion, Guild& guild, uint64_t by, GuildNewsType news);
  Ref<Guild> offeringGuild() const;
  // Runs the action after a delay, unless the type of the union has changed by then.
  void later(const GuildUnionSchema& guildUnion, double thinkingTimes,
             std::function<void(const Union& guildUnion)> action);
  void letBotAnswer(const GuildUnionSchema& guildUnion, const Guild& asked);
  void letBotEnd(const GuildUnionSchema& guildUnion);

  Host& host_;
};

}  // namespace host
