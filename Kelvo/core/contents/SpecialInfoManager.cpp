/*
 * Keeps the events with which the server opens special quests and recipes, and answers lookups by
 * chapter, event and item. The full list comes as the reply to a request or as a message of its
 * own, and both ways lead to updateAllspecialInfoList(), which rebuilds all lists together.
 * Progress messages only update events that are already kept.
 */
#include "Kelvo/core/contents/SpecialInfoManager.h"

#include "Kelvo/core/contents/AcquirableInfoManager.h"
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

// The first reward with a special task type decides, and later ones are ignored. Its condition is
// a chapter for a quest and an item type for a recipe.
Ref<SpecialInfoManager::SpecialInfoUnit> SpecialInfoManager::SpecialInfoUnit::Coverter(const EventDataInfo& event) {
  for (auto& reward : event.rewards) {
    bool quest = reward->achievementTaskType == AchievementTaskType::SpecialQuest;
    if (!quest && reward->achievementTaskType != AchievementTaskType::SpecialCraft) continue;
    auto unit = make<SpecialInfoUnit>();
    unit->title = event.title;
    unit->eventId = event.eventId;
    if (quest)
      unit->linkId = reward->condition;
    else
      unit->linkItemType = ItemType(reward->condition);
    return unit;
  }
  return nullptr;
}

void SpecialInfoManager::reqSpecialInfoList() {
  NetMsgExtension::Request(make<GetSpecialInfoList>(), *this, [](SpecialInfoManager& self, auto& reply) {
    self.updateAllspecialInfoList(reply.specialInfolist);
  });
}

void SpecialInfoManager::OnMsg(const Ref<NetMsgResult>& message) {
  // Messages that arrive while there is no team info are dropped.
  if (!Session::getTeamInfo()) return;
  if (auto list = message.as<SpecialInfoList>())
    updateAllspecialInfoList(list->specialInfolist);
  else if (auto progress = message.as<EventAchievementChangeNotify>())
    processEventAchievementChangeNotify(*progress);
}

void SpecialInfoManager::processEventAchievementChangeNotify(const EventAchievementChangeNotify& notify) {
  // Returns null for events that are unknown or not special, so their progress isn't merged here.
  mergeEventProgress(notify, [this](uint64_t id) {
    auto event = getSpecialEventData(id);
    return event && event->isSpecialType() ? event : nullptr;
  });
}

void SpecialInfoManager::updateAllspecialInfoList(const List<Ref<EventDataInfo>>& events) {
  // Empties crafts_ but keeps the old recipes until the end: one that has just closed is only in
  // this list, one that has just opened only in the new one.
  auto before = std::exchange(crafts_, Units(empty));
  events_.clear();
  quests_.clear();
  titles_.clear();
  for (auto& event : events) {
    auto unit = SpecialInfoUnit::Coverter(*event);
    if (!unit) continue;
    events_.add(event);
    if (event->isSpecialQuest()) {
      quests_.add(unit);
    } else if (event->isSpecialCraft()) {
      crafts_.add(unit);
      auto recipe = Data::row<CraftTable>(unit->linkItemType);
      // The first event of a category provides the title. An item without a recipe row gets no
      // title but remains craftable in crafts_.
      if (recipe && !titles_.has(recipe->category)) titles_.set(recipe->category, event->title);
    }
  }
  // Clears the cached sources of all items whose recipe was opened or closed.
  if (auto sources = AcquirableInfoManager::Instance)
    for (auto* units : {&before, &crafts_})
      for (auto& unit : *units) sources->invalideCache(unit->linkItemType);
}

Ref<SpecialInfoManager::SpecialInfoUnit> SpecialInfoManager::getSpecialQuest(int chapterId) const {
  auto found = quests_.find([&](auto& unit) { return unit->linkId == chapterId; });
  return found ? *found : nullptr;
}
Ref<EventDataInfo> SpecialInfoManager::getSpecialEventData(uint64_t eventId) const {
  auto found = events_.find([&](auto& event) { return event->eventId == eventId; });
  return found ? *found : nullptr;
}
bool SpecialInfoManager::isAbleSpecialCraft(ItemType itemType) const {
  return crafts_.any([&](auto& unit) { return unit->linkItemType == itemType; });
}

bool SpecialInfoManager::isClearedQuest(const QuestData& quest) const {
  auto unit = quest.category == QuestCategory::Special ? getSpecialQuest(quest.chapter) : nullptr;
  auto team = Session::getTeamInfo();
  auto record = unit && team ? team->findEventDataSchema(unit->eventId) : nullptr;
  // On game day 100, a record with day 100 and rewardedDay 100 is cleared. With rewardedDay 99 the
  // reward is still open, and a record of day 99 is out of date. Without an open event, a team or
  // a record the result is false.
  return record && record->day >= TimeUtil::getGameDay() && record->day == record->rewardedDay;
}

}  // namespace Kelvo
