#pragma once
#include <optional>

#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class RegionMapWindow;
class TabMenu;
class WorldMapWidget;

// The world map, and the large map of a field. Its parameter is the id of that field.
class WorldMapWindow : public WidgetWindow {
 public:
  Live<WorldMapWidget> worldmap;
  Live<RegionMapWindow> regionMap;
  Live<Node> TabGrid;
  Live<TabMenu> Tab_world;
  FIELDS(base<WidgetWindow>(this), worldmap, regionMap, TabGrid, Tab_world)
  void plain(Node& node);

  void ShowFieldInfo(const Text& fieldId, bool initShow, std::optional<Vector3> transitionFrom);
  void OnSelectWorldMap(TabMenu& tab);
  void Show(bool show) override;
  void onWake() override;
};

}  // namespace Kelvo
