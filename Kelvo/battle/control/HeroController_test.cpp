/*
 * Puts a hero into a small battle world and checks what its controller makes of the joystick, of
 * behaviours and of the automatic modes. A typical test enters a field, acts on the controller,
 * lets time pass with run(), and then looks at the hero and at the requests collected by the
 * handler. Taking requests removes them, so a later check covers only what came since. Many of the
 * times follow from the controller's own delays. The last test adds a second simulation, which
 * plays the server and answers the client frame by frame.
 */
#include "Kelvo/battle/control/HeroController.h"

#include <set>

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroTest.h"
#include "Kelvo/battle/control/MoveToBehaviour.h"
#include "Kelvo/battle/control/OperateBtn.h"
#include "Kelvo/battle/proxies/ClientProxy.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/screens/items/gathering/HarvestManager.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/messages/items/VehicleMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"

namespace Kelvo {
namespace {

using Action = HeroController::AutoActionType;
constexpr Monster::Idle stands{.includeMoving = true};

// --- joystick

std::string dirsOf(const std::vector<Ref<MoveState>>& moves) {
  // A space follows each index, so one comparison covers number, order and values: a turn and a
  // release give "4 -1 ".
  std::string text;
  for (auto& move : moves) text += std::to_string(int(move->dirIdx)) + " ";
  return text;
}

// The indices count steps of 22.5 degrees from +z towards +x: +x at 90 degrees is 4, and (-1, 0,
// -1) at 225 degrees is 10.
TEST_F(HeroTest, SendsJoystickDirectionsAtIntervals) {
  enter("town");
  auto steer = [&](const Vector3& dir, float seconds) {
    controller->moveDir(dir, seconds);
    return dirsOf(handler->take<MoveState>());
  };
  // The joystick was released already, so nothing is sent, but the second counts towards the
  // interval.
  EXPECT_EQ(steer({}, 1), "");
  EXPECT_EQ(steer({1, 0, 0}, 0.1f), "4 ");
  EXPECT_EQ(steer({1, 0, 0}, 1), "");
  EXPECT_EQ(steer({0, 0, 1}, 0.1f), "0 ");
  // This turn and the next come 0.1 and 0.2 s after the last request, which is too early, and are
  // lost. The one after them reaches 0.3 s.
  EXPECT_EQ(steer({0, 0, -1}, 0.1f), "");
  EXPECT_EQ(steer({-1, 0, 0}, 0.1f), "");
  EXPECT_EQ(steer({-1, 0, -1}, 0.1f), "10 ");  // the direction held when the interval ends
  EXPECT_EQ(steer({}, 0.01f), "-1 ");
  EXPECT_EQ(steer({}, 1), "");
  EXPECT_FALSE(hero->isMovingDesired());
}

// Steering ends the behaviour through Behave(nullptr), which doesn't report a result, hence the
// empty text at the end.
TEST_F(HeroTest, SteeringEndsABehaviourButReleasingDoesNot) {
  enter("town");
  std::string ended;
  controller->moveTo("town", {20, 0, 0}, 1, false, [&](bool completed) { ended += completed ? "there " : "failed "; });
  run(2);
  EXPECT_GT(hero->getPos().x, 0.5f);
  // The direction is -1 as before, so moveDir() returns before it touches the behaviour.
  controller->moveDir({}, 1);
  EXPECT_TRUE(HeroController::getBehaviour());
  controller->moveDir({0, 0, 1}, 1);
  EXPECT_FALSE(HeroController::getBehaviour());
  run(0.1f);
  EXPECT_TRUE(hero->isMovingByPad());
  EXPECT_FALSE(hero->isMovingToTarget());
  EXPECT_EQ(ended, "");
}

// --- behaviours

struct Recorder : HeroBehaviour {
  // Belongs to the test and must outlive the behaviour. start() and stop() add to it and still run
  // the base versions, so the behaviour goes through its usual states.
  std::string* story;
  Status result = Status::Processing;
  explicit Recorder(std::string& s) : story(&s) {}
  Status action(Monster&, SkillUseHandler&, bool isIdle) override {
    *story += isIdle ? "i" : "b";
    return result;
  }
  void start(Monster& unit, SkillUseHandler& use, HeroController& by) override {
    *story += "start ";
    HeroBehaviour::start(unit, use, by);
  }
  void stop(Monster* unit, SkillUseHandler& use) override {
    *story += "stop ";
    HeroBehaviour::stop(unit, use);
  }
};

TEST_F(HeroTest, UpdatesBehavioursTenTimesASecond) {
  enter("town");
  // Gets past the half second for which update() rests at first, so that the times below depend
  // only on the delay set by Behave().
  run(1);
  std::string story;
  auto told = [&] { return std::exchange(story, {}); };
  auto work = make<Recorder>(story);
  work->onFinished = [&](bool completed) { story += completed ? "done" : "failed"; };
  controller->Behave(work);
  // Behave() waits 0.3 s, so 0.25 s bring nothing. By 0.75 s there have been steps at about 0.3,
  // 0.4, 0.5, 0.6 and 0.7. The first starts the behaviour and also updates it, which makes five
  // updates.
  run(0.25f);
  EXPECT_EQ(told(), "");
  run(0.5f);
  EXPECT_EQ(told(), "start iiiii");

  simul->pause(-1);
  run(1);
  simul->resume();
  // After a pause update() rests for 0.5 s: nothing happens by 0.4 s, but something does by 0.6 s.
  // The exact number of steps depends on the delay left over from before the pause.
  run(0.4f);
  EXPECT_EQ(told(), "");
  run(0.2f);
  EXPECT_NE(told(), "");

  work->result = HeroBehaviour::Status::Failed;
  run(0.1f);
  // The behaviour is stopped before its callback hears of the failure.
  EXPECT_EQ(told(), "istop failed");
  EXPECT_FALSE(HeroController::getBehaviour());

  controller->Behave(make<Recorder>(story));
  run(0.35f);
  controller->Behave(nullptr);
  EXPECT_EQ(told(), "start istop ");
  controller->Behave(make<Recorder>(story));
  // Unlike Behave(nullptr), this drops the behaviour without a stop(), so the story stays empty.
  HeroController::ClearBehaviour();
  EXPECT_EQ(told(), "");
}

// A hero moved by joystick isn't idle, so updateBehaviours() returns before it comes to the
// selected skill. Releasing the joystick lets both go ahead.
TEST_F(HeroTest, BehaviourWaitingForAnIdleHeroDelaysSkills) {
  enter("town");
  run(1);
  auto& wolf = battle.add("Wolf", 1, {2, 0, 0});
  std::string story;
  // The order of these three calls matters: starting to steer ends a behaviour, and Behave() drops
  // a selected skill.
  controller->moveDir({0, 0, 1}, 1);
  controller->Behave(make<Recorder>(story));
  controller->SelectSkill(*hero, 0, SkillTarget(&wolf));
  run(1);
  EXPECT_EQ(story, "");
  EXPECT_TRUE(handler->take<SelectSkill>().empty());
  EXPECT_TRUE(controller->hasSelectedSkill(*hero));
  controller->moveDir({}, 1);
  run(0.3f);
  EXPECT_EQ(story.substr(0, 7), "start i");
  EXPECT_EQ(handler->take<SelectSkill>().size(), 1u);
}

TEST_F(HeroTest, UsingASkillWhileSteeringKeepsTheHeroMoving) {
  enter("town");
  controller->moveDir({0, 0, 1}, 1);
  // The first step comes at about 0.8 s, after the rest of 0.5 s and the 0.3 s set when steering
  // began. From then on steps are 0.1 s apart, so 0.2 s are enough for the skill below.
  run(0.9f);
  auto& wolf = battle.add("Wolf", 1, hero->getPos());
  controller->SelectSkill(*hero, 0, SkillTarget(&wolf));
  run(0.2f);
  EXPECT_EQ(handler->take<SelectSkill>().size(), 1u);
  run(2);
  // updateBehaviours() has to set the held direction again after the skill, as the joystick sends
  // nothing new while its direction stays the same.
  EXPECT_TRUE(hero->isMovingByPad());
}

TEST_F(HeroTest, TurningTheJoystickCancelsOnlySkillsOutOfReach) {
  // A wolf at distance 0 is in reach and is attacked despite the turning. At 20, the next change
  // of direction calls Behave(nullptr) and the skill is dropped.
  for (auto [away, uses] : {std::pair(0.f, 1u), {20.f, 0u}}) {
    enter("town");
    float angle = 0;
    auto turn = [&](float seconds) {
      for (float passed = 0; passed < seconds; passed += frameLength) {
        // At two radians a second, a step of 22.5 degrees takes about 0.2 s, so the direction has
        // changed whenever the interval of 0.25 s is over.
        angle += 2 * frameLength;
        controller->moveDir({std::cos(angle), 0, std::sin(angle)}, frameLength);
        run(frameLength);
      }
    };
    turn(1);
    auto& wolf = battle.add("Wolf", 1, hero->getPos() + Vector3(away, 0, 0));
    controller->SelectSkill(*hero, 0, SkillTarget(&wolf));
    turn(1);
    EXPECT_EQ(handler->take<SelectSkill>().size(), uses) << away;
    EXPECT_FALSE(controller->hasSelectedSkill(*hero)) << away;
    EXPECT_TRUE(hero->isMovingDesired());
  }
}

TEST_F(HeroTest, DeathEndsTheBehaviourAndRevivalTheAutomaticMode) {
  enter("town");
  run(1);
  controller->setAutoAction(Action::Collect);
  std::string story;
  controller->Behave(make<Recorder>(story));
  hero->setCurHp(0);
  // Death is noticed in the next frame, as update() checks for it before the delay between steps.
  run(0.1f);
  EXPECT_FALSE(HeroController::getBehaviour());
  EXPECT_EQ(controller->AutoAction(), Action::Collect);
  hero->doRevive(1, 1);
  EXPECT_EQ(controller->AutoAction(), Action::None);
  // Clearing the old controller keeps the callback of the next one.
  auto next = make<HeroController>(hero, WorldProxy::instance, handler, nullptr);
  controller->clear();
  next->setAutoAction(Action::Battle);
  hero->onRevive();
  EXPECT_EQ(next->AutoAction(), Action::None);
  next->clear();
  // Both callbacks hold a plain pointer to their controller, so none may remain once it is
  // cleared.
  EXPECT_FALSE(hero->onRevive);
  EXPECT_FALSE(handler->onMoveTo);
}

TEST_F(HeroTest, MountsForALongWay) {
  team->team->selectedVehicleId = 5;
  enter("town");
  auto rides = [&](float way) {
    enter("town");
    controller->moveTo("town", {way, 0, 0}, 1, false, {});
    // The walk begins after about 0.8 s, which is 0.5 s of rest and 0.3 s before the first step,
    // and the hero mounts only while walking.
    run(1.5f);
    return handler->take<RideVehicle>().size();
  };
  EXPECT_EQ(rides(20), 0u);  // the team doesn't own the vehicle
  auto horse = make<VehicleSchema>();
  horse->Id = 5;
  horse->type = "horse";
  team->vehicleList = {horse};
  // A way of 9 is too short for the vehicle and 20 is long enough. There is just one request for
  // it, since a riding hero isn't mounted again.
  EXPECT_EQ(rides(9), 0u);
  EXPECT_EQ(rides(20), 1u);
  EXPECT_TRUE(hero->isRiding());
}

TEST_F(HeroTest, DoesNotReturnToAnEnemyLeftBehind) {
  enter("town");
  // The wolf stands on the other side of the start, so the way to positive x leads away from it.
  auto& wolf = battle.add("Wolf", 1, {-2, 0, 0});
  constexpr bool searchEnemy = true;  // lets the hero attack automatically
  hero->SetMainTarget(&wolf);
  controller->moveTo("town", {4, 0, 0}, 1, searchEnemy, {});
  run(0.5f);
  EXPECT_EQ(hero->mainTarget(), &wolf) << "it is still in sight";
  controller->moveTo("town", {20, 0, 0}, 1, searchEnemy, {});
  EXPECT_TRUE(runUntil([&] { return distTo({20, 0, 0}) < 2; }));
  EXPECT_FALSE(hero->mainTarget());
}

TEST_F(HeroTest, FindsANewPathWhenStuckAtAWall) {
  enter("town", {-2, 0, 7});
  // The straight way from (-2, 7) to (0, -1) crosses x = -0.375 at z = 0.5, right beside the
  // blocked point, so the hero has to go round it.
  battle.block({{-0.5f, 0, 0.5f}});
  handler->moveTo(*hero, {0, 0, -1}, 0.1f, false);
  run(6);
  EXPECT_LT(distTo({0, 0, -1}), 0.2f);
}

// --- automatic modes

TEST_F(HeroTest, FightsAutomaticallyUntilSteered) {
  enter("town");
  std::vector<Monster*> wolves;
  auto pack = [&](float x) {
    for (int i = 0; i < 5; ++i) wolves.push_back(&battle.add("Wolf", 1, {x + float(i), 0, float(i % 3)}));
  };
  pack(2);
  pack(22);  // out of sight
  auto alive = [&] { return std::ranges::count_if(wolves, [](auto* wolf) { return !wolf->IsDead(); }); };
  auto spawn = make<NpcPointData>();
  spawn->pos = {23, 0, 0};
  spawn->race = RaceType("Wolf");
  controller->ApplyAutoBattleMonsterSpawns({spawn});
  controller->setAutoAction(Action::Battle);
  // Five of the ten wolves left means that the near pack is dead, and the hero hasn't set out for
  // the far one yet.
  EXPECT_TRUE(runUntil([&] { return alive() == 5; }));
  EXPECT_LT(hero->getPos().x, 10);
  // Stops at one living wolf, so that an enemy remains which the hero must leave alone once it is
  // steered.
  EXPECT_TRUE(runUntil([&] { return alive() == 1; })) << hero->getPos().x << " " << alive();
  EXPECT_EQ(controller->AutoAction(), Action::Battle);

  controller->moveDir({-1, 0, 0}, 1);
  run(frameLength);
  // A skill in progress may hold up the movement for a moment. Requests sent until then are
  // discarded below.
  EXPECT_TRUE(runUntil([&] { return hero->isMovingByPad(); }, 1));
  handler->sent.clear();
  run(2);
  EXPECT_TRUE(handler->take<SelectSkill>().empty());
  EXPECT_LT(hero->getPos().x, 20);
}

TEST_F(HeroTest, WalksToTheNextSpawnPointAfterADelay) {
  auto spawnAt = [](float x) {
    auto point = make<NpcPointData>();
    point->pos = {x, 0, 0};
    return point;
  };
  enter("town");
  run(0.5f);
  controller->ApplyAutoBattleMonsterSpawns({spawnAt(2), spawnAt(-15)});
  controller->setAutoAction(Action::Battle);
  // The walk begins only after more than 1.9 s, but early enough to show within the 3 s that
  // follow.
  run(1.9f);
  EXPECT_FALSE(HeroController::getBehaviour());
  run(3);
  EXPECT_LT(hero->getPos().x, -1);  // the hero is already close to the nearer one
  // Any other movement ends the automatic battle.
  controller->moveTo("town", {0, 0, 20}, 1, false, {});
  run(1);
  EXPECT_EQ(controller->AutoAction(), Action::None);

  enter("town");
  run(0.5f);
  controller->ApplyAutoBattleMonsterSpawns({spawnAt(15)});
  controller->setAutoAction(Action::Collect);
  controller->setAutoAction(Action::Battle);
  run(0.2f);
  EXPECT_TRUE(HeroController::getBehaviour());  // without a delay after gathering
}

TEST_F(HeroTest, SearchForMonstersEndsWithTheField) {
  auto far = make<NpcPointData>();
  far->pos = {20, 0, 0};
  enter("town");
  run(0.5f);
  controller->ApplyAutoBattleMonsterSpawns({far});
  controller->setAutoAction(Action::Battle);
  run(2.5f);
  EXPECT_TRUE(HeroController::getBehaviour());
  // The shared behaviour could carry on in the new field and ask for a warp back to the spawn
  // point. Two seconds cover a new controller's rest of 0.5 s and its first delay of 1 s.
  enter("lake");
  run(2);
  EXPECT_FALSE(HeroController::getBehaviour());
  EXPECT_TRUE(handler->take<WarpToField>().empty());
}

TEST_F(HeroTest, AttacksAnotherEnemyIfOneIsUnreachable) {
  // With a reach of 1, the hero can't attack across the ring of blocked spots.
  skills[0]->maxDist = 1;
  enter("town");
  battle.field.sizex = battle.field.sizez = 60;
  battle.block({{5, 0, -1}, {6, 0, -1}, {7, 0, -1}, {5, 0, 0}, {7, 0, 0}, {5, 0, 1}, {6, 0, 1}, {7, 0, 1}});
  // Seen from x = 0, the wolves are at distances of 6 (walled in), 7 (dead), 7.5 and 7.9. Having
  // given up the first, the hero must pass over the dead one and take the one at 7.5.
  auto& walledIn = battle.add("Wolf", 1, {6, 0, 0});
  auto& other = battle.add("Wolf", 1, {-7.5f, 0, 0});
  auto& farther = battle.add("Wolf", 1, {-7.9f, 0, 0});
  battle.add("Wolf", 1, {-7, 0, 0}).setCurHp(0);
  for (auto* wolf : {&walledIn, &other, &farther}) wolf->setCurHp(1e9f);
  controller->setAutoAction(Action::Battle);
  EXPECT_TRUE(runUntil([&] { return hero->mainTarget() == &other; }, 5));
  // Another 5 s show that the hero stays there instead of returning to the first wolf.
  run(5);
  EXPECT_LT(hero->getPos().x, -5);
}

TEST_F(HeroTest, DoesNothingAfterTheServerHasRemovedTheHero) {
  enter("town");
  controller->setAutoAction(Action::Battle);
  run(1);
  // The world no longer finds the hero by its id, so update() returns before doing anything with
  // it.
  simul->removeEntity(hero->Id());
  EXPECT_NO_THROW(run(1));
}

TEST_F(HeroTest, ChoosesNoSkillsWhilePaused) {
  enter("town");
  battle.add("Wolf", 1, {2, 0, 0});
  // Holds back only the choice of skills: a target is still found, and the first skill follows
  // soon after the flag is cleared.
  HeroController::Paused = true;
  controller->setAutoAction(Action::Battle);
  run(2);
  EXPECT_TRUE(hero->mainTarget());
  EXPECT_TRUE(handler->take<SelectSkill>().empty());
  HeroController::Paused = false;
  run(0.3f);
  EXPECT_EQ(handler->take<SelectSkill>().size(), 1u);
}

TEST_F(HeroTest, PetAttacksOnlyWhenTheHeroDoes) {
  enter("town");
  auto& pet = battle.addPet(*hero);
  auto& wolf = battle.add("Wolf", 1, {3, 0, 0});
  wolf.setCurHp(1e9f);
  controller->SetPet(&pet);
  hero->SetMainTarget(&wolf);
  // A main target alone is no reason to attack. Without an automatic battle, an attacking
  // behaviour or TargetedAttack, the pet gets no target and nothing is sent.
  run(2);
  EXPECT_FALSE(pet.mainTarget());
  EXPECT_TRUE(handler->sent.empty());
  controller->TargetedAttack = true;
  run(0.4f);
  EXPECT_EQ(pet.mainTarget(), &wolf);
  EXPECT_FALSE(handler->take<SelectSkill>().empty());
  battle.world->removeEntity(pet.Id());
  run(0.2f);  // must not fail without the pet
}

// Puts the skill into a slot whose skill the hero uses by itself.
void useAutomatically(HeroTest& test, int skillType) {
  auto shortcut = make<ShortcutSchema>();
  shortcut->slot() = int(ShortcutSlotIdx::SkillSlot_1_0);
  shortcut->value = skillType;
  shortcut->autouse = true;
  test.module<ShortcutSlotDataMgr>().initShortcutList({shortcut});
}

TEST_F(HeroTest, AutomaticHealWaitsForTheSkillChosenByThePlayer) {
  auto& heal = skill(1);
  heal.targetType = MonsterSkillTargetType::Self;
  heal.applyType = MonsterSkillApplyType::Friend;
  heal.oper0->damageOp = nullptr;
  heal.oper0->healOp = make<SkillHealOpData>();
  skill(2);
  useAutomatically(*this, 1);
  enter("town");
  run(0.5f);
  hero->setCurHp(hero->getMaxHp() / 2);
  controller->SelectSkill(*hero, 2, SkillTarget(Vector3(0, 0, 3)));
  run(2);
  std::string used;
  for (auto& request : handler->take<SelectSkill>()) used += std::to_string(request->skillType);
  // The player's skill 2 comes first and the heal second, and later uses don't matter. No
  // automatic battle is on, so healing doesn't depend on one.
  EXPECT_EQ(used.substr(0, 2), "21");
}

TEST_F(HeroTest, UsesSkillsByItselfOnlyInAnAutomaticBattle) {
  skill(1);
  useAutomatically(*this, 1);
  enter("town");
  auto& wolf = battle.add("Wolf", 1, {2, 0, 0});
  wolf.setCurHp(1e9f);
  hero->SetMainTarget(&wolf);
  // Collects types in a set, as only the kinds of skills matter and not how often they are used in
  // the 2 s.
  auto used = [&] {
    run(2);
    std::set<int> types;
    for (auto& request : handler->take<SelectSkill>()) types.insert(request->skillType);
    return types;
  };
  EXPECT_EQ(used(), std::set<int>());
  controller->setAutoAction(Action::Battle, false);
  EXPECT_EQ(used(), std::set{0}) << "the player has turned off automatic skills";
  controller->setAutoAction(Action::Battle, true);
  EXPECT_TRUE(used().contains(1));
}

struct Ore : ClientProxy {
  uint64_t uid = 0;
  Vector3 pos;
  bool operatable = false;
  bool isOperatable() const override { return operatable; }
  uint64_t getUid() const override { return uid; }
  Vector3 getPos() const override { return pos; }
  Text getName() const override { return "ore"; }
  void destroy() override {}
};

struct OperateTest : HeroTest {
  OperateTest() { module<AssetLoader>(); }
  OperateBtn& addButton(uint64_t uid, float x, NpcType type) {
    auto& ore = create("Ore").add<Ore>();
    ore.uid = uid;
    ore.pos = {x, 0, 0};
    auto button = OperateBtn::create(canvas);
    // A press adds the id to a text, which then shows which buttons were pressed, in which order
    // and how often.
    button->Set(TexturePath("icon.png"), [this, uid] { pressed += std::to_string(uid) + " "; }, ore, type);
    ores.push_back(ore);
    return *button;
  }
  std::string take() { return std::exchange(pressed, {}); }
  Node& canvas = create("Canvas");
  std::vector<Live<Ore>> ores;
  std::string pressed;
};

TEST_F(OperateTest, GathersTheNearestResource) {
  struct Harvests : HarvestManager {
    uint64_t cooling = 0;
    bool IsInCooltime(uint64_t uid) override { return uid == cooling; }
  } harvests;
  HarvestManager::instance = harvests;
  enter("town");
  run(0.5f);
  // The shop is nearest but is nothing to gather. Of the other two, the fishing point at 4 comes
  // before the resource at 8.
  addButton(1, 1, NpcType::NpcShop);
  addButton(2, 8, NpcType::Resource);
  addButton(3, 4, NpcType::FishingPoint);
  controller->setAutoAction(Action::Collect);
  run(0.15f);
  EXPECT_EQ(take(), "");
  run(0.2f);
  EXPECT_EQ(take(), "3 ");
  // The next search is more than 0.9 s away. By then 3 is cooling down, so the choice falls on 2.
  run(0.9f);
  EXPECT_EQ(take(), "");
  harvests.cooling = 3;
  run(0.5f);
  EXPECT_EQ(take(), "2 ");
  controller->filterAutoCollect = [](ClientProxy&) { return false; };
  run(3);
  EXPECT_EQ(take(), "");
  controller->filterAutoCollect = nullptr;
  run(0.3f);
  EXPECT_EQ(take(), "2 ");
  // Without this call the next press would again be more than 0.9 s away. With it, 0.3 s are
  // enough.
  controller->cancelTaskFindNextTarget();  // called when the result of gathering arrives
  run(0.3f);
  EXPECT_EQ(take(), "2 ");
  controller->moveDir({1, 0, 0}, 1);
  run(3);
  EXPECT_EQ(take(), "");
}

TEST_F(OperateTest, ButtonsAreVisibleWhileUsable) {
  auto& shop = addButton(1, 1, NpcType::NpcShop);
  auto& pond = addButton(2, 1, NpcType::FishingPoint);
  auto look = [&](bool operatable) {
    for (auto& ore : ores) ore->operatable = operatable;
    frame();
    return std::pair(shop.operateBtn->node().active(), pond.operateBtn->node().active());
  };
  EXPECT_EQ(look(false), std::pair(false, false));
  EXPECT_EQ(look(true), std::pair(true, true));
  auto light = pond.operateBtnImg->colour.r;
  // Once shown, the gathering button stays visible but can't be pressed while its object is
  // unusable, whereas that of the shop disappears.
  EXPECT_EQ(look(false), std::pair(false, true));
  EXPECT_FALSE(pond.operateBtn->interactable);
  look(true);
  EXPECT_TRUE(pond.operateBtn->interactable);
  EXPECT_EQ(pond.operateBtnImg->colour.r, light);

  // Destroyed buttons and failing filters are skipped, but not the buttons after them.
  enter("town");
  auto any = [](auto&&) { return true; };
  destroy(shop.node());
  EXPECT_TRUE(OperateBtn::PerformOperations(*hero, any, any));
  EXPECT_EQ(take(), "2 ");
  addButton(3, 1, NpcType::NpcShop);
  addButton(4, 0.5f, NpcType::Resource);
  // Throws for button 3, the shop. Of the other two, 2 at x = 1 and 4 at 0.5, only the nearer is
  // pressed.
  auto noShop = [](NpcType type) { return type == NpcType::NpcShop ? throw Error("torn") : true; };
  EXPECT_TRUE(OperateBtn::PerformOperations(*hero, noShop, any));
  EXPECT_EQ(take(), "4 ");
  // A hero that is being steered performs no operation.
  hero->setMoveDir(0);
  battle.step();
  EXPECT_FALSE(OperateBtn::PerformOperations(*hero, any, any));
}

// --- with a server

// Runs the same battle, executes the requests of the client, and sends back the results.
struct FieldServer : IWorldEventCallback {
  // Copies the units of the client's world as they are now, so those that both sides should know
  // must have been added before.
  explicit FieldServer(HeroTest& t) : test(t) {
    simul = make<BattleSimulation>(make<FieldBattleParam>(), test.fields->Get("town"),
                                   BattleWorld::Options{.authority = Authority::Server});
    for (auto& unit : here().all<Monster>()) simul->addEntity(EntitySnapshot(Entity::Write(*unit)), false);
    token = simul->world().events.addEventCallback(*this);
  }
  BattleWorld& here() const { return test.simul->world(); }

