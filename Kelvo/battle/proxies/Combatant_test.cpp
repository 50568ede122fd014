/*
 * Checks that the figures of units, pets and target circles show what happens in a battle
 * simulation. The fixture battle fills small tables and passes unit events on to the figures, so a
 * test can change a unit, let time run and then look at the figure's position, sequence,
 * visibility or materials. Some tests call the figure directly, to reach cases in which the unit
 * itself stays unchanged. The effect tests at the end count the effect objects on one hero
 * instead. Figures are created under a units node, which the fixtures destroy before the battle
 * goes.
 */
#include "Kelvo/battle/proxies/Combatant.h"

#include "engine/view/Renderer.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/SkillTargetingEffect.h"
#include "Kelvo/battle/proxies/CombatantChatBalloonTrigger.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/effects/EffectsTest.h"
#include "Kelvo/effects/looks/RendererEffectManager.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/ui/motion/PositionTween.h"
#include "Kelvo/world/models/Vehicle.h"
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/content/CombatantChatBalloonTable.h"
#include "KelvoBattleLib/tables/content/SeqTable.h"
#include "KelvoBattleLib/tables/content/SocialTables.h"
#include "KelvoBattleLib/tables/units/MonsterStateTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace Kelvo {
namespace {

// A battle that forwards the events of its units to their figures.
struct Battle : WithBattle, IWorldEventCallback {
  Battle() {
    put<ChrModelTable>("Crusader,,hero/skin,hero/bones\nWolf,,wolf/skin,wolf/bones\n");
    put<ChrTable>("Crusader,TRUE,Crusader,,,,,,,,,1.5\nWolf,,Warrior,,,,,,,,,1.2,1\n");
    const char* moves =
        ",damage,damage,,,None,,,1\n,die1,die,,,None,,,1\n,die2,fly,,,None,,,1\n,idle,idle,,,None,TRUE,,1\n"
        ",move,run,,,Move,TRUE,,1\n,wave,wave,,,None,,,1\n,ride,ride,,,None,TRUE,,1\n";
    // Both races get the same rows from moves through {0}; only their attack rows differ.
    put<SeqTable>(format("Crusader\n,slash,attack,,,Action,,,1\n{0}Wolf\n,bite,attack,,,Action,,,1\n{0}", moves));
    put<VehicleTable>("pony,,vehicles/pony,,6,1,200,saddle,ride\n");
    // The camera test relies on this 3 as the offset it expects for the hero's vehicle.
    asMutable(Data::row<VehicleTable>("pony")).hudHeight = 3;
    put<MonsterStateTable>("Frozen,,TRUE,TRUE,TRUE,TRUE,TRUE\n");
    put<PetTable>("wolfcub,Wolf,C,,,,,2,4\n");
    // The subscriptions are kept in members, so that they last as long as the battle.
    token = world->events.addEventCallback(*this);
    stops = world->events.onMonsterStop.listen([](Monster& unit, const Vector3& pos) {
      // A unit has no figure until a test shows it, so each handler has to allow for null.
      if (auto* shown = figureOf(unit)) shown->stop(pos);
    });
    dots = world->events.onDotChanged.listen([](Monster& unit) {
      if (auto* shown = figureOf(unit)) shown->onDotChanged();
    });
    rides = world->events.onMonsterRide.listen([](Monster& unit, const Text& vehicle) {
      if (auto* shown = figureOf(unit)) shown->rideOn(vehicle);
    });
  }

