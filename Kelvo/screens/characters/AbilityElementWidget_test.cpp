/*
 * Checks that a list of ability rows gives each row the value of its own ability, and that the
 * battle power pop-up counts evenly and then stops.
 */
#include "Kelvo/screens/characters/AbilityElementWidget.h"

#include "engine/ui/Label.h"
#include "host/World.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/screens/heroes/BattlePowerUpPopUp.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"

namespace Kelvo {
namespace {

struct AbilityWidgets : KelvoTest {
  AbilityWidgets() {
    host::loadWorld("build/world", "data/shields.json");
    withTexts();
    signIn();
  }
  ~AbilityWidgets() override { Data::use(nullptr); }
};

TEST_F(AbilityWidgets, EachRowShowsItsOwnAbility) {
  auto& widget = create("abilities").add<AbilityInfoWidget>();
  widget.elems = empty;
  for (auto type : {MonsterAbilityType::Strength, MonsterAbilityType::MaxHp}) {
    auto& row = create("row").add<AbilityElementWidget>();
    row.abilType = type;
    // Only the value label is assigned, so the rows also have to work without icon, arrow and
    // name.
    row.tmp_val = create("value", &row.node()).add<Label>();
    widget.elems.add(row);
  }
  auto hero = make<MonsterInfo>();
  hero->raceType = RaceType("Crusader");
  hero->level = 1;
  widget.Set(hero);
  // Set() only asks for a redraw, so a frame has to pass before the labels can be read.
  frame();
  MonsterAbilityContext abilities(hero);
  for (auto& row : widget.elems)
    EXPECT_EQ(row->tmp_val->text(), format("{0:N0}", int(abilities.getAbilityDisp(row->abilType))));
}

TEST_F(AbilityWidgets, PopUpCountsUpToTheNewBattlePower) {
  auto& popUp = create("popUp").add<BattlePowerUpPopUp>();
  popUp.tmp_battlePower = create("power", &popUp.node()).add<Label>();
  auto counting = popUp.start(popUp.rollNumber(1000, 3000, 2));
  std::string seen;
  for (int i = 0; i < 6; ++i) {
    seen += popUp.tmp_battlePower->text().str() + ' ';
    frame(0.5f);
  }
  // 2000 points in 2 seconds are 500 for each half-second frame. The text is read before each
  // frame, so the fifth reading is the first at 3,000 and the sixth shows that it stays there.
  EXPECT_EQ(seen, "1,000 1,500 2,000 2,500 3,000 3,000 ");
  EXPECT_TRUE(counting->done());
}

}  // namespace
}  // namespace Kelvo