  void onExecuteOperationProcToTarget(const OperationExecution& done, Monster& target,
                                      const OperationResult& result) override {
    // These four values name one operation within one use of a skill, so that the client can match
    // the server's result to it.
    OperationId id{done.skill.getSkillType(), done.skill.getData().getOperNum(done.oper), done.timingIdx,
                   done.skillRunId};
    here()
        .findMonster(done.self.Id())
        ->executeSkillOperationByServer(id, *here().findMonster(target.Id()), make<OperationResult>(result));
  }
  void onMonsterDie(Monster& monster, const DamageInfo&, Monster*) override {
    here().deadFromServer(*here().findMonster(monster.Id()), true);
  }

  void step(float seconds) {
    // Taking the list out first leaves requests that are sent during the loop for the next step.
    for (auto& request : std::exchange(test.handler->sent, {})) {
      if (auto move = request.as<NetMsg_CmdReq>()) {
        // The command is read twice from the same bytes, so that the two simulations don't share
        // one object.
        simul->addCmd(CmdSerializer::deserialize(int(CmdTypes(move->type)), move->buf));
        echoes.push_back(CmdSerializer::deserialize(int(CmdTypes(move->type)), move->buf));
      } else if (auto use = request.as<SelectSkill>()) {
        auto* unit = simul->world().findMonster(use->monsterUid);
        SelectSkill::Result reply;
        // Uses the run id chosen by the client, so the results sent back later carry an id that it
        // knows.
        reply.success = unit->selectSkill(use->skillType, SkillTarget(use->target), use->skillRunId, {});
        reply.mp = unit->getCurMp();
        test.handler->onSelected(reply);
      }
    }
    simul->world().update(seconds, now += GameTime::secToTicks(seconds), PerfCounter::null());
    // Commands return only after the server's own update, and those that the handler takes for
    // echoes aren't added to the client again.
    for (auto& echo : std::exchange(echoes, {}))
      if (!test.handler->isEcho(*echo)) test.simul->addCmd(echo);
  }