  static Combatant* figureOf(Monster& unit) { return unit.getProxy<Combatant>(); }
  void onMonsterStateAdd(Monster& unit, MonsterState& state) override {
    if (auto* shown = figureOf(unit)) shown->addState(state, true);
  }
  void onMonsterStateRemove(Monster& unit, const List<Ref<MonsterState>>& removed) override {
    if (auto* shown = figureOf(unit)) shown->removeState(removed);
  }
  Subscription token, stops, dots, rides;
};

struct CombatantTest : KelvoTest {
  CombatantTest() : units(create("units")) {}
  // The body of a destructor runs before the members are destroyed, so the figures go while battle
  // and its units still exist.
  ~CombatantTest() override { destroyNow(units); }
  Combatant& show(Monster& unit, bool mine = false) {
    // The local handle ends with this call while tests keep using the returned reference; the
    // figure stays under units.
    auto figure = Combatant::create(&unit, nullptr, mine, units);
    unit.setProxy(figure.get());
    return *figure;
  }
  void run(float seconds, float each = 0.05f) {
    // Half a step of tolerance keeps rounding from adding a frame: run(0.1f) compares with 0.075
    // and makes two steps of 0.05. The simulation steps before the frame, so figures see the
    // newest state of their units.
    for (float done = 0; done < seconds - each / 2; done += each) {
      battle.step(each);
      frame(each);
    }
  }
  static float alphaOf(Combatant& figure) {
    // Starts at 1, so a model without renderers, or materials without the property, count as
    // opaque.
    float least = 1;
    for (auto& renderer : figure.character()->model->getBelow<Renderer>(true))
      for (auto& material : renderer->materials) least = std::min(least, material->get<float>("_Alpha", 1));
    return least;
  }
  // Looks only at whether the model is active; a model with an alpha of 0 still counts as seen.
  static bool isSeen(Combatant& figure) { return figure.character()->model->activeInScene(); }
  static DamageInfo hit(float amount) { return DamageInfo(AttributeType::Physical, amount, false, false); }

