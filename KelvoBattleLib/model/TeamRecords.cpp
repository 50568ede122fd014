/*
 * Works out values that a stored character doesn't hold directly, and builds the reduced copies of
 * it that are shown elsewhere. Inventory sizes and job levels are computed from the row and the
 * content tables on each call, so nothing has to be updated when experience changes. The guild
 * avatar is different: it keeps a hash of its own fields, so its setters end by recalculating that
 * hash. The avatar and the detailed profile both drop a guild state that isn't a real membership.
 */
#include "KelvoBattleLib/model/TeamRecords.h"

#include <algorithm>

#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/ItemSlotTypeUtil.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/util/Crc16.h"

namespace KelvoBattleLib {

RECORDS(TeamTable, OptionSchema, ShortcutSchema, CharValuesSchema, AvatarGuildSchema, SimpleTeamInfo, DetailTeamInfo,
        DetailTeamInfo::AvataFamilyStatus)

// --- inventory sizes

int TeamTable::CurrentInventorySize() const {
  // The row holds only the additions. The base size comes from the table, so changing it there
  // affects existing characters too.
  return Data::table<GameParameters>()->getInventoryBaseSize() + maxInventory + purchaseInventory;
}
int TeamTable::CurrentWarehouseSize() const {
  return Data::table<GameParameters>()->getWarehouseBaseSize() + maxWarehouse + purchaseWarehouse;
}
int TeamTable::CurrentCraftInventorySize() { return Data::table<GameParameters>()->MaxCraftInventory; }

// --- jobs

static const Text jobCurve = "job";

// In the order of JobType, starting with Mining.
static constexpr int TeamTable::* jobExps[] = {
    &TeamTable::job_Mining,        &TeamTable::job_Fishing,       &TeamTable::job_Herbalism,
    &TeamTable::job_Blacksmithing, &TeamTable::job_Tailoring,     &TeamTable::job_Alchemy,
    &TeamTable::job_Assistant,     &TeamTable::job_Jewelcrafting, &TeamTable::job_Leatherworking};

// Guards each access to jobExps. The index is the job's value minus 1, so Mining must be 1 and the
// jobs up to Leatherworking must follow without gaps; a new job needs its entry at the matching
// position.
static bool hasExp(JobType job) { return job >= JobType::Mining && job <= JobType::Leatherworking; }

// Jobs without experience read as 0 and, in SetJobExp, ignore writes, so callers may pass whatever
// job they have.
int TeamTable::GetJobExp(JobType job) const { return hasExp(job) ? this->*jobExps[int(job) - 1] : 0; }

void TeamTable::SetJobExp(JobType job, int newExp) {
  if (hasExp(job)) this->*jobExps[int(job) - 1] = newExp;
}

// The level is checked before the gain is added, so the gain that reaches the last level counts in
// full and later ones are dropped. With a last level starting at 100, 50 plus 70 gives 120, and
// another 70 leaves 120.
int TeamTable::AddJobExp(JobType job, int gained) {
  if (hasExp(job) && GetJobLevel(job) != Data::table<LevelTable>()->GetMaxLevel(jobCurve))
    SetJobExp(job, GetJobExp(job) + gained);
  return GetJobExp(job);
}

// Event is answered without the table. Other jobs without experience do go through it, with an
// experience of 0.
int TeamTable::GetJobLevel(JobType job) const {
  if (job == JobType::Event) return 1;
  return Data::table<LevelTable>()->GetLevel(jobCurve, GetJobExp(job), GradeType::None);
}

float TeamTable::GetJobExpRate(JobType job) const {
  if (job == JobType::Event) return 0;
  return Data::table<LevelTable>()->GetExpRate(jobCurve, GetJobExp(job), GradeType::None);
}

int TeamTable::GetTotalJobLevel() const {
  int total = 0;
  // Ends at the first value that hasExp rejects, so Event adds nothing. Nine jobs at level 1 give
  // 9.
  for (auto job = JobType::Mining; hasExp(job); job = JobType(int(job) + 1)) total += GetJobLevel(job);
  return total;
}

// --- a character as other players see it

AvatarGuildSchema::AvatarGuildSchema(const TeamTable& team, const Ref<GuildJoinStateSchema>& guildState)
    : teamId(team.Id), raceType(team.raceType), online(true) {
  // Set doesn't touch raceType and online, so they are initialized above. online has to be set by
  // then, because Set ends with the hash, which includes it.
  Set(team, guildState);
}

// Needs both monsterInfo and license, since the fields are spread over the two. online keeps its
// default of false, so the hash differs from that of the same character online.
AvatarGuildSchema::AvatarGuildSchema(const DetailTeamInfo& team, const Ref<GuildJoinStateSchema>& guildState)
    : teamId(team.teamId),
      teamName(team.monsterInfo->teamName),
      photoUid(team.license->photoUid),
      raceType(team.monsterInfo->raceType),
      level(team.monsterInfo->level),
      gender(team.license->gender),
      nation(team.license->nation),
      lastLoginTime(team.lastLoginTime),
      chaoGrade(team.monsterInfo->chaoGrade) {
  // Comes last, as it also computes the hash from the fields set above.
  SetGuild(guildState);
}

// Only the id is set, and no hash is computed, so it stays 0.
Ref<AvatarGuildSchema> AvatarGuildSchema::CreateDeleted(uint64_t teamId) {
  auto avatar = make<AvatarGuildSchema>();
  avatar->teamId = teamId;
  return avatar;
}

void AvatarGuildSchema::Set(const TeamTable& team, const Ref<GuildJoinStateSchema>& guild) {
  gender = team.gender;
  nation = team.nation;
  level = team.level;
  photoUid = team.photoUid;
  teamName = team.teamName;
  lastLoginTime = team.lastLoginTime;
  // The grade is derived from the kill count here, whereas a profile already carries it.
  chaoGrade = ChaoticDefinition::GetCalcChaoStep(team.killedPlayerCount);
  SetGuild(guild);
}

// Takes a null state as well as one that is still waiting for admission; both clear the guild
// fields, so an avatar that is reused doesn't keep its former guild.
void AvatarGuildSchema::SetGuild(const Ref<GuildJoinStateSchema>& guildState) {
  bool joined = GuildJoinStateSchema::hasJoinedGuild(guildState, GuildSchema::MemberType::Member);
  guildId = joined ? guildState->guildId : 0;
  guildName = joined ? guildState->guildName : nullptr;
  guildMark = joined ? guildState->mark : 0;
  RecalcHash();
}

// The order and width of the inputs are part of the result, so changing either gives other hashes
// for the same data. Only the low byte of the ids, the level and the mark goes in: photoUid 5 and
// 261 give the same hash. raceType and lastLoginTime are left out, so a change in them alone isn't
// noticed.
void AvatarGuildSchema::RecalcHash() {
  Crc16 crc;
  crc.Compute(teamName.view()).Compute(uint8_t(photoUid)).Compute(uint8_t(level)).Compute(gender).Compute(nation);
  crc.Compute(uint8_t(guildId)).Compute(guildName.view()).Compute(uint8_t(guildMark));
  crc.Compute(uint8_t(chaoGrade)).Compute(online);
  // A checksum of 0 becomes 1, because 0 is reserved.
  hash = std::max<int>(crc.Build(), 1);
}

// Negative values mean that no nation is set, as in a new character with its default of -1.
Nationality AvatarGuildSchema::GetNation() const { return nation < 0 ? Nationality::None : Nationality(nation); }

Ref<SimpleTeamInfo> SimpleTeamInfo::create(const TeamTable& team, const List<Ref<ItemSchema>>& items) {
  auto info = make<SimpleTeamInfo>();
  info->teamId = team.Id;
  info->teamName = team.teamName;
  info->race = RaceType(team.raceType);
  info->level = team.level;
  // A character that has never logged in has 0 here, so its creation time is used instead.
  info->lastLoginTime = team.lastLoginTime ? team.lastLoginTime : team.created;
  info->lastSavedField = team.savedFieldId;
  info->equips = ItemSlotTypeUtil::RemoveStatEquipment(items).convertAll(&ItemSchema::itemType);
  info->tutorialState = team.tutorialState;
  return info;
}

// Takes the two lists by value and moves them on, so a caller that is done with its lists can move
// them in without a copy. allowCheckStat isn't derived from the arguments and stays false until
// the caller sets it.
DetailTeamInfo::DetailTeamInfo(const TeamTable& team, List<int> collected, List<Ref<ItemSchema>> equips,
                               const Ref<GuildJoinStateSchema>& guildState, const AvataFamilyStatus& familyStatus)
    : teamId(team.Id),
      license(make<LicenseInfo>(team)),
      lastLoginTime(team.lastLoginTime),
      avataFamilyStatus(make<AvataFamilyStatus>(familyStatus)) {
  if (GuildJoinStateSchema::hasJoinedGuild(guildState, GuildSchema::MemberType::Member)) guildJoinState = guildState;
  // Must follow the membership check, because it gets the filtered guild state: null for someone
  // who is only waiting.
  monsterInfo = make<MonsterInfo>(team, guildJoinState);
  monsterInfo->collections = std::move(collected);
  monsterInfo->items = std::move(equips);
}

// Requires monsterInfo, which a default-constructed profile doesn't have yet. The reference is
// into that object.
const Text& DetailTeamInfo::teamName() const { return monsterInfo->teamName; }

}  // namespace KelvoBattleLib
