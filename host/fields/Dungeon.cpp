/*
 * Leads a dungeon through its areas. advance() runs in each frame; each area is prepared, fought
 * after onReady(), and ended by outcome(), until finish() gives the rewards. Delayed steps go
 * through later(), which keeps one pending method in next_, and nothing is judged while one is
 * pending. Derived classes change parts of this course, such as mustWait(), placeFor(), outcome()
 * and giveReward(). The code also creates the battle parameters and the Dungeon object that fit
 * the type of a field.
 */
#include "host/fields/Dungeon.h"

#include <algorithm>

#include "host/Characters.h"
#include "host/fields/BossDungeon.h"
#include "host/fields/CastleSiege.h"
#include "host/fields/ChaosDungeon.h"
#include "host/fields/Contest.h"
#include "host/fields/Field.h"
#include "host/fields/FlagBattle.h"
#include "host/fields/GuildBattlefield.h"
#include "host/fields/GuildDungeons.h"
#include "host/fields/MonsterSpawner.h"
#include "host/fields/QuestDungeon.h"
#include "host/fields/Tower.h"
#include "host/Goals.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/messages/people/DatingMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/RewardInfoUtil.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldRewardTable.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

// --- types of dungeons

static constexpr float gatheringTime = 4;  // seconds that a party has to enter

// The class matters beyond its fields: hasAreas() checks whether it is a DungeonBattleParam, and
// the derived dungeons cast it to their own type.
static Ref<BattleParam> newParam(const FieldData& field) {
  using enum BattleType;
  switch (field.type) {
    case NormalDungeon:
      return make<NormalDungeonBattleParam>();
    case ResourceDungeon:
      return make<ResourceDungeonBattleParam>();
    case ExpDungeon: {
      auto param = make<ExpDungeonBattleParam>();  // each difficulty has a field of its own
      // The index in the table is the difficulty: the third field gets 2.
      param->difficulty =
          Data::table<FieldTable>()->expDungeons.indexIf([&](auto& one) { return one->id == field.id; });
      return param;
    }
    case DailyDungeon:
      return make<DailyDungeonBattleParam>();
    case DatingDungeon:
      return make<DatingDungeonBattleParam>();
    case BossDungeon:
      return make<BossDungeonBattleParam>();
    case ChaosDungeon:
      return make<ChaosDungeonBattleParam>();
    case InfTowerDungeon:
      return make<InfTowerBattleParam>();
    case WorldBoss: {
      auto param = make<WorldBossBattleParam>();
      // The same time that proceed() gives a multiplayer party to gather.
      param->battleStartTick = TimeUtil::GetCurrentTick() + TimeUtil::SecondsToTicks(gatheringTime);
      return param;
    }
    case TutorialDungeon:
      return make<TutorialBattleParam>();
    case Arena:
      return make<ArenaBattleParam>();
    case ShowDown_Single:
      return make<ShowDownSingleBattleParam>();
    case GuildRaid:
      return make<GuildRaidBattleParam>();
    case GuildExpDungeon:
      return make<GuildExpDungeonBattleParam>();
    case GuildBattleField:
      return make<GuildBattleFieldBattleParam>();
    case CastleBattle:
      return make<CastleBattleParam>();
    case GuildPvP:
      return make<GuildPvPBattleParam>();
    case QuestDungeon:
    case QuestDungeon_Escort:
    case QuestDungeon_Defense:
    case QuestDungeon_SingleBoss:
      return make<QuestDungeonBattleParam>();
    case GlobalField: {
      constexpr int duration = 20;  // minutes
      auto param = make<GlobalFieldBattleParam>();
      param->limitTimeUtc = TimeUtil::Now().addTicks(TimeUtil::MinToTicks(duration)).utc();
      return param;
    }
    default:
      return make<FieldBattleParam>();
  }
}

Ref<BattleParam> Dungeon::paramOf(const FieldData& field) {
  auto param = newParam(field);
  param->id = Uid::genUnique();
  param->seed = int(param->id);
  param->fieldId = field.id;
  param->channelNumber = 0;
  return param;
}

bool Dungeon::isDungeon(const FieldData& field) {
  return !Field::isKept(field) && field.type != BattleType::ResourceDungeon && field.type != BattleType::GlobalField;
}

