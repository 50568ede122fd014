#include "Kelvo/battle/proxies/ModeObjectProxies.h"

namespace Kelvo {

Live<ClientProxy> createModeObjectProxy(Entity&, WorldProxy&, Node&) { return {}; }

}  // namespace Kelvo
