/*
 * Applies incoming messages about rewards, gathering, guilds and other players, first to the data
 * of the session or unit and then to the screen, so that windows redraw with the new values.
 * noticeHandlers() lists the handlers, and the message type that each one takes tells which
 * message it is for. Windows, the main screen and the team can be missing when a message arrives,
 * so the handlers look them up each time and skip what isn't there.
 */
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/scene/BattleMessageHandlers.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/screens/items/gathering/HarvestManager.h"
#include "Kelvo/screens/items/gathering/HarvestResultPopUp.h"
#include "Kelvo/screens/social/BlockedUsers.h"
#include "Kelvo/screens/social/chat/SystemMsgStore.h"
#include "Kelvo/screens/social/party/PartyWidget.h"
#include "Kelvo/screens/tower/BattleStatusTimeWindow.h"
#include "Kelvo/ui/game/AvatarManager.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/dungeons/ResourceDungeonMessages.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/people/ProfileMessages.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/RewardInfoUtil.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace Kelvo::BattleMessages {

static void onReward(BattleController& battle, RewardNotify& message) {
  // This only adds a display to the party panel. The reward is applied to the session below
  // whether or not a party member is named.
  if (message.partyMemberUid && message.reward && message.reward->exp)
    if (auto menu = MainUI::mainMenuWindow(); menu && menu->party)
      menu->party->ShowPartyExp(message.partyMemberUid, message.reward->exp->gainExp);
  // A reward that comes from no dead monster has a deadMonsterUid of 0, which turns autoFeed off.
  Session::applyReward(message.reward, {.autoFeed = message.deadMonsterUid != 0});
  auto field = WorldProxy::getFieldData();
  // A boss counts only on a field. In any other place, or without field data, the flag is false
  // even for the id of a boss.
  bool isFieldBoss = field && field->isField() && Uid::isBoss(message.deadMonsterUid);
  battle.worldProxy()->onRewardDrop(message.reward, message.deadMonsterUid, isFieldBoss);
  if (message.inventoryFull) Toast::ShowMsg(Toast::Key("inventory.full_hunt"));
  // Any window may be open while the hero fights automatically.
  if (message.reward) WindowManager::Invalidate();
}

// Handles the result of gathering, which may be empty.
template <class T>
static void onGathered(const T& message, bool success, const char* nothing) {
  // Without a reward only this step is skipped; the job experience, the cooldown and the closing
  // of the harvest panel still follow. showGetItem is off, and the panel gets the reward below.
  if (message.reward) {
    Session::applyReward(message.reward, {.showGetItem = false});
    WindowManager::Invalidate();
  }
  if (nothing) Toast::ShowMsg(Toast::Key(nothing));
  if (auto team = Session::getTeamInfo()) team->team->SetJobExp(message.job, message.exp);
  if (HarvestManager::instance) HarvestManager::instance->AddCooltime(message.npcUid, message.cooltime);
  // The team and the cooldown are updated before this check, so they don't depend on the main
  // screen being open.
  if (!MainUI::instance) return;
  if (auto controller = MainUI::heroController()) controller->cancelTaskFindNextTarget();
  if (auto panel = MainUI::heroControlWidget()) {
    panel->setHarvestReward(message.reward);
    panel->hideHarvest(true, success);
  }
  if (auto result = MainUI::popups.harvestResult) result->Show(success);
}

static void onHarvested(BattleController&, HarvestResult& message) {
  // Only a success that yields nothing needs the message. A failure shows no toast and is passed
  // on to the panel and the popup.
  bool nothing = message.success && RewardInfoUtil::IsEmpty(message.reward);
  onGathered(message, message.success, nothing ? "harvest.nothing" : nullptr);
}

static void onFished(BattleController&, FishingResult& message) {
  // Success is judged by the reward alone, so a catch of nothing counts as failed, whereas
  // onHarvested() takes the message's word for it.
  bool success = !RewardInfoUtil::IsEmpty(message.reward);
  onGathered(message, success, success ? nullptr : "fishing.nothing");
}

