/*
 * Plays whole journeys against a running server: from a tap on the world map to the hero's
 * arrival, from an item's source to the map of its field, and from a reward message to its pop-up.
 * The server works alongside the game, so results are awaited with a time limit instead of being
 * checked at once.
 */
#include "engine/view/Camera.h"
#include "host/ClientSession.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/core/contents/AcquirableInfoManager.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/maps/FieldPopUps.h"
#include "Kelvo/world/maps/MinimapWidget.h"
#include "Kelvo/world/maps/RegionMapWindow.h"
#include "Kelvo/world/maps/WorldMapWidget.h"
#include "Kelvo/world/maps/WorldMapWindow.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/util/Uid.h"

namespace Kelvo {
namespace {

struct MapJourney : PlayTest {
  static MinimapWidget& minimap() { return *MainUI::mainMenuWindow()->minimap; }
};

TEST_F(MapJourney, TapsOnMapsMoveTheHero) {
  enter();
  press("clicktarget");
  auto& window = *WindowManager::get<WorldMapWindow>(false);
  // The condition never holds, so this just lets 0.2 seconds pass for the window to open.
  wait([] { return false; }, 0.2f);
  for (auto& point : findAll<WorldMapPointWidget>()) EXPECT_TRUE(findable(point->node())) << point->node().name;
  tap(window.worldmap->FindPointByStageId("camp")->node());
  auto& map = *window.regionMap->minimap;
  Vector3 goal{3, 0, 7};
  // Takes the goal through the same conversion that places the marks, then from the icon layer to
  // the world, so the tap lands on the picture of that spot.
  tap(map.iconPivot->node().toWorld(map.fieldData()->calcMinimapPosition(goal, map.mapScale())));
  window.Close();
  EXPECT_TRUE(wait([&] { return Vector3::Distance(hero()->getPos(), goal) < 1; })) << toText(hero()->getPos());

  EXPECT_TRUE(FieldBattleSceneParam::GoToBattle("forest", false, {}, {}));
  // Marks count only if both the hero and the shown map are in "forest". The map of "camp" opened
  // below therefore gives false until OnMyPosition() switches it back.
  auto hasEnemies = [](MinimapWidget& shown) {
    if (!isIn("forest") || shown.fieldData()->id != "forest") return false;
    auto marks = shown.iconPivot->node().getBelow<MinimapMark>(false);
    return std::ranges::any_of(marks, [](auto& mark) { return mark->type == MinimapMark::MarkType::Enemy; });
  };
  EXPECT_TRUE(wait([&] { return hasEnemies(minimap()); })) << lastLines();

  // Returns to the hero's field from the map of another one.
  auto& world = *WindowManager::open<WorldMapWindow>(true, Text("camp"));
  EXPECT_FALSE(hasEnemies(*world.regionMap->minimap));
  world.regionMap->OnMyPosition();
  for (int i = 0; i < 2; ++i) engine.step(0.02f);  // before the next change in the battle
  EXPECT_TRUE(hasEnemies(*world.regionMap->minimap));
}

TEST_F(MapJourney, SourceOfAnItemLeadsToItsField) {
  enter();
  auto sources = AcquirableInfoManager::GetAcquirableDatas(parseEnum<ItemType>("Clear_Water"));
  sources[0]->OnClick();
  auto map = WindowManager::get<WorldMapWindow>(false);
  ASSERT_TRUE(map && map->isActive());
  EXPECT_EQ(map->regionMap->fieldData()->id, sources[0]->fieldId);
}

TEST_F(MapJourney, OnlyFieldBossesAnnounceTheirReward) {
  enter();
  for (bool isBoss : {false, true}) {
    // Sends from the server's own loop, because its sessions belong to that loop and not to the
    // test.
    server->loop.post([this, isBoss] {
      auto news = make<RewardNotify>();
      // Both ids are those of AI units and differ only in the boss flag, so this flag alone must
      // decide.
      news->deadMonsterUid = Uid::genSpawn(isBoss ? EntityIdFlag::AI | EntityIdFlag::Boss : EntityIdFlag::AI);
      news->reward = make<RewardInfo>();
      server->sessions.front()->Send(news);
    });
    // The ordinary monster comes first: its wait has to run out with no pop-up, which one left
    // open by the boss would spoil.
    EXPECT_EQ(wait([] { return MainUI::popups.fieldBossReward->isActive(); }, 1), isBoss);
  }
}

}  // namespace
}  // namespace Kelvo
