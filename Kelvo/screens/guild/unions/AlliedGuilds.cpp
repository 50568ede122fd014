/*
 * Finds the guilds allied with the player's own and keeps the records fetched about them. ids
 * turns the store's union ids into guild ids, and load requests the records still lacking, then
 * redraws the widget.
 */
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

void AlliedGuilds::load(WidgetBase& widget, const List<uint64_t>& guildIds) {
  // A call during a request is dropped, not queued, so its guilds need a later load.
  if (isRequesting_) return;
  auto request = make<GuildUnionReuqestInfo>();
  request->guildIds = guildIds;
  // If 3 and 5 are known, a call for 3, 5 and 8 requests only 8.
  request->guildIds.removeIf([this](uint64_t id) { return bool(find(id)); });
  if (request->guildIds.isEmpty()) return;
  isRequesting_ = true;
  // Both callbacks hold a Ref, which keeps this object alive until the answer. The failure
  // callback also resets isRequesting_, or no later load would send anything.
  NetMsgExtension::RequestWithLock(
      request, widget,
      [self = Ref(this)](WidgetBase& widget, GuildUnionReuqestInfo::Result& reply) {
        for (auto& guild : reply.guilds) self->known_.set(guild->Id, guild);
        // isRequesting_ is still set here, so this redraw sends no request. Otherwise a deleted guild would be
        // requested forever.
        if (!widget.isDestroyed() && widget.node().activeInScene()) widget.InvalidateNow();
        self->isRequesting_ = false;
      },
      [self = Ref(this)](WidgetBase&, const ReqError&) { self->isRequesting_ = false; });
}

}  // namespace Kelvo
