/*
 * Keeps a second simulation in the role of the server and checks that a client BattleController
 * follows it. In the first group of tests, world events of that simulation are turned into
 * messages and handed straight to OnMsg(), with no connection in between. The entry test goes
 * through a connection and the login module instead, and the scene tests select a stage, run
 * frames and count the controllers that are left. WorldProxy::instance and the game clock are
 * static, so whatever a test changes there has to be put back.
 */
#include "Kelvo/battle/scene/BattleController.h"

#include <gmock/gmock.h>

#include "engine/scene/Scene.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/battle/scene/BattleStageSelector.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/screens/items/gathering/HarvestManager.h"
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"

namespace Kelvo {
namespace {

using testing::Contains;
using testing::HasSubstr;

// Minimal mode that writes down what reaches it. Each event adds one word and a space to `heard`,
// so a single comparison covers both the order and the number of calls.
struct Rules : BattleSceneParam {
  BattleType battleType() const override { return BattleType::Field; }
  Live<DungeonUI> getUI() const override { return nullptr; }
  // StopMove comes in through a registered message handler, while deaths come in through the
  // virtual onMonsterDie(). The two words therefore check two different ways from the controller
  // to the mode.
  void doInit() override { addMsgHandler<StopMove>(*this, &Rules::onStop); }
  void onMonsterDie(Monster&) override { heard += "die "; }
  void onStop(StopMove&) { heard += "stop "; }
  std::string heard;
};

// The battle on the server, which sends its events to the client as messages.
struct Server : WithBattle {
  Server() { put<LevelDifferReduceTable>("0,1,1,1,1\n"); }

  // Must be set before a subscribed event fires, because calling an empty std::function throws.
  // enter() therefore sets it before it calls listen().
  std::function<void(Ref<NetMsgResult>)> receive;
  // Each callback copies the event's data into a message and passes it on at once. Entities that
  // exist before this call cause no event here and have to travel in the snapshot.
  void listen() {
    auto& events = world->events;
    tokens.push_back(events.onEntityAdded.listen([this](Entity& entity, const EntitySpawn& spawn) {
      auto message = make<AddEntities>();
      message->monSnapshots = {make<EntitySnapshot>(Entity::Write(entity))};
      message->spawned = spawn.spawned;
      receive(message);
    }));
    tokens.push_back(events.onEntityRemoved.listen([this](Entity& entity) {
      auto message = make<RemoveEntities>();
      message->uids = {entity.getUid()};
      receive(message);
    }));
    tokens.push_back(events.onMonsterStop.listen([this](Monster& unit, const Vector3& pos) {
      auto message = make<StopMove>();
      message->monsterUid = unit.Id();
      message->pos = Vec3(pos);
      receive(message);
    }));
    tokens.push_back(
        events.onDotDamage.listen([this](Monster& unit, uint64_t attacker, int level, const DamageInfo& damage) {
          auto message = make<DotDamageNotify>();
          message->monsterUid = unit.Id();
          message->attackerUid = attacker;
          message->attackerLevel = level;
          message->dmgInfo = make<DamageInfo>(damage);
          receive(message);
        }));
  }
  // As a member of the derived struct this is destroyed before the world in the base, whose events
  // the subscriptions belong to.
  std::vector<Subscription> tokens;
};

// Describes the units as text, such as "5 80.0 at 3.0 0.0, " for unit 5 with 80 health at x 3, z
// 0. Values are rounded to one decimal, and two worlds only compare equal if they list their units
// in the same order.
std::string unitsOf(const BattleWorld& world) {
  std::string text;
  for (auto& unit : world.all<Monster>())
    text += format("{0} {1:F1} at {2:F1} {3:F1}, ", unit->Id(), unit->getCurHp(), unit->getPos().x, unit->getPos().z);
  return text;
}

struct BattleControllerTest : KelvoTest {
  BattleControllerTest() { signIn(); }
  ~BattleControllerTest() override { WorldProxy::instance = nullptr; }

