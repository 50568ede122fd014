#include <algorithm>

#include "host/Characters.h"
#include "host/fields/Dungeon.h"
#include "host/fields/Wildlife.h"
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
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/progress/GoalLists.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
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

static constexpr int mostAtOnce = 1000;

// --- items

static bool hasRoom(Visitor& visitor, const Ref<RewardInfo>& gift) {
  return visitor.team->checkApplyReward(gift, true) == ApplyRewardResult::Success;
}

static Ref<RewardInfo> granted(Visitor& visitor, Ref<RewardInfo> gift) {
  if (!gift) throw Refusal("cheat.unknown");
  if (!hasRoom(visitor, gift)) throw Refusal("insufficient_inventory");
  takeReward(*visitor.team, gift);
  return gift;
}

static Ref<CheatItem::Result> cheatItem(Visitor& visitor, const CheatItem& request) {
  auto gift = Reward::createRewardItem(
      request.type, std::clamp(request.count, 1, mostAtOnce),
      {.strengthen = request.strengthen, .tier = request.tier, .slotNum = request.optionSlotNum});
  if (gift)
    for (auto& item : gift->items) item->flag |= request.itemFlag;
  auto reply = make<CheatItem::Result>();
  reply->reward = granted(visitor, gift);
  return reply;
}

static Ref<CheatReward::Result> cheatReward(Visitor& visitor, const CheatReward& request) {
  auto preset = Data::row<RewardTable>(request.rewardId);
  auto reply = make<CheatReward::Result>();
  reply->rewards = empty;
  for (int64_t i = 0; i < std::clamp<int64_t>(request.count, 1, mostAtOnce); ++i) {
    auto gift = Reward::createRewardInfo(Reward::randomStatic(), *visitor.team, -1, {}, preset);
    if (i > 0 && !hasRoom(visitor, gift)) break;  // gives as many as fit
    reply->rewards.add(granted(visitor, gift));
  }
  return reply;
}

static Ref<CheatPetAdd::Result> cheatPetAdd(Visitor& visitor, const CheatPetAdd& request) {
  if (!Data::GetPetData(request.type)) throw Refusal("cheat.unknown");
  auto gift = make<RewardInfo>();
  for (int i = 0; i < std::clamp(request.count, 1, mostAtOnce); ++i) Reward::doAddPet(*gift, request.type);
  auto reply = make<CheatPetAdd::Result>();
  reply->info = granted(visitor, gift)->pets;
  return reply;
}

static Ref<CheatPetAddAll::Result> cheatPetAddAll(Visitor& visitor, const CheatPetAddAll&) {
  auto gift = make<RewardInfo>();
  for (auto [id, row] : Data::table<PetTable>()->GetAll()) Reward::doAddPet(*gift, id);
  auto reply = make<CheatPetAddAll::Result>();
  reply->info = granted(visitor, gift)->pets;
  return reply;
}

static Ref<CheatVehicleAdd::Result> cheatVehicleAdd(Visitor& visitor, const CheatVehicleAdd& request) {
  if (!Data::GetVehicleData(request.type)) throw Refusal("cheat.unknown");
  auto gift = make<RewardInfo>();
  Reward::doAddVehicle(*gift, request.type);
  auto reply = make<CheatVehicleAdd::Result>();
  reply->info = granted(visitor, gift)->vehicles.first();
  return reply;
}

// The filter is a type, an id, or "all".
static Ref<CheatVehicleRemove::Result> cheatVehicleRemove(Visitor& visitor, const CheatVehicleRemove& request) {
  auto reply = make<CheatVehicleRemove::Result>();
  reply->ids = empty;
  for (auto& owned : visitor.team->vehicleList)
    if (request.filter == "all" || request.filter == owned->type || request.filter == std::to_string(owned->Id))
      reply->ids.add(owned->Id);
  for (auto id : reply->ids) visitor.team->removeVehicle(id);
  return reply;
}

// --- points

