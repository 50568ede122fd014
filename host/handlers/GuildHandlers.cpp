/*
 * Answers requests about guilds: finding them, founding, joining and leaving them, and managing
 * ranks, settings and donations. Handlers that change something finish their checks first and
 * refuse by throwing, so a refused request leaves guild and bag as they were. Applicants are
 * stored among the members with the rank Waiting, so code that means full members must test the
 * rank or use has. Changes of membership go through the host's guilds, and many replies pass
 * through guilds.share to concern the whole guild and not just the sender.
 */
#include <algorithm>

#include "host/Characters.h"
#include "host/Goals.h"
#include "host/Handlers.h"
#include "host/Host.h"
#include "host/people/GuildTalk.h"
#include "host/people/Mails.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/GuildParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Global.h"
#include "TovakCoreLib/util/Uid.h"

// Guilds: searching, founding and joining them, ranks, settings and contributions.
namespace host {

using Rank = GuildSchema::MemberType;

static const GuildParameters& rules() { return *Data::table<GameParameters>()->guildParameters; }

// --- information

// Returns the public data of the guild, with its current rank and activity.
static Ref<GuildSchema> publicDataOf(const Host& host, const Guild& guild) {
  auto& all = host.guilds.all();
  auto& face = guild.info->info;
  // Guilds with equal exp share a rank: exp of 900, 500, 500 and 100 gives the ranks 1, 2, 2 and
  // 4. The results are written into the guild's own data, so they are only as fresh as the last
  // call.
  face->ranking = 1 + all.count([&](auto& other) { return other->info->Exp() > face->exp; });
  face->totalGuildNum = all.size();
  int activity = face->GetActivePoint(TimeUtil::getGameDay());
  // A guild led by a server-controlled character shows at least minActivity. For other guilds the
  // stored points stay untouched.
  if (host.bots.lead(guild)) face->activePoint = std::max(activity, Bots::minActivity);
  return face;
}

static Ref<GuildGetBasicInfo::Result> guildGetBasicInfo(ClientSession& session, const GuildGetBasicInfo& request) {
  auto& guilds = session.host.guilds;
  // An id of 0 means that the client searches by name.
  auto guild = request.id ? guilds.find(request.id) : guilds.find(request.guildName);
  if (!guild) throw Refusal("guild.unknown");
  auto reply = make<GuildGetBasicInfo::Result>();
  reply->guildInfo = publicDataOf(session.host, *guild);
  reply->chatNotice = guild->chatNotice;
  // Includes the applicants, who are kept in the same list.
  reply->members = guild->info->members.convertAll(
      [&](auto& membership) { return make<GuildMemberInfo>(membership, avatarOf(session.host, membership->teamId)); });
  reply->news = guild->info->news;
  reply->inventory = empty;
  for (auto& material : guild->info->materials) reply->inventory.set(material->type(), material->num);
  reply->castleOwned = guild->castle;
  return reply;
}

static Ref<GuildGetList::Result> guildGetList(ClientSession& session, const GuildGetList& request) {
  constexpr int onPage = 10;
  auto& guilds = session.host.guilds;
  List<Ref<Guild>> found = empty;
  auto filter = lower(trim(request.filter.view()));
  // An empty filter is found in every name, so it lists all guilds.
  for (auto& guild : guilds.all())
    if (lower(guild->info->Name().view()).find(filter) != std::string::npos) found.add(guild);
  // The strongest guilds come first. Guilds with equal exp keep their order, so a guild doesn't
  // jump between pages from one request to the next.
  std::ranges::stable_sort(found, std::greater(), [](auto& guild) { return guild->info->Exp(); });
  auto reply = make<GuildGetList::Result>();
  reply->guilds = empty;
  reply->guildMemberNums = empty;
  // A negative page counts as page 0, and page 2 covers the places 20 to 29. The product is made
  // in 64 bits, so a huge page number can't overflow and just gives an empty list.
  for (int64_t i = int64_t(std::max(0, request.page)) * onPage, end = i + onPage; i < end && i < found.size(); ++i) {
    reply->guilds.add(publicDataOf(session.host, *found[int(i)]));
    reply->guildMemberNums.add(found[int(i)]->info->getMemberCount());
  }
  return reply;
}

static Ref<GuildUnionReuqestInfo::Result> guildUnionReuqestInfo(ClientSession& session,
                                                                const GuildUnionReuqestInfo& request) {
  auto& guilds = session.host.guilds;
  auto reply = make<GuildUnionReuqestInfo::Result>();
  reply->guilds = empty;
  reply->guildsMemberCounts = empty;
  // Unknown ids are skipped, so the reply may be shorter than the request. Both lists grow
  // together, which keeps each count at the index of its guild.
  for (auto id : request.guildIds) {
    auto guild = guilds.find(id);
    if (!guild) continue;
    reply->guilds.add(publicDataOf(session.host, *guild));
    reply->guildsMemberCounts.add(guild->info->getMemberCount());
  }
  return reply;
}

static Ref<GuildGetMemberInfo::Result> guildGetMemberInfo(ClientSession& session, const GuildGetMemberInfo& request) {
  auto& host = session.host;
  // Must come before characterOf, whose result is used without a check.
  if (!host.guilds.inSameGuild(session.team->Id(), request.memberId)) throw Refusal("guild.norights");
  auto reply = make<GuildGetMemberInfo::Result>();
  reply->teamInfo = detailsOf(host, *characterOf(host, request.memberId));
  return reply;
}

// --- joining and leaving

static Ref<GuildCreate::Result> guildCreate(ClientSession& session, const GuildCreate& request) {
  auto& guilds = session.host.guilds;
  auto& team = *session.team;
  auto& price = *rules().createPrice;
  // A player who belongs to any guild can't found another.
  if (guilds.of(team.Id()) || team.level() < rules().createLimitLevel || !team.hasPoint(price))
    throw Refusal("guild.norights");
  Text name = trim(request.name.view());
  // No guild may look like another one.
  if (!isPlainName(name, TextLength::GuildName) || hasInvisibleLetters(name) || guilds.find(name))
    throw Refusal("guild.badname");
  auto reply = make<GuildCreate::Result>();
  // Paid only after the last check, so a refused name costs nothing.
  team.reducePoint(price.type, price.point, reply->points);
  auto& guild = *guilds.all().add(make<Guild>());
  auto& face = *(guild.info->info = make<GuildSchema>());
  face.Id = Uid::genUnique();
  face.guildName = name;
  face.mark = request.mark;
  face.notice = "";
  face.masterId = team.Id();
  face.masterName = team.Name();
  face.createDate = uint32_t(TimeUtil::GetCurrentUSec());
  face.activePointDay = TimeUtil::getGameDay();
  // Both lists must exist before addNews and add put the first entries into them.
  guild.info->members = empty;
  guild.info->news = empty;
  guild.info->RefreshLevel();
  guilds.addNews(guild, GuildNewsType::Create, "");
  // The founder joins like any other member, but as Master, so the guild is never left without
  // one.
  guilds.add(guild, team.Id(), Rank::Master);
  Goals::count(team, AchievementTaskType::GuildCreate);
  session.host.unions.onFounded(guild);
  reply->guildJoinState = guilds.membershipOf(team.Id());
  return reply;
}

// The limit grows with the guild's level. Comparing with >= keeps a guild full even if it has more
// members than the limit allows.
static bool isFull(const Guild& guild) {
  return guild.info->getMemberCount() >= rules().GetMaxMemberNum(guild.info->Level);
}

// If the master is a server-controlled character, lets it accept or reject the applicant.
static void letMasterDecide(Host& host, const Guild& guild, uint64_t applicant) {
  // Finds nothing if the master is a real player; the application then waits for a decision by the
  // guild's leaders.
  auto* master = host.bots.find(guild.info->info->masterId);
  if (!master) return;
  // The decision may come later, when the guild could be gone. Therefore the callback keeps the id
  // instead of the reference and looks the guild up again.
  host.bots.decide(*master, [&host, id = guild.id(), applicant](bool agrees) {
    auto asked = host.guilds.find(id);
    // The application has been withdrawn.
    if (!asked || !asked->info->findMember(applicant) || asked->has(applicant)) return;
    // Tests the room again, since others may have joined in the meantime. If the guild is full,
    // even an accepted applicant is turned away.
    if (agrees && !isFull(*asked))
      host.guilds.setRank(*asked, applicant, Rank::Member);
    else
      host.guilds.ban(*asked, applicant);
    host.books.save();
  });
}

static Ref<GuildRequestJoin::Result> guildRequestJoin(ClientSession& session, const GuildRequestJoin& request) {
  auto& guilds = session.host.guilds;
  auto id = session.team->Id();
  auto guild = guilds.find(request.guildId);
  if (!guild) throw Refusal("guild.unknown");
  auto& face = *guild->info->info;
  if (guilds.of(id) || face.joinType == GuildSchema::JoinType::InviteOnly || session.team->level() < face.joinReqLevel)
    throw Refusal("guild.norights");
  // Counts against open guilds too, although their new members never wait.
  if (guild->info->getWaitingCount() >= rules().maxWaitingCount) throw Refusal("guild.manyrequests");
  if (isFull(*guild)) throw Refusal("guild.full");
  // Comes after the other checks, so only requests that would otherwise succeed get this far.
  checkFrequency(session);
  bool isOpen = face.joinType == GuildSchema::JoinType::Open;
  // An open guild takes the player at once. Otherwise the player is entered as Waiting, which must
  // happen before letMasterDecide, whose callback looks for the application.
  guilds.add(*guild, id, isOpen ? Rank::Member : Rank::Waiting);
  if (!isOpen) letMasterDecide(session.host, *guild, id);
  auto reply = make<GuildRequestJoin::Result>();
  reply->guildId = guild->id();
  reply->guildJoinState = guilds.membershipOf(id);
  return reply;
}

static Ref<GuildLeave::Result> guildLeave(ClientSession& session, const GuildLeave&) {
  auto& guilds = session.host.guilds;
  auto id = session.team->Id();
  auto guild = guilds.of(id);
  if (!guild) throw Refusal("guild.unknown");
  // A master has to appoint a successor or dissolve the guild first.
  if (guild->has(id, Rank::Master)) throw Refusal("guild.masterstays");
  guilds.remove(*guild, id);
  auto reply = make<GuildLeave::Result>();
  reply->memberId = id;
  return guilds.share(*guild, id, reply);
}

// --- ranks

// Long-standing members may demote an officer who stays away, and take the place of a master who does.
static bool mayDegrade(Host& host, const Guild& guild, const GuildJoinStateSchema& own,
                       const GuildChangeMemberClassType& request) {
  // There are two forms: a request for Master must name the sender, who takes over, and a demotion
  // must ask for the rank Member.
  bool takesOver = request.type == Rank::Master;
  if (!own.CanDegrade() || (takesOver ? request.memberId != own.teamId : request.type != Rank::Member)) return false;
  // This is the one who would lose the rank: the present master in a takeover, otherwise the named
  // member.
  auto officer = guild.info->findMember(takesOver ? guild.info->info->masterId : request.memberId);
  // A master can only be replaced by a takeover and never simply demoted, which would leave the
  // guild without one. In the same way, a takeover must hit a real master.
  return officer && officer->isMember(Rank::Master) == takesOver &&
         GuildMemberInfo(officer, avatarOf(host, officer->teamId)).CanBeDegraded();
}

// Leaders may change the rank of members below them. Only the master can appoint an equal, and steps down by doing so.
static bool maySetRank(const Guild& guild, const GuildJoinStateSchema& own, const GuildJoinStateSchema& other,
                       Rank rank) {
  // Equal ranks are refused, so a SubMaster can't touch another SubMaster, and nobody can change
  // their own rank here.
  if (!own.isMember(Rank::SubMaster) || own.memberType <= other.memberType) return false;
  // An applicant can only become a plain Member, and only while there is room; higher ranks take a
  // second request.
  if (!other.isMember(Rank::Member) && (rank != Rank::Member || isFull(guild))) return false;
  // The rank comes from the client and could be any number, so it must be one of the four real
  // ranks. Waiting isn't among them, so members can't be turned back into applicants.
  bool isOne = rank == Rank::Member || rank == Rank::Elder || rank == Rank::SubMaster || rank == Rank::Master;
  // A SubMaster can therefore appoint an Elder but not another SubMaster.
  return isOne && (own.isMember(Rank::Master) || rank < own.memberType);
}

static Ref<GuildChangeMemberClassType::Result> guildChangeMemberClassType(ClientSession& session,
                                                                          const GuildChangeMemberClassType& request) {
  auto& guilds = session.host.guilds;
  auto id = session.team->Id();
  auto& guild = guilds.requireRank(id, Rank::Member);
  // The sender's own entry needs no check, since requireRank has just found them in the guild.
  auto own = guild.info->findMember(id), other = guild.info->findMember(request.memberId);
  if (!other || !(request.degrade ? mayDegrade(session.host, guild, *own, request)
                                  : maySetRank(guild, *own, *other, request.type)))
    throw Refusal("guild.norights");
  // Read before the calls of setRank, which may change the master. If member 1 is master and
  // member 2 gets the rank, 1 becomes a Member first and 2 becomes Master afterwards. For other
  // ranks both ids are the same and only one call is made.
  auto demoted = request.type == Rank::Master ? guild.info->info->masterId : request.memberId;
  if (demoted != request.memberId) guilds.setRank(guild, demoted, Rank::Member);
  guilds.setRank(guild, request.memberId, request.type, id);
  if (request.degrade)
    sendLetter(session.host, demoted, "Your guild",
               "You have lost your guild rank because you were away for a long time.");
  auto reply = make<GuildChangeMemberClassType::Result>();
  reply->guildId = guild.id();
  reply->memberId = request.memberId;
  reply->type = request.type;
  return reply;
}

static Ref<GuildBanMember::Result> guildBanMember(ClientSession& session, const GuildBanMember& request) {
  auto& guilds = session.host.guilds;
  auto id = session.team->Id();
  auto& guild = guilds.requireRank(id, Rank::SubMaster);
  auto other = guild.info->findMember(request.memberId);
  // The sender must outrank the other, which also rules out banning oneself. Applicants are found
  // here too, so this request also turns down applications.
  if (!other || guild.info->findMember(id)->memberType <= other->memberType) throw Refusal("guild.norights");
  guilds.ban(guild, request.memberId, id);
  auto reply = make<GuildBanMember::Result>();
  reply->guildId = guild.id();
  reply->memberId = request.memberId;
  return reply;
}

// --- settings

static Ref<GuildChangeOption::Result> guildChangeOption(ClientSession& session, const GuildChangeOption& request) {
  auto& guilds = session.host.guilds;
  auto id = session.team->Id();
  auto& guild = guilds.requireRank(id, Rank::SubMaster);
  // Lengths are counted in UTF-16 units, so a letter outside the basic plane, such as an emoji,
  // counts as two.
  bool isShort = int(request.notice.utf16().size()) <= TextLength::GuildNotice &&
                 int(request.chatNotice.utf16().size()) <= TextLength::GuildChat;
  using enum GuildSchema::JoinType;
  // The join type comes from the client as a number. The range test relies on Open being the first
  // and InviteOnly the last value of the enum.
  if (!isShort || request.limitLevel < 0 || request.joinType < Open || request.joinType > InviteOnly)
    throw Refusal("UnknownError");
  auto& face = *guild.info->info;
  // Stores the new value and compares the old one, so only real changes make news: going from
  // level 5 to 10 is reported with 10, while sending 5 again is not.
  if (std::exchange(face.joinReqLevel, request.limitLevel) != request.limitLevel)
    guilds.addNews(guild, GuildNewsType::ChangeLimitLevel, "", request.limitLevel);
  if (std::exchange(face.joinType, request.joinType) != request.joinType)
    guilds.addNews(guild, GuildNewsType::ChangeJoinType, "", int(request.joinType));
  face.notice = request.notice;
  guild.chatNotice = request.chatNotice;
  auto reply = make<GuildChangeOption::Result>();
  reply->joinType = face.joinType;
  reply->limitLevel = face.joinReqLevel;
  reply->notice = face.notice;
  reply->chatNotice = guild.chatNotice;
  return guilds.share(guild, id, reply);
}

// Any index above CustomMarkIdx is the id of a photo.
static Ref<GuildChangeMark::Result> guildChangeMark(ClientSession& session, const GuildChangeMark& request) {
  constexpr uint64_t lastBuiltIn = 36;
  auto& guilds = session.host.guilds;
  auto& team = *session.team;
  auto& guild = guilds.requireRank(team.Id(), Rank::SubMaster);
  // Photos have their own price and aren't limited to the built-in marks. Numbers from 37 up to
  // CustomMarkIdx are neither and are refused below.
  bool isPhoto = request.idx > GuildSchema::CustomMarkIdx;
  auto& price = isPhoto ? *rules().changeCustomMarkPrice : *rules().changeMarkPrice;
  if ((!isPhoto && (request.idx < 1 || request.idx > lastBuiltIn)) || !team.hasPoint(price))
    throw Refusal("UnknownError");
  auto reply = make<GuildChangeMark::Result>();
  team.reducePoint(price.type, price.point, reply->points);
  reply->idx = guild.info->info->mark = request.idx;
  // Each membership carries its own copy of the mark, so all must change together. Applicants get
  // the new mark as well, but only full members have a name plate to update.
  for (auto& membership : guild.info->members) {
    membership->mark = request.idx;
    if (membership->isMember(Rank::Member)) guilds.updateNamePlate(membership->teamId);
  }
  guilds.addNews(guild, GuildNewsType::ChangeMark, "");
  return guilds.share(guild, team.Id(), reply);
}

// Sends the reply before the other messages, which make clients leave the guild.
static void guildDestroy(ClientSession& session, const GuildDestroy& request) {
  auto& host = session.host;
  auto id = session.team->Id();
  // Holds the guild, which is still needed for the messages after it has been removed from the
  // list.
  Ref<Guild> guild(&host.guilds.requireRank(id, Rank::Master));
  // Applicants don't count, so they can't keep the master from dissolving the guild.
  if (guild->info->getMemberCount() > 1) throw Refusal("guild.norights");
  // The unions end while the guild is still in the list and can be found.
  host.unions.endAll(*guild);
  host.guilds.all().remove(guild);
  removeGuildTalk(host, guild->id());
  auto reply = make<GuildDestroy::Result>();
  reply->guildId = guild->id();
  // The applicants get their own copy, made before the reply is handed over to answer.
  auto news = make<GuildDestroy::Result>(*reply);
  session.answer(request, reply);
  for (auto& membership : guild->info->members) {  // the others are applicants
    if (membership->teamId == id) continue;
    host.send(membership->teamId, news);
    mailRefusal(host, membership->teamId, MailType::GuildJoinRejected, guild->info->Name());
  }
  // Comes last, when the guild is gone, so the name plate no longer shows it.
  host.guilds.updateNamePlate(id);
}

// --- contributions

static Ref<GuildAttendance::Result> guildAttendance(ClientSession& session, const GuildAttendance&) {
  auto& guilds = session.host.guilds;
  auto id = session.team->Id();
  auto& guild = guilds.requireRank(id, Rank::Member);
  auto& membership = *guild.info->findMember(id);
  int today = TimeUtil::getGameDay();
  // Compares game days and not hours, so attending shortly before and shortly after the day
  // changes is allowed.
  if (TimeUtil::getGameDay(TimeUtil::FromUSec(membership.attendanceTime)) == today) throw Refusal("guild.attended");
  membership.attendanceTime = uint32_t(TimeUtil::GetCurrentUSec());
  // The activity belongs to the guild and the contribution to the member, so one visit counts for
  // both.
  guilds.addActivity(guild, rules().activepoint_attendance);
  guilds.contribute(guild, id, rules().contribution_attendance);
  Goals::count(*session.team, AchievementTaskType::GuildAttendance);
  auto reply = make<GuildAttendance::Result>();
  reply->memberId = id;
  reply->attendanceTime = membership.attendanceTime;
  reply->point = rules().contribution_attendance;
  return guilds.share(guild, id, reply);
}

static Ref<GuildDonate::Result> guildDonate(ClientSession& session, const GuildDonate& request) {
  auto& guilds = session.host.guilds;
  auto id = session.team->Id();
  auto& guild = guilds.requireRank(id, Rank::Member);
  auto& bag = *session.team->inventory;
  // Sums up the amounts by type, since a request may list a type twice. If it lists 3 and 4 of a
  // material and the bag has 5, the first entry passes, but the second is tested with 7 and
  // refused.
  Dict<int, int> given = empty;
  int stones = 0;
  for (auto& material : request.mat) {
    auto row = Data::GetItemData(material->type());
    if (!row || !row->canDonateToGuild() || material->num < 1) throw Refusal("UnknownError");
    auto& amount = given.getOrAdd(material->subId);
    // The sum is made in 64 bits, so it can't overflow before toInt.
    amount = toInt(int64_t(amount) + material->num);
    if (!bag.hasMaterial(row->id, amount)) throw Refusal("insufficientmaterial");
    // Each piece gives one stone, whatever its type: 3 of one and 4 of another make 7.
    stones += material->num;
  }
  // Pays only after all entries have passed, so a bad last entry can't cost the player the earlier
  // ones.
  for (auto [type, amount] : given) {
    bag.payMaterial(ItemType(type), amount);
    guild.info->addMaterial(type, amount);
  }
  auto history = make<GuildDonateHistory>(Uid::genUnique(), guild.id());
  history->teamId = id;
  history->skylight = stones;
  history->time = uint32_t(TimeUtil::GetCurrentUSec());
  guild.info->AddDonateHistory(history);
  guilds.addActivity(guild, rules().activepoint_donate * stones);
  auto reply = make<GuildDonate::Result>();
  reply->memberId = id;
  // The points grow with the stones: at 2 points per stone, 7 stones give 14. The same number goes
  // into the member's contribution and the achievement below.
  reply->point = rules().contribution_donate * stones;
  reply->mat = request.mat;
  guilds.addStones(guild, stones);
  guilds.contribute(guild, id, reply->point, stones);
  Goals::count(*session.team, AchievementTaskType::GuildContribution, reply->point);
  return guilds.share(guild, id, reply);
}

static Ref<GuildGetDonateHistories::Result> guildGetDonateHistories(ClientSession& session,
                                                                    const GuildGetDonateHistories& request) {
  auto& guild = session.host.guilds.requireRank(session.team->Id(), Rank::Member);
  auto reply = make<GuildGetDonateHistories::Result>();
  reply->histories = guild.info->GetDonateHistory(request.teamId, 0);
  return reply;
}

Handlers guildHandlers() {
  // A handler must be in this list to be reached. Only guildDestroy answers by itself, as its
  // reply has to come before other messages; the others return theirs.
  return handlers<guildGetBasicInfo, guildGetList, guildGetMemberInfo, guildCreate, guildRequestJoin, guildLeave,
                  guildChangeMemberClassType, guildBanMember, guildAttendance, guildDonate, guildGetDonateHistories,
                  guildUnionReuqestInfo, guildChangeOption, guildChangeMark, guildDestroy>();
}

}  // namespace host
