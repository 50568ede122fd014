/*
 * Sends the requests for travelling between fields and carries out the steps on entering one. The
 * travel functions store the callback for the arrival first and then send their message through
 * `request`, unless they refuse a closed field. On entry `doInit` leads from the tutorial pages to
 * the notices and from there to the first quest, each step starting the next so that they don't
 * cover each other. The death of the hero opens the pop-up for help.
 */
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"

#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/effects/EtcEffId.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/GameGuideMgr.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/notices/NoticeEventWindow.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Modal.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(FieldBattleSceneParam)

// --- travelling between fields

template <class M>
static bool request(const Ref<M>& message, Callback<> refused, Callback<typename M::Result&> arrived = {}) {
  // Without a client nothing can be sent. The caller learns it from the return value, and
  // `refused` isn't called.
  if (!GameClient::Instance()) return false;
  // The handler keeps its own copy of `refused`, since the answer comes after this function has
  // returned. An empty callback is allowed.
  NetMsgExtension::Request(message, std::move(arrived), ErrorCallback([refused](const ReqError&) {
                             if (refused) refused();
                           }));
  return true;
}

static Text openFieldFor(const Text& fieldId) {
  return ContentsLockManager::isFieldLocked(fieldId) ? ContentsLockManager::Instance->getSafeField(fieldId) : fieldId;
}

// An empty `fieldId` asks for the previous field, as `GoBackToField` does. `portalId` can also
// hold the id of an NPC.
static Ref<WarpToField> warpTo(const Text& fieldId, const Text& portalId = {}, bool useWarpPoint = false) {
  auto message = make<WarpToField>();
  message->fieldId = fieldId;
  message->portalId = portalId;
  message->useWarpPoint = useWarpPoint;
  return message;
}

// The callback stays set even if no request is sent afterwards. It then runs after the next change of the field.
static void onArrival(Callback<> callback) { UnifiedSceneManager::postLoadCallback = std::move(callback); }

bool FieldBattleSceneParam::GoBackToField(Callback<> postloadCallback, Callback<> refused) {
  onArrival(std::move(postloadCallback));
  return request(warpTo({}), std::move(refused));
}

bool FieldBattleSceneParam::GoToBattle(const Text& fieldId, bool useWarpPoint, const Text& portalId,
                                       Callback<> postloadCallback, Callback<> refused) {
  onArrival(std::move(postloadCallback));
  // A closed field ends the call before a request is made, and again without `refused`.
  // `WarpToBattle` would go to a substitute instead.
  return !ContentsLockManager::isFieldLocked(fieldId) &&
         request(warpTo(fieldId, portalId, useWarpPoint), std::move(refused));
}

static void appear() {
  MYLOG::Log("BattleScene", "NetMsg.WarpToPortal.Result");
  // The hero is looked up when the answer arrives, as he may be gone by then.
  if (auto hero = MainUI::heroCombatant()) hero->spawn(0.1f, true, EtcEffId::appearpc, false);
}

bool FieldBattleSceneParam::GoToLocalWarp(const Text& fieldId, const Text& portalId, Callback<> postloadCallback,
                                          Callback<> refused) {
  onArrival(std::move(postloadCallback));
  if (ContentsLockManager::isFieldLocked(fieldId)) return false;
  auto message = make<WarpToPortal>();
  message->fieldId = fieldId;
  message->portalId = portalId;
  return request(message, std::move(refused), [](WarpToPortal::Result&) { appear(); });
}

bool FieldBattleSceneParam::LeaveQuestDungeon(const Text& fieldId, Monster& hero, Callback<> postloadCallback,
                                              Callback<> refused) {
  onArrival(std::move(postloadCallback));
  // The position goes out before the warp, so that the server hears where the hero stood before it
  // moves him. Nothing waits for an answer.
  auto stands = make<MoveState>();
  stands->monsterUid = hero.getUid();
  stands->dirIdx = -1;
  stands->pos = Vec3(hero.getPos());
  stands->riding = hero.isRiding();
  NetMsgExtension::Request(stands);
  return request(warpTo(openFieldFor(fieldId)), std::move(refused));
}

