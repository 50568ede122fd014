/*
 * Checks that the figures of a mode's entities, such as gates, flags, towers, storms and boxes,
 * keep up with those entities. The shared fixture starts the modules, a simulation with server
 * authority and a WorldProxy; its add puts an entity into the simulated world and returns the
 * figure found on it at once. The tests then change or remove the entity and look at the node,
 * model and HUD, running a frame first where the figure catches up only with the next one. The
 * gate test has a setup of its own with a scripted server, since it is about a request and its
 * reply.
 */
#include "Kelvo/battle/proxies/ModeObjectProxies.h"

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroTest.h"
#include "Kelvo/battle/control/OperateBtn.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/ModeObjectHuds.h"
#include "Kelvo/battle/proxies/ModeObjectModels.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/core/MainUIModule.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/ShowDownTables.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

// Builds one battle for each test. The order in the constructor matters: modules first, then the
// field's id and tables, then the start of the stage, which receives that field, and last the
// simulation and the proxy that shows it.
struct ModeObjectTest : KelvoTest {
  ModeObjectTest() {
    module<AssetLoader>();
    module<BattleResourcePool>();
    withTexts();
    signIn(1000);
    module<MainUIModule>();
    battle.field.id = "camp";
    battle.put(make<GuildBattleFieldTable>());
    battle.put(make<ShowDownSingleTable>());
    ModuleManager::OnBattleStageInit(&battle.field);
    frame();
    simul = make<BattleSimulation>(make<FieldBattleParam>(), &battle.field,
                                   BattleWorld::Options{.authority = Authority::Server});
    // From here on, the tests add their entities to the simulation's own world, the one the
    // WorldProxy shows.
    battle.world = &simul->world();
    proxy = make<WorldProxy>(WorldProxy::Setup{.myTeamId = 1000, .simul = simul, .parent = stage});
    proxy->init();
  }
  ~ModeObjectTest() override {
    proxy->Release(false);
    proxy = nullptr;
    // The pointer is static and would outlast this test, so it is cleared once the proxy has been
    // released.
    WorldProxy::instance = nullptr;
  }
  // Gives the entity its place before adding it, because its figure is expected to exist as soon
  // as addEntity returns. Throws if there is no figure of type T, so that a test stops here and
  // not at a null pointer.
  template <class T>
  T& add(Ref<Entity> entity, const Vector3& pos = {2, 0, 3}) {
    entity->initPosRot(pos, 90);
    battle.world->addEntity(entity, {.spawned = true});
    auto* figure = entity->getProxy<T>();
    if (!figure) throw Error("it has no figure");
    return *figure;
  }

  WithBattle battle;
  Ref<BattleSimulation> simul;
  Node& stage = create("stage");
  Ref<WorldProxy> proxy;
};

TEST_F(ModeObjectTest, IsPlacedAtItsEntityAndDestroyedWithIt) {
  auto& world = *battle.world;
  struct Case {
    Ref<Entity> entity;
    const char *node, *tag;
    bool picked;
  };
  // Both kinds of area name their nodes [StartArea], but only the goal area can be picked.
  const Case cases[] = {
      {make<Chaos>(world, "deep", 60.f), "[Chaos]", "Chaos", true},
      {Flag::create(world), "[Flag]", "Flag", false},
      {make<FlagGoalArea>(world, Vector3(), Vector3{4, 0, 2}, false), "[StartArea]", "Chaos", true},
      {make<TeamStartArea>(world, Vector3(), Vector3{4, 0, 2}, false), "[StartArea]", "Chaos", false},
      {make<SkyLightTower>(nullptr, world, "big"), "[SkyLightTower]", "Chaos", true},
      {make<Storm>(nullptr, world, TimeUtil::GetCurrentTick(), 7.f, 0.f), "[Storm]", "Chaos", false},
      {make<TempObject>(world, Vector3(), ItemType(), 60.f), "[TempObject]", "Chaos", false},
  };
  for (auto& c : cases) {
    auto& figure = add<ModeObjectProxy>(c.entity);
    auto& node = figure.node();
    EXPECT_EQ(node.name, c.node + std::to_string(c.entity->getUid()));
    EXPECT_EQ(node.worldPos(), Vector3(2, 0, 3));
    // add turned the entity by 90 degrees, so forward has to point along x.
    EXPECT_GT((node.worldRot() * Vector3::forward).x, 0.99f);
    EXPECT_EQ(figure.getTagName(), c.tag);
    EXPECT_EQ(bool(node.get<PickingTarget>()), c.picked) << c.node;
    EXPECT_TRUE(figure.model()->activeInScene());
    figure.onPicked(true);
    auto ring = node.getBelow<TargetCircleEffect>(false);
    ASSERT_EQ(ring.size(), 1) << c.node;
    // This handle becomes empty when the node is destroyed, while the ring found below the node
    // has to survive.
    Live<Node> alive = node;
    battle.world->removeEntity(c.entity->getUid());
    EXPECT_FALSE(alive);
    EXPECT_TRUE(ring[0]) << "the ring must return to the pool";
  }
}

