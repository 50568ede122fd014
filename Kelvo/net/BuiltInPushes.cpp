/*
 * Compares a message with the type code of each known push, and runs the action of the one that
 * matches. Other messages pass without effect. The actions change the team, the inventory, the
 * clock or the scene, and those that need a team or a session do nothing without one.
 */
#include "Kelvo/net/BuiltInPushes.h"

#include "engine/platform/Files.h"
#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/platform/BatterySaver.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeStringUtil.h"

namespace Kelvo {

static void enterBattle(const BattleStateNotifyToClient::Result& push) {
  MYLOG::Log("Net", "BattleStateNotifyToClient " + push.fieldId.str());
  SceneLoader::instance().LoadBattle(push.fieldId, push.globalServerAddr);
}

// The amounts belong to the team, the speeds to the session. The windows are invalidated last, so
// that they are drawn with the new values.
static void applyFatigue(const FatigueNotify& push) {
  auto team = Session::getTeamInfo();
  if (!team) return;
  team->team->battleFatigue = push.battleFatigue;
  team->team->resrcFatigue = push.resrcFatigue;
  Session::instance->battleFatigueSpeed = push.battleFatigueSpeed;
  Session::instance->resrcFatigueSpeed = push.resrcFatigueSpeed;
  WindowManager::Invalidate();
}

// Each push stands for one used ticket, so a single item is removed.
static void useTicket(const DungeonTicketUsedNotify& push) {
  if (auto team = Session::getTeamInfo()) team->inventory->removeMaterial(push.itemType, 1);
}

static void setTestTick(const TimeSync::TestTickNotify& push) {
  TimeUtil::GetTickProvider()->SetTestTick(push.testTick);
  // The player hasn't been idle for the skipped time.
  if (auto saver = BatterySaver::Instance) saver->resetBatterSaver();
  WindowManager::Invalidate();
}

// Applies rewards that a manager has requested from the server, and writes a summary to a file.
static void takeCheat(const CheatReward::Result& reply) {
  if (!Session::HasInstance()) return;
  std::string text;
  // Experience and points are added up by type, while items, materials, vehicles and pets get a
  // line each. Two rewards with 100 and 50 experience end as one sum of 150.
  Dict<RewardType, int> sums = empty;
  for (auto& reward : reply.rewards) {
    Session::applyReward(reward);
    if (reward->exp && reward->exp->gainExp > 0) sums.getOrAdd(RewardType::Exp) += int(reward->exp->gainExp);
    if (reward->points)
      for (auto& point : reward->points->vals) sums.getOrAdd(point->type) += int(point->point);
    for (auto& item : reward->items) text += format("i: {0} {1}+\n", item->itemType(), item->strengthen);
    for (auto& material : reward->materials) text += format("m: {0} x{1}\n", material->type(), material->num);
    for (auto& vehicle : reward->vehicles) text += format("m: {0}\n", vehicle->type);
    for (auto& pet : reward->pets) text += format("m: {0}\n", pet->type);
  }
  text += "## points ##\n";
  for (auto [type, sum] : sums) text += format("{0}: {1}\n", type, sum);
  // The name ends with the hour and minute, so replies within the same minute share a file name.
  auto time = TimeStringUtil::ConvertToNamePart(TimeUtil::Now().clock(), "yyMMdd-HHmm");
  files::write(files::dataFolder() + "/CheatReward_" + time + ".txt", text);
}

// T is deduced from the action, so the code that is compared always belongs to the type the action
// expects. The cast isn't checked at run time and relies on each code standing for one message
// class. The result is true even if the action found nothing to do.
template <class T>
static bool take(NetMsgResult& message, void (*action)(const T&)) {
  if (message.typeCode() != T::Code) return false;
  Logger::log(typeName<T>());
  action(static_cast<const T&>(message));
  return true;
}

void BuiltInPushes::handle(NetMsgResult& message) {
  // The chain ends at the first match, so a message runs one action at most. A new push needs its
  // own function and an entry here.
  take(message, enterBattle) || take(message, applyFatigue) || take(message, useTicket) || take(message, takeCheat) ||
      take(message, setTestTick);
}

}  // namespace Kelvo
