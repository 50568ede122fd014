#include "Kelvo/battle/proxies/ModeObjectProxies.h"

namespace Kelvo {

Live<ClientProxy> createModeObjectProxy(Entity&, WorldProxy&, Node&, bool) { return {}; }

}  // namespace Kelvo
