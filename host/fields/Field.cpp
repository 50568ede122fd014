/*
 * Runs one field with its monsters and players. `advance()` is the frame: it updates the
 * simulation, then the dungeon or global field and the spawner, and then each player. Hits and
 * deaths come back from the simulation through callbacks to `onHit()` and `onDied()`, which pass
 * them on to the rewards, the dungeon and the spawner. A player's entry in `players_` and the hero
 * in the world are separate objects under the same id; after a lost connection both stay until
 * `enter()` takes them over or `advance()` lets them go. Messages about saved progress wait in
 * `pending` until the books are written.
 */
#include "host/fields/Field.h"

#include "host/Announcements.h"
#include "host/Books.h"
#include "host/Characters.h"
#include "host/fields/Dungeon.h"
#include "host/fields/Gathering.h"
#include "host/fields/GlobalField.h"
#include "host/fields/MonsterSpawner.h"
#include "host/Goals.h"
#include "KelvoBattleLib/battle/server/FieldBroadcaster.h"
#include "KelvoBattleLib/battle/server/FighterBrain.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/ChaoticDefinition.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

// Decides whether the hero's position and vehicle are stored on leaving and used again on
// entering. It is false for dungeons and for global fields, where `placeOf()` uses the starting
// point or the centre.
bool Field::isKept(const FieldData& field) { return field.type == BattleType::Field; }

Field::Field(Ptr<const FieldData> data, Books* books)
    : data_(data),
      books_(books),
      simulation_(
          make<BattleSimulation>(Dungeon::paramOf(*data), data, BattleWorld::Options{.authority = Authority::Server})) {
  auto& world = simulation_->world();
  // Gives units a brain that reports their death to this field and sends their commands to its
  // simulation. The callbacks hold `this`, so the referee must not outlive the field.
  referee_ = std::make_unique<Referee>(world, [this](Monster& unit) {
    unit.setBrain(std::make_unique<FighterBrain>(
        unit,
        [this](Monster& dead, Monster* killer) {
          // In seconds. The brains that `enter()` and `spawnPet()` assign don't set this time, so
          // it concerns only units that the referee handles.
          constexpr float corpseTime = 5;
          dead.setSpawnKeepDuration(corpseTime);
          onDied(dead, killer);
        },
        [this](Ref<Cmd> cmd) { simulation_->addCmd(std::move(cmd)); }, unit.getSight()));
  });
  simulation_->start();
  // Without this, the first frame would count the time before the field existed.
  lastTick_ = GameTime::getGameTick();
  broadcaster_ = std::make_unique<FieldBroadcaster>(
      world, [this](auto& message, uint64_t except) { sendToAll(message, except); },
      [this](Monster& attacker, Monster& target, float damage) { onHit(attacker, target, damage); });
  gathering_ = std::make_unique<Gathering>(*this);
  dungeon_ = Dungeon::of(*this);
  if (data_->type == BattleType::GlobalField) globalField_ = std::make_unique<GlobalField>(*this);
  // Created after the dungeon and the global field, so that its first round, which runs here in
  // the constructor, finds them set.
  spawner_ = std::make_unique<MonsterSpawner>(*this, books);
  spawner_->advance();
}

Field::~Field() {
  // These were built on the simulation's world, and go before the simulation is destroyed.
  broadcaster_.reset();
  gathering_.reset();
  referee_.reset();
  simulation_->destroy();
}

// Sends at once, also while messages from `saveAndSend()` are waiting, so it may overtake them.
void Field::sendToAll(const Ref<NetMsgResult>& message, uint64_t except) {
  Frame frame;
  for (auto& [id, player] : players_)
    if (id != except) player.send(message, frame);
}

void Field::send(uint64_t teamId, const Ref<NetMsgResult>& message) const { players_.at(teamId).notify(message); }

// For messages about progress that must not be lost. The client hears of it only after the books
// are written, so that it never sees a reward that a crash could take back. The message joins the
// queue even if it can leave at once, which keeps the order. Without books there is nothing to
// wait for.
void Field::saveAndSend(uint64_t teamId, const Ref<NetMsgResult>& message) {
  auto& player = players_.at(teamId);
  player.changed();
  player.pending.push_back(message);
  if (!books_ || books_->areWritten()) player.sendPending();
}

