#include "Kelvo/battle/proxies/ClientProxy.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ClientProxy)

void ClientProxy::operate(Monster&, SkillUseHandler&, int, int) {}

}  // namespace Kelvo
