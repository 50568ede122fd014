#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct EventDataInfo;
struct EventDataSchema;
struct EventRewardItemUnit;
struct StoreData;
}  // namespace KelvoBattleLib

namespace Kelvo {

ENUM(PrePassDay, None, Day1, Day2, Day3, Day4, Day5, Day6, Day7);

// The server's events.
class EventDataManager : public Module<EventDataManager> {
 public:
  virtual Ref<EventDataInfo> getEventData(uint64_t eventUid) = 0;  // none for an unknown one
  // Steps that can be claimed, with what they give.
  struct EventAchievementRewardAbleUnit {
    Dict<int, List<Ref<EventRewardItemUnit>>> rewards = empty;
    bool isHaveRewards() const { return rewards.size() > 0; }
  };
  virtual void reqEventDataList(Callback<> /*processEnd*/) {}
  virtual Ref<EventDataSchema> getEventDataSchema(uint64_t /*eventId*/) { return nullptr; }  // how far the player is
  virtual void deleteEventDataSchema(uint64_t /*eventId*/) {}
  virtual bool isRewardCompleted(const EventDataSchema& /*schema*/) { return false; }
  virtual bool isAbleEventAchievement() { return false; }
  virtual EventAchievementRewardAbleUnit getAchievementRewardAbleUnit(const EventDataSchema& /*schema*/) { return {}; }
  virtual Text getPremiumPassStoreId(PrePassDay /*day*/) { return {}; }
  virtual Ref<EventDataInfo> getPremiumPassEventData(PrePassDay /*day*/, bool /*normal*/) { return nullptr; }
  virtual Ref<EventDataSchema> getPremiumPassEventDataSchema(PrePassDay /*day*/, bool /*normal*/) { return nullptr; }
  virtual bool isAbleEventPreminumPass() { return false; }
  virtual EventAchievementRewardAbleUnit getPremiumPassRewardAbleUnit(const EventDataSchema& /*schema*/) { return {}; }
  virtual bool isHasStarterPack() { return false; }
  virtual bool isAbleRewardStartPack() { return false; }
  virtual List<uint64_t> getAbleStarterPackIds() { return empty; }
  virtual bool isHaveContentOpen(const StoreData& /*store*/) { return false; }
  virtual List<Ptr<const StoreData>> checkUnable(const List<Ptr<const StoreData>>& stores) { return stores; }
  virtual void checkStarterPackAble() = 0;  // which starter packs can still be bought
};

}  // namespace Kelvo
