/*
 * Checks the texts, sounds, plates and bars of units by acting on real fighters through their
 * hud() and reading back what is displayed. Most checks of hit texts go through said(), which
 * turns the entries into one string of text and colour name and then clears them, so that each
 * step sees only its own output. Lines for states are read with risen() instead. Options, tables
 * and the field type are changed in the middle of tests, so the order of the steps matters.
 */
#include "Kelvo/battle/hud/DamageCounter.h"

#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "Kelvo/battle/hud/HudTest.h"
#include "Kelvo/effects/sound/SilentPlayer.h"
#include "Kelvo/ui/game/GuildMarkWidget.h"
#include "Kelvo/ui/game/NationWidget.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/MonsterState.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/content/SocialTables.h"
#include "KelvoBattleLib/tables/units/MonsterStateTable.h"

namespace Kelvo {
namespace {

// An aggregate, so that a case can name just the values that differ from a plain hit of zero.
struct Hit {
  float dmg = 0, shieldDmg = 0;
  bool isCritical = false, miss = false;
  DamageInfo info() const {
    DamageInfo info;
    info.dmg = dmg;
    info.shieldDmg = shieldDmg;
    info.isCritical = isCritical;
    info.miss = miss;
    return info;
  }
};

// Supplies the texts the counter looks up. Slow is the only state with a name here, which the test
// of unnamed states relies on.
struct DamageCounterTest : FighterHudTest {
  DamageCounterTest() {
    withTexts({{"damagecounter", "critical", "Critical"},
               {"damagecounter", "miss", "Miss"},
               {"damagecounter", "invincible", "Invincible"},
               {"damagecounter", "nodamage", "No damage"},
               {"damagecounter", "stateadd", "+{0}"},
               {"damagecounter", "stateremove", "-{0}"},
               {"damagecounter", "bufup", "{0} up"},
               {"damagecounter", "bufdown", "{0} down"},
               {"damagecounter", "shieldall", "Shield"},
               {"abilitytypes", "movespeed", "Speed"},
               {"abilitytypes", "maxhp", "Health"},
               {"statetypes", "slow", "Slow"}});
  }
  // Returns the texts above a unit with the names of their colours, and clears them.
  std::string said(Combatant& fighter) {
    auto& counter = *fighter.hud()->node().getBelow<DamageCounter>(true).at(0);
    // The search below takes the first match, so if two configs had the same colour, the earlier
    // name would be reported.
    std::pair<const char*, Colour> names[] = {{"white", {}},
                                              {"my", DamageCounter::myColor},
                                              {"taken", counter.myDamageConfig.color},
                                              {"critical", counter.criticalDamageConfig.color},
                                              {"low", counter.lowLevelDamageConfig.color},
                                              {"pet", counter.petDamageConfig.color},
                                              {"heal", counter.healConfig.color}};
    // The default colour is the one listed as white above, so normal damage is reported by that
    // name.
    counter.normalDamageConfig.color = {};
    std::string all;
    for (auto& entry : ui->hudTextRoot->getBelow<HUDTextEntry>(false)) {
      auto* name =
          std::find_if(std::begin(names), std::end(names), [&](auto& n) { return n.second == entry->color(); });
      // A colour that matches none of the names shows up as a question mark and fails the
      // comparison.
      all += entry->texts[0]->text().str() + " " + (name == std::end(names) ? "?" : name->first) + ", ";
    }
    counter.Clear();
    return all;
  }
};

// Records the ids of the sounds instead of playing them, each followed by a space.
struct Sounds : SilentPlayer {
  Live<SfxHandle> PlaySfx(const Text& id, bool) override {
    heard += id.str() + " ";
    return nullptr;
  }
  std::string heard;
};

TEST_F(DamageCounterTest, ShowsTheResultOfAHit) {
  auto& sounds = create("sounds").add<Sounds>();
  SoundPlayer::Instance = sounds;
  auto &hero = addPlayer(1, "Hero"), &wolf = addWolf(), &other = addWolf(), &god = addWolf();
  god.monster()->immortal = true;
  // The maximum HP is the exact threshold of the low colour, so the cases with this damage test
  // the boundary itself.
  float all = wolf.monster()->getMaxHp();
  // Each case names the target, the attacker, the hit and the expected texts. For example, 5
  // damage and 2 on the shield give "7 white", and a critical hit for the full HP takes the
  // critical colour rather than the low one. A null attacker gives the pet colour.
  struct {
    Combatant &target, *attacker;
    Hit hit;
    std::string said;
  } cases[] = {
      {wolf, &hero, {.dmg = 5, .shieldDmg = 2}, "7 white, "},
      {wolf, &hero, {.shieldDmg = 30}, "30 white, "},
      {wolf, &hero, {.dmg = all}, format("{0:F0} low, ", all)},
      {wolf, &hero, {.dmg = all, .isCritical = true}, format("Critical my, {0:F0} critical, ", all)},
      {wolf, &other, {.dmg = 5, .isCritical = true}, "Critical white, 5 critical, "},
      {wolf, nullptr, {.dmg = 5}, "5 pet, "},
      {hero, &wolf, {.dmg = 5}, "5 taken, "},
      {hero, &wolf, {.dmg = 5, .isCritical = true}, "Critical white, 5 taken, "},
      {wolf, &hero, {.miss = true}, "Miss white, "},
      {hero, &wolf, {.miss = true}, "Miss my, "},
      {god, &hero, {}, "Invincible white, "},
      {wolf, &hero, {}, "No damage white, "},
      {wolf, &hero, {.dmg = -3}, ""},
  };
  for (auto& [target, attacker, hit, expected] : cases) {
    target.hud()->showHitInfo(attacker, hit.info());
    EXPECT_EQ(said(target), expected);
    // Taking the recorded sounds out after each case keeps them from counting in the next. Only
    // critical hits may make a sound.
    EXPECT_EQ(std::exchange(sounds.heard, ""), hit.isCritical ? "critical " : "");
  }
  // The fraction is dropped, not rounded: 12.7 shows as 12.
  hero.hud()->showHeal(12.7f, true);
  EXPECT_EQ(said(hero), "12 heal, ");

  auto& shown = OptionManager::options().dmgvisible;
  // Sets the option, then lets the hero and another player's side of the fight, here a second
  // wolf, hit the same wolf in turn. The number of texts returned tells whose hits are visible.
  auto hits = [&](int option) {
    shown.set(option);
    std::string all;
    for (auto* attacker : {&hero, &other}) {
      wolf.hud()->showHitInfo(attacker, Hit{.dmg = 5}.info());
      all += said(wolf);
    }
    return all;
  };
  EXPECT_EQ(hits(2), "5 white, 5 white, ");
  // With 1, only the hero's hit on the wolf is shown. The option stays at 1 for the next check,
  // where the hero is the target.
  EXPECT_EQ(hits(1), "5 white, ");
  hero.hud()->showHitInfo(&wolf, Hit{.dmg = 5}.info());
  EXPECT_EQ(said(hero), "5 taken, ") << "the player must see the own damage";
  EXPECT_EQ(hits(0), "");
}

TEST_F(DamageCounterTest, ShowsAStateTogetherWithItsBuffs) {
  auto &hero = addPlayer(1, "Hero"), &wolf = addWolf();
  // The sign decides the wording: -2 on speed reads "Speed down" and +2 on health reads "Health
  // up".
  BuffUnits units = {make<SkillBuffUnit>(MonsterAbilityType::MoveSpeed, Amount::Point(-2)),
                     make<SkillBuffUnit>(MonsterAbilityType::MaxHp, Amount::Point(2))};
  auto stateOf = [&](MonsterStateType type) {
    auto state = make<MonsterState>();
    state->init({.uid = 1, .type = type, .units = units, .keepTime = 3, .shield = make<MonsterShield>()});
    return state;
  };
  auto slow = stateOf(MonsterStateType::Slow);
  // Reads the lines with risen() before said() clears them. The result of said() isn't needed.
  auto addState = [&](Combatant& fighter, MonsterState& state) {
    fighter.hud()->onAddState(state, true);
    auto told = risen();
    said(fighter);
    return told;
  };
  EXPECT_EQ(addState(wolf, *slow), "Speed down,Health up, ");  // the table has no row for this state
  // The row has to be added after the first check, which expects the buffs to appear without a
  // state line.
  fight.put<MonsterStateTable>("Slow\n");
  // Only the hero gets the shield line. The wolf receives the same state with the same shield, but
  // showShield skips units that are not the user.
  EXPECT_EQ(addState(hero, *slow), "+Slow,Speed down,Health up,Shield, ");
  EXPECT_EQ(addState(wolf, *slow), "+Slow,Speed down,Health up, ");
  // This state has neither a row nor a name.
  EXPECT_EQ(addState(wolf, *stateOf(MonsterStateType::Stun)), "Speed down,Health up, ");
  // With false as the second argument, adding the state shows nothing, yet its removal is still
  // announced, by name and without the buffs.
  wolf.hud()->onAddState(*slow, false);
  EXPECT_EQ(risen(), "");
  wolf.hud()->onRemoveState(*slow);
  EXPECT_EQ(risen(), "-Slow, ");
  said(wolf);
  OptionManager::options().hudstatevisible.set(0);
  EXPECT_EQ(addState(wolf, *slow), "");
}

// Covers the empty list and both edges: 100 is not below the limit of 100 and so gets 1000, while
// 50000 exceeds all limits and gets the last config.
TEST(DamageCounter, SelectsTheConfigByDamage) {
  List<DamageCounter::GradeTextConfig> grades = empty;
  EXPECT_EQ(DamageCounter::getConfig(grades, 5), nullptr);
  for (int limit : {100, 1000, 10000}) grades.add({{}, limit});
  for (auto [damage, limit] : {std::pair(99, 100), {100, 1000}, {50000, 10000}})
    EXPECT_EQ(DamageCounter::getConfig(grades, float(damage))->limit, limit);
}

TEST_F(FighterHudTest, PlatesShowTheRelationToTheHero) {
  auto name = [](Combatant& fighter) { return fighter.hud()->tmp_name->text(); };
  auto isFriendly = [](Combatant& fighter) {
    // Comparing red alone leaves out alpha, which changes as the bars fade.
    return fighter.hud()->hp->fill->node().get<Image>()->colour.r == CombatantHud::FriendlyHpColor.r;
  };
  auto &hero = addPlayer(1, "Hero"), &ally = addPlayer(2, "Ally"), &mate = addPlayer(3, "Mate", 0, {}, 5),
       &stranger = addPlayer(4, "Stranger", 1, {}, 6), &guard = addWolf(1, MonsterTeamFlagType::Guard);
  EXPECT_EQ(name(hero), "<color=#ffffff>Hero</color>");
  EXPECT_EQ(name(ally), "<color=#00ffff>Ally</color>");
  // The mate is on the hero's side and has a friendly bar, yet the name is grey like the
  // stranger's. Name colour and bar colour are therefore checked separately.
  EXPECT_EQ(name(mate), "<color=#cccccc>Mate</color>");
  EXPECT_EQ(name(stranger), "<color=#cccccc>Stranger</color>");
  // The first 15 characters are exactly the colour tag, so the check doesn't depend on the wolf's
  // name.
  EXPECT_EQ(name(guard).view().substr(0, 15), "<color=#47ff91>");
  // Must be set before the next wolves are added, since their name colours are compared against
  // this level.
  Session::getTeamInfo()->team->level = 10;
  EXPECT_EQ(name(addWolf(10)).view().substr(0, 15), "<color=#cccccc>");
  EXPECT_EQ(name(addWolf(32)).view().substr(0, 15), "<color=#ff3333>");
  EXPECT_TRUE(isFriendly(hero) && isFriendly(ally) && isFriendly(mate));
  EXPECT_FALSE(isFriendly(stranger) || isFriendly(guard));
}

TEST_F(FighterHudTest, ReusedPlateShowsNothingOfItsFormerUnit) {
  auto& mate = addPlayer(3, "Mate", 0, {}, 5);
  auto& info = *mate.monster()->info();
  info.guildName = "Larks";
  info.guildMark = 7;
  auto hud = mate.hud();
  // The guild was written straight into the record, so the plate has to be refreshed before it can
  // show it.
  hud->Invalidate();
  hud->showHitInfo(nullptr, Hit{.dmg = 5}.info());
  EXPECT_EQ(hud->tmp_guildname->text(), "<color=#ccff00>Larks</color>") << "the colour of the own guild";
  EXPECT_TRUE(hud->guildmark->node().active());
  EXPECT_NE(risen(), "");
  mate.destroy();
  EXPECT_FALSE(hud->node().active());
  // The checks below mean something only if the new unit got the very same plate, so the test
  // stops here otherwise.
  ASSERT_EQ(addPlayer(4, "Ann").hud(), hud);
  EXPECT_FALSE(hud->tmp_guildname->node().active() || hud->guildmark->node().active());
  EXPECT_EQ(risen(), "");
}

TEST_F(FighterHudTest, PlatesShowTheNationsOfASharedField) {
  fight.put<NationTable>("Thai,ui/nation/thai\n");
  // Adds a player on each call, so the plate is set up under the field type that applies at that
  // moment.
  auto hasFlag = [&](int side) { return addPlayer(2, "Ann", side).hud()->nationality->node().active(); };
  EXPECT_FALSE(hasFlag(int(Nationality::Thai)));
  fight.field.type = BattleType::GlobalField;
  EXPECT_TRUE(hasFlag(int(Nationality::Thai)));
  EXPECT_FALSE(hasFlag(int(Nationality::None)));
}

TEST_F(FighterHudTest, BarsShowAfterAHit) {
  auto& wolf = addWolf();
  auto hud = wolf.hud();
  // Advances time in steps of 0.1 and returns the opacity of the bar, or 0 while the bars are
  // hidden. The margin of 0.01 keeps rounding from adding a frame: 0.1 seconds gives one step, 1.9
  // gives 19.
  auto bars = [&](float seconds) {
    for (float t = 0; t < seconds - 0.01f; t += 0.1f) frame();
    return hud->hpBarRoot->active() ? hud->hp->fill->node().get<Image>()->colour.a : 0;
  };
  EXPECT_EQ(bars(0.1f), 0);
  auto hit = Hit{.dmg = 2}.info();
  // The damage lowers the HP, and showHitInfo reports the hit to the plate. The test needs both,
  // as it checks the bar's value as well as its opacity.
  wolf.monster()->takeDamage(nullptr, hit, {.byServer = true});
  hud->showHitInfo(nullptr, hit);
  EXPECT_EQ(bars(1.9f), 1);
  // Time adds up over the calls. The bar is still opaque 1.9 seconds after the hit, about halfway
  // through its fade at 2.5, and stays at half opacity by 3.5.
  EXPECT_NEAR(bars(0.6f), 0.75f, 0.06f);
  EXPECT_EQ(bars(1), 0.5f);
  EXPECT_LT(hud->hp->value(), 1);
  wolf.monster()->addLegacyState({.uid = 1, .shield = make<MonsterShield>(ShieldType::Magic, 9.f)});
  frame();
  EXPECT_GT(hud->magical->value(), hud->none->value()) << "the shield is missing";
}

}  // namespace
}  // namespace Kelvo
