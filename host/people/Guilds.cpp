/*
 * Stores guilds with their members, applications and unions, and tells the characters concerned of
 * changes. Guild lookups go through all(), which fills the book when it is empty. Joining and
 * leaving first update the membership, then send news, and end with updateNamePlate(), which reads
 * the membership afresh and so must follow the change. A member who leaves is noted among the
 * former members before the membership disappears; add() and welcome() consult that note if the
 * character joins a guild again on the same day.
 */
#include "host/people/Guilds.h"

#include "host/Characters.h"
#include "host/fields/Field.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/Mails.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {

using Rank = GuildSchema::MemberType;

struct GuildBook : Record {
  static constexpr const char* file = "guilds";
  List<Ref<Guild>> guilds = empty;
  List<Ref<GuildUnionSchema>> unions = empty;
  FIELDS(guilds, unions)
};

// Characters who have left a guild today. A guild gains nothing if they return, and they can't attend a second time.
struct FormerMemberBook : Record {
  // Names no guild, so it applies to whichever guild the character joins next. There is at most
  // one per character, as rememberMember() replaces the older one.
  struct Entry : Record {
    uint64_t teamId = 0;
    uint32_t left = 0, attendanceTime = 0;  // in Unix seconds
    FIELDS(teamId, left, attendanceTime)
  };
  static constexpr const char* file = "formermembers";
  List<Ref<Entry>> entries = empty;
  FIELDS(entries)
};

RECORDS(Guild, GuildBook, FormerMemberBook, FormerMemberBook::Entry)

// --- membership

bool Guild::has(uint64_t teamId, Rank rank) const {
  // Applicants are in the list too, with a rank below Member, so the default rank leaves them out.
  auto membership = info->findMember(teamId);
  return membership && membership->isMember(rank);
}

List<Ref<Guild>>& Guilds::all() const {
  // The book is filled on first use, from the server-controlled characters and their guilds. Once
  // it holds a guild, it is returned as it is.
  auto& guilds = host_.books.open<GuildBook>().guilds;
  if (!guilds.isEmpty()) return guilds;
  for (auto& schema : host_.bots.guilds) {
    auto& info = *guilds.add(make<Guild>())->info;
    info.info = schema;
    info.members = empty;
    info.news = empty;
    for (auto& bot : host_.bots.all)
      if (bot.guild->guildId == schema->Id) info.members.add(bot.guild);
    info.RefreshLevel();
  }
  return guilds;
}

List<Ref<GuildUnionSchema>>& Guilds::unions() const { return host_.books.open<GuildBook>().unions; }

Ref<Guild> Guilds::find(uint64_t guildId) const {
  return all().getIf([&](auto& guild) { return guild->id() == guildId; });
}
Ref<Guild> Guilds::find(const Text& name) const {
  return all().getIf([&](auto& guild) { return lookAlike(guild->info->Name(), name); });
}
Ref<Guild> Guilds::of(uint64_t teamId) const {
  return all().getIf([&](auto& guild) { return bool(guild->info->findMember(teamId)); });
}
Ref<GuildJoinStateSchema> Guilds::membershipOf(uint64_t teamId) const {
  auto guild = of(teamId);
  return guild ? guild->info->findMember(teamId) : host_.bots.membershipOfMadeUp(teamId);
}
bool Guilds::inSameGuild(uint64_t teamId, uint64_t otherId) const {
  // of() also finds the guild of an applicant, hence the rank check for both characters: an
  // applicant shares no guild with its members.
  auto guild = of(teamId);
  return guild && guild->has(teamId) && guild->has(otherId);
}

bool Guilds::areAllied(uint64_t guildId, uint64_t otherId) const {
  return unions().any([&](auto& one) { return one->allies(guildId, otherId); });
}

Guild& Guilds::requireRank(uint64_t teamId, Rank rank) const {
  // An applicant gets the same refusal as a character without a guild; only a member of too low a
  // rank is told about missing rights.
  auto guild = of(teamId);
  if (!guild || !guild->has(teamId)) throw Refusal("guild.none");
  if (!guild->has(teamId, rank)) throw Refusal("guild.norights");
  return *guild;
}

// --- notifications

