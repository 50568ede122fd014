#include "Kelvo/world/maps/WorldMapWindow.h"

#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainControls.h"
#include "engine/ui/PlainShade.h"
#include "Kelvo/screens/characters/MonsterToolTip.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/world/maps/FieldInfoWidget.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "Kelvo/world/maps/PlainMaps.h"
#include "Kelvo/world/maps/RegionMapWindow.h"
#include "Kelvo/world/maps/WorldMapWidget.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(WorldMapWindow)

// The world map is behind the map of the field. Next to them is the list of the field's contents.
void WorldMapWindow::plain(Node& node) {
  // The same size and close button as other windows.
  constexpr float inset = look.margin + panelEdge * look.window;
  // Aligned to the lower edge of the first line.
  constexpr float top = inset + look.strip + look.line * (look.window - 1);
  constexpr float tab = 110, close = inset + look.line * look.window + look.gap;
  constexpr float tabsWidth = 3 * (tab + look.gap) + close;
  node.add<FitContent>();
  Rect::of(node).fill();
  auto& shade = node.add<PlainShade>();
  shade.bare = look.dim;
  shade.bare.a = 1;  // hides the world, since the map fills the screen
  auto& ground = PlainParts::addPlate(node, "ground", look.panel, 2 * look.round);
  PlainParts::stretch(ground, {0, 0}, {1, 1}, {look.margin, look.margin}, {look.margin, look.margin + look.strip});

  auto& page = create("page", &node);
  PlainParts::stretch(page, {0, 0}, {1, 1}, {inset, inset}, {inset, top + RegionMapWindow::plainHead});
  worldmap = addPlain<WorldMapWidget>(page, "worldmap");
  auto& region = create("region", &node);
  PlainParts::stretch(region, {0, 0}, {1, 1}, {inset, inset}, {inset, top});
  regionMap = addPlain<RegionMapWindow>(region, "regionMap");
  PlainParts::below(*regionMap->tmp_fieldName, 0, look.line, {0, tabsWidth});
  auto& room = page.add<MapPage>();
  room.map = worldmap->node().rect();
  room.side = regionMap->info->node().rect();

  auto& tabs = create("TabGrid", &node);
  PlainParts::stretch(tabs, {1, 1}, {1, 1}, {-tabsWidth, -top - look.line}, {close, top});
  TabGrid = tabs;
  auto& info = *regionMap->info;
  const std::pair<Live<TabMenu>*, const char*> all[] = {
      {&Tab_world, "Tab_World"}, {&info.Tab_Monster, "Tab_Monsters"}, {&info.Tab_Npc, "Tab_Places"}};
  float x = look.gap;
  for (auto& [field, name] : all) {
    *field = addPlain<TabMenu>(tabs, name);
    (*field)->node().rect()->put(Axis::Horizontal, x, tab);
    (*field)->node().rect()->put(Axis::Vertical, 0, look.line);
    x += tab + look.gap;
  }
}

void WorldMapWindow::onWake() {
  // In the plain template it isn't a direct child.
  if (regionMap && !windows().contains(*regionMap)) addChildWindow(*regionMap);
  if (Tab_world) Tab_world->callback.add(*this, &WorldMapWindow::OnSelectWorldMap);
}

void WorldMapWindow::Show(bool show) {
  WidgetWindow::Show(show);
  if (auto tooltip = MainUI::monsterTooltip()) tooltip->Hide();
  if (!show) return;
  auto fieldId = getParam<Text>();
  clearParam();
  bool isBack = fieldId.isEmpty() && regionMap->fieldData();  // from another window, such as the shop
  if (isBack) fieldId = regionMap->fieldData()->id;
  worldmap->Select(fieldId);
  worldmap->onPointClicked = [self = Live(*this)](const Text& id, bool initShow, std::optional<Vector3> from) {
    if (self) self->ShowFieldInfo(id, initShow, from);
  };
  ShowFieldInfo(fieldId, true, {});
  if (isBack) ShowFieldInfo(fieldId, false, {});  // instead of the world map
}

void WorldMapWindow::ShowFieldInfo(const Text& fieldId, bool initShow, std::optional<Vector3>) {
  if (!fieldId.isEmpty()) {
    regionMap->Set(fieldId, true);
    if (initShow) regionMap->Show(true);
  }
  Invalidate();
}

// Hides the map of the field to show the world map.
void WorldMapWindow::OnSelectWorldMap(TabMenu&) {
  ShowFieldInfo({}, true, {});
  if (!regionMap) return;
  if (regionMap->info) regionMap->info->Close();
  if (regionMap->minimap) regionMap->minimap->Show(false);
}

}  // namespace Kelvo
