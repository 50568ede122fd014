/*
 * Creates the server-controlled characters and their guilds from two constant tables, and lets
 * them take part in the game. Those who are online enter their home field through addTo, whose
 * callback leads to handleMessage and a revival after death. Answers and revivals pass through
 * later, which delays them on the host's loop. The free functions at the end look for a character
 * here first and then among the players' accounts, so callers needn't tell the two apart.
 */
#include "host/people/Bots.h"

#include <algorithm>

#include "host/Characters.h"
#include "host/fields/Field.h"
#include "host/Host.h"
#include "host/people/Families.h"
#include "host/people/Friends.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {

using Manner = Bot::Manner;
using Rank = GuildSchema::MemberType;

static constexpr int day = 24 * 60 * 60;

// Fixed ids, since stored records refer to them.
static constexpr uint64_t firstBotId = 1001, firstGuild = 2001;

// A row's position is the value used in Sketch::guild and also fixes the guild's id: the rows get
// 2001, 2002 and 2003. Reordering them would attach stored ids to other guilds. Even an added row
// moves made-up characters between guilds, since membershipOfMadeUp divides by the number of
// guilds.
static constexpr struct {
  const char* name;
  int mark, exp, castles;
  GuildSchema::JoinType joinType;
  const char* notice;
} guildRows[] = {
    {"Lanterns", 3, 1'500, 1, GuildSchema::JoinType::NeedAllow, "We light the way. Be kind to new people."},
    {"Millers", 7, 300, 0, GuildSchema::JoinType::InviteOnly, ""},
    {"Harbour", 11, 700, 0, GuildSchema::JoinType::Open, "Everybody may land here."}};

// The position fixes the character's id, from 1001 for Mira to 1006 for Corvin, so rows must keep
// their order. Each guild needs one row with the rank Master, from which the constructor takes the
// guild's masterId and masterName.
static constexpr struct Sketch {
  const char *name, *race;
  // The guild is an index into guildRows.
  int level, guild;
  Rank rank = Rank::Member;
  Manner manner = Manner::Agrees;
  FriendType friendship = FriendType::None;
  Vector3 place = {};  // position in the first field; without one, the character isn't there
  int daysAway = 0;    // 0 if online
  bool showsStats = true;
  int8_t gender = 0;
  uint8_t age = 0;
  Nationality nation{};
  const char* profile = "";
} sketches[] = {
    {.name = "Mira",
     .race = "Saint",
     .level = 24,
     .guild = 0,
     .rank = Rank::Master,
     .friendship = FriendType::Friend,
     .place = {5, 0, 4},
     .gender = 1,
     .age = 31,
     .nation = Nationality::English,
     .profile = "I sing while I heal."},
    {.name = "Odo",
     .race = "Crusader",
     .level = 31,
     .guild = 0,
     .rank = Rank::Elder,
     .friendship = FriendType::Friend,
     .place = {-5, 0, 5},
     .age = 44,
     .nation = Nationality::Spanish,
     .profile = "Bread first, then wolves."},
    {.name = "Tessa",
     .race = "Archer",
     .level = 12,
     .guild = 0,
     .friendship = FriendType::Requested,
     .gender = 1,
     .age = 22,
     .nation = Nationality::Thai,
     .profile = "New here. Show me the ridge?"},
    {.name = "Bram",
     .race = "DarkMage",
     .level = 45,
     .guild = 1,
     .rank = Rank::Master,
     .manner = Manner::Refuses,
     .showsStats = false,
     .age = 58,
     .nation = Nationality::Korean,
     .profile = "No."},
    {.name = "Ilse",
     .race = "Assassin",
     .level = 18,
     .guild = 2,
     .rank = Rank::Master,
     .manner = Manner::KeepsSilent,
     .friendship = FriendType::Block,
     .gender = 1,
     .age = 27,
     .nation = Nationality::Portuguese},
    {.name = "Corvin",
     .race = "SwordMaster",
     .level = 52,
     .guild = 0,
     .manner = Manner::KeepsSilent,
     .daysAway = 40,
     .age = 39,
     .nation = Nationality::Chinese,
     .profile = "Back soon!"},
};

static Bot createBot(const Sketch& row, uint64_t id, const GuildSchema& guild) {
  Bot made;
  auto& team = *(made.team = newCharacter(Account(), row.name, RaceType(row.race), {}, id));
  auto& record = *team.team;
  record.level = row.level;
  // Derived from the level, so that the two agree.
  record.exp = Data::table<LevelTable>()->GetTotalExp(Data::table<GameParameters>()->monsterExpTableId, row.level, 0.f,
                                                      GradeType::None);
  record.gender = row.gender;
  record.nation = int8_t(row.nation);
  record.age = row.age;
  record.license = row.profile;
  // Both values lie between 1 and 8 and always differ, as 3 isn't a multiple of 8. Id 1001 gets 2
  // and 5.
  record.pref0 = uint8_t(id % 8 + 1);
  record.pref1 = uint8_t((id + 3) % 8 + 1);
  // The clock is used in seconds here, in spite of its name. Corvin's 40 days subtract 3'456'000.
  record.lastLoginTime = uint32_t(TimeUtil::GetCurrentUSec() - row.daysAway * day);
  record.savedFieldPosX = row.place.x;
  record.savedFieldPosZ = row.place.z;
  if (row.place == Vector3{}) record.savedFieldId = "";
  team.options->allowCheckStat = row.showsStats;
  made.guild = make<GuildJoinStateSchema>(guild, id, row.rank);
  made.manner = row.manner;
  made.online = row.daysAway == 0;
  made.friendship = row.friendship;
  return made;
}

Bots::Bots(Host& host) : host_(host) {
  // Guilds come first, since createBot needs the guild that a character belongs to.
  for (auto& row : guildRows) {
    auto& guild = *guilds.add(make<GuildSchema>());
    // The guild is already in the list, hence the -1: the first one gets firstGuild itself.
    guild.Id = firstGuild + guilds.size() - 1;
    guild.guildName = row.name;
    guild.mark = row.mark;
    guild.exp = row.exp;
    guild.numCastle = row.castles;
    guild.createDate = uint32_t(TimeUtil::GetCurrentUSec() - 100 * day);
    guild.joinType = row.joinType;
    guild.notice = row.notice;
    guild.skylight = 20;
    guild.activePoint = minActivity;
    guild.activePointDay = TimeUtil::getGameDay();
  }
  for (auto& row : sketches) {
    auto& guild = *guilds[row.guild];
    // The size is read before the new element is added, so the first id is firstBotId. The
    // reference is good only for this round, because a later emplace_back may move the elements.
    auto& bot = all.emplace_back(createBot(row, firstBotId + all.size(), guild));
    if (row.rank != Rank::Master) continue;
    guild.masterId = bot.id();
    guild.masterName = bot.name();
  }
}

// The result points into `all` and is invalidated if elements are added there.
Bot* Bots::find(uint64_t teamId) {
  auto found = std::ranges::find(all, teamId, &Bot::id);
  return found == all.end() ? nullptr : &*found;
}

Bot* Bots::find(const Text& name) {
  auto found = std::ranges::find_if(all, [&](auto& bot) { return lookAlike(bot.name(), name); });
  return found == all.end() ? nullptr : &*found;
}

void Bots::later(std::function<void()> action) { host_.loop.after(thinkingTime, std::move(action)); }

void Bots::decide(const Bot& bot, std::function<void(bool agrees)> answer) {
  if (bot.manner == Manner::KeepsSilent) return;
  // Keeps the decision instead of the reference to the bot, which needn't outlive this call.
  later([agrees = bot.manner == Manner::Agrees, answer = std::move(answer)] { answer(agrees); });
}

void Bots::addTo(Field& field) {
  auto& home = field.data().id;
  for (auto& bot : all) {
    if (!bot.online || bot.team->team->savedFieldId != home) continue;
    // The callback keeps copies of the field's id and the character's id, and both objects are
    // looked up again when they are needed.
    field.enter(
        bot.team, [this, home, id = bot.id()](auto& news, auto&) { handleMessage(home, id, *news); }, [] {},
        host_.parties.idOf(bot.id()), host_.guilds.membershipOf(bot.id()));
    notifyFriends(host_, bot.id());
  }
}

// Revives the character after its death.
void Bots::handleMessage(const Text& fieldId, uint64_t id, const NetMsgResult& news) {
  if (news.typeCode() != MonsterDieNotify::Code) return;
  // The character is also told about deaths of others in the field.
  if (static_cast<const MonsterDieNotify&>(news).deadMonsterUid != id) return;
  // The hero may have left the field during the delay, so it is looked up again. It revives where
  // it lies.
  later([this, fieldId, id] {
    auto& field = host_.field(fieldId);
    if (auto* unit = field.hero(id)) field.revive(id, unit->getPos());
  });
}

// --- fighters

Ref<TeamInfo> fighterLike(const Bot& bot, int level) {
  // Takes over just the name, race and id. The level is set on the new character, so the bot in
  // the field keeps its own.
  auto team = newCharacter(Account(), bot.name(), bot.team->raceType, {}, bot.id());
  team->team->level = level;
  return team;
}

bool Bots::lead(const Guild& guild) const {
  return std::ranges::find(all, guild.info->info->masterId, &Bot::id) != all.end();
}

Ref<GuildJoinStateSchema> Bots::membershipOfMadeUp(uint64_t teamId) const {
  if (!Rankings::isMadeUp(teamId)) return nullptr;
  // The remainder assigns a guild without storing anything, and gives the same one each time. With
  // three guilds, an id with remainder 1 belongs to 2002. The result is null if that guild no
  // longer exists.
  auto guild = host_.guilds.find(firstGuild + teamId % guilds.size());
  return guild ? make<GuildJoinStateSchema>(*guild->info->info, teamId, Rank::Member) : nullptr;
}

std::vector<Ref<TeamInfo>> Bots::fightersOf(const Guild& guild, int count, int level) const {
  std::vector<Ref<TeamInfo>> fighters;
  auto isMissing = [&] { return int(fighters.size()) < count; };
  // Asks the guild for its current members, since Bot::guild holds just the initial membership.
  for (auto& bot : all)
    if (isMissing() && bot.online && guild.has(bot.id())) fighters.push_back(fighterLike(bot, level));
  // Tries the made-up ids in order and skips those of other guilds. The result is shorter than
  // `count` if they run out.
  for (int i = 0; i < Rankings::madeUps && isMissing(); ++i) {
    auto membership = membershipOfMadeUp(Rankings::firstMadeUp + i);
    if (!membership || membership->guildId != guild.id()) continue;
    fighters.push_back(Rankings::madeUp(membership->teamId));
    fighters.back()->team->level = level;
  }
  return fighters;
}

// --- all characters

static Ref<TeamInfo> find(Host& host, const auto& key) {
  // The key is an id or a name, and both lookups have an overload for each.
  auto* bot = host.bots.find(key);
  return bot ? bot->team : host.accounts.character(key);
}
Ref<TeamInfo> characterOf(Host& host, uint64_t teamId) { return find(host, teamId); }
// Phone keyboards add a space to names.
Ref<TeamInfo> characterOf(Host& host, const Text& name) { return find(host, Text(trim(name.view()))); }

bool isOnline(Host& host, uint64_t teamId) {
  auto* bot = host.bots.find(teamId);
  return bot ? bot->online : host.findTeam(teamId) != nullptr;
}

Ref<AvatarGuildSchema> avatarOf(Host& host, uint64_t teamId) {
  auto team = characterOf(host, teamId);
  // Made-up characters come last, as they have neither an account nor a Bot.
  if (!team) team = Rankings::madeUp(teamId);
  if (!team) return nullptr;
  auto avatar = team->getAvatar(host.guilds.membershipOf(teamId));
  avatar->online = isOnline(host, teamId);
  // Must follow the change of `online`, so that the hash is computed from the final values.
  avatar->RecalcHash();
  return avatar;
}

// Clients compute the character's abilities from the unit, so it is the same as in a field.
Ref<DetailTeamInfo> detailsOf(Host& host, TeamInfo& team) {
  auto id = team.Id();
  auto details = make<DetailTeamInfo>(*team.team, empty, empty, host.guilds.membershipOf(id), familyStatusOf(host, id));
  // The unit is built with the membership stored in the details, so these must exist first.
  details->monsterInfo = heroOf(team, details->guildJoinState);
  details->monsterInfo->SetFamily(familyBuffsOf(host, id));
  details->allowCheckStat = team.options->allowCheckStat;
  return details;
}

}  // namespace host