// Returns null for fields that aren't dungeons, so callers must check.
std::unique_ptr<Dungeon> Dungeon::of(Field& field) {
  if (!isDungeon(field.data())) return nullptr;
  switch (field.data().type) {
    case BattleType::InfTowerDungeon:
      return std::make_unique<Tower>(field);
    case BattleType::Arena:
      return std::make_unique<Duel>(field);
    case BattleType::ShowDown_Single:
      return std::make_unique<Showdown>(field);
    case BattleType::BossDungeon:
      return std::make_unique<BossDungeon>(field);
    case BattleType::ChaosDungeon:
      return std::make_unique<ChaosDungeon>(field);
    case BattleType::GuildRaid:
      return std::make_unique<GuildRaid>(field);
    case BattleType::GuildExpDungeon:
      return std::make_unique<GuildExpDungeon>(field);
    case BattleType::GuildBattleField:
      return std::make_unique<GuildBattlefield>(field);
    case BattleType::CastleBattle:
      return std::make_unique<CastleSiege>(field);
    case BattleType::GuildPvP:
      return std::make_unique<FlagBattle>(field);
    default:
      if (field.data().isQuestDungeon()) return std::make_unique<QuestDungeon>(field);
      return std::make_unique<Dungeon>(field);
  }
}

Dungeon::Dungeon(Field& field) : field_(field), dice_(field), damage_(field) {
  auto& events = field.simulation().world().events;
  // Operations without a target are dropped, because the handlers need its uid.
  operateStarted_ =
      events.onOperateStarted.listen([this](OperateType type, Monster& unit, Entity* target, float, int, int) {
        if (target) onOperateStarted(unit, type, target->getUid());
      });
  operateEnded_ = events.onOperateEnded.listen([this](OperateType type, Monster& unit, Entity* target, bool finished) {
    if (target) onOperateEnded(unit, type, target->getUid(), finished);
  });
}

// Areas are prepared and judged one by one. Without them, proceed() never leaves the waiting step,
// and the death of a boss ends the dungeon in onDied().
bool Dungeon::hasAreas() const {
  auto type = field_.data().type;
  return field_.param().as<DungeonBattleParam>() || type == BattleType::ShowDown_Single ||
         type == BattleType::GuildBattleField;
}

static bool isMultiplayer(BattleType type) {
  using enum BattleType;
  return type == BossDungeon || type == ChaosDungeon || type == WorldBoss || type == Arena || type == ShowDown_Single ||
         type == GuildBattleField;
}

// Between two areas area_ is already the next one, but the heroes are still in the old one: a monster would go there.
bool Dungeon::maySpawn(const SpawnPointData& point) const {
  return !hasAreas() || (step_ == Step::Fighting && !next_ && point.area == area_);
}

// --- areas

void Dungeon::later(float seconds, void (Dungeon::*next)()) {
  next_ = next;
  nextAt_ = GameTime::getGameTick() + GameTime::secToTicks(seconds);
}

void Dungeon::advance() {
  dice_.advance();
  damage_.advance();
  // Must precede proceed(): a player who arrives in the frame of prepare() would otherwise get the
  // same news twice.
  updateLatecomers();
  proceed();
  // Nobody should die any more once the result is settled, not even in the pause before finish().
  if (isOver() || next_ == &Dungeon::finish) field_.protectUnits();
}

void Dungeon::proceed() {
  int64_t now = GameTime::getGameTick();
  // The slot is emptied before the call, so that the method can schedule the next step itself, as
  // finish() does while rolls are open.
  if (next_ && now >= nextAt_) return (this->*std::exchange(next_, nullptr))();
  if (step_ == Step::Waiting && hasAreas() && !next_ && !field_.players().empty() && !mustWait())
    return later(isMultiplayer(field_.data().type) ? gatheringTime : 0.5f, &Dungeon::prepare);
  // Between two areas the step is still Fighting, but the pending prepare() keeps the old area
  // from being judged again.
  if (step_ != Step::Fighting || next_) return;
  if (auto won = outcome()) endArea(*won);
}

std::optional<bool> Dungeon::outcome() {
  // Checked first, so a party that clears the area wins even if its time runs out or its last hero
  // dies in the same frame.
  if (field_.spawner().isCleared(area_) && !spawnNextWave()) return true;
  if ((endsAt_ != 0 && GameTime::getGameTick() >= endsAt_) || isLost()) return false;
  return {};
}

