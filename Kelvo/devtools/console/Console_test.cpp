/*
 * Drives the developer console as a manager would: by commands, typed keys, and taps in the menu
 * and the item pad. The tests share a fixture that opens the console and remembers how many log
 * lines were already read. Their checks read the console's log and history, the requests that
 * reached the test server, and the team data once a reply was applied. Replies take some frames to
 * arrive, so checks on them go through wait, and a test that needs a certain reply registers its
 * handler before it runs the command.
 */
#include "Kelvo/devtools/console/Console.h"

#include <gmock/gmock.h>

#include "engine/ui/TextInput.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/MiscModule.h"
#include "Kelvo/devtools/console/ConsoleMenu.h"
#include "Kelvo/devtools/console/ItemCheatPad.h"
#include "Kelvo/devtools/scenarios/TestScenarioBase.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/ScreenTest.h"
#include "Kelvo/ui/controls/NumPad.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TicketSchema.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/SmallWorld.h"

namespace Kelvo {
namespace {

using testing::ElementsAre;

// Opens the console as a manager in the small world. The manager flag matters: with it off, the
// back quote key no longer opens the console.
struct ConsoleTest : ScreenTest {
  ConsoleTest() {
    useSmallWorld();
    Session::SetManager(true);
    module<MiscModule>();
    console = find<Console>();
    Console::Show(true);
    for (int i = 0; i < 3; ++i) frame();  // until the lists have their size
  }

  // Returns the lines logged since the last call.
  std::vector<std::string> newLogs() {
    // Copies the whole log, then cuts off the lines returned before. With seen at 3 and five lines
    // in the log, the fourth and fifth come back and seen becomes 5. Counting from the start works
    // only while the console still keeps its oldest line, and it holds 100 at most.
    std::vector<std::string> lines;
    for (auto& line : console->logs()) lines.push_back(line.str());
    lines.erase(lines.begin(), lines.begin() + std::min(seen, lines.size()));
    seen += lines.size();
    return lines;
  }
  // Returns the next requests, such as "CheatPetAdd {"type":"wolf","count":1}", up to `last`.
  std::vector<std::string> requestsUntil(const std::string& last) {
    std::vector<std::string> texts;
    // The texts gather over several polls. Pings are left out, so they can't stand between or
    // after the expected requests. If `last` doesn't come, the list so far is still returned and
    // the caller's comparison shows what is absent.
    wait([&] {
      for (auto& request : server.take<NetMsgBase>())
        if (request->typeCode() != Ping::Code)
          texts.push_back(std::string(findType(TypeSet::Messages, request->typeCode())->name) + ' ' +
                          JsonSerialize::serializeToJson(*request, {.ignoreNull = true, .ignoreDefault = true}));
      return !texts.empty() && texts.back() == last;
    });
    return texts;
  }

  // --- using the menu by its captions

  std::vector<std::string> rows() {
    std::vector<std::string> names;
    for (auto* row : console->menu->current()->filtered()) names.push_back(row->name.str());
    return names;
  }
  void choose(std::string_view name) {
    // Only a cell that is active now can be tapped, so a row of a long group may first have to be
    // brought into view with the filter.
    for (auto& cell : console->menu->commandGrid->Objs())
      if (cell->active() && cell->get<Console::Line>()->text->text() == name) return tap(*cell);
    ADD_FAILURE() << "no visible command " << name;
  }
  void confirm(int64_t number) {
    console->numPad->SetValue(number);
    tap(console->numPad->Btn_Confirm->node());
  }

