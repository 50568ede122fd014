#include "Kelvo/Classes.h"

#include "Kelvo/world/npcs/CachedNpcParent.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "Kelvo/world/npcs/NpcChatBalloonTrigger.h"
#include "Kelvo/world/npcs/NpcInfoWindow.h"
#include "Kelvo/world/npcs/NpcModel_CastleTowerPoint.h"
#include "Kelvo/world/npcs/NpcModel_Chr.h"
#include "Kelvo/world/npcs/NpcModel_Object.h"
#include "Kelvo/world/npcs/NpcModel_Resource.h"

namespace Kelvo {

void addNpcClasses() {
  addComponentClasses({
      &componentClass<CachedNpcParent>(),
      &componentClass<EventShopProxy>(),
      &componentClass<LobbyNpc>(),
      &componentClass<LobbyNpcMove>(),
      &componentClass<NpcChatBalloonTrigger>(),
      window<NpcInfoWindow>(),
      &componentClass<NpcModel_CastleTowerPoint>(),
      &componentClass<NpcModel_Chr>(),
      &componentClass<NpcModel_Object>(),
      &componentClass<NpcModel_Resource>(),
  });
}

}  // namespace Kelvo