void Field::Player::sendPending() {
  // While the player is awaited, the messages stay in the queue and are sent after the return.
  if (awaitedUntil) return;
  // Empties the queue before sending, so that a message added meanwhile neither disturbs the loop
  // nor gets lost.
  for (auto& message : std::exchange(pending, {})) notify(message);
}

// Players are no longer marked as killers after some hours without another kill.
static void forgetOldKills(TeamTable& row) {
  // The lifetime depends on the number of kills, and each new kill restarts it in `reportDuel()`.
  // When it is over, the whole count is dropped at once.
  auto lifetime = ChaoticDefinition::GetCalcChaoReleaseTime(row.killedPlayerCount);
  if (TimeUtil::GetElapsedUSec(row.killedPlayerTimestamp) >= lifetime) row.killedPlayerCount = 0;
}

void Field::advance() {
  simulation_->update(timeScale);
  auto& world = simulation_->world();
  // Carries out the kills that `onHit()` has noted. They are kept as ids because either unit may
  // have been removed since. The map is taken out first, since a kill can lead to new entries.
  for (auto [unitId, killerId] : std::exchange(onePunched_, {}))
    if (auto *unit = world.findMonster(unitId), *killer = world.findMonster(killerId); unit && killer)
      kill(*unit, *killer);
  int64_t now = GameTime::getGameTick();
  // Seconds of game time since the last frame: with a `timeScale` of 0.5, a real 0.1 s counts as
  // 0.05, so that regeneration and fatigue slow down with the battle.
  float passed = GameTime::ticksToSec(now - std::exchange(lastTick_, now)) * timeScale;
  // Runs after the update and the kills above, so that it sees the deaths of this frame.
  if (dungeon_) dungeon_->advance();
  if (globalField_) globalField_->advance();
  spawner_->advance();
  for (auto& [id, player] : players_) {
    if (!books_ || books_->areWritten()) player.sendPending();
    auto* unit = hero(id);
    if (!unit) continue;
    if (player.reviving) finishRevival(player, *unit);
    regenerate(player, *unit, passed);
    updateFatigue(player, *unit, passed);
    // `onLevelUp()` rebuilds the hero from the team, after which both levels agree, so it runs
    // once per change.
    if (unit->Level() != player.team->level()) onLevelUp(*player.team);
    forgetOldKills(*player.team->team);
    // Checked after old kills are forgotten, so that an expired mark vanishes in the same frame.
    if (unit->getInfo().chaoGrade != player.team->getChaoGrade()) refreshHero(id);
  }
  // `leave()` erases from `players_`, so this loop runs over a copy of the ids. A value of 0 means
  // that the player isn't awaited.
  for (auto id : players())
    if (auto until = players_.at(id).awaitedUntil; until && until < now) leave(id);
}

// An ordinary open field has neither object and is never over.
bool Field::isOver() const { return dungeon_ ? dungeon_->isOver() : globalField_ && globalField_->isOver(); }

// Units that are already immune are skipped, so that repeated calls don't pile up states.
void Field::protectUnits() const {
  for (auto& unit : simulation_->world().all<Monster>())
    if (!unit->IsDead() && !unit->checkState(MonsterStateType::Immune))
      unit->addLegacyState({.uid = Uid::genUnique(), .type = MonsterStateType::Immune, .isGood = true});
}

// Puts the entity `first` at the front and leaves it out of the loop, so that it appears once. If
// there is no such entity, the order is simply that of the world.
Ref<BattleSnapshot> Field::snapshot(uint64_t first) const {
  auto snapshot = simulation_->makeSnapshot();
  // For example, at tick 10000 with 7000 ticks simulated, the start is given as 3000, even if the
  // field began at 1000 and paused for 2000.
  snapshot->starttick = GameTime::getGameTick() - simulation_->elapsedTicks();  // leaves out pauses so far
  snapshot->timeScale = timeScale;
  auto& world = simulation_->world();
  auto add = [&](Entity& entity) { snapshot->entities.add(make<EntitySnapshot>(Entity::Write(entity))); };
  if (auto* entity = world.findEntity(first)) add(*entity);
  for (auto& entity : world.all<Entity>())
    if (entity->getUid() != first && entity->entityType() != EntityType::Npc)  // clients create NPCs themselves
      add(*entity);
  return snapshot;
}

