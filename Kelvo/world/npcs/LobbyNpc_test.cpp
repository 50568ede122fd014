/*
 * Plays scenes with NPCs in the field "town" and checks the hero, the windows, the name plates and
 * the server requests afterwards. Typically a test places NPCs and edits their design data and
 * quests first, then open() brings up the field, and npc() finds the live figure by its id. Clicks
 * go through onClick() or tapOn(), uses through operate(), and quest states through
 * updateQuestNpcs() on the proxy. The helpers asked() and said() read a result and clear it, so
 * the order of their calls matters.
 */
#include "Kelvo/world/npcs/LobbyNpc.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/view/Renderer.h"
#include "Kelvo/battle/hud/ChatBalloon.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/hud/NpcHud.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/screens/items/gathering/HarvestManager.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/CloseBtn.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/maps/FieldPopUps.h"
#include "Kelvo/world/npcs/NpcChatBalloonTable.h"
#include "Kelvo/world/npcs/NpcInfoWindow.h"
#include "Kelvo/world/TownTest.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/EventShop.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace Kelvo {
namespace {

struct PeopleTest : TownTest {
  struct Growth : HarvestManager {
    bool IsInCooltime(uint64_t uid) override { return ripe.get(uid) > frameTime.game; }
    // Stores the end of the cooldown as a game time, so it runs out with the clock alone: 10 s
    // added at time 20 are stored as 30, and the resource is ripe once the time reaches 30.
    void AddCooltime(uint64_t uid, float seconds) override { ripe.set(uid, frameTime.game + seconds); }
    Dict<uint64_t, double> ripe = empty;
  };

  PeopleTest() {
    // The rows differ in name and last cell: "mine" leads to a Mine request, while "harvest" and
    // "none" both lead to Harvest in the click test.
    battle.put<ResourceTable>("ore,,,,10,10,,3,mine\nherb,,,,10,10,,3,harvest\nweed,,,,10,10,,3,none\n");
    battle.put(quests);
    HarvestManager::instance = growth;
    QuestManager::instance = questManager;
    BattleController::instance = create("battle").add<BattleController>();
  }

  // Sets the resource in both the design data and the settings on the map.
  void grow(FieldSettingNpc& setting, const char* resource) {
    setting.npcPoint->resourceId = resource;
    asMutable(fields->Get("town")->findNpc(setting.node().name)).resourceId = resource;
  }
  // Adds a quest whose tasks are all at the same NPC.
  void addQuest(int id, int before, std::initializer_list<QuestTaskType> tasks, const char* npcId) {
    auto quest = make<QuestData>();
    quest->id = id;
    quest->preQuest = before;
    for (auto type : tasks) {
      auto& task = asMutable(quest->tasks.add(make<QuestTask>()));
      task.type = type;
      task.fieldId = "town";
      task.npcId = npcId;
    }
    quests->Add(quest);
  }
  static List<Ref<QuestInfo>> atWork(std::initializer_list<std::pair<int, int>> tasks) {
    List<Ref<QuestInfo>> all = empty;
    for (auto [quest, task] : tasks) all.add(make<QuestInfo>(quest, task, 0));
    return all;
  }
  // Returns the operations that were requested from the server.
  std::string asked() {
    std::string all;
    for (auto& request : handler->take<NetMsg_CmdReq>()) {
      auto cmd = CmdSerializer::deserialize(int(CmdTypes(request->type)), request->buf).as<OperateCmd>();
      if (cmd) all += toText(OperateType(cmd->operateType));
    }
    return all;
  }
  // Hides the balloon after reading, so a second call returns an empty text unless something new
  // has been said.
  std::string said(LobbyNpc& npc) {
    auto balloon = npc.baloon();
    auto text = balloon->ShouldShow() ? balloon->tmp_text->text().str() : std::string();
    balloon->setShouldShow(false);
    return text;
  }

