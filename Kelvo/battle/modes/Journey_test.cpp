/*
 * Plays through fields and dungeons with a client and a server that the test can both reach. The
 * tests open windows, press buttons and wait for what the client shows, while inField and tasks in
 * the server's loop deal damage or read the real state. Each step waits for the previous one to
 * become visible, because the two sides exchange messages and don't change at the same moment.
 * Repeated tasks can outlive the block that started them, so what they share with the test is held
 * by shared pointers to atomics.
 */
#include <atomic>
#include <set>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/view/Renderer.h"
#include "host/fields/Contest.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/widgets/BattleWavePopup.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/ReconnectWindow.h"
#include "Kelvo/login/SelectWindow.h"
#include "Kelvo/PlayTest.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/field/FieldTriggerManager.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {
namespace {

struct Journey : PlayTest {
  static DieHelpPopUp& help() { return *MainUI::popups.dieHelp; }
  void kill() {
    inField([](auto&, auto& hero) {
      DamageInfo blow(AttributeType::System, 99999, false, false);
      hero.takeDamage(nullptr, blow, {.byServer = true});
    });
  }
  // Leaves the hero dead in the forest with the revival pop-up open, which is where the tests that
  // call it begin. The blow waits until the client has arrived, so that the death happens in that
  // field.
  void dieInTheForest() {
    enter();
    EXPECT_TRUE(FieldBattleSceneParam::GoToBattle("forest", false, {}, {}));
    EXPECT_TRUE(wait([] { return isIn("forest"); })) << lastLines(80);
    kill();
    EXPECT_TRUE(wait([] { return help().isActive(); })) << lastLines(80);
  }
};

// Enters each dungeon from its window, clears it, and returns to the window.
TEST_F(Journey, ClearsDungeons) {
  enter();
  onBothSides([](TeamInfo& team) { team.team->level = 30; });
  auto hasArrows = [] {
    auto way = WorldProxy::instance->triggerMgr();
    return way && way->GetNextPosition({});
  };
  auto showsWave = [] { return MainUI::popups.battleWave->isActive(); };
  // The dungeons guide the player differently: one must give a next position for the arrows, the
  // other must show the wave pop-up.
  struct {
    const char *window, *dungeon, *result;
    std::function<bool()> isGuided;
  } cases[] = {{"NormalDungeonWindow", "hollow", "NormalDungeonResultWindow", hasArrows},
               {"ExpDungeonWindow", "trial0", "DungeonResultWindow", showsWave}};
  for (auto& [window, dungeon, result, isGuided] : cases) {
    BattleMenu::Open(window);
    press(std::string(window) + "/Btn_Start");
    ASSERT_TRUE(wait([&] { return isIn(dungeon); })) << dungeon << lastLines(80);
    EXPECT_TRUE(wait(isGuided)) << dungeon;
    // Each dungeon gets its own flag. The task stays registered in the loop after the dungeon, and
    // the flag makes it return at once, so it doesn't interfere with the next case.
    auto stop = std::make_shared<std::atomic<bool>>();
    server->loop.every(0.2, [=, this, id = Session::teamId()] {  // kills all monsters that appear
      if (*stop) return;
      auto& field = *server->fieldOf(id);
      for (auto& unit : field.simulation().world().all<Monster>())
        if (!unit->teamId() && !unit->IsDead()) {
          DamageInfo blow(AttributeType::System, 99999, false, false);
          unit->takeDamage(field.hero(id), blow, {.byServer = true});
        }
    });
    EXPECT_TRUE(rush([&] { return bool(seen(result)); })) << dungeon << lastLines(80);
    *stop = true;
    press("Btn_Return");
    ASSERT_TRUE(wait([&] { return isIn("camp") && seen(window); })) << dungeon << lastLines(80);
    MainUI::mainMenuWindow()->CloseBattleWindow(true);
  }
}

// After a reconnect, the hero is at the same position, and the battle ends normally.
TEST_F(Journey, BattleContinuesAfterAReconnect) {
  server->loop.post([] { host::Contest::timeout = 1; });
  enter();
  auto id = Session::teamId();
  onBothSides([](TeamInfo& team) { team.team->level = 30; });
  const struct {
    std::string window;
    const char *start, *field, *result;
    bool isEndless = false;
  } cases[] = {{"NormalDungeonWindow", "/Btn_Start", "hollow", "NormalDungeonResultWindow"},
               {"InfTowerWindow", "/Btn_Start", "tower", "InfTowerDungeonResultWindow", true},
               {"ArenaWindow", "/Btn_Fight", "arena", "ArenaResultWindow"}};
  for (auto& it : cases) {
    BattleMenu::Open(it.window);
    press(it.window + it.start);
    ASSERT_TRUE(wait([&] { return isIn(it.field); })) << it.field << lastLines(80);
    // The limit is computed once, when the lambda is made: started at 40, it ends with the first
    // frame after 46. This gives the battle some progress before the connection is cut.
    rush([begun = frameTime.sinceStart + 6] { return frameTime.sinceStart > begun; });
    auto place = hero()->getPos();
    LoginModule::Instance->gameClient->Disconnect(DisconnectType::ByError);
    // The window has to be seen first. Otherwise the next wait, which wants it gone, could succeed
    // before the client has noticed the loss of the connection.
    ASSERT_TRUE(wait([] { return bool(find<ReconnectWindow>()); }));
    ASSERT_TRUE(wait([&] { return !find<ReconnectWindow>() && hero(); })) << it.field << lastLines(80);
    EXPECT_TRUE(isIn(it.field)) << WorldProxy::getFieldId().view();
    EXPECT_LT(Vector3::Distance(hero()->getPos(), place), 3) << it.field;

    auto stop = std::make_shared<std::atomic<bool>>();
    server->loop.every(0.2, [=, this, handleHeroDeath = it.isEndless] {
      // Once the flag is set, or when the team has no field or its field has no dungeon, the task
      // does nothing.
      auto* field = *stop ? nullptr : server->fieldOf(id);
      if (!field || !field->dungeon()) return;
      DamageInfo blow(AttributeType::System, 1e7f, false, false);
      for (auto& unit : field->simulation().world().all<Monster>())
        if (!unit->IsDead() && (unit->teamId() == id) == handleHeroDeath)
          unit->takeDamage(field->hero(id), blow, {.byServer = true});
    });
    EXPECT_TRUE(rush([&] { return bool(seen(it.result)); })) << it.field << lastLines(80);
    *stop = true;
    press("Btn_Return");
    ASSERT_TRUE(wait([&] { return isIn("camp") && seen(it.window); })) << it.field << lastLines(80);
    MainUI::mainMenuWindow()->CloseBattleWindow(true);
  }
}

TEST_F(Journey, DiesRevivesAndTravels) {
  dieInTheForest();
  // Nothing is pressed here: the first revival has to come by itself. The second death below tests
  // the paid one.
  EXPECT_TRUE(rush([] { return !help().isActive() && !hero()->IsDead(); })) << lastLines(80);
  kill();
  EXPECT_TRUE(wait([] { return help().isActive(); })) << lastLines(80);
  auto fallen = hero()->getPos();
  if (findAll<EventSystem>().empty()) create("events").add<EventSystem>();
  // Client and server each have their own record of the team, so both get the same 100 crystals
  // before the purchase.
  Session::getTeamInfo()->cash->cash_free = 100;
  inField([](auto& field, auto& hero) { field.team(hero.getUid())->cash->cash_free = 100; });
  press("btnImmediateRevive");
  press("Btn_Yes");
  EXPECT_TRUE(wait([] { return !help().isActive() && !hero()->IsDead(); })) << lastLines(80);
  // The paid revival happens where the hero fell, and the next check expects 100 - 30 = 70
  // crystals to be left.
  EXPECT_LT(Vector3::Distance(hero()->getPos(), fallen), 3);
  EXPECT_TRUE(wait([] { return Session::getTeamInfo()->getPoint(RewardType::Crystal) == 70; })) << lastLines(80);
  EXPECT_TRUE(FieldBattleSceneParam::GoToBattle("camp", false, {}, {}));
  EXPECT_TRUE(wait([] { return isIn("camp"); })) << lastLines(80);
}

TEST_F(Journey, ReconnectingWhileDeadClosesTheRevivalPopUp) {
  dieInTheForest();
  LoginModule::Instance->gameClient->Disconnect(DisconnectType::ByError);
  EXPECT_TRUE(wait([] { return bool(find<ReconnectWindow>()); }));
  // The hero must be alive again after the reconnect without a button being pressed, and the
  // pop-up must go with his death.
  EXPECT_TRUE(wait([] { return !find<ReconnectWindow>() && hero() && !hero()->IsDead(); })) << lastLines(80);
  EXPECT_TRUE(wait([] { return !help().isActive(); }));
}

TEST_F(Journey, SigningOutEndsAnAutomaticWalk) {
  enter();
  EXPECT_TRUE(FieldBattleSceneParam::GoToBattle("forest", false, {}, {}));
  ASSERT_TRUE(wait([] { return isIn("forest") && hero(); })) << lastLines(80);
  MainUI::heroController()->moveTo("ridge", {0, 0, 0}, 5, true, {});
  // Signing out before the walk has begun would prove nothing, so the test first sees the hero
  // moving.
  EXPECT_TRUE(wait([] { return hero()->isMovingToTarget(); }));
  type(Key::Back);
  press("Btn_GoToChrSelect");
  EXPECT_TRUE(wait([] { return bool(seen("SelectWindow")); })) << lastLines(80);
  EXPECT_EQ(find<SelectWindow>()->tmp_lastSavedField->text(), FieldDescTool::buildFieldName("forest"));
  press("Btn_Confirm");
  EXPECT_TRUE(wait([] { return hero() && !seen("Picture"); })) << lastLines(80);
  auto place = hero()->getPos();
  // The condition is never true, so this just lets the time limit of 2 run out. A walk that went
  // on would carry the hero further than 0.1 in that time.
  wait([] { return false; }, 2);
  EXPECT_TRUE(isIn("forest"));
  EXPECT_LT(Vector3::Distance(hero()->getPos(), place), 0.1f);
}

// The client has only the server's messages to follow the HP of the hero.
TEST_F(Journey, ClientHasTheSameHpAsTheServer) {
  enter();
  EXPECT_TRUE(FieldBattleSceneParam::GoToBattle("forest", false, {}, {}));
  ASSERT_TRUE(wait([] { return isIn("forest"); })) << lastLines(80);
  inField([](auto& field, auto& hero) {
    auto go = make<ResetPosCmd>();
    go->monsterUid = hero.getUid();
    // Puts the hero right beside the nearest enemy, so that his HP begin to change.
    go->pos = field.simulation().world().monsterList->getNearestEnemy(hero, 100, {})->getPos();
    field.command(go);
  });
  struct Health {
    std::atomic<float> hp = 0;
    std::atomic<int> looks = 0;  // number of checks for which the HP haven't changed
  };
  auto real = std::make_shared<Health>();
  server->loop.every(0.05, [=, this, id = Session::teamId()] {
    auto* unit = server->field("forest").hero(id);
    // exchange() returns the previous value while storing the new one. Readings of 500, 500, 500
    // and 480 after an earlier 500 make the counter rise by three and then fall to 0.
    if (unit) real->looks = real->hp.exchange(unit->getCurHp()) == unit->getCurHp() ? real->looks + 1 : 0;
  });
  std::set<float> seen;
  EXPECT_TRUE(wait([&] {
    float hp = real->hp;
    // Values are compared only after more than five unchanged checks, which gives the client time
    // to receive them; in the middle of a change the two sides may differ. The set lets each value
    // be compared once, and the test ends after four different ones.
    if (real->looks > 5 && seen.insert(hp).second) EXPECT_FLOAT_EQ(hero()->getCurHp(), hp);
    return seen.size() > 3;
  }));
}

TEST_F(Journey, TappingAGateLeadsToTheNextField) {
  enter();
  // Black stands for a hero, model or renderer that isn't there yet.
  auto rim = [] {
    auto figure = hero() ? hero()->getProxy<Combatant>() : nullptr;
    auto body = figure && figure->character() ? figure->character()->model : nullptr;
    auto skins = body ? body->getBelow<SkinnedMeshRenderer>(false) : std::vector<Live<SkinnedMeshRenderer>>();
    return skins.empty() ? Colour{0, 0, 0} : skins.front()->ownMaterial()->get<Colour>("_RimColor", {0, 0, 0});
  };
  auto camp = rim();
  EXPECT_NE(camp, Colour(0, 0, 0));
  WorldProxy::instance->findNpc("camp_forest")->onClick();
  EXPECT_TRUE(wait([] { return isIn("forest"); })) << lastLines(80);
  // While the field changes, the model may be missing and rim() gives black, which also differs
  // from the camp's colour. Black is therefore excluded, or the wait could end too early.
  EXPECT_TRUE(wait([&] { return rim() != Colour{0, 0, 0} && rim() != camp; }, 10)) << "each field has its own light";
}

}  // namespace
}  // namespace Kelvo