void Guilds::send(const Guild& guild, const Ref<GuildMsgResult>& news, uint64_t except) const {
  if (!news->guildId) news->guildId = guild.id();
  for (auto& membership : guild.info->members)
    if (membership->isMember(Rank::Member) && membership->teamId != except) host_.send(membership->teamId, news);
}

void Guilds::addNews(Guild& guild, GuildNewsType type, const Text& text, int number) {
  constexpr int maxEntries = 50;
  auto news = make<GuildNewsNotify>();
  news->news = guild.info->news.add(GuildNewsSchema::create(guild.id(), type, 0, number, 0, text));
  news->totalExp = guild.info->Exp();
  // Cuts the list after adding, so that a 51st entry drops the oldest and the new one stays.
  guild.info->news = guild.info->news.tail(maxEntries);
  send(guild, news);
}

void Guilds::updateNamePlate(uint64_t teamId) const {
  host_.rooms.checkGuild(teamId);
  auto membership = membershipOf(teamId);
  auto news = make<GuildInfoChangedNotify>();
  news->memberId = teamId;
  news->guildName = "";
  news->joinState = membership;
  // For an applicant, or after leaving, the name stays empty and no guild id or mark is set,
  // though joinState still carries an application.
  if (GuildJoinStateSchema::hasJoinedGuild(membership, Rank::Member)) {
    news->guildId = membership->guildId;
    news->mark = membership->mark;
    news->guildName = membership->guildName;
  }
  auto* field = host_.fieldOf(teamId);
  if (!field) return host_.send(teamId, news);
  // The field keeps its own note of the guild, so it must learn of the change as well as the
  // players.
  field->setGuild(teamId, membership);
  field->sendToAll(news);
}

// --- joining and leaving

static Text nameOf(Host& host, uint64_t teamId) {
  auto team = characterOf(host, teamId);
  return team ? team->Name() : Text("");
}

static List<Ref<FormerMemberBook::Entry>>& formerMembersOfToday(Host& host) {
  auto& entries = host.books.open<FormerMemberBook>().entries;
  // Old entries are dropped at each access rather than by a timer. One from before the change of
  // the game day vanishes at the next call, so callers needn't compare days themselves.
  entries.removeIf(
      [](auto& entry) { return TimeUtil::getGameDay(TimeUtil::FromUSec(entry->left)) != TimeUtil::getGameDay(); });
  return entries;
}
static auto isOf(uint64_t teamId) {
  return [=](const Ref<FormerMemberBook::Entry>& entry) { return entry->teamId == teamId; };
}

static void rememberMember(Host& host, const GuildJoinStateSchema& membership) {
  auto& entries = formerMembersOfToday(host);
  entries.removeIf(isOf(membership.teamId));
  auto& entry = *entries.add(make<FormerMemberBook::Entry>());
  entry.teamId = membership.teamId;
  entry.left = uint32_t(TimeUtil::GetCurrentUSec());
  entry.attendanceTime = membership.attendanceTime;
}

// Called for each new member.
static void welcome(Host& host, Guild& guild, uint64_t teamId) {
  auto& rules = *Data::table<GameParameters>()->guildParameters;
  int level = guild.info->Level;
  if (!formerMembersOfToday(host).any(isOf(teamId))) guild.info->AddExp(rules.exp_newMember);
  host.guilds.addNews(guild, GuildNewsType::Join, nameOf(host, teamId));
  if (guild.info->Level > level) host.guilds.addNews(guild, GuildNewsType::GuildLevelUp, "", guild.info->Level);
  if (auto team = host.accounts.character(teamId)) Goals::count(*team, AchievementTaskType::GuildJoin);
}

void Guilds::add(Guild& guild, uint64_t teamId, Rank rank) {
  auto membership = guild.info->members.add(make<GuildJoinStateSchema>(*guild.info->info, teamId, rank));
  // Whoever attended earlier today, in this guild or another, keeps that time. The entry itself
  // stays, because welcome() needs it to withhold the experience.
  if (auto former = formerMembersOfToday(host_).getIf(isOf(teamId)))
    membership->attendanceTime = former->attendanceTime;
  auto news = make<GuildRequestJoin::Notify>();
  news->guildId = guild.id();
  news->memberInfo = make<GuildMemberInfo>(membership, avatarOf(host_, teamId));
  bool isMember = rank >= Rank::Member;
  // A new member is announced to all members, including the newcomer, who is in the list already.
  // An application reaches those from Elder upwards and ends here, without experience or a news
  // entry.
  for (auto& other : guild.info->members)
    if (other->isMember(isMember ? Rank::Member : Rank::Elder)) host_.send(other->teamId, news);
  if (!isMember) return;
  welcome(host_, guild, teamId);
  updateNamePlate(teamId);
}