  Live<Console> console;
  size_t seen = 0;
};

// Each line here logs three entries: the line behind a prompt, the reply, which may be empty, and
// the line again. The cases also pin how arguments are read: the bracket form ends with an empty
// argument, a count such as abc falls back to 1, and two spaces in a row produce an empty
// argument.
TEST_F(ConsoleTest, SendsTheRequestOfEachCommand) {
  // This pet has id 5 and index 0. So "pet select 0" asks for petId 5, while index 1 lies past the
  // end and gets the usage text.
  team->petList.add(make<PetSchema>(5, 7, "wolf"));
  struct {
    const char *line, *answer, *request;
  } cases[] = {
      {"quest setmain 5", "req sent", R"(CheatQuest {"args":["setmain","5"]})"},
      {"QUEST(setmain,5)", "req sent", R"(CheatQuest {"args":["setmain","5",""]})"},
      {"vehicle add", "<USAGE>  vehicle add [vehicleType]", ""},
      {"vehicle add horse", "", R"(CheatVehicleAdd {"type":"horse"})"},
      {"vehicle remove all", "", R"(CheatVehicleRemove {"filter":"all"})"},
      {"pet add wolf", "", R"(CheatPetAdd {"type":"wolf","count":1})"},
      {"pet add wolf abc", "", R"(CheatPetAdd {"type":"wolf","count":1})"},
      {"pet  add wolf", "", ""},  // the first argument is empty
      {"pet select 0", "", R"(ChangePet {"petId":5})"},
      {"pet select 1", "<USAGE>  pet select [filter]", ""},
      {"item add HPPotion_01 3", "", R"(CheatItem {"type":"HPPotion_01","count":3})"},
      {"server Time.Add 60", "req.sent", R"(CheatServerCommand {"cmd":"time.add","arg0":"60","arg1":""})"},
      {"server nocooltime", "req.sent", R"(CheatServerCommand {"cmd":"nocooltime","arg0":"","arg1":""})"},
      {"PARTY invite", "", R"(PartyInvite {"targetId":7})"},
      {"PARTY join", "invalid command", ""},
      {"fieldguide timeskip abc", "", R"(CheatFieldGuideTimeSkip {"add":1})"},
      {"family leave.family", "", "CheatLeaveFamily {}"},
      {"TEST nosuch", "invalid test name", ""},
      {"STEPLOG OfThisTest", "True", ""},
      {"STEPLOG ofthistest", "False", ""},
      {"LOG ENABLE", "Log Enabled", ""},
      {"foo", "Command FOO not found.", ""},
      {"achievement 1", "Command ACHIEVEMENT not found.", ""},
  };
  std::vector<std::string> requests;
  for (auto& [line, answer, request] : cases) {
    Console::ExecCommand(line);
    EXPECT_THAT(newLogs(), ElementsAre(std::string("> ") + line, answer, line));
    if (*request) requests.push_back(request);
  }
  // All requests are compared at the end, in the order of the cases. One sent by a line that
  // should send nothing would appear as an extra entry among the expected ones.
  EXPECT_EQ(requestsUntil(requests.back()), requests);
}

TEST_F(ConsoleTest, LogsErrorsOfTheServer) {
  server.on<CheatPetAdd>([](auto& request) {
    auto error = make<ServerError>();
    error->reqPacketIdx = request.packetIdx;
    error->msg = "nosuchpet";
    return error;
  });
  Console::ExecCommand("pet add Nonsense");
  newLogs();
  EXPECT_TRUE(wait([&] { return console->logs().last() == LocalStringMgr::getString("errormsgs", "nosuchpet"); }));
}

// A command that throws gets no further than its echo behind the prompt. A pet index of 1 in an
// empty place only brings the usage text, but a negative one throws.
TEST_F(ConsoleTest, FailedCommandsLeaveNoReplyOrHistory) {
  for (auto* line : {"quest", "TEST exception", "item add NoSuchThing", "contentlock chat nosuch", "pet select -1"}) {
    EXPECT_ANY_THROW(Console::ExecCommand(line)) << line;
    EXPECT_THAT(newLogs(), ElementsAre(std::string("> ") + line));
  }
  EXPECT_TRUE(console->history().isEmpty());
}

TEST_F(ConsoleTest, AppliesChangesOfTheServerToTheCharacter) {
  // The wait below reads team->quest, so the record has to exist. The ticket is there so that an
  // empty list proves the reset.
  team->quest = make<QuestTotalInfo>();
  team->tickets.add(make<TicketSchema>());
  server.on<CheatQuest>([](auto&) {
    auto reply = make<CheatQuest::Result>();
    reply->msg = "done";
    reply->quests = {make<QuestInfo>(101, 0, 2)};
    return reply;
  });
  // The reply carries a message and nothing else, so the emptied tickets and the changed pause
  // flag further down must come from the client's own handling of the command.
  server.on<CheatServerCommand>([](auto& request) {
    auto reply = make<CheatServerCommand::Result>();
    reply->msg = "did " + request.cmd.str();
    return reply;
  });
  server.on<CheatPetAdd>([](auto& request) {
    auto reply = make<CheatPetAdd::Result>();
    for (int i = 0; i < request.count; ++i) reply->info.add(make<PetSchema>(i + 1, 7, request.type));
    return reply;
  });
  Console::ExecCommand("quest init");
  EXPECT_TRUE(wait([&] { return team->quest->quests.size() == 1; }));
  Console::ExecCommand("quest list");
  EXPECT_THAT(newLogs(), testing::IsSupersetOf({"done", "101 2 True"}));
  Console::ExecCommand("pet add wolfcub 2");
  EXPECT_TRUE(wait([&] { return team->petList.size() == 2; }));
  Console::ExecCommand("server reset.tickets");
  EXPECT_TRUE(wait([&] { return team->tickets.isEmpty(); }));
  // Pausing comes first, so the last round leaves the static flag at false for the tests that
  // follow.
  for (bool paused : {true, false}) {
    Console::ExecCommand(paused ? "server pausebrain" : "server resumebrain");
    EXPECT_TRUE(wait([&] { return HeroController::Paused == paused; }));
  }
  EXPECT_THAT(newLogs(), testing::Contains("did resumebrain"));
}

// --- scenarios

struct TestScenario_Noon : TestScenarioBase {
  static inline std::string story;
  Routine DoTest(Ref<Context>, Ref<Config>) override {
    story += "runs ";
    for (;;) co_await nextFrame();
  }
  void OnStop() override { story += "stops "; }
};

// Choosing a scenario only brings up its options. The story stays empty until they are confirmed,
// which also closes the console. The menu name is the part of the class name after TestScenario_.
TEST_F(ConsoleTest, StartsScenariosOnceTheirOptionsAreConfirmed) {
  TestScenarioBase::classes = {&componentClass<TestScenario_Noon>()};
  choose("test");
  EXPECT_THAT(rows(), ElementsAre("Noon", "loaddata_thai", "loaddata_kor"));
  choose("Noon");
  EXPECT_THAT(newLogs(), ElementsAre("> test Noon", "noon test activated ", "test Noon"));
  EXPECT_EQ(TestScenario_Noon::story, "");
  tap(console->configWnd->Btn_Confirm->node());
  EXPECT_FALSE(Console::IsActive());
  Console::ExecCommand("TEST stop");
  // The stop took effect, yet the word is also looked up as a scenario name. That is why the
  // reply, at index 1 behind the echo, is the one for an unknown name.
  EXPECT_EQ(TestScenario_Noon::story, "runs stops ");
  EXPECT_EQ(newLogs()[1], "invalid test name");
}

// --- typing

TEST_F(ConsoleTest, RunsTypedCommands) {
  // Outer spaces are trimmed, and a line equal to the one before it is stored once, so these four
  // lines leave three in the history.
  for (auto* line : {"  log enable ", "steplog a", "steplog a", "log enable"}) {
    type(line);
    type(Key::Enter);
    EXPECT_EQ(console->input->text(), "");
  }
  type("quest");  // an argument is missing
  type(Key::Enter);
  type(Key::Backspace);
  EXPECT_EQ(console->input->text(), "ques");
  console->input->setText("");
  tap(console->Btn_exec->node());  // the input field is already empty
  tap(console->input->node());
  EXPECT_EQ(console->history(), (List<Text>{"log enable", "steplog a", "log enable"}));
  // Up walks from the newest entry to the oldest and stays there. Down walks back and ends on an
  // empty field past the newest.
  const std::pair<Key, const char*> steps[] = {
      {Key::Up, "log enable"},  {Key::Up, "steplog a"},    {Key::Up, "log enable"}, {Key::Up, "log enable"},
      {Key::Down, "steplog a"}, {Key::Down, "log enable"}, {Key::Down, ""},         {Key::Down, ""}};
  for (auto& [key, line] : steps) {
    type(key);
    EXPECT_EQ(console->input->text(), line);
  }
  // The log keeps 100 lines. After 0 to 100 are added, 0 and everything logged earlier have
  // dropped out, so 1 is first.
  for (int i = 0; i < 101; ++i) Console::AddLog(std::to_string(i));
  EXPECT_EQ(console->logs().size(), 100);
  EXPECT_EQ(console->logs().first(), "1");
}

TEST_F(ConsoleTest, ClosingDoesNotRepeatTheLastCommand) {
  type("log enable");
  type(Key::Enter);
  newLogs();
  type(Key::Back);
  EXPECT_FALSE(Console::IsActive());
  EXPECT_TRUE(newLogs().empty());
}

// Both keys close the console on release, not on press, so each gets one frame down and one frame
// up. The half-typed line must never be run, which the empty history proves.
TEST_F(ConsoleTest, ManagersOpenAndCloseItByKeyboard) {
  bool closesMore = false;
  struct Other : Component {
    bool* pressed = nullptr;
    // Gathers whether Back is still reported as pressed late in a frame. If it were, the press
    // that closes the console would also reach other components that react to Back.
    void onLateFrame() override { *pressed |= input().backPressed; }
  };
  create("other").add<Other>().pressed = &closesMore;
  for (auto key : {Key::BackQuote, Key::Back}) {
    type("half a line");
    input().keyDown(key);
    if (key == Key::BackQuote) input().type("`");
    engine.step(fingerFrame);
    EXPECT_TRUE(Console::IsActive());
    input().keyUp(key);
    engine.step(fingerFrame);
    EXPECT_FALSE(Console::IsActive());
    type(Key::BackQuote);
    EXPECT_TRUE(Console::IsActive());
  }
  EventSystem::current()->select(nullptr);
  type(Key::Back);
  EXPECT_FALSE(Console::IsActive());
  EXPECT_FALSE(closesMore);
  EXPECT_TRUE(console->history().isEmpty());
  Session::SetManager(false);
  type(Key::BackQuote);
  EXPECT_FALSE(Console::IsActive());
}

// --- menu

TEST_F(ConsoleTest, MenuOpensAndClosesGroups) {
  EXPECT_THAT(rows(), ElementsAre("kill", "cheats", "quests", "test", "steplog", "server", "reset", "systems",
                                  "contentlock", "fieldGuide", "family"));
  auto& menu = *console->menu;
  menu.filter->setText("SER");
  frame();
  choose("server");
  EXPECT_EQ(menu.menuName->text(), "<< server");
  EXPECT_EQ(rows().size(), 16);
  EXPECT_EQ(rows()[11], "spawn");
  EXPECT_EQ(menu.filter->text(), "SER");
  menu.filter->setText("");
  tap(menu.Btn_back->node());
  EXPECT_EQ(rows().size(), 11);

  choose("cheats");
  choose("points");
  EXPECT_THAT(rows(), ElementsAre("level", "joblv", "exp", "Gold", "Crystal", "Mileage", "Topaz", "WarpPoint",
                                  "ArenaPoint", "SkyLight", "Cash", "Material", "None", "Crystal_AOS", "Crystal_IOS",
                                  "Crystal_ONE", "Crystal_SS"));
  Console::Show(false);
  Console::Show(true);
  EXPECT_EQ(menu.menuName->text(), "<< points");
  menu.filter->setText("gold");
  // Two taps climb from points over cheats to Main, and the third closes the console. The filter
  // text is cleared on the way.
  for (int i = 0; i < 3; ++i) tap(menu.Btn_back->node());
  EXPECT_EQ(menu.filter->text(), "");
  EXPECT_FALSE(Console::IsActive());
  EXPECT_EQ(menu.current()->name, "Main");
}

TEST_F(ConsoleTest, SomeCommandsAskForANumber) {
  server.on<CheatPoint>([](auto& request) {
    auto reply = make<CheatPoint::Result>();
    reply->reward = make<RewardInfo>();
    // For a level the reply carries exp and no points. For other kinds exp is 0, which the client
    // must not take as a new total: the level is still 12 after the gold arrives.
    reply->exp = request.type == RewardType::Level ? 5000 : 0;
    if (!reply->exp) reply->reward->points->Add(request.type, request.count);
    return reply;
  });
  choose("quests");
  choose("resetweekly");
  confirm(3);
  EXPECT_EQ(console->history(), List<Text>{"quest resetweekly"});
  tap(console->menu->Btn_back->node());
  choose("cheats");
  choose("points");
  choose("level");
  confirm(12);
  EXPECT_TRUE(wait([&] { return team->team->level == 12; }));
  choose("Gold");
  confirm(700);
  EXPECT_TRUE(wait([&] { return team->team->gold == 700; }));
  EXPECT_EQ(team->team->level, 12);
}

TEST_F(ConsoleTest, PressingALockSelectsTheNextKind) {
  module<ContentsLockManager>();
  choose("contentlock");
  console->menu->filter->setText("chatlog");
  frame();
  // Each pair holds the present kind and the one a press must choose. The first three form a ring,
  // from None over Lock and Disable back to None.
  for (auto& [now, next] : {std::pair("None", "Lock"), {"Lock", "Disable"}, {"Disable", "None"}, {"BattleType", "4"}}) {
    // Puts the lock into the starting kind. The press then runs a server command, and its entry in
    // the history shows which kind was chosen.
    Console::ExecCommand(std::string("contentlock ChatLog ") + now);
    choose("ChatLog");
    EXPECT_EQ(console->history().last(), std::string("server contentlock ChatLog ") + next);
  }
}

// --- items

TEST_F(ConsoleTest, CreatesItemsWithTheChosenOptions) {
  auto& pad = *console->itemCheatPad;
  auto of = [](auto test) {
    for (auto [id, row] : Data::table<ItemTable>()->GetAll())
      if (test(*row)) return Ptr<const ItemData>(row.get());
    throw Error("there is no such item");
  };
  auto sword = of([](auto& item) { return item.isWeapon(); });
  auto ore = of([](auto& item) { return item.isMaterial(); });

  Console::ShowCheatItemPad(*sword);
  frame();
  // Selects each visible tab and reads its flag back from the caption, so captions must be names
  // of ItemFlag. A weapon shows all ten tabs, which add up to 28926.
  int all = 0;
  for (auto& tab : pad.node().getBelow<TabMenu>(false)) {
    tap(tab->node());
    EXPECT_TRUE(tab->selected());
    all |= int(parseEnum<ItemFlag>(tab->getText()));
  }
  EXPECT_EQ(all, 2 | 4 | 8 | 16 | 32 | 64 | 128 | 4096 | 8192 | 16384);
  // 1000 is above the ranges checked here, so strengthen stops at 15 and the option slots at 4,
  // sent as Num4. The count returns to 1 when the sword is shown again, because a weapon doesn't
  // stack.
  for (auto& slider : {pad.strengthen, pad.tier, pad.optionSlotNum, pad.count}) slider->setValue(1000);
  EXPECT_EQ(pad.strengthen->value(), 15);
  Console::ShowCheatItemPad(*sword);
  EXPECT_EQ(pad.count->value(), 1);
  EXPECT_EQ(pad.tmp_title->text(), sword->strId);
  tap(pad.Btn_Close->node());
  EXPECT_FALSE(pad.node().active());
  EXPECT_TRUE(Console::IsActive());
  Console::ShowCheatItemPad(*sword);
  tap(pad.Btn_Confirm->node());
  EXPECT_FALSE(pad.node().active());
  auto request = sent<CheatItem>();
  ASSERT_TRUE(request);
  EXPECT_EQ(request->type, sword->id);
  EXPECT_EQ(request->count, 1);
  EXPECT_EQ(request->itemFlag, all);
  EXPECT_EQ(request->optionSlotNum, OptionSlotNum::Num4);

  pad.count->setValue(50);
  Console::ShowCheatItemPad(*ore);
  EXPECT_TRUE(pad.node().getBelow<TabMenu>(false).empty());
  pad.Btn_Confirm->onClick.raise();
  request = sent<CheatItem>();
  ASSERT_TRUE(request);
  EXPECT_EQ(request->count, 50);
  EXPECT_EQ(request->itemFlag, all);  // includes flags whose tabs are hidden
}

TEST_F(ConsoleTest, OpensWhenTheNameOfAnItemIsTapped) {
  Console::Show(false);
  team->inventory = make<Inventory>();
  auto details = AssetLoader::Instance->LoadUI<ItemDetailWindow>(ResourcePath("ui/windows/ItemDetailWindow"),
                                                                 canvas.node(), false);
  for (auto [id, row] : Data::table<ItemTable>()->GetAll())
    if (row->isWeapon()) details->param = Ref<IBelongItem>(ItemSchema::createTmp(id));
  details->Show(true);
  frame();
  // The first two taps must leave the console closed; the third opens it together with the pad.
  for (int i = 0; i < 3; ++i) {
    EXPECT_FALSE(Console::IsActive());
    tap(details->tmp_name->node());
  }
  EXPECT_TRUE(Console::IsActive());
  EXPECT_TRUE(console->itemCheatPad->node().active());
}

}  // namespace
}  // namespace Kelvo