bool FieldBattleSceneParam::WarpToBattle(const Text& fieldId, bool useWarpPoint, const Text& npcId,
                                         Callback<> postloadCallback, Callback<> refused) {
  onArrival(std::move(postloadCallback));
  auto message = warpTo(openFieldFor(fieldId), npcId, useWarpPoint);
  message->questWarp = true;
  return request(message, std::move(refused));
}

// --- entering a field

static void startFirstQuest() {
  if (auto tutorials = TutorialMgr::Instance) tutorials->QuestAutoStart();
}

// Shows the notices once per run of the game, before the first quest.
static void processCallNoticeEventWindow() {
  auto notices = NoticeDataManager::Instance;
  // Every way out of this function leads to the first quest, so a missing manager or notices
  // already shown can't hold it up.
  if (!notices || notices->isShowFirstNotice()) return startFirstQuest();
  // Marked before the list is requested. Entering another field while the answer is pending then
  // doesn't request it again.
  notices->showFirstNotice();
  notices->reqNoticesList([] {
    using enum NoticeDataManager::NoticeDataType;
    // The answer may come much later, so the manager and the screen are looked up anew.
    auto known = NoticeDataManager::Instance;
    // One filled list is enough: with no notices but one event the window still opens.
    bool isAny =
        known && !(known->getAbleNoticeInfoList(Notice).isEmpty() && known->getAbleNoticeInfoList(Event).isEmpty());
    auto ui = MainUI::instance;
    auto window = isAny && ui && ui->modal ? WindowManager::get<NoticeEventWindow>(true) : nullptr;
    if (!window) return startFirstQuest();
    // The quest is handed over as a callback and not started here, so it doesn't begin beneath the
    // notices.
    ui->modal->Show(window->node(), ui->node(), startFirstQuest, false);
  });
}

void FieldBattleSceneParam::doInit() {
  using enum TutorialInfoType;
  if (auto team = Session::getTeamInfo(); team && battleParam())
    team->team->savedFieldId = battleParam()->fieldId;  // for the list of characters
  if (auto tutorials = TutorialMgr::Instance) {
    tutorials->ableCheckTutorialType();
    auto menu = MainUI::mainMenuWindow();
    bool isNew = false;
    for (auto page : {Info_01, Info_01_1, Info_01_2}) {
      tutorials->ShowTutorial(menu ? Live<Node>(menu->node()) : nullptr, page);
      // `|=` keeps an earlier hit: if only the first of the three pages is new, the two passed
      // ones don't reset it.
      isNew |= !tutorials->judgeTutorialPassed(page);
    }
    // With a new page the notices wait for the end of the tutorial. Without a tutorial manager
    // neither pages nor notices appear.
    if (isNew)
      tutorials->linkAction_Tuto01End = processCallNoticeEventWindow;
    else
      processCallNoticeEventWindow();
  }
  if (auto guide = GameGuideMgr::Instance; guide && battleParam()) guide->judgeGameGuide_Field(*battleParam());
}

// --- mode

Routine FieldBattleSceneParam::initTest(Text fieldId) { co_await NetMsgExtension::RequestCoroutine(warpTo(fieldId)); }

void FieldBattleSceneParam::save(FieldData& data) const {
  BattleSceneParam::save(data);
  data.pkMode = pkMode;
}

void FieldBattleSceneParam::onMonsterDie(Monster& monster) {
  // Other units die here too, but only the hero's death concerns the player.
  if (!isHero(monster)) return;
  Logger::log(format("FieldBattleSceneParam.onMonsterDie {0}", monster.Id()));
  handleHeroDeath(MainUI::popups.dieHelp);
}

}  // namespace Kelvo