  HeroTest& test;
  Ref<BattleSimulation> simul;
  std::vector<Ref<Cmd>> echoes;
  Subscription token;
  int64_t now = 0;
};

TEST_F(HeroTest, ClientAndServerStayInSync) {
  enter("town", {}, Authority::Client);
  for (float x : {4.f, 12.f, 16.f}) battle.add("Wolf", 1, {x, 0, 1});
  FieldServer server(*this);
  // Rounding to one decimal tolerates tiny differences, while id, health and place of each unit
  // still have to agree.
  auto unitsOf = [](const BattleWorld& world) {
    std::string text;
    for (auto& unit : world.all<Monster>())
      text += format("{0} {1:F1} at {2:F1} {3:F1}, ", unit->Id(), unit->getCurHp(), unit->getPos().x, unit->getPos().z);
    return text;
  };
  controller->setAutoAction(Action::Battle);
  auto play = [&](float seconds) {
    // Both sides advance by one frame in turn, so the server handles requests in the frame in
    // which they were sent.
    for (float passed = 0; passed < seconds; passed += frameLength) {
      run(frameLength);
      server.step(frameLength);
    }
  };
  play(30);
  EXPECT_FALSE(hero->mainTarget());
  controller->moveTo("town", {-10, 0, 5}, 1, false, {});
  play(15);
  EXPECT_TRUE(hero->isIdle(stands));
  // The walk ends within 1 of x = -10, that is at -9 or less, so this leaves some room.
  EXPECT_LT(hero->getPos().x, -8);
  EXPECT_EQ(unitsOf(simul->world()), unitsOf(server.simul->world()));
}

}  // namespace
}  // namespace Kelvo
