/*
 * Tests the quest manager in a small town, where a handler collects the messages that the hero
 * sends. begin() puts a quest with handmade tasks into the team's list, connects the manager with
 * the controller and activates the quest; the tests then let the world run and look at the hero,
 * the windows and the sent messages. Another group passes server messages straight to OnMsg() and
 * compares the list, the active quest, the sound and the banner after each one. The remaining
 * tests cover the choice of a behaviour and the texts and tables of quests.
 */
#include "Kelvo/quests/QuestManager.h"

#include <typeinfo>

#include "engine/play/TimelinePlayer.h"
#include "engine/ui/Label.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/net/ScriptedServer.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/quests/QuestBehaviour.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/quests/QuestLineTables.h"
#include "Kelvo/quests/QuestPopUp.h"
#include "Kelvo/quests/QuestTimelineController.h"
#include "Kelvo/quests/QuestWidgetList.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/TownTest.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace Kelvo {
namespace {

using Visit = KelvoBattleLib::VisitNpc;
using enum QuestTaskType;

// An empty id means that the task names no field, NPC or dungeon.
QuestTask taskOf(QuestTaskType type, const char* fieldId = "", const char* npcId = "", const char* dungeonId = "",
                 int reqValue = 1) {
  QuestTask task;
  task.type = type;
  task.fieldId = fieldId;
  task.npcId = npcId;
  task.dungeonId = dungeonId;
  task.reqValue = reqValue;
  return task;
}
Ref<QuestInfo> questOf(std::initializer_list<QuestTask> tasks) {
  auto data = make<QuestData>();
  data->id = 700;  // an id that the test world doesn't use
  for (auto& task : tasks) data->tasks.add(make<QuestTask>(task));
  // The quest gets its row directly, so these tests need no entry in a quest table.
  return make<QuestInfo>(Ref<const QuestData>(data));
}

TEST(QuestBehaviour, DependsOnTaskAndField) {
  // The current field decides along with the task. A visit on the road starts a trip when the hero
  // is in the town, but only waits inside a quest dungeon. A hunt whose dungeonId is the current
  // place is done right there, although its fieldId names the road.
  struct {
    QuestTask task;
    BattleType type;
    const char *here, *behaviour;
  } cases[] = {
      {taskOf(VisitNpc, "road"), BattleType::Field, "town", "MoveToField"},
      {taskOf(VisitNpc, "road"), BattleType::QuestDungeon, "cave", "WaitForField"},
      {taskOf(HuntMonster, "road", "", "cave"), BattleType::QuestDungeon, "cave", "HuntMonster"},
      {taskOf(VisitNpc, "town"), BattleType::Field, "town", "VisitNpc"},
      {taskOf(VisitNpc), BattleType::Field, "town", "VisitNpc"},
      {taskOf(Operate), BattleType::Field, "town", "VisitNpc"},
      {taskOf(HuntMonsterParty), BattleType::Field, "town", "HuntMonster"},
      {taskOf(GoToDungeon, "", "", "cave"), BattleType::Field, "town", "EnterDungeon"},
      {taskOf(GoToDungeon, "", "", "cave"), BattleType::QuestDungeon, "cave", ""},
      {taskOf(ClearDungeon, "", "", "cave"), BattleType::Field, "town", "EnterDungeon"},
      {taskOf(ClearDungeon, "", "", "cave"), BattleType::QuestDungeon, "cave", "ClearDungeon"},
      {taskOf(ClearArea), BattleType::Field, "town", "ClearDungeon"},
      {taskOf(Reward), BattleType::Field, "town", "Reward"},
      {taskOf(ArenaWin), BattleType::Field, "town", "QuestBehaviour_Dungeon"},
      {taskOf(BossDungeon), BattleType::Field, "town", "QuestBehaviour_Dungeon"},
      {taskOf(RegisterLicense), BattleType::Field, "town", "Window"},
      {taskOf(CraftItem), BattleType::Field, "town", "14QuestBehaviourE"},
      {taskOf(ItemIdentify), BattleType::Field, "town", ""},
  };
  for (auto& [task, type, here, behaviour] : cases) {
    FieldData field;
    field.id = here;
    field.type = type;
    auto made = QuestBehaviour::create(questOf({task}), field);
    auto* found = made.get();
    // The expected text is only a part of the type name, because compilers decorate these names.
    // In "14QuestBehaviourE" the 14 is the length of the class name that follows, so this matches
    // the base class itself and not QuestBehaviour_Dungeon.
    std::string name = found ? typeid(*found).name() : "";
    // An empty expectation means that no behaviour may be made. The search below then looks for an
    // empty text, which is found in any name.
    EXPECT_EQ(bool(made), *behaviour != 0) << toText(task.type) << name;
    EXPECT_NE(name.find(behaviour), name.npos) << toText(task.type) << name;
  }
}

struct QuestTest : TownTest {
  // Makes the fixture's own manager the current one, so that each test starts with a fresh state.
  QuestTest() { QuestManager::instance = manager; }
  // Starts a quest in a town that is already open.
  void begin(std::initializer_list<QuestTask> tasks) {
    quest = questOf(tasks);
    team->quest = make<QuestTotalInfo>();
    team->quest->quests.add(quest);
    // Comes after the new list is in place: a quest left from an earlier begin() has the same id,
    // so init() stops it and takes the new record instead.
    manager.init(controller);
    manager.activateQuest(quest, false);
  }
  QuestManager manager;
  Ref<QuestInfo> quest;
};

TEST_F(QuestTest, VisitsAnNpcAndOperatesForAWhile) {
  place(NpcType::Normal, "smith", {15, 0, 0});
  // The second value is the time that the hero must spend at the NPC before the message is sent.
  for (auto [type, time] : {std::pair(VisitNpc, 0.f), {Operate, 3.f}}) {
    open();
    begin({taskOf(type, "town", "smith")});
    ASSERT_TRUE(runUntil([&] { return hero->isMovingToTarget(); }));
    controller->stopMove(*hero);  // as a fight on the way does
    ASSERT_TRUE(runUntil([&] { return distTo({15, 0, 0}) <= 3; }));
    EXPECT_TRUE(handler->take<Visit>().empty());
    // For Operate this runs 3 - 0.2 = 2.8, which must not yet send anything; the 1.5 after it must
    // bring exactly one message. A visit has no waiting time, so nothing runs here.
    run(std::max(time - 0.2f, 0.f));
    EXPECT_TRUE(handler->take<Visit>().empty());
    run(1.5f);
    auto sent = handler->take<Visit>();
    ASSERT_EQ(sent.size(), 1u) << toText(type);
    EXPECT_EQ(sent[0]->questId, 700);
    EXPECT_EQ(sent[0]->npcId, "smith");
  }
}

TEST_F(QuestTest, EndsWhenThePlayerMovesOrTheTaskIsGoneOrImpossible) {
  place(NpcType::Normal, "smith", {20, 0, 0});
  open();
  auto visit = taskOf(VisitNpc, "town", "smith");
  begin({visit});
  run(1);
  EXPECT_TRUE(hero->isMovingToTarget());
  controller->moveTo("town", {-5, 0, 0}, 1, false, {});
  // The order to walk elsewhere must release the quest at once, before another frame has run.
  EXPECT_FALSE(manager.activeQuest());

  begin({visit});
  run(1);
  // Update() notices through isInList() that the record is gone, releases the quest and stops the
  // hero.
  team->quest->removeQuest(quest->questId);
  run(1);
  EXPECT_FALSE(manager.activeQuest());
  EXPECT_FALSE(hero->isMovingToTarget());

  visit.npcId = "nobody";
  begin({visit});
  // The missing NPC isn't noticed on activation. The quest is released only when its behaviour
  // gives up in a later frame.
  EXPECT_TRUE(manager.activeQuest());
  run(1);
  EXPECT_FALSE(manager.activeQuest());
}

TEST_F(QuestTest, SecondClickStopsTheQuest) {
  place(NpcType::Normal, "smith", {20, 0, 0});
  open();
  begin({taskOf(VisitNpc, "town", "smith")});
  run(1);
  auto& column = create("column").add<QuestWidgetList>();
  column.OnQuestClicked(make<QuestInfo>(*quest));  // a reply may have replaced the record of the quest
  // The click brought a copy, so the widget has to recognize the active quest by its ids and not
  // by its record.
  EXPECT_FALSE(manager.activeQuest());
  EXPECT_FALSE(hero->isMovingToTarget());
  column.OnQuestClicked(quest);
  EXPECT_EQ(manager.activeQuest(), quest);
}

TEST_F(QuestTest, CutSceneListensToQuestsOnlyWhileActive) {
  auto& scene = create("scene");
  scene.add<QuestTimelineController>();
  EXPECT_FALSE(manager.OnQuestChanged.isEmpty());
  // An inactive scene must leave the event, or it would still react to quests while hidden.
  scene.setActive(false);
  EXPECT_TRUE(manager.OnQuestChanged.isEmpty());
}

TEST_F(QuestTest, CutSceneHidesTheMainScreenOnlyWhilePlaying) {
  auto& film = create("harbour", &create("timeline", &stage.node())).add<TimelinePlayer>();
  film.timeline = make<Timeline>();
  film.timeline->length = 5;
  auto& scene = create("scene", &stage.node()).add<QuestTimelineController>();
  scene.timelineTemplate = ResourcePath("harbour.template");
  scene.exclusive = true;
  auto& windows = WindowManager::instance()->root->node();
  for (bool isInterrupted : {false, true}) {
    scene.Play();
    EXPECT_FALSE(windows.active());
    if (isInterrupted) scene.node().setActive(false);
    // Seven frames of 1 go past the film's length of 5. The interrupted case runs no frame at all,
    // so deactivating the scene must itself bring the windows back.
    for (int i = 0; i < 7 && !isInterrupted; ++i) frame(1);
    EXPECT_TRUE(windows.active()) << isInterrupted;
  }
}

TEST_F(QuestTest, TriesATaskWithoutBehaviourOnce) {
  open();
  begin({taskOf(ItemIdentify)});
  // Drops what the first attempt has sent, so that only a repeated attempt by Update() would show
  // up below. The quest itself stays active.
  handler->sent.clear();
  run(1);
  EXPECT_TRUE(handler->sent.empty());
  EXPECT_EQ(manager.activeQuest(), quest);
}

TEST_F(QuestTest, IsRefusedWhereTheHeroCannotWorkOnIt) {
  constexpr int level = 5;
  // The hero has level 5, so a minimum of 5 passes and 6 fails. In an ExpDungeon the task has to
  // name the current place, whose id is still "town" here, while a BattleStage quest is available
  // without that.
  struct {
    QuestCategory category;
    int levelMin;
    BattleType here;
    const char* dungeonId;
    bool isAvailable;
  } cases[] = {
      {QuestCategory::Main, level, BattleType::Field, "", true},
      {QuestCategory::Main, level + 1, BattleType::Field, "", false},
      {QuestCategory::Main, 0, BattleType::ExpDungeon, "cave", false},
      {QuestCategory::Main, 0, BattleType::ExpDungeon, "town", true},
      {QuestCategory::BattleStage, 0, BattleType::ExpDungeon, "", true},
  };
  open();
  team->team->level = level;
  for (auto& [category, levelMin, here, dungeonId, isAvailable] : cases) {
    auto one = questOf({taskOf(HuntMonster, "", "", dungeonId)});
    auto& data = asMutable(one->data());
    data.category = category;
    data.levelMin = levelMin;
    // Changes the row of the field that is already open, so the same town counts as another type
    // of place without being opened again.
    asMutable(fields->Get("town")).type = here;
    EXPECT_EQ(QuestManager::checkAvailable(*one), isAvailable) << toText(category) << levelMin << dungeonId;
  }
}

TEST_F(QuestTest, LeadsToTheNpcThatReplacesAnother) {
  auto& smith = place(NpcType::Normal, "smith", {15, 0, 0});
  // The two NPCs stand on opposite sides, at 15 and -15, so the place that the hero reaches tells
  // which one was chosen.
  place(NpcType::Normal, "woundedSmith", {-15, 0, 0}).parentNpc = smith;
  asMutable(fields->Get("town")->findNpc("woundedSmith")).questId = 700;
  open();
  begin({taskOf(VisitNpc, "town", "smith")});
  EXPECT_TRUE(runUntil([&] { return distTo({-15, 0, 0}) <= 3; }));
}

TEST_F(QuestTest, EntersTheGateOfItsTask) {
  place(NpcType::WarpPointIn, "gate", {10, 0, 0});
  open();
  begin({taskOf(VisitNpc, "town", "gate")});
  // Forgets the earlier sounds, since the comparison below accepts the sound of the gate and
  // nothing besides it.
  sounds.heard.clear();
  EXPECT_TRUE(runUntil([&] { return sounds.heard == "warppoint "; }));
  EXPECT_EQ(handler->take<Visit>().size(), 1u);
}

TEST_F(QuestTest, HuntsOnlyTheMonstersOfItsTask) {
  battle.put<SpawnInfoTable>("town,Wolf\ntown,Shadow\n");
  // The shadows' spawn point at -9 is closer to the origin than that of the wolves at 15, so a
  // hunt that ignored the race would be drawn to the wrong side.
  for (auto [race, x] : {std::pair("Shadow", -9.f), {"Wolf", 15.f}}) {
    auto& spawn = asMutable(asMutable(fields->Get("town")).spawns.add(make<SpawnPointData>()));
    spawn.spawnInfoId = format("town.{0}", race);
    spawn.pos = Vec3(x, 0, 0);
  }
  open();
  // The shadow stands right on the wolves' spawn point and the wolf 3 beside it, so choosing
  // whatever is nearest to that point would pick the shadow.
  auto &wolf = battle.add("Wolf", 1, {15, 0, 3}), &shadow = battle.add("Shadow", 1, {15, 0, 0});
  auto hunt = taskOf(HuntMonster, "town", "", "", 2);
  hunt.raceTypes = {RaceType("Wolf")};
  begin({hunt});
  ASSERT_TRUE(runUntil([&] { return bool(hero->mainTarget()); }));
  EXPECT_EQ(hero->mainTarget(), &wolf);
  // On the x axis this means beyond 6, because 6 + 9 = 15: the hero has gone towards the wolves.
  EXPECT_GT(distTo({-9, 0, 0}), 15);
  EXPECT_FALSE(shadow.IsDead());
}

TEST_F(QuestTest, TalksBeforeItActs) {
  auto table = make<DialogTable>();
  for (auto* id : {"greeting", "story", "farewell"}) {
    auto talk = make<DialogData>();
    talk->id = id;
    // Each conversation has a single step, so one skip brings it to its end.
    asMutable(talk->steps.add(make<DialogData::Step>())).dialogType = DialogType::Left;
    table->Add(talk);
  }
  LocalData::setTable(typeName<DialogTable>(), table);
  auto& dialog = *MainUI::instance->dialog;
  auto talks = [&] { return dialog.isPlaying(); };
  // Takes the task by value and returns the copy with a conversation attached.
  auto saying = [](QuestTask task, const char* id) {
    task.dlg = id;
    return task;
  };
  place(NpcType::Normal, "smith", {2, 0, 0});
  open();
  begin({saying(taskOf(VisitNpc, "town", "smith"), "greeting")});
  ASSERT_TRUE(runUntil(talks));
  run(1);
  // The hero already stands beside the smith, yet the visit must not be sent while the
  // conversation is open.
  EXPECT_TRUE(handler->take<Visit>().empty());
  input().keyDown(Key::Back);  // skips the conversation
  run(1);
  EXPECT_EQ(handler->take<Visit>().size(), 1u);
  EXPECT_FALSE(talks()) << "the conversation must not repeat";

  // Both conversations belong to one quest. The first skip must lead straight into the second
  // conversation, and after both only one message may have been sent.
  begin({saying(taskOf(QuestTaskType::Dialog), "story"), saying(taskOf(QuestTaskType::Dialog), "farewell")});
  ASSERT_TRUE(runUntil(talks));
  dialog.onSkipBalloon();
  run(0.2f);
  EXPECT_TRUE(talks()) << "the next task must continue the conversation";
  dialog.onSkipBalloon();
  run(1);
  EXPECT_EQ(handler->take<UpdateDialogQuest>().size(), 1u);
}

TEST_F(QuestTest, ForgetsAConversationThatHasNotBegun) {
  auto table = make<DialogTable>();
  auto talk = make<DialogData>();
  talk->id = "greeting";
  talk->steps.add(make<DialogData::Step>());
  table->Add(talk);
  LocalData::setTable(typeName<DialogTable>(), table);
  open();
  auto& ui = *MainUI::instance;
  ui.mainMenuWindow()->node().setActive(false);  // as below a window
  auto visit = taskOf(VisitNpc);
  visit.dlg = "greeting";
  begin({visit});
  run(1);
  // Releases the quest while its conversation is still waiting for the main menu. Showing the menu
  // again must then not start it.
  controller->moveTo("town", {-5, 0, 0}, 1, false, {});
  ui.mainMenuWindow()->node().setActive(true);
  run(1);
  EXPECT_FALSE(ui.dialog->isPlaying());
}

TEST_F(QuestTest, RewardIsOfferedUntilThePlayerClosesIt) {
  open();
  begin({taskOf(Reward)});
  auto& card = *MainUI::popups.quest;
  ASSERT_TRUE(runUntil([&] { return card.isActive(); }));
  card.Close();  // as the main screen does when a field begins
  // Closing the card from outside isn't the player's decision, so the quest must offer it again
  // within 3. Only a click on its own button gives up the quest.
  EXPECT_TRUE(runUntil([&] { return card.isActive(); }, 3));
  card.Btn_Close->onClick.raise();
  run(3);
  EXPECT_FALSE(card.isActive());
  EXPECT_FALSE(manager.activeQuest());
}

TEST_F(QuestTest, LevelTaskNeedsTheLevel) {
  open();
  for (int missing : {1, 0}) {
    // With 1 missing, the task asks for one level more than the hero has: nothing is sent and the
    // quest is released. With 0 missing, one request is sent and the quest stays active.
    begin({taskOf(CharacterLevelUp, "", "", "", hero->Level() + missing)});
    run(3);
    EXPECT_EQ(handler->take<UpdateLevelUpQuest>().size(), missing ? 0u : 1u);
    EXPECT_EQ(bool(manager.activeQuest()), !missing);
  }
}

TEST_F(QuestTest, EndsWhenThePlayerClosesItsWindow) {
  open();
  begin({taskOf(EquipLevelUp)});
  auto window = [] { return WindowManager::get<CharacterWindow>(false); };
  ASSERT_TRUE(runUntil([&] { return window() && window()->isActive(); }, 3));
  run(1);
  // An open window alone must not end the quest; closing it does.
  EXPECT_TRUE(manager.activeQuest());
  while (window()->isActive()) window()->Close();
  run(1);
  EXPECT_FALSE(manager.activeQuest());
}

TEST_F(QuestTest, EscortedNpcsWaitForTheHero) {
  for (auto [id, z, length] : {std::tuple("child", 0.f, 10.f), {"dog", 3.f, 8.f}}) {
    auto& setting = place(NpcType::Normal, id, {2, 0, z});
    // The path point is relative to the NPC's place. Both start at x = 2, so the child ends at 2 +
    // 10 = 12 and the dog at 2 + 8 = 10.
    setting.npcPoint->pathPoints = {{length, 0, 0}};
    setting.npcPoint->questId = 700;
    asMutable(fields->Get("town")->findNpc(id)).questId = 700;
  }
  auto escort = taskOf(Follow, "town", "child");
  escort.extraNpcs = {"dog"};
  open();
  begin({escort});
  auto& child = npc("child");
  ASSERT_TRUE(runUntil([&] { return child.getPos().x > 3; }));
  // Puts the hero 15 behind the child, far enough to make it wait but not to end the quest.
  hero->stopMove({child.getPos().x - 15, 0, 0});
  // Gives the child time to come to a halt before its position is noted.
  run(0.3f);
  float stands = child.getPos().x;
  run(0.1f);
  EXPECT_EQ(child.getPos().x, stands);
  ASSERT_TRUE(runUntil([&] { return quest->completed(); }));
  EXPECT_EQ(child.getPos().x, 12);
  EXPECT_EQ(npc("dog").getPos().x, 10);

  open();
  begin({escort});
  ASSERT_TRUE(runUntil([&] { return npc("child").getPos().x > 3; }));
  // The child is past x = 3, so the hero is now more than 23 away, which must end the quest
  // instead of making the child wait.
  hero->stopMove({-20, 0, 0});
  run(0.2f);
  EXPECT_FALSE(manager.activeQuest()) << "following must end when the hero is too far away";
}

TEST_F(QuestTest, RefusedTaskIsOpenAgain) {
  ScriptedServer server;
  int asked = 0;
  server.on<KelvoBattleLib::StartQuest>([&](auto& request) {
    ++asked;
    auto error = make<ServerError>();
    // The client finds the request that was refused by this index, so the answer has to repeat it.
    error->reqPacketIdx = request.packetIdx;
    return error;
  });
  GameClient::Instance()->Connect(false, "127.0.0.1:" + std::to_string(server.port));
  open();
  begin({taskOf(StartFromNpc, "", "", "", 2)});
  // With 1 of 2 done, the next step completes the task on the client before the server has
  // answered. The refusal must then set the count back to 1.
  quest->cur = 1;
  ASSERT_TRUE(runUntil([&] { return quest->completed(); }));
  ASSERT_TRUE(runUntil([&] {
    // The answer comes through a real connection, so real time has to pass between the simulated
    // frames.
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return quest->cur == 1;
  }));
  run(2);
  EXPECT_FALSE(manager.activeQuest());
  // A refused quest must be released and not asked for again in the following frames.
  EXPECT_EQ(asked, 1);
}

// --- messages from the server

struct QuestNewsTest : QuestTest {
  QuestNewsTest() {
    // Quest 1 has two tasks, which need 5 and 1, and quest 2 opens the next chapter. Daily quest
    // 50 ends with its hunt, while 51 still has a reward task after it.
    battle.put<QuestTable>(
        "1,Main,1\n,,,,,,,HuntMonster,,,5\n,,,,,,,CollectItem,,,1\n"
        "2,Main,2,,,1\n,,,,,,,CollectItem,,,1\n"
        "50,Daily,1\n,,,,,,,HuntMonster,,,1\n51,Daily,1\n,,,,,,,HuntMonster,,,1\n,,,,,,,Reward,,,1\n");
    team->quest = make<QuestTotalInfo>();
    open();
  }
  // Each entry holds the quest's id, the index of its task and the count reached. The sounds are
  // cleared so that a step hears only its own message.
  void receiveQuests(std::initializer_list<std::array<int, 3>> quests) {
    auto news = make<UpdateQuestNotify>();
    for (auto& [id, task, count] : quests) news->quests.add(make<QuestInfo>(id, task, count));
    sounds.heard.clear();
    manager.OnMsg(news);
  }
  std::string list() const {
    std::string all;
    for (auto& each : team->quest->quests) all += format("{0}-{1}:{2} ", each->questId, each->taskIdx, each->cur);
    return all;
  }
  std::string active() const {
    auto now = manager.activeQuest();
    return now ? format("{0}-{1}", now->questId, now->taskIdx) : "";
  }
};

TEST_F(QuestNewsTest, UpdateBringsNextTaskListAndOneSound) {
  manager.init(controller);
  receiveQuests({{1, 0, 3}, {50, 0, 0}, {51, 0, 0}});
  EXPECT_EQ(active(), "");
  manager.activateQuest(team->quest->findQuest(1), false);
  // Each step builds on the list left by the one before. 1-0 stays at 4 of 5 and ends at 5, which
  // activates 1-1 and shows its banner. The end of 51-0 doesn't touch the active quest, so the
  // banner stays. Then 1-1 and 50-0 end in one message with a single sound, the one for a chapter,
  // since quest 2 follows. The last step has no successor, so no quest remains active.
  struct {
    std::initializer_list<std::array<int, 3>> news;
    const char *list, *active, *sound, *banner;
  } steps[] = {
      {{{1, 0, 4}}, "1-0:4 50-0:0 51-0:0 ", "1-0", "", ""},
      {{{1, 0, 5}, {1, 1, 0}}, "1-1:0 50-0:0 51-0:0 ", "1-1", "completequest ", "<<questnames>>#1-1"},
      {{{51, 0, 1}, {51, 1, 0}}, "1-1:0 50-0:0 51-1:0 ", "1-1", "completequest ", "<<questnames>>#1-1"},
      {{{1, 1, 1}, {2, 0, 0}, {50, 0, 1}}, "2-0:0 51-1:0 ", "2-0", "quest_chapter_clear ", ""},
      {{{2, 0, 1}}, "51-1:0 ", "", "completequest ", ""},
  };
  auto& banner = *MainUI::popups.questStart;
  for (auto& [news, expected, next, sound, title] : steps) {
    receiveQuests(news);
    EXPECT_EQ(list(), expected);
    EXPECT_EQ(active(), next) << expected;
    EXPECT_EQ(sounds.heard, sound) << expected;
    EXPECT_EQ(banner.isActive() ? banner.tmp_title->text() : "", title) << expected;
  }
  // The pop-up for the new chapter may need a few frames before it appears.
  for (int i = 0; i < 3; ++i) frame();
  EXPECT_TRUE(MainUI::popups.questChapter->isActive());
  EXPECT_TRUE(team->quest->completeds.has(50)) << "must be completed even if a main quest follows";
  // Quest 51 has finished only index 0 of its two tasks, and 0 + 1 is less than 2.
  EXPECT_FALSE(team->quest->completeds.has(51));
}

TEST_F(QuestNewsTest, BringsGoldAndItems) {
  team->inventory = make<Inventory>(team->Id());
  auto news = make<UpdateQuestNotify>();
  // Points and rewards take separate ways through the manager, so the message carries one of each
  // and no quest.
  news->points = {make<PointElem>(RewardType::Gold, 50)};
  auto& reward = *news->rewards.add(make<RewardInfo>());
  reward.materials.add(make<MaterialSchema>(team->Id(), ItemType(3), 2));
  manager.OnMsg(news);
  EXPECT_EQ(team->getPoint(RewardType::Gold), 50);
  EXPECT_TRUE(team->inventory->findMaterial(ItemType(3)));
}

TEST_F(QuestNewsTest, ContinuesWithTheNewRecordsAfterAReconnect) {
  manager.init(controller);
  receiveQuests({{1, 0, 3}});
  manager.activateQuest(team->quest->findQuest(1), false);
  // Holding on to the old list keeps its record alive, so the new record can't get the same
  // address and the comparisons below really tell the two apart.
  auto known = std::exchange(team->quest, make<QuestTotalInfo>());
  team->quest->AddQuest(1, 0, 3);
  manager.init(controller);
  EXPECT_EQ(manager.activeQuest(), team->quest->findQuest(1));
  EXPECT_NE(manager.activeQuest(), known->findQuest(1));
  // The other character gets the very same list, so only the changed id can be the reason why the
  // active quest is dropped.
  signIn(1001)->quest = team->quest;
  manager.init(controller);
  EXPECT_FALSE(manager.activeQuest()) << "another character must not inherit the active quest";
}

// --- texts

struct QuestTextTest : KelvoTest {
  WithTables tables;
};

TEST_F(QuestTextTest, BuildsTextsForQuestAndTask) {
  // The tasks are a visit, a party hunt and a reward, with the indexes 0 to 2. The party hunt
  // alone puts the mark "[P]" before the title of the whole quest.
  tables.put<QuestTable>("3,Main,1\n,,,,,,,VisitNpc,,,1\n,,,,,,,HuntMonsterParty,,,1\n,,,,,,,Reward,,,1\n");
  withTexts({{"questnames", "3", "Bear"},
             {"questnames", "4", "Fox"},
             {"questnames", "3-1", "Hunt"},
             {"questnames", "3-1.success", "Done"},
             {"quests", "partytask", "[P]"},
             {"quests", "rewardtask", "Gift"}});
  using namespace QuestDescTool;
  auto& row = *Data::row<QuestTable>(3);
  EXPECT_EQ(BuildTitle(3), "[P]Bear");
  EXPECT_EQ(BuildTitle(4), "Fox") << "a quest without a row must have its plain name";
  EXPECT_EQ(BuildTask(row, 1), "[P]Hunt");
  // Unlike BuildTask(), the title of a task leaves out the party mark.
  EXPECT_EQ(BuildTaskTitle(row, 1), "Hunt");
  // Task 2 has no name of its own in the texts, so the general one for rewards is used.
  EXPECT_EQ(BuildTaskTitle(QuestInfo(3, 2, 0)), "Gift");
  EXPECT_EQ(BuildTaskSuccessMsg(QuestInfo(3, 1, 0)), "Done");
  EXPECT_TRUE(BuildTaskFailMsg(3, 1).isAbsent());
}

TEST(QuestChatBalloonTable, ReadsAllLinesOfATask) {
  // A line with quest id 0 also continues the row before it: "0,5,,,three" becomes the third
  // message, and its 5 is missing when the table is written again.
  auto table = loadTable<QuestChatBalloonTable>("7,3,smith,k,one,c,t\n,,,,two\n0,5,,,three\n8,0,smith\n",
                                                "7,3,smith,k,one,c,t\n,,,,two,,\n,,,,three,,\n8,0,smith,,,,\n");
  auto row = table->Find(7, 3);
  ASSERT_TRUE(row);
  EXPECT_EQ(row->msgs.size(), 3);
  EXPECT_EQ(row->msgs[1].msg_eng, "two");
  // The row has the id 7 * 100 + 3 = 703, whereas this looks for 700.
  EXPECT_FALSE(table->Find(7, 0));

  QuestDescTable descs;
  descs.nation = LanguageType::Spanish;
  // The second row 7 replaces the first, and the line without an id adds nothing to it, so "new"
  // remains. Its Korean text "k" is dropped for this language.
  for (auto& each : readLines<QuestDescData>("7,k,old\n7,k,new,c,t\n,k,more\n")) descs.SetFromRawData(*each);
  EXPECT_EQ(descs.Get(7)->msg.msg_eng, "new");
  EXPECT_TRUE(descs.Get(7)->msg.msg_kor.isAbsent());
}

}  // namespace
}  // namespace Kelvo
