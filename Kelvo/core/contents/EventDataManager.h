#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"

namespace KelvoBattleLib {
struct EventAchievementChangeNotify;
}

namespace Kelvo {

ENUM(PrePassDay, None, Day1, Day2, Day3, Day4, Day5, Day6, Day7);

// The server's events, and how far the player is in them. Both come with the first field after a character was chosen.
class EventDataManager : public Module<EventDataManager>, public IReceiveFilter {
 public:
  void resetFirstLoad() { firstLoad_ = false; }  // another character is about to come
  void reqEventDataList(Callback<> processEnd);

  Ref<EventDataInfo> getEventData(uint64_t eventUid) const { return byId_.get(eventUid); }  // none for an unknown one
  Ref<EventDataInfo> getEventDataInfo(EventDataType type, int checkValue) const;
  Ref<EventDataSchema> getEventDataSchema(uint64_t eventId) const;  // how far the player is
  bool updateEventDataSchema(const Ref<EventDataSchema>& record);   // false for an unknown event
  void deleteEventDataSchema(uint64_t eventId);
  void processEventAchievementChangeNotify(const EventAchievementChangeNotify& notify);

  // Steps that can be claimed, with what they give: those behind the last one rewarded, as far as all are met.
  struct EventAchievementRewardAbleUnit {
    Dict<int, EventSteps::Units> rewards = empty;
    bool isHaveRewards() const { return rewards.size() > 0; }
    int getRewardAbleLastStep() const;  // -1 without any
  };
  EventAchievementRewardAbleUnit getAchievementRewardAbleUnit(const EventDataSchema& schema) const;
  EventAchievementRewardAbleUnit getPremiumPassRewardAbleUnit(const EventDataSchema& schema) const;
  bool isRewardCompleted(const EventDataSchema& schema) const;
  bool isAbleEventAchievement() const;  // there is one to be shown

  // Each day of a premium pass has a free track, and one that is sold.
  Text getPremiumPassStoreId(PrePassDay day) const;  // "" on a day without a pass, none when nobody sells it
  Ref<EventDataInfo> getPremiumPassEventData(PrePassDay day, bool normal) const;
  Ref<EventDataSchema> getPremiumPassEventDataSchema(PrePassDay day, bool normal) const;
  bool isAbleEventPreminumPass() const;

  void checkStarterPackAble();  // which ones can still be bought
  const List<uint64_t>& getAbleStarterPackIds() const { return starterPackIds_; }
  bool isHasStarterPack() const;
  bool isAbleRewardStartPack() const;

  // Store entries may open an event.
  bool isHaveContentOpen(const StoreData& store) const;  // which the player hasn't begun
  List<Ptr<const StoreData>> checkUnable(const List<Ptr<const StoreData>>& stores) const;  // less those of no event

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
  void askAgainSoon();
  void checkDayChange();
  void checkConnectEvents();
  EventAchievementRewardAbleUnit claimable(const EventDataSchema& schema, EventDataType type) const;

  Dict<uint64_t, Ref<EventDataInfo>> byId_ = empty;
  List<Ref<EventDataInfo>> list_ = empty;
  Dict<PrePassDay, PremiumDataUnit> premiumPass_ = empty;
  List<uint64_t> starterPackIds_ = empty;
  bool firstLoad_ = false;
  float forcedRefreshTime_ = -1;  // seconds; below 0 for none
  float untilDayCheck_ = 5, untilHourCheck_ = 5;
  int lastHour_ = 0;
};

// Takes over the progress of those events that `find` knows.
void mergeEventProgress(const EventAchievementChangeNotify& notify,
                        const std::function<Ref<EventDataInfo>(uint64_t)>& find);

}  // namespace Kelvo
