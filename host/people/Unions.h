#pragma once
#include "host/Base.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"

namespace host {

struct Guild;
class Host;

// Unions between guilds. Both hear of all that happens to a union; `by` is the leader who gets the reply, 0 for one of
// the server's own people.
//
// Their guilds answer as their masters are minded. One of them offers a union to each new guild, and tires of it.
class Unions : public IUnionChecker {
 public:
  using Union = Ref<GuildUnionSchema>;
  explicit Unions(Host& host) : host_(host) {}

  // Of that guild, with that type; refuses all others.
  Union findOf(const Guild& guild, uint64_t unionUid, GuildUnionSchema::UnionType type) const;
  Ref<GuildUnionRequest::Result> offer(Guild& guild, Guild& other, uint64_t by = 0);
  Ref<GuildUnionComplete::Result> accept(const Union& one, Guild& guild, uint64_t by = 0);
  Ref<GuildUnionRequestCancel::Result> takeBack(const Union& one, Guild& guild, uint64_t by = 0);
  Ref<GuildUnionRequestReject::Result> refuse(const Union& one, Guild& guild, uint64_t by = 0);
  Ref<GuildUnionDestroy::Result> end(const Union& one, Guild& guild, uint64_t by = 0);

  void endAll(Guild& guild);  // there is no such guild any more
  void onFounded(const Guild& guild);

  bool IsUnion(const Monster& m1, const Monster& m2) const override;

 private:
  Ref<Guild> otherOf(const GuildUnionSchema& one, const Guild& guild) const;
  void addNews(Guild& guild, Guild& other, GuildNewsType type);
  template <class Reply>
  Ref<Reply> drop(const Union& one, Guild& guild, uint64_t by, GuildNewsType news);
  Ref<Guild> suitor() const;
  // While the union is still of that type.
  void later(const GuildUnionSchema& one, double thinkingTimes, std::function<void(const Union& one)> action);
  void letAnswer(const GuildUnionSchema& one, const Guild& asked);

  Host& host_;
};

}  // namespace host