// Clients only apply a new level if there is some experience, so the first level has a little, too.
static int64_t setLevel(Visitor& visitor, int64_t level) {
  auto& team = *visitor.team;
  auto& curve = Data::table<GameParameters>()->monsterExpTableId;
  auto levels = Data::table<LevelTable>();
  if (level < 1 || level > levels->GetMaxLevel(curve)) throw Refusal("cheat.nolevel");
  team.team->level = int(level);
  team.team->exp = std::max<int64_t>(1, levels->GetTotalExp(curve, int(level), 0, GradeType::None));
  return team.team->exp;
}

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
    gift->points->Add(request.type, request.replace ? request.count - team.getPoint(request.type) : request.count);
    return gift;
  }
  gift->cashPurchased = make<CashPurchaseInfo>();
  gift->cashPurchased->platform = request.platform;
  gift->cashPurchased->crystal = request.count;
  return gift;
}

static Ref<CheatPoint::Result> cheatPoint(Visitor& visitor, const CheatPoint& request) {
  auto reply = make<CheatPoint::Result>();
  if (request.type == RewardType::Level) {
    reply->exp = setLevel(visitor, request.count);
    reply->reward = make<RewardInfo>();
  } else {
    reply->reward = granted(visitor, pointsFor(*visitor.team, request));
  }
  return reply;
}

// --- quests and goals

static Text changeQuests(TeamInfo& team, const List<Text>& args) {
  auto word = args.get(0, "");
  auto& quests = *team.quest;
  if (word == "init") {
    quests.initQuest();
    return "the story begins";
  }
  if (word == "resetweekly") {
    quests.completeds.clear();
    return "all can be done again";
  }
  int id = 0, number = 0;
  tryParse(args.get(1), id);
  tryParse(args.get(2), number);
  auto row = Data::row<QuestTable>(id);
  if (!row) return format("there is no quest {0}", id);
  if (word == "setmain") {
    bool atItsEnd = args.get(3, "") == "true";
    quests.quests.removeIf([](auto& quest) { return quest->category() == QuestCategory::Main; });
    quests.setQuest(make<QuestInfo>(id, atItsEnd ? row->tasks.size() - 1 : 0, 0));
  } else if (word == "adddaily") {
    quests.setQuest(make<QuestInfo>(id, 0, 0));
  } else if (auto quest = word == "setprogress" ? quests.findQuest(id) : nullptr) {
    quest->cur = number;
  } else {
    return "unknown: " + word.str();
  }
  return format("{0} {1}", word, id);
}

static Ref<CheatQuest::Result> cheatQuest(Visitor& visitor, const CheatQuest& request) {
  auto reply = make<CheatQuest::Result>();
  reply->msg = changeQuests(*visitor.team, request.args);
  reply->quests = visitor.team->quest->quests;
  return reply;
}

// Fills the progress, so that the reward of the next step can be claimed.
static Ref<CheatAchievement::Result> cheatAchievement(Visitor& visitor, const CheatAchievement& request) {
  auto goal = Data::row<AchievementTable>(request.achievementId);
  if (!goal) throw Refusal("cheat.unknown");
  withGoals(*visitor.team, goal->type, [&](auto& goals) {
    int step = goals.getStep(goal->id);
    if (step >= goal->getStepCount()) throw Refusal("cheat.unknown");
    auto need = int(goal->getReqNum(step));
    goals.setProgress(goal->id, need);
    auto news = make<AchievementSetProgressNotify>();
    news->progress.set(goal->id, need);
    visitor.Send(news);
  });
  return make<CheatAchievement::Result>();
}

static Ref<CheatFieldGuideClear::Result> cheatFieldGuideClear(Visitor& visitor, const CheatFieldGuideClear& request) {
  auto reply = make<CheatFieldGuideClear::Result>();
  reply->fieldGuideInfo = visitor.team->fieldGuideInfo->ClearMission(visitor.team->Id(), request.id);
  if (!reply->fieldGuideInfo) throw Refusal("cheat.unknown");
  return reply;
}