static void onTaskFailed(BattleController&, QuestCollectItemFailedNotify& message) {
  auto quest = Data::row<QuestTable>(message.questId);
  auto reason = quest ? QuestDescTool::BuildTaskFailMsg(message.questId, message.task) : Text();
  // An unknown quest and a task without a text of its own both end up here with the general
  // message.
  if (reason.isEmpty())
    Toast::ShowMsg(Toast::Key("quest.collectitemfailed"));
  else
    Toast::ShowMsg(reason);
}

static void onGuildInfo(BattleController& battle, GuildInfoChangedNotify& message) {
  auto* unit = battle.findMonster(message.memberId);
  if (!unit) return;
  auto& info = *unit->info();
  info.guildMark = message.mark;
  info.guildId = message.guildId;
  // A guildId of 0 means no guild, so the name is emptied whatever name the message carries.
  info.guildName = message.guildId ? message.guildName : Text("");
  // The unit may have no figure or no plate at the moment. Its info is already changed by then, so
  // only the redrawing is skipped.
  auto figure = battle.worldProxy()->findCombatant(unit);
  if (auto plate = figure ? figure->hud() : nullptr) plate->Invalidate();
}

static void onServerInfo(BattleController&, ServerInfo& message) {
  auto* text = message.values.find("timescale");
  float scale = 0;
  // A missing value or text that isn't a number leaves the scale as it was, and setTimeScale()
  // turns down numbers out of range.
  if (text && tryParse(*text, scale)) BattleTime::setTimeScale(scale);
}

static void onKill(BattleController&, PvpStateNotify& message) {
  // Either side of the fight may be null, and the kill is still logged and stored.
  auto nameOf = [](const Ref<AvatarGuildSchema>& who) { return who ? who->teamName : Text(); };
  Logger::log(format("PvpStateNotify killer:{0}, victim:{1}", nameOf(message.killer), nameOf(message.victim)));
  if (SystemMsgStore::Instance) {
    auto entry = make<LocalPvpLog>();
    entry->killer = message.killer;
    entry->victim = message.victim;
    SystemMsgStore::Instance->Add(entry);
  }
  auto kill = make<PvpInfo>();
  kill->killer = message.killer;
  kill->victim = message.victim;
  // The time of handling is stored as the time of the kill; none is taken from the message.
  kill->time = TimeUtil::GetCurrentUSec();
  if (auto team = Session::getTeamInfo()) team->addPvpInfo(kill);
}

static void onBrokenItems(BattleController&, ResourceDungeon_BreakItems& message) {
  auto team = Session::getTeamInfo();
  if (!team) return;
  // Ids that the team doesn't have are skipped. The windows are refreshed once after the loop,
  // when all flags are set.
  for (auto id : message.itemIDs)
    if (auto item = team->findItem(id)) item->SetFlag(ItemFlag::Damaged);
  Session::instance->fireInventoryModified();
  WindowManager::Invalidate();
  Toast::ShowMsg(Toast::Key("resourcedungeon.break"));
}

static void onPhoto(BattleController&, SetPhoto::Notify& message) {
  AvatarManager::OnUpdatePhotoUrl(message.teamId, message.photoUid);
}

static void onRoomInvite(BattleController&, DungeonRoomInvite::Notify& message) {
  // An invitation without an inviter can't be checked against the blocked users, so it is dropped
  // silently, like one from a blocked user.
  if (MainUI::instance && message.invitor && !BlockedUsers::isBlocked(message.invitor->teamId))
    MainUI::instance->showDungeonRoomInvite(message.dungeonId, message.roomId, message.difficulty, message.invitor);
}

static void onTimetable(BattleController&, BattleStatusTimeNotify& message) {
  // The window is asked for only when there is something to add, so a message without info leaves
  // it alone.
  auto window = message.info ? WindowManager::get<BattleStatusTimeWindow>(true) : nullptr;
  if (window) window->AddTimeInfo(message.info);
}

// The handlers are static, so one that isn't in this list is never called. Add new ones here.
MessageHandlers noticeHandlers() {
  return messageHandlers<onReward, onHarvested, onFished, onTaskFailed, onPhoto, onRoomInvite, onTimetable, onGuildInfo,
                         onServerInfo, onKill, onBrokenItems>();
}

}  // namespace Kelvo::BattleMessages
