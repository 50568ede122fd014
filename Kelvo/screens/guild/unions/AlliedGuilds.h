#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace Kelvo {

class WidgetBase;

// Data of the guilds allied with the player's guild, cached for one screen.
class AlliedGuilds : public Object {
 public:
  static List<uint64_t> ids();  // ids of the allies, oldest union first

  Ref<GuildSchema> find(uint64_t guildId) const { return known_.get(guildId); }
  // Requests the guilds that aren't cached yet, one request at a time. The reply redraws `widget`.
  void load(WidgetBase& widget, const List<uint64_t>& guildIds);

 private:
  Dict<uint64_t, Ref<GuildSchema>> known_ = empty;
  bool isRequesting_ = false;
};

}  // namespace Kelvo