static Ref<CheatFieldGuideReset::Result> cheatFieldGuideReset(Visitor& visitor, const CheatFieldGuideReset&) {
  visitor.team->fieldGuideInfo->Reset();
  return make<CheatFieldGuideReset::Result>();
}

// --- the clock, shared by all players

static Text moveClock(Host& host, int64_t ticks) {
  TimeUtil::GetTickProvider()->SetTestTick(ticks);
  auto news = make<TimeSync::TestTickNotify>();
  news->testTick = ticks;
  host.tellAll(news);
  return "now it is " + toText(TimeUtil::Now().clock());
}

static int64_t clockIsAhead() { return TimeUtil::GetTickProvider()->GetTestTick(); }

static Ref<CheatFieldGuideTimeSkip::Result> cheatFieldGuideTimeSkip(Visitor& visitor,
                                                                    const CheatFieldGuideTimeSkip& request) {
  constexpr int days = 7, mostWeeks = 1000;
  moveClock(visitor.host, clockIsAhead() + std::clamp(request.add, -mostWeeks, mostWeeks) * days * ticksPerDay);
  return make<CheatFieldGuideTimeSkip::Result>();
}

// --- the field

// A cheat for the hero, active until the hero dies or leaves the field.
struct Ease {
  std::string_view name;
  uint64_t uid;
  MonsterStateType type = MonsterStateType::None;
  MonsterAbilityType ability = MonsterAbilityType::None;
  float amount = 0;
};
static constexpr float cooldownsOfASecond = 1'000'000;
static constexpr Ease eases[] = {
    {"dontkillme", 1, MonsterStateType::Immune},
    {"onepunch", 2, MonsterStateType::OnePunch},
    {"nocooltime", 3, MonsterStateType::None, MonsterAbilityType::CooltimeReduce, cooldownsOfASecond},
    {"nompuse", 4, MonsterStateType::None, MonsterAbilityType::ReduceMPCost, 1},
};

// Toggles the cheat, and returns whether it is now active.
static bool switchEase(Monster& hero, const Ease& ease) {
  bool had = hero.states.getAllState().any([&](auto& state) { return state->id() == ease.uid; });
  LegacyState state{.uid = ease.uid, .type = ease.type, .isGood = true};
  if (ease.ability != MonsterAbilityType::None)
    state.units = {make<SkillBuffUnit>(ease.ability, Amount::Point(ease.amount))};
  had ? hero.states.removeStates({ease.uid}) : hero.addLegacyState(state);
  return !had;
}
static const Ease* easeNamed(const Text& name) {
  auto* found = std::ranges::find(eases, name.view(), &Ease::name);
  return found == std::end(eases) ? nullptr : found;
}

static Ref<CheatKillMonster::Result> cheatKillMonster(Visitor& visitor, const CheatKillMonster& request) {
  auto& hero = visitor.hero();
  if (auto* ease = easeNamed(request.arg)) {
    switchEase(hero, *ease);
  } else if (request.arg == "allenemy") {
    List<Ref<Monster>> enemies = empty;
    for (int i = 0; i < hero.world().getEntityCount(); ++i)
      if (auto unit = hero.world().getEntity(i).as<Monster>(); unit && hero.isEnemy(unit.get())) enemies.add(unit);
    for (auto& unit : enemies) visitor.field->strike(*unit, hero);
  } else {
    throw Refusal("cheat.unknown");
  }
  return make<CheatKillMonster::Result>();
}

static uint64_t call(Visitor& visitor, const ISpawnInfoData& kind, int level, int count,
                     const std::optional<Vec3>& at) {
  auto& hero = visitor.hero();
  auto& field = *visitor.field;
  auto place = at ? Vec3::ToVector3(*at) : hero.getPos();
  uint64_t last = 0;
  constexpr int most = 50;
  for (int i = 0; i < std::clamp(count, 1, most); ++i) {
    auto point = make<SpawnPointData>();
    point->area = field.dungeon() ? field.dungeon()->area() : 0;
    point->pos = Vec3(hero.world().isMovable(place) ? place : hero.getPos());
    point->monsterUid = last = MonsterIdGenerator::create(false, 0);
    field.wildlife().send(kind, level, point);
  }
  return last;
}

