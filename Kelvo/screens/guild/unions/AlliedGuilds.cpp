#include "Kelvo/screens/guild/unions/AlliedGuilds.h"

#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"

namespace Kelvo {

List<uint64_t> AlliedGuilds::ids() {
  auto store = DataStore::instance;
  if (!store) return empty;
  return store->GetUnionGuildUnionIdList(DataStore::myGuildId()).convertAll([&](uint64_t unionUid) {
    return store->GetUnionTargetGuildId(unionUid);
  });
}

void AlliedGuilds::need(WidgetBase& asks, const List<uint64_t>& guildIds) {
  if (isAsking_) return;
  auto request = make<GuildUnionReuqestInfo>();
  request->guildIds = guildIds;
  request->guildIds.removeIf([this](uint64_t id) { return bool(find(id)); });
  if (request->guildIds.isEmpty()) return;
  isAsking_ = true;
  NetMsgExtension::RequestWithLock(
      request, asks,
      [self = Ref(this)](WidgetBase& asks, GuildUnionReuqestInfo::Result& reply) {
        for (auto& guild : reply.guilds) self->known_.set(guild->Id, guild);
        // isAsking_ is still set here, so this redraw sends no request. Otherwise a deleted guild would be requested
        // forever.
        if (!asks.gone() && asks.node().activeInScene()) asks.InvalidateNow();
        self->isAsking_ = false;
      },
      [self = Ref(this)](WidgetBase&, const ReqError&) { self->isAsking_ = false; });
}

}  // namespace Kelvo
