#pragma once
#include "KelvoBattleLib/messages/guild/GuildLifeMessages.h"
#include "KelvoBattleLib/model/people/ChatHistoryList.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace KelvoBattleLib {

// A guild with everything that the game server stores about it.
struct GuildInfo : Record {
  using Participants = List<Ref<GuildRaidParticipant>>;
  using Chats = List<Ref<GuildChatItem>>;
  static constexpr int ChatsToSaveAtOnce = 3;

  Ref<GuildSchema> info;
  List<Ref<GuildItemSchema>> materials;     // one entry for each type
  List<Ref<GuildJoinStateSchema>> members;  // includes requests to join
  List<Ref<GuildRaidSchema>> raids;
  List<Ref<GuildExpDungeonSchema>> expDungeons;
  List<Ref<GuildSkillSchema>> skills;
  List<Ref<GuildNewsSchema>> news;
  List<Ref<GuildDonateHistory>> donateHistories;  // of the current game week
  void sync(ISynchronizer& s) override;

  // Not on the wire.
  int Level = 0;
  Ref<GuildChatItem> chatNotice;
  Dict<uint64_t, Participants> participants;  // by raid id
  ChatHistoryList<Ref<GuildChatItem>> chatHistory;
  Chats chatToSave = empty;  // must be cleared by the caller that stores them

  uint64_t Id() const { return info->Id; }
  const Text& Name() const { return info->guildName; }
  int Exp() const { return info->exp; }
  Ref<GuildSimpleInfo> GetSimpleInfo() const;

  void RefreshLevel();  // call this after changing the experience
  void AddExp(int exp);
  void addSkylight(int point) { info->skylight += point; }
  void removeSkylight(int point);  // not below 0

  Ref<GuildItemSchema> addMaterial(int type, int num);
  Ref<GuildItemSchema> removeMaterial(int type, int num);  // not below 0; null if the guild has never had any
  int getMaterial(int type) const;
  bool hasMaterial(int type, int num) const;
  Ref<GuildSkillSchema> findSkill(int skillType);  // adds a missing skill at level 1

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
    int rank = -1;  // starts at 1; equal damage shares a rank; -1 without a participant
  };
  void AddParticipant(const Ref<GuildRaidParticipant>& participant);
  void SetParticipants(const Participants& list);  // adds them to the existing ones
  void RemoveGuildRaidParticipants(uint64_t raidId) { participants.remove(raidId); }
  Participants GetGuildRaidParticipantsByRaid(uint64_t raidId) const { return participants.get(raidId); }
  Participants GetGuildRaidParticipantsByTeam(uint64_t teamId) const;  // one for each raid
  Ranked GetGuildRaidParticipant(uint64_t raidId, uint64_t teamId) const;

  void InitChat(const Chats& chats);              // expects the newest one first
  Chats AddChat(const Ref<GuildChatItem>& chat);  // returns the lines to store, once there are enough
  const Chats& GetChatsToSave() const { return chatToSave; }
  Chats GetOnHoldedChat() const { return chatHistory.GetLatestChats(); }

  void ClearExpiredHistory();
  void AddDonateHistory(Ref<GuildDonateHistory> donation);
  List<Ref<GuildDonateHistory>> GetDonateHistory(uint64_t teamId, int count);  // newest first; a count of 0 returns all

 private:
  int donateHistoryCheckedWeek_ = 0;
};

}  // namespace KelvoBattleLib
