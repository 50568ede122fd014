/*
 * Tests WorldProxy against a real BattleSimulation: units are added and removed or world events
 * raised, and the proxy has to keep its figures, lookups and NPCs in step. Rules and Sounds take
 * the places of the battle mode and the sound player and write what they receive into a string, so
 * one comparison covers both the calls and their order. enter builds simulation, stage and proxy
 * anew for the current battle.field, and a test that calls it again must call leave before. The
 * last tests use functions of WorldRules without a proxy.
 */
#include "Kelvo/battle/proxies/WorldProxy.h"

#include "engine/scene/Scene.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/battle/proxies/WorldRules.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/effects/EtcEffId.h"
#include "Kelvo/effects/sound/SilentPlayer.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/screens/store/StoreWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/npcs/CachedNpcParent.h"
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/BattleSnapshot.h"
#include "KelvoBattleLib/battle/EventShop.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/content/SeqTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"

namespace Kelvo {
namespace {

struct Battle : WithBattle {
  Battle() {
    put<PetTable>("wolfcub,Wolf,C,,,,,2,4\n");
    // FieldNpcsTest caches NPCs under this id, so it has to be set before the first battle is
    // entered.
    field.id = "meadow";
  }
};

// Records the events that the battle mode receives.
struct Rules : BattleSceneParam {
  BattleType battleType() const override { return BattleType::Field; }
  Live<DungeonUI> getUI() const override { return nullptr; }
  void onEntityAdded(Entity& entity) override { heard += format("+{0} ", entity.entityType()); }
  void onEntityRemoved(Entity& entity) override { heard += format("-{0} ", entity.entityType()); }
  void onMonsterDie(Monster&) override { heard += "dead "; }
  std::string heard;
};

struct Sounds : SilentPlayer {
  struct Loop : SfxHandle {
    // Destroying the handle turns the Live pointer in Sounds::loop null, which is how a test sees
    // that the sound has stopped.
    void Stop(bool) override { destroy(*this); }
  };
  // Looped sounds are recorded with three dots and return a handle that can be stopped. Sounds
  // played once return null, so callers must cope with having no handle.
  Live<SfxHandle> PlaySfx(const Text& id, bool loops) override {
    heard += id.str() + (loops ? "... " : " ");
    return loops ? loop = node().add<Loop>() : nullptr;
  }
  Live<SfxHandle> loop;
  Live<SfxHandle> PlaySfx3D(const Text& id, const Vector3&, bool) override {
    heard += id.str() + " ";
    return nullptr;
  }
  std::string heard;
};

struct WorldProxyTest : KelvoTest {
  static constexpr uint64_t me = 900;

  // The sound player and the friend list are global and are set before enter, since the arrival of
  // units leads to sounds and to entries in the list of nearby players.
  WorldProxyTest() {
    SoundPlayer::Instance = sounds = create("sounds").add<Sounds>();
    FriendList::set(make<FriendList>(nullptr));
    enter();
  }
  // Releases the proxy while the simulation and the controller still exist, and clears the global
  // instance so that it doesn't reach into the next test. IgnoresEventsAfterRelease has released
  // the proxy by then, so Release must bear a second call.
  ~WorldProxyTest() override {
    proxy->Release(false);
    proxy = nullptr;
    WorldProxy::instance = nullptr;
  }

  // Starts a battle on the current field, in place of the previous one.
  void enter(BattleType type = BattleType::Field) {
    battle.field.type = type;
    simul = make<BattleSimulation>(make<FieldBattleParam>(), &battle.field, BattleWorld::Options{});
    // Units added through battle have to land in the world that the proxy watches, so the pointer
    // is moved to the new simulation before the proxy is made.
    battle.world = &simul->world();
    auto& stage = create("stage").add<BattleStage>();
    rules = create("rules", &stage.node()).add<Rules>();
    controller = create("controller");
    proxy = make<WorldProxy>(WorldProxy::Setup{me, rules, simul, controller});
    proxy->init();
  }
  // The order matters: with rebooting set, Release moves the NPC group out of the controller's
  // tree. Destroying the controller first would take the NPCs along and leave nothing to cache.
  void leave(bool rebooting) {
    proxy->Release(rebooting);
    destroyNow(*controller);
  }

