/*
 * Lets managers change the running game for tests. Gifts are built as a RewardInfo and pass
 * through granted(), which refuses unknown gifts and full bags before anything is handed over.
 * Console commands arrive as text: runCommand() looks for a hero cheat first, then searches the
 * commands table, and returns a text for the console. Some commands change only the session's
 * character, while others change what players share, such as the clock, the locks, the time scale
 * and the monsters of a field. The list at the end wraps each handler in forManagers.
 */
#include <algorithm>

#include "host/Characters.h"
#include "host/Events.h"
#include "host/fields/Dungeon.h"
#include "host/fields/FlagBattle.h"
#include "host/fields/GlobalField.h"
#include "host/fields/MonsterSpawner.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/progress/AchievementLists.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/InfTowerTables.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/time/TimeUtil.h"

// Commands for managers, who test the game.
namespace host {

// The limit for one command. It bounds loops and gifts whose count comes from the request.
static constexpr int maxAtOnce = 1000;

// --- items

static bool hasRoom(ClientSession& session, const Ref<RewardInfo>& gift) {
  return session.team->checkApplyReward(gift, true) == ApplyRewardResult::Success;
}

// Both refusals come before takeReward(), so a gift is given as a whole or not at all. Callers may
// pass null for something that can't be given. The same gift is returned for the reply.
static Ref<RewardInfo> granted(ClientSession& session, Ref<RewardInfo> gift) {
  if (!gift) throw Refusal("cheat.unknown");
  if (!hasRoom(session, gift)) throw Refusal("insufficient_inventory");
  takeReward(*session.team, gift);
  return gift;
}

static Ref<CheatItem::Result> cheatItem(ClientSession& session, const CheatItem& request) {
  // The count is clamped, not refused: 0 gives one item, and 5000 gives 1000.
  auto gift = Reward::createRewardItem(
      request.type, std::clamp(request.count, 1, maxAtOnce),
      {.strengthen = request.strengthen, .tier = request.tier, .slotNum = request.optionSlotNum});
  // The flags must be set before granted() hands over the items. A null gift is left for granted()
  // to refuse.
  if (gift)
    for (auto& item : gift->items) item->flag |= request.itemFlag;
  auto reply = make<CheatItem::Result>();
  reply->reward = granted(session, gift);
  return reply;
}

static Ref<CheatReward::Result> cheatReward(ClientSession& session, const CheatReward& request) {
  auto preset = Data::row<RewardTable>(request.rewardId);
  auto reply = make<CheatReward::Result>();
  reply->rewards = empty;
  for (int64_t i = 0; i < std::clamp<int64_t>(request.count, 1, maxAtOnce); ++i) {
    // Rolled anew in each round, so the gifts of one command can differ.
    auto gift = rollReward(*session.team, preset);
    // The first gift skips this test, so that granted() refuses the command if not even one fits.
    // Later on, a full bag just ends the loop, and the earlier gifts stay.
    if (i > 0 && !hasRoom(session, gift)) break;  // gives as many as fit
    reply->rewards.add(granted(session, gift));
  }
  return reply;
}

static Ref<CheatPetAdd::Result> cheatPetAdd(ClientSession& session, const CheatPetAdd& request) {
  if (!Data::GetPetData(request.type)) throw Refusal("cheat.unknown");
  auto gift = make<RewardInfo>();
  // All pets go into one gift, so they are given together or, without enough room, not at all.
  for (int i = 0; i < std::clamp(request.count, 1, maxAtOnce); ++i) Reward::doAddPet(*gift, request.type);
  auto reply = make<CheatPetAdd::Result>();
  reply->info = granted(session, gift)->pets;
  return reply;
}

static Ref<CheatPetAddAll::Result> cheatPetAddAll(ClientSession& session, const CheatPetAddAll&) {
  auto gift = make<RewardInfo>();
  // Here, too, a single gift holds everything: if there isn't room for one pet of each type, none
  // is added.
  for (auto [id, row] : Data::table<PetTable>()->GetAll()) Reward::doAddPet(*gift, id);
  auto reply = make<CheatPetAddAll::Result>();
  reply->info = granted(session, gift)->pets;
  return reply;
}

static Ref<CheatVehicleAdd::Result> cheatVehicleAdd(ClientSession& session, const CheatVehicleAdd& request) {
  if (!Data::GetVehicleData(request.type)) throw Refusal("cheat.unknown");
  auto gift = make<RewardInfo>();
  Reward::doAddVehicle(*gift, request.type);
  auto reply = make<CheatVehicleAdd::Result>();
  // The gift was built with a single vehicle, so the first one is all there is to report.
  reply->info = granted(session, gift)->vehicles.first();
  return reply;
}

// The filter is a type, an id, or "all".
static Ref<CheatVehicleRemove::Result> cheatVehicleRemove(ClientSession& session, const CheatVehicleRemove& request) {
  auto reply = make<CheatVehicleRemove::Result>();
  reply->ids = empty;
  for (auto& owned : session.team->vehicleList)
    if (request.filter == "all" || request.filter == owned->type || request.filter == std::to_string(owned->Id))
      reply->ids.add(owned->Id);
  // The ids are collected beforehand, because removing a vehicle changes the list that the loop
  // above runs over.
  for (auto id : reply->ids) session.team->removeVehicle(id);
  return reply;
}

// --- points

// Clients only apply a new level if there is some experience, so the first level has a little, too.
static int64_t setLevel(ClientSession& session, int64_t level) {
  auto& team = *session.team;
  auto& curve = Data::table<GameParameters>()->monsterExpTableId;
  auto levels = Data::table<LevelTable>();
  // A level outside of the table is refused instead of clamped, before anything has changed.
  if (level < 1 || level > levels->GetMaxLevel(curve)) throw Refusal("cheat.nolevel");
  team.team->level = int(level);
  // Level and experience are set together so that they match. If the table gives a total of 0, 1
  // is stored.
  team.team->exp = std::max<int64_t>(1, levels->GetTotalExp(curve, int(level), 0, GradeType::None));
  return team.team->exp;
}

// Turns the request into a gift, which isn't handed over yet. Null stands for types that this
// command can't give, and makes granted() refuse.
static Ref<RewardInfo> pointsFor(const TeamInfo& team, const CheatPoint& request) {
  auto gift = make<RewardInfo>();
  switch (request.type) {
    case RewardType::None:
    case RewardType::Cash:
    case RewardType::Material:
      return nullptr;
    case RewardType::Exp:
      Reward::addExpReward(team, -1, *gift, request.count);
      return gift;
    default:
      break;
  }
  if (request.platform == Platform::None) {
    // A gift holds a difference, so replacing needs the present value: to get from 300 points to
    // 1000, it adds 700, and from 1000 to 300, it adds -700.
    gift->points->Add(request.type, request.replace ? request.count - team.getPoint(request.type) : request.count);
    return gift;
  }
  // With a platform, the count becomes crystals purchased there, whatever other type was
  // requested.
  gift->cashPurchased = make<CashPurchaseInfo>();
  gift->cashPurchased->platform = request.platform;
  gift->cashPurchased->crystal = request.count;
  return gift;
}

static Ref<CheatPoint::Result> cheatPoint(ClientSession& session, const CheatPoint& request) {
  auto reply = make<CheatPoint::Result>();
  // A level isn't part of a gift. It is set directly, and the reply gets an empty reward with the
  // new experience.
  if (request.type == RewardType::Level) {
    reply->exp = setLevel(session, request.count);
    reply->reward = make<RewardInfo>();
  } else {
    reply->reward = granted(session, pointsFor(*session.team, request));
  }
  return reply;
}

// --- quests and goals

static Text changeQuests(TeamInfo& team, const List<Text>& args) {
  // The first word chooses the action. The others are the quest's id, a number for "setprogress"
  // and, as the fourth, "true" for "setmain". The two resets return early, since they need no id.
  auto word = args.get(0, "");
  auto& quests = *team.quest;
  if (word == "init") {
    quests.initQuest();
    return "all quests are reset";
  }
  if (word == "resetweekly") {
    quests.completeds.clear();
    return "the completed quests are reset";
  }
  int id = 0, number = 0;
  tryParse(args.get(1), id);
  tryParse(args.get(2), number);
  auto row = Data::row<QuestTable>(id);
  if (!row) return format("there is no quest {0}", id);
  if (word == "setmain") {
    bool atItsEnd = args.get(3, "") == "true";
    // The present main quests go first, so that the new one doesn't run beside them.
    quests.quests.removeIf([](auto& quest) { return quest->category() == QuestCategory::Main; });
    // Tasks count from 0: with "true", a quest of four tasks starts at task 3, the last one.
    quests.setQuest(make<QuestInfo>(id, atItsEnd ? row->tasks.size() - 1 : 0, 0));
  } else if (word == "adddaily") {
    quests.setQuest(make<QuestInfo>(id, 0, 0));
  } else if (auto quest = word == "setprogress" ? quests.findQuest(id) : nullptr) {
    quest->cur = number;
  } else {
    // Also the answer to "setprogress" if the character doesn't have that quest.
    return "unknown: " + word.str();
  }
  return format("{0} {1}", word, id);
}

static Ref<CheatQuest::Result> cheatQuest(ClientSession& session, const CheatQuest& request) {
  auto reply = make<CheatQuest::Result>();
  // Mistakes in the arguments are reported in the message, so the client gets the present quests
  // in either case.
  reply->msg = changeQuests(*session.team, request.args);
  reply->quests = session.team->quest->quests;
  return reply;
}

// Fills the progress, so that the reward of the next step can be claimed.
static Ref<CheatAchievement::Result> cheatAchievement(ClientSession& session, const CheatAchievement& request) {
  auto goal = Data::row<AchievementTable>(request.achievementId);
  if (!goal) throw Refusal("cheat.unknown");
  // The type of the achievement decides which list holds its progress.
  withAchievements(*session.team, goal->type, [&](auto& goals) {
    int step = goals.getStep(goal->id);
    // After the last step, there is no further requirement to look up.
    if (step >= goal->getStepCount()) throw Refusal("cheat.unknown");
    auto need = int(goal->getReqNum(step));
    // Sets the progress to exactly what the step needs, instead of adding to it: if the step needs
    // 10, it becomes 10, whatever it was.
    goals.setProgress(goal->id, need);
    auto news = make<AchievementSetProgressNotify>();
    news->progress.set(goal->id, need);
    // The reply carries no progress, so the client learns the new value from this message.
    session.Send(news);
  });
  return make<CheatAchievement::Result>();
}

static Ref<CheatFieldGuideClear::Result> cheatFieldGuideClear(ClientSession& session,
                                                              const CheatFieldGuideClear& request) {
  auto reply = make<CheatFieldGuideClear::Result>();
  reply->fieldGuideInfo = session.team->fieldGuideInfo->ClearMission(session.team->Id(), request.id);
  // A null result means that the mission couldn't be cleared, and becomes a refusal instead of an
  // empty reply.
  if (!reply->fieldGuideInfo) throw Refusal("cheat.unknown");
  return reply;
}

static Ref<CheatFieldGuideReset::Result> cheatFieldGuideReset(ClientSession& session, const CheatFieldGuideReset&) {
  session.team->fieldGuideInfo->Reset();
  return make<CheatFieldGuideReset::Result>();
}

// --- the clock, shared by all players

static Text moveClock(Host& host, int64_t ticks) {
  // Replaces the present offset. A caller that wants to move on from it must add clockOffset()
  // itself.
  TimeUtil::GetTickProvider()->SetTestTick(ticks);
  auto news = make<TimeSync::TestTickNotify>();
  news->testTick = ticks;
  // The clock is shared, so every client must learn the new offset, not only the manager's.
  host.sendToAll(news);
  return "the server's time is " + toText(TimeUtil::Now().clock());
}

static int64_t clockOffset() { return TimeUtil::GetTickProvider()->GetTestTick(); }

static Ref<CheatFieldGuideTimeSkip::Result> cheatFieldGuideTimeSkip(ClientSession& session,
                                                                    const CheatFieldGuideTimeSkip& request) {
  constexpr int days = 7, maxWeeks = 1000;
  // Moves by whole weeks from the present offset: 2 adds 14 days, and -1 goes back by 7. The limit
  // applies to one command, so repeated ones add up.
  moveClock(session.host, clockOffset() + std::clamp(request.add, -maxWeeks, maxWeeks) * days * ticksPerDay);
  return make<CheatFieldGuideTimeSkip::Result>();
}

// --- the field

// A cheat for the hero, active until the hero dies or leaves the field.
struct HeroCheat {
  std::string_view name;
  // toggleCheat() finds and removes the state by this id, so each cheat needs its own.
  uint64_t uid;
  MonsterStateType type = MonsterStateType::None;
  MonsterAbilityType ability = MonsterAbilityType::None;
  // Only used together with an ability.
  float amount = 0;
};
static constexpr float cooldownsOfASecond = 1'000'000;
// The first two work through the type of the state, the other two through an ability with an
// amount.
static constexpr HeroCheat heroCheats[] = {
    {"dontkillme", 1, MonsterStateType::Immune},
    {"onepunch", 2, MonsterStateType::OnePunch},
    {"nocooltime", 3, MonsterStateType::None, MonsterAbilityType::CooltimeReduce, cooldownsOfASecond},
    {"nompuse", 4, MonsterStateType::None, MonsterAbilityType::ReduceMPCost, 1},
};

// Toggles the cheat, and returns whether it is now active.
static bool toggleCheat(Monster& hero, const HeroCheat& cheat) {
  // The states of the hero are the only record of active cheats, so nothing has to be reset when
  // the hero is gone.
  bool had = hero.states.getAllState().any([&](auto& state) { return state->id() == cheat.uid; });
  LegacyState state{.uid = cheat.uid, .type = cheat.type, .isGood = true};
  if (cheat.ability != MonsterAbilityType::None)
    state.units = {make<SkillBuffUnit>(cheat.ability, Amount::Point(cheat.amount))};
  had ? hero.states.removeStates({cheat.uid}) : hero.addLegacyState(state);
  return !had;
}
static const HeroCheat* findHeroCheat(const Text& name) {
  // Null means that the name isn't a hero cheat, so callers can go on and try their other words.
  auto* found = std::ranges::find(heroCheats, name.view(), &HeroCheat::name);
  return found == std::end(heroCheats) ? nullptr : found;
}

static Ref<CheatKillMonster::Result> cheatKillMonster(ClientSession& session, const CheatKillMonster& request) {
  auto& hero = session.hero();
  if (auto* cheat = findHeroCheat(request.arg)) {
    toggleCheat(hero, *cheat);
  } else if (request.arg == "allenemy") {
    // isEnemy() spares the hero and its allies, which are in the same world.
    for (auto& unit : hero.world().all<Monster>())
      if (hero.isEnemy(unit.get())) session.field->kill(*unit, hero);
  } else {
    throw Refusal("cheat.unknown");
  }
  return make<CheatKillMonster::Result>();
}

// Spawns the monsters one by one and returns the id of the last one. Needs a hero, whose position
// is used if the request has none.
static uint64_t call(ClientSession& session, const ISpawnInfoData& kind, int level, int count,
                     const std::optional<Vec3>& at) {
  auto& hero = session.hero();
  auto& field = *session.field;
  auto place = at ? Vec3::ToVector3(*at) : hero.getPos();
  uint64_t last = 0;
  constexpr int maxCount = 50;
  // The count is clamped to between 1 and 50, so `last` is always set when the loop ends.
  for (int i = 0; i < std::clamp(count, 1, maxCount); ++i) {
    auto point = make<SpawnPointData>();
    // Outside of a dungeon there are no areas to choose from, so 0 is used.
    point->area = field.dungeon() ? field.dungeon()->area() : 0;
    // A place where nobody can walk is replaced by the hero's position, so that the monsters can
    // be reached.
    point->pos = Vec3(hero.world().isMovable(place) ? place : hero.getPos());
    // The id is created here and not left to the spawner, so that it can be returned.
    point->monsterUid = last = MonsterIdGenerator::create(false, 0);
    field.spawner().spawnOnce(kind, level, point);
  }
  return last;
}

static Ref<CheatSpawnMonster::Result> cheatSpawnMonster(ClientSession& session, const CheatSpawnMonster& request) {
  auto kind = Data::row<SpawnInfoTable>(request.spawnInfoId);
  if (!kind) throw Refusal("cheat.unknown");
  auto reply = make<CheatSpawnMonster::Result>();
  reply->monsterUid = call(session, *kind, -1, request.count, request.pos);
  return reply;
}

static void cheatInfTowerSpawnMonster(ClientSession& session, const CheatInfTowerSpawnMonster& request) {
  auto group = Data::row<InfTowerSpawnInfoTable>(request.groupId);
  // A group has separate entries for the races. An unknown group and a race without an entry end
  // in the same refusal.
  auto kind = group ? group->infos.getIf([&](auto& info) { return info->race == request.raceType; }) : nullptr;
  if (!kind) throw Refusal("cheat.unknown");
  call(session, *kind, std::max(1, request.level), request.count, request.pos);
}

// --- console commands

struct Arguments {
  // Both stay text until a command parses them. If that fails, runCommand() turns the error into
  // the answer.
  Text first, second;
};

// Locks or unlocks a feature or a map for all players.
static Text lock(Host& host, ContentLockType type, const Text& part, const Text& kind) {
  auto info = make<ContentsLockInfoScheme>();
  info->contentLockType = type;
  info->lockSubInfo = part;
  info->lockType = parseEnum<ContentsLockInfoScheme::LockType>(kind);
  // A kind without a name is reported before the locks are touched or anyone is told.
  if (nameOf(info->lockType).empty()) return "unknown lock type: " + kind.str();
  // Removes an earlier lock with the same key, so that a new one replaces it. For the type None,
  // this is already the whole unlocking.
  host.locks.removeIf([&](auto& known) { return known->getSearchKey() == info->getSearchKey(); });
  Ref<NetMsgResult> news;
  // Unlocking is sent as a message of its own and isn't stored, so the list holds only what is
  // locked.
  if (info->lockType == ContentsLockInfoScheme::LockType::None) {
    auto open = make<ContentsUnLock>();
    open->lockInfo = info;
    news = open;
  } else {
    host.locks.add(info);
    auto closed = make<ContentsLock>();
    closed->lockInfo = info;
    news = closed;
  }
  host.sendToAll(news);
  return format("{0} {1}: {2}", type, part, info->lockType);
}

static Text contentLock(ClientSession& session, const Arguments& args) {
  return lock(session.host, parseEnum<ContentLockType>(args.first), "0", args.second);
}
static Text mapLock(ClientSession& session, const Arguments& args) {
  // A lock is stored and sent to all players, so an id without a map has to be caught here.
  if (!Data::row<FieldTable>(args.first)) return "there is no map " + args.first.str();
  return lock(session.host, ContentLockType::Map, args.first, args.second);
}

static Text setJobLevel(ClientSession& session, const Arguments& args) {
  auto job = parseEnum<JobType>(args.first);
  int level = parse<int>(args.second);
  auto levels = Data::table<LevelTable>();
  if (level < 1 || level > levels->GetMaxLevel("job")) throw Refusal("cheat.nolevel");
  // The job's level follows from its experience, so the total for the level is stored. The answer
  // reads the level back and thus shows what the character really has.
  session.team->team->SetJobExp(job, int(levels->GetTotalExp("job", level, 0, GradeType::None)));
  return format("{0}: {1}", job, session.team->team->GetJobLevel(job));
}

static Text setTimeScale(ClientSession& session, const Arguments& args) {
  constexpr float maxScale = 10;  // at a higher scale, a frame would be longer than an attack
  float scale = parse<float>(args.first);
  // Written as a negation so that NaN is refused as well: each comparison with it is false.
  if (!(scale > 0 && scale <= maxScale)) return "invalid time scale: " + args.first.str();
  session.host.setTimeScale(scale);
  return "the time scale is " + toText(scale);
}

// Ends the running border field, so that the next player begins a new one. Ignores the argument, since there is only
// one such field.
static Text openGlobalField(ClientSession& session, const Arguments&) {
  auto& fields = Data::table<FieldTable>()->globalFieldDatas;
  if (fields.isEmpty()) return "there is no border field";
  // If no such field is running, there is nothing to end, and the answer is still right.
  if (auto* running = session.host.findField(fields.first()->id, 0)) running->globalField()->end();
  return "the next player begins a new border field";
}

static Text raiseGuildLevel(ClientSession& session, const Arguments&) {
  auto& guild = session.host.guilds.requireRank(session.team->Id(), GuildSchema::MemberType::Member);
  auto& info = *guild.info;
  auto levels = Data::table<LevelTable>();
  // Must come first, because there is no total to look up for a level above the highest.
  if (info.Level >= levels->GetMaxLevel("guild")) return "the guild has the highest level";
  // AddExp() takes a difference: if the next level needs 1000 in total and the guild has 640, it
  // gets 360.
  info.AddExp(int(levels->GetTotalExp("guild", info.Level + 1, 0, GradeType::None)) - info.Exp());
  // The level is read after the experience was added, so that the news and the answer name the new
  // one.
  session.host.guilds.addNews(guild, GuildNewsType::GuildLevelUp, "", info.Level);
  return format("the guild has level {0}", info.Level);
}

static Text addGuildStones(ClientSession& session, const Arguments& args) {
  auto& guild = session.host.guilds.requireRank(session.team->Id(), GuildSchema::MemberType::Member);
  // Negative numbers are allowed, too, to take stones away: -5000 becomes -1000.
  session.host.guilds.addStones(guild, std::clamp(parse<int>(args.first), -maxAtOnce, maxAtOnce));
  return format("the guild has {0} stones", guild.info->info->skylight);
}

static Text inspect(ClientSession& session, const Arguments& args) {
  // The argument is a character's id. Only characters of accounts are found, so null is reported
  // as one that the server controls.
  auto team = session.host.accounts.character(parse<uint64_t>(args.first));
  return team ? format("{0}, {1}, level {2}, in {3}", team->Name(), team->raceType, team->level(),
                       team->team->savedFieldId)
              : Text("this character is controlled by the server");
}

// Instantiated once for each of the two commands. The switch belongs to the spawner of the field,
// so it affects everyone there.
template <bool paused>
static Text pauseMonsters(ClientSession& session, const Arguments&) {
  // The result isn't needed. The call makes a hero the precondition before the field is used.
  session.hero();
  session.field->spawner().paused = paused;
  return paused ? "the monsters are paused" : "the monsters act again";
}

// The console commands. A name has to match exactly. `run` is a plain function pointer, so the
// lambdas can't capture anything and get all they need as arguments.
static constexpr struct {
  std::string_view name;
  Text (*run)(ClientSession&, const Arguments&);
} commands[] = {
    {"time.add",
     [](ClientSession& session, const Arguments& args) {
       // Adds to the present offset: two times 60 makes 120 seconds. A negative number goes back.
       return moveClock(session.host, clockOffset() + parse<int>(args.first) * ticksPerSecond);
     }},
    {"time.set",
     [](ClientSession& session, const Arguments& args) {
       // Replaces the offset instead: 60 makes 60 seconds, whatever was set before.
       return moveClock(session.host, parse<int>(args.first) * ticksPerSecond);
     }},
    {"time.clear", [](ClientSession& session, const Arguments&) { return moveClock(session.host, 0); }},
    {"timescale", setTimeScale},
    {"contentlock", contentLock},
    {"maplock", mapLock},
    {"joblv", setJobLevel},
    {"inspect", inspect},
    {"pausebrain", pauseMonsters<true>},
    {"resumebrain", pauseMonsters<false>},
    {"reset.tickets",
     [](ClientSession& session, const Arguments&) -> Text {
       session.team->tickets = empty;
       return "all tickets are available again";
     }},
    {"reset.inftower",
     [](ClientSession& session, const Arguments&) -> Text {
       // The record of the tower may be missing, and then there is nothing to reset.
       if (session.team->infTower) session.team->infTower->SetCleared(0);
       return "the tower starts at the first floor";
     }},
    {"fieldguide.reset",
     [](ClientSession& session, const Arguments&) -> Text {
       session.team->fieldGuideInfo->Reset();
       return "the field guide is reset";
     }},
    {"rank.savetolast",
     [](ClientSession& session, const Arguments&) -> Text {
       // Forgets which season was claimed last. Either record may be missing, so each is tested by
       // itself.
       if (auto& arena = session.team->arena) arena->claimedSeason = 0;
       if (auto& duels = session.team->showDownSingle) duels->claimedSeason = 0;
       return "the rewards of the season can be claimed";
     }},
    {"arena.endseason",
     [](ClientSession& session, const Arguments&) -> Text {
       // Ends the week in the host's rankings, while the claim below is reopened only for this
       // character.
       session.host.rankings.endWeek();
       if (auto& arena = session.team->arena) arena->claimedSeason = 0;
       return "the season of the arena has ended";
     }},
    {"guildlevelup", raiseGuildLevel},
    {"guildskylight", addGuildStones},
    {"reloadtestevents",
     [](ClientSession& session, const Arguments&) -> Text {
       Events::announce(session.host);
       return "all events are sent again";
     }},
    {"createtestevent",
     [](ClientSession& session, const Arguments&) -> Text {
       Events::createTest(session.host);
       return "an event for a test begins";
     }},
    {"cleartestevents",
     [](ClientSession& session, const Arguments&) -> Text {
       Events::endTests(session.host);
       return "the events for tests have ended";
     }},
    {"spawnfieldboss",
     [](ClientSession& session, const Arguments&) -> Text {
       session.hero();
       session.field->spawner().respawnBosses();
       return "the bosses of this field respawn";
     }},
    {"castlebattle.nextphase",
     [](ClientSession& session, const Arguments&) -> Text {
       // The siege belongs to the host, so its phase changes for all guilds.
       session.host.guildBattles.nextCastlePhase();
       return format("the castle siege is in the phase {0}", session.host.guildBattles.siege().phase);
     }},
    {"guildpvp.nextphase",
     [](ClientSession& session, const Arguments&) -> Text {
       session.host.guildBattles.nextSeasonPhase();
       return format("the guild season is in the phase {0}", session.host.guildBattles.season().phase);
     }},
    {"guildpvp.endbattle",
     [](ClientSession& session, const Arguments&) -> Text {
       // Casting null gives null, so a missing field, a field without a dungeon and another kind
       // of dungeon all lead to the same answer.
       auto* battle = dynamic_cast<FlagBattle*>(session.field ? session.field->dungeon() : nullptr);
       if (!battle) return "this isn't a flag battle";
       battle->endNow();
       return "the flag battle ends with the present score";
     }},
    {"globalserver.open", openGlobalField},
    {"raid",
     [](ClientSession& session, const Arguments& args) -> Text {
       auto& guild = session.host.guilds.requireRank(session.team->Id(), GuildSchema::MemberType::Member);
       // The argument is a percentage: 25 is passed on as 0.25.
       session.host.guildBattles.damageAllBosses(guild, float(parse<int>(args.first)) / 100);
       return "the bosses of the guild's raids have lost health";
     }},
    {"nofatigue",
     [](ClientSession& session, const Arguments&) -> Text {
       // Takes off the highest possible fatigue, so the present value needn't be known.
       session.field->reduceFatigue(session.hero().getUid(), Data::table<GameParameters>()->fatigueMax);
       return "the hero is rested";
     }},
};

static Text runCommand(ClientSession& session, const CheatServerCommand& command) {
  // Hero cheats are tried first, so a command with the same name would never run.
  if (auto* cheat = findHeroCheat(command.cmd))
    return format("{0}: {1}", command.cmd, toggleCheat(session.hero(), *cheat) ? "on" : "off");
  // The type of the table's entries has no name, so it is derived from the table to reach the
  // member.
  auto* found = std::ranges::find(commands, command.cmd.view(), &std::remove_reference_t<decltype(*commands)>::name);
  if (found == std::end(commands)) return "unknown: " + command.cmd.str();
  try {
    return found->run(session, {command.arg0, command.arg1});
  } catch (const Refusal&) {
    // Refusals go on to the client as in other handlers. Only other errors, such as a number that
    // can't be parsed, become text for the console.
    throw;
  } catch (const Error& wrong) {  // an argument is missing or invalid
    return wrong.what();
  }
}

static Ref<CheatServerCommand::Result> cheatServerCommand(ClientSession& session, const CheatServerCommand& request) {
  auto reply = make<CheatServerCommand::Result>();
  reply->msg = runCommand(session, request);
  return reply;
}

Handlers cheatHandlers() {
  // forManagers is applied to each handler separately, so a new cheat has to be wrapped here as
  // well.
  return handlers<forManagers<cheatItem>, forManagers<cheatReward>, forManagers<cheatPetAdd>,
                  forManagers<cheatPetAddAll>, forManagers<cheatVehicleAdd>, forManagers<cheatVehicleRemove>,
                  forManagers<cheatPoint>, forManagers<cheatQuest>, forManagers<cheatAchievement>,
                  forManagers<cheatFieldGuideClear>, forManagers<cheatFieldGuideReset>,
                  forManagers<cheatFieldGuideTimeSkip>, forManagers<cheatKillMonster>, forManagers<cheatSpawnMonster>,
                  forManagers<cheatInfTowerSpawnMonster>, forManagers<cheatServerCommand>>();
}

}  // namespace host
