#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

ENUM(ContentLockState, FirstTimeUnlock, Unlock, Lock);

// What a character has opened by its progress.
class ContentsUnlockStore : public Module<ContentsUnlockStore> {
 public:
  ContentLockState getState(ContentType type, bool checkTicket, UnlockParamType& lockedBy);
  List<ContentType> getFirstUnlocks();  // open, and not yet shown to the player
  void setShown(ContentType type);
  bool isAlreadyShown(ContentType type) const;
  Ptr<const ContentsUnlockData> getUnlockData(ContentType type) const;
  int getUnlockValue(ContentType type, UnlockParamType param) const;

  Routine Init() override;
  void OnLogIn(const Ref<TeamInfo>& teamInfo) override;
  void OnLogOut() override;
};

}  // namespace Kelvo
