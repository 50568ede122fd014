/*
 * Connects dungeons to the records of the guild that has opened them. gather() finds the record by
 * its id and passes the guild and the end time on in the field's parameters. outcome() looks it up
 * again, then decides by the record or by the enemies that are left. Damage to a raid boss goes
 * into the record, so it outlasts the field, while clearing the other kind of dungeon gives the
 * guild experience. Without a record, the dungeon can be played but changes no guild.
 */
#include "host/fields/GuildDungeons.h"

#include "host/ClientSession.h"
#include "host/fields/Field.h"
#include "host/fields/MonsterSpawner.h"
#include "host/Host.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/fields/FieldInfoTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {

// --- raids

void GuildRaid::findRecords(uint64_t raidId) {
  // If no guild has the raid any more, both members keep their last values, so they don't become
  // null during a fight.
  for (auto& guild : host_->guilds.all())
    if (auto raid = guild->info->findRaid(raidId)) {
      guild_ = guild;
      raid_ = raid;
    }
}

void GuildRaid::gather(Host& host, uint64_t raidId) {
  host_ = &host;
  findRecords(raidId);
  if (!raid_) return;
  auto param = field_.param().as<GuildRaidBattleParam>();
  param->guildId = guild_->id();
  param->raidId = raidId;
  param->limitTime = raid_->raidPlayEndTime();
}

void GuildRaid::onHit(uint64_t teamId, const Monster& target, float damage) {
  Dungeon::onHit(teamId, target, damage);
  // Damage is passed on as a part of the boss's full health. A hit of 500 on a boss with 2000
  // counts as 0.25.
  if (raid_ && field_.spawner().isBoss(target))
    host_->guildBattles.damageBoss(*guild_, *raid_, teamId, damage / target.getMaxHp());
}

// There is no killer if the boss dies of a poison whose caster has left.
void GuildRaid::onDied(const Monster& unit, const Monster* killer) {
  // The final blow counts for whatever the record has left, so the raid is cleared even if the
  // hits don't add up exactly. The id 0 stands for no killer.
  if (raid_ && field_.spawner().isBoss(unit))
    host_->guildBattles.damageBoss(*guild_, *raid_, killer ? killer->teamId() : 0, raid_->remainHp);
}

std::optional<bool> GuildRaid::outcome() {
  if (!raid_) return Dungeon::outcome();
  findRecords(raid_->Id);
  if (!raid_->isActive()) return raid_->isCleared();
  auto* boss = field_.simulation().world().findBoss();
  // The flag isn't set before there is a boss, since the condition stops at the first part that is
  // true. After that, the health is set at most once, or later calls would undo the fight's
  // progress.
  if (!boss || std::exchange(isWounded_, true) || raid_->remainHp >= 1) return {};
  // With 0.75 left in the record, a boss with 2000 health starts at 1500.
  boss->setCurHp(raid_->remainHp * boss->getMaxHp());
  field_.sendSnapshot(*boss);
  return {};
}

// --- dungeons

void GuildExpDungeon::findRecords(uint64_t dungeonId) {
  for (auto& guild : host_->guilds.all())
    if (auto dungeon = guild->info->findExpDungeon(dungeonId)) {
      guild_ = guild;
      dungeon_ = dungeon;
    }
}

void GuildExpDungeon::gather(Host& host, uint64_t dungeonId) {
  host_ = &host;
  findRecords(dungeonId);
  if (!dungeon_) return;
  auto param = field_.param().as<GuildExpDungeonBattleParam>();
  param->id = param->dungeonId = dungeonId;  // clients use either of them
  param->guildId = guild_->id();
  param->limitTime = dungeon_->PlayEndTime();
}

std::optional<bool> GuildExpDungeon::outcome() {
  if (dungeon_) findRecords(dungeon_->Id);
  // Checked before the time, so clearing the dungeon in its last moment still wins. Without a
  // record, there is no time limit here.
  if (field_.spawner().isCleared(area_)) return true;
  return !dungeon_ || dungeon_->isActive() ? std::nullopt : std::optional(false);
}

// Closes the dungeon, by moving its start into the past.
void GuildExpDungeon::onCleared() {
  if (!dungeon_) return;
  if (auto info = dungeon_->infodata()) guild_->info->AddExp(info->successExp);
  dungeon_->created -= uint32_t(dungeon_->duration());
  auto news = make<GuildExpDungeonResult>();
  news->dungeonId = dungeon_->Id;
  // Read after AddExp(), so the members receive the new total.
  news->newexp = guild_->info->Exp();
  host_->guilds.send(*guild_, news);
  host_->guilds.addNews(*guild_, GuildNewsType::ExpDungeonClose, dungeon_->fieldId);
  host_->books.save();
}

// The whole guild is notified of a victory. Clients can't show a defeat, so the remaining players return to their
// field.
Ref<NetMsgResult> GuildExpDungeon::giveReward(TeamInfo& team) {
  if (!field_.spawner().isCleared(area_))
    host_->loop.post([&host = *host_, id = team.Id()] {
      if (auto* player = host.findTeam(id)) player->enterField(player->team->team->savedFieldId);
    });
  return nullptr;
}

}  // namespace host
