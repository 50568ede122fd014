/*
 * Decides when a quest's dungeon is won or lost, and hands out what it brings. outcome() looks at
 * the units and the clock, moves an escorted unit along as it does so, and keeps its decision in
 * won_. giveReward() relies on won_, so it must come after a decision.
 */
#include "host/fields/QuestDungeon.h"

#include "host/Characters.h"
#include "host/fields/Field.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldRewardTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/time/GameTime.h"

namespace host {

void QuestDungeon::begin(TeamInfo& first) {
  auto quest = first.quest->quests.getIf([&](auto& one) {
    auto task = one->task();
    return task && task->dungeonId == field_.data().id;
  });
  if (quest) field_.param().as<QuestDungeonBattleParam>()->questId = quest->questId;
}

// The unit follows its path, but stops while an enemy is in sight.
bool QuestDungeon::moveVip(Monster& vip, const SpawnPointData& from) {
  constexpr float near = 1, sight = 5;
  auto& way = from.pathPoints;
  // Path points are relative to the spawn point: from (10, 0, 5), the point (2, 0, 0) lies at (12,
  // 0, 5).
  auto placeOf = [&](int i) { return Vec3::ToVector3(from.pos) + way[i].ToVector3(); };
  while (reached_ < way.size() && Vector3::Distance(vip.getPos(), placeOf(reached_)) <= near) ++reached_;
  if (reached_ >= way.size()) return true;
  // reached_ is kept during a stop, so the unit later goes on to the same point.
  if (vip.world().monsterList->getNearestEnemy(vip, sight, {})) {
    if (vip.isMovingToTarget()) vip.stopMove(vip.getPos());
  } else if (!vip.isMovingToTarget() && vip.canMove()) {
    field_.simulation().addCmd(MoveToTargetCmd::create(vip, SkillTarget(placeOf(reached_))));
  }
  return false;
}

std::optional<bool> QuestDungeon::outcome() {
  using enum BattleType;
  // Throws std::bad_cast if the field's data is of another kind, so this class fits only fields
  // with VipDungeonData.
  auto& field = dynamic_cast<const VipDungeonData&>(field_.data());
  auto& world = field_.simulation().world();
  auto decide = [&]() -> std::optional<bool> {
    for (auto& point : field.spawns) {
      auto* unit = world.findMonster(point->monsterUid);
      // A unit that isn't in the world, such as before it spawns, decides nothing.
      if (!unit || !point->monsterUid) continue;
      if (field.isVip(unit->getUid())) {
        if (unit->IsDead()) return false;
        if (field.type == QuestDungeon_Escort && moveVip(*unit, *point)) return true;
      } else if (auto* boss = dynamic_cast<const QuestDungeonSingleBossData*>(&field);
                 boss && boss->bossId == unit->getUid() && unit->getCurHpRatio() <= boss->clearBossHpRate) {
        return true;
      }
    }
    auto* defence = dynamic_cast<const QuestDungeonDefenseData*>(&field);
    // Checked after the units, so that a protected unit that has died means defeat even when the
    // time is up.
    if (defence && GameTime::getGameTick() >= startedAt_ + GameTime::secToTicks(defence->totalTime)) return true;
    auto common = Dungeon::outcome();
    bool isCleared = common && *common;
    // In the special types, killing all monsters isn't enough to win, but a defeat found by the
    // base class still counts.
    return isCleared && field.type != QuestDungeon ? std::nullopt : common;
  };
  auto outcome = decide();
  if (outcome) won_ = *outcome;
  return outcome;
}

Ref<NetMsgResult> QuestDungeon::giveReward(TeamInfo& team) {
  auto& id = field_.data().id;
  auto news = make<QuestDungeon_Result::Result>();
  news->area = area_;
  news->winTeamFlag = won_ ? 0 : 1;
  news->reward = make<RewardInfo>();
  // A defeat is reported with an empty reward and advances no quest.
  if (!won_) return news;
  field_.advanceQuests(team.Id(), [&](const QuestInfo&, const QuestTask& task) { return task.dungeonId == id; });
  auto rewards = Data::table<FieldRewardTable>()->GetFieldRewards(id);
  if (!rewards.isEmpty()) {
    news->reward = rollReward(team, rewards.first());
    news->rewardMailSent = mailOrTakeReward(team, news->reward, BattleRewardMailSender{id});
  }
  return news;
}

}  // namespace host
