/*
 * Keeps the event list last received and derives from it the events active now and the summed
 * bonus per hot time type. A new list and the periodic frame check both end in update(), which
 * raises onChanged only if the ids of the active events differ.
 */
#include "Kelvo/core/contents/GlobalDropManager.h"

#include <algorithm>

#include "Kelvo/core/Session.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

void GlobalDropManager::OnMsg(const Ref<NetMsgResult>& message) {
  auto list = message.as<GlobalDropEventList>();
  if (!list || !Session::getTeamInfo()) return;
  all_ = list->eventDataInfos;
  update();
}

void GlobalDropManager::onFrame() {
  constexpr uint32_t pause = 10;
  auto now = uint32_t(TimeUtil::GetCurrentUSec());
  // lastUpdate_ starts at 0, so the first frame checks at once. After that an event starts or ends
  // up to 10 seconds late.
  if (now - lastUpdate_ < pause) return;
  lastUpdate_ = now;
  update();
}

void GlobalDropManager::update() {
  auto now = uint32_t(TimeUtil::GetCurrentUSec());
  List<Ref<EventDataInfo>> active = empty;
  for (auto& event : all_)
    if (event->isActivated(now)) active.add(event);
  if (std::ranges::equal(active, activateds_, [](auto& a, auto& b) { return a->eventId == b->eventId; })) return;
  activateds_ = active;
  rates_.clear();
  // Events of one type add up: first rewards of 0.5 and 0.2 give a rate of 0.7.
  for (auto& event : active)
    if (event->eventType == EventDataType::Hottime && event->rewards.size() > 0 && event->rewards[0]->rate > 0)
      rates_.getOrAdd(HotTimeType(event->subType)) += event->rewards[0]->rate;
  onChanged.raise();
}

List<std::pair<HotTimeType, float>> GlobalDropManager::GetList() const {
  List<std::pair<HotTimeType, float>> list = empty;
  for (auto [type, rate] : rates_) list.add({type, rate});
  return list;
}

}  // namespace Kelvo
