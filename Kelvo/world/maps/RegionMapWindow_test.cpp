/*
 * Tests the region map together with the world map around it, mostly through taps at computed
 * screen positions. A test opens a field with open(), taps places, marks or buttons, and then
 * looks at the hero's behaviour, the message window, the sent messages or the state of the
 * controls. The helpers world() and region() fetch the window from WindowManager and dereference
 * it at once, so it must have been opened before they are used.
 */
#include "Kelvo/world/maps/RegionMapWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/view/Screen.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/world/maps/FieldInfoWidget.h"
#include "Kelvo/world/maps/MapTest.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "Kelvo/world/maps/WorldMapWidget.h"
#include "Kelvo/world/maps/WorldMapWindow.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace Kelvo {
namespace {

struct RegionMap : MapTest {
  // Opens the map like the player: first the minimap, then a field on the world map.
  void open(const char* fieldId) {
    tap(*menu().minimap->clicktarget);
    frame(fingerFrame);
    EXPECT_FALSE(region().minimap->isActive());  // the world map is shown first
    // The field must have a point on the world map, since the result is dereferenced unchecked.
    tap(world().FindPointByStageId(fieldId)->node());
    frame(fingerFrame);
    EXPECT_TRUE(region().minimap->isActive());
  }
  void close() { WindowManager::get<WorldMapWindow>(false)->Close(); }
  static WorldMapWidget& world() { return *WindowManager::get<WorldMapWindow>(false)->worldmap; }
  static RegionMapWindow& region() { return *WindowManager::get<WorldMapWindow>(false)->regionMap; }
  // Returns the screen position of a place in the shown field.
  static Vector2 onScreen(const Vector3& place) {
    auto& map = *region().minimap;
    // Reverses the conversion that the window applies to a tap, so tapping the result means this
    // place. It depends on the field and scale shown at the moment of the call.
    return map.iconPivot->node().toWorld(region().fieldData()->calcMinimapPosition(place, map.mapScale()));
  }
  // Reads the message and closes its window, so the next call can't see an old question. Without a
  // window the result is empty.
  static std::string question() {
    auto window = MessageWindow::GetMessageWindow();
    auto text = window ? window->tmp_msg->text().str() : std::string();
    MessageWindow::CloseWnd();
    return text;
  }
};

TEST_F(RegionMap, TapMovesTheHeroThere) {
  open("town");
  tap(onScreen({14, 0, -9}));
  close();
  // The window asks the hero to come within 0.1, so a limit of 1 leaves some room.
  EXPECT_TRUE(runUntil([&] { return distTo({14, 0, -9}) < 1; })) << distTo({14, 0, -9});

  // Blocked places are ignored in the current field. For other fields, the obstacles aren't known.
  battle.field.sizex = battle.field.sizez = 60;
  battle.block({{5, 0, 5}});
  for (auto* field : {"town", "lake"}) {
    // Behaviour left from the previous round would hide that a tap was ignored.
    HeroController::ClearBehaviour();
    open(field);
    // Slightly beside the blocked place but still within it. In town the tap must leave the hero
    // without behaviour, while in lake it must start an automatic warp.
    tap(onScreen({5.2f, 0, 5.2f}));
    auto way = HeroController::getBehaviour();
    EXPECT_EQ(way ? way->alertAutoWarpToField() : "", field == std::string("lake") ? "lake" : "");
    close();
    frame(fingerFrame);
  }
  HeroController::ClearBehaviour();
  // Without a scale the window ignores taps on the map. This tap is therefore placed relative to
  // the click target and not by a place in the field.
  asMutable(fields->Get("town")).minimapScale = 0;
  open("town");
  tap(screenPlace(*region().minimap->clicktarget) + Vector2{100, 100});
  EXPECT_FALSE(HeroController::getBehaviour());
}

// The points have other positions in portrait.
TEST_F(RegionMap, WorldMapStaysCentredWhenTheDeviceIsRotated) {
  tap(*menu().minimap->clicktarget);
  // Returning to the first size also shows whether portrait has left anything behind.
  for (auto size : {Screen{1280, 720}, {720, 1280}, {1280, 720}}) {
    screen = size;
    for (int i = 0; i < 5; ++i) frame(fingerFrame);
    // The distance between the selected point and the middle of the visible area, which must stay
    // below 1 in each orientation.
    auto off = screenPlace(world().selected()->node()) - screenPlace(world().scroll->node());
    EXPECT_LT(off.magnitude(), 1) << size.width;
  }
}

TEST_F(RegionMap, GateOfAnotherFieldCostsPoints) {
  // A reference into the team, so the assignments below change what the window reads at the next
  // tap.
  auto& points = team->team->warppoint;
  auto tapGate = [&](const char* gate) {
    auto point = region().fieldData()->findNpc(gate);
    tap(onScreen(point->pos));
    return question();
  };
  open("lake");
  // The warp costs 2 points here, so 1 is just too few and 2 are just enough.
  points = 1;
  EXPECT_EQ(tapGate("lake_road"), "<<messagewindow>>#insufficient_warppoint");
  points = 2;
  EXPECT_EQ(tapGate("lake_road"), "<<messagewindow>>#confirmwarp");
  QuestManager quests;
  work(quests, {});
  ASSERT_TRUE(quests.activeQuest());
  // Doesn't use tapGate(), because question() would close the window before Yes can be tapped.
  tap(onScreen(region().fieldData()->findNpc("lake_road")->pos));
  tap(MessageWindow::GetMessageWindow()->Btn_Yes->node());
  auto warp = sent<WarpToField>();
  ASSERT_TRUE(warp);
  EXPECT_EQ(warp->fieldId, "lake");
  EXPECT_EQ(warp->portalId, "lake_road");
  EXPECT_FALSE(quests.activeQuest()) << "it would lead the hero back";
  EXPECT_TRUE(warp->useWarpPoint);
  // Town is the hero's field, so the same kind of gate now takes the branch that walks.
  region().Set("town", true);
  frame(fingerFrame);
  EXPECT_EQ(tapGate("town_road"), "");  // a gate of the current field costs nothing, since the hero can walk there
  EXPECT_TRUE(HeroController::getBehaviour());
}

TEST_F(RegionMap, BrowsesTheFieldsOfTheStory) {
  auto chapters = make<QuestChapterTable>();
  int id = 0;
  // Gives chapters 1 to 4. Road has two in a row, so a single tap on Next must go from chapter 2
  // past 3 to lake, and Back from lake must reach road again.
  for (auto* field : {"town", "road", "road", "lake"}) {
    auto row = make<QuestChapterData>();
    row->id = ++id;
    row->fieldId = field;
    chapters->Add(row);
  }
  battle.put(chapters);
  open("town");
  EXPECT_FALSE(region().Btn_Prev->node().active());
  for (auto* field : {"road", "lake"}) {
    tap(region().Btn_Next->node());
    EXPECT_EQ(region().fieldData()->id, field);
  }
  EXPECT_FALSE(region().Btn_Next->node().active());
  tap(region().Btn_Prev->node());
  EXPECT_EQ(region().fieldData()->id, "road");
  tap(region().Btn_MyPosition->node());
  EXPECT_EQ(region().fieldData()->id, "town");
  // An unknown field must leave the shown one in place.
  region().Set("nowhere", true);
  EXPECT_EQ(region().fieldData()->id, "town");
}

TEST_F(RegionMap, ListsTheContentsOfAField) {
  auto add = [&](NpcType type, const char* name, int level = 0) {
    point("town", type, name, {float(level), 0, 0});
    // The level is written to the last entry, which is the one that point() has just added.
    asMutable(fields->Get("town")->npcs.last()).level = level;
  };
  // Added in mixed order, and before the map opens, to show that the list sorts them: monsters by
  // level, so weak (2) comes before strong (9).
  add(NpcType::FishingSpawnArea, "fish");
  add(NpcType::MonsterSpawnArea, "strong", 9);
  add(NpcType::ResourceSpawnArea, "ore");
  add(NpcType::MonsterSpawnArea, "weak", 2);
  add(NpcType::Sell, "dealer");
  open("town");
  auto& info = *region().info;
  EXPECT_FALSE(info.isActive());
  auto listed = [&] {
    std::string names;
    for (auto& item : info.list()) names += (item.bossMark ? "boss" : item.npcPoint->arg.str()) + " ";
    return names;
  };
  tap(info.Tab_Npc->node());
  EXPECT_TRUE(info.isActive());
  EXPECT_EQ(listed(), "dealer ore fish ");
  tap(info.Tab_Monster->node());
  auto boss = make<BossMark>(simul->world());
  // The hero is in the list of entities too but must not become an entry, while the boss comes
  // first.
  region().OnEntityList({boss, hero});
  EXPECT_EQ(listed(), "boss weak strong ");
  // The grid needs some time to create its rows before they can be accessed.
  run(0.1f);
  // Row 0 is the boss, so row 1 is the weak monster with level 2.
  auto row = info.infoListGrid->Objs()[1]->get<FieldInfoListItem>();
  EXPECT_EQ(row->tmp_level->text(), "Lv.2");
  tap(row->node());
  // The same entities again must not clear the selection.
  region().OnEntityList({boss, hero});
  EXPECT_TRUE(row->selected->active());
  tap(info.Tab_Npc->node());
  EXPECT_FALSE(row->selected->active()) << "it shows another entry now";
  tap(info.Tab_Monster->node());
  tap(row->Btn_MoveTo->node());
  EXPECT_TRUE(HeroController::getBehaviour());
  region().OnEntityList({});
  EXPECT_FALSE(info.infoListGrid->Objs()[0]->get<FieldInfoListItem>()->isBoss()) << "it would lead to the former boss";
  region().OnEntityList({boss});
  // Road has no entries yet, and the boss is in town, so the list must stay empty even though the
  // entities arrive again.
  region().Set("road", true);
  region().OnEntityList({boss});  // these are in the hero's field
  EXPECT_EQ(listed(), "");
  point("road", NpcType::MonsterSpawnArea, "rats", {});
  // The new point was added after the field had been set, so the field is set again to fill the
  // list with it.
  region().Set("road", true);
  run(0.1f);
  info.infoListGrid->Objs()[0]->get<FieldInfoListItem>()->Btn_MoveTo->onClick.raise();
  EXPECT_EQ(HeroController::getBehaviour()->alertAutoWarpToField(), "road");
}

TEST_F(RegionMap, StaysOpenBehindTheShop) {
  open("lake");
  auto& window = *WindowManager::get<WorldMapWindow>(false);
  // Only hides the window. The field must survive this, since nothing sets it again here.
  window.Show(false);
  EXPECT_FALSE(region().isActive());
  window.Show(true);
  EXPECT_TRUE(region().isActive());
  EXPECT_TRUE(region().minimap->isActive());
  EXPECT_EQ(region().fieldData()->id, "lake");
}

TEST_F(RegionMap, AnimatesTheMapAndTheWorld) {
  open("town");
  auto& map = region().minimap->node();
  auto rest = map.worldPos();
  region().Transition({});
  EXPECT_EQ(map.worldPos(), Vector3());
  // 0.9 seconds in total, longer than the 0.5 of the transition, so the map must have arrived.
  for (int i = 0; i < 3; ++i) frame(0.3f);
  EXPECT_EQ(map.worldPos(), rest);
  EXPECT_EQ(map.scale(), Vector3::one);

  auto& view = *world().scroll;
  world().start(world().doFocus({0.2f, 0.9f}));
  for (int i = 0; i < 4; ++i) frame(0.3f);
  EXPECT_NEAR(view.normalized().x, 0.2f, 0.01f);
  EXPECT_NEAR(view.normalized().y, 0.9f, 0.01f);
}

// The world map has no point for a dungeon.
TEST_F(RegionMap, WorldIsNotMirroredWhenFirstOpenedInADungeon) {
  WindowManager::open<WorldMapWindow>(true, Text("nowhere"));
  frame(fingerFrame);
  EXPECT_GT(world().FindPointByStageId("town")->node().worldScale().x, 0);
}

TEST_F(RegionMap, SelectedFieldIsCentredAtAnyZoom) {
  open("town");
  tap(WindowManager::get<WorldMapWindow>(false)->Tab_world->node());
  EXPECT_FALSE(region().minimap->isActive());
  auto& bg = *world().bg;
  for (float zoom : {1.f, 0.f}) {
    world().zoomRate = zoom;
    world().doUpdateZoom();
    world().Select("lake");
    // The contents move against the scaled position of the point. With a scale of -1.6, a point at
    // x = 100 needs the contents at 160, as both signs cancel out.
    EXPECT_NEAR(world().contents->node().pos().x, bg.node().scale().x * -world().selected()->node().pos().x, 0.1f);
    EXPECT_EQ(bg.node().scale(), Vector3(-1.6f, 1.6f, 1));
  }
  // Unlike the region map, the world map drops its selection for an unknown field.
  world().Select("nowhere");
  EXPECT_FALSE(world().selected());

  // Pinching by a third of the screen zooms out completely.
  input().fingerDown(0, {300, 400});
  input().fingerDown(1, {300, 40});
  frame(fingerFrame);
  input().fingerMove(1, {300, 160});
  frame(fingerFrame);
  EXPECT_NEAR(world().zoomRate, 0.5f, 0.01f);
  input().fingerMove(1, {300, 390});
  frame(fingerFrame);
  EXPECT_EQ(world().zoomRate, 0);
  for (int finger : {0, 1}) input().fingerUp(finger, {300, 400});
  frame(fingerFrame);
}

}  // namespace
}  // namespace Kelvo