// Clients and server carry out the same command. It is serialised first, because the server then
// sets its own `remainTick` to 0 and gives the command away.
void Field::command(Ref<Cmd> cmd) {
  auto news = make<NetMsg_CmdReq::Notify>();
  news->type = cmd->type();
  news->buf = CmdSerializer::serialize(*cmd);
  sendToAll(news);
  cmd->remainTick = 0;
  simulation_->addCmd(std::move(cmd));
}

// Whatever isn't listed here counts as gathering, so a new type for dungeons must be added.
static bool isGathering(OperateType type) {
  using enum OperateType;
  return type != BuildTower && type != CaptureFlag && type != CaptureSkyLightTower;
}

// Returns false, without telling any client, if the unit may not start. Otherwise the command goes
// out to all.
bool Field::operate(const Ref<OperateCmd>& cmd) {
  auto& world = simulation_->world();
  auto* unit = world.findMonster(cmd->monsterUid);
  auto* target = world.findEntity(cmd->targetId);
  if (!unit || !target || !unit->isPlayer() || unit->IsDead()) return false;
  if (unit->states.getAllState().any([](auto& state) { return state->stopAttack() || state->stopSkill(); }))
    return false;
  auto type = OperateType(cmd->operateType);
  if (isGathering(type)) {
    if (!gathering_->begin(*unit, *cmd)) return false;
  } else {
    // Outside dungeons there is no duration, so these operations are refused there.
    auto duration = dungeon_ ? dungeon_->operateTime(*unit, type, cmd->targetId) : std::nullopt;
    if (!duration) return false;
    // Replaces the requested duration before `command()` serialises it, so that all sides use the
    // same one.
    cmd->duration = *duration;
  }
  command(cmd);
  return true;
}

// --- players

// Returns the saved position, or the centre of the field if there is none or if a new map has an obstacle there. In a
// dungeon, returns its starting point.
static PosRot placeOf(const TeamTable& row, const BattleWorld& world) {
  auto& field = *world.fieldData();
  auto start = field.areas.isEmpty() ? nullptr : field.areas.first();
  if (!Field::isKept(field) && start && start->pos) return {Vec3::ToVector3(*start->pos), start->angle};
  if (!Field::isKept(field)) return field.getCenterPos();
  // Both coordinates at 0 stand for no saved position.
  if (row.savedFieldPosX == 0 && row.savedFieldPosZ == 0) return field.getCenterPos();
  Vector3 saved{row.savedFieldPosX, 0, row.savedFieldPosZ};
  return world.isMovable(saved) ? PosRot{saved, row.savedFieldAngle} : field.getCenterPos();
}

// Returns the buffs from items, such as soups, that the hero keeps in other fields.
static List<Ref<ItemSkillBuffSchema>> lastingBuffsOf(const Monster& hero) {
  List<Ref<ItemSkillBuffSchema>> buffs = empty;
  hero.states.foreachState([&](MonsterState& state) {
    if (!state.source().isPermanent()) return;
    auto buff = buffs.add(make<ItemSkillBuffSchema>(hero.getUid(), state.source().itemSkillId()));
    // Stored as a point in time, so the buff also runs down between two fields: with 600 left on
    // leaving and an absence of 200, `restoreBuffs()` gives back 400.
    buff->buffEndTime = TimeUtil::GetCurrentUSec() + toUInt(state.KeepTime());
  });
  return buffs;
}

static void restoreBuffs(Monster& hero, const List<Ref<ItemSkillBuffSchema>>& buffs) {
  for (auto& buff : buffs) {
    auto skill = Data::row<ItemSkillTable>(buff->itemSkillId());
    auto left = TimeUtil::GetRemainUSec(buff->buffEndTime);
    // Buffs that have run out, or whose skill is no longer in the table, are dropped.
    if (skill && left > 0) hero.states.addItemSkillState(Uid::genUnique(), *skill, float(left));
  }
}

