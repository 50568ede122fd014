/*
 * Runs a battle scene together with the main screen and checks that world events, clicks on
 * figures and server messages reach the HUD, the hero's controller and the figures. The fixture
 * starts a field battle without the hero. A test brings him in with enter, and starts a second
 * battle where it needs another field or more NPCs. It then changes a monster, clicks or raises an
 * event, and reads the outcome from MainUI or the figure. Some of these follow with a delay, so
 * such checks first let a frame or some seconds pass.
 */
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/hud/HPBarWidget.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/hud/TargetSelectWidget.h"
#include "Kelvo/battle/modes/DungeonModes.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/modes/ModeTest.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/effects/looks/RendererEffectManager.h"
#include "Kelvo/screens/items/gathering/HarvestWidget.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace Kelvo {
namespace {

// A battle on a field, with the main screen.
struct WorldEventsTest : ModeTest {
  WorldEventsTest() {
    inField<FieldData>(BattleType::Field);
    begin<FieldBattleSceneParam>(make<FieldBattleParam>());
  }
  // Draws a fresh id, so two wolves can be in one battle. The lookup right after the add works
  // because the proxy creates the figure during that call.
  Live<Combatant> addWolf(EntityIdFlag kind = EntityIdFlag::AI) {
    auto info = Battle::infoOf("Wolf");
    info->Id = Uid::genMon(kind);
    return controller->worldProxy()->findCombatant(&battle.add(info, 1, {0.5f, 0, 0}));
  }
  static bool isSeen(const Live<Combatant>& figure) { return figure->character()->model->activeInScene(); }
};

TEST_F(WorldEventsTest, TappedUnitIsTheTargetUntilItsPanelIsClosed) {
  module<RendererEffectManager>();
  auto& hero = *enter(me)->monster();
  auto first = addWolf(), second = addWolf();
  auto& panel = *MainUI::mainTargetHud();
  // Passes a frame before looking, so the highlight is read after an update. The first renderer of
  // the body serves as a sample for the whole figure.
  auto shines = [this](const Live<Combatant>& figure) {
    frame();
    auto body = figure->character()->model->getBelow<Renderer>(true).front();
    return body->ownMaterial()->keywords.has("_HIGHLIGHT_MODE");
  };
  first->onClick();
  EXPECT_EQ(hero.mainTarget(), first->monster().get());
  EXPECT_TRUE(shines(first));
  EXPECT_TRUE(panel.root->active() && panel.hpGauge->node().active());
  // Clears the target without touching the panel, which has to notice it by itself in the next
  // frame.
  hero.SetMainTarget(nullptr);
  frame();
  EXPECT_FALSE(panel.root->active());
  first->onClick();
  second->onClick();
  EXPECT_EQ(panel.target(), second->monster());
  EXPECT_TRUE(!shines(first) && shines(second));

  // Switched on first, so that the None below has to come from the close button and not from the
  // initial state.
  MainUI::heroController()->setAutoAction(HeroController::AutoActionType::Battle);
  panel.Btn_Close->onClick.raise();
  EXPECT_FALSE(hero.mainTarget());
  EXPECT_EQ(MainUI::heroController()->AutoAction(), HeroController::AutoActionType::None)
      << "the hero would select the same enemy again";
  EXPECT_FALSE(panel.root->active() || shines(second));
}

TEST_F(WorldEventsTest, HeroTargetsTheAttacker) {
  auto& hero = *enter(me)->monster();
  auto wolf = addWolf();
  DamageInfo bite(AttributeType::Physical, 1, false, false);
  hero.takeDamage(wolf->monster().get(), bite, {.byServer = true});
  EXPECT_EQ(hero.mainTarget(), wolf->monster().get());
}

TEST_F(WorldEventsTest, TargetListSelectsAnEnemyToAttack) {
  auto& hero = *enter(me)->monster();
  auto& wolf = *addWolf()->monster();
  // A single row works without its list: Set gives it the hero and the enemy, and OnClick stands
  // for the tap.
  auto& row = create("row").add<TargetSelectListItem>();
  row.Set(hero, wolf);
  row.OnClick();
  EXPECT_EQ(hero.mainTarget(), &wolf);
  EXPECT_TRUE(MainUI::heroController()->TargetedAttack);
}

TEST_F(WorldEventsTest, QuestsTurnTheAutomaticBattleOnAndOff) {
  using enum HeroController::AutoActionType;
  auto& hero = *enter(me)->monster();
  mode->onQuestActionStart(hero, *MainUI::skillUseHandler());
  EXPECT_EQ(MainUI::heroController()->AutoAction(), Battle);
  mode->onQuestActionStop(hero, *MainUI::skillUseHandler(), true);
  EXPECT_EQ(MainUI::heroController()->AutoAction(), None);
}

TEST_F(WorldEventsTest, OnlyBossesOfDungeonsHaveTheirOwnPanel) {
  constexpr auto boss = EntityIdFlag::AI | EntityIdFlag::Boss;
  enter(me);
  // On an open field even a boss uses the common panel, and the boss panel stays without a target.
  addWolf(boss)->onClick();
  EXPECT_FALSE(MainUI::bossTargetHud()->target());
  EXPECT_TRUE(MainUI::mainTargetHud()->hpGauge->node().active());

  inField<BossDungeonData>(BattleType::BossDungeon);
  begin<BossDungeonBattleSceneParam>(make<BossDungeonBattleParam>());
  enter(me);
  auto figure = addWolf(boss);
  // Checked before the click, since the boss panel takes its target when the boss arrives.
  EXPECT_EQ(MainUI::bossTargetHud()->target(), figure->monster());
  EXPECT_TRUE(MainUI::bossTargetHud()->node().active());
  figure->onClick();
  EXPECT_FALSE(MainUI::mainTargetHud()->hpGauge->node().active()) << "the boss has a bar already";
}

TEST_F(WorldEventsTest, RevivedPlayersAreVisibleWithTheirNewHp) {
  enter(me);
  auto bea = enter(7);
  auto& unit = *bea->monster();
  unit.setCurHp(55);
  auto end = make<Revive::EndNotify>();
  end->monsterUid = 7;
  end->buf = Entity::Write(unit);
  auto death = make<MonsterDieNotify>();
  death->deadMonsterUid = 7;
  death->immediately = true;
  controller->OnMsg(death);
  // Waits until the dead figure has vanished; otherwise the visibility checked at the end would
  // prove nothing about the revival.
  advanceTime(4.5f);
  EXPECT_FALSE(isSeen(bea));
  revives(7);
  controller->OnMsg(end);
  frame();
  EXPECT_TRUE(isSeen(bea));
  EXPECT_FALSE(bea->isDead());
  EXPECT_EQ(unit.getCurHp(), 55);
}

TEST_F(WorldEventsTest, GatheringDismountsAndShowsItsProgress) {
  battle.put<VehicleTable>("pony,,,,9\n");
  auto point = make<NpcPointData>();
  point->id = "stone";
  point->npcType = NpcType::Resource;
  // The point must be in the field before the battle begins, because the new world is searched for
  // it as an entity below.
  inField<FieldData>(BattleType::Field).npcs = {point};
  begin<FieldBattleSceneParam>(make<FieldBattleParam>());
  auto& hero = *enter(me)->monster();
  auto* stone = battle.world->findEntity(point->uid());
  auto& events = battle.world->events;
  auto& progress = MainUI::heroControlWidget()->harvest->node();
  hero.rideOn("pony");
  events.onOperateStarted.raise(OperateType::Mine, hero, stone, 3, 0, 0);
  EXPECT_TRUE(progress.active());
  EXPECT_FALSE(hero.isRiding());
  events.onOperateEnded.raise(OperateType::Mine, hero, stone, false);
  advanceTime(3);
  EXPECT_FALSE(progress.active());
}

TEST_F(WorldEventsTest, ArrivingUnitsAreShownAsTheyAre) {
  battle.put<VehicleTable>("pony,,,,9\n");
  enter(me);
  auto bea = enter(7), eve = enter(8);
  bea->monster()->rideOn("pony");
  eve->monster()->setCurHp(0);
  // Both states are written while the units are still in the world. The snapshots then bring them
  // back with no event for mounting or dying, so the figures must read vehicle and death from the
  // arriving unit.
  EntitySnapshot rider(Entity::Write(*bea->monster())), corpse(Entity::Write(*eve->monster()));
  for (uint64_t uid : {7, 8}) battle.world->removeEntity(uid);
  for (auto* unit : {&rider, &corpse}) mode->simul()->addEntity(*unit, false);
  auto& world = *controller->worldProxy();
  EXPECT_TRUE(world.findCombatant(7)->vehicle());
  EXPECT_TRUE(world.findCombatant(8)->isDead());
}

TEST_F(WorldEventsTest, PetThatArrivesFirstFightsForTheHero) {
  auto info = Battle::infoOf("Wolf");
  info->Id = me + 1;
  // The team id links the pet to a hero who isn't there yet, so the two have to be matched when he
  // enters.
  info->teamId = me;
  info->monsterType = MonsterType::Pet;
  info->petName = "Rex";
  auto& pet = battle.add(info, 0);
  enter(me);
  EXPECT_EQ(MainUI::heroController()->GetPet().get(), &pet);
  auto figure = controller->worldProxy()->heroPet();
  EXPECT_EQ(figure->getName(), "Rex");
  figure->onNameChanged("Max");
  EXPECT_EQ(figure->getName(), "Max");
}

}  // namespace
}  // namespace Kelvo
