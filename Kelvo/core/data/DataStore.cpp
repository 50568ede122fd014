/*
 * Keeps the records about guilds, unions, castles and other characters up to date and answers
 * questions about them. Messages enter through OnMsg(), which passes them to tables of handlers;
 * methods here change the records, and some raise events for listeners. The session decides which
 * guild is the player's, so many answers change with its guild id. init() must run before the
 * instance is used, and Clear() when another character signs in.
 */
#include "Kelvo/core/data/DataStore.h"

#include "engine/scene/Scene.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/data/DataStoreHandlers.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/GameClient.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/base/Split.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

// Names the stored entry that holds a character's muted guilds as ids joined by semicolons, such
// as "7;8".
static constexpr auto mutedGuilds = "mutedUnionGuilds";
using MemberType = GuildSchema::MemberType;
using UnionType = GuildUnionSchema::UnionType;

// Called by battles for pairs of players, each time that targets are selected.
struct UnionChecker : IUnionChecker {
  bool IsUnion(const Monster& m1, const Monster& m2) const override {
    // An id of 0 means no guild, so two players without one don't count as allies. The checker
    // outlives the store, which is why the instance is tested too.
    auto one = m1.getGuildId(), other = m2.getGuildId();
    return one && other && DataStore::instance && DataStore::instance->areAllied(one, other);
  }
};

void DataStore::init() {
  // Removes an earlier store first, so that a second call doesn't leave two of them in the scene.
  release();
  // Static, because FieldData keeps only a pointer, which must stay valid after this method
  // returns.
  static UnionChecker unionChecker;
  FieldData::unionChecker = &unionChecker;
  instance = create("DataStore").add<DataStore>();
  keepAcrossScenes(instance->node());
  if (auto client = GameClient::Instance()) client->addReceiveFilter(*instance);
}

void DataStore::release() {
  if (instance) destroy(instance->node());
  instance = nullptr;
}

void DataStore::Clear(uint64_t teamId) {
  guilds_.clear();
  castles_.clear();
  otherCharInfo_.clear();
  guildUnions_.clear();
  mutedUnionGuilds_.clear();
  // The muted guilds come from this device and not from the server, so they are read again here.
  // Parts that don't parse as a number are skipped.
  auto muted = ClientSaveData::HeroDependency::Get(teamId, mutedGuilds);
  for (auto part : split(muted, ";"))
    if (uint64_t id = 0; tryParse(part, id)) mutedUnionGuilds_.add(id);
  // Signing in may have created a new client.
  if (auto client = GameClient::Instance()) client->addReceiveFilter(*this);
}

void DataStore::OnMsg(const Ref<NetMsgResult>& message) {
  using namespace DataStoreHandlers;
  // Built on the first message and reused for later ones.
  static const MessageTable<DataStore> handlers = {guildHandlers(), unionHandlers(), seasonHandlers(), familyHandlers(),
                                                   friendHandlers()};
  handlers.handle(*this, *message);
}

// --- DataStore::Guild

int DataStore::Guild::Level() const { return Data::table<LevelTable>()->GetLevel("guild", info->exp, GradeType::None); }

// Drops the entry when nothing is left, so the inventory never keeps a zero or negative number
// through this method. With 6 pieces, removing 5 leaves 1; removing 5 more gives -4 and deletes
// the entry.
void DataStore::Guild::removeMaterial(int type, int num) {
  int left = getMaterial(type) - num;
  if (left < 1)
    inventory.remove(type);
  else
    inventory.set(type, left);
}

int DataStore::Guild::getMemberCount() const {
  // Relies on the order of the enum: the ranks of full members must come after Waiting.
  return members.count([](auto& member) { return member->memberType > MemberType::Waiting; });
}

Ref<GuildMemberInfo> DataStore::Guild::getMember(uint64_t memberId) const {
  return members.getIf([&](auto& member) { return member->teamId == memberId; });
}

bool DataStore::Guild::isRaidOpen() const { return raidList.any(&GuildRaidSchema::isActive); }

void DataStore::Guild::addRaid(const Ref<GuildRaidSchema>& raid) {
  // A boss can be summoned again after its rest, which replaces the record of the previous raid.
  raidList.replaceOrAdd(raid, [&](auto& other) { return other->fieldId == raid->fieldId; });
}

void DataStore::Guild::removeRaid(uint64_t raidId) {
  raidList.removeIf([&](auto& raid) { return raid->Id == raidId; });
}

