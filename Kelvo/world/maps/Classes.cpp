#include "Kelvo/Classes.h"

#include "Kelvo/world/maps/ChannelWidget.h"
#include "Kelvo/world/maps/FieldPopUps.h"
#include "Kelvo/world/maps/MinimapWidget.h"

namespace Kelvo {

void addMapClasses() {
  addComponentClasses({
      &componentClass<ChannelWidget>(),
      &componentClass<EnterFieldPopUp>(),
      &componentClass<FieldBossRewardPopUp>(),
      &componentClass<MinimapMark>(),
      &componentClass<MinimapWidget>(),
      &componentClass<WarpFieldPopUp>(),
  });
}

}  // namespace Kelvo