static Ref<AreaPreparedNotify> preparedNews(int area) {
  auto news = make<AreaPreparedNotify>();
  news->area = area;
  news->positions = empty;
  return news;
}
static Ref<AreaStartedNotify> startedNews(int area, int64_t startTick) {
  auto news = make<AreaStartedNotify>();
  news->area = area;
  news->startTick = startTick;
  return news;
}

void Dungeon::updateLatecomers() {
  auto here = field_.players();
  for (auto id : here) {
    if (!informed_.contains(id)) dice_.sendOpenRolls(id);
    // While the dungeon waits, there is nothing to tell; prepare() will reach these players along
    // with the others.
    if (!hasAreas() || informed_.contains(id) || step_ == Step::Waiting || step_ == Step::Over) continue;
    field_.saveAndSend(id, preparedNews(area_));
    if (step_ == Step::Fighting) field_.saveAndSend(id, startedNews(area_, startedAt_));
  }
  // Replaced, not extended, so that a player who leaves and returns is informed again.
  informed_ = {here.begin(), here.end()};
}

// A battle against a world boss isn't lost when all heroes are dead, since they can revive.
bool Dungeon::isLost() const {
  if (field_.data().type == BattleType::WorldBoss) return false;
  for (auto id : field_.players())
    if (auto* hero = field_.hero(id); hero && !hero->IsDead()) return false;
  // Also reached when no player has a hero in the field: an abandoned dungeon is lost.
  return true;
}

// Places the heroes side by side at the start of the area.
std::optional<PosRot> Dungeon::placeFor(Monster& hero) const {
  auto area = field_.data().getAreaData(area_);
  if (!area || !area->pos) return {};
  return field_.placeBeside({Vec3::ToVector3(*area->pos), area->angle}, hero.teamId());
}

void Dungeon::prepare() {
  step_ = Step::Preparing;
  if (auto param = field_.param().as<DungeonBattleParam>()) param->curArea = area_;  // for players who enter later
  auto news = preparedNews(area_);
  news->needPause = true;
  for (auto id : field_.players()) {
    auto* hero = field_.hero(id);
    auto where = hero ? placeFor(*hero) : std::nullopt;
    // Without a position in the area data, the hero stays where it is.
    if (!where) continue;
    auto place = news->positions.add(make<PosRotByTeamId>());
    place->monsterUid = id;
    place->pos = *where;
    // A hero that was still walking would otherwise leave its new place.
    hero->stopMove(where->pos);
    hero->setPos(where->pos);
  }
  // This pause has no end of its own; onReady() sets one.
  field_.simulation().pause(-1);  // like the clients, so that no monster gets a head start
  field_.sendToAll(news);
}

int64_t Dungeon::endOf(int64_t startTick) const {
  auto area = field_.data().getAreaData(area_);
  // 0 means no limit, which outcome() checks before comparing times.
  return area && area->limittime > 0 ? startTick + GameTime::secToTicks(area->limittime) : 0;
}

void Dungeon::onReady() {
  // The first call starts the countdown. Further calls find the step changed and must not restart
  // it.
  if (step_ != Step::Preparing) return;
  constexpr float countdown = 3, breath = 1;
  startedAt_ = GameTime::getGameTick() + GameTime::secToTicks(area_ == 0 ? countdown : breath);
  // The limit counts from the start, not from the countdown: an area with 60 seconds ends 63
  // seconds after this call if it is the first, otherwise 61.
  endsAt_ = endOf(startedAt_);
  step_ = Step::Fighting;
  field_.simulation().pauseUntil(startedAt_);
  field_.sendToAll(startedNews(area_, startedAt_));
}

int Dungeon::nextArea() const { return field_.data().isLastArea(area_) ? none : field_.data().getNextArea(area_); }

void Dungeon::endArea(bool won) {
  auto news = make<AreaEndedNotify>();
  news->area = area_;
  news->winTeamFlag = won ? 0 : 1;
  field_.sendToAll(news);
  won_ = won;
  if (won) onCleared();
  constexpr float pause = 2;
  int next = won ? nextArea() : none;
  if (next == none) return later(pause, &Dungeon::finish);
  // Changed only after the news and onCleared() have used the old area. When the dungeon ends, it
  // stays, and the result names the area last fought in.
  area_ = next;
  later(pause, &Dungeon::prepare);
}

// Against world bosses and raid bosses, all players see a damage ranking.
void Dungeon::onHit(uint64_t teamId, const Monster&, float damage) {
  auto type = field_.data().type;
  if (type == BattleType::WorldBoss || type == BattleType::GuildRaid) damage_.add(teamId, damage);
}

