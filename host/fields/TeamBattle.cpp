/*
 * Runs a battle between sides made up of players and server-controlled fighters, from the first
 * arrival to the results. gather() has to come first, since it sets the host that later steps use.
 * Players with a side become participants when they enter, and advance() drives the battle from
 * then until it is over. conclude() then puts the fighters to sleep and settles with each
 * participant, connected or not.
 */
#include "host/fields/TeamBattle.h"

#include <algorithm>

#include "host/Host.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/battle/units/MonsterState.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

void TeamBattle::gather(Host& host, uint64_t battleId) {
  // Set before prepare(), because addFighters() and others need it.
  host_ = &host;
  if (!prepare(battleId)) close();
}

// --- sides

int TeamBattle::flagOf(uint64_t teamId) const {
  // A fighter's side is the one given to addFighters(), so it is looked up before sideOf() is
  // asked.
  auto fighter = fighters_.find(teamId);
  return fighter == fighters_.end() ? sideOf(teamId) : fighter->second.side;
}

// Keeps the order of the field's data, because the index is the number of the side: side 0 starts
// at the first area.
static List<Ref<const NpcPointData>> startsIn(const FieldData& field) {
  auto starts = field.npcs.convertAll([](auto& npc) { return Ref<const NpcPointData>(npc); });
  starts.removeIf([](auto& npc) { return npc->npcType != NpcType::CastleBattleStartArea; });
  return starts;
}

std::optional<PosRot> TeamBattle::startOf(uint64_t teamId) const {
  auto start = startsIn(field_.data()).get(flagOf(teamId));
  return start ? std::optional(PosRot{start->pos, start->angle}) : std::nullopt;
}

void TeamBattle::closeStarts(int sides) {
  auto& simulation = field_.simulation();
  auto starts = startsIn(field_.data());
  for (int side = 0; side < std::min(sides, starts.size()); ++side) {
    auto& start = starts[side];
    auto area = make<TeamStartArea>(simulation.world(), start->pos, start->size, true);
    area->setPos(start->pos);
    startAreas_.push_back(area->getUid());
    simulation.world().addEntity(area, {.spawned = true});
  }
}

void TeamBattle::openStarts() {
  // Empties the list as well, so that a second call removes nothing.
  for (auto id : std::exchange(startAreas_, {})) field_.simulation().removeEntity(id);
}

int TeamBattle::countOf(int side) const {
  return int(std::ranges::count_if(field_.players(), [&](auto id) { return flagOf(id) == side; }));
}

// --- players

bool TeamBattle::join(uint64_t teamId) {
  if (flagOf(teamId) == none) return false;
  // Someone who leaves and enters again is still listed once, and so gets one result.
  if (!std::ranges::count(participants_, teamId)) participants_.push_back(teamId);
  return true;
}

std::vector<uint64_t> TeamBattle::participants() const {
  auto players = participants_;
  // Asks for the sides anew, since a player may have lost theirs after joining. Works on a copy,
  // so the list itself stays as it is.
  std::erase_if(players, [&](auto id) { return sideOf(id) == none; });
  return players;
}

void TeamBattle::onEntered(uint64_t teamId) {
  if (!isPlayer(teamId)) return;
  if (isOver() || !join(teamId)) return sendHome(teamId);
  // From now on advance() does its work. Before the first arrival, it runs just the base class.
  hasBegun_ = true;
  onArrival(*field_.team(teamId));
}

void TeamBattle::onGuildChanged(uint64_t teamId) {
  if (isOver() || !isPlayer(teamId) || flagOf(teamId) != none) return;
  std::erase(participants_, teamId);
  sendHome(teamId);
}

// Players who are offline come back to their field by themselves, since they have no place in this one any more.
void TeamBattle::sendHome(uint64_t teamId) const {
  // Posted, so that the player isn't moved in the middle of the call that reports the arrival.
  // Things may have changed by the time it runs, so the player is looked up again by id, and one
  // who is heading elsewhere by then is left alone.
  host_->loop.post([&host = *host_, teamId, &data = field_.data()] {
    auto* player = host.findTeam(teamId);
    if (player && player->destination.get() == &data) return player->enterField(player->team->team->savedFieldId);
    if (auto* field = host.fieldOf(teamId); !player && field) field->leave(teamId);
  });
}