  // The uid doubles as the team id, so findPlayerByTeamId(50) finds the player added with 50.
  Monster& addPlayer(uint64_t uid, const char* name) {
    auto info = Battle::infoOf("Crusader");
    info->Id = info->teamId = uid;
    info->teamName = name;
    return battle.add(info, 0);
  }
  // The pet takes the id after its owner's, 51 for player 50, so a test that adds pets must leave
  // that number free.
  Monster& addPet(Monster& owner) {
    auto info = Battle::infoOf("Wolf");
    info->Id = owner.Id() + 1;
    info->teamId = owner.teamId();
    info->monsterType = MonsterType::Pet;
    return battle.add(info, owner.teamFlag, {}, &owner);
  }
  Monster& addBoss() {
    auto info = Battle::infoOf("Wolf");
    info->Id = Uid::genMon(EntityIdFlag::AI | EntityIdFlag::Boss);
    return battle.add(info, 1, {5, 0, 0});
  }
  // Counts the figures in a group.
  int count(const char* group) const {
    int alive = 0;
    // Destroyed figures may still be listed as children, so isAlive decides whether one counts.
    for (auto* child : controller->findBelow(group)->children()) alive += child->isAlive();
    return alive;
  }
  // Gives a name even for a null figure, so that a failed lookup shows up as a failed comparison
  // and not as a crash.
  static std::string nameOf(Live<Combatant> combatant) {
    return combatant ? combatant->monster()->teamName().str() : "nobody";
  }