void DataStore::Guild::addNews(const Ref<GuildNewsSchema>& item) {
  news.add(item);
  // Cuts off the oldest entries: with 50 stored, adding one more drops the first.
  news = news.tail(MaxNewsCount);
}

// --- guilds

uint64_t DataStore::myGuildId() { return Session::guildId(); }

DataStore::Members DataStore::getGuildMembers(uint64_t guildId) const {
  auto guild = getGuild(guildId);
  return guild ? guild->members : Members(empty);
}

// Reads the rank from the cached member list, so the result is None until the data of the player's
// guild has arrived, and also for strangers.
MemberType DataStore::GetGuildMemberType(uint64_t memberId) const {
  auto guild = getMyGuild();
  auto member = guild ? guild->getMember(memberId) : nullptr;
  return member ? MemberType(member->memberType) : MemberType::None;
}

void DataStore::onGuildInfo(const GuildGetBasicInfo::Result& reply) {
  // Reuses the object of a known guild, so references held elsewhere see the new data. The raids
  // aren't part of this reply and stay as they are.
  auto& guild = *guilds_.getOrAdd(reply.guildInfo->Id, [] { return make<Guild>(); });
  guild.info = reply.guildInfo;
  guild.chatNotice = reply.chatNotice;
  guild.members = reply.members;
  guild.news = reply.news;
  guild.inventory = reply.inventory;
  guild.castleOwned = reply.castleOwned;
  if (guild.Id() == myGuildId()) onGuildMemberChangeEvent.raise(guild.members);
}

void DataStore::updateGuildInfoChanged(uint64_t guildId, uint64_t memberId,
                                       const Ref<GuildJoinStateSchema>& joinState) {
  auto guild = getGuild(guildId);
  auto member = guild ? guild->getMember(memberId) : nullptr;
  if (!member || !joinState) return;
  member->LoadFrom(*joinState);
  GuildInfoChanged.raise(false);
}

void DataStore::onGuildMemberContributionChanged(uint64_t memberId, int point) {
  auto state = Session::guildJoinState();
  // Only the player's own membership is updated here, under the current game week. Listeners are
  // told for other members as well.
  if (state && memberId == Session::teamId()) state->AddContribution(TimeUtil::getGameWeek(), point);
  GuildInfoChanged.raise(false);
}

// --- unions

static bool joins(const GuildUnionSchema& one, uint64_t guildId) {
  return one.fromGuildId == guildId || one.toGuildId == guildId;
}

Ref<GuildUnionSchema> DataStore::GetUnion(uint64_t fromGuildId, uint64_t toGuildId) const {
  return guildUnions_.getIf([&](auto& one) {
    return one->fromGuildId == fromGuildId && one->toGuildId == toGuildId &&
           (one->unionType == UnionType::Request || one->unionType == UnionType::Complete);
  });
}

Ref<GuildUnionSchema> DataStore::GetUnion(uint64_t unionUid) const {
  return guildUnions_.getIf([&](auto& one) { return one->unionUid == unionUid; });
}

Ref<GuildUnionSchema> DataStore::DeleteUnion(uint64_t unionUid) {
  auto gone = unionUid ? GetUnion(unionUid) : nullptr;
  if (gone) guildUnions_.remove(gone);
  return gone;
}

// Changes a known record in place, whereas putUnion() puts the given object in its position.
// Either way a known union keeps its place in the list, which decides the order of unions of equal
// age.
void DataStore::Set(const GuildUnionSchema& guildUnion) {
  auto known = GetUnion(guildUnion.unionUid);
  if (!known) known = guildUnions_.add(make<GuildUnionSchema>());
  known->unionUid = guildUnion.unionUid;
  known->fromGuildId = guildUnion.fromGuildId;
  known->toGuildId = guildUnion.toGuildId;
  known->UnionComplete(guildUnion.unionType, guildUnion.changeTime);
}

void DataStore::putUnion(const Ref<GuildUnionSchema>& guildUnion) {
  guildUnions_.replaceOrAdd(guildUnion, [&](auto& one) { return one->unionUid == guildUnion->unionUid; });
}