void TeamBattle::onRevived(Monster& hero) {
  constexpr float immunity = 5;  // seconds
  hero.addLegacyState(
      {.uid = Uid::genUnique(), .type = MonsterStateType::Immune, .isGood = true, .keepTime = immunity});
}

// --- server-controlled fighters

void TeamBattle::addFighters(const Guild& guild, int side, int count, int level) {
  for (auto& team : host_->bots.fightersOf(guild, count, level)) {
    auto id = team->Id();
    // Skips a fighter who is already in the battle. The side is stored before enter(), so that
    // flagOf() knows it during the entry.
    if (!fighters_.try_emplace(id, Fighter{side}).second) continue;
    field_.enter(
        team, [](auto&...) {}, [] {}, 0,
        make<GuildJoinStateSchema>(*guild.info->info, id, GuildSchema::MemberType::Member));
    auto& unit = *field_.hero(id);
    auto brain = std::make_unique<ObjectiveBrain>(
        unit, [this](Monster& dead, Monster* killer) { field_.onDied(dead, killer); },
        [this](Ref<Cmd> cmd) { field_.command(std::move(cmd)); }, [this](Monster& one) { return objectiveOf(one); },
        [this](Monster& one, const Objective& what) { operate(one, what); });
    // Fighters who are added after wakeFighters() start awake.
    brain->awake = isAwake_;
    unit.setBrain(std::move(brain));
  }
}

void TeamBattle::wakeFighters() {
  isAwake_ = true;
  for (auto& [id, fighter] : fighters_)
    if (auto* unit = field_.hero(id)) static_cast<ObjectiveBrain*>(unit->getBrain())->awake = true;
}

void TeamBattle::operate(const Monster& unit, const Objective& what) const {
  auto work = make<OperateCmd>();
  work->monsterUid = unit.getUid();
  work->operateType = int(what.operation);
  work->targetId = what.targetId;
  field_.operate(work);
}

void TeamBattle::reviveFighters() {
  constexpr float pause = 8;  // seconds between death and revival
  int64_t now = GameTime::getGameTick();
  for (auto& [id, fighter] : fighters_) {
    auto* unit = field_.hero(id);
    if (!unit || !unit->IsDead() || unit->isReviving()) continue;
    // 0 means that this death hasn't been noticed yet. If it is noticed at tick 5000 and the pause
    // takes 240 ticks, the fighter revives at 5240.
    if (!fighter.revivesAt) fighter.revivesAt = now + GameTime::secToTicks(pause);
    if (now < fighter.revivesAt) continue;
    // Without this reset, the next death would find a time in the past and end at once.
    fighter.revivesAt = 0;
    field_.revive(id, field_.revivalPlace(id));
  }
}

// --- course of the battle

void TeamBattle::advance() {
  Dungeon::advance();
  if (!hasBegun_ || isOver()) return;
  reviveFighters();
  onFrame();
}

void TeamBattle::conclude() {
  if (isOver()) return;
  // The field data may be the same for several battles, so battleId is compared as well.
  for (auto* session : host_->sessions)  // those who are still loading have come to take part, too
    if (session->team && !session->field && session->battleId == field_.battleId &&
        session->destination.get() == &field_.data())
      join(session->team->Id());
  close();
  for (auto& [id, fighter] : fighters_)
    if (auto* unit = field_.hero(id)) static_cast<ObjectiveBrain*>(unit->getBrain())->awake = false;
  // Loops over a copy, so leave() can't disturb it.
  for (auto id : participants()) {
    bool isHere = field_.isConnected(id);
    auto team = host_->accounts.character(id);
    if (!team) continue;  // has been deleted
    // Worked out for absent participants too, though they are sent nothing, and before leave()
    // takes them out of the field.
    auto result = resultFor(*team, isHere);
    if (!isHere) {
      field_.leave(id);
      continue;
    }
    if (result) field_.saveAndSend(id, result);
    field_.revive(id, field_.hero(id)->getPos());  // no-op unless the hero is dead
  }
  field_.protectUnits();
  // Saves once, after the results of all participants are settled.
  host_->books.save();
}

}  // namespace host