TEST_F(ModeObjectTest, FlagFollowsItsHolder) {
  auto flag = Flag::create(*battle.world);
  auto& figure = add<FlagProxy>(flag);
  auto& hero = battle.add("Crusader", 0, {5, 0, 5});
  ASSERT_TRUE(figure.hud());
  EXPECT_TRUE(figure.isOperatable());
  TestUseHandler handler(simul);
  figure.operate(hero, handler, 0, 0);
  EXPECT_EQ(handler.sent.size(), 1);

  hero.addLegacyState({.uid = 1, .type = MonsterStateType::FlagHolder});
  flag->Hold(hero.getUid());
  // A held flag can't be used, so the number of sent requests stays at 1.
  figure.operate(hero, handler, 0, 0);
  EXPECT_EQ(handler.sent.size(), 1);
  frame();
  EXPECT_FALSE(figure.isOperatable() || figure.model()->active() || figure.hud()->ShouldShow());
  EXPECT_LT((figure.node().worldPos() - hero.getPos()).magnitude(), 3);

  flag->Drop({1, 0, 1});
  frame();
  EXPECT_TRUE(figure.isOperatable() && figure.model()->active() && figure.hud()->ShouldShow());
  EXPECT_EQ(figure.node().worldPos(), Vector3(1, 0, 1));

  // The holder may be removed while holding the flag, or be added after the flag was taken.
  flag->Hold(hero.getUid());
  frame();
  battle.world->removeEntity(hero.getUid());
  frame();
  EXPECT_TRUE(figure.model()->active());
  // Takes the uid of a unit that doesn't exist yet, counting on the next one being higher by one;
  // the check on battle.add below confirms that. Until the unit is there, the flag stays visible.
  flag->Hold(hero.getUid() + 1);
  EXPECT_TRUE(figure.model()->active());
  EXPECT_EQ(battle.add("Crusader", 0, {5, 0, 5}).getUid(), flag->holder());
  frame();
  EXPECT_FALSE(figure.model()->active());
}

TEST_F(ModeObjectTest, TowerShowsItsRemainingCaptures) {
  auto tower = make<SkyLightTower>(nullptr, *battle.world, "big");
  auto& figure = add<SkyLightTowerProxy>(tower);
  auto& hud = dynamic_cast<SkyLightTowerHud&>(*figure.hud());
  EXPECT_EQ(hud.remainCountSlider->value(), 1);
  tower->SetRemainCount(4);
  // 4 captures left fill 0.4 of the slider, so a full count is 10 here. No frame runs in between,
  // as the HUD has to change together with the count.
  EXPECT_FLOAT_EQ(hud.remainCountSlider->value(), 0.4f);
  EXPECT_TRUE(figure.isOperatable());
  tower->SetRemainCount(0);
  EXPECT_EQ(hud.remainCountSlider->value(), 0);
  EXPECT_FALSE(figure.isOperatable());
  Live<ModeObjectHud> plate = hud;
  destroyNow(figure.node());  // as at the end of a battle
  EXPECT_FALSE(plate);
}

TEST_F(ModeObjectTest, StormsAndBoxesAreDrawnInTheirActualSize) {
  auto storm = make<Storm>(nullptr, *battle.world, TimeUtil::GetCurrentTick(), 3.5f, 0.f);
  auto& figure = add<StormProxy>(storm);
  frame();
  EXPECT_EQ(figure.model()->get<StormProxyEffect>()->effScalePivot->scale(), Vector3::one * 2);

  // The box isn't added to the world, so its figure is created by hand and has to be destroyed by
  // hand too. The 3 passed here is doubled to a scale of 6.
  auto box = make<DropBox>(nullptr, *battle.world, 3.f);
  auto& drawn = dynamic_cast<DropBoxProxy&>(*createModeObjectProxy(*box, *proxy, stage));
  EXPECT_EQ(drawn.model()->scale().x, 6);
  EXPECT_TRUE(drawn.node().get<PickingTarget>());
  drawn.destroy();
}

struct ChaosGateTest : ServerTest {};

TEST_F(ChaosGateTest, TapRequestsToEnter) {
  module<AssetLoader>();
  withTexts({{"toasts", "chaosdungeon.AlreadyEntered", "You were there"}});
  // The server refuses the entry. The result's name is part of the text key above, so the toast
  // proves that the reply was read and not just received.
  server.on<ChaosDungeon_StartBattle>([](auto&) {
    auto reply = make<ChaosDungeon_StartBattle::Result>();
    reply->result = ChaosDungeon_StartBattle::Result::ResultType::AlreadyEntered;
    return reply;
  });
  WithBattle battle;
  auto gate = make<Chaos>(*battle.world, "deep", 60.f);
  auto simul = make<BattleSimulation>(make<FieldBattleParam>(), &battle.field, BattleWorld::Options{});
  auto proxy = make<WorldProxy>(WorldProxy::Setup{.simul = simul});
  auto figure = createModeObjectProxy(*gate, *proxy, create("stage"));
  dynamic_cast<ChaosProxy&>(*figure).onClick();
  auto request = sent<ChaosDungeon_StartBattle>();
  ASSERT_TRUE(request);
  EXPECT_EQ(request->chaosId, gate->getUid());
  // The reply is handled some time after the click, so the toast has to be waited for.
  EXPECT_TRUE(wait([] {
    auto toast = findNode("Toast");
    return toast && toast->get<Toast>()->tmp_msg->text() == "You were there";
  }));
  figure->destroy();
  WorldProxy::instance = nullptr;
}

}  // namespace
}  // namespace Kelvo
