/*
 * Lists the messages of the gathering dungeon and turns six of its notifications into one line of
 * text each. The toText overloads are friends declared in the message structs, and the type of the
 * argument selects one.
 */
#include "KelvoBattleLib/messages/dungeons/ResourceDungeonMessages.h"

#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {

MESSAGES(resourceDungeonMessages, ResourceDungeon_GetStatus, ResourceDungeon_GetStatus::Result,
         ResourceDungeon_StartBattle, ResourceDungeon_StartBattle::Result, ResourceDungeon_Leave,
         ResourceDungeon_Leave::Result, ResourceDungeon_StartingNotify, ResourceDungeon_Alarm_TimeLeft,
         ResourceDungeon_Alarm_KickOut, ResourceDungeon_AcquisitionNotify, ResourceDungeon_AcquireDenialNotify,
         ResourceDungeon_AcquisitionDailyReset, ResourceDungeon_BreakItems)

std::string toText(const ResourceDungeon_Alarm_TimeLeft& alarm) {
  // A message left at its defaults gives "timeLeft=30, message=Alarm_TimeLeft".
  return format("timeLeft={0}, message={1}", alarm.timeLeft, alarm.message);
}
std::string toText(const ResourceDungeon_Alarm_KickOut& alarm) { return format("message={0}", alarm.message); }
std::string toText(const ResourceDungeon_AcquisitionNotify& message) {
  // The labels differ from the field names: counts of 3 and 50 give "currentCount=3, MaxCount=50"
  // after the prefix.
  return format("Acquisition notify: currentCount={0}, MaxCount={1}", message.acquisitionCurrentCount,
                message.acquisitionMaxCount);
}
std::string toText(const ResourceDungeon_AcquireDenialNotify& message) {
  return format("Acquire denial: amount={0}", message.amount);
}
std::string toText(const ResourceDungeon_AcquisitionDailyReset& message) {
  // Has the same two counts as the acquisition notify, so only the prefix tells the two texts
  // apart.
  return format("Acquisition daily reset: currentCount={0}, MaxCount={1}", message.acquisitionCurrentCount,
                message.acquisitionMaxCount);
}
std::string toText(const ResourceDungeon_BreakItems& message) {
  // Gives the number of IDs and not the IDs themselves; an empty list gives "count=0".
  return format("Break item ids: count={0}", message.itemIDs.size());
}

}  // namespace KelvoBattleLib
