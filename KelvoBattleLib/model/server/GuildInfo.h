#pragma once
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"
#include "KelvoBattleLib/model/people/ChatHistoryList.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace KelvoBattleLib {

// Guild with all that the game server holds of it.
struct GuildInfo : Record {
  using Participants = List<Ref<GuildRaidParticipant>>;
  using Chats = List<Ref<GuildChatItem>>;
  static constexpr int ChatsToSaveAtOnce = 3;

  Ref<GuildSchema> info;
  List<Ref<GuildItemSchema>> materials;     // one entry for each type
  List<Ref<GuildJoinStateSchema>> members;  // and who asks to become one
  List<Ref<GuildRaidSchema>> raids;
  List<Ref<GuildExpDungeonSchema>> expDungeons;
  List<Ref<GuildSkillSchema>> skills;
  List<Ref<GuildNewsSchema>> news;
  List<Ref<GuildDonateHistory>> donateHistories;  // of this game week
  void sync(ISynchronizer& s) override;

  // Not on the wire.
  int Level = 0;
  Ref<GuildChatItem> chatNotice;
  Dict<uint64_t, Participants> participants;  // by raid
  ChatHistoryList<Ref<GuildChatItem>> chatHistory;
  Chats chatToSave = empty;  // whoever stores them empties it

  uint64_t Id() const { return info->Id; }
  const Text& Name() const { return info->guildName; }
  int Exp() const { return info->exp; }
  Ref<GuildSimpleInfo> GetSimpleInfo() const;

  void RefreshLevel();  // whenever the experience was changed
  void AddExp(int exp);
  void addSkylight(int point) { info->skylight += point; }
  void removeSkylight(int point);  // down to 0

  Ref<GuildItemSchema> addMaterial(int type, int num);
  Ref<GuildItemSchema> removeMaterial(int type, int num);  // down to 0; none when the guild never had any
  int getMaterial(int type) const;
  bool hasMaterial(int type, int num) const;
  Ref<GuildSkillSchema> findSkill(int skillType);  // a new one begins at level 1

  Ref<GuildJoinStateSchema> findMember(uint64_t teamId) const;
  void RemoveMember(uint64_t teamId);
  int getMemberCount() const;
  int getWaitingCount() const;

  Ref<GuildRaidSchema> findRaid(uint64_t raidId) const;
  Ref<GuildRaidSchema> findRaidByFieldId(const Text& fieldId) const;
  Ref<GuildExpDungeonSchema> findExpDungeon(uint64_t dungeonId) const;
  List<Ref<GuildExpDungeonSchema>> findExpDungeonByFieldId(const Text& fieldId) const;
  void addRaid(Ref<GuildRaidSchema> raid) { raids.add(std::move(raid)); }
  void addExpDungeon(Ref<GuildExpDungeonSchema> expDungeon) { expDungeons.add(std::move(expDungeon)); }

  struct Ranked {
    Ref<GuildRaidParticipant> participant;
    int rank = -1;  // from 1 on; equal damage shares a rank
  };
  void AddParticipant(const Ref<GuildRaidParticipant>& participant);
  void SetParticipants(const Participants& list);  // beside those that are there
  void RemoveGuildRaidParticipants(uint64_t raidId) { participants.remove(raidId); }
  Participants GetGuildRaidParticipantsByRaid(uint64_t raidId) const { return participants.get(raidId); }
  Participants GetGuildRaidParticipantsByTeam(uint64_t teamId) const;  // one for each raid
  Ranked GetGuildRaidParticipant(uint64_t raidId, uint64_t teamId) const;

  void InitChat(const Chats& chats);              // the newest first
  Chats AddChat(const Ref<GuildChatItem>& chat);  // answers the lines to store once there are enough of them
  const Chats& GetChatsToSave() const { return chatToSave; }
  Chats GetOnHoldedChat() const { return chatHistory.GetLatestChats(); }

  void ClearExpiredHistory();
  void AddDonateHistory(Ref<GuildDonateHistory> donation);
  List<Ref<GuildDonateHistory>> GetDonateHistory(uint64_t teamId, int count);  // the newest; 0 stands for all

 private:
  int donateHistoryCheckedWeek_ = 0;
};

}  // namespace KelvoBattleLib
