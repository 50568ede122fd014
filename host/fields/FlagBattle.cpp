/*
 * Runs a capture-the-flag match between two guilds, from sorting the arriving players into sides
 * to the record and the rewards. prepare() must come first: it fills the shared battle parameter,
 * sets the clock and creates the flag and the goals that the other methods rely on. From then on
 * onFrame() starts the match, watches the carrier and looks for a reason to end it. Captures
 * arrive through operateTime() and onOperateEnded(). end() stores the winner, by which resultFor()
 * picks the reward for one team at a time.
 */
#include "host/fields/FlagBattle.h"

#include "host/Characters.h"
#include "host/Host.h"
#include "host/people/Mails.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/battle/units/MonsterState.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/RewardTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace host {

static const GuildPvPParameters& rules() { return *Data::table<GameParameters>()->guildPvP; }
static const GuildPvPData& placesOf(const Field& field) { return dynamic_cast<const GuildPvPData&>(field.data()); }

Ref<GuildPvPBattleParam> FlagBattle::param() const { return field_.param().as<GuildPvPBattleParam>(); }

// --- sides

static Ref<GuildSimpleInfo> nameOnly(const Text& name) {
  auto guild = make<GuildSimpleInfo>();
  guild->name = name;
  return guild;
}

// The players of the first guild are red.
bool FlagBattle::prepare(uint64_t battleId) {
  auto& battle = *param();
  battle.guilds = empty;
  battle.redTeams = battle.blueTeams = empty;
  for (auto* session : host_->sessions) {
    if (!session->team || session->battleId != battleId || session->destination.get() != &field_.data()) continue;
    auto id = session->team->Id();
    auto guild = host_->guilds.of(id);
    auto guildId = guild && guild->has(id) ? guild->id() : 0;
    if (!guildId && !host_->managers) continue;  // has left the guild while loading
    // The number of guilds so far tells whether this player's guild is new. The first player finds
    // 0 guilds and gets side 0, so 0 == 0 adds the guild. A second member gets side 0 again, but 1
    // != 0 adds nothing. The first opponent gets side 1, and 1 == 1 adds the other guild.
    int side = battle.guilds.isEmpty() || guildId == sides_[0].guildId ? 0 : 1;
    if (battle.guilds.size() == side) {
      battle.guilds.add(guildId ? guild->info->GetSimpleInfo() : nameOnly(session->team->Name()));
      sides_[side].guildId = guildId;
    }
    sides_[side].players.insert(id);
    auto& teams = side == 0 ? battle.redTeams : battle.blueTeams;
    teams.add(BattleTeamInfo::create(*session->team->team, host_->guilds.membershipOf(id)));
    session->team->team->savedHp = session->team->team->savedMp = 0;  // everybody starts with full health
  }
  if (battle.guilds.isEmpty()) return false;
  if (battle.guilds.size() == 1) addOpponents();
  // The three ticks build on each other. With durations of, say, 30, 600 and 120 seconds, the flag
  // is free after 30, the time is up after 630 and a tie becomes a draw after 750.
  battle.startTick = TimeUtil::GetCurrentTick() + TimeUtil::SecondsToTicks(rules().prepareDuration);
  battle.limitTick = battle.startTick + TimeUtil::SecondsToTicks(rules().gameDuration);
  battle.extendedTick = battle.limitTick + TimeUtil::SecondsToTicks(rules().extentDuration);
  addObjects();
  return true;
}

// Adds a server-controlled guild with as many fighters, at the level of the first player.
void FlagBattle::addOpponents() {
  auto guilds = host_->guilds.all();
  guilds.removeIf([&](auto& one) { return one->id() == sides_[0].guildId || !host_->bots.lead(*one); });
  if (guilds.isEmpty()) return;
  auto guild = guilds[int(field_.battleId % uint64_t(guilds.size()))];
  auto& battle = *param();
  battle.guilds.add(guild->info->GetSimpleInfo());
  sides_[1].guildId = guild->id();
  int level = characterOf(*host_, battle.redTeams.first()->teamId)->level();
  addFighters(*guild, 1, battle.redTeams.size(), level);
  // Takes everyone in the field as blue, which holds only while no player of the red side has
  // entered yet.
  for (auto id : field_.players())
    battle.blueTeams.add(BattleTeamInfo::create(*field_.team(id)->team, host_->guilds.membershipOf(id)));
}