void Guilds::remove(Guild& guild, uint64_t teamId) {
  bool wasMember = guild.has(teamId);
  // Must precede RemoveMember(), which takes away the membership with its attendance time. A
  // withdrawn application isn't noted and causes no news.
  if (wasMember) rememberMember(host_, *guild.info->findMember(teamId));
  guild.info->RemoveMember(teamId);
  if (!wasMember) return;
  addNews(guild, GuildNewsType::Leave, nameOf(host_, teamId));
  updateNamePlate(teamId);
}

void Guilds::setRank(Guild& guild, uint64_t teamId, Rank rank, uint64_t by) {
  auto membership = guild.info->findMember(teamId);
  // Read before the rank is overwritten, as it tells an accepted applicant from a member whose
  // rank changes.
  bool isNew = !membership->isMember(Rank::Member);
  membership->memberType = rank;
  auto change = make<GuildChangeMemberClassType::Result>();
  change->memberId = teamId;
  change->type = rank;
  send(guild, change, by);
  if (isNew) {
    membership->joined = uint32_t(TimeUtil::GetCurrentUSec());
    auto news = make<GuildRequestJoin::Notify>();
    news->guildId = guild.id();
    news->memberInfo = make<GuildMemberInfo>(membership, avatarOf(host_, teamId));
    host_.send(teamId, news);
    welcome(host_, guild, teamId);
    return updateNamePlate(teamId);
  }
  if (rank != Rank::Master) return addNews(guild, GuildNewsType::ChangeMemberType, nameOf(host_, teamId), int(rank));
  guild.info->info->masterId = teamId;
  guild.info->info->masterName = nameOf(host_, teamId);
  addNews(guild, GuildNewsType::ChangeMaster, nameOf(host_, teamId));
}

void Guilds::ban(Guild& guild, uint64_t teamId, uint64_t by) {
  bool wasMember = guild.has(teamId);
  if (wasMember) rememberMember(host_, *guild.info->findMember(teamId));
  guild.info->RemoveMember(teamId);
  auto news = make<GuildBanMember::Result>();
  news->guildId = guild.id();
  news->memberId = teamId;
  send(guild, news, by);
  // send() no longer reaches this character, who has left the list by now.
  host_.send(teamId, news);
  addNews(guild, wasMember ? GuildNewsType::Leave : GuildNewsType::JoinReject, nameOf(host_, teamId));
  // An applicant gets a refusal by mail in either case; a former member gets a letter only if
  // findTeam() finds nobody.
  if (!wasMember)
    mailRefusal(host_, teamId, MailType::GuildJoinRejected, guild.info->Name());
  else if (!host_.findTeam(teamId))
    sendLetter(host_, teamId, "Your guild", "You have been removed from your guild.");
  updateNamePlate(teamId);
}

// --- contributions

void Guilds::contribute(Guild& guild, uint64_t teamId, int points, int stones) {
  auto membership = guild.info->findMember(teamId);
  membership->AddContribution(TimeUtil::getGameWeek(), points);
  membership->totalSkylight += stones;
  auto news = make<GuildMemberContributionNotify>();
  news->list = empty;
  news->Add(teamId, membership->thisWeek, membership->contributionOfWeek, membership->totalContribution,
            membership->totalSkylight);
  send(guild, news);
}

void Guilds::addActivity(Guild& guild, int points) {
  auto& info = *guild.info->info;
  // Builds on the value GetActivePoint() gives for the present game day, not on the stored number.
  // No message is sent.
  info.activePoint = info.GetActivePoint(TimeUtil::getGameDay()) + points;
}

void Guilds::addStones(Guild& guild, int stones) {
  // Splits by sign, so -3 becomes removeSkylight(3). The message holds the new total, not the
  // difference, and goes out even for 0.
  stones < 0 ? guild.info->removeSkylight(-stones) : guild.info->addSkylight(stones);
  auto news = make<GuildSkylightNotify>();
  news->skylight = guild.info->info->skylight;
  send(guild, news);
}

}  // namespace host
