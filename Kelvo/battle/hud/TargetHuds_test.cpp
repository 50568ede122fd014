/*
 * Checks what the battle displays show about targets and the hero: health and shield bars, the
 * target panels, buffs, fatigue, the target list, the automatic battle window and the ground areas
 * of skills. TargetTest gives the tests a signed-in team, a simulation and a WorldProxy instance;
 * TargetListTest also initialises that proxy and adds its units to the simulation's world. Many
 * tests turn a display into a short text and compare it after a change of the model.
 */
#include <gmock/gmock.h>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "Kelvo/battle/control/AutoBattleWindow.h"
#include "Kelvo/battle/control/SkillArea.h"
#include "Kelvo/battle/hud/CombatantStateHudWidget.h"
#include "Kelvo/battle/hud/FatigueSlider.h"
#include "Kelvo/battle/hud/HPBarWidget.h"
#include "Kelvo/battle/hud/HudTest.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/hud/TargetSelectWidget.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/UiTest.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/tables/content/FamilyTables.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace Kelvo {
namespace {

struct TargetTest : UiTest {
  TargetTest() {
    team = signIn(1);
    simul = make<BattleSimulation>(make<FieldBattleParam>(), &fight.field, BattleWorld::Options{});
    make<WorldProxy>(WorldProxy::Setup{.myTeamId = 1, .simul = simul});
  }
  ~TargetTest() override { WorldProxy::instance = nullptr; }
  Monster& addBoss(BaseAbilityClassType type) {
    auto info = WithBattle::infoOf("Wolf");
    info->Id = Uid::genMon(EntityIdFlag::AI);
    info->classType = type;
    return fight.add(info, 1);
  }
  static LegacyState shield(ShieldType type, float hp) {
    // The uid depends on the shield's type, so a magical and a physical shield can be on one unit
    // without sharing an id.
    return {.uid = uint64_t(type) + 1,
            .type = MonsterStateType::Immune,
            .isGood = true,
            .shield = make<MonsterShield>(type, hp)};
  }
  // Writes the four parts in a fixed order, health, none, magical, physical, with a dash for a
  // hidden part. The values are end points along the bar, so each shield starts where the visible
  // part before it ends.
  static std::string shares(const HPBarWidget& bar) {
    std::string text;
    for (auto& part : {bar.hp, bar.none, bar.magical, bar.physical})
      text += part->node().active() ? format("{0:F2} ", part->value()) : "- ";
    return text;
  }

