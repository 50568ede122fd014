/*
 * Runs the commands of the console. executeCommand() splits a line into words, doExecuteCommand()
 * looks up the first one in the table of all(), and the function found there gets the remaining
 * words and returns a text for the log. Many of these functions only send a request and return at
 * once, so their text says nothing about the outcome. What the reply changes on the client is
 * applied later in a callback, and callbacks that change the team look it up again, because it may
 * be gone by then. Errors are either returned as text or thrown.
 */
#include "Kelvo/devtools/console/ConsoleCommands.h"

#include <algorithm>

#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/scenes/LoadingUI.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/console/Console.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/devtools/scenarios/TestScenarioBase.h"
#include "Kelvo/login/ReconnectWindow.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/base/Split.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/StepLog.h"
#include "TovakCoreLib/util/Uid.h"

namespace Kelvo::ConsoleCommands {

using NetMsgExtension::Request;

static constexpr auto sent = "req sent";

// Reads an optional number: a missing word, or one that can't be parsed, gives the fallback. In
// "pet add" the words are add, type and count, so place 2 is the count, and an unreadable count
// becomes 1.
static int numberAt(const Words& words, int place, int fallback) {
  int number;
  return words.has(place) && tryParse(words[place], number) ? number : fallback;
}

// --- hero and monsters

Vec3 placeBeforeHero() {
  // Goes five lengths of the facing direction from the hero: at (10, 0, 20) and facing (0, 0, 1),
  // the result is (10, 0, 25). There must be a hero when this is called.
  auto hero = MainUI::hero();
  return Vec3(hero->getPos() + hero->getDirection() * 5.0f);
}

// Only asks the server for the new position and moves nothing on the client itself. The command
// travels serialized inside a general request, whose type must be that of the command, as it tells
// what the buffer holds.
void moveHero(const Vector3& pos) {
  auto go = make<ResetPosCmd>();
  go->monsterUid = MainUI::heroControlWidget()->getMonsterUid();
  go->pos = pos;
  auto request = make<NetMsg_CmdReq>();
  request->type = go->type();
  request->buf = CmdSerializer::serialize(*go);
  Request(request);
}

static Text logQuests() {
  for (auto& quest : Session::getTeamInfo()->quest->quests)
    Console::AddLog(format("{0} {1} {2}", quest->questId, quest->cur, quest->completed()));
  return "";
}

// Without an option, the two whole numbers are x and z, and the height comes from the ground, so
// "move 12 30" leads to (12, ground height, 30). With -g they pass through convertToScreenPos()
// first, and -n takes the position of an npc of the current field. The list is handled before the
// world is checked, so it also works outside a battle.
static Text move(const Words& words) {
  if (words[0] == "list") return logQuests();
  auto world = WorldProxy::instance->world();
  if (!world) throw Error("there is no battle");
  if (words[0] == "-g") {
    moveHero(world->convertToScreenPos({parse<int>(words[1]), parse<int>(words[2])}));
  } else if (words[0] == "-n") {
    auto npc = world->fieldData()->findNpc(words[1]);
    if (!npc) return "invalid npc id";
    moveHero(npc->pos);
  } else {
    moveHero({float(parse<int>(words[0])), world->getGroundHeight(), float(parse<int>(words[1]))});
  }
  return sent;
}

// The word goes to the server as it is, and the uid sent with it is the hero's, not that of a
// monster.
static Text kill(const Words& words) {
  auto request = make<CheatKillMonster>();
  request->arg = words[0];
  request->targetUid = MainUI::hero()->getUid();
  Request(request, [](auto&) {});
  return sent;
}

static Text spawn(const Words& words) {
  auto request = make<CheatSpawnMonster>();
  request->spawnInfoId = words[0];
  request->count = words.has(1) ? parse<int>(words[1]) : 1;
  request->pos = placeBeforeHero();
  Request(request);
  return sent;
}

static Text spawnInTower(const Words& words) {
  auto request = make<CheatInfTowerSpawnMonster>();
  request->groupId = parse<int>(words[0]);
  request->raceType = RaceType(words[1]);
  request->level = parse<int>(words[2]);
  request->count = parse<int>(words[3]);
  request->pos = placeBeforeHero();
  Request(request);
  return sent;
}

// --- items and progress

static Text quest(const Words& words) {
  if (words[0] == "list") return logQuests();
  auto request = make<CheatQuest>();
  // The server gets all the words, including the first, and interprets them itself.
  request->args = words;
  Request(request, [](CheatQuest::Result& reply) {
    Console::AddLog(reply.msg);
    auto team = Session::getTeamInfo();
    // A reply without quests only brings a message, and the current list must then stay as it is.
    if (!team || reply.quests.isAbsent()) return;
    team->quest->setQuestList(reply.quests);
    // Must come after the list is replaced, so that whoever reacts to the change finds the new
    // quests.
    if (QuestManager::instance) QuestManager::instance->fireQuestChanged(true);
  });
  return sent;
}

static Text vehicle(const Words& words) {
  if (words[0] == "list") {
    for (auto& owned : Session::getTeamInfo()->vehicleList) Console::AddLog(toText(*owned));
  } else if (words[0] == "add") {
    if (words.size() < 2) return "<USAGE>  vehicle add [vehicleType]";
    auto request = make<CheatVehicleAdd>();
    request->type = words[1];
    Request(request, [](CheatVehicleAdd::Result& reply) {
      if (auto team = Session::getTeamInfo(); team && reply.info) team->addVehicle(reply.info);
    });
  } else if (words[0] == "remove") {
    if (words.size() < 2) return "<USAGE>  vehicle remove [filter]";
    auto request = make<CheatVehicleRemove>();
    request->filter = words[1];
    Request(request, [](CheatVehicleRemove::Result& reply) {
      // The server applies the filter, so only its reply tells which vehicles are gone, and there
      // may be several.
      if (auto team = Session::getTeamInfo())
        for (auto id : reply.ids) team->removeVehicle(id);
    });
  }
  return "";
}

static void addPets(const List<Ref<PetSchema>>& pets) {
  if (auto team = Session::getTeamInfo())
    for (auto& one : pets) team->addPet(one);
}

static Text selectPet(const Words& words) {
  auto& pets = Session::getTeamInfo()->petList;
  // The index counts from 0 in the order shown by "pet list". Without one it becomes the number of
  // pets, which fails the next check and so shows the usage. With three pets, 2 selects the last
  // one and 3 is refused.
  int index = words.has(1) ? parse<int>(words[1]) : pets.size();
  if (index >= pets.size()) return "<USAGE>  pet select [filter]";
  auto request = make<ChangePet>();
  request->petId = pets[index]->Id;
  Request(request, [](ChangePet::Result& reply) {
    if (auto team = Session::getTeamInfo()) team->team->selectedPetId = reply.petId;
  });
  return "";
}

static Text pet(const Words& words) {
  if (words[0] == "list") {
    for (auto& owned : Session::getTeamInfo()->petList) Console::AddLog(toText(*owned));
  } else if (words[0] == "recall") {
    Request(make<RecallPet>(), [](auto&) {});
  } else if (words[0] == "add") {
    if (words.size() < 2) return "<USAGE>  pet add [petType] [count]";
    auto request = make<CheatPetAdd>();
    request->type = words[1];
    request->count = numberAt(words, 2, 1);
    Request(request, [](CheatPetAdd::Result& reply) { addPets(reply.info); });
  } else if (words[0] == "addall") {
    Request(make<CheatPetAddAll>(), [](CheatPetAddAll::Result& reply) { addPets(reply.info); });
  } else if (words[0] == "select") {
    return selectPet(words);
  }
  return "";
}

// Compares the name exactly, including upper and lower case. An unknown name throws, so that no
// request is sent for it.
static ItemType itemNamed(const Text& name) {
  auto& names = enumNames<ItemType>().entries();
  auto found = std::ranges::find(names, name.str(), &EnumNames::Entry::name);
  if (found == names.end()) throw Error("there is no item " + name.str());
  return ItemType(found->value);
}

static Text item(const Words& words) {
  if (words[0] != "add") return "";
  if (words.size() < 2) return "<USAGE>  item add [itemType] [count]";
  auto request = make<CheatItem>();
  request->type = itemNamed(words[1]);
  request->count = numberAt(words, 2, 1);
  Request(request, [](CheatItem::Result& reply) {
    Session::applyReward(reply.reward);
    WindowManager::Invalidate();
  });
  return "";
}

// Keeps the season, without which the guide would belong to no week.
static void replaceFieldGuide(TeamInfo& team, const List<Ref<FieldGuideInfoSchema>>& entries) {
  auto guide = make<FieldGuideInfo>(entries);
  // Reads the old guide, so it must come before the next line replaces it.
  if (team.fieldGuideInfo) guide->UpdateSeasonInfo(team.fieldGuideInfo->seasonInfo);
  team.fieldGuideInfo = guide;
  WindowManager::Invalidate();
}

static Text fieldGuide(const Words& words) {
  if (words[0] == "list") {
    Console::AddLog("reset, none");
  } else if (words[0] == "reset") {
    Request(make<CheatFieldGuideReset>(), [](CheatFieldGuideReset::Result& reply) {
      if (auto team = Session::getTeamInfo()) replaceFieldGuide(*team, reply.fieldGuideInfos);
    });
  } else if (words[0] == "timeskip") {
    if (words.size() < 2) return "<USAGE>  fieldguide timeskip 1";
    auto request = make<CheatFieldGuideTimeSkip>();
    // The check above requires a word here, but one that isn't a number still counts as 1.
    request->add = numberAt(words, 1, 1);
    // The reply arrives after the clock has changed, and with it the week of the guide.
    Request(request, [](auto&) { WindowManager::Invalidate(); });
  }
  return "";
}

static Text achievement(const Words& words) {
  if (words.isEmpty()) return "<USAGE> achievement [ahievementId]";
  auto request = make<CheatAchievement>();
  request->achievementId = parse<int>(words[0]);
  Request(request);
  return "";
}

// --- party and family

static Text party(const Words& words) {
  auto word = lower(words[0]);
  if (word == "create") {
    Request(make<PartyCreate>());
  } else if (word == "leave") {
    Request(make<PartyLeave>());
  } else if (word == "invite") {
    auto request = make<PartyInvite>();
    request->targetId = Session::teamId();
    Request(request);
  } else {
    return "invalid command";
  }
  return "";
}

static Text family(const Words& words) {
  if (words[0] == "divorce") Request(make<CheatDivorce>(), [](auto&) {});
  if (words[0] == "leave.family") Request(make<CheatLeaveFamily>(), [](auto&) {});
  return "";
}

// --- local commands

static Text log(const Words& words) {
  auto word = lower(words[0]);
  if (word != "enable" && word != "disable") return "Unknown";
  MYLOG::SetLogEnabled(word == "enable");
  return word == "enable" ? "Log Enabled" : "Log Disabled";
}

static Text stepLog(const Words& words) { return format("{0}", StepLog::toggle(lower(words[0]))); }

// Needs the content type and the lock type by their enum names; the sub info is optional and
// becomes "0". The record gets a new id and goes directly to the ContentsLockManager without a
// request from here, and the reply shows it as JSON.
static Text contentLock(const Words& words) {
  auto lock = make<ContentsLockInfoScheme>();
  lock->Id = Uid::genUnique();
  lock->contentLockType = parseEnum<ContentLockType>(words[0]);
  lock->lockType = parseEnum<ContentsLockInfoScheme::LockType>(words[1]);
  lock->lockSubInfo = words.get(2, "0");
  ContentsLockManager::Instance->updateLockInfo(lock);
  return JsonSerialize::serializeToJson(*lock);
}

// These first words aren't scenarios: they act immediately, although the reply is still "invalid test name".
static Text test(const Words& words) {
  auto word = lower(words[0]);
  // The error also passes through Console::exec() and execInput(), so the line isn't added to the
  // history and stays in the input field.
  if (word == "exception") throw Error("TEST EXCEPTION");
  if (word == "stop") TestScenarioBase::Stop(false);
  if (word == "reconnect") ReconnectWindow::Show();
  if (word == "loadingpause") LoadingUI::TestLoadingPause = !LoadingUI::TestLoadingPause;
  if (auto client = GameClient::Instance(); client && word == "disconnect") client->Disconnect(DisconnectType::ByError);
  auto type = TestScenarioBase::classes.getIf([&](auto* one) { return lower(TestScenarioBase::nameOf(*one)) == word; });
  if (!type) return "invalid test name";
  // Only opens the window with the options. The scenario itself starts when they are confirmed.
  Console::ShowTestScenarioConfig(TestScenarioBase::Create(*type));
  return word + " test activated ";
}

// --- server commands

// Also called after the server has refused the command, so the arguments may be invalid.
static void setJobLevel(TeamInfo& team, const CheatServerCommand& command) {
  JobType job{};
  int level = 0;
  // Neither argument throws when it is invalid; the client just stays unchanged.
  if (!tryParseEnum(command.arg0, true, job) || !tryParse(command.arg1, level)) return;
  // SetJobExp() takes experience, not a level, so the level is first converted into the total
  // experience that the table gives for it.
  team.team->SetJobExp(job, int(Data::table<LevelTable>()->GetTotalExp("job", level, 0, GradeType::None)));
  WindowManager::Invalidate();
}

// Applies the effect of a server command to the client.
static void applyToClient(TeamInfo& team, const CheatServerCommand& command) {
  if (command.cmd == "rank.savetolast") {
    if (team.arena) team.arena->claimedSeason = 0;
    if (team.showDownSingle) team.showDownSingle->claimedSeason = 0;
  }
  if (command.cmd == "reset.tickets") team.tickets = empty;
  if (command.cmd == "reset.inftower" && team.infTower) team.infTower->SetCleared(0);
  if (command.cmd == "fieldguide.reset") replaceFieldGuide(team, empty);
  if (command.cmd == "joblv") setJobLevel(team, command);
}

static Text server(const Words& words) {
  auto request = make<CheatServerCommand>();
  // Lower case is needed by the comparisons in the callback and in applyToClient().
  request->cmd = lower(words[0]);
  request->arg0 = words.get(1, "");
  request->arg1 = words.get(2, "");
  // The callback holds the request, since the command and its arguments are needed again when the
  // reply arrives.
  Request(request, Callback<CheatServerCommand::Result&>([request](auto& reply) {
            Logger::log(reply.msg);
            Console::AddLog(reply.msg);
            if (request->cmd == "pausebrain") HeroController::Paused = true;
            if (request->cmd == "resumebrain") HeroController::Paused = false;
            if (auto team = Session::getTeamInfo()) applyToClient(*team, *request);
          }));
  return "req.sent";
}

// --- list of commands

static Text scenarioNames() {
  std::string names;
  for (auto* type : TestScenarioBase::classes) names += lower(TestScenarioBase::nameOf(*type)) + ", ";
  return names;
}

// The table is built at the first call, so the text of TEST names the scenario classes known at
// that moment, while test() searches them anew each time. The false at the end of an entry
// disables it.
const std::vector<Command>& all() {
  constexpr auto vehicles = "vehicle [list,add,remove,fatigue]", pets = "pet [list,add,addall,remove,fatigue]",
                 logs = "execute log enable, disable", parties = "party [create|invite|join|leave]",
                 items = "item [list,add,addall,remove,fatigue]",
                 locks = "contentlock contentslocktype [none,lock,disabled] [subinfo]",
                 achievements = "achievement [ahievementId]";
  static const std::vector<Command> commands = {
      {"QUEST", "update questinfo.", "QUEST [init], [setmain] questid, [setprogress] questid val, [adddaily] questid",
       quest},
      {"MOVE", "move my character", "MOVE [-g] pos", move},
      {"kill", "kill monsters", "kill all", kill},
      {"spawn", "spawn monsters", "spawn all", spawn},
      {"vehicle", vehicles, vehicles, vehicle},
      {"pet", pets, pets, pet},
      {"TEST", "execute test scenarios", "TEST " + scenarioNames().str(), test},
      {"LOG", logs, logs, log},
      {"STEPLOG", logs, logs, stepLog},
      {"server", "server cmd arg0 arg1", "server ", server},
      {"PARTY", parties, parties, party},
      {"item", items, items, item},
      {"contentlock", locks, locks, contentLock},
      {"FieldGuide", "FieldGuide [list,reset]", "fieldGuide [list,reset]", fieldGuide},
      {"family", "Family my character", "family divorce", family},
      {"inftowerspawn", "inftowerspawn monsters", "inftowerspawn all", spawnInTower, false},
      {"achievement", achievements, achievements, achievement, false},
  };
  return commands;
}

// Finds the name in any mix of upper and lower case. A disabled command counts as unknown, so
// "inftowerspawn" gives "Command INFTOWERSPAWN not found."
Text doExecuteCommand(const Text& command, const Words& args) {
  for (auto& one : all())
    if (one.isEnabled && equalsIgnoreCase(one.name, command)) return one.execute(args);
  auto word = command.str();
  for (auto& letter : word)
    if (letter >= 'a' && letter <= 'z') letter -= 'a' - 'A';
  return "Command " + word + " not found.";
}

// The line must contain at least one word. Commas and parentheses separate words just as spaces
// do, so "move 3,4" runs move with the arguments 3 and 4.
void executeCommand(const Text& line) {
  Logger::log(line);
  // Logged before the command runs, so its own messages follow this line, which is there even if
  // the command throws.
  Console::AddLog("> " + line.str());
  auto words = split(line, " \t(,)");
  // The reply is logged even when it is empty, so commands that return "" add an empty line.
  Console::AddLog(doExecuteCommand(words[0], Words(words.begin() + 1, words.end())));
}

}  // namespace Kelvo::ConsoleCommands
