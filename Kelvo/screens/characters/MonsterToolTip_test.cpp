/*
 * Checks what the monster tooltip shows for a race that spawns, for ids and races that lead to no
 * spawn row, and for a monster given without spawn or level. The fixture loads a world, starts the
 * asset and UI modules and signs in, because the tooltip is reached through the main UI, and then
 * runs a frame before the test begins.
 */
#include "Kelvo/screens/characters/MonsterToolTip.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "host/World.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/MainUIModule.h"
#include "Kelvo/screens/characters/MonsterInfoWindow.h"
#include "Kelvo/ui/controls/ButtonHandler.h"
#include "Kelvo/ui/game/MonsterAttributeIcon.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/ui/windows/Modal.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

namespace Kelvo {
namespace {

struct MonsterToolTipTest : UiTest {
  MonsterToolTipTest() {
    host::loadWorld("build/world", "data/shields.json");
    module<AssetLoader>();
    withTexts();
    module<MainUIModule>();
    signIn(7);
    ModuleManager::OnBattleStageInit(Data::row<FieldTable>("forest"));
    frame();
  }
  // The tables are global, so they are reset here to keep this world out of later tests.
  ~MonsterToolTipTest() override { Data::use(nullptr); }
  static Modal& modal() { return *MainUI::instance->modal; }
  static MonsterToolTip& tooltip() { return *MainUI::monsterTooltip(); }
};

TEST_F(MonsterToolTipTest, ShowsLevelAndRewardsIfThereAreAny) {
  auto& card = tooltip();
  auto& linked = MainUI::instance->node();
  for (auto* unknown : {"", "forest_Nobody"}) card.Show(Text(unknown), linked);
  card.Show(RaceType("Crusader"), linked);  // has no spawn entry
  EXPECT_FALSE(modal().isModalActive());

  card.Show(RaceType("MossWolf"), linked);
  ASSERT_TRUE(modal().isModalActive());
  EXPECT_TRUE(card.lv->node().active());
  EXPECT_EQ(card.lv->text(), "Lv.1");
  EXPECT_TRUE(card.rewardsObj->active());
  frame();
  card.monsterAttributeIcon->node().get<ButtonHandler>()->onClick();
  EXPECT_TRUE(card.attributeDetail->node().activeInScene());
  // The attribute panel lies on top of the tooltip as a modal of its own, so it takes two calls to
  // close both.
  modal().Close();
  modal().Close();
  EXPECT_FALSE(modal().isModalActive());

  // Reuses the card that has just shown a level and rewards, so this also proves that both get
  // hidden again.
  card.Show(*Data::row<ChrTable>(RaceType("MossWolf")), nullptr, -1, linked);
  EXPECT_FALSE(card.lv->node().active());
  EXPECT_FALSE(card.rewardsObj->active());
  card.Hide();
  frame();
  EXPECT_FALSE(modal().isModalActive());
}

}  // namespace
}  // namespace Kelvo
