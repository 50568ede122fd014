#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace Kelvo {

class WidgetBase;

// Allies of the player's guild, as far as the server has told a screen.
class AlliedGuilds : public Object {
 public:
  static List<uint64_t> ids();  // the oldest union first

  Ref<GuildSchema> find(uint64_t guildId) const { return known_.get(guildId); }
  // Asks for those that it doesn't know, one question at a time. The answer redraws who asks.
  void need(WidgetBase& asks, const List<uint64_t>& guildIds);

 private:
  Dict<uint64_t, Ref<GuildSchema>> known_ = empty;
  bool isAsking_ = false;
};

}  // namespace Kelvo
