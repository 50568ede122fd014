#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {
struct EventDataInfo;
struct QuestData;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Quests and recipes that the server opens for a time.
class SpecialInfoManager : public Module<SpecialInfoManager> {
 public:
  struct SpecialInfoUnit : Object {
    int linkId = 0;  // the chapter of a quest
    ItemType linkItemType{};
    Text title;
    uint64_t eventId = 0;
  };
  virtual const List<Ref<SpecialInfoUnit>>& getSpecialQuestList() = 0;
  virtual Ref<SpecialInfoUnit> getSpecialQuest(int chapterId) = 0;
  virtual Ref<EventDataInfo> getSpecialEventData(uint64_t eventId) = 0;
  virtual bool isAbleSpecialQuest() = 0;
  virtual bool isAbleSpecialCraft() = 0;
  virtual bool isAbleSpecialCraft(ItemType itemType) = 0;
  virtual Text getSpecialCraftTitle(const Text& category) = 0;
  virtual bool isClearedQuest(const QuestData& quest) = 0;
};

}  // namespace Kelvo