  Battle battle;
  Ref<BattleSimulation> simul;
  Ref<WorldProxy> proxy;
  Live<Rules> rules;
  Live<Node> controller;
  Live<Sounds> sounds;
};

TEST_F(WorldProxyTest, CreatesAndDestroysFiguresWithTheirEntities) {
  auto& hero = addPlayer(me, "hero");
  auto& heroPet = addPet(hero);
  auto& other = addPlayer(50, "other");
  auto& otherPet = addPet(other);
  auto& wolf = battle.add("Wolf", 1, {3, 0, 0});
  auto& boss = addBoss();
  BossMark mark(*battle.world, boss, true, 0, 0);
  battle.world->addEntity(&mark, {});
  EXPECT_EQ(rules->heard, "+Monster +Monster +Monster +Monster +Monster +Monster +BossMark ");
  // Six units arrive but four sounds are heard, so two of the arrivals are silent.
  EXPECT_EQ(sounds->heard, "field_entry monster_respawn monster_respawn monster_respawn ");
  auto met = FriendList::instance->NearBys();
  // The list of nearby players holds the other player alone: the hero himself, the pets and the
  // monsters stay out of it.
  ASSERT_EQ(met.size(), 1);
  EXPECT_EQ(met[0]->id, other.getUid());

  EXPECT_EQ(proxy->heroMonster(), &hero);
  EXPECT_TRUE(proxy->hero()->isUser());
  EXPECT_EQ(proxy->heroPet()->monster(), &heroPet);
  EXPECT_FALSE(proxy->isMyPet(proxy->findPetProxyByUid(otherPet.Id())));
  EXPECT_EQ(nameOf(proxy->findPlayerByTeamId(50)), "other");
  // The wolf has a team id too, but it isn't a player. Pets in turn aren't found by findCombatant
  // and have findPetProxyByUid for that.
  EXPECT_FALSE(proxy->findPlayerByTeamId(wolf.teamId()));
  EXPECT_FALSE(proxy->findCombatant(heroPet.Id()));
  EXPECT_EQ(proxy->getRelationWithHero(&wolf), Relation::Enemy);
  // Both players have team flag 0, yet the relation is Neutral. A mark isn't a monster and has no
  // side, so it is Neutral as well.
  EXPECT_EQ(proxy->getRelationWithHero(&other), Relation::Neutral);
  EXPECT_EQ(proxy->getRelationWithHero(&mark), Relation::Neutral);
  EXPECT_TRUE(proxy->isEnemy(*proxy->findCombatant(&boss)));
  // The wolf stands at distance 3 and the boss at 5. The range includes its limit: 3 finds the
  // wolf, 2.9 finds nobody.
  EXPECT_EQ(proxy->findMonsterInRange({}, 3), proxy->findCombatant(&wolf));
  EXPECT_FALSE(proxy->findMonsterInRange({}, 2.9f));
  EXPECT_EQ(nameOf(proxy->firstMemberOfTeam(0)), "hero");
  // Pets are placed in the group of the players: two players and two pets make 4, the wolf and the
  // boss make 2.
  EXPECT_EQ(count("players"), 4);
  EXPECT_EQ(count("monsters"), 2);

  auto figure = proxy->findCombatant(&wolf);
  // Entering a monster that has a figure already must keep this figure. A second one would raise
  // the count above 6 and leave the old one without an owner.
  proxy->enterMonster(wolf, true, 0, false);
  proxy->enterMonster(otherPet, true, 0, false);
  EXPECT_EQ(proxy->findCombatant(&wolf), figure);
  EXPECT_EQ(count("players") + count("monsters"), 6);

  proxy->findCombatant(&boss)->dead(nullptr, true, false);
  EXPECT_EQ(proxy->firstMemberOfTeam(1), figure);
  battle.world->removeEntity(wolf.Id());
  EXPECT_FALSE(figure);
  // The dead boss is still listed beside the two players, which makes 3. firstMemberOfTeam passes
  // over the dead, so team 1 has nobody left once the wolf is gone.
  EXPECT_EQ(proxy->combatants().size(), 3);
  EXPECT_FALSE(proxy->firstMemberOfTeam(1));
  battle.world->removeEntity(otherPet.Id());
  battle.world->removeEntity(other.Id());
  EXPECT_FALSE(proxy->findPlayerByTeamId(50));
  rules->heard = "";
  battle.world->removeEntity(mark.getUid());
  EXPECT_EQ(rules->heard, "-BossMark ");
  battle.world->removeEntity(heroPet.Id());
  battle.world->removeEntity(me);
  EXPECT_FALSE(proxy->hero() || proxy->heroPet() || proxy->heroMonster());
  EXPECT_EQ(count("players"), 0);
}

TEST_F(WorldProxyTest, HeroMayFightOnAnySide) {
  auto &hero = addPlayer(me, "hero"), &other = addPlayer(50, "other");
  // The side follows from comparing the team flags of the hero and the other unit, not from a
  // fixed number: 0 and 0 are mates, 1 and 0 aren't, 1 and 1 are again.
  auto isMate = [&] { return proxy->isOnMySide(*proxy->findCombatant(&other)); };
  EXPECT_TRUE(isMate());
  hero.teamFlag = 1;
  EXPECT_FALSE(isMate());
  other.teamFlag = 1;
  EXPECT_TRUE(isMate());

  // The flags are made equal again, so the false below has to come from the PK state on a field
  // with pkMode.
  hero.teamFlag = other.teamFlag = 0;
  battle.field.pkMode = true;
  other.addLegacyState({.uid = 1, .type = MonsterStateType::PK});
  EXPECT_FALSE(isMate()) << "players who fight on an open field have the same side";
}

TEST_F(WorldProxyTest, PetMayEnterBeforeItsOwner) {
  auto info = Battle::infoOf("Wolf");
  info->Id = 7;
  // The pet counts as the hero's by its team id alone, with no owner passed to add, so heroPet
  // works before there is a hero.
  info->teamId = me;
  info->monsterType = MonsterType::Pet;
  battle.add(info, 0);
  EXPECT_TRUE(proxy->heroPet());
  addPlayer(me, "hero");
  EXPECT_TRUE(proxy->hero());
}

TEST_F(WorldProxyTest, DestroysOnlyTheCombatantsThatPassTheCheck) {
  addPlayer(me, "hero");
  addPlayer(50, "other");
  // The check returns true for the figures to destroy. This one spares the hero, and the second
  // call below takes him too.
  proxy->destroyAllCombatants([](auto& combatant) { return !combatant.isUser(); });
  EXPECT_FALSE(proxy->findPlayerByTeamId(50));
  EXPECT_EQ(proxy->combatants().size(), 1);
  proxy->destroyAllCombatants([](auto&) { return true; });
  EXPECT_FALSE(proxy->hero());
}

TEST_F(WorldProxyTest, HidePlayerOptionHidesOnlyOtherPlayersAndTheirPets) {
  module<OptionManager>();
  auto& hero = addPlayer(me, "hero");
  auto& other = addPlayer(50, "other");
  // The order gives the digits of seen: hero, other player, hero's pet, other's pet, wolf. So
  // 10101 means that the other player and his pet are hidden.
  Monster* units[] = {&hero, &other, &addPet(hero), &addPet(other), &battle.add("Wolf", 1)};
  auto seen = [&] {
    std::string all;
    for (auto* unit : units) all += unit->getProxy<ClientProxy>()->character()->isActive() ? "1" : "0";
    return all;
  };
  EXPECT_EQ(seen(), "11111");
  // The value 0 hides the others and 1 shows them, contrary to what the name of the option
  // suggests.
  OptionManager::options().hidePlayer.set(0);
  EXPECT_EQ(seen(), "10101");
  // Entering a hidden pet once more must not make it visible again.
  proxy->enterMonster(*units[3], true, 0, false);
  EXPECT_EQ(seen(), "10101");
  OptionManager::options().hidePlayer.set(1);
  EXPECT_EQ(seen(), "11111");
}

TEST_F(WorldProxyTest, DeadUnitsIgnoreMovementEvents) {
  auto& wolf = battle.add("Wolf", 1);
  auto figure = proxy->findCombatant(&wolf);
  WarpInfo warp;
  warp.warpPos = {4, 0, 0};
  warp.duration = 0.2f;
  warp.speed = 100;
  // Starts from the origin and returns the x of the figure's direction if it has arrived at x 4,
  // or 0 if it hasn't. The signs below tell how it moved: a teleported unit faces its way, while a
  // pushed one or one that dashes back faces against it.
  auto warpBy = [&](MonsterWarpType type) {
    figure->setPos({});
    warp.type = type;
    battle.world->events.onMonsterWarp(wolf, warp);
    for (int i = 0; i < 5; ++i) frame();
    return figure->getPos().x == 4 ? figure->getDirection().x : 0;
  };
  EXPECT_GT(warpBy(MonsterWarpType::Teleport), 0.9f);
  EXPECT_LT(warpBy(MonsterWarpType::Push), -0.9f);
  EXPECT_LT(warpBy(MonsterWarpType::BackDash), -0.9f);
  EXPECT_EQ(warpBy(MonsterWarpType::None), 0);

  wolf.setServerDead();
  battle.world->events.onMonsterDie(wolf, DamageInfo(), nullptr);  // dies without being hit
  EXPECT_TRUE(figure->isDead());
  EXPECT_EQ(warpBy(MonsterWarpType::Dash), 0);
  // For a living unit this event would give the position to stop at. The dead figure has to stay
  // at the origin, where warpBy has put it.
  battle.world->events.onMonsterStop.raise(wolf, Vector3{4, 0, 0});
  frame();
  EXPECT_EQ(figure->getPos().x, 0);
}

TEST_F(WorldProxyTest, FishingPlaysItsAnimationsAndSounds) {
  battle.put<SeqTable>(
      "Crusader\n,fishing_start,cast,,,None,,,1\n,fishing_loop,wait,,,None,TRUE,,1\n,fishing_finish,pull,,,None,,,1\n"
      ",idle,idle,,,None,TRUE,,1\n");
  auto& hero = addPlayer(me, "hero");
  // A wolf serves as the fishing spot. It stands at z -5, so a hero who turns to it has a
  // direction with z near -1.
  auto& lake = battle.add("Wolf", 1, {0, 0, -5});
  auto body = proxy->hero()->character();
  auto& events = battle.world->events;
  // The first round breaks the fishing off and the second one completes it. The closing sequence
  // and the success sound belong to the completed one, while the looped sound has to stop in both.
  for (bool finished : {false, true}) {
    sounds->heard = "";
    events.onOperateStarted.raise(OperateType::Fishing, hero, &lake, 3, 0, 0);
    EXPECT_EQ(body->CurSequence(), "fishing_start");
    EXPECT_LT(proxy->hero()->getDirection().z, -0.9f);
    // Enough frames for the start sequence to run out and pass over to the loop.
    for (int i = 0; i < 15; ++i) frame();
    EXPECT_EQ(body->CurSequence(), "fishing_loop");
    EXPECT_TRUE(sounds->loop);
    events.onOperateEnded.raise(OperateType::Fishing, hero, &lake, finished);
    EXPECT_FALSE(sounds->loop);
    EXPECT_EQ(body->CurSequence() == "fishing_finish", finished);
    EXPECT_EQ(sounds->heard, finished ? "fishing_ambiance... fishing_success " : "fishing_ambiance... ");
  }
}

TEST_F(WorldProxyTest, ArrivingPlayersSeeOthersFishing) {
  battle.put<SeqTable>("Crusader\n,fishing_start,cast,,,None,,,1\n,idle,idle,,,None,TRUE,,1\n");
  // The world is built from the field, so the battle is left and entered again for the fishing
  // point to be part of it.
  leave(false);
  auto lake = make<NpcPointData>();
  lake->id = "lake";
  lake->npcType = NpcType::FishingPoint;
  battle.field.npcs = {lake};
  enter();
  auto& bea = addPlayer(2, "Bea");
  bea.operate(OperateType::Fishing, lake->uid(), 3, 0, 0);
  // Written while she is fishing, so the snapshot contains the operation. Her second arrival comes
  // without a start event, and the figure must begin the sequence from the state of the unit.
  EntitySnapshot snapshot(Entity::Write(bea));
  battle.world->removeEntity(bea.getUid());
  ASSERT_FALSE(proxy->findPlayerByTeamId(2));
  simul->addEntity(snapshot, false);
  ASSERT_TRUE(proxy->findPlayerByTeamId(2));
  EXPECT_EQ(proxy->findPlayerByTeamId(2)->character()->CurSequence(), "fishing_start");
}

TEST_F(WorldProxyTest, IgnoresEventsAfterRelease) {
  addPlayer(me, "hero");
  proxy->Release(false);
  // The simulation still accepts the unit, but the released proxy must neither create a figure nor
  // tell the rules, which have heard of the hero alone.
  addPlayer(50, "other");
  EXPECT_TRUE(proxy->combatants().isEmpty());
  EXPECT_EQ(rules->heard, "+Monster ");
}

TEST_F(WorldProxyTest, ErrorReportsNameTheirEntity) {
  auto& wolf = battle.add("Wolf", 1);
  auto report = [&](const Error& error, auto where) { return WorldRules::errorReport(*simul, wolf, error, where); };
  auto start = format("BattleState 0 Field\nentityType:Monster entityId:{0} sessionIdx:0\nException: lame", wolf.Id());
  // Compares just the beginning, since the stack trace differs from run to run. An empty place
  // leaves out the Msg line.
  EXPECT_TRUE(report(Error("lame"), "update").starts_with(start + "\nMsg: update\nStackTrace: "));
  EXPECT_TRUE(report(Error("lame"), "").starts_with(start + "\nStackTrace: "));
  try {
    throw Error("thorn");
  } catch (...) {
    // The report picks up the exception that is being handled as the inner one, so it has to be
    // called inside the catch block. The error passed in remains the main one.
    EXPECT_NE(report(Error("lame"), "").find("\nInnerException: thorn\nStackTrace: "), std::string::npos);
  }
}

TEST_F(WorldProxyTest, StoreIsClosedInPvpBattles) {
  module<AssetLoader>();
  auto& manager = create("manager").add<WindowManager>();
  manager.root = create("windows", &manager.node()).add<WidgetWindow>();
  for (auto type : {BattleType::Field, BattleType::Arena, BattleType::GuildPvP, BattleType::CastleBattle}) {
    leave(false);
    enter(type);
    EXPECT_EQ(WindowManager::open<StoreWindow>()->isOpened(false), type == BattleType::Field) << toText(type);
    WindowManager::close();
  }
}

// --- NPCs of a field

struct FieldNpcsTest : WorldProxyTest {
  // Creates an NPC that the previous battle on this field has cached.
  Live<LobbyNpc> keep(const char* name) {
    // Builds by hand what SetCachedNpcs leaves behind: a group that outlives the scene, with the
    // NPC below it and the id of the current field.
    auto& group = create("npcs");
    keepAcrossScenes(group);
    auto& npc = create(name, &group).add<LobbyNpc>();
    auto& cached = group.add<CachedNpcParent>();
    cached.fieldId = battle.field.id;
    cached.npcs = {{name, npc}};
    CachedNpcParent::instance = cached;
    return npc;
  }
  void moveTo(const char* fieldId, BattleType type = BattleType::Field) {
    // The id of the field changes after leave, because the release stores the NPCs under the
    // current id. Changing it earlier would file them under the new field.
    leave(true);
    loadSceneNow("Valley");
    frame();
    battle.field.id = fieldId;
    enter(type);
  }
};

TEST_F(FieldNpcsTest, AreCachedUntilAnotherFieldIsEntered) {
  // A release without rebooting empties the cache, so the NPC is put there afterwards and before
  // the next enter.
  leave(false);
  auto smith = keep("smith");
  enter();
  EXPECT_EQ(proxy->findNpc("smith"), smith);
  EXPECT_TRUE(smith->node().isBelow(*controller));
  // Goes round twice, since the NPC must survive being taken from the cache and also being put
  // back into it.
  for (int i = 0; i < 2; ++i) {
    moveTo("meadow");
    EXPECT_EQ(proxy->findNpc("smith"), smith);
    EXPECT_EQ(count("npcs"), 1);
    EXPECT_TRUE(smith->node().activeInScene());
  }
  moveTo("cave", BattleType::NormalDungeon);
  EXPECT_FALSE(proxy->findNpc("smith"));
  // The dungeon doesn't know the NPC, but it still exists in the cache and is used again on the
  // meadow. The lake is another field and destroys it.
  EXPECT_TRUE(smith);
  moveTo("meadow");
  EXPECT_EQ(proxy->findNpc("smith"), smith);
  moveTo("lake");
  EXPECT_FALSE(smith);
  EXPECT_TRUE(proxy->npcs().isEmpty());
}

TEST_F(FieldNpcsTest, EventShopsAreRemovedWithTheirBattle) {
  auto shop = EventShop::open(*battle.world, {.npcID = "trader", .timeLeft = 9}, {}, 0, {});
  EXPECT_TRUE(proxy->findNpc(shop->ID()));
  EXPECT_EQ(WorldProxy::npcPointsOf(battle.field).size(), 1);
  EXPECT_TRUE(battle.field.npcs.isEmpty());  // a server in the same process may be reading them
  // The same field is rebuilt, which would keep an ordinary NPC, but the shop must be gone.
  moveTo("meadow");
  EXPECT_TRUE(proxy->npcs().isEmpty());
  EXPECT_TRUE(WorldProxy::npcPointsOf(battle.field).isEmpty());
}

// --- WorldRules

TEST(WorldRules, SortsNpcsFromFarToNear) {
  auto at = [](const char* id, const Vector3& pos) {
    auto point = make<NpcPointData>();
    point->id = id;
    point->pos = pos;
    return point;
  };
  // At angle 0 the order follows falling z: 4, 0, -5. At 180 it is reversed, and at 90 it follows
  // rising x: -3, 0, 2. The height 9 of b doesn't move it from the middle.
  List<Ref<const NpcPointData>> points{at("c", {2, 0, -5}), at("a", {-3, 0, 4}), at("b", {0, 9, 0})};
  auto order = [&](float angle) {
    WorldRules::sortByView(points, angle);
    std::string all;
    for (auto& point : points) all += point->id.str();
    return all;
  };
  EXPECT_EQ(order(0), "abc");
  EXPECT_EQ(order(180), "cba");
  EXPECT_EQ(order(90), "abc");  // along -z
}

struct WorldRulesTest : WithBattle {};

TEST_F(WorldRulesTest, SummonedUnitsAppearWithTheEffectOfTheSkill) {
  auto& wolf = add("Wolf", 1);
  EXPECT_EQ(WorldRules::spawnEffect(wolf), EtcEffId::appearmob);
  EXPECT_EQ(WorldRules::spawnEffect(add("Crusader")), EtcEffId::appearpc);
  auto skills = make<SkillTable>();
  auto row = make<SkillData>();
  row->raceType = RaceType("Crusader");
  row->skillType = 3;
  row->oper0 = make<SkillOperation>();
  row->oper0->effPath = make<EffectPath>("effectdata/crusader", "howl");
  skills->Add(row);
  put(skills);
  // No row of the table has this id, so the usual effect of monsters is used.
  wolf.setSummonSkill("Crusader.9");
  EXPECT_EQ(WorldRules::spawnEffect(wolf), EtcEffId::appearmob);
  wolf.setSummonSkill(row->GetId());
  EXPECT_EQ(WorldRules::spawnEffect(wolf), EffectId("effectdata/crusader", "howl", "summon"));
}

TEST_F(WorldRulesTest, OldBossMarksCauseNoNotice) {
  using enum WorldRules::BossNotice;
  auto& boss = add("Wolf", 1);
  struct Case {
    bool ofField;
    uint32_t now;
    bool isInField;
    WorldRules::BossNotice notice;
  };
  // The mark dates from 100. At 109 it is 9 old and still gives a notice, at 110 it has reached 10
  // and gives none. A mark that isn't of a field is announced just to players outside of one.
  for (auto& each : std::initializer_list<Case>{{true, 109, true, FieldBoss},
                                                {true, 110, true, None},
                                                {true, 99, true, None},  // has a timestamp in the future
                                                {false, 100, true, None},
                                                {false, 100, false, Boss}})
    EXPECT_EQ(WorldRules::bossNotice(BossMark(*world, boss, each.ofField, 0, 100), each.now, each.isInField),
              each.notice)
        << each.now;
}

TEST_F(WorldRulesTest, DamageTurnsPushableTargetsAndShieldsHideTheHit) {
  auto& hero = add("Crusader");
  auto& wolf = add("Wolf", 1);
  auto row = make<SkillData>();
  row->raceType = RaceType("Crusader");
  row->skillType = 0;
  Skill skill(hero, Ref<const SkillData>(row));
  SkillOperation blow, heal;
  blow.damageOp = make<SkillDamageOpData>();
  auto turns = [&](const SkillOperation& oper, Monster& self, bool isIdle) {
    return WorldRules::turnsToAttacker({skill, oper, self}, wolf, isIdle);
  };
  // Whether the wolf may turn at all depends on its own data, so the expected value is computed
  // from it. The next three lines each change one condition: not idle, hit by itself, and no
  // damage.
  EXPECT_EQ(turns(blow, hero, true), wolf.isPushable() && wolf.getMoveSpeed() > 0);
  EXPECT_FALSE(turns(blow, hero, false));
  EXPECT_FALSE(turns(blow, wolf, true));
  EXPECT_FALSE(turns(heal, hero, true));

  EXPECT_TRUE(WorldRules::showsHit({skill, blow, hero}, wolf));
  wolf.addLegacyState({.uid = 1, .shield = make<MonsterShield>(ShieldType::All, 100.0f)});
  EXPECT_FALSE(WorldRules::showsHit({skill, blow, hero}, wolf));
  // The shield hides the hit of an operation that does damage. One without damageOp is shown in
  // spite of it.
  EXPECT_TRUE(WorldRules::showsHit({skill, heal, hero}, wolf));
}

}  // namespace
}  // namespace Kelvo