// Party, guild and family buffs come from the player's entry here, not from the team, so changes
// must be stored there before the hero is refreshed.
Ref<MonsterInfo> Field::heroInfo(const Player& player) {
  auto info = heroOf(*player.team, player.guild);
  info->partyId = player.partyId;
  info->SetFamily(player.familyBuffs);
  return info;
}

void Field::enter(const Ref<TeamInfo>& team, Sender send, std::function<void()> changed, uint64_t partyId,
                  const Ref<GuildJoinStateSchema>& guild, List<int> familyBuffs) {
  auto& world = simulation_->world();
  auto& row = *team->team;
  // A player who is still here keeps the hero and the waiting messages; only the connection is
  // replaced. The dungeon is told, so that it sends its current state again.
  if (auto awaited = players_.find(row.Id); awaited != players_.end()) {
    awaited->second.send = std::move(send);
    awaited->second.changed = std::move(changed);
    awaited->second.awaitedUntil = 0;
    // Makes `updateFatigue()` send the values to the new client even if the speeds haven't
    // changed.
    awaited->second.fatigue = nullptr;
    if (dungeon_) dungeon_->onReturn(row.Id);
    return;
  }
  auto start = dungeon_ ? dungeon_->startOf(row.Id) : std::nullopt;
  auto place = placeBeside(start ? *start : placeOf(row, world), row.Id);
  Player player{.team = team,
                .send = std::move(send),
                .changed = std::move(changed),
                .partyId = partyId,
                .guild = guild,
                .familyBuffs = std::move(familyBuffs)};
  // The first player is recognised by the empty map, so this must come before the entry is added.
  // It also precedes `flagOf()`, which may depend on what `begin()` sets up.
  if (dungeon_ && players_.empty()) dungeon_->begin(*team);
  int flag = dungeon_ ? dungeon_->flagOf(row.Id) : 0;
  auto hero = world.createMonster(heroInfo(player), flag, place.pos, place.rot, nullptr);
  restoreBuffs(*hero, team->itemSkillBuffs);  // before the health, whose maximum they may raise
  // A saved 0 means no value and leaves the new hero's health as it is. A saved 500 with a maximum
  // of now 400 gives 400.
  if (row.savedHp > 0) hero->setCurHp(std::min(row.savedHp, hero->getMaxHp()));
  if (row.savedMp > 0) hero->setCurMp(std::min(row.savedMp, hero->getMaxMp()));
  hero->setBrain(std::make_unique<IdleBrain>(*hero, [this](Monster& dead, Monster* killer) { onDied(dead, killer); }));
  world.addEntity(hero, {.spawned = true});
  // `storeHero()` doesn't touch `ridingVehicle` in dungeons, so a hero who rode before a dungeon
  // rides again afterwards.
  auto vehicle = row.ridingVehicle && isKept(*data_) ? team->getSelectedVehicle() : nullptr;
  if (vehicle) hero->rideOn(vehicle->type);
  spawnPet(*team, *hero);
  // `player` is moved from here, so everything that reads it comes earlier. The dungeon is told
  // last, when both the entry and the hero can be found.
  players_[row.Id] = std::move(player);
  if (dungeon_) dungeon_->onEntered(row.Id);
}

// Returns a free spot near `place`, or `place` itself if none is found. The player's own hero
// doesn't count as an obstacle, which matters for a revival.
PosRot Field::placeBeside(const PosRot& place, uint64_t teamId) const {
  constexpr float room = 1.4f;
  auto isFree = [&](const Vector3& pos) {
    return std::ranges::none_of(players_, [&](auto& entry) {
      auto* other = entry.first == teamId ? nullptr : hero(entry.first);
      // The tolerance of 10% asks for 1.26 instead of 1.4, so that rounding doesn't make a
      // neighbour at exactly one room's distance block the spot.
      return other && Vector3::Distance(other->getPos(), pos) < room * 0.9f;
    });
  };
  if (isFree(place.pos)) return place;
  auto& world = simulation_->world();
  for (float side : {90, 270, 30, 330, 180, 0}) {  // beside the place first, so that no hero hides another
    auto step = MathHelper::RotateVector(Vector3::forward * (room / 2), place.rot + side);
    auto pos = place.pos;
    // Walks in half steps of 0.7 to notice obstacles in between, but tries only the even ones, at
    // 1.4, 2.8 and 4.2. With six directions that makes up to 18 spots.
    for (int i = 1; i <= 6 && world.isMovable(pos += step); ++i)  // stops at walls
      if (i % 2 == 0 && isFree(pos)) return {pos, place.rot};
  }
  return place;
}

