/*
 * Takes a dungeon through its course as a small state machine that advance() has to poll. With
 * areas, the steps run from Waiting to prepare(), wait there for onReady(), fight until endArea(),
 * and then go back to prepare() for the next area or on to finish(). Delayed steps share the
 * single slot `next_`, and while it is filled no new outcome is looked for. Without areas the
 * state stays at Waiting until the boss dies, and then goes straight to Over.
 */
#include "host/Dungeon.h"

#include "host/Characters.h"
#include "host/Field.h"
#include "host/Wildlife.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/people/DatingMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldRewardTable.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

// --- which battle it is

static Ref<BattleParam> newParam(const FieldData& field) {
  using enum BattleType;
  switch (field.type) {
    case NormalDungeon:
      return make<NormalDungeonBattleParam>();
    case ResourceDungeon:
      return make<ResourceDungeonBattleParam>();
    case ExpDungeon: {
      auto param = make<ExpDungeonBattleParam>();  // each difficulty has a field of its own
      // The position in the table's list is the difficulty, so reordering that list changes it.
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
    case TutorialDungeon:
      return make<TutorialBattleParam>();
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
  // Follows from the id, so the same id gives the same seed; the cast keeps its low 32 bits.
  param->seed = int(param->id);
  param->fieldId = field.id;
  param->channelNumber = 0;
  return param;
}

// Resource dungeons don't count although newParam() has a param for them.
bool Dungeon::isOne(const FieldData& field) {
  return !Field::isKept(field) && field.type != BattleType::ResourceDungeon && field.type != BattleType::GlobalField;
}

Dungeon::Dungeon(Field& field) : field_(field) {}

// Goes by the class of the param, not by the field's type. If this is false, advance() never
// starts an area and the end has to come from onDied().
bool Dungeon::hasAreas() const { return field_.param().as<DungeonBattleParam>() != nullptr; }

bool Dungeon::mayStand(const SpawnPointData& point) const {
  return !hasAreas() || (step_ == Step::Fighting && point.area == area_);
}

// --- from area to area

void Dungeon::later(float seconds, void (Dungeon::*next)()) {
  // Replaces a step that is still pending, so callers check `next_` first or accept that the wait
  // starts over.
  next_ = next;
  nextAt_ = GameTime::getGameTick() + GameTime::secToTicks(seconds);
}

void Dungeon::advance() {
  int64_t now = GameTime::getGameTick();
  // The slot is emptied before the call, so that a step could schedule another one without losing
  // it.
  if (next_ && now >= nextAt_) return (this->*std::exchange(next_, nullptr))();
  // Without the check of `next_`, every call would push the start back by another half second.
  if (step_ == Step::Waiting && hasAreas() && !next_ && !field_.players().empty())
    return later(0.5f, &Dungeon::prepare);
  // After endArea() the step is still Fighting during the pause; the pending step keeps the same
  // area from ending twice.
  if (step_ != Step::Fighting || next_) return;
  // Comes before time and deaths: if the last monster falls in the tick in which time runs out,
  // the area is won.
  if (field_.wildlife().isCleared(area_)) return endArea(true);
  if ((endsAt_ != 0 && now >= endsAt_) || isLost()) endArea(false);
}

// Also true if no player is left or none has a unit, so a deserted area ends as lost.
bool Dungeon::isLost() const {
  for (auto id : field_.players())
    if (auto* hero = field_.hero(id); hero && !hero->IsDead()) return false;
  return true;
}

// Everybody begins at the same place.
void Dungeon::prepare() {
  step_ = Step::Preparing;
  auto area = field_.data().getAreaData(area_);
  auto news = make<AreaPreparedNotify>();
  news->area = area_;
  news->needPause = true;
  news->positions = empty;
  for (auto id : field_.players()) {
    auto* hero = field_.hero(id);
    // Without a unit or a starting place, the player stays where he is and is missing from the
    // positions.
    if (!hero || !area || !area->pos) continue;
    auto place = news->positions.add(make<PosRotByTeamId>());
    place->monsterUid = id;
    place->pos = {Vec3::ToVector3(*area->pos), area->angle};
    hero->stopMove(place->pos.pos);
    hero->setPos(place->pos.pos);
  }
  field_.tellAll(news);
}

void Dungeon::onReady() {
  // The first client that is ready starts the area for everybody; reports after it find another
  // step and change nothing.
  if (step_ != Step::Preparing) return;
  constexpr float countdown = 3, breath = 1;
  auto area = field_.data().getAreaData(area_);
  auto news = make<AreaStartedNotify>();
  news->area = area_;
  news->startTick = GameTime::getGameTick() + GameTime::secToTicks(area_ == 0 ? countdown : breath);
  bool isTimed = area && area->limittime > 0;
  // Time counts from the announced start, not from now: a limit of 60 seconds in the first area
  // runs out 63 seconds after this call. Setting 0 also clears the limit of the area before.
  endsAt_ = isTimed ? news->startTick + GameTime::secToTicks(area->limittime) : 0;
  step_ = Step::Fighting;
  field_.tellAll(news);
}

void Dungeon::endArea(bool won) {
  auto news = make<AreaEndedNotify>();
  news->area = area_;
  news->winTeamFlag = won ? 0 : 1;
  field_.tellAll(news);
  won_ = won;
  constexpr float pause = 2;
  // The news above must carry the old number, so `area_` moves on only here. A defeat in any area
  // skips the remaining ones.
  if (won && !field_.data().isLastArea(area_)) {
    area_ = field_.data().getNextArea(area_);
    return later(pause, &Dungeon::prepare);
  }
  later(pause, &Dungeon::finish);
}

void Dungeon::onDied(const Monster&, bool isBoss) {
  // Once Over, a further boss must not lead to a second finish(), which would pay again. One that
  // dies during the pause only restarts it.
  if (hasAreas() || !isBoss || step_ == Step::Over) return;
  won_ = true;
  later(2, &Dungeon::finish);
}

// --- its end

template <class Result>
static Ref<NetMsgResult> resultOf(int area, bool won, const Ref<RewardInfo>& reward) {
  auto news = make<Result>();
  // Result messages differ in their members, so each is filled only as far as it has them.
  if constexpr (requires { news->winTeamFlag; }) {
    news->area = area;
    news->winTeamFlag = won ? 0 : 1;
  }
  if constexpr (requires { news->reward; }) news->reward = reward;
  return news;
}

static Ref<NetMsgResult> resultOf(BattleType type, int area, bool won, const Ref<RewardInfo>& reward) {
  using enum BattleType;
  switch (type) {
    case ExpDungeon:
      return resultOf<ExpDungeon_Result::Result>(area, won, reward);
    case DailyDungeon:
      return resultOf<DailyDungeon_Result::Result>(area, won, reward);
    case DatingDungeon:
      return resultOf<DatingDungeon_Result>(area, won, reward);
    case BossDungeon:
      return resultOf<BossDungeon_Result>(area, won, reward);
    case ChaosDungeon:
      return resultOf<ChaosDungeon_Result::Result>(area, won, reward);
    case TutorialDungeon:
      return resultOf<TutorialDungeon_Result::Result>(area, won, reward);
    default:
      return resultOf<NormalDungeon_Result::Result>(area, won, reward);
  }
}

void Dungeon::finish() {
  step_ = Step::Over;
  auto& data = field_.data();
  auto rewards = Data::table<FieldRewardTable>()->GetFieldRewards(data.id);
  for (auto id : field_.players()) {
    auto& team = *field_.team(id);
    // Made separately for each player, from the first reward row of the field. After a defeat, or
    // without rows, the message carries an empty reward instead of null.
    auto reward = won_ && !rewards.isEmpty()
                      ? Reward::createRewardInfo(Reward::randomStatic(), team, -1, {}, rewards.first())
                      : nullptr;
    if (reward) takeReward(team, reward);
    field_.tellChanged(id, resultOf(data.type, area_, won_, reward ? reward : make<RewardInfo>()));
  }
}

}  // namespace host
