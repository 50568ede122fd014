/*
 * Registers the components of the asset code, so one call covers both.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/assets/ReusableResource.h"
#include "Kelvo/assets/UITemplatePool.h"

namespace Kelvo {

void addAssetClasses() { addComponents<ReusableResource, UITemplatePool::UIPooledObject>(); }

}  // namespace Kelvo