// Keeps the hero in the field for 60 seconds without a connection. Messages to all are swallowed
// by the empty sender, while those in `pending` wait for the return. The hero is stored at once,
// and again in `leave()`.
void Field::holdForReconnect(uint64_t teamId, std::function<void()> changed) {
  constexpr float timeout = 60;
  auto& player = players_.at(teamId);
  player.send = [](auto&...) {};
  player.changed = std::move(changed);
  player.awaitedUntil = GameTime::getGameTick() + GameTime::secToTicks(timeout);
  if (auto* unit = hero(teamId)) unit->stopMove(unit->getPos());
  storeHero(teamId);
}

void Field::dropPendingMessages(uint64_t teamId) { players_.at(teamId).pending.clear(); }

bool Field::awaitsReconnect() const {
  return std::ranges::any_of(players_, [](auto& entry) { return entry.second.awaitedUntil != 0; });
}

// False for an awaited player, although `players()` still lists them.
bool Field::isConnected(uint64_t teamId) const {
  auto player = players_.find(teamId);
  return player != players_.end() && !player->second.awaitedUntil;
}

void Field::leave(uint64_t teamId) {
  auto player = players_.find(teamId);
  if (player == players_.end()) return;
  // Has no effect if the player left by timeout, since they are still marked as awaited.
  player->second.sendPending();  // or the client would lack these rewards until the next sign-in
  // Must come before the hero is removed, because it reads health, buffs and position from the
  // unit.
  storeHero(teamId);
  if (auto* unit = hero(teamId)) unit->stopAll();  // reports an interrupted operation
  players_.erase(teamId);
  removePet(teamId);
  simulation_->removeEntity(teamId);
}

// A hero who is dead in an open field is stored as revived, either where the revival has begun or at the centre.
void Field::storeHero(uint64_t teamId) {
  auto* unit = hero(teamId);
  auto character = team(teamId);
  if (!unit || !character) return;
  character->itemSkillBuffs = lastingBuffsOf(*unit);
  auto& row = *character->team;
  // In a dungeon, a dead hero is stored with 0, which `enter()` takes as no value, so that the
  // hero appears alive in the next field.
  row.savedHp = unit->getCurHp();
  row.savedMp = unit->getCurMp();
  // The position from before a dungeon stays in the row, and the hero returns there.
  if (!isKept(*data_)) return;
  row.ridingVehicle = unit->isRiding();
  PosRot place{unit->getPos(), unit->getRot()};
  if (unit->IsDead()) {
    auto rules = Data::table<GameParameters>();
    // With a rate of 0.5 and a maximum of 800, for example, 400 is saved.
    row.savedHp = rules->reviveHpRate * unit->getMaxHp();
    row.savedMp = rules->reviveMpRate * unit->getMaxMp();
    if (!unit->isReviving()) place.pos = data_->getCenterPos().pos;
  }
  row.savedFieldPosX = place.pos.x;
  row.savedFieldPosZ = place.pos.z;
  row.savedFieldAngle = place.rot;
}

// Returns a copy, so that callers may let players leave while they go through it.
std::vector<uint64_t> Field::players() const {
  std::vector<uint64_t> ids;
  for (auto& [id, player] : players_) ids.push_back(id);
  return ids;
}
// The hero's unit has the id of the team. Null if there is no such unit.
Monster* Field::hero(uint64_t teamId) const { return simulation_->world().findMonster(teamId); }
Ref<TeamInfo> Field::team(uint64_t teamId) const {
  auto player = players_.find(teamId);
  return player == players_.end() ? nullptr : player->second.team;
}

uint64_t Field::partyOf(uint64_t teamId) const {
  auto player = players_.find(teamId);
  return player == players_.end() ? 0 : player->second.partyId;
}

Ref<AvatarGuildSchema> Field::avatar(uint64_t teamId) const {
  auto& player = players_.at(teamId);
  return player.team->getAvatar(player.guild);
}

