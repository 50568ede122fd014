/*
 * Runs one field on the server and keeps its players informed of what is in it. The simulation is
 * the authority: listeners on its world turn each entity that is added or removed into a message
 * for the players. enter() builds a hero from the saved row of his team, and leave() writes his
 * place and condition back to it. A hero's uid is the id of his team, which is how players, units
 * and messages are matched.
 */
#include "host/Field.h"

#include "host/Characters.h"
#include "KelvoBattleLib/battle/ClientMonsterList.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

static Ref<BattleParam> paramOf(const FieldData& data) {
  auto param = make<FieldBattleParam>();
  param->id = Uid::genUnique();
  param->seed = int(param->id);
  param->fieldId = data.id;
  param->channelNumber = 0;
  return param;
}

Field::Field(Ptr<const FieldData> data)
    : data_(data),
      simulation_(make<BattleSimulation>(paramOf(*data), data, BattleWorld::Options{.authority = Authority::Server})) {
  simulation_->world().monsterList = std::make_unique<ClientMonsterList>(simulation_->world());
  auto begin = make<BattleSnapshot>();
  // The simulation's clock starts at the current game tick and runs at normal speed.
  begin->starttick = GameTime::getGameTick();
  begin->timeScale = 1;
  simulation_->SetSnapshot(*begin);
  listen();
}

Field::~Field() {
  // The listeners hold `this`, so they go first; otherwise entities removed by destroy() could
  // still call back into a field that is being torn down.
  heard_.clear();
  simulation_->destroy();
}

static Ref<EntitySnapshot> snapshotOf(Entity& entity) { return make<EntitySnapshot>(Entity::Write(entity)); }

void Field::listen() {
  auto& events = simulation_->world().events;
  heard_.push_back(events.onEntityAdded.listen([this](Entity& entity, const EntitySpawn& spawn) {
    auto news = make<AddEntities>();
    news->monSnapshots = {snapshotOf(entity)};
    news->spawned = spawn.spawned;
    // Leaves out the player whose hero this is. A monster's uid is no player's id, so everybody
    // hears of it.
    tellAll(news, entity.getUid());
  }));
  heard_.push_back(events.onEntityRemoved.listen([this](Entity& entity) {
    auto news = make<RemoveEntities>();
    news->uids = {entity.getUid()};
    tellAll(news, entity.getUid());
  }));
}

void Field::tellAll(const Ref<NetMsgResult>& message, uint64_t except) {
  for (auto& [id, player] : players_)
    if (id != except) player.tell(message);
}

void Field::advance() { simulation_->update(1); }

Ref<BattleSnapshot> Field::snapshot() const {
  auto snapshot = simulation_->makeSnapshot();
  auto& world = simulation_->world();
  // The entities are added here, one by one, to what makeSnapshot() returns.
  for (int i = 0; i < world.getEntityCount(); ++i) snapshot->entities.add(snapshotOf(*world.getEntity(i)));
  return snapshot;
}

// --- players

// Where he was, or else the middle of the field.
static PosRot placeOf(const TeamTable& row, const FieldData& field) {
  // Both coordinates at 0 are taken to mean that no place was saved.
  if (row.savedFieldPosX == 0 && row.savedFieldPosZ == 0) return field.getCenterPos();
  return {{row.savedFieldPosX, 0, row.savedFieldPosZ}, row.savedFieldAngle};
}

void Field::enter(const Ref<TeamInfo>& team, Tell tell) {
  auto& world = simulation_->world();
  auto& row = *team->team;
  auto place = placeOf(row, *data_);
  auto hero = world.createMonster(heroOf(*team), 0, place.pos, place.rot, nullptr);
  // The maximum may have dropped since he left, so the saved value is capped. A saved 0, as from a
  // dead hero, is ignored and leaves what createMonster() gave him.
  if (row.savedHp > 0) hero->setCurHp(std::min(row.savedHp, hero->getMaxHp()));
  if (row.savedMp > 0) hero->setCurMp(std::min(row.savedMp, hero->getMaxMp()));
  // Adding him announces him with a snapshot, so his hp and mp have to be set before this.
  world.addEntity(hero, {.spawned = true});
  players_[row.Id] = {team, std::move(tell)};
}

void Field::leave(uint64_t teamId) {
  auto player = players_.find(teamId);
  if (player == players_.end()) return;
  // The unit must be read before it is removed below. Without one, the row keeps its older values.
  if (auto* unit = hero(teamId)) {
    auto& row = *player->second.team->team;
    row.savedFieldPosX = unit->getPos().x;
    row.savedFieldPosZ = unit->getPos().z;
    row.savedFieldAngle = unit->getRot();
    row.savedHp = unit->getCurHp();
    row.savedMp = unit->getCurMp();
  }
  // Taken off the list first, so that the removal of his hero is told only to those who stay.
  players_.erase(player);
  simulation_->removeEntity(teamId);
}

// Null if the team has no hero in this field.
Monster* Field::hero(uint64_t teamId) const { return simulation_->world().findMonster(teamId); }

}  // namespace host
