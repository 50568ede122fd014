/*
 * Presents an event shop of the battle as an NPC that can be clicked like one from the map.
 * create() fills new settings and their point from the shop, and the inherited init() then works
 * from these.
 */
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/EventShop.h"

namespace Kelvo {

// The shop isn't placed on the map, so its settings are created here.
Live<EventShopProxy> EventShopProxy::create(EventShop& eshop, WorldProxy&, Node& npcParent, BattleStage& battleStage) {
  auto setting = FieldSettingNpc::create(battleStage.node(), eshop.ID(), NpcType::EventShop,
                                         KelvoBattleLib::RaceType(eshop.RaceType().view()), "");
  setting->shopIconImage = TexturePath(ICON_IMAGE);
  setting->shopCategory = eshop.StoreMenu();
  setting->shopDialogId = DIALOG_ID;
  auto& point = *setting->npcPoint;
  point.setUid(eshop.getUid());
  point.pos = eshop.getPos();
  point.angle = eshop.getRot();
  point.speed = 1;
  point.shopIconImage = setting->shopIconImage;
  auto& made = createProxy<EventShopProxy>(eshop.ID().str(), npcParent);
  made.eshop_ = &eshop;
  made.init(setting->npcPoint, setting);
  return made;
}

void EventShopProxy::destroy() {
  // Fetched before the base class destroys this NPC, and destroyed last, since create() made these
  // settings for this shop alone.
  auto own = setting();
  LobbyNpc::destroy();
  if (own) engine::destroy(own->node());
}

}  // namespace Kelvo