// Checks the guild as it is now, not as it was at the start. Whoever has left the guild, or whose
// guild is gone, belongs to no side even though the id is still in the set.
int FlagBattle::sideOf(uint64_t teamId) const {
  for (int side : {0, 1}) {
    auto& [guildId, players] = sides_[side];
    if (!players.contains(teamId)) continue;
    auto guild = host_->guilds.find(guildId);
    return guildId == 0 || (guild && guild->has(teamId)) ? side : none;
  }
  return none;
}

void FlagBattle::onLeaving(uint64_t teamId) {
  for (auto& side : sides_) side.players.erase(teamId);
}

bool FlagBattle::isDeserted(int side) const {
  // A player on the way has no field yet but carries this battle's number. Without this check, a
  // side whose players load slowly would lose before they arrive.
  return countOf(side) == 0 && std::ranges::none_of(sides_[side].players, [&](auto id) {
           auto* player = host_->findTeam(id);
           return player && !player->field && player->battleId == field_.battleId && sideOf(id) == side;
         });
}

// --- the flag

void FlagBattle::addObjects() {
  auto& world = field_.simulation().world();
  auto& places = placesOf(field_);
  flag_ = Flag::create(world);
  flag_->setPos(places.flagSpawnPoints().first()->pos);
  world.addEntity(flag_, {.spawned = true});
  for (auto& goal : places.flagGoalAreas()) {  // listed in the order of the sides
    auto& area = goals_.emplace_back(make<FlagGoalArea>(world, goal->pos, goal->size, false));
    area->setPos(goal->pos);
    world.addEntity(area, {.spawned = true});
  }
  closeStarts(2);
}

std::optional<float> FlagBattle::operateTime(const Monster&, OperateType type, uint64_t targetId) const {
  bool mayTake = hasStarted_ && !isOver() && type == OperateType::CaptureFlag && targetId == flag_->getUid() &&
                 flag_->holder() == 0;
  return mayTake ? std::optional(rules().captureFlagDuration) : std::nullopt;
}

// Asks operateTime() again, since its answer may have changed during the work: a holder or the end
// of the battle makes it nullopt.
void FlagBattle::onOperateEnded(Monster& unit, OperateType type, uint64_t targetId, bool finished) {
  if (!finished || !operateTime(unit, type, targetId)) return;  // another fighter may have been faster
  flag_->Hold(unit.getUid());
  unit.addLegacyState({.uid = Uid::genUnique(), .type = MonsterStateType::FlagHolder});
  send(Event::FlagCaptured, unit.getUid());
}

// Returns the flag to its place after a point, and leaves it where its carrier has died, left or lost the connection.
void FlagBattle::watchCarrier() {
  auto id = flag_->holder();
  if (id == 0) return;
  auto* unit = field_.hero(id);
  // A missing unit must be ruled out before IsDead() is called. Only players are tested for a
  // connection, so that a server-controlled fighter can carry the flag.
  bool isLost = !unit || unit->IsDead() || (isPlayer(id) && !field_.isConnected(id));
  if (isLost) {
    flag_->Drop(flag_->getPos());
    send(Event::FlagDropped, id);
  } else if (goals_[size_t(unit->teamFlag)]->isInArea(unit->getPos())) {
    flag_->Drop(placesOf(field_).flagSpawnPoints().first()->pos);
    // The point is added before the event goes out, so that the news carries the new score.
    param()->addScore(unit->teamFlag);
    send(Event::Scored, id);
  }
}

// --- course of the battle

void FlagBattle::send(Event event, uint64_t teamId) {
  auto news = make<GuildPvPBattle_StateNotify>();
  news->evt = event;
  news->teamId = teamId;
  news->flagId = flag_->getUid();
  news->flagPos = flag_->getPos();
  news->param = param();
  field_.sendToAll(news);
}

