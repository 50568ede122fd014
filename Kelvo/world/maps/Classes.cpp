#include "Kelvo/Classes.h"

#include "Kelvo/world/maps/ChannelWidget.h"
#include "Kelvo/world/maps/FieldInfoWidget.h"
#include "Kelvo/world/maps/FieldPopUps.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "Kelvo/world/maps/MyLocationWidget.h"
#include "Kelvo/world/maps/PlainMaps.h"
#include "Kelvo/world/maps/RegionMapWindow.h"
#include "Kelvo/world/maps/ReturnToTownWindow.h"
#include "Kelvo/world/maps/WorldMapWidget.h"
#include "Kelvo/world/maps/WorldMapWindow.h"

namespace Kelvo {

void addMapClasses() {
  addComponentClasses({
      &componentClass<ChannelItem>(),
      {&componentClass<ChannelWidget>(), "ui/ChannelWidget.template"},
      {&componentClass<EnterFieldPopUp>(), "ui/popups/EnterFieldPopUp.template"},
      {&componentClass<FieldBossRewardPopUp>(), "ui/popups/FieldBossRewardPopUp.template"},
      &componentClass<FieldInfoListItem>(),
      &componentClass<FieldInfoListItem_FieldBoss>(),
      &componentClass<FieldInfoWidget>(),
      &componentClass<MapPage>(),
      &componentClass<MapMarkShape>(),
      &componentClass<MapMarkLabel>(),
      &componentClass<MinimapMark>(),
      {&componentClass<MinimapWidget>(), "ui/MinimapWidget.template"},
      &componentClass<MyLocationWidget>(),
      &componentClass<RegionMapWindow>(),
      &componentClass<ReturnToTownItem>(),
      window<ReturnToTownWindow>(),
      {&componentClass<WarpFieldPopUp>(), "ui/popups/WarpFieldPopUp.template"},
      &componentClass<WorldMapPointWidget>(),
      &componentClass<WorldMapWidget>(),
      window<WorldMapWindow>(),
      &componentClass<WorldPoints>(),
  });
}

}  // namespace Kelvo
