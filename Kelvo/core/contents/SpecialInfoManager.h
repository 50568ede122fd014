#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct EventAchievementChangeNotify;
struct EventDataInfo;
struct QuestData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Quests and recipes that the server opens for a limited time.
class SpecialInfoManager : public Module<SpecialInfoManager>, public IReceiveFilter {
 public:
  struct SpecialInfoUnit : Object {
    int linkId = 0;           // for quests: the chapter that is opened
    ItemType linkItemType{};  // for recipes: the item that can be crafted
    Text title;
    uint64_t eventId = 0;
    static Ref<SpecialInfoUnit> Coverter(const EventDataInfo& event);  // null if the event opens neither
  };
  using Units = List<Ref<SpecialInfoUnit>>;

  void reqSpecialInfoList();
  void updateAllspecialInfoList(const List<Ref<EventDataInfo>>& events);
  const Units& getSpecialQuestList() const { return quests_; }
  Ref<SpecialInfoUnit> getSpecialQuest(int chapterId) const;
  Ref<EventDataInfo> getSpecialEventData(uint64_t eventId) const;
  bool isAbleSpecialQuest() const { return quests_.size() > 0; }
  bool isAbleSpecialCraft() const { return crafts_.size() > 0; }
  bool isAbleSpecialCraft(ItemType itemType) const;
  Text getSpecialCraftTitle(const Text& category) const { return titles_.has(category) ? titles_.get(category) : ""; }
  bool isClearedQuest(const QuestData& quest) const;  // whether the quest is already completed today
  void processEventAchievementChangeNotify(const EventAchievementChangeNotify& notify);

  Routine Init() override { co_return; }
  void OnBattleStageInit(Ptr<const FieldData>) override { reqSpecialInfoList(); }
  void OnMsg(const Ref<NetMsgResult>& message) override;

 private:
  List<Ref<EventDataInfo>> events_ = empty;
  Units quests_ = empty, crafts_ = empty;
  Dict<Text, Text> titles_ = empty;  // by recipe category
};

}  // namespace Kelvo
