/*
 * Declares one module for asking about locks by lock type, content type, field or quest. Queries
 * come in pairs, where GetLock gives the kind of lock and isLock a plain yes or no. Most stay
 * silent unless the caller asks for a toast.
 */
#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

// The server's switches of features. Asked with a toast, a closed one tells the player.
class ContentsLockManager : public Module<ContentsLockManager>, public IReceiveFilter {
 public:
  using LockType = ContentsLockInfoScheme::LockType;

  LockType lockCheck(ContentLockType type, const Text& subInfo);
  LockType GetLock(ContentLockType type, bool showToast = false);
  // The type of the argument picks the overload. isLock has no counterpart for ContentType.
  LockType GetLock(ContentType type, bool showToast = false);
  bool isLock(ContentLockType type, bool showToast = false);
  LockType GetLock_Battle(ContentType type, bool showToast = false);
  bool isLock_Battle(ContentType type, bool showToast = false);
  LockType GetLock_Field(const Text& fieldId, bool showToast = false);
  bool isLock_Field(const Text& fieldId, bool showToast = false);
  bool isAble_Quest(int questId);
  // Static, as sorting a type into a group needs no instance of the module.
  static bool isBattleType(ContentType type);
  static bool isQuestType(ContentType type);
  Text getSafeField(const Text& curFieldId);
  void updateLockInfo(Ref<ContentsLockInfoScheme> info);
  void reqContentsLockList();

  Routine Init() override;
  void OnBattleStageInit(Ptr<const FieldData> fieldData) override;
  void OnMsg(const Ref<NetMsgResult>& message) override;
};

}  // namespace Kelvo