void Field::replacePet(uint64_t teamId) {
  removePet(teamId);
  if (auto* master = hero(teamId)) spawnPet(*players_.at(teamId).team, *master);
}

// Does nothing if the field allows no pets or none is selected. The pet takes its master's side
// and position.
void Field::spawnPet(TeamInfo& team, Monster& master) {
  auto pet = data_->petAvailable() ? team.getSelectedPet() : nullptr;
  auto info = pet ? MonsterGenerator::generatePet(team.Id(), team.Name(), pet) : nullptr;
  if (!info) return;
  auto& world = simulation_->world();
  auto unit = world.createMonster(info, master.teamFlag, master.getPos(), master.getRot(), &master);
  unit->setBrain(std::make_unique<IdleBrain>(*unit, [this](Monster& dead, Monster* killer) { onDied(dead, killer); }));
  world.addEntity(unit, {.spawned = true});
}

void Field::removePet(uint64_t teamId) {
  if (auto* pet = simulation_->world().findMyPet(teamId)) simulation_->removeEntity(pet->getUid());
}

// Rebuilds the hero from the team's current data and shows the result to all. Call it after the
// data has changed, and only while the player and the hero are here. It removes a pet that is
// gone, but `replacePet()` is needed to bring another.
void Field::refreshHero(uint64_t teamId, bool heal) {
  auto* unit = hero(teamId);
  auto& team = *players_.at(teamId).team;
  if (!team.getSelectedPet()) removePet(teamId);  // the player may have given it away
  if (!team.getSelectedVehicle()) unit->rideOn({});
  unit->resetInfo(heroInfo(players_.at(teamId)));
  // After `resetInfo()`, so that the new maximum applies. It doesn't raise the dead.
  if (heal && !unit->IsDead()) {
    unit->setCurHp(unit->getMaxHp());
    unit->setCurMp(unit->getMaxMp());
  }
  sendSnapshot(*unit);
}

void Field::sendSnapshot(Monster& unit) {
  auto news = make<RefreshInfo>();
  news->uid = unit.getUid();
  news->snapshot = make<EntitySnapshot>(Entity::Write(unit));
  sendToAll(news);
}

void Field::setParty(uint64_t teamId, uint64_t partyId) {
  auto player = players_.find(teamId);
  // Stores the new party and compares the former one, so that an unchanged party causes no
  // messages.
  if (player == players_.end() || std::exchange(player->second.partyId, partyId) == partyId) return;
  refreshHero(teamId);
}

void Field::setGuild(uint64_t teamId, const Ref<GuildJoinStateSchema>& guild) {
  auto player = players_.find(teamId);
  if (player == players_.end()) return;
  player->second.guild = guild;
  refreshHero(teamId);
  if (dungeon_) dungeon_->onGuildChanged(teamId);
}

void Field::setFamilyBuffs(uint64_t teamId, const List<int>& ids) {
  auto player = players_.find(teamId);
  if (player == players_.end() || player->second.familyBuffs == ids) return;
  player->second.familyBuffs = ids;
  refreshHero(teamId);
}

// A hero who hasn't fought for a while enters the Peace state and regenerates.
void Field::regenerate(Player& player, Monster& hero, float seconds) {
  auto rules = Data::table<GameParameters>();
  // `onHit()` sets this back to 0 and removes the Peace state, so each hit starts the wait anew.
  player.sinceFight += seconds;
  if (hero.IsDead() || player.sinceFight < rules->peaceStateStartTime) return;
  if (!hero.checkState(MonsterStateType::Peace)) {
    hero.addLegacyState({.uid = Uid::genUnique(), .type = MonsterStateType::Peace, .isGood = true});
    // The first recovery comes one full interval after the hero has become peaceful.
    player.sinceRest = 0;
  }
  if ((player.sinceRest += seconds) < rules->peaceStateRecoverInterval) return;
  player.sinceRest = 0;
  constexpr float share = 0.05f;  // of the maximum, in each interval
  if (hero.getCurHpRatio() >= 1 && hero.getCurMpRatio() >= 1) return;
  // With a maximum of 1000 and a bonus of 1, the hero gains 50 in each interval.
  hero.increaseHp(hero.getMaxHp() * share * rules->peaceBonusHp);
  hero.increaseMp(hero.getMaxMp() * share * rules->peaceBonusMp);
  sendRecovery(hero);
}