List<uint64_t> DataStore::unionIds(uint64_t guildId, UnionType type) const {
  List<Ref<GuildUnionSchema>> found = empty;
  for (auto& one : guildUnions_)
    if (one->unionType == type && joins(*one, guildId)) found.add(one);
  // The sort must be stable: unions with times 30, 30 and 10 come out as third, first, second, so
  // equal times keep the order of arrival.
  std::stable_sort(found.begin(), found.end(), [](auto& a, auto& b) { return a->changeTime < b->changeTime; });
  return found.convertAll(&GuildUnionSchema::unionUid);
}
// Gives an empty list for guild 0, while the method for requests gives an absent one.
List<uint64_t> DataStore::GetUnionGuildUnionIdList(uint64_t guildId) const {
  return guildId ? unionIds(guildId, UnionType::Complete) : empty;
}
List<uint64_t> DataStore::GetUnionRequestUnionIdList(uint64_t guildId) const {
  return guildId ? unionIds(guildId, UnionType::Request) : nullptr;
}

bool DataStore::areAllied(uint64_t guildId, uint64_t otherId) const {
  return guildUnions_.any([&](auto& one) { return one->allies(guildId, otherId); });
}

bool DataStore::IsUnion(uint64_t targetGuildId) const {
  auto mine = myGuildId();
  if (!targetGuildId || !mine) return false;
  // One record must join both guilds. If the player's guild is 5 and is allied with 7, the targets
  // 5 and 7 give true; a mere request doesn't count.
  return guildUnions_.any([&](auto& one) {
    return one->unionType == UnionType::Complete && joins(*one, mine) && joins(*one, targetGuildId);
  });
}

// Doesn't look at the type of the union, so for a request it also gives the other guild.
uint64_t DataStore::GetUnionTargetGuildId(uint64_t unionUid) const {
  auto mine = myGuildId();
  auto found = GetUnion(unionUid);
  if (!found || !joins(*found, mine)) return 0;
  return found->toGuildId == mine ? found->fromGuildId : found->toGuildId;
}

// Each id enters the list once, however often it is muted. The list is saved after every call
// under the signed-in character, the same key that Clear() reads for that character.
void DataStore::SetUnionChatMuted(uint64_t guildId, bool muted) {
  if (!muted)
    mutedUnionGuilds_.remove(guildId);
  else if (!IsUnionChatMuted(guildId))
    mutedUnionGuilds_.add(guildId);
  ClientSaveData::HeroDependency::Set(Session::teamId(), mutedGuilds, join(mutedUnionGuilds_, ";"));
}

// Removes the callback before the caller can run it, so a callback may register a new one for the
// same action without losing it. An empty result means that no button was waiting.
std::optional<Callback<>> DataStore::takeUnionCallback(UnionAction action) {
  auto* waiting = unionCallbacks_.find(action);
  if (!waiting) return {};
  auto onAnswer = std::move(*waiting);
  unionCallbacks_.remove(action);
  return onAnswer;
}

// --- castles

bool DataStore::isOwnerOfCastle(uint64_t guildId) const {
  if (!guildId) return false;
  for (auto [id, castle] : castles_)
    if (castle->ownerGuild && castle->ownerGuild->id == guildId) return true;
  return false;
}

bool DataStore::isBidderOfCastle(uint64_t guildId) const {
  if (!guildId) return false;
  for (auto [id, castle] : castles_)
    if (castle->bidList.any([](auto& bid) { return bid->guildInfo && bid->guildInfo->id == myGuildId(); })) return true;
  return false;
}

// Two kinds of guild are affected: one recorded as holding this castle, and the owner now
// reported. If "north" passes from guild 5 to 6, guild 5 loses the entry, guild 6 gets "north",
// and one event covers both. A repeated report changes nothing and raises no event.
void DataStore::putCastle(const Ref<Castle>& castle) {
  castles_.set(castle->castleId, castle);
  auto owner = castle->ownerGuild ? castle->ownerGuild->id : 0;
  bool changed = false;
  for (auto [id, guild] : guilds_) {
    if (guild->castleOwned != castle->castleId && id != owner) continue;
    auto owned = id == owner ? castle->castleId : Text();
    changed |= guild->castleOwned != owned;
    guild->castleOwned = owned;
  }
  if (changed) GuildInfoChanged.raise(false);
}

// --- other characters

void DataStore::putOtherChar(const Ref<DetailTeamInfo>& info) { otherCharInfo_.set(info->teamId, info); }

bool DataStore::IsFamily(uint64_t teamId) const {
  auto family = Session::familyList();
  return family && family->IsFamily(teamId);
}

}  // namespace Kelvo
