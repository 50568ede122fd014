#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
class Entity;
}  // namespace KelvoBattleLib

namespace Kelvo {

class ClientProxy;
class WorldProxy;

// Makes the figure of an entity that isn't a unit: gates, flags, areas, towers, storms, boxes. None for one that isn't
// seen. The entity knows it by its proxy; the mirror of the world destroys it when the entity leaves.
Live<ClientProxy> createModeObjectProxy(Entity& entity, WorldProxy& worldProxy, Node& parent);

}  // namespace Kelvo