  Ref<QuestTable> quests = make<QuestTable>();
  QuestManager questManager;
  Growth growth;
};

// In each case, tap tells whether the click fills the target panel ("picks ") and gives the hero a
// behaviour ("goes"); use joins the requested operations with the sounds heard. The resource
// "lost" has no row in the table: the hero still sets off, but requests nothing.
TEST_F(PeopleTest, ClickAndUseDependOnTheNpcType) {
  struct {
    NpcType type;
    const char *resource, *tap, *use;
    bool isPicked, hasPlate;
  } cases[] = {
      {NpcType::Normal, "", "picks ", "", true, true},
      {NpcType::WarpPointIn, "", "goes", "warppoint ", true, true},
      {NpcType::Resource, "ore", "goes", "Mine", true, true},
      {NpcType::Resource, "herb", "goes", "Harvest", true, true},
      {NpcType::Resource, "weed", "goes", "Harvest", true, true},
      {NpcType::Resource, "lost", "goes", "", true, true},
      {NpcType::FishingPoint, "", "goes", "Fishing", false, true},
      {NpcType::Operate, "", "goes", "", false, false},
      {NpcType::NpcShop, "", "picks goes", "", true, true},
      {NpcType::CastleBattleTowerPoint, "", "goes", "BuildTower", false, true},
      {NpcType::Identify, "", "picks goes", "", true, true},
      {NpcType::Sell, "", "picks goes", "", true, true},
      {NpcType::FamilyShop, "", "picks goes", "", true, true},
  };
  int count = 0;
  for (auto& each : cases) {
    auto id = "npc" + std::to_string(count++);
    grow(place(each.type, id.c_str(), {3, 0, 0}), each.resource);
  }
  open();
  auto& panel = *MainUI::mainTargetHud();
  count = 0;
  for (auto& each : cases) {
    auto id = "npc" + std::to_string(count++);
    auto& one = npc(id.c_str());
    SCOPED_TRACE(toText(each.type) + each.resource);
    panel.tmp_name->setText("");
    controller->Behave(nullptr);
    one.onClick();
    std::string tap = panel.tmp_name->text().isEmpty() ? "" : "picks ";
    if (HeroController::getBehaviour()) tap += "goes";
    EXPECT_EQ(tap, each.tap);
    controller->Behave(nullptr);
    // Discards requests from before, so that the next asked() covers only operate().
    asked();
    sounds.heard.clear();
    // The NPC stands at x = 3, which is a heading of 90 degrees. Starting at 0 makes the turn
    // visible in the check.
    hero->setRot(0);
    one.operate(*hero, *handler, 0, 0);
    EXPECT_EQ(asked() + sounds.heard, each.use);
    EXPECT_NEAR(hero->getRot(), 90, 0.1f) << "the hero must face the NPC";
    auto target = one.node().get<PickingTarget>();
    EXPECT_EQ(target && target->isValid(), each.isPicked);
    EXPECT_EQ(bool(one.hud()), each.hasPlate);
    EXPECT_TRUE(one.isOperatable());
  }
}

// The NPC type chooses the window, and for NpcShop the shop category does too: CollectorShopEnd
// leads to the collector's window instead of the usual one.
TEST_F(PeopleTest, EachShopOpensItsOwnWindow) {
  const std::tuple<NpcType, StoreMenuCategory, std::string> cases[] = {
      {NpcType::NpcShop, StoreMenuCategory::None, "NpcShopWindow"},
      {NpcType::NpcShop, StoreMenuCategory::CollectorShopEnd, "CollectorShopWindow"},
      {NpcType::Identify, StoreMenuCategory::None, "ItemIdentifyWindow"},
      {NpcType::FamilyShop, StoreMenuCategory::None, "FamilyLeaveWindow"},
  };
  team->inventory = make<Inventory>(team->Id());
  int count = 0;
  for (auto& [type, category, window] : cases) {
    auto id = "shop" + std::to_string(count++);
    place(type, id.c_str(), {3, 0, 0});
    asMutable(fields->Get("town")->findNpc(id)).shopCategory = category;
  }
  open();
  count = 0;
  for (auto& [type, category, expected] : cases) {
    npc(("shop" + std::to_string(count++)).c_str()).operate(*hero, *handler, 0, 0);
    std::string opened;
    // Joins the names of all active windows but the main menu, so a window left open by the case
    // before would fail the comparison too.
    for (auto& window : WindowManager::instance()->root->windows())
      if (window && window->isActive() && window->node().name != "MainMenuWindow") opened += window->node().name;
    EXPECT_EQ(opened, expected);
    WindowManager::open<MainMenuWindow>(true);
  }
}

// A gate is named after the field it leads to. If that is the field it stands in, as with
// "nearby", the name of the warp point in resourceId is used instead.
TEST_F(PeopleTest, GateShowsItsGoal) {
  for (auto* id : {"road", "nearby"}) place(NpcType::WarpPointIn, id, {3, 0, 0});
  asMutable(fields->Get("town")->findNpc("road")).arg = "road";
  auto& nearby = asMutable(fields->Get("town")->findNpc("nearby"));
  nearby.arg = "town";
  nearby.resourceId = "town_road";
  open();
  auto& popUp = *MainUI::popups.warpField;
  for (auto [id, goal] : {std::pair("road", "<<fieldnames>>#road"), {"nearby", "<<fieldwarppointnames>>#town_road"}}) {
    npc(id).operate(*hero, *handler, 0, 0);
    EXPECT_TRUE(popUp.isActive());
    EXPECT_EQ(popUp.fieldName->text(), goal);
    EXPECT_EQ(npc(id).getName(), goal);
    popUp.OnCancel();
  }
}

// The distances are 14, 3 and 6. The closest resource is in cooldown for 60 s, so the hero must
// choose the one at 6.
TEST_F(PeopleTest, QuestGathersFromTheNearestRipeResource) {
  for (auto [id, x] : {std::pair("far", 14.f), {"unripe", 3.f}, {"near", 6.f}})
    grow(place(NpcType::Resource, id, {x, 0, 0}), "ore");
  open();
  growth.AddCooltime(npc("unripe").getUid(), 60);
  auto gather = make<QuestData>();
  gather->id = 8;
  auto& task = asMutable(gather->tasks.add(make<QuestTask>()));
  task.type = QuestTaskType::Resource;
  task.fieldId = "town";
  task.resourceId = "ore";
  quests->Add(gather);
  team->quest = make<QuestTotalInfo>();
  team->quest->quests = atWork({{8, 0}});
  questManager.init(controller);
  questManager.activateQuest(team->quest->quests[0], false);
  Ref<OperateCmd> use;
  runUntil([&] {
    for (auto& request : handler->take<NetMsg_CmdReq>())
      if (auto cmd = CmdSerializer::deserialize(int(CmdTypes(request->type)), request->buf).as<OperateCmd>()) use = cmd;
    return bool(use);
  });
  ASSERT_TRUE(use);
  EXPECT_EQ(use->targetId, npc("near").getUid());
  EXPECT_EQ(use->questId, 8);
}

TEST_F(PeopleTest, ClickMovesTheHeroToTheNpcAndUsesIt) {
  place(NpcType::WarpPointIn, "gate", {20, 0, 0});
  grow(place(NpcType::Resource, "rock", {-15, 0, 5}), "ore");
  place(NpcType::NpcShop, "shop", {5, 0, 15});
  open();
  sounds.heard.clear();
  tapOn(npc("gate"));
  EXPECT_TRUE(runUntil([&] { return sounds.heard == "warppoint "; }));
  EXPECT_LT(distTo({20, 0, 0}), 5);

  auto& rock = npc("rock");
  tapOn(rock);
  std::string use;
  // asked() empties the queue, so its result is added to use before the test for emptiness;
  // otherwise it would be lost.
  EXPECT_TRUE(runUntil([&] { return !(use += asked()).empty(); }));
  EXPECT_EQ(use, "Mine");
  // Red part of the tint: 1 for a ripe resource, 0.2 during the cooldown.
  auto colour = [&] { return rock.getModel()->get<Renderer>()->ownMaterial()->get<Colour>("_TintColor").r; };
  EXPECT_EQ(colour(), 1);
  growth.AddCooltime(rock.getUid(), 10);
  // 9 of the 10 seconds pass, so the rock is still in cooldown; the 2 seconds further down take it
  // past the end.
  run(9);
  EXPECT_FALSE(rock.isOperatable());
  EXPECT_EQ(colour(), 0.2f);
  rock.operate(*hero, *handler, 0, 0);
  EXPECT_EQ(asked(), "");
  run(2);
  EXPECT_EQ(colour(), 1);

  tapOn(npc("shop"));
  EXPECT_TRUE(runUntil([&] { return !HeroController::getBehaviour(); }));
  EXPECT_LT(distTo({5, 0, 15}), 5);
}

TEST_F(PeopleTest, ShowsARunningResourceCooldownFromTheStart) {
  grow(place(NpcType::Resource, "rock"), "ore");
  open();
  auto colour = [&] { return npc("rock").getModel()->get<Renderer>()->ownMaterial()->get<Colour>("_TintColor").r; };
  EXPECT_EQ(colour(), 1);
  growth.AddCooltime(npc("rock").getUid(), 10);
  open();  // the hero returns to the field
  // Checked straight after open(): the tint has to be right from the start, not only when a
  // cooldown begins or ends in view.
  EXPECT_EQ(colour(), 0.2f);
  run(11);
  EXPECT_EQ(colour(), 1);
}

// The guide stands in for its parent, the smith: while its own range of quests applies, it is
// shown and the smith is hidden. The range spans the quests 6 and 7, with 1 as taskTo.
TEST_F(PeopleTest, QuestsDecideWhichNpcsAreShown) {
  using enum QuestTaskType;
  addQuest(6, 0, {VisitNpc, Follow}, "guide");
  addQuest(7, 6, {VisitNpc, Reward}, "smith");
  auto& smith = place(NpcType::Normal, "smith");
  auto& guide = place(NpcType::Normal, "guide", {5, 0, 0});
  guide.parentNpc = smith;
  guide.npcPoint->pathPoints = {{0, 0, 3}, {0, 0, 9}};
  auto& point = asMutable(fields->Get("town")->findNpc("guide"));
  point.questId = 6;
  point.questIdMax = 7;
  point.taskTo = 1;
  open();
  auto state = [&](std::initializer_list<std::pair<int, int>> tasks) {
    proxy->updateQuestNpcs(atWork(tasks), false);
    frame();
    frame();
    return std::string(npc("smith").isShow() ? "smith " : "") + (npc("guide").isShow() ? "guide" : "");
  };
  EXPECT_EQ(state({}), "smith ");
  EXPECT_EQ(state({{6, 0}}), "guide");
  EXPECT_EQ(npc("guide").getPos(), Vector3(5, 0, 0));
  EXPECT_TRUE(npc("guide").hud()->questTarget->node().active());
  EXPECT_EQ(state({{7, 0}}), "guide") << "the guide must stay visible for the next task";
  // Quest 7 follows quest 6, so the walk of the Follow task counts as done and the guide stands at
  // the end of its path. Path points are relative to its place: (5, 0, 0) + (0, 0, 9) = (5, 0, 9).
  EXPECT_EQ(npc("guide").getPos(), Vector3(5, 0, 9));
  EXPECT_EQ(state({{99, 0}}), "smith ");
  asMutable(quests->Get(7)->getTask(0)).fieldId = "road";
  state({{7, 0}});
  EXPECT_FALSE(npc("smith").questForNpc()) << "the task is in another field";
  asMutable(quests->Get(7)->getTask(0)).fieldId = "town";
  proxy->updateQuestNpcs(atWork({{7, 0}}), true);
  EXPECT_EQ(npc("guide").getPos(), Vector3(5, 0, 9));
  proxy->updateQuestNpcs(atWork({{6, 0}}), true);
  EXPECT_EQ(npc("guide").getPos(), Vector3(5, 0, 0));

  // A click on an NPC with a quest starts it. The last matching quest is used, and rewards have their own mark.
  state({});
  proxy->updateQuestNpcs(atWork({{7, 0}, {7, 1}}), false);
  EXPECT_TRUE(npc("smith").hud()->questReward->node().active());
  npc("smith").onClick();
  EXPECT_EQ(questManager.activeQuest()->questId, 7);
  EXPECT_FALSE(HeroController::getBehaviour());
  state({});
  EXPECT_FALSE(npc("smith").hud()->questReward->node().active()) << "the quest is finished";
}

TEST_F(PeopleTest, WalksAwayOnceAfterATask) {
  auto& smith = place(NpcType::Normal, "smith");
  smith.npcOperSeqs.add({.questId = 6, .taskIdx = 1, .seq = "bow", .moveOnTaskComplete = true});
  smith.npcPoint->pathPoints = {{4, 0, 0}};
  smith.operateTime = 3;
  asMutable(fields->Get("town")->findNpc("smith")).speed = 1;
  open();
  auto& one = npc("smith");
  EXPECT_EQ(one.startVisit(6, 1, false), 0);
  EXPECT_EQ(one.startVisit(6, 1, true), 3);
  // The visit length is operateTime divided by the time scale, 3 / 2 = 1.5. A scale of 0 can't be
  // a divisor and leaves the 3 seconds as they are.
  for (auto [scale, length] : {std::pair(2.0f, 1.5f), {0.0f, 3.0f}}) {
    frameTime.timeScale = scale;
    EXPECT_EQ(one.startVisit(6, 1, true), length);
  }
  frameTime.timeScale = 1;
  // Task 0 does not match the sequence, so the smith must stay in place despite its path and
  // speed.
  proxy->fireTaskComplete(6, 0);
  run(1);
  EXPECT_EQ(one.getPos(), Vector3());
  proxy->fireTaskComplete(6, 1);
  run(3);
  EXPECT_FALSE(one.isShow());
  EXPECT_EQ(one.getPos(), Vector3(4, 0, 0));
  // Showing the smith again must not start the walk a second time, since that would hide it once
  // more.
  one.Show();
  run(1);
  EXPECT_TRUE(one.isShow());
}

// Unlike the smith in WalksAwayOnceAfterATask, the guard has no entry in npcOperSeqs, so it starts
// along its path without waiting for a task.
TEST_F(PeopleTest, GuardPatrols) {
  auto& guard = place(NpcType::Normal, "guard");
  guard.npcPoint->pathPoints = {{4, 0, 0}};
  asMutable(fields->Get("town")->findNpc("guard")).speed = 1;
  open();
  run(1);
  EXPECT_GT(npc("guard").getPos().x, 0);
}

TEST_F(PeopleTest, SaysTheMatchingLine) {
  auto table = make<NpcChatBalloonTable>();
  // Each line takes seven cells: type, four languages, sequence and voice file. The expected texts
  // come from the second language, English.
  for (auto& row : readLines<NpcChatBalloonData>(
           "smith,Greeting2,k,Hello,c,t,,,QuestStart,k,Help,c,t,,,QuestAccept,k,Thanks,c,t,,\n"))
    table->SetFromRawData(*row);
  LocalData::setTable(typeName<NpcChatBalloonTable>(), table);
  addQuest(7, 0, {QuestTaskType::VisitNpc}, "smith");
  auto& smith = place(NpcType::Normal, "smith");
  smith.idleChatBalloon = "smith";
  open();
  auto& one = npc("smith");
  one.onStay();
  EXPECT_EQ(said(one), "Hello");
  proxy->updateQuestNpcs(atWork({{7, 0}}), false);
  one.onStay();
  // said() hides the balloon between the two accepts: after the first one it holds the QuestStart
  // line, and the QuestAccept line follows with the second.
  one.getChatBalloon()->fireQuestAccept();
  EXPECT_EQ(said(one), "Help") << "the quest text must replace the greeting";
  one.getChatBalloon()->fireQuestAccept();
  EXPECT_EQ(said(one), "Thanks");
  // The text for a finished task comes from taskCompleteBalloon, a key into "dialogmessage", and
  // not from the table. Until it is set, nothing is said.
  one.getChatBalloon()->fireTaskComplete();
  EXPECT_EQ(said(one), "");
  smith.taskCompleteBalloon = "done";
  one.getChatBalloon()->fireTaskComplete();
  EXPECT_EQ(said(one), LocalStringMgr::getString("dialogmessage", "done").str());
}

TEST_F(PeopleTest, NpcKeptForTheSameFieldGetsANewNamePlate) {
  place(NpcType::Normal, "smith").idleChatBalloon = "smith";
  open();
  Live<LobbyNpc> smith = npc("smith");
  auto plate = smith->hud();
  // The figure outlives the visit, but its name plate does not; the Live handles show which object
  // is gone.
  leave(true);
  frame();
  EXPECT_FALSE(plate);
  open();
  frame();
  ASSERT_EQ(proxy->findNpc("smith"), smith);
  EXPECT_TRUE(smith->hud() && smith->isOperatable());
  EXPECT_EQ(smith->node().getBelow<NpcChatBalloonTrigger>(true).size(), 1u);
}

TEST_F(PeopleTest, EventShopCreatesItsOwnSettings) {
  open();
  // The shop is added to the battle world while the field is open, with no place() beforehand, so
  // the figure and its setting both have to come from the entity.
  auto shop = EventShop::open(*battle.world, {.npcID = "Crusader", .timeLeft = 9}, {4, 0, 4}, 90, {});
  frame();
  auto figure = proxy->findNpc(shop->ID());
  ASSERT_TRUE(figure);
  EXPECT_EQ(figure->getUid(), shop->getUid());
  EXPECT_EQ(figure->getPos(), Vector3(4, 0, 4));
  EXPECT_TRUE(figure->isOperatable());
  EXPECT_TRUE(figure->hud());
  auto setting = figure->setting();
  battle.world->removeEntity(shop->getUid());
  frame();
  EXPECT_FALSE(figure || setting);
}

TEST_F(PeopleTest, BackKeyClosesTheInfoWindow) {
  // A type other than Normal, as the window switches off its action button for Normal NPCs.
  place(NpcType::NpcShop, "keeper");
  open();
  auto& ui = *MainUI::instance;
  ui.showNpcInfo(npc("keeper"));
  auto window = WindowManager::getOverlay<NpcInfoWindow>(false);
  ASSERT_TRUE(window && window->isActive());
  window->btnAction->onClick.raise();
  EXPECT_TRUE(HeroController::getBehaviour()) << "the hero must go there";
  // The action button, the back key and the close button close the window in turn, so it is shown
  // again each time. The pointer can be reused, since closing only deactivates the window.
  ui.showNpcInfo(npc("keeper"));
  input().keyDown(Key::Back);
  frame();
  EXPECT_FALSE(window->isActive());

  ui.showNpcInfo(npc("keeper"));
  frame();
  tap(CloseBtn::instance()->node());
  EXPECT_FALSE(window->isActive());
  EXPECT_TRUE(ui.isMainWndOpened());
}

}  // namespace
}  // namespace Kelvo
