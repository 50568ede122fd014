#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/data/DataStoreHandlers.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/platform/IngamePushManager.h"
#include "Kelvo/screens/guild/GuildWindow.h"
#include "Kelvo/screens/social/chat/ChatClient.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"

namespace Kelvo::DataStoreHandlers {

using MemberType = GuildSchema::MemberType;
using PushType = IngamePushManager::PushType;

void redrawNamePlates(uint64_t guildId) {
  if (!WorldProxy::instance) return;
  for (auto [uid, figure] : WorldProxy::instance->combatants()) {
    auto unit = figure ? figure->monster() : nullptr;
    if (!unit || !unit->isPlayer() || !unit->getGuildId()) continue;
    if (guildId && unit->getGuildId() != guildId) continue;
    if (auto plate = figure->hud()) plate->Invalidate();
  }
}

static void push(PushType type, Ref<Record> about = nullptr) {
  if (IngamePushManager::Instance) IngamePushManager::Instance->Push(type, about);
}

static void leaveGuild() {
  if (Session::instance) Session::instance->setGuildJoinState(nullptr);
}

static void setHeroGuild(uint64_t guildId) {
  auto hero = WorldProxy::instance ? WorldProxy::instance->heroInfo() : nullptr;
  if (hero) hero->guildId = guildId;
}

// Called when the player has lost the guild, and therefore its unions.
static void clearUnions(DataStore& store) {
  store.clearUnions();
  DataStore::onUnionsChanged.raise();
}

static void onBasicInfo(DataStore& store, GuildGetBasicInfo::Result& message) { store.onGuildInfo(message); }

// --- members

static void onDestroyed(DataStore& store, GuildDestroy::Result& message) {
  bool own = message.guildId == DataStore::myGuildId();
  store.removeGuild(message.guildId);
  if (own) {
    leaveGuild();
    clearUnions(store);
  }
  store.GuildInfoChanged.raise(false);
  if (!own) return;
  push(PushType::Guild_Destroy);
  store.onGuildMemberChangeEvent.raise(DataStore::Members());
}

static void onRank(DataStore& store, GuildChangeMemberClassType::Result& message) {
  bool self = message.memberId == Session::teamId();
  auto members = store.getGuildMembers(message.guildId);
  if (!members.isAbsent()) {
    auto member = members.getIf([&](auto& one) { return one->teamId == message.memberId; });
    if (member) {
      if (self && member->memberType == MemberType::Master && message.type != MemberType::Master)
        store.GuildMasterChanged.raise();
      member->memberType = message.type;
      if (auto guild = store.getGuild(message.guildId); message.type == MemberType::Master) {
        guild->info->masterId = member->teamId;
        guild->info->masterName = member->GetName();
      }
    }
    store.GuildInfoChanged.raise(false);
  }
  if (auto own = Session::guildJoinState(); own && self) own->memberType = message.type;
  if (message.guildId != DataStore::myGuildId()) return;
  store.onGuildMemberChangeEvent.raise(members);
  setHeroGuild(message.guildId);
  redrawNamePlates(message.guildId);
}

// Requests the unions of the guild that the player has just joined. Otherwise they would only arrive after the next
// sign-in.
static void requestUnions() {
  if (!ContentsLockManager::isLocked(ContentLockType::GuildUnion, false))
    NetMsgExtension::Request(make<GuildUnionList>());
}

static void onAsksToJoin(DataStore& store, GuildRequestJoin::Notify& message) {
  auto& member = message.memberInfo;
  if (auto guild = store.getGuild(message.guildId))  // replaces the entry of an accepted applicant
    guild->members.replaceOrAdd(member, [&](auto& other) { return other->teamId == member->teamId; });
  if (member->teamId == Session::teamId() && member->memberType == MemberType::Member) {
    push(PushType::Guild_JoinConfirm);
    requestUnions();
  }
  store.GuildInfoChanged.raise(false);
}

static void removeMember(DataStore& store, uint64_t guildId, uint64_t memberId) {
  if (auto guild = store.getGuild(guildId))
    guild->members.removeIf([&](auto& member) { return member->teamId == memberId; });
}

static void onLeft(DataStore& store, GuildLeave::Result& message) {
  removeMember(store, message.guildId, message.memberId);
  bool self = message.memberId == Session::teamId();
  if (self) {
    leaveGuild();
    store.removeGuild(message.guildId);
  }
  store.GuildInfoChanged.raise(false);
  if (!self && message.guildId == DataStore::myGuildId())
    store.onGuildMemberChangeEvent.raise(store.getGuildMembers(message.guildId));
}

// Also received by an applicant whom the guild declines.
static void onBanned(DataStore& store, GuildBanMember::Result& message) {
  removeMember(store, message.guildId, message.memberId);
  bool self = message.memberId == Session::teamId();
  if (self) {
    bool hasJoined = GuildJoinStateSchema::hasJoinedGuild(Session::guildJoinState(), MemberType::Member);
    leaveGuild();
    setHeroGuild(0);
    clearUnions(store);
    redrawNamePlates();
    push(hasJoined ? PushType::Guild_Ban : PushType::Guild_JoinDeny);
  }
  store.GuildInfoChanged.raise(self);
  if (message.guildId == DataStore::myGuildId())
    store.onGuildMemberChangeEvent.raise(store.getGuildMembers(message.guildId));
}

static void onMembership(DataStore& store, GuildInfoChangedNotify& message) {
  AvatarManager::OnGuildChanged(message.memberId, message);
  if (message.memberId == Session::teamId() && Session::instance) {
    Session::instance->setGuildJoinState(message.joinState);
    redrawNamePlates();  // the colours of all guilds depend on the player's own
    AvatarManager::UpdateAvatar(Session::getAvatarGuild());
    GuildWindow::Refresh(false);
  }
  store.updateGuildInfoChanged(message.guildId, message.memberId, message.joinState);
}

static void onContributions(DataStore& store, GuildMemberContributionNotify& message) {
  auto guild = store.getGuild(message.guildId);
  if (!guild) return;
  for (auto& now : message.list) {
    auto member = guild->getMember(now->memberId);
    if (!member) continue;
    member->thisWeek = now->thisWeek;
    member->contributionOfWeek = now->contributionOfWeek;
    member->totalContribution = now->totalContribution;
    member->totalSkylight = now->totalSkylight;
  }
  store.GuildInfoChanged.raise(false);
}

static void onAttendance(DataStore& store, GuildAttendance::Result& message) {
  auto own = Session::guildJoinState();
  if (own && message.memberId == Session::teamId()) own->attendanceTime = message.attendanceTime;
  store.GuildInfoChanged.raise(false);
}

// --- guild data

static void onMark(DataStore& store, GuildChangeMark::Result& message) {
  if (auto guild = store.getGuild(message.guildId)) guild->info->mark = message.idx;
  if (auto own = Session::guildJoinState(); own && message.guildId == DataStore::myGuildId()) own->mark = message.idx;
  AvatarManager::UpdateGuildMark(message.guildId, message.idx);
  store.GuildInfoChanged.raise(false);
}

static void onOption(DataStore& store, GuildChangeOption::Result& message) {
  auto guild = store.getGuild(message.guildId);
  if (!guild) return;
  guild->info->joinType = message.joinType;
  guild->info->joinReqLevel = message.limitLevel;
  guild->info->notice = message.notice;
  guild->chatNotice = message.chatNotice;
  store.GuildInfoChanged.raise(false);
}

static void onDonation(DataStore& store, GuildDonate::Result& message) {
  if (auto guild = store.getGuild(message.guildId))
    for (auto& material : message.mat) guild->addMaterial(material->subId, material->num);
  store.GuildInfoChanged.raise(false);
}

static void onSkylight(DataStore& store, GuildSkylightNotify& message) {
  if (auto guild = store.getGuild(message.guildId)) guild->info->skylight = message.skylight;
  store.GuildInfoChanged.raise(false);
}

static void onNews(DataStore& store, GuildNewsNotify& message) {
  if (auto guild = store.getGuild(message.guildId)) {
    guild->addNews(message.news);
    guild->info->exp = message.totalExp;
  }
  if (auto chat = ChatClient::Instance) chat->addLog(ChatLog::Create(*message.news));  // shows only news about unions
  store.GuildInfoChanged.raise(false);
}

// --- raids

static void onRaids(DataStore& store, GetGuildRaidList::Result& message) {
  if (message.list.isEmpty()) return;
  if (auto guild = store.getGuild(message.list.first()->guildId)) guild->raidList = message.list;
}

static void onRaidOpen(DataStore& store, CreateGuildRaid::Result& message) {
  if (!Session::guildJoinState()) return;
  if (auto guild = store.getGuild(message.guildId)) guild->addRaid(message.info);
  store.GuildInfoChanged.raise(false);
  push(PushType::Guild_RaidOpen, message.info);
}

static void onRaidOver(DataStore& store, GuildRaidBattleResult& message) {
  if (auto guild = store.getGuild(message.guildId)) {
    guild->removeRaid(message.raidId);
    guild->info->exp = message.newexp;
  }
  auto field = WorldProxy::getFieldData();
  if (!field || field->type == BattleType::GuildRaid) return;  // participants of a raid see its result screen instead
  push(message.winTeamFlag == 0 ? PushType::Guild_RaidSuccess : PushType::Guild_RaidFail);
}

static void onExpDungeonOpen(DataStore&, CreateGuildExpDungeon::Result& message) {
  if (Session::guildJoinState()) push(PushType::Guild_ExpDungeonOpen, message.info);
}

MessageHandlers guildHandlers() {
  return messageHandlers<onBasicInfo, onDestroyed, onRank, onAsksToJoin, onLeft, onBanned, onMembership,
                         onContributions, onAttendance, onMark, onOption, onDonation, onSkylight, onNews, onRaids,
                         onRaidOpen, onRaidOver, onExpDungeonOpen>();
}

}  // namespace Kelvo::DataStoreHandlers