void FlagBattle::onRevived(Monster& hero) {
  constexpr float duration = 5;  // seconds
  TeamBattle::onRevived(hero);
  if (isOver()) return;
  hero.addLegacyState(
      {.uid = Uid::genUnique(), .type = MonsterStateType::GuildPvPRespawn, .isGood = true, .keepTime = duration});
  send(Event::AddSpawnBuff, hero.getUid());
}

void FlagBattle::onFrame() {
  auto& battle = *param();
  if (!hasStarted_ && battle.started()) {
    hasStarted_ = true;
    openStarts();
    wakeFighters();
    send(Event::BattleStarted, 0);
  }
  // Comes before the look at the clock and the score, so that a point made in the last frame still
  // counts.
  watchCarrier();
  bool redIsLost = isDeserted(0), blueIsLost = isDeserted(1);
  if (redIsLost || blueIsLost) {
    constexpr float shortest = 120;  // seconds
    // Measured from the start of the match, not from the preparation. If a side is gone 119
    // seconds after the start, the battle counts for nothing; after 121 seconds it does count.
    counts_ = TimeUtil::isExpired(battle.startTick + TimeUtil::SecondsToTicks(shortest));
    return end(redIsLost && blueIsLost ? none : redIsLost ? 1 : 0);
  }
  if (!TimeUtil::isExpired(battle.limitTick)) return;
  // An equal score falls through into extra time. There, a point makes the scores differ, so this
  // same line ends the battle in the frame of the point.
  if (battle.redScore != battle.blueScore) return end(battle.redScore > battle.blueScore ? 0 : 1);
  if (TimeUtil::isExpired(battle.extendedTick)) end(none);
}

// Both limits have to move: with limitTick alone, an equal score would go on into extra time.
void FlagBattle::endNow() { param()->limitTick = param()->extendedTick = TimeUtil::GetCurrentTick(); }

void FlagBattle::end(int winner) {
  using enum GuildBattles::Outcome;
  winner_ = winner;
  send(Event::BattleEnded, winner == none ? 0 : param()->getTeamByTeamFlag(winner));
  for (int side : {0, 1})
    if (auto guild = counts_ ? host_->guilds.find(sides_[side].guildId) : nullptr)
      host_->guildBattles.addFlagBattle(*guild,
                                        winner == none   ? Draw
                                        : winner == side ? Victory
                                                         : Defeat,
                                        param()->GetGuildName(1 - side), participants());
  conclude();
}

Ref<NetMsgResult> FlagBattle::resultFor(TeamInfo& team, bool isHere) {
  int side = sideOf(team.Id());
  auto& id = winner_ == none ? rules().draw_reward : winner_ == side ? rules().winner_reward : rules().loser_reward;
  auto news = make<GuildPvPBattle_Result>();
  news->winTeamFlag = winner_;
  news->reward = make<RewardInfo>();
  auto preset = counts_ ? Data::row<RewardTable>(id) : nullptr;
  if (!preset) return news;
  auto reward = rollReward(team, preset);
  // A player who isn't here, or whose team can't take the reward now, gets it by mail.
  news->rewardMailSent = !isHere || team.checkApplyReward(reward, true) != ApplyRewardResult::Success;
  if (news->rewardMailSent)
    sendByMail(*host_, team.Id(), reward, GuildPvPRewardMailSender{winner_ == side});
  else
    takeReward(team, reward);
  news->reward = reward;
  return news;
}

// --- server-controlled fighters

std::optional<Objective> FlagBattle::objectiveOf(const Monster& fighter) const {
  constexpr float reach = 1;
  // The carrier runs for the goal of its own side, even past enemies. Everybody else heads for the
  // flag wherever it is, and stays within 2 units of a carrier or comes within 1 unit to pick it
  // up.
  auto carrier = flag_->holder();
  if (carrier == fighter.getUid())
    return Objective{.place = goals_[size_t(fighter.teamFlag)]->getPos(), .ignoresEnemies = true};
  if (carrier) return Objective{.place = flag_->getPos(), .within = 2 * reach};  // to protect or to attack the carrier
  return Objective{
      .place = flag_->getPos(), .within = reach, .targetId = flag_->getUid(), .operation = OperateType::CaptureFlag};
}

}  // namespace host