  Battle battle;
  Node& units;
};

TEST_F(CombatantTest, ReachesThePositionOfTheSimulation) {
  auto& unit = battle.add("Wolf");
  auto& figure = show(unit);
  // Direction 4 leads along positive x, as the checks below show; direction 0, used in a later
  // test, leads along positive z.
  unit.setMoveDir(4);
  run(1);
  EXPECT_GT(figure.getPos().x, 0.5f);
  EXPECT_EQ(figure.character()->CurSequence(), "move");
  EXPECT_GT(figure.getDirection().x, 0.9f);
  // The stop event reaches Combatant::stop(), after which the figure settles on exactly this
  // position, so the checks below can ask for equality.
  unit.stopMove(unit.getPos());
  run(1);
  EXPECT_EQ(figure.getPos(), unit.getPos());
  EXPECT_EQ(figure.node().worldPos(), unit.getPos());
  EXPECT_EQ(figure.character()->CurSequence(), "idle");

  NavPath path;
  path.setCustomPath({-3, 0, 2});
  unit.selectMoveToTarget(SkillTarget(Vector3{-3, 0, 2}), 0, &path);
  run(6);
  // Two separate tolerances: the figure has to match its unit closely, while the unit itself may
  // stop up to 0.1 short of the target.
  EXPECT_LT((figure.getPos() - unit.getPos()).magnitude(), 0.01f);
  EXPECT_LT((unit.getPos() - Vector3{-3, 0, 2}).magnitude(), 0.1f);

  // The latest forced movement replaces the earlier ones.
  figure.push({4, 0, 0}, 2, 2, {});
  run(0.5f);
  EXPECT_GT(figure.getPos().y, 1);
  figure.pull({1, 0, 1}, 0.5f, 1);
  // The push had 1.5 of its 2 seconds left, so had it survived the pull, it would have carried the
  // figure to {4, 0, 0} by now.
  run(3);
  EXPECT_EQ(figure.getPos(), Vector3(1, 0, 1));
  figure.dash({5, 0, 1}, 0, 0.2f, {1, 0, 0}, 1);  // too slow to reach the destination in time
  run(0.5f);
  EXPECT_EQ(figure.node().worldPos(), Vector3(5, 0, 1));
  figure.shake(0.5f, 0.25f);
  // The offsets shrink from 0.5 to 0.25 to 0, so two frames are displaced and the third is back on
  // the exact position.
  for (bool moved : {true, true, false}) {
    run(0.05f);
    EXPECT_EQ(figure.node().worldPos() != Vector3(5, 0, 1), moved);
  }
}

TEST_F(CombatantTest, HidesAfterDyingAndIsRestoredByRevival) {
  auto& wolf = battle.add("Wolf", 1, {3, 0, 0});
  auto& figure = show(wolf);
  // Made invisible before dying, so that the alpha check after the revival proves that this state
  // is cleared as well.
  wolf.addLegacyState({.uid = 1, .type = MonsterStateType::Disappear});
  EXPECT_EQ(alphaOf(figure), 0);
  auto damage = hit(9999);
  damage.targetIsDead = true;
  wolf.takeDamage(nullptr, damage, {.byServer = true});
  EXPECT_TRUE(figure.isDead());
  EXPECT_EQ(figure.character()->CurSequence(), "die1");
  figure.push({0, 0, 0}, 1, 0, {});  // ignored, since the unit is dead
  EXPECT_EQ(figure.getPos(), Vector3(3, 0, 0));
  // The body is still there after 3.8 seconds and gone after 4.3, so the delay before hiding lies
  // between the two.
  run(3.8f);
  EXPECT_FALSE(figure.isDeadDone());
  EXPECT_TRUE(isSeen(figure));
  run(0.5f);
  EXPECT_TRUE(figure.isDeadDone());
  EXPECT_FALSE(isSeen(figure));

  auto model = figure.character()->model;
  wolf.reviveStart(1, 1, {1, 0, 1}, 90);
  // Starting the revival does not show the body at once; it appears while the next two seconds
  // run.
  EXPECT_FALSE(isSeen(figure));
  run(2);
  EXPECT_FALSE(figure.isDead() || figure.isDeadDone());
  EXPECT_TRUE(isSeen(figure));
  EXPECT_EQ(alphaOf(figure), 1);
  EXPECT_EQ(figure.getPos(), wolf.getPos());
  EXPECT_EQ(figure.character()->CurSequence(), "idle");
  // The revived figure keeps the model it had instead of loading another.
  EXPECT_EQ(figure.character()->model, model);
}

TEST_F(CombatantTest, NewSnapshotOfALivingUnitEndsDying) {
  auto& figure = show(battle.add("Wolf"));
  // Only the figure is told of the death. The unit stays alive, which is what init() finds in the
  // snapshot below.
  figure.dead(nullptr, false, true);
  EXPECT_EQ(figure.character()->CurSequence(), "die2") << "the blow has thrown it away";
  run(1);
  figure.init(figure.monster(), false);
  // Together with the second above this passes the 4.3 seconds by which a dead wolf is hidden, so
  // a hiding routine left running would be noticed.
  run(5);
  EXPECT_FALSE(figure.isDead());
  EXPECT_TRUE(isSeen(figure));
  EXPECT_EQ(figure.character()->CurSequence(), "idle");
}

TEST_F(CombatantTest, BodyStaysVisibleInDungeons) {
  battle.field.type = BattleType::GuildPvP;
  auto& figure = show(battle.add("Wolf", 1));
  figure.dead(nullptr, true, false);
  // No frame has run since the call: with true as its second argument, this death is complete
  // immediately, without the usual delay.
  EXPECT_TRUE(figure.isDeadDone());
  EXPECT_TRUE(isSeen(figure));
}

TEST_F(CombatantTest, AnyHitDismounts) {
  auto& unit = battle.add("Crusader");
  auto& wolf = battle.add("Wolf", 1);
  auto& figure = show(unit);
  unit.rideOn("pony");
  ASSERT_TRUE(figure.vehicle());
  EXPECT_EQ(figure.character()->CurSequence(), "ride");
  EXPECT_EQ(units.getBelow<Vehicle>(true).size(), 1u);
  // The blow misses and deals 0 damage, yet it still has to end the ride for both the unit and the
  // figure.
  unit.missDamage(&wolf, hit(0));
  EXPECT_FALSE(unit.isRiding());
  EXPECT_FALSE(figure.vehicle());
  figure.rideOn("pony");  // calling the figure also changes the unit
  EXPECT_TRUE(unit.isRiding());
  run(0.1f);
  // One vehicle in all, so the pony of the first ride is gone and has not been left beside the new
  // one.
  EXPECT_EQ(units.getBelow<Vehicle>(true).size(), 1u);

  // In an arena the figure refuses the vehicle, even when it is called directly.
  battle.field.type = BattleType::Arena;
  auto& duellist = show(battle.add("Crusader"));
  duellist.rideOn("pony");
  EXPECT_FALSE(duellist.vehicle());
}

TEST_F(CombatantTest, VehicleHidesWithItsRiderAndLeavesTheRiderUpright) {
  // Tips the saddle by 90 degrees about z, so that a rider who keeps the tilt after dismounting is
  // easy to detect.
  asMutable(Data::row<VehicleTable>("pony")).linkRot = {0, 0, 90};
  auto& unit = battle.add("Crusader");
  auto& figure = show(unit);
  unit.rideOn("pony");
  // Hidden before the vehicle has its model, so the hiding must be remembered and applied once the
  // model arrives.
  figure.disappear(0);
  run(0.2f);  // the vehicle is loaded later
  ASSERT_TRUE(figure.vehicle()->model);
  EXPECT_FALSE(figure.vehicle()->model->activeInScene());
  figure.appear();
  EXPECT_TRUE(figure.vehicle()->model->activeInScene());
  figure.disappear(0);
  EXPECT_FALSE(figure.vehicle()->model->activeInScene());
  figure.appear();

  run(0.1f);
  // Measures how far the figure's up vector is from the world's: 0 when upright and about 1.41 at
  // 90 degrees, hence the limit of 1 below.
  auto lean = [&] { return (figure.getRotation() * Vector3::up - Vector3::up).magnitude(); };
  auto castsShadow = [&] { return !figure.character()->model->getBelow<Renderer>(true).front()->hidesShadow; };
  EXPECT_GT(lean(), 1);
  EXPECT_FALSE(castsShadow()) << "it would float at the height of the saddle";
  // Dismounting while frozen is the harder case, since a frozen figure holds its pose but must
  // still stand upright.
  unit.addLegacyState({.uid = 1, .type = MonsterStateType::Frozen});
  unit.rideOn(nullptr);
  EXPECT_LT(lean(), 0.001f);
  EXPECT_TRUE(castsShadow());
}

TEST_F(CombatantTest, OnlyTheVehicleOfTheHeroRaisesTheCamera) {
  auto& camera = create("camera").add<BattleCamera>();
  BattleCamera::instance = camera;
  // A value that the vehicle of another unit must leave alone; the first figure has no world and
  // is not the player's own.
  camera.vehicleLinkOffset = 2;
  auto& figure = show(battle.add("Crusader"));
  figure.rideOn("pony");
  figure.rideOn({});
  EXPECT_EQ(camera.vehicleLinkOffset, 2);

  auto& unit = battle.add("Crusader");
  auto simul = make<BattleSimulation>(make<FieldBattleParam>(), &battle.field, BattleWorld::Options{});
  auto world = make<WorldProxy>(WorldProxy::Setup{.myTeamId = unit.Id(), .simul = simul});
  auto hero = Combatant::create(&unit, world, true, units);
  hero->rideOn("pony");
  run(0.2f);
  EXPECT_EQ(camera.vehicleLinkOffset, 3);
  hero->rideOn({});
  // Dismounting sets the offset to 0 and does not restore the 2 from before the ride.
  EXPECT_EQ(camera.vehicleLinkOffset, 0);
  // The instance is static, so it is cleared by hand to keep this world out of later tests.
  WorldProxy::instance = nullptr;
}

TEST_F(CombatantTest, StatesChangeTheLookAndTheMovement) {
  auto& unit = battle.add("Wolf");
  auto& figure = show(unit, true);
  // The type doubles as the uid, which gives states of different types different uids.
  auto give = [&](MonsterStateType type) { unit.addLegacyState({.uid = uint64_t(type), .type = type}); };
  give(MonsterStateType::CheatHide);
  EXPECT_EQ(alphaOf(figure), 0.5f);  // hidden players still see themselves
  EXPECT_TRUE(figure.isHidden());
  unit.states.removeLegacyStates(MonsterStateType::CheatHide);
  EXPECT_EQ(alphaOf(figure), 1);

  give(MonsterStateType::Sheep);
  EXPECT_FALSE(isSeen(figure));
  // Taking a new snapshot must not bring the original body back while the unit is still a sheep.
  figure.init(&unit, true);  // a newer snapshot
  EXPECT_FALSE(isSeen(figure));
  unit.states.removeLegacyStates(MonsterStateType::Sheep);
  EXPECT_TRUE(isSeen(figure));

  EmotionData wave;
  wave.ani = "wave";
  figure.showEmotion(&wave);
  give(MonsterStateType::Frozen);
  // The direction stays set during the freeze, so the unit walks off as soon as the state ends,
  // without new input.
  unit.setMoveDir(0);
  run(2);
  EXPECT_EQ(figure.getPos(), Vector3());
  EXPECT_EQ(figure.character()->CurSequence(), "wave") << "frozen units must stop in the middle of an animation";
  unit.states.removeLegacyStates(MonsterStateType::Frozen);
  run(0.5f);
  EXPECT_GT(figure.getPos().z, 0.3f);
}

TEST_F(CombatantTest, KeepsTheFrozenEffectUntilTheLastFrozenStateEnds) {
  module<RendererEffectManager>();
  asMutable(Data::row<MonsterStateTable>(MonsterStateType::Frozen)).rendererEffect = "frozen";
  auto& unit = battle.add("Wolf");
  auto body = show(unit).character()->model->getBelow<Renderer>(true).front();
  // Two states of the same type with different uids. The loop below checks the tint with both
  // active, removes the first, and checks again with only the second left.
  for (uint64_t uid : {1, 2}) unit.addLegacyState({.uid = uid, .type = MonsterStateType::Frozen});
  for (uint64_t uid : {1, 2}) {
    run(0.5f);
    EXPECT_GT(body->ownMaterial()->get<Colour>("_TintColor").b, 1) << uid;
    unit.states.removeStates({uid});
  }
  run(0.1f);
  EXPECT_EQ(body->ownMaterial()->get<Colour>("_TintColor"), Colour());
}

TEST_F(CombatantTest, TargetIsHighlightedUntilDeselected) {
  module<RendererEffectManager>();
  auto& unit = battle.add("Wolf");
  auto& figure = show(unit);
  auto shines = [&] {
    // A frame has to pass first, since the material is updated then and not in the call that
    // changes the highlight.
    frame();
    auto body = figure.character()->model->getBelow<Renderer>(true).front();
    return body->ownMaterial()->keywords.has("_HIGHLIGHT_MODE");
  };
  figure.onPicked(true);
  EXPECT_TRUE(shines());
  figure.onPicked(false);
  EXPECT_FALSE(shines());
  // Selecting and picking are separate reasons to shine: ending the pick must not end the
  // highlight of a selected target.
  figure.selectCombatant(true);
  figure.onPicked(true);
  figure.onPicked(false);  // the list of picked targets closes
  EXPECT_TRUE(shines());
  figure.init(&unit, false);  // a newer snapshot
  EXPECT_TRUE(shines());
  figure.selectCombatant(false);
  EXPECT_FALSE(shines());
}

TEST_F(CombatantTest, EmotionIsActiveWhileItsAnimationPlays) {
  using enum Combatant::AnimState;
  auto& figure = show(battle.add("Crusader"));
  EmotionData wave, missing;
  wave.ani = "wave";
  // In the sequence table \"fly\" is only the animation of die2 and not a sequence of its own, so
  // this emotion has nothing to play.
  missing.ani = "fly";
  figure.showEmotion(&missing);
  EXPECT_FALSE(figure.IsPlayingAnim(Emotion));
  figure.showEmotion(&wave);
  EXPECT_TRUE(figure.IsPlayingAnim(Emotion));
  figure.monster()->setMoveDir(4);
  run(0.5f);
  EXPECT_EQ(figure.getPos(), Vector3()) << "moving must wait for the end of the emotion";
  // Lets go of the stick, so that the figure ends up idle after the wave instead of walking off.
  figure.monster()->setMoveDir(-1);
  run(1);
  EXPECT_TRUE(figure.IsPlayingAnim(Idle));
}

TEST_F(CombatantTest, SkillTurnsToItsTargetAndEndsARide) {
  auto slash = make<SkillData>();
  slash->raceType = RaceType("Crusader");
  slash->skillType = 1;
  slash->seq = "slash";
  auto skills = make<SkillTable>();
  skills->Add(slash);
  battle.put(skills);
  auto info = Battle::infoOf("Crusader");
  info->Id = 900;
  info->skillInfos.add(make<MonsterSkillInfo>())->skillType = 1;
  auto& unit = battle.add(info, 0);
  // The wolf stands along negative z, so a figure that has turned to it has a direction with z
  // close to -1.
  auto& wolf = battle.add("Wolf", 1, {0, 0, -5});
  auto& figure = show(unit);
  auto attack = [&] {
    // Called on the figure directly, so only its reaction is tested. findSkill(1) relies on the
    // skill info added above.
    figure.onMonsterSkillActivated(unit, *unit.findSkill(1), SkillTarget(&wolf));
    return figure.character()->CurSequence();
  };
  unit.rideOn("pony");
  EXPECT_EQ(attack(), "slash");
  EXPECT_FALSE(unit.isRiding());
  EXPECT_LT(figure.getDirection().z, -0.9f);
  figure.cancelSkill(*unit.findSkill(1), true);
  run(0.1f);
  EXPECT_EQ(figure.character()->CurSequence(), "idle");
  EXPECT_EQ(attack(), "slash");
  // Unlike the wave in the earlier test, which stays in its pose, a slash is broken off by the
  // freeze.
  unit.addLegacyState({.uid = 1, .type = MonsterStateType::Frozen});
  EXPECT_NE(figure.character()->CurSequence(), "slash") << "a frozen unit can't finish its attack";
}

TEST_F(CombatantTest, BossMarksTheAreaOfItsSkill) {
  module<AssetLoader>();
  auto howl = make<SkillData>();
  howl->raceType = RaceType("Wolf");
  howl->skillType = 1;
  howl->rangeType = MonsterSkillRangeType::MultiTargetInCircle;
  howl->applyAreaWidth = 4;
  auto skills = make<SkillTable>();
  skills->Add(howl);
  battle.put(skills);
  auto info = Battle::infoOf("Wolf");
  info->Id = Uid::genMon(EntityIdFlag::AI | EntityIdFlag::Boss);
  info->skillInfos.add(make<MonsterSkillInfo>())->skillType = 1;
  auto& boss = battle.add(info, 1);
  auto& figure = show(boss);
  // The mark exists as soon as the figure does, but stays inactive until the skill is used.
  auto mark = figure.GetTargetingEffect(1);
  ASSERT_TRUE(mark);
  EXPECT_FALSE(mark->node().active());
  figure.onMonsterSkillActivated(boss, *boss.findSkill(1), SkillTarget(&boss));
  EXPECT_TRUE(mark->node().active());
  // The width acts as a radius: 4 gives a circle 8 across.
  EXPECT_NEAR(mark->node().get<MeshRenderer>()->mesh->bounds.size.x, 8, 0.1f);
}

TEST_F(CombatantTest, DestroyedFiguresLeaveNothingBehind) {
  auto& hero = battle.add("Crusader");
  show(hero);
  auto before = units.childCount();
  for (int i = 0; i < 100; ++i) {
    auto& wolf = battle.add("Wolf", 1);
    // Counted before the figure exists. The count must end up lower, since by then the figure and
    // the world have both let go of the unit.
    int held = wolf.refCount();
    auto& figure = show(wolf);
    auto body = figure.character();
    auto damage = hit(9999);
    damage.targetIsDead = true;
    wolf.takeDamage(&hero, damage, {.byServer = true});
    // Odd rounds run a frame between death and removal and even rounds do not, so both a death
    // under way and one that has just begun are cut short.
    if (i % 2) frame();
    battle.world->removeEntity(wolf.getUid());
    figure.destroy();
    // A second call must do no harm.
    figure.destroy();
    frame();
    EXPECT_EQ(wolf.getProxy<Combatant>(), nullptr);
    // The local handle is the last one left, so nothing else keeps the body alive.
    EXPECT_EQ(body->refCount(), 1);
    EXPECT_LT(wolf.refCount(), held);
  }
  EXPECT_EQ(units.childCount(), before);
}

TEST_F(CombatantTest, OnlyUnitsWithChatLinesTalk) {
  auto lines = make<CombatantChatBalloonTable>();
  lines->nation = LanguageType::English;
  // Only Wolf and _Wolf get lines. Below, Wolf_grey is expected to talk without a row of its own,
  // while _Bear stays silent despite having the same sixth column.
  for (auto& row : readLines<CombatantChatData>("Wolf,5,1,1,,howl\n_Wolf,5,1,1,,yip\n")) lines->SetFromRawData(*row);
  LocalData::setTable(typeName<CombatantChatBalloonTable>(), lines);
  battle.put<ChrTable>(
      "Crusader,TRUE,Crusader\nWolf,,Warrior,,,Wolf\nWolf_grey,,Warrior,,,Wolf\n_Wolf,,Warrior,,,Wolf\n_Bear,,Warrior,,"
      ",Wolf\n");
  for (auto [race, talks] :
       {std::pair("Wolf", true), {"Wolf_grey", true}, {"_Wolf", true}, {"_Bear", false}, {"Crusader", false}})
    EXPECT_EQ(bool(show(battle.add(race)).node().get<CombatantChatBalloonTrigger>()), talks) << race;
}

TEST_F(CombatantTest, TargetCircleTurnsFasterWhileTheUnitMoves) {
  auto& ring = create("ring", &units).add<TargetCircleEffect>();
  ring.rotate = ring.node().add<RotateTween>();
  ring.target = create("fighter", &units);
  // Moved before the first frame, so the ring sees a moving target there and a resting one during
  // the run. The duration is the time of a turn, so 2 is faster than 8.
  ring.target->setWorldPos({0.5f, 1, 0});
  frame();
  EXPECT_EQ(ring.rotate->duration, 2);
  run(0.5f);
  EXPECT_EQ(ring.rotate->duration, 8);
}

TEST_F(CombatantTest, PetFollowsItsOwner) {
  auto& owner = battle.add("Wolf");
  auto& figure = show(owner);
  auto& unit = battle.addPet(owner);
  auto pet = PetProxy::create(&unit, nullptr, units, true);
  unit.setProxy(pet.get());
  EXPECT_EQ(pet->getPos(), Vector3(2, 0, 0));
  auto away = [&] { return (pet->getPos() - figure.getPos()).magnitude(); };
  auto bodies = [&] { return pet->node().getBelow<MeshRenderer>(false).size(); };

  // The owner is now 3.5 away from the pet, which is within the 4 of the pet's row, so it stays.
  // At -4 the distance is 6, and the pet walks until it is 2 away.
  figure.setPos({-1.5f, 0, 0});
  run(1);
  EXPECT_EQ(pet->getPos(), Vector3(2, 0, 0));  // close enough to stay
  figure.setPos({-4, 0, 0});
  run(0.5f);
  EXPECT_EQ(pet->character()->CurSequence(), "move");
  run(5);
  EXPECT_NEAR(away(), 2, 0.1f);
  EXPECT_EQ(unit.getPos(), pet->getPos());
  EXPECT_EQ(pet->character()->CurSequence(), "idle");
  figure.setPos({9, 0, 9});
  run(0.2f);
  // The owner jumped about 14 away. Only 0.2 seconds later the pet is 4 away, much closer than
  // walking could bring it.
  EXPECT_NEAR(away(), 4, 0.2f);

  size_t one = bodies();
  // A repeated init() must replace the body and not add a second one.
  pet->init(&unit);
  frame();
  EXPECT_EQ(bodies(), one);
  unit.setCurHp(0);
  pet->onTakeDamage(nullptr, hit(1));
  run(0.8f);
  // The dead pet keeps its body for 0.8 seconds and has lost it by 1.2.
  EXPECT_EQ(bodies(), one);
  run(0.4f);
  EXPECT_EQ(bodies(), 0u);
  pet->destroy();
  EXPECT_EQ(unit.getProxy<PetProxy>(), nullptr);
}

// --- effects

// A hero with an aura, and endless effects for everything that may happen to it.
struct UnitEffectsTest : EffectsTest {
  UnitEffectsTest() {
    battle.put<LevelDifferReduceTable>("0,1,1,1,1\n");
    const char* glow = R"({"eff": "effect/glow.template", "shouldBeDestroyed": true})";
    withEffects({{"effectdata/crusader", {{"assets/data/effectdata/crusader/alive#0.effect", glow}}},
                 {"effectdata/_dot", {{"assets/data/effectdata/_dot/fire#0.effect", glow}}},
                 {"effectdata/_shield",
                  {{"assets/data/effectdata/_shield/all#0.effect", glow},
                   {"assets/data/effectdata/_shield/all_hit#0.effect", glow}}},
                 {"effectdata/_etc",
                  {{"assets/data/effectdata/_etc/heal#0.effect", glow},
                   {"assets/data/effectdata/_etc/critical#0.effect", glow}}},
                 {"effectdata/_state", {{"assets/data/effectdata/_state/stun#0.effect", glow}}}});
    // Created only now, after the effect files are in place, because the aura is expected from the
    // first frame on.
    figure = Combatant::create(&hero, nullptr, false, units);
    hero.setProxy(figure.get());
  }
  ~UnitEffectsTest() override { destroyNow(units); }
  int glows() {
    // Runs a frame before counting, so that effects started or ended by the last call are
    // included.
    frame();
    return figure->character()->effectSpawner->effObjs().size();
  }
  // The order of these members matters: they are initialised from top to bottom, and hero needs a
  // battle that is already built.
  Battle battle;
  Node& units = create("units");
  Monster& hero = battle.add("Crusader");
  Live<Combatant> figure;
};

TEST_F(UnitEffectsTest, ShowHealingCriticalHitsAndShields) {
  auto& wolf = battle.add("Wolf", 1);
  wolf.setProxy(Combatant::create(&wolf, nullptr, false, units).get());
  // Leaves room for the healing below, which would have nothing to restore at full health.
  hero.setCurHp(hero.getMaxHp() - 5);
  EXPECT_EQ(glows(), 1);
  hero.Heal(1);
  EXPECT_EQ(glows(), 2);
  DamageInfo damage(AttributeType::Physical, 1, false, false);
  damage.isCritical = true;
  hero.takeDamage(&wolf, damage, {.byServer = true});
  EXPECT_EQ(glows(), 3);
  damage.isCritical = false;
  damage.shieldDmg = 1;
  // Goes straight to the figure with shield damage only marked in the info. Nothing has ended so
  // far, so the count of 4 is aura, healing, critical hit and shield.
  figure->hit(nullptr, damage);
  EXPECT_EQ(glows(), 4);
}

TEST_F(UnitEffectsTest, EndWithTheirCause) {
  EXPECT_EQ(glows(), 1);
  hero.addDot(nullptr, make<Dot>(0, 1, AttributeType::Fire, 0.1f, 1.0f, 2));
  EXPECT_EQ(glows(), 2);
  hero.removeAllDotDmg();
  EXPECT_EQ(glows(), 1) << "the fire is out";
  // One state shows its effect through its type, the other only through its shield; both must add
  // one effect and take it away again.
  const LegacyState states[] = {{.uid = 1, .type = MonsterStateType::Stun},
                                {.uid = 2, .shield = make<MonsterShield>(ShieldType::All, 100.0f)}};
  for (auto& state : states) {
    hero.addLegacyState(state);
    EXPECT_EQ(glows(), 2) << state.uid;
    hero.states.removeStates({state.uid});
    EXPECT_EQ(glows(), 1) << state.uid;
  }
  hero.addLegacyState(states[0]);
  figure->dead(nullptr, false, false);
  // Death ends the aura too, although the stun was never removed, so the count falls to 0 and not
  // to 1.
  EXPECT_EQ(glows(), 0);
}

TEST_F(UnitEffectsTest, EndWithTheBattle) {
  auto simul = make<BattleSimulation>(make<FieldBattleParam>(), &battle.field, BattleWorld::Options{});
  auto proxy = make<WorldProxy>(WorldProxy::Setup{.simul = simul, .parent = units});
  proxy->init();
  auto info = Battle::infoOf("Crusader");
  info->Id = 7;
  auto winner = simul->world().createMonster(info, 0, {}, 0, nullptr);
  simul->world().addEntity(winner, {.spawned = true});
  // From here on glows() counts on the figure that the world proxy made for the new unit, and no
  // longer on that of hero.
  figure = proxy->findCombatant(winner.get());
  EXPECT_GT(glows(), 0);
  proxy->onBattleEnd(0, true);
  EXPECT_EQ(glows(), 0);
  proxy->Release(false);
  WorldProxy::instance = nullptr;
}

}  // namespace
}  // namespace Kelvo