static Ref<CheatSpawnMonster::Result> cheatSpawnMonster(Visitor& visitor, const CheatSpawnMonster& request) {
  auto kind = Data::row<SpawnInfoTable>(request.spawnInfoId);
  if (!kind) throw Refusal("cheat.unknown");
  auto reply = make<CheatSpawnMonster::Result>();
  reply->monsterUid = call(visitor, *kind, -1, request.count, request.pos);
  return reply;
}

static void cheatInfTowerSpawnMonster(Visitor& visitor, const CheatInfTowerSpawnMonster& request) {
  auto group = Data::row<InfTowerSpawnInfoTable>(request.groupId);
  auto kind = group ? group->infos.getIf([&](auto& info) { return info->race == request.raceType; }) : nullptr;
  if (!kind) throw Refusal("cheat.unknown");
  call(visitor, *kind, std::max(1, request.level), request.count, request.pos);
}

// --- console commands

struct Words {
  Text first, second;
};

// Locks or unlocks a feature or a map for all players.
static Text lock(Host& host, ContentLockType type, const Text& part, const Text& kind) {
  auto info = make<ContentsLockInfoScheme>();
  info->contentLockType = type;
  info->lockSubInfo = part;
  info->lockType = parseEnum<ContentsLockInfoScheme::LockType>(kind);
  if (nameOf(info->lockType).empty()) return "there is no such lock: " + kind.str();
  host.locks.removeIf([&](auto& known) { return known->getSearchKey() == info->getSearchKey(); });
  Ref<NetMsgResult> news;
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
  host.tellAll(news);
  return format("{0} {1}: {2}", type, part, info->lockType);
}

static Text contentLock(Visitor& visitor, const Words& words) {
  return lock(visitor.host, parseEnum<ContentLockType>(words.first), "0", words.second);
}
static Text mapLock(Visitor& visitor, const Words& words) {
  if (!Data::row<FieldTable>(words.first)) return "there is no map " + words.first.str();
  return lock(visitor.host, ContentLockType::Map, words.first, words.second);
}

static Text setJobLevel(Visitor& visitor, const Words& words) {
  auto job = parseEnum<JobType>(words.first);
  int level = parse<int>(words.second);
  auto levels = Data::table<LevelTable>();
  if (level < 1 || level > levels->GetMaxLevel("job")) throw Refusal("cheat.nolevel");
  visitor.team->team->SetJobExp(job, int(levels->GetTotalExp("job", level, 0, GradeType::None)));
  return format("{0}: {1}", job, visitor.team->team->GetJobLevel(job));
}

static Text setTimeScale(Visitor& visitor, const Words& words) {
  constexpr float fastest = 10;  // at a higher scale, a frame would be longer than an attack
  float scale = parse<float>(words.first);
  if (!(scale > 0 && scale <= fastest)) return "time can't run at " + words.first.str();
  visitor.host.setTimeScale(scale);
  return "time runs at " + toText(scale);
}

static Text inspect(Visitor& visitor, const Words& words) {
  auto team = visitor.host.accounts.character(parse<uint64_t>(words.first));
  return team ? format("{0}, {1}, level {2}, in {3}", team->Name(), team->raceType, team->level(),
                       team->team->savedFieldId)
              : Text("he is played by the server");
}

template <bool asleep>
static Text letSleep(Visitor& visitor, const Words&) {
  visitor.hero();
  visitor.field->wildlife().asleep = asleep;
  return asleep ? "nobody thinks" : "all think again";
}

