#include "Kelvo/Classes.h"

#include "Kelvo/world/npcs/CachedNpcParent.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "Kelvo/world/npcs/NpcChatBalloonTrigger.h"

namespace Kelvo {

void addNpcClasses() {
  addComponentClasses({
      &componentClass<CachedNpcParent>(),
      &componentClass<EventShopProxy>(),
      &componentClass<LobbyNpc>(),
      &componentClass<NpcChatBalloonTrigger>(),
  });
}

}  // namespace Kelvo