  // Creates the client's copy of the server's battle.
  BattleController& enter() {
    auto& battle = create("BattleController").add<BattleController>();
    rules = create("Rules").add<Rules>();
    snapshot.starttick = GameTime::getGameTick();
    snapshot.timeScale = 1;
    // Takes what the server has right now. Units added later reach the client as AddEntities.
    for (auto& entity : server.world->all<Entity>())
      snapshot.entities.add(make<EntitySnapshot>(Entity::Write(*entity)));
    battle.start(battle.init(&server.field, rules));  // stops at the missing login module
    // Called directly, since no reply of a server will trigger it here.
    battle.build(&server.field, make<FieldBattleParam>(), snapshot);
    server.receive = [&battle](auto message) { battle.OnMsg(message); };
    server.listen();
    return battle;
  }

  Server server;
  BattleSnapshot snapshot;
  Live<Rules> rules;
};

TEST_F(BattleControllerTest, FollowsTheServer) {
  auto& hero = server.add("Crusader");
  auto& wolf = server.add("Wolf", 1, {3, 0, 0});
  auto& battle = enter();
  auto& world = battle.simulation()->world();
  EXPECT_EQ(unitsOf(world), unitsOf(*server.world));
  EXPECT_EQ(WorldProxy::getFieldId(), "field");

  // Not in the snapshot, so the client can only learn of this wolf from a message.
  server.add("Wolf", 1, {5, 0, 0});
  hero.addDot(&wolf, make<Dot>(wolf.Id(), 1, AttributeType::Fire, 2.0f, 1.0f, 3));
  server.step(0.5f, 10);
  hero.stopMove({1, 0, 2});
  // Makes sure that damage was really dealt. If the hero were still at full health, the comparison
  // below would say nothing about DotDamageNotify.
  EXPECT_LT(hero.getCurHp(), hero.getMaxHp());
  EXPECT_EQ(unitsOf(world), unitsOf(*server.world));
  EXPECT_EQ(rules->heard, "stop ");

  server.world->removeEntity(wolf.Id());
  // Two units from the snapshot plus one added wolf minus the removed one leaves 2.
  EXPECT_EQ(world.getEntityCount(), 2);
  EXPECT_EQ(unitsOf(world), unitsOf(*server.world));
  battle.Release(false);
}

TEST_F(BattleControllerTest, RepeatedDeathKillsOnceButNotifiesTheModeEachTime) {
  auto& wolf = server.add("Wolf", 1);
  auto& battle = enter();
  auto death = make<MonsterDieNotify>();
  death->deadMonsterUid = wolf.Id();
  death->immediately = true;
  battle.OnMsg(death);
  EXPECT_TRUE(battle.findMonster(wolf.Id())->IsDead());
  // The unit is already dead, yet the mode is told again, which gives the second "die ".
  battle.OnMsg(death);
  EXPECT_EQ(rules->heard, "die die ");
  // findMonster() has nothing for this uid, so the mode isn't told either and the text stays as it
  // was.
  death->deadMonsterUid = 77;  // unknown to this client
  battle.OnMsg(death);
  EXPECT_EQ(rules->heard, "die die ");
  battle.Release(false);
}

TEST_F(BattleControllerTest, ServerSetsTheTimeScale) {
  auto& battle = enter();
  auto info = make<ServerInfo>();
  // The order matters: "-1", "nan" and "soon" are refused and must leave the 2 set before them,
  // which differs from the usual 1. "0" is a valid scale and is applied.
  for (auto& [text, scale] : {std::pair("2", 2.f), {"-1", 2.f}, {"nan", 2.f}, {"soon", 2.f}, {"0", 0.f}, {"1", 1.f}}) {
    // The same message is sent each time, so the pairs of the previous round have to go first.
    info->values = empty;
    info->Add("weather", "3");
    info->Add("timescale", text);
    battle.OnMsg(info);
    EXPECT_EQ(BattleTime::timeScale(), scale) << text;
  }
  // Leaves this battle at half speed, so that the check below can tell whether the scale carries
  // over into the next battle.
  BattleTime::setTimeScale(0.5f);
  battle.Release(false);
  enter().Release(false);
  EXPECT_EQ(BattleTime::timeScale(), 1) << "the next battle isn't in slow motion";
}

TEST_F(BattleControllerTest, GatheringStartsTheCooldownOfTheResource) {
  // Takes the place of the real manager and writes down each cooldown it is told to start.
  struct Growth : HarvestManager {
    bool IsInCooltime(uint64_t) override { return false; }
    void AddCooltime(uint64_t uid, float seconds) override { told += format("{0} in {1} ", uid, seconds); }
    std::string told;
  } growth;
  HarvestManager::instance = growth;
  auto& battle = enter();
  // Generic because the two results are separate types that merely share the field names npcUid
  // and cooltime.
  auto receive = [&](auto push) {
    push->npcUid = 7;
    push->cooltime = 30;
    battle.OnMsg(push);
  };
  receive(make<HarvestResult>());
  receive(make<FishingResult>());
  EXPECT_EQ(growth.told, "7 in 30 7 in 30 ");
  battle.Release(false);
}

TEST_F(BattleControllerTest, RunsUntilTheBattleIsOver) {
  auto& battle = enter();
  battle.process();
  int64_t before = battle.elapsedTicks();
  BattleTime::setPause(true);
  // Puts the battle one second behind the clock. While it is paused elapsedTicks() must not move,
  // and after that a single frame has to make up the whole second.
  GameTime::addTestLocalTick(-GameTime::TicksPerSec);
  frame();
  EXPECT_EQ(battle.elapsedTicks(), before);
  BattleTime::setPause(false);  // the simulation catches up
  frame();
  EXPECT_GE(battle.elapsedTicks(), before + GameTime::TicksPerSec);

  // process() runs on across frames, so the winner is only read after two more of them.
  battle.simulation()->setResult(1);
  frame();
  frame();
  EXPECT_EQ(battle.winTeamFlag(), 1);
  battle.Release(false);
  // Undoes the shift made above, which would otherwise stay in the static clock for later tests.
  GameTime::addTestLocalTick(GameTime::TicksPerSec);
}

// --- entering a battle

struct EntryTest : ServerTest {
  // init() needs a login module with a connection. This one gets the test's client, and is
  // registered as a receive filter so that it sees the messages arriving there.
  EntryTest() {
    signIn();
    module<LoginModule>().gameClient = client;
    client.addReceiveFilter(*LoginModule::Instance);
  }
  ~EntryTest() override { WorldProxy::instance = nullptr; }
  Server fight;
};

TEST_F(EntryTest, HandlesMessagesThatArriveTogetherWithTheReply) {
  server.on<TimeSync>([](auto& request) {
    auto reply = make<TimeSync::Result>();
    // Equal ticks mean that the clocks of client and server don't differ.
    reply->clienttick = reply->servertick = request.clienttick;
    return reply;
  });
  auto& battle = create("BattleController").add<BattleController>();
  battle.start(battle.init(&fight.field, create("Rules").add<Rules>()));
  auto request = sent<EnterBattleState>();
  ASSERT_TRUE(request);

  auto reply = make<EnterBattleState::Result>();
  // Ties the reply to the request that init() is waiting on.
  reply->reqPacketIdx = request->packetIdx;
  FieldBattleParam param;
  reply->buf = server.seal(param);
  reply->length = reply->buf.size();
  reply->snapshot = make<BattleSnapshot>();
  reply->snapshot->starttick = GameTime::getGameTick();
  reply->snapshot->timeScale = 1;
  // The snapshot above has no entities, so the client can only get this wolf from the AddEntities
  // message behind the reply.
  auto& wolf = fight.add("Wolf");
  auto news = make<AddEntities>();
  news->monSnapshots = {make<EntitySnapshot>(Entity::Write(wolf))};
  // The first push only stores its frame here; the second appends its own and sends both in one
  // go. The callbacks share ownership, so the buffer lives as long as either of them.
  auto both = std::make_shared<std::vector<uint8_t>>();
  auto add = [both](auto&, ByteView frame) { both->insert(both->end(), frame.begin(), frame.end()); };
  server.push(reply, add);
  server.push(news, [=](host::Link& link, ByteView frame) {
    add(link, frame);
    link.send(*both);
  });
  EXPECT_TRUE(wait([&] { return battle.findMonster(wolf.Id()); }));
  battle.Release(false);
}

// --- BattleScene

struct BattleSceneTest : BattleControllerTest {
  // "camp" and "lake" can be played, and "den" has a type without a mode. The failure test also
  // uses "moon", which is deliberately absent from the table.
  BattleSceneTest() {
    auto fields = make<FieldTable>();
    for (auto& [id, type] :
         {std::pair("camp", BattleType::Field), {"lake", BattleType::Field}, {"den", BattleType::None}}) {
      auto field = make<FieldData>();
      field->id = id;
      field->type = type;
      fields->Add(field);
    }
    server.put(fields);
    loadSceneNow("Valley");
    frame();
  }
  // The node is named after its field, which is how findNode() can look up a stage by field id.
  static Node& addFlexibleArea(const char* fieldId) {
    auto& stage = create(fieldId);
    stage.add<BattleStage>().fieldId = fieldId;
    return stage;
  }
  struct Broken : Rules {
    BattleType battleType() const override { throw Error("no rules"); }
  };
  // Selects the field as a scene change would and then gives the start ten frames to get as far as
  // it can.
  void begin(const char* fieldId) {
    BattleStageSelector::fieldId = fieldId;
    BattleStageSelector::init();
    for (int i = 0; i < 10; ++i) frame();
  }
  static size_t controllers() { return findAll<BattleController>().size(); }
};

TEST_F(BattleSceneTest, KeepsTheOldBattleUntilTheNewOneIsBuilt) {
  module<LoginModule>();  // has no server, so the battle keeps waiting to begin
  addFlexibleArea("camp");
  addFlexibleArea("lake");
  begin("lake");
  EXPECT_EQ(BattleScene::battleStage->fieldId, "lake");
  EXPECT_FALSE(findNode("camp"));  // inactive
  EXPECT_TRUE(BattleStageSelector::fieldId.isAbsent());
  EXPECT_EQ(controllers(), 1u);

  // With true the controller of "lake" stays, so there are two once "camp" has begun, until
  // ClearPrevController() removes the previous one. "camp" can be selected although the first
  // selection had made it inactive.
  BattleScene::instance()->destroy(true);
  begin("camp");
  EXPECT_EQ(BattleScene::battleStage->fieldId, "camp");
  EXPECT_EQ(controllers(), 2u);
  BattleScene::ClearPrevController();
  EXPECT_EQ(controllers(), 1u);

  BattleScene::instance()->destroy(false);
  EXPECT_EQ(controllers(), 0u);
  EXPECT_FALSE(BattleScene::instance());
}

TEST_F(BattleSceneTest, FailedStartIsLoggedAndLeavesNoBattle) {
  // The cases build on each other, each getting past the obstacle of the one before: no stage, no
  // field data, no mode for the type, a mode that throws, no login module, and finally no session.
  auto fails = [&](const char* fieldId, const char* reason) {
    begin(fieldId);
    for (int i = 0; i < 60; ++i) frame();
    EXPECT_THAT(log.take(), Contains(HasSubstr(reason)));
    EXPECT_EQ(controllers(), 0u) << reason;
    EXPECT_TRUE(BattleStageSelector::fieldId.isAbsent()) << reason;
    // A failed start may leave the scene object behind, and the next case has to begin without
    // one.
    if (auto scene = BattleScene::instance()) scene->destroy(false);
  };
  fails("camp", "There is no battle stage for camp");
  addFlexibleArea("moon");
  fails("moon", "fieldData is null, fieldId:moon");
  addFlexibleArea("den");
  fails("den", "sceneParam is null None");
  // Placed below the stage, so the stage already has a mode and none is created for it.
  create("rules", &addFlexibleArea("lake")).add<Broken>();
  fails("lake", "no rules");
  addFlexibleArea("camp");
  fails("camp", "Can't start the battle on camp");  // without a login module
  Session::instance->Logout();
  fails("camp", "Not signed in, so there is no battle on camp");
}

TEST_F(BattleSceneTest, StageConvertsBetweenCellsAndPositions) {
  addFlexibleArea("camp");
  auto& stage = *findNode("camp")->get<BattleStage>();
  // Away from the origin and turned, because a conversion that forgot the stage's transform would
  // still pass on an unmoved stage. 200 degrees also covers cells that don't line up with the
  // world axes.
  stage.node().setPos({100, 0, 50});
  for (float angle : {0.f, 90.f, 200.f}) {
    stage.node().setRot(Quaternion::Euler(0, angle, 0));
    for (int x = 0; x < stage.gridWidth(); ++x)
      for (int y = 0; y < stage.gridHeight(); ++y)
        EXPECT_EQ(stage.convertToGridPos(stage.convertToScreenPos(x, y)), (GridPos{x, y})) << angle;
  }
}

}  // namespace
}  // namespace Kelvo
