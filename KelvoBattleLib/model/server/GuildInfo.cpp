/*
 * Holds the state of a guild in memory: materials, skills, members, raids, chat and donations.
 * Lookups scan the lists and return the stored entries themselves, and the methods that change a
 * material return its record. The level is derived from the experience and has to be refreshed
 * whenever that changes. Donations of past weeks are removed when the history is next used, not at
 * a fixed time.
 */
#include "KelvoBattleLib/model/server/GuildInfo.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

using MemberType = GuildSchema::MemberType;

void GuildInfo::sync(ISynchronizer& s) {
  s.all("info, materials, members, raids, expDungeons, skills, news, donateHistories", info, materials, members, raids,
        expDungeons, skills, news, donateHistories);
  // Level isn't among the synchronized fields, so it has to be computed from the experience just
  // read.
  RefreshLevel();
}

Ref<GuildSimpleInfo> GuildInfo::GetSimpleInfo() const {
  auto simple = make<GuildSimpleInfo>();
  simple->id = Id();
  simple->name = Name();
  simple->level = Level;
  simple->memberCount = getMemberCount();
  simple->mark = info->mark;
  return simple;
}

// Looks up the level for the total experience in the "guild" curve, so the level table has to be
// loaded.
void GuildInfo::RefreshLevel() {
  static const Text curve = "guild";
  Level = Data::table<LevelTable>()->GetLevel(curve, Exp(), GradeType::None);
}

void GuildInfo::AddExp(int exp) {
  info->exp += exp;
  RefreshLevel();
}

// Stops at 0 if more is taken than there is.
void GuildInfo::removeSkylight(int point) { info->skylight = std::max(info->skylight - point, 0); }

// --- materials and skills

static Ref<GuildItemSchema> find(const List<Ref<GuildItemSchema>>& materials, int type) {
  return materials.getIf([&](auto& material) { return material->type() == type; });
}

Ref<GuildItemSchema> GuildInfo::addMaterial(int type, int num) {
  auto material = find(materials, type);
  if (!material) material = materials.add(make<GuildItemSchema>(Id(), type));
  material->num += num;
  return material;
}

Ref<GuildItemSchema> GuildInfo::removeMaterial(int type, int num) {
  auto material = find(materials, type);
  // Taking more than there is leaves 0, and the entry stays in the list. For a material without an
  // entry nothing happens and null is returned, so callers that need the full amount have to ask
  // hasMaterial() first.
  if (material) material->num = std::max(material->num - num, 0);
  return material;
}

int GuildInfo::getMaterial(int type) const {
  auto material = find(materials, type);
  return material ? material->num : 0;
}

bool GuildInfo::hasMaterial(int type, int num) const {
  auto material = find(materials, type);
  // A material without an entry fails even for num 0.
  return material && material->num >= num;
}

// Never returns null: a skill that isn't known yet is added at level 1, so even a mere lookup can
// change the list.
Ref<GuildSkillSchema> GuildInfo::findSkill(int skillType) {
  if (auto known = skills.getIf([&](auto& skill) { return skill->skillType == skillType; })) return known;
  auto skill = skills.add(make<GuildSkillSchema>());
  skill->skillType = skillType;
  skill->level = 1;
  return skill;
}

// --- members

Ref<GuildJoinStateSchema> GuildInfo::findMember(uint64_t teamId) const {
  return members.getIf([&](auto& member) { return member->teamId == teamId; });
}

void GuildInfo::RemoveMember(uint64_t teamId) {
  members.removeIf([&](auto& member) { return member->teamId == teamId; });
}

// The member list also holds applicants, who are of type Waiting and don't count as members until
// their type is raised.
int GuildInfo::getMemberCount() const {
  return members.count([](auto& member) { return member->memberType > MemberType::Waiting; });
}

int GuildInfo::getWaitingCount() const {
  return members.count([](auto& member) { return member->memberType == MemberType::Waiting; });
}

// --- raids and experience dungeons

template <class T>
static Ref<T> byId(const List<Ref<T>>& list, uint64_t id) {
  return list.getIf([&](auto& entry) { return entry->Id == id; });
}

