/*
 * Builds a fixed cast of characters and guilds from two tables and lets them act with a delay. The
 * constructor fills the guilds first, because the characters refer to them by index. Later, settle
 * puts those who are online into their saved field, where each listens to the field's news through
 * hear and gets up again after dying. Requests to a character go through decide, which answers by
 * way of later on the server's loop. The functions at the end describe characters for clients,
 * whether the server or a player plays them.
 */
#include "host/people/People.h"

#include <algorithm>

#include "host/Characters.h"
#include "host/fields/Field.h"
#include "host/Host.h"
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

using Manner = Person::Manner;
using Rank = GuildSchema::MemberType;

// In seconds. The largest product here, 100 days, is 8,640,000 and fits an int.
static constexpr int day = 24 * 60 * 60;

// Fixed ids, since stored records refer to them.
static constexpr uint64_t firstPerson = 1001, firstGuild = 2001;

// A guild's place in the table gives both its id and the number by which sketches refer to it: the
// first has index 0 and id 2001. New rows belong at the end, or stored records would point to
// other guilds.
static constexpr struct {
  const char* name;
  int mark, exp, castles;
  GuildSchema::JoinType joinType;
  const char* notice;
} guildRows[] = {
    {"Lanterns", 3, 1'500, 1, GuildSchema::JoinType::NeedAllow, "We light the way. Be kind to new people."},
    {"Millers", 7, 300, 0, GuildSchema::JoinType::InviteOnly, ""},
    {"Harbour", 11, 700, 0, GuildSchema::JoinType::Open, "Everybody may land here."}};

// The ids of the characters follow from the order of the rows, starting at 1001, so new rows go at
// the end here too. Fields that a row leaves out take the defaults below.
static constexpr struct Sketch {
  const char *name, *race;
  // The guild is an index into guildRows and must lie within it, as nothing checks it.
  int level, guild;
  Rank rank = Rank::Member;
  Manner manner = Manner::Agrees;
  FriendType tie = FriendType::None;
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
     .tie = FriendType::Friend,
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
     .tie = FriendType::Friend,
     .place = {-5, 0, 5},
     .age = 44,
     .nation = Nationality::Spanish,
     .profile = "Bread first, then wolves."},
    {.name = "Tessa",
     .race = "Archer",
     .level = 12,
     .guild = 0,
     .tie = FriendType::Requested,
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
     .tie = FriendType::Block,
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

// Creates the character with the given fixed id and an empty account, then overwrites the parts of
// the new record that the row determines. Online or not follows from daysAway alone.
static Person personOf(const Sketch& row, uint64_t id, const GuildSchema& guild) {
  Person made;
  auto& team = *(made.team = newCharacter(Account(), row.name, RaceType(row.race), {}, id));
  auto& record = *team.team;
  record.level = row.level;
  // Total experience has to match the level, since a new character's value would belong to its
  // starting level.
  record.exp = Data::table<LevelTable>()->GetTotalExp(Data::table<GameParameters>()->monsterExpTableId, row.level, 0.f,
                                                      GradeType::None);
  record.gender = row.gender;
  record.nation = int8_t(row.nation);
  record.age = row.age;
  record.license = row.profile;
  // Both values lie between 1 and 8 and never coincide, as they are three apart modulo 8. Id 1001
  // gives 2 and 5.
  record.pref0 = uint8_t(id % 8 + 1);
  record.pref1 = uint8_t((id + 3) % 8 + 1);
  record.lastLoginTime = uint32_t(TimeUtil::GetCurrentUSec() - row.daysAway * day);
  record.savedFieldPosX = row.place.x;
  record.savedFieldPosZ = row.place.z;
  if (row.place == Vector3{}) record.savedFieldId = "";
  team.options->allowCheckStat = row.showsStats;
  made.guild = make<GuildJoinStateSchema>(guild, id, row.rank);
  made.manner = row.manner;
  made.online = row.daysAway == 0;
  made.tie = row.tie;
  return made;
}

People::People(Host& host) : host_(host) {
  for (auto& row : guildRows) {
    auto& guild = *guilds.add(make<GuildSchema>());
    // The guild has been added already, so its index is the size minus one.
    guild.Id = firstGuild + guilds.size() - 1;
    guild.guildName = row.name;
    guild.mark = row.mark;
    guild.exp = row.exp;
    guild.numCastle = row.castles;
    guild.createDate = uint32_t(TimeUtil::GetCurrentUSec() - 100 * day);
    guild.joinType = row.joinType;
    guild.notice = row.notice;
    guild.skylight = 20;
    guild.activePoint = 60;
    guild.activePointDay = TimeUtil::getGameDay();
  }
  for (auto& row : sketches) {
    auto& guild = *guilds[row.guild];
    // Here the size is read before the insertion, so it is the index of the new character and
    // needs no minus one. The reference is good only until the next insertion, which may move the
    // elements.
    auto& person = all.emplace_back(personOf(row, firstPerson + all.size(), guild));
    if (row.rank != Rank::Master) continue;
    // Each guild needs one row with the rank of Master, or it stays without a master's id and
    // name. With several, the last would win.
    guild.masterId = person.id();
    guild.masterName = person.name();
  }
}

// The pointer leads into the vector and becomes invalid if that grows. Null means that the server
// plays no such character.
Person* People::find(uint64_t teamId) {
  auto found = std::ranges::find(all, teamId, &Person::id);
  return found == all.end() ? nullptr : &*found;
}

Person* People::find(const Text& name) {
  auto found = std::ranges::find(all, name, &Person::name);
  return found == all.end() ? nullptr : &*found;
}

// The delay is read at the time of the call, so a change of thinkingTime doesn't affect actions
// that are already waiting.
void People::later(std::function<void()> action) { host_.loop.after(thinkingTime, std::move(action)); }

// For a silent character the callback is dropped without being called, so callers mustn't wait for
// it. Otherwise the decision is copied into the delayed action, which therefore doesn't depend on
// the reference to the person.
void People::decide(const Person& person, std::function<void(bool agrees)> answer) {
  if (person.manner == Manner::KeepsSilent) return;
  later([agrees = person.manner == Manner::Agrees, answer = std::move(answer)] { answer(agrees); });
}

// Party and guild are looked up on entering, so a character who has joined one in the meantime
// appears with it. The callback holds copies of the field's id and the character's, since it
// outlives the loop.
void People::settle(Field& field) {
  auto& home = field.data().id;
  for (auto& person : all)
    if (person.online && person.team->team->savedFieldId == home)
      field.enter(
          person.team, [this, home, id = person.id()](auto& news) { hear(home, id, *news); }, [] {},
          host_.parties.idOf(person.id()), host_.guilds.tieOf(person.id()));
}

// Revives the character after its death.
void People::hear(const Text& fieldId, uint64_t id, const NetMsgResult& news) {
  // The type code must be checked first, because the cast below is valid for this type alone.
  // Deaths of others in the field arrive here too and are ignored.
  if (news.typeCode() != MonsterDieNotify::Code) return;
  if (static_cast<const MonsterDieNotify&>(news).deadMonsterUid != id) return;
  // Field and unit are looked up again after the delay, as the unit may have left by then. The
  // character gets up where it died.
  later([this, fieldId, id] {
    auto& field = host_.field(fieldId);
    if (auto* unit = field.hero(id)) field.revive(id, unit->getPos());
  });
}

// Characters whom the server plays come first, then those of accounts. For the former, online is a
// stored flag; for the latter, it depends on whether the host finds their team at the moment.
Ref<AvatarGuildSchema> avatarOf(Host& host, uint64_t teamId) {
  auto* person = host.people.find(teamId);
  auto team = person ? person->team : host.accounts.character(teamId);
  if (!team) return Rankings::madeUp(teamId);
  auto avatar = make<AvatarGuildSchema>(*team->team, host.guilds.tieOf(teamId));
  avatar->online = person ? person->online : host.findTeam(teamId) != nullptr;
  // Comes last, so that the hash is computed from the final values.
  avatar->RecalcHash();
  return avatar;
}

Ref<DetailTeamInfo> detailsOf(const TeamInfo& team, const Ref<GuildJoinStateSchema>& guild) {
  // A character may have no collection, which counts as an empty one. Options and inventory, in
  // contrast, must exist.
  List<int> collected = team.collection ? team.collection->GetCollected() : List<int>(empty);
  auto details = make<DetailTeamInfo>(*team.team, collected, team.inventory->equips, guild,
                                      DetailTeamInfo::AvataFamilyStatus(0, true, true));
  details->allowCheckStat = team.options->allowCheckStat;
  return details;
}

}  // namespace host