// Heroes tire while they fight or gather, and recover otherwise. Clients compute the values themselves until the speed
// changes.
void Field::updateFatigue(Player& player, const Monster& hero, float seconds) {
  auto rules = Data::table<GameParameters>();
  auto& row = *player.team->team;
  using enum OperateType;
  bool gathers = hero.IsOperating(Harvest) || hero.IsOperating(Mine) || hero.IsOperating(Fishing);
  player.sinceWork = gathers ? 0 : player.sinceWork + seconds;
  // Fighting and gathering count as going on until a quiet time of `peaceStateStartTime` has
  // passed, so short breaks don't switch the speeds back and forth.
  bool fought = player.sinceFight < rules->peaceStateStartTime, worked = player.sinceWork < rules->peaceStateStartTime;
  float battleSpeed = fought ? rules->fatigueIncInBattlePerSec : -rules->fatigueDecInPeacePerSec;
  float resrcSpeed = worked ? rules->fatigueIncInHarvestPerSec : -rules->fatigueDecInNoWorkPerSec;
  // Speeds are negative during recovery; the limits keep both values between 0 and `fatigueMax`.
  for (auto [fatigue, speed] : {std::pair(&row.battleFatigue, battleSpeed), {&row.resrcFatigue, resrcSpeed}})
    *fatigue = std::clamp(*fatigue + speed * seconds, 0.f, rules->fatigueMax);
  auto& sent = player.fatigue;
  // `sent` refers to the player's last message. Null, as after a reconnect or `reduceFatigue()`,
  // forces a new one.
  if (sent && sent->battleFatigueSpeed == battleSpeed && sent->resrcFatigueSpeed == resrcSpeed) return;
  sent = make<FatigueNotify>();
  sent->battleFatigue = row.battleFatigue;
  sent->battleFatigueSpeed = battleSpeed;
  sent->resrcFatigue = row.resrcFatigue;
  sent->resrcFatigueSpeed = resrcSpeed;
  player.notify(sent);
}

void Field::reduceFatigue(uint64_t teamId, float amount) {
  auto& player = players_.at(teamId);
  for (auto* fatigue : {&player.team->team->battleFatigue, &player.team->team->resrcFatigue})
    *fatigue = std::max(*fatigue - amount, 0.f);
  player.fatigue = nullptr;  // sent in the next frame
}

void Field::sendRecovery(const Monster& unit) {
  auto news = make<PeaceRecoverNotify>();
  news->monsterUid = unit.getUid();
  news->hp = unit.getCurHp();
  news->mp = unit.getCurMp();
  sendToAll(news);
}

void Field::onHit(Monster& attacker, Monster& target, float damage) {
  // Both sides count as fighting, whoever strikes. The unit may be another one with the player's
  // team id, so the Peace state is taken from the hero.
  for (auto* unit : {&attacker, &target}) {
    auto player = players_.find(unit->teamId());
    if (player == players_.end()) continue;
    player->second.sinceFight = 0;
    if (auto* fighter = hero(player->first); fighter && fighter->checkState(MonsterStateType::Peace))
      fighter->states.removeLegacyStates(MonsterStateType::Peace);
  }
  // Only hits by players of this field on living units that aren't players count for rewards and
  // rankings.
  if (players_.contains(attacker.teamId()) && !target.isPlayer() && !target.IsDead()) {
    rewards_.onHit(attacker.teamId(), target, damage);
    if (dungeon_) dungeon_->onHit(attacker.teamId(), target, damage);
    if (globalField_) globalField_->onHit(attacker.teamId(), damage);
  }
  // Killing here would change the target in the middle of its hit, so only the ids are noted.
  if (attacker.checkState(MonsterStateType::OnePunch) && target.isEnemy(&attacker))
    onePunched_[target.getUid()] = attacker.getUid();  // advance() kills the unit after this hit
  // A monster that already has a main target isn't drawn away by this hit.
  if (!target.isPlayer() && !target.mainTarget() && target.isEnemy(&attacker))
    target.aggro().AddAggro(target, attacker, AggroType::DamageTaken);
}

// --- death

