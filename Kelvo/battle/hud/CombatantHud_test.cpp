/*
 * Checks how plates choose colours, scale and fade their bars, place marks beside texts and return
 * to the pool. The static functions and the values behind the bars are tested with plain numbers.
 * PlateTest takes its plates from the pool module, and the last two tests add units and look at
 * the plates these get.
 */
#include "Kelvo/battle/hud/CombatantHud.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/battle/hud/CombatantHudPool.h"
#include "Kelvo/battle/hud/CombatantStat.h"
#include "Kelvo/battle/hud/HudTest.h"
#include "Kelvo/ui/game/ChaoMarkWidget.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"

namespace Kelvo {
namespace {

using Type = CombatantHud::HudType;
using RelationInfo = CombatantHud::RelationInfo;

TEST(CombatantHudColours, DependOnTheRelationToTheHero) {
  // Rows with several facts fix which one wins: hero before party, party before guild, observer
  // before party, company before guard, guard before level. A shared guild alone changes the bar
  // but not the name. Monsters change relation between 11 and 12 levels above the hero and again
  // between 21 and 22.
  struct {
    RelationInfo facts;
    HudTypeSub name, bar;
    bool isFriendly;  // the colour of the bar
  } cases[] = {
      {{.type = Type::Player, .hero = true, .party = true}, HudTypeSub::Me, HudTypeSub::Me, true},
      {{.type = Type::Player, .party = true, .guild = true}, HudTypeSub::Party, HudTypeSub::Party, true},
      {{.type = Type::Player, .guild = true}, HudTypeSub::Other, HudTypeSub::Guild, true},
      {{.type = Type::Player}, HudTypeSub::Other, HudTypeSub::Other, false},
      {{.type = Type::Player, .observer = true, .party = true}, HudTypeSub::Observer, HudTypeSub::Observer, false},
      {{.type = Type::Monster, .levelsAbove = 0}, HudTypeSub::WeakenMob, HudTypeSub::WeakenMob, false},
      {{.type = Type::Monster, .levelsAbove = 11}, HudTypeSub::NormalMob, HudTypeSub::NormalMob, false},
      {{.type = Type::Monster, .levelsAbove = 12}, HudTypeSub::StrongerMob, HudTypeSub::StrongerMob, false},
      {{.type = Type::Monster, .levelsAbove = 21}, HudTypeSub::StrongerMob, HudTypeSub::StrongerMob, false},
      {{.type = Type::Monster, .levelsAbove = 22}, HudTypeSub::StrongestMob, HudTypeSub::StrongestMob, false},
      {{.type = Type::Monster, .guard = true, .levelsAbove = 40}, HudTypeSub::Guard, HudTypeSub::Guard, false},
      {{.type = Type::Monster, .company = true, .guard = true}, HudTypeSub::Company, HudTypeSub::Company, true},
      {{.type = Type::Boss, .levelsAbove = 40}, HudTypeSub::Default, HudTypeSub::Default, false},
  };
  for (auto& [facts, name, bar, isFriendly] : cases) {
    EXPECT_EQ(CombatantHud::relationOf(facts, false), name);
    EXPECT_EQ(CombatantHud::relationOf(facts, true), bar);
    EXPECT_EQ(CombatantHud::isFriendly(bar), isFriendly) << toText(bar);
  }
  EXPECT_EQ(CombatantHud::withRelationColour(HudTypeSub::Guard, "Ann"), "<color=#47ff91>Ann</color>");
}

TEST(CombatantHudBars, ShowCumulativeRatios) {
  // The shares add up to 1.2, so each end is divided by that: 0.8 / 1.2 = 0.667, 1.1 / 1.2 = 0.917
  // and 1.2 / 1.2 = 1.
  auto ends = CombatantHud::toCumulative({.hp = 0.8f, .none = 0.3f, .magical = 0.1f});
  EXPECT_NEAR(ends.hp, 0.667f, 1e-3f);
  EXPECT_NEAR(ends.none, 0.917f, 1e-3f);
  EXPECT_NEAR(ends.magical, 1, 1e-3f);
  EXPECT_NEAR(ends.physical, 1, 1e-3f);
  // A sum of 0.7 fits into the bar and isn't scaled.
  EXPECT_FLOAT_EQ(CombatantHud::toCumulative({.hp = 0.5f, .physical = 0.2f}).physical, 0.7f);

  // The bars start to fade two seconds after a hit.
  EXPECT_EQ(CombatantHud::barAlpha(3, 1, 0.5f), 1);
  EXPECT_EQ(CombatantHud::barAlpha(1, 1, 0.5f), 1);
  // Half of the fade is over, so the alpha is halfway between 1 and the resting 0.5.
  EXPECT_EQ(CombatantHud::barAlpha(0.5f, 1, 0.5f), 0.75f);
  EXPECT_EQ(CombatantHud::barAlpha(0, 1, 0), 0);
}

TEST(CombatantStat, BarsFollowTheirValues) {
  // With a maximum of 100 one update moves the displayed value by at most 0.1 * 100 * 2 = 20. It
  // goes 20, 40, 50 and then stays at 50.
  frameTime.delta = 0.1f;
  CombatantStat hp{.cur = 50, .max = 100};
  hp.update();
  EXPECT_FLOAT_EQ(hp.ratio(), 0.2f);
  for (int i = 0; i < 3; ++i) hp.update();
  EXPECT_FLOAT_EQ(hp.appear, 50);
  EXPECT_EQ(CombatantStat().ratio(), 0);

  CombatantShield shields;
  shields.Set(4, 7);
  shields.Set(5, 9);
  EXPECT_EQ(shields.Get(4), 7);
  EXPECT_EQ(shields.Get(5), 0);
}

struct PlateTest : HudTest {
  CombatantHudPool& pool = module<CombatantHudPool>();
};

TEST_F(PlateTest, PlacesMarksInFrontOfTheTexts) {
  auto hud = pool.Get(Type::Player);
  hud->tmp_name->setText("<color=#00ffff>Ann</color>");
  hud->tmp_guildname->setText("The long watch");
  auto& mark = *hud->guildmark;
  auto& chaos = *hud->chaoMark;
  // These return the left and right edge of the visible part.
  auto marked = [](const Node& node) {
    auto& rect = *node.rect();
    return std::pair(node.pos().x - rect.size().x / 2, node.pos().x + rect.size().x / 2);
  };
  // Text on the left side starts at the edge of its label, other text is centred on the label's
  // position. With x = 10, a room of 100 and a width of 40 the edges are -40 and 0, or -10 and 30.
  auto written = [](const Label& label) {
    float width = label.preferredWidth(), room = label.rect().size().x, x = label.node().pos().x;
    return label.side == TextSide::Left ? std::pair(x - room / 2, x - room / 2 + width)
                                        : std::pair(x - width / 2, x + width / 2);
  };
  // One plate goes through all four combinations, so Layout must also give up the space of a mark
  // that was shown in the pass before.
  for (bool hasGuild : {false, true}) {
    for (bool hasChaos : {false, true}) {
      mark.node().setActive(hasGuild);
      chaos.node().setActive(hasChaos);
      hud->attrIcon->node().setActive(true);
      hud->Layout();
      EXPECT_GE(marked(hud->attrIcon->node()).first, written(*hud->tmp_name).second);
      auto name = written(*hud->tmp_name), guild = written(*hud->tmp_guildname);
      if (hasChaos) {
        EXPECT_LE(marked(chaos.node()).second, name.first);
      }
      if (hasGuild) {
        EXPECT_LE(marked(mark.node()).second, guild.first);
        // Both rows begin at the same left edge, whether the upper one starts with the chaos mark
        // or with the name.
        EXPECT_FLOAT_EQ(guild.first, hasChaos ? marked(chaos.node()).first : name.first);
      } else {
        // Edges that add up to 0 mean that the text is centred on the plate.
        EXPECT_NEAR(guild.first + guild.second, 0, 1e-3f);
      }
      // The icon behind the name is active here too, so it must not push the name off the centre.
      if (!hasGuild && !hasChaos) EXPECT_NEAR(name.first + name.second, 0, 1e-3f);
    }
  }
}

TEST_F(PlateTest, ReusesPlatesThatStillExist) {
  auto first = pool.Get(Type::Monster), second = pool.Get(Type::Monster), player = pool.Get(Type::Player);
  // The repeated release of second must not list it twice. The list is then first, second, and Get
  // takes from its end.
  for (auto& hud : {first, second, second, player}) pool.Release(*hud);
  EXPECT_FALSE(second->node().active());
  EXPECT_EQ(pool.Get(Type::Monster), second);
  pool.Release(*second);
  // The dead plate is still the last in the list, so the next Get has to pass over it to reach
  // first.
  destroyNow(second->node());
  EXPECT_EQ(pool.Get(Type::Monster), first);
  auto third = pool.Get(Type::Monster);
  EXPECT_TRUE(third);

  // Two plates are still in use when the battle ends.
  pool.OnBattleStageRelease(SceneType::SelectScene, nullptr);
  EXPECT_FALSE(player);
  EXPECT_TRUE(first);
  // A plate that outlived the clearing still goes back to the pool when it is destroyed as a HUD,
  // because its node lives on.
  third->destroy();
  EXPECT_EQ(pool.Get(Type::Monster), third);
}

TEST_F(PlateTest, ReservesPlatesBeforeLargeBattles) {
  // Counts the plates that are older than a node created now, which relies on rising instance ids.
  // The first plate that Get has to create ends the loop. The plates aren't released, so a second
  // call for the same type wouldn't find them.
  auto waiting = [&](Type type) {
    int count = 0;
    for (int end = create("later").instanceId(); pool.Get(type)->node().instanceId() < end;) ++count;
    return count;
  };
  FieldData field, castle;
  castle.type = BattleType::CastleBattle;
  pool.Reserve();
  pool.OnBattleStageInit(&castle);
  // The castle adds nothing to the 50 plates, since the table was already filled.
  EXPECT_EQ(waiting(Type::Player), 50);
  EXPECT_EQ(waiting(Type::Monster), 10);
  pool.ClearPools();
  // Only the first castle reserves: the plain field has another type, and the second castle finds
  // a filled table.
  for (auto* next : {&field, &castle, &castle}) pool.OnBattleStageInit(next);
  EXPECT_EQ(waiting(Type::Player), 100);
}

TEST_F(FighterHudTest, SummonedUnitsAreFriendlyOnTheHerosSide) {
  auto &hero = addPlayer(1, "Ann"), &foe = addWolf();
  auto isFriendly = [&](Combatant& summoner, int side) {
    auto& summoned = addWolf(7, side);
    summoned.monster()->setOwner(summoner.monster().get());
    return CombatantHud::isFriendly(summoned.hud()->getRelation(true));
  };
  EXPECT_TRUE(isFriendly(hero, 0));
  EXPECT_FALSE(isFriendly(foe, 1));
}

TEST_F(FighterHudTest, DrawnPlateMayHaveOnlyAName) {
  // The template sets no field but tmp_name, a label on the plate's own node. Creating the unit
  // and setting the alpha must therefore cope with missing bars, marks and root.
  pack({{"assets/data/ui/combat/CombatantHUD_Monster.template", R"({"components": [
      {"class": "CombatantHud", "tmp_name": "."}, {"class": "Label"}]})"}});
  auto hud = addWolf().hud();
  ASSERT_TRUE(hud) << "the unit must appear";
  hud->setNameAlpha(0.5f);
  EXPECT_EQ(hud->tmp_name->colour.a, 0.5f);
}

}  // namespace
}  // namespace Kelvo