void Dungeon::onDied(const Monster& unit, const Monster*) {
  // Dungeons with areas are judged by outcome() instead.
  if (hasAreas() || !field_.spawner().isBoss(unit) || step_ == Step::Over) return;
  won_ = true;
  later(2, &Dungeon::finish);
}

void Dungeon::offerLoot(const ISpawnInfoData& dead) {
  auto preset = Data::row<RewardTable>(dead.rewardIdByDice);
  // Rolled without a team, since nobody knows yet who will win it.
  auto loot = Reward::createRewardInfoNoTeam(Reward::randomStatic(), {}, preset);
  updateLatecomers();  // first, so that no player receives this roll twice
  if (!RewardInfoUtil::IsEmpty(loot)) dice_.offer(loot);
}

// --- end of the dungeon

template <class Result>
static Ref<NetMsgResult> resultOf(int area, bool won, const Ref<RewardInfo>& reward, bool isMailed) {
  auto news = make<Result>();
  // Sets just the fields that this message class has, so one template serves all of them.
  if constexpr (requires { news->area; }) news->area = area;
  if constexpr (requires { news->winTeamFlag; }) news->winTeamFlag = won ? 0 : 1;
  if constexpr (requires { news->reward; }) news->reward = reward;
  if constexpr (requires { news->rewardMailSent; }) news->rewardMailSent = isMailed;
  return news;
}

static Ref<NetMsgResult> resultOf(BattleType type, int area, bool won, const Ref<RewardInfo>& reward, bool isMailed) {
  using enum BattleType;
  switch (type) {
    case ExpDungeon:
      return resultOf<ExpDungeon_Result::Result>(area, won, reward, isMailed);
    case DailyDungeon:
      return resultOf<DailyDungeon_Result::Result>(area, won, reward, isMailed);
    case DatingDungeon:
      return resultOf<DatingDungeon_Result>(area, won, reward, isMailed);
    case BossDungeon:
      return resultOf<BossDungeon_Result>(area, won, reward, isMailed);
    case ChaosDungeon:
      return resultOf<ChaosDungeon_Result::Result>(area, won, reward, isMailed);
    case TutorialDungeon:
      return resultOf<TutorialDungeon_Result::Result>(area, won, reward, isMailed);
    case WorldBoss:
      return resultOf<WorldBoss_Result>(area, won, reward, isMailed);
    default:
      return resultOf<NormalDungeon_Result::Result>(area, won, reward, isMailed);
  }
}

Ref<NetMsgResult> Dungeon::giveReward(TeamInfo& team) {
  auto& data = field_.data();
  auto table = Data::table<FieldRewardTable>();
  auto preset = table->GetCommonReward(data.id, difficulty_);
  // A field without a reward for this difficulty uses the first one listed for it.
  if (!preset) preset = table->GetFieldRewards(data.id).get(0);
  auto reward = won_ && preset ? rollReward(team, preset) : nullptr;
  // After a defeat the message still carries a reward, but an empty one.
  if (!reward) reward = make<RewardInfo>();
  BattleRewardMailSender reason{data.id};
  bool isMailed = false;
  if (data.type == BattleType::NormalDungeon)
    takeReward(team, reward, reason);  // its result can't say that the reward was mailed
  else
    isMailed = mailOrTakeReward(team, reward, reason);
  if (data.type == BattleType::WorldBoss) Goals::count(team, AchievementTaskType::WorldBossCount);
  if (data.type == BattleType::ChaosDungeon && won_) Goals::count(team, AchievementTaskType::ChaosDungeonWin);
  return resultOf(data.type, area_, won_, reward, isMailed);
}

// Waits until all rolls for loot have ended.
void Dungeon::finish() {
  // Asks again every half second, since a roll may stay open for up to 15 seconds.
  if (dice_.areOpen()) return later(0.5f, &Dungeon::finish);
  step_ = Step::Over;
  for (auto id : field_.players())
    if (auto news = giveReward(*field_.team(id))) field_.saveAndSend(id, news);
}

void Dungeon::giveUp() {
  if (isOver()) return;
  // Overrides an earlier victory, so giving up after a cleared area brings no reward.
  won_ = false;
  // With no delay, finish() runs at the next call of proceed(), in place of any other pending
  // step.
  later(0, &Dungeon::finish);
}

}  // namespace host
