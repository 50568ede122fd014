/*
 * Plays through the battle power pop-up in a running game. The test first takes the hero's weapon
 * off and puts it on again, then calls Show directly with made-up heroes. heroWith builds the
 * states to compare, and listed counts the ability rows that are visible. The steps build on each
 * other: the weapon taken off at first is the one equipped later.
 */
#include "Kelvo/screens/heroes/BattlePowerUpPopUp.h"

#include "engine/ui/Label.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/characters/AbilityElementWidget.h"
#include "Kelvo/screens/characters/skills/SkillWindow.h"
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/model/items/Inventory.h"

namespace Kelvo {
namespace {

struct BattlePower : PlayTest {
  static BattlePowerUpPopUp& popUp() { return *BattlePowerUpPopUp::instance; }
  // Returns the hero with `points` added to the first few abilities.
  static MonsterAbilityContext heroWith(int abilities, float points) {
    using enum MonsterAbilityType;
    auto info = Session::getTeamInfo()->CreateHero(nullptr);
    // Each type uses up one of `abilities`, so heroWith(2, 50) raises MaxHp and MaxMp and leaves
    // the other three alone.
    for (auto type : {MaxHp, MaxMp, HpRecover, MpRecover, PhysicalDefense})
      if (abilities-- > 0) info->addStaticBufs(make<SkillBuffUnit>(type, Amount::Point(points)));
    return MonsterAbilityContext(info);
  }
  // Returns -1 if the grid itself is hidden, to tell this from a visible grid without active rows.
  static int listed() {
    int rows = 0;
    for (auto& row : popUp().abilityGrid->node().getBelow<AbilityElementWidget>(false)) rows += row->node().active();
    return popUp().abilityGrid->node().activeInScene() ? rows : -1;
  }
};

TEST_F(BattlePower, ShowsTheEffectOfEquipment) {
  enter();
  auto& plate = *popUp().tmp_battlePower->node().parent();
  popUp().DoShow();
  ASSERT_TRUE(wait([&] {  // a dialog of the story may cover it at first
    auto found = nodeAt(screenPlace(plate));
    return found && found->isBelow(plate);
  }));
  popUp().Close();
  auto& bag = *Session::getTeamInfo()->inventory;
  auto power = [] { return Session::getTeamInfo()->getBattlePower(); };
  int armed = power();
  auto weapon = bag.getEquipItem(ItemSlotType::Equip_Weapon);
  ASSERT_TRUE(weapon);
  {
    BattlePowerUpHelper compare(false);
    bag.unequip(ItemSlotType::Equip_Weapon);
  }
  int bare = power();
  ASSERT_LT(bare, armed);
  EXPECT_TRUE(popUp().isActive());
  EXPECT_TRUE(popUp().down->active());
  EXPECT_FALSE(popUp().up->active());
  EXPECT_EQ(popUp().tmp_battlePower->text(), format("{0:N0}", bare));
  EXPECT_EQ(popUp().tmp_battlePowerInc->text(), format("{0:N0}", armed - bare));
  engine.step(fingerFrame);
  tap(plate);
  EXPECT_FALSE(popUp().isActive());
  // The cosmetic pass must not open the pop-up. It then takes the weapon off outside of any
  // comparison, so that the second pass gains power again.
  for (bool isCosmetic : {true, false}) {
    {
      BattlePowerUpHelper compare(isCosmetic);
      bag.equip(weapon, ItemSlotType::Equip_Weapon);
    }
    EXPECT_EQ(popUp().isActive(), !isCosmetic);
    if (isCosmetic) bag.unequip(ItemSlotType::Equip_Weapon);
  }
  EXPECT_TRUE(popUp().up->active());
  popUp().Close();

  auto before = heroWith(0, 0);
  // Four changed abilities are still listed, while five hide the grid, hence -1.
  for (auto [abilities, rows] : {std::pair(0, 0), {1, 1}, {4, 4}, {5, -1}}) {
    popUp().Show(before, heroWith(abilities, 50));
    EXPECT_EQ(popUp().isActive(), abilities > 0);
    engine.step(fingerFrame);
    if (abilities > 0) EXPECT_EQ(listed(), rows);
    popUp().Close();
  }

  // While a window is open, changes are combined.
  WindowManager::open<SkillWindow>();
  auto better = heroWith(1, 50), best = heroWith(2, 50);
  popUp().Show(before, better);
  engine.step(fingerFrame);
  popUp().Show(better, best);
  // The increase counts from `before`, although the second call only reported the step from
  // `better` to `best`.
  EXPECT_EQ(popUp().tmp_battlePowerInc->text(), format("{0:N0}", best.getBattlePower() - before.getBattlePower()));
  EXPECT_EQ(listed(), 2);
  // Going back to `before` cancels the combined change, so nothing is left to show.
  popUp().Show(best, before);
  EXPECT_FALSE(popUp().isActive());
}

}  // namespace
}  // namespace Kelvo