static constexpr struct {
  std::string_view name;
  Text (*obey)(Visitor&, const Words&);
} words[] = {
    {"time.add",
     [](Visitor& visitor, const Words& words) {
       return moveClock(visitor.host, clockIsAhead() + parse<int>(words.first) * ticksPerSecond);
     }},
    {"time.set", [](Visitor& visitor,
                    const Words& words) { return moveClock(visitor.host, parse<int>(words.first) * ticksPerSecond); }},
    {"time.clear", [](Visitor& visitor, const Words&) { return moveClock(visitor.host, 0); }},
    {"timescale", setTimeScale},
    {"contentlock", contentLock},
    {"maplock", mapLock},
    {"joblv", setJobLevel},
    {"inspect", inspect},
    {"pausebrain", letSleep<true>},
    {"resumebrain", letSleep<false>},
    {"reset.tickets",
     [](Visitor& visitor, const Words&) -> Text {
       visitor.team->tickets = empty;
       return "all tickets are there again";
     }},
    {"reset.inftower",
     [](Visitor& visitor, const Words&) -> Text {
       if (visitor.team->infTower) visitor.team->infTower->SetCleared(0);
       return "the tower begins at the bottom";
     }},
    {"fieldguide.reset",
     [](Visitor& visitor, const Words&) -> Text {
       visitor.team->fieldGuideInfo->Reset();
       return "the field guide is empty";
     }},
    {"rank.savetolast",
     [](Visitor& visitor, const Words&) -> Text {
       if (auto& arena = visitor.team->arena) arena->claimedSeason = 0;
       if (auto& duels = visitor.team->showDownSingle) duels->claimedSeason = 0;
       return "the rewards of the season can be claimed";
     }},
    {"spawnfieldboss",
     [](Visitor& visitor, const Words&) -> Text {
       visitor.hero();
       visitor.field->wildlife().callBosses();
       return "the bosses of this field come";
     }},
    {"castlebattle.nextphase",
     [](Visitor& visitor, const Words&) -> Text {
       visitor.host.guildBattles.nextCastlePhase();
       return "the castles are a phase further";
     }},
    {"guildpvp.nextphase",
     [](Visitor& visitor, const Words&) -> Text {
       visitor.host.guildBattles.nextSeasonPhase();
       return "the season of the guilds is a phase further";
     }},
    {"raid",
     [](Visitor& visitor, const Words& words) -> Text {
       auto& guild = visitor.host.guilds.ledBy(visitor.team->Id(), GuildSchema::MemberType::Member);
       visitor.host.guildBattles.strikeAll(guild, float(parse<int>(words.first)) / 100);
       return "the guild has struck its bosses";
     }},
    {"nofatigue", [](Visitor&, const Words&) -> Text { return "nobody gets tired here"; }},
};

static Text obey(Visitor& visitor, const CheatServerCommand& command) {
  if (auto* ease = easeNamed(command.cmd))
    return format("{0}: {1}", command.cmd, switchEase(visitor.hero(), *ease) ? "on" : "off");
  auto* word = std::ranges::find(words, command.cmd.view(), &std::remove_reference_t<decltype(*words)>::name);
  if (word == std::end(words)) return "unknown: " + command.cmd.str();
  try {
    return word->obey(visitor, {command.arg0, command.arg1});
  } catch (const Refusal&) {
    throw;
  } catch (const Error& wrong) {  // an argument is missing or invalid
    return wrong.what();
  }
}

static Ref<CheatServerCommand::Result> cheatServerCommand(Visitor& visitor, const CheatServerCommand& request) {
  auto reply = make<CheatServerCommand::Result>();
  reply->msg = obey(visitor, request);
  return reply;
}

Handlers cheatHandlers() {
  return handlers<forManagers<cheatItem>, forManagers<cheatReward>, forManagers<cheatPetAdd>,
                  forManagers<cheatPetAddAll>, forManagers<cheatVehicleAdd>, forManagers<cheatVehicleRemove>,
                  forManagers<cheatPoint>, forManagers<cheatQuest>, forManagers<cheatAchievement>,
                  forManagers<cheatFieldGuideClear>, forManagers<cheatFieldGuideReset>,
                  forManagers<cheatFieldGuideTimeSkip>, forManagers<cheatKillMonster>, forManagers<cheatSpawnMonster>,
                  forManagers<cheatInfTowerSpawnMonster>, forManagers<cheatServerCommand>>();
}

}  // namespace host
