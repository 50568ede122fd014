#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"
#include "KelvoBattleLib/tables/quests/QuestCategory.h"

namespace Kelvo {

// Locks that the server sets on features. With showToast, the functions tell the player that a feature is locked.
class ContentsLockManager : public Module<ContentsLockManager>, public IReceiveFilter {
 public:
  using LockType = ContentsLockInfoScheme::LockType;

  // Call these before a screen acts: they return whether a feature is locked, and by default show the reason to the
  // player. Without this module, everything is open.
  static bool isLocked(ContentLockType type, bool showToast = true) {
    return Instance && Instance->isLock(type, showToast);
  }
  static bool isBattleLocked(ContentType type, bool showToast = true) {
    return Instance && Instance->isLock_Battle(type, showToast);
  }
  static bool isFieldLocked(const Text& fieldId, bool showToast = true) {
    return Instance && Instance->isLock_Field(fieldId, showToast);
  }

  // Checks the lock of the current field first, then the server's lock. A subInfo of "0" means the whole feature.
  LockType lockCheck(ContentLockType type, const Text& subInfo) const;
  LockType GetLock(ContentLockType type, bool showToast = false) const;
  LockType GetLock(ContentType type, bool showToast = false) const;
  bool isLock(ContentLockType type, bool showToast = false) const { return GetLock(type, showToast) != LockType::None; }

  // Returns the lock of a battle mode. With showToast, also checks the conditions of the design table.
  LockType GetLock_Battle(ContentType type, bool showToast = false) const;
  bool isLock_Battle(ContentType type, bool showToast = false) const {
    return GetLock_Battle(type, showToast) != LockType::None;
  }
  LockType GetLock_Field(const Text& fieldId, bool showToast = false) const;
  bool isLock_Field(const Text& fieldId, bool showToast = false) const {
    return GetLock_Field(fieldId, showToast) != LockType::None;
  }

  // Quests are locked by chapter: main and daily quests by its ContentType, NPC quests by its number.
  LockType GetLockWithQuest(QuestCategory category, ContentType chapter) const;
  LockType GetQuestLock(ContentLockType type, ContentType chapter) const;
  LockType GetQuestLock(ContentLockType type, int chapter) const;
  bool checkQuest(ContentLockType type, ContentType chapter, LockType expected) const;
  bool checkQuest(ContentLockType type, int chapter, LockType expected) const;
  bool isLock_MainQuest(ContentType chapter) const;
  bool isDisable_MainQuest(ContentType chapter) const;
  bool isLock_DailyQuest(ContentType chapter) const;
  bool isDisable_DailyQuest(ContentType chapter) const;
  bool isLock_NpcQuestAll() const;
  bool isLock_NpcQuest(int chapter) const;
  bool isDisable_NpcQuest(int chapter) const;
  bool isAble_Quest(int questId) const;

  static bool isBattleType(ContentType type);
  static bool isQuestType(ContentType type);
  // Returns the town to which the hero is moved when the current field is locked.
  Text getSafeField(const Text& curFieldId) const;
  void updateLockInfo(const Ref<ContentsLockInfoScheme>& info);
  void reqContentsLockList();

  Routine Init() override { co_return; }
  void OnBattleStageInit(Ptr<const FieldData> fieldData) override;
  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  void store(const Ref<ContentsLockInfoScheme>& info);
  void processContentsLock(const ContentsLockInfoScheme& info);

  Dict<std::string, Ref<ContentsLockInfoScheme>> locks_ = empty;
};

}  // namespace Kelvo