Ref<GuildRaidSchema> GuildInfo::findRaid(uint64_t raidId) const { return byId(raids, raidId); }
Ref<GuildExpDungeonSchema> GuildInfo::findExpDungeon(uint64_t dungeonId) const { return byId(expDungeons, dungeonId); }

Ref<GuildRaidSchema> GuildInfo::findRaidByFieldId(const Text& fieldId) const {
  return raids.getIf([&](auto& raid) { return raid->fieldId == fieldId; });
}

// Several dungeons can share a field, so all matches are returned; the list is empty if there are
// none.
List<Ref<GuildExpDungeonSchema>> GuildInfo::findExpDungeonByFieldId(const Text& fieldId) const {
  List<Ref<GuildExpDungeonSchema>> found = empty;
  for (auto& dungeon : expDungeons)
    if (dungeon->fieldId == fieldId) found.add(dungeon);
  return found;
}

void GuildInfo::AddParticipant(const Ref<GuildRaidParticipant>& participant) {
  // The first participant of a raid creates its list.
  participants.getOrAdd(participant->raidId).add(participant);
}

void GuildInfo::SetParticipants(const Participants& list) {
  for (auto& participant : list) AddParticipant(participant);
}

GuildInfo::Participants GuildInfo::GetGuildRaidParticipantsByTeam(uint64_t teamId) const {
  // Null means that there is no participant data at all, an empty list that the team took part in
  // no raid.
  if (participants.isAbsent()) return nullptr;
  Participants found = empty;
  for (auto [raidId, list] : participants)
    if (auto own = GetGuildRaidParticipant(raidId, teamId).participant) found.add(own);
  return found;
}

GuildInfo::Ranked GuildInfo::GetGuildRaidParticipant(uint64_t raidId, uint64_t teamId) const {
  auto list = participants.get(raidId);
  auto own = list.getIf([&](auto& participant) { return participant->teamId == teamId; });
  if (!own) return {};
  // The rank is 1 plus the number of participants with more damage, so ties share a rank: 500,
  // 300, 300, 100 gives 1, 2, 2, 4. The list needn't be sorted.
  return {own, 1 + list.count([&](auto& other) { return other->dmg > own->dmg; })};
}

// --- chat

void GuildInfo::InitChat(const Chats& chats) {
  // Added from last to first, so chats[0] enters the history last.
  for (int i = chats.size() - 1; i >= 0; --i) chatHistory.Add(chats[i]);
}

GuildInfo::Chats GuildInfo::AddChat(const Ref<GuildChatItem>& chat) {
  chatHistory.Add(chat);
  chatToSave.add(chat);
  // Returns null until enough messages have gathered, then the whole batch. The batch isn't
  // emptied here, so further calls return it again, with the new message, until it is emptied
  // elsewhere.
  return chatToSave.size() < ChatsToSaveAtOnce ? nullptr : chatToSave;
}

// --- donations

void GuildInfo::ClearExpiredHistory() {
  int week = TimeUtil::getGameWeek();
  // One sweep per week is enough, as a donation expires only when the game week changes.
  if (donateHistories.isEmpty() || week == donateHistoryCheckedWeek_) return;
  donateHistories.removeIf([&](auto& donation) { return TimeUtil::calcGameWeek(donation->time) != week; });
  donateHistoryCheckedWeek_ = week;
}

void GuildInfo::AddDonateHistory(Ref<GuildDonateHistory> donation) {
  // Before adding, so that the list doesn't carry donations of an earlier week along.
  ClearExpiredHistory();
  donateHistories.add(std::move(donation));
}

// Returns the team's donations of this week, newest first, relying on new ones being appended at
// the end. A count below 1 means no limit. The result is null if the history was empty from the
// start, but an empty list if nothing in it matches.
List<Ref<GuildDonateHistory>> GuildInfo::GetDonateHistory(uint64_t teamId, int count) {
  if (donateHistories.isEmpty()) return nullptr;
  ClearExpiredHistory();
  List<Ref<GuildDonateHistory>> newest = empty;
  for (int i = donateHistories.size() - 1; i >= 0 && (count < 1 || newest.size() < count); --i)
    if (donateHistories[i]->teamId == teamId) newest.add(donateHistories[i]);
  return newest;
}

}  // namespace KelvoBattleLib