void Field::kill(Monster& unit, Monster& killer) {
  // Deals one more than the current health, for example 18 at 17, so that the death takes the
  // usual way to `onDied()` with its killer. A dead unit is left alone, and so doesn't die twice.
  if (unit.IsDead()) return;
  DamageInfo blow(AttributeType::System, unit.getCurHp() + 1, false, false);
  unit.takeDamage(&killer, blow, {.byServer = true});
}

void Field::onDied(Monster& unit, Monster* killer) {
  auto news = make<MonsterDieNotify>();
  news->deadMonsterUid = unit.getUid();
  sendToAll(news);
  if (!unit.isPlayer()) rewards_.onDied(unit, killer);
  // A charmed killer doesn't act of its own will, so its kill isn't counted as a duel. Neither are
  // kills in dungeons.
  bool isToBlame = killer && !killer->checkState(MonsterStateType::Charm);
  if (unit.isPlayer() && isToBlame && !dungeon_) reportDuel(killer->teamId(), unit.teamId());
  if (dungeon_) dungeon_->onDied(unit, killer);
  spawner_->onDied(unit);
}

// Counts the kill, and notifies both players, whose clients keep a list of their duels. No-op if one of them isn't a
// player.
void Field::reportDuel(uint64_t winner, uint64_t loser) {
  if (winner == loser || !players_.contains(winner) || !players_.contains(loser)) return;
  auto& killer = *players_.at(winner).team->team;
  ++killer.killedPlayerCount;
  killer.killedPlayerTimestamp = TimeUtil::GetCurrentUSec();
  auto news = make<PvpStateNotify>();
  news->killer = avatar(winner);
  news->victim = avatar(loser);
  for (auto teamId : {winner, loser}) send(teamId, news);
  auto event = make<PkNotify>();
  event->killer = news->killer;
  event->victim = news->victim;
  announce(event);
}

// The name needs `host::`, or this method would hide the function that it calls. Returns false if
// no quest has moved on; then nothing is saved or sent.
bool Field::advanceQuests(uint64_t teamId, TaskTest fits) {
  auto news = host::advanceQuests(*players_.at(teamId).team, fits);
  if (!news) return false;
  saveAndSend(teamId, news);
  return true;
}

// Announces the level before the refreshed hero, who is also healed fully unless dead.
void Field::onLevelUp(const TeamInfo& team) {
  Goals::setProgress(*players_.at(team.Id()).team, AchievementTaskType::MonsterLevel, team.level());
  auto grown = make<MonsterLevelUpNotify>();
  grown->monsterUid = team.Id();
  grown->level = team.level();
  sendToAll(grown);
  refreshHero(team.Id(), true);
}

// Only a starting point given by the dungeon is kept clear of other heroes; the centre is used as
// it is.
Vector3 Field::revivalPlace(uint64_t teamId) const {
  auto start = dungeon_ ? dungeon_->startOf(teamId) : std::nullopt;
  return start ? placeBeside(*start, teamId).pos : data_->getCenterPos().pos;
}

// Only starts the revival. The hero stays dead for now, and `advance()` calls `finishRevival()`
// each frame until it is complete. A second request in the meantime is ignored.
void Field::revive(uint64_t teamId, const Vector3& pos) {
  auto* unit = hero(teamId);
  if (!unit || !unit->IsDead() || unit->isReviving()) return;
  auto rules = Data::table<GameParameters>();
  auto news = make<Revive::StartNotify>();
  news->monsterUid = teamId;
  news->revivePos = pos;
  news->angle = unit->getRot();
  news->hpRate = rules->reviveHpRate;
  news->mpRate = rules->reviveMpRate;
  sendToAll(news);
  unit->reviveStart(news->hpRate, news->mpRate, pos, news->angle);
  players_.at(teamId).reviving = true;
}

void Field::finishRevival(Player& player, Monster& hero) {
  // The revival is still running; the next frame tries again.
  if (hero.IsDead()) return;
  player.reviving = false;
  auto news = make<Revive::EndNotify>();
  news->monsterUid = hero.getUid();
  news->buf = Entity::Write(hero);
  sendToAll(news);
  // Told last, when the hero is alive and the clients know it.
  if (dungeon_) dungeon_->onRevived(hero);
}

}  // namespace host
