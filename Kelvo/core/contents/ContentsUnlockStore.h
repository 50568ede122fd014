#pragma once
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

ENUM(ContentLockState, FirstTimeUnlock, Unlock, Lock);

// The contents whose opening the character on this device has seen. Each change is stored at once.
class UnlockShowSaveData : public ClientSaveData::HeroDependency::IHandle {
 public:
  UnlockShowSaveData() { deserialize(); }
  Text serialize() override;
  void deserialize() override;
  bool isShown(ContentType type) const { return alreadyShowns_.contains(type); }
  void setShown(ContentType type);

 private:
  static constexpr char seperator = ';';
  List<ContentType> alreadyShowns_ = empty;
};

// Contents that a character has opened by its progress.
class ContentsUnlockStore : public Module<ContentsUnlockStore> {
 public:
  // `lockedBy` is the condition that closes it; None when used up tickets do.
  ContentLockState getState(ContentType type, bool checkTicket, UnlockParamType& lockedBy) const;
  List<ContentType> getFirstUnlocks() const;  // open, and not yet shown to the player
  void setShown(ContentType type);
  bool isAlreadyShown(ContentType type) const { return shown_ && shown_->isShown(type); }
  Ptr<const ContentsUnlockData> getUnlockData(ContentType type) const;
  int getUnlockValue(ContentType type, UnlockParamType param) const;
  int getSkillSlotUnlockLevel(ShortcutSlotIdx slot) const;

  Routine Init() override;
  void OnLogIn(const Ref<TeamInfo>& teamInfo) override;

 private:
  std::unique_ptr<UnlockShowSaveData> shown_;  // of the signed-in character
};

}  // namespace Kelvo
