/*
 * Reads the default view from the asset template, falling back to the values built into the class
 * if the template or its component is missing.
 */
#include "Kelvo/battle/scene/BattleCameraData.h"

#include "engine/scene/Template.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BattleCameraData)

ViewConfig BattleCameraData::view() {
  auto stored = loadTemplate("_scriptableobject/BattleCameraData");
  auto data = stored ? stored->get<BattleCameraData>() : nullptr;
  return data ? data->defaultViewConfig : BattleCameraData().defaultViewConfig;
}

}  // namespace Kelvo
