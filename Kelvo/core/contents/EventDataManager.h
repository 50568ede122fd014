#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"

namespace KelvoBattleLib {
struct EventAchievementChangeNotify;
}

namespace Kelvo {

ENUM(PrePassDay, None, Day1, Day2, Day3, Day4, Day5, Day6, Day7);

// The events of the server, and the player's progress in them. Both are loaded with the first field after selecting a
// character.
class EventDataManager : public Module<EventDataManager>, public IReceiveFilter {
 public:
  void resetFirstLoad() { firstLoad_ = false; }  // call this before another character is selected
  void reqEventDataList(Callback<> processEnd);

  // Null if the event is unknown.
  Ref<EventDataInfo> getEventData(uint64_t eventUid) const { return byId_.get(eventUid); }
  Ref<EventDataInfo> getEventDataInfo(EventDataType type, int checkValue) const;
  Ref<EventDataSchema> getEventDataSchema(uint64_t eventId) const;  // the player's progress in the event, or null
  bool updateEventDataSchema(const Ref<EventDataSchema>& record);   // returns false if the event is unknown
  void deleteEventDataSchema(uint64_t eventId);
  void processEventAchievementChangeNotify(const EventAchievementChangeNotify& notify);

  // Steps whose rewards can be claimed, by number: those after the last rewarded one, up to the first that isn't
  // completed.
  struct EventAchievementRewardAbleUnit {
    Dict<int, EventSteps::Units> rewards = empty;
    bool isHaveRewards() const { return rewards.size() > 0; }
    int getRewardAbleLastStep() const;  // -1 if there is none
  };
  EventAchievementRewardAbleUnit getAchievementRewardAbleUnit(const EventDataSchema& schema) const;
  EventAchievementRewardAbleUnit getPremiumPassRewardAbleUnit(const EventDataSchema& schema) const;
  bool isRewardCompleted(const EventDataSchema& schema) const;
  bool isAbleEventAchievement() const;  // whether there is an achievement event to show

  // Each day of a premium pass has a free track and a paid one.
  Text getPremiumPassStoreId(PrePassDay day) const;  // "" if the day has no pass; absent if the pass isn't for sale
  Ref<EventDataInfo> getPremiumPassEventData(PrePassDay day, bool normal) const;
  Ref<EventDataSchema> getPremiumPassEventDataSchema(PrePassDay day, bool normal) const;
  bool isAbleEventPreminumPass() const;

  void checkStarterPackAble();  // updates the list of starter packs that can still be bought
  const List<uint64_t>& getAbleStarterPackIds() const { return starterPackIds_; }
  bool isHasStarterPack() const;
  bool isAbleRewardStartPack() const;

  // Some store entries open an event.
  // Whether the entry opens an event that the player hasn't started.
  bool isHaveContentOpen(const StoreData& store) const;
  // Removes entries whose event doesn't exist.
  List<Ptr<const StoreData>> checkUnable(const List<Ptr<const StoreData>>& stores) const;

  Routine Init() override { co_return; }
  void Release() override { firstLoad_ = false; }
  void OnBattleStageInit(Ptr<const FieldData> field) override;
  void OnMsg(const Ref<NetMsgResult>& message) override;
  void onFrame() override;

 private:
  struct PremiumDataUnit {
    uint64_t normalEventId = 0, premiumEventId = 0;
    Text premiumStoreId;
  };
  void refreshAllPremiumPass();
  void addNewData(const List<Ref<EventDataInfo>>& events);
  void deleteData(const List<uint64_t>& eventIds);
  void scheduleRefresh();
  void checkDayChange();
  void checkConnectEvents();
  EventAchievementRewardAbleUnit claimable(const EventDataSchema& schema, EventDataType type) const;

  Dict<uint64_t, Ref<EventDataInfo>> byId_ = empty;
  List<Ref<EventDataInfo>> list_ = empty;
  Dict<PrePassDay, PremiumDataUnit> premiumPass_ = empty;
  List<uint64_t> starterPackIds_ = empty;
  bool firstLoad_ = false;
  float forcedRefreshTime_ = -1;  // seconds until the next request; negative if none is scheduled
  float untilDayCheck_ = 5, untilHourCheck_ = 5;
  int lastHour_ = 0;
};

// Stores the received progress of the events for which `find` returns data.
void mergeEventProgress(const EventAchievementChangeNotify& notify,
                        const std::function<Ref<EventDataInfo>(uint64_t)>& find);

}  // namespace Kelvo
