#include "host/fields/KillRewards.h"

#include "host/Announcements.h"
#include "host/Characters.h"
#include "host/fields/Dungeon.h"
#include "host/fields/Field.h"
#include "host/fields/MonsterSpawner.h"
#include "host/Goals.h"
#include "host/LuckyHours.h"
#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/Reward.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace host {

void KillRewards::onHit(uint64_t teamId, const Monster& target, float damage) {
  damage_[target.getUid()][teamId] += damage;
}

// Counts a boss for achievements that ask for a certain boss in this kind of dungeon.
static void countBoss(TeamInfo& team, BattleType dungeon, const RaceType& boss) {
  for (auto [type, deed] : {std::pair(BattleType::BossDungeon, AchievementTaskType::BossDungeon),
                            {BattleType::WorldBoss, AchievementTaskType::WorldBoss},
                            {BattleType::GuildRaid, AchievementTaskType::GuildRaid}})
    if (type == dungeon) Goals::countKind(team, deed, toText(boss));
}

// Rewards each player who has dealt damage, or only the one with the most damage if the monster's data requires it.
void KillRewards::onDied(const Monster& dead, const Monster* killer) {
  auto counted = damage_.extract(dead.getUid());
  auto damage = counted ? std::move(counted.mapped()) : Damage();
  if (killer && field_.team(killer->teamId())) {
    float rest = dead.getMaxHp();
    for (auto& [teamId, dealt] : damage) rest -= dealt;
    damage[killer->teamId()] += std::max(rest, 0.f);
  }
  auto spawn = field_.spawner().spawnOf(dead);
  if (!spawn || damage.empty()) return;
  Kill kill{dead, *spawn, std::move(damage)};
  auto topPlayer = std::ranges::max_element(kill.damage, {}, [](auto& entry) { return entry.second; })->first;
  bool isBoss = field_.spawner().isBoss(dead);
  auto& race = dead.getInfo().raceType;
  for (auto& [teamId, dealt] : kill.damage) {
    if (spawn->rewardDistributeType != KillRewardDistributeType::Normal && teamId != topPlayer) continue;
    auto team = field_.team(teamId);
    if (!team) continue;
    auto loot = reward(*team, kill);
    if (loot && loot->exp) shareExperience(*team, kill, toInt(double(loot->exp->gainExp) * spawn->partyExpRate));
    Goals::count(*team, AchievementTaskType::KillMonsterAny);
    if (isBoss) countBoss(*team, field_.data().type, race);
    if (isBoss && !field_.dungeon()) {
      Goals::count(*team, AchievementTaskType::KillFieldBoss);
      if (teamId == topPlayer) announceBoss(dead, teamId, loot);
    }
    Goals::countTarget(*team, FieldGuideType::Hunt, toText(race));
    advanceQuests(teamId, dead);
  }
  if (auto* dungeon = field_.dungeon()) dungeon->offerLoot(*spawn);
}

void KillRewards::announceBoss(const Monster& dead, uint64_t winner, const Ref<RewardInfo>& loot) const {
  auto event = make<FieldBossKilledNotify>();
  event->fieldId = field_.data().id;
  event->bossType = dead.getInfo().raceType;
  event->killer = field_.avatar(winner);
  event->items = empty;
  if (loot) event->items = loot->items.convertAll(&ItemSchema::itemType);
  announce(event);
}

void KillRewards::advanceQuests(uint64_t teamId, const Monster& dead) {
  field_.advanceQuests(teamId, [&](const QuestInfo& quest, const QuestTask& task) {
    bool isHunted = QuestData::GetAction(task.type) == QuestActionType::HuntMonster &&
                    task.raceTypes.contains(dead.getInfo().raceType) &&
                    (task.fieldId.isEmpty() || task.fieldId == field_.data().id) &&
                    (field_.partyOf(teamId) != 0 || QuestData::GetPartyAction(task.type) == QuestActionType::None);
    if (!isHunted || Reward::randomStatic().NextFloat() < task.probability) return isHunted;
    auto news = make<QuestCollectItemFailedNotify>();
    news->questId = quest.questId;
    news->task = quest.taskIdx;
    field_.send(teamId, news);
    return false;
  });
}

// --- rewards

static float abilityOf(const Monster* unit, MonsterAbilityType type) {
  return unit ? unit->abilities().getAbility(type) : 0;
}

static float luckIn(const Field& field, HotTimeType type) { return field.hasLuckyHours ? LuckyHours::bonus(type) : 0; }

// The bonus is either a number of points or a part of what the player's level requires.
static int64_t bonusExpOf(const ISpawnInfoData& spawn, int level) {
  if (!spawn.bonusExp) return 0;
  auto [type, value] = std::pair(spawn.bonusExp->type, spawn.bonusExp->val);
  return type == Amount::Type::RATE ? Reward::relativeExp(level, value) : toLong(value);
}

// Returns what a field boss also gives to the players who have dealt the most damage. Lower ranks get less of it.
static Ref<RewardInfo> rankReward(const TeamInfo& team, const ISpawnInfoData& spawn, int rank) {
  auto preset = rank < spawn.rankRewardCount ? Data::row<RewardTable>(spawn.rewardIdByRank) : nullptr;
  auto reward = Reward::createRewardInfo(Reward::randomStatic(), team, -1, {}, preset);
  if (!reward) return nullptr;
  for (auto& part : reward->materials)
    part->num = Data::table<SettingsTable>()->getFieldBossRewardCountByRank(part->num, rank);
  reward->materials.removeIf([](auto& part) { return part->num < 1; });
  return reward;
}

