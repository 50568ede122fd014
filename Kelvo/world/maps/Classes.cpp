/*
 * Registers the types of the map interface in one function: windows, screens that are given a path
 * such as "ui/popups/", and components without a path.
 */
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
  addWindows<ReturnToTownWindow, WorldMapWindow>();
  addScreens<ChannelWidget, MinimapWidget>("ui/");
  addScreens<EnterFieldPopUp, FieldBossRewardPopUp, WarpFieldPopUp>("ui/popups/");
  // A derived type such as FieldInfoListItem_FieldBoss is listed in its own right, beside its base
  // class, as registration goes by the exact types named here.
  addComponents<ChannelItem, FieldInfoListItem, FieldInfoListItem_FieldBoss, FieldInfoWidget, MapPage, MapMarkShape,
                MapMarkLabel, MinimapMark, MyLocationWidget, RegionMapWindow, ReturnToTownItem, WorldMapPointWidget,
                WorldMapWidget, WorldPoints>();
}

}  // namespace Kelvo