  WithBattle fight;
  Ref<TeamInfo> team;
  Ref<BattleSimulation> simul;
};

// --- health

TEST_F(TargetTest, BossHasSeveralBars) {
  using enum BaseAbilityClassType;
  for (auto [type, bars] : {std::pair(Boss_Knight, 6), {MiniBoss_Archer, 4}, {BigBoss_Healer, 9}, {Knight, 3}}) {
    EXPECT_EQ(HPBarWidget::getBossGaugeCount(type), bars);
  }
  auto& hud = addPlainCopy<BossTargetHud>(canvas.node());
  auto& boss = addBoss(Boss_Knight);
  hud.Set(&boss, simul);
  auto look = [&](float bars) {
    // The argument is the health left in units of one bar: 2.5 of 6 means that the third bar is
    // half full, hence x3 and 0.50.
    boss.setCurHp(boss.getMaxHp() * bars / 6);
    frame();
    return format("{0} {1}", hud.tmp_Gauge->text(), shares(*hud.hpGauge));
  };
  EXPECT_EQ(look(6), "x6 1.00 - - - ");
  EXPECT_EQ(look(2.5f), "x3 0.50 - - - ");
  EXPECT_TRUE(hud.hpGauge->bgGage->node().active());
  boss.addLegacyState(shield(ShieldType::All, boss.getMaxHp() / 6));
  // The shield is worth one bar. Health of 0.5 and the shield's end at 1.5 are both drawn at half
  // scale, as 0.25 and 0.75.
  EXPECT_EQ(look(2.5f), "x3 0.25 0.75 - - ");
  EXPECT_EQ(look(0), "x1 0.00 0.50 - - ");
  EXPECT_FALSE(hud.hpGauge->bgGage->node().active());
}

TEST_F(TargetTest, ShieldsFollowTheHealthAndNeverExceedTheBar) {
  auto& bar = addPlainCopy<HPBarWidget>(canvas.node());
  auto& hero = fight.add("Crusader");
  hero.setCurHp(hero.getMaxHp() / 2);
  bar.Set(&hero);
  EXPECT_EQ(shares(bar), "0.50 - - - ");
  hero.addLegacyState(shield(ShieldType::Magic, hero.getMaxHp() / 4));
  bar.Set(&hero);
  EXPECT_EQ(shares(bar), "0.50 - 0.75 - ");
  hero.addLegacyState(shield(ShieldType::Physical, hero.getMaxHp() * 1.25f));
  bar.Set(&hero);
  // Health 0.5, magic 0.25 and physical 1.25 add up to 2, so all are halved: the ends 0.5, 0.75
  // and 2 become 0.25, 0.38 and 1.00.
  EXPECT_EQ(shares(bar), "0.25 - 0.38 1.00 ");
}

TEST_F(TargetTest, HealthBarShowsTheNumbersOfTheNextTarget) {
  auto& bar = addPlainCopy<HPBarWidget>(canvas.node());
  bar.Set(&fight.add("Crusader"));
  EXPECT_EQ(bar.hpText->text(), "21,770 / 21,770");
  // Both targets have a full bar, so a text renewed only when the share of health changes would
  // still show the first one's numbers.
  bar.Set(&fight.add("Wolf", 1));  // its health is full as well
  EXPECT_EQ(bar.hpText->text(), "1 / 1");
}

TEST_F(TargetTest, PanelHidesWhenItsTargetDiesOrLeaves) {
  auto& hud = addPlainCopy<MainTargetHud>(canvas.node());
  EXPECT_FALSE(hud.root->active());
  withTexts({{"characternames", "wolf", "Wolf"}});
  auto& wolf = fight.add("Wolf", 1);
  hud.Set(&wolf, simul, false);
  frame();
  EXPECT_TRUE(hud.root->active() && hud.bottom->active() && hud.isMonsterTarget());
  EXPECT_TRUE(hud.hpGauge->node().active());
  EXPECT_EQ(hud.tmp_name->text(), "Lv.1 Wolf");
  hud.Set(&wolf, simul, true);
  frame();
  EXPECT_TRUE(hud.root->active());
  EXPECT_FALSE(hud.bottom->active() || hud.hpGauge->node().active());
  wolf.setCurHp(0);
  frame();
  EXPECT_FALSE(hud.root->active() || hud.isMonsterTarget());

  auto& hero = fight.add("Crusader");
  hud.Set(&hero, simul, false);
  frame();
  EXPECT_TRUE(hud.root->active());
  // The hero is still alive here: leaving the world has to be enough to hide the panel.
  hero.world().removeEntity(hero.getUid());
  frame();
  EXPECT_FALSE(hud.root->active());
}

TEST_F(TargetTest, NameFollowsTheLanguage) {
  withTexts({{"characternames", "wolf", "Wolf"}});
  auto& hud = addPlainCopy<MainTargetHud>(canvas.node());
  auto& bossHud = addPlainCopy<BossTargetHud>(canvas.node());
  auto& wolf = fight.add("Wolf", 1);
  hud.Set(&wolf, simul, true);
  bossHud.Set(&wolf, simul);
  withTexts({{"characternames", "wolf", "Lobo"}});
  // The new texts are in place before the event, and no frame follows it, so the event itself has
  // to renew the names.
  LocalData::onNationChanged.raise(LanguageType::Spanish);
  EXPECT_EQ(hud.tmp_name->text(), "Lv.1 Lobo");
  EXPECT_EQ(bossHud.tmp_name->text(), "Lv.1 Lobo");
}

// A path around an obstacle may begin with a step back.
TEST_F(TargetTest, TargetIsClearedOnceItIsClearlyOutOfSight) {
  WorldProxy::instance->init();
  auto info = WithBattle::infoOf("Crusader");
  // The proxy was set up for team 1, so these ids make the unit the one that getHero returns.
  info->Id = info->teamId = 1;
  auto hero = simul->world().createMonster(info, 0, {}, 0, nullptr);
  simul->world().addEntity(hero, {});
  ASSERT_EQ(WorldProxy::getHero(), hero.get());
  auto& hud = addPlainCopy<MainTargetHud>(canvas.node());
  // The target is kept a little beyond the range of sight: with 0.5 extra it stays, with 1.5 it is
  // cleared within one frame.
  for (auto [beyond, isKept] : {std::pair(0.5f, true), {1.5f, false}}) {
    hud.Set(&fight.add("Wolf", 1, {hero->getSight() + beyond, 0, 0}), simul, false);
    frame();
    EXPECT_EQ(hud.isMonsterTarget(), isKept) << beyond;
  }
}

// --- buffs, debuffs and fatigue

TEST_F(TargetTest, ShowsAllBuffsAndDebuffsOfTheHero) {
  withTexts({{"formatstr", "plain_m", "{0}M"}});
  fight.put<FamilyTable>("3,icon.png,MaxHp,5\n");
  auto& row = addPlainCopy<CombatantStateHudWidget>(canvas.node());
  auto info = WithBattle::infoOf("Crusader");
  info->Id = 1;
  // Only family 3 has a row in the table above, so family 4 adds nothing and the count is 1.
  info->SetFamily({3, 4});
  auto& hero = fight.add(info, 0);
  row.init(&hero);
  EXPECT_EQ(row.tmp_bufCount->text(), "1");
  EXPECT_EQ(row.views()[0].view->NameCategory(), "familybuffs");

  hero.addLegacyState(shield(ShieldType::All, 5));
  hero.addLegacyState({.uid = 9, .type = MonsterStateType::Return});  // has no visible effect
  row.invalidate();
  EXPECT_EQ(row.tmp_bufCount->text(), "2");
  row.OnShowMore();
  frame();
  EXPECT_EQ(row.listObj->getBelow<CombatantStateDetail>(false).size(), 2);
  row.OnShowMore();

  FixedClock clock;
  hero.addLegacyState({.uid = 10,
                       .type = MonsterStateType::Slow,
                       .units = {make<SkillBuffUnit>(MonsterAbilityType::MoveSpeed, Amount::Point(-2))},
                       .keepTime = 90});
  row.invalidate();
  row.OnShowMore();
  frame();
  std::string details;
  for (auto& one : row.listObj->getBelow<CombatantStateDetail>(false))
    details += format("{0} {1}, ", one->tmp_name->colour == one->bufColor ? "good" : "bad",
                      one->tmp_time->node().active() ? one->tmp_time->text() : "lasting");
  // The two lasting states have an empty time text rather than a hidden label, which would read
  // "lasting" here. The clock stands still, so 90 stays 1M, in whole minutes rounded down.
  EXPECT_EQ(details, "good , good , bad 1M, ");
  hero.states.removeStates({10});

  hero.getInfo();
  hero.info()->SetFamily(empty);
  hero.states.removeAllAbnormalState();
  hero.states.removeAllShields();
  hero.states.removeLegacyStates(MonsterStateType::Immune);
  row.invalidate();
  // With family, states and shields gone, nothing is left to list, so the list and its button both
  // disappear.
  EXPECT_FALSE(row.listObj->active() || row.showMore->node().active());
}

TEST_F(TargetTest, FatigueGaugeShowsValueAndState) {
  auto parameters = fight.put(make<GameParameters>());
  parameters->fatigueMax = 100;
  parameters->fatigueState = {make<FatigueState>(0.5f, 1.f, 1.f), make<FatigueState>(0.8f, 0.5f, 0.5f)};
  auto& gauge = addPlainCopy<FatigueSlider>(canvas.node());
  gauge.popupDetailText->setText("");
  auto look = [&](float fatigue) {
    team->team->battleFatigue = fatigue;
    gauge.OnFaigueSliderClicked();
    return format("{0:F2} {1}", gauge.gaugeImg->fill, gauge.popupDetailText->text());
  };
  EXPECT_THAT(look(0), testing::AllOf(testing::StartsWith("1.00"), testing::HasSubstr(">100<")));
  // 62.1 of 100 is used, so 37.9 are left: the gauge is filled to 0.38, and the text drops the
  // fraction.
  EXPECT_THAT(look(62.1f), testing::AllOf(testing::StartsWith("0.38"), testing::HasSubstr(">37<")));
  // At full fatigue the gauge keeps a sliver of 0.01, and the popup shows the 0.5 from the second
  // state.
  EXPECT_THAT(look(100), testing::AllOf(testing::StartsWith("0.01"), testing::HasSubstr(">0.5<")));
  frame(2);
  gauge.OnFaigueSliderClicked();
  EXPECT_TRUE(gauge.objPopup->active());
  frame(1.1f);
  EXPECT_FALSE(gauge.objPopup->active());
  gauge.OnFaigueSliderClicked();
  for (bool shown : {false, true}) gauge.node().setActive(shown);  // a window covers the main screen for a while
  EXPECT_FALSE(gauge.objPopup->active());
}

// --- target list

TEST_F(TargetTest, OptionsFilterTheTargetList) {
  using enum TargetSelectOption;
  auto& hero = fight.add("Crusader");
  auto &rival = fight.add("Crusader", 1), &mate = fight.add("Crusader", 0), &wolf = fight.add("Wolf", 1);
  auto member = make<FriendInfo>();
  member->id = mate.getUid();
  member->type = FriendType::Friend;
  Session::instance->setTeamInfo(team, nullptr, nullptr, {member}, empty);
  auto listed = [&] {
    std::string names;
    for (auto& [name, monster] : {std::pair("rival", &rival), {"mate", &mate}, {"wolf", &wolf}, {"hero", &hero}})
      if (TargetSelectWidget::CheckFilter(hero, *monster)) names += std::string(name) + " ";
    return names;
  };
  // The wolf and the hero itself are left out from the start; each option switched off below then
  // removes one of the others.
  EXPECT_EQ(listed(), "rival mate ");
  ClientSaveData::SetTargetSelectOption(Friend, false);
  EXPECT_EQ(listed(), "rival ");
  ClientSaveData::SetTargetSelectOption(OtherPlayer, false);
  EXPECT_EQ(listed(), "");
}

// The units of this battle have figures, as in the game.
struct TargetListTest : TargetTest {
  TargetListTest() {
    WorldProxy::instance->init();
    // Units added through fight now enter the simulation's world, which the proxy was set up with,
    // so the list can find them.
    fight.world = &simul->world();
    addPlayer(1, 0, {});
  }
  // Runs before the base destructor clears the instance, so the proxy is still there to be
  // released.
  ~TargetListTest() override { WorldProxy::instance->Release(false); }
  Monster& addPlayer(uint64_t uid, int side, const Vector3& pos) {
    auto info = WithBattle::infoOf("Crusader");
    info->Id = info->teamId = uid;
    return fight.add(info, side, pos);
  }
};

TEST_F(TargetListTest, ListsTheNearestEnemyFirstAndIsUpdated) {
  FixedClock clock;
  auto& list = addPlainCopy<TargetSelectWidget>(canvas.node());
  auto shown = [&] {
    frame();
    std::string rows;
    for (auto& row : list.grid->node().getBelow<TargetSelectListItem>(false))
      rows += row->distance->text().str() + (row->enemy->active() ? " enemy, " : ", ");
    return rows;
  };
  addPlayer(7, 1, {5, 0, 0});
  auto& near = addPlayer(8, 1, {2, 0, 0});
  list.Refresh();
  EXPECT_EQ(shown(), "2.0 enemy, 5.0 enemy, ");
  near.setPos({7, 0, 0});
  // The row still shows 2.0 although the unit has moved to 7: the list is renewed at intervals,
  // and the clock has not advanced yet.
  EXPECT_EQ(shown(), "2.0 enemy, 5.0 enemy, ");
  clock.pass(6);
  EXPECT_EQ(shown(), "5.0 enemy, 7.0 enemy, ");
}

// --- automatic battle

TEST_F(TargetTest, AreasWithTheSameIdAreListedOnce) {
  auto fields = fight.put(make<FieldTable>());
  auto field = make<FieldData>();
  field->id = "town";
  field->type = BattleType::Field;
  for (auto* id : {"a", "b", "a"}) {
    auto& point = asMutable(field->npcs.add(make<NpcPointData>()));
    point.id = id;
    point.npcType = NpcType::MonsterSpawnArea;
    point.pos = {id[0] == 'a' ? 5.f : -5.f, 0, 0};
  }
  fields->Add(field);
  auto& window = addPlainCopy<AutoBattleWindow>(canvas.node());
  window.m_selectAll = false;
  std::string chosen;
  auto onConfirm = [&](const AutoBattleWindow::Points& points, const Ref<AutoFeedSetting>&) {
    chosen = "";
    for (auto& point : points) chosen += point->id.str();
  };
  auto confirm = [&](const Vector3& heroPos) {
    window.Set("town", heroPos, onConfirm, true);
    frame();
    EXPECT_EQ(window.node().getBelow<AutoBattleItem>(false).size(), 2);
    tap(window.m_btnConfirm->node());
    return chosen;
  };
  // The one chosen item stands for both points called a, and both are handed to onConfirm.
  EXPECT_EQ(confirm({0, 0, 0}), "aa");
  // From -9 the point b is nearer, 4 against 14, but the earlier choice is kept until
  // shouldBeReset is set.
  EXPECT_EQ(confirm({-9, 0, 0}), "aa");
  window.shouldBeReset = true;
  EXPECT_EQ(confirm({-9, 0, 0}), "b");
}

// --- areas on the ground

TEST_F(TargetTest, ProjectileDeterminesTheAreaOfASkill) {
  SkillData skill;
  auto look = [&] {
    auto area = SkillArea::of(skill, {});
    if (!area.mesh) return std::string("none");
    auto size = area.mesh->bounds.size;
    return format("{0} {1:F1} x {2:F1}", toText(area.shape), size.x, size.z);
  };
  EXPECT_EQ(look(), "none");
  skill.applyAreaWidth = 2;
  skill.applyAreaHeight = 180;
  skill.rangeType = MonsterSkillRangeType::Arc;
  // For an arc the height is an angle: 180 degrees with a radius of 2 is a half disc, 4 wide and 2
  // deep.
  EXPECT_EQ(look(), "Arc 4.0 x 2.0");
  skill.applyAreaHeight = 5;
  skill.rangeType = MonsterSkillRangeType::MultiTargetInBox;
  EXPECT_EQ(look(), "Box 2.0 x 5.0");
  skill.rangeType = MonsterSkillRangeType::MultiTargetInCircle;
  EXPECT_EQ(look(), "Circle 4.0 x 4.0");

  skill.projectile = make<SkillProjectileFireData>();
  auto flying = make<ProjectileData>();
  flying->ext_Pierce = make<ProjectileDataExt::Pierce>();
  flying->ext_Pierce->pierceDist = 8;
  skill.projectile->projectileData = flying;
  // The skill is still a circle by its own range type, but the piercing projectile decides: its
  // distance of 8 becomes the length of a box.
  EXPECT_EQ(look(), "Box 1.0 x 8.0");
  skill.projectile->angles = {30, -30, 0};
  // Directions from -30 to 30 degrees span a sector of 60; at radius 8 its width is 2 * 8 * sin 30
  // = 8, as large as its depth.
  EXPECT_EQ(look(), "Arc 8.0 x 8.0");
  flying->ext_ArrowRain = make<ProjectileDataExt::ArrowRain>();
  // Arrow rain takes precedence over both the piercing distance and the angles, which are still
  // set.
  EXPECT_EQ(look(), "Circle 20.0 x 20.0");
}

}  // namespace
}  // namespace Kelvo
