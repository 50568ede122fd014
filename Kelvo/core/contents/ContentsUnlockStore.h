#pragma once
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

ENUM(ContentLockState, FirstTimeUnlock, Unlock, Lock);

// The unlocked features that were already presented to a character on this device. Each change is stored at once.
class UnlockShowSaveData : public ClientSaveData::HeroDependency::IHandle {
 public:
  UnlockShowSaveData() { deserialize(); }
  Text serialize() override;
  void deserialize() override;
  bool isShown(ContentType type) const { return alreadyShowns_.contains(type); }
  void setShown(ContentType type);

 private:
  static constexpr std::string_view seperator = ";";
  List<ContentType> alreadyShowns_ = empty;
};

// Checks which features a character has unlocked by its progress.
class ContentsUnlockStore : public Module<ContentsUnlockStore> {
 public:
  // `lockedBy` receives the condition that isn't met, or None if only the tickets are used up.
  ContentLockState getState(ContentType type, bool checkTicket, UnlockParamType& lockedBy) const;
  List<ContentType> getFirstUnlocks() const;  // unlocked features that the player hasn't seen yet
  void setShown(ContentType type);
  bool isAlreadyShown(ContentType type) const { return shown_ && shown_->isShown(type); }
  Ptr<const ContentsUnlockData> getUnlockData(ContentType type) const;
  int getUnlockValue(ContentType type, UnlockParamType param) const;
  int getSkillSlotUnlockLevel(ShortcutSlotIdx slot) const;

  Routine Init() override;
  void OnLogIn(const Ref<TeamInfo>& teamInfo) override;

 private:
  std::unique_ptr<UnlockShowSaveData> shown_;  // belongs to the signed-in character
};

}  // namespace Kelvo
