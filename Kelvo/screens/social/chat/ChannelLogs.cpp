/*
 * Keeps a separate message list for each chat tab and decides which tabs the player can use. New
 * messages enter through addLog, which picks the tab with tabOf; a tab without a list drops them.
 * The guild tab differs: setGuildHistory creates its list and replaces its contents, and addLog
 * then appends to it without a limit.
 */
#include "Kelvo/screens/social/chat/ChannelLogs.h"

#include <algorithm>

#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/rooms/DungeonWaitingRoom.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace Kelvo {

// Creates these lists at once because AddMsg drops messages for a tab that has none. Other tabs
// start to collect after the first getList for them.
ChannelLogs::ChannelLogs() {
  for (auto tab : {ChatType::World, ChatType::Public, ChatType::Family}) getList(tab);
}

List<ChatType> ChannelLogs::open() {
  List<ChatType> tabs = {ChatType::World, ChatType::Public};
  if (!Session::instance) return tabs;
  auto add = [&](ChatType tab, bool isOpen) {
    if (isOpen) tabs.add(tab);
  };
  // IsReady is tested first, so the family list is not touched before the session is ready.
  add(ChatType::Family, Session::IsReady() && Session::familyList()->IsFamily(Session::teamId()));
  add(ChatType::Guild,
      GuildJoinStateSchema::hasJoinedGuild(Session::guildJoinState(), GuildSchema::MemberType::Member));
  auto store = DataStore::instance;
  add(ChatType::GuildUnion, store && !store->GetUnionGuildUnionIdList(DataStore::myGuildId()).isEmpty());
  add(ChatType::Party, PartyManager::instance && PartyManager::instance->IsInFieldParty());
  add(ChatType::WaitingRoom, DungeonWaitingRoom::Active);
  return tabs;
}

// System messages, such as the name of an entered field, are shown on the tab of the field.
ChatType ChannelLogs::tabOf(ChatType type) {
  if (type == ChatType::Global) return ChatType::World;
  return type == ChatType::System ? ChatType::Public : type;
}

ChannelLogs::Logs& ChannelLogs::getList(ChatType tab) {
  return lists_.getOrAdd(tab, [] { return Logs(empty); });
}

void ChannelLogs::AddMsg(ChatType tab, const Ref<ChatLog>& log) {
  if (lists_.has(tab)) ChatClient::AddMsg(getList(tab), log);
}

void ChannelLogs::addLog(const Ref<ChatLog>& log) {
  // The log must not be null, since its type is read before AddMsg could reject it.
  auto tab = tabOf(log->type);
  if (log->type == ChatType::World) AddMsg(ChatType::Public, log);  // also shown there
  if (tab != ChatType::Guild)
    AddMsg(tab, log);
  else if (lists_.has(tab))  // not limited to MaxLog, since the guild's history may be longer
    getList(tab).add(log);
}

void ChannelLogs::setGuildHistory(const GuildChatHistory::Result& history) {
  auto& list = getList(ChatType::Guild);
  list.clear();
  // An absent history leaves the list empty but existing, so later guild messages are still added.
  if (history.chatmsgs.isAbsent()) return;
  auto add = [&](auto& entries) {
    for (auto& entry : entries)
      if (auto log = ChatLog::Create(*entry)) list.add(log);
  };
  add(history.chatmsgs);
  if (auto guild = DataStore::instance ? DataStore::instance->getMyGuild() : nullptr) add(guild->news);
  // The news were appended after the chat, so the two must be merged by time. The stable sort
  // keeps chat before news at equal times.
  std::ranges::stable_sort(list, {}, [](auto& log) { return log->receiveTime; });
}

}  // namespace Kelvo