Ref<RewardInfo> KillRewards::reward(TeamInfo& team, const Kill& kill) {
  List<Ptr<const RewardData>> presets = empty;
  for (auto& id : kill.spawn.rewardIds)
    if (auto preset = Data::row<RewardTable>(id)) presets.add(preset);
  Reward::BonusInfo bonus;
  if (!field_.dungeon())
    bonus.itemDropBonus =
        abilityOf(field_.hero(team.Id()), MonsterAbilityType::FieldDropBonus) + luckIn(field_, HotTimeType::FieldDrop);
  auto reward = Reward::createRewardInfo(Reward::randomStatic(), team, kill.dead.Level(), bonus, presets,
                                         bonusExpOf(kill.spawn, team.level()));
  if (!reward) return nullptr;
  float own = kill.damage.at(team.Id());
  auto rank = std::ranges::count_if(kill.damage, [=](auto& one) { return one.second > own; });
  reward->Merge(rankReward(team, kill.spawn, int(rank)));
  for (auto& item : reward->items) item->type = int(drawGrade(*item->data(), false));
  if (reward->exp) setExperience(*reward, team, kill);
  auto news = make<RewardNotify>();
  news->inventoryFull = team.checkApplyReward(reward, true) == ApplyRewardResult::InventoryFull;
  if (news->inventoryFull) {  // the player receives none of them
    reward->items = empty;
    reward->materials = empty;
  }
  takeReward(team, reward, BattleRewardMailSender{field_.data().id});
  news->deadMonsterUid = kill.dead.getUid();
  news->partyMemberUid = team.Id();
  news->reward = reward;
  field_.saveAndSend(team.Id(), news);
  return reward;
}

// --- experience

// Applies all factors to the experience of the reward. Keeps the fraction of a point for the next kill.
void KillRewards::setExperience(RewardInfo& reward, const TeamInfo& team, const Kill& kill) {
  auto fatigue = Data::table<GameParameters>()->GetFatigueState(team.team->battleFatigue).second;
  float rate = experienceRate(team) * helpedRate(team, kill);
  auto& sum = experience_[team.Id()];
  sum += double(reward.exp->gainExp) * rate * fatigue->expRate;
  reward.exp = nullptr;
  if (auto gain = toLong(sum); gain > 0) {
    reward.exp = make<GainExpInfo>();  // takeReward() computes the new level
    reward.exp->gainExp = gain;
    sum -= double(gain);
  }
}

// Returns the factor for experience from monsters. It rises in lucky hours, with buffs of the hero, for party members
// in an open field, and for players of different classes in a chaos dungeon.
float KillRewards::experienceRate(const TeamInfo& team) const {
  auto rules = Data::table<GameParameters>();
  auto* unit = field_.hero(team.Id());
  auto players = field_.players();
  float buffs = abilityOf(unit, MonsterAbilityType::ExpBonus) + luckIn(field_, HotTimeType::Exp);
  if (!field_.dungeon()) buffs += abilityOf(unit, MonsterAbilityType::ExpBonusFieldOnly);
  if (field_.data().type == BattleType::ChaosDungeon) {
    Set<RaceType> classes = empty;
    for (auto id : players) classes.add(field_.team(id)->raceType);
    return buffs + rules->chaosDungeon->GetExpBonusRate(int(players.size()), classes.size());
  }
  auto party = field_.partyOf(team.Id());
  if (field_.dungeon() || party == 0) return buffs + 1;
  auto members = std::ranges::count_if(players, [&](auto id) { return field_.partyOf(id) == party; });
  return buffs + 1 + rules->party->GetExpBonusRate(int(members));
}

// Returns the factor for experience from a monster that a player of a much higher level has mainly defeated. The party
// list shows this factor, too.
float KillRewards::helpedRate(const TeamInfo& team, const Kill& kill) const {
  float own = kill.damage.at(team.Id()), rate = 1;
  for (auto& [teamId, damage] : kill.damage)
    if (auto helper = damage > own ? field_.team(teamId) : nullptr)
      rate = std::min(rate, AbilityCalcParameter::calcExpRateByLevelForParty(team.level(), helper->level()));
  return rate;
}

// Gives experience to party members who haven't hit the monster, such as healers. They only receive it once, from the
// member who has dealt the most damage.
void KillRewards::shareExperience(const TeamInfo& earner, const Kill& kill, int experience) {
  auto party = field_.partyOf(earner.Id());
  auto isInParty = [&](uint64_t teamId) { return field_.partyOf(teamId) == party; };
  auto most =
      std::ranges::max_element(kill.damage, {}, [&](auto& one) { return isInParty(one.first) ? one.second : 0; });
  if (party == 0 || experience < 1 || most->first != earner.Id()) return;
  for (auto teamId : field_.players()) {
    auto* unit = field_.hero(teamId);
    if (!isInParty(teamId) || kill.damage.contains(teamId) || !unit || unit->IsDead()) continue;
    auto& member = *field_.team(teamId);
    auto share = Reward::createPartyPointReward(member, earner.level(), {{RewardType::Exp, experience}});
    if (!share->exp) continue;
    takeReward(member, share);
    auto news = make<RewardNotify>();
    news->deadMonsterUid = kill.dead.getUid();
    news->partyMemberUid = earner.Id();
    news->reward = share;
    field_.saveAndSend(teamId, news);
  }
}

}  // namespace host
