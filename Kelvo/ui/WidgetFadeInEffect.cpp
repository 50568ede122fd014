/*
 * The base effect ignores the nodes it is given and leaves objs unchanged.
 */
#include "Kelvo/ui/WidgetFadeInEffect.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(WidgetFadeInEffect)

void WidgetFadeInEffect::SetObjects(List<Live<Node>>) {}

}  // namespace Kelvo
