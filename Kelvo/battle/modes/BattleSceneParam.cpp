/*
 * Connects a battle mode to its simulation and controller, and supplies the default behaviour that
 * modes override. init() must come first, since it stores both objects and registers the area
 * handlers; start() then sets the first wave, onMsg() passes each message to the handler for its
 * type code, and end() stores the winner. The hero's death takes its own path, from the mode's
 * onMonsterDie() to a delayed pop-up.
 */
#include "Kelvo/battle/modes/BattleSceneParam.h"

#include <algorithm>

#include "engine/ui/Joystick.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/battle/widgets/DungeonUI.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/ui/controls/PassDragToJoystick.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/world/maps/MinimapListStore.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(BattleSceneParam)

Ref<BattleParam> BattleSceneParam::battleParam() const { return simul_ ? simul_->param() : nullptr; }
// For an observer, this is the parameter object of the watched battle, while battleParam() stays
// the observer's own. getParam() tries the own one first and falls back to this.
Ref<BattleParam> BattleSceneParam::paramOfBattle() const {
  auto param = battleParam();
  auto watched = param.as<ObserverBattleParam>();
  return watched ? watched->targetParam : param;
}
Ref<WorldProxy> BattleSceneParam::worldProxy() const {
  return battleController_ ? battleController_->worldProxy() : nullptr;
}
Live<BattleStage> BattleSceneParam::stage() const { return node().getAbove<BattleStage>(); }
Ptr<const FieldData> BattleSceneParam::fieldData() const { return simul_ ? simul_->world().fieldData() : nullptr; }
// Returns 0 without parameters, but can return -1 before the first area, so callers that need an
// index must clamp it as start() does.
int BattleSceneParam::curArea() const {
  auto param = battleParam();
  return param ? param->CurArea() : 0;
}

// --- lifecycle

void BattleSceneParam::init(Ref<BattleSimulation> simul, BattleController& battleController) {
  simul_ = std::move(simul);
  battleController_ = battleController;
  // Registered before doInit(), so a mode that adds a handler for one of these types there
  // replaces the base's handling of it.
  addMsgHandler<AreaPreparedNotify>(*this, &BattleSceneParam::OnAreaPrepared);
  addMsgHandler<AreaStartedNotify>(*this, &BattleSceneParam::OnAreaStarted);
  addMsgHandler<AreaEndedNotify>(*this, &BattleSceneParam::OnAreaEnded);
  doInit();
}

void BattleSceneParam::start() {
  doStart();
  // Forgets which areas have played their opening dialog, so that they can play it again after a
  // start.
  predlgProcessed_ = empty;
  SetWave(std::max(curArea(), 0));  // -1 before the first area, which would be shown as "Wave 0 of 2"
}

void BattleSceneParam::onMsg(const Ref<NetMsgResult>& message) {
  // A message without a registered handler is ignored.
  if (auto handler = msgHandlers_.find(message->typeCode()); handler != msgHandlers_.end()) handler->second(*message);
}

void BattleSceneParam::end(int winTeamFlag) {
  // Stored before doEnd(), so that a mode's override already finds the result in the simulation.
  // There is no null check: init() must have run.
  simul_->setResult(winTeamFlag);
  doEnd(winTeamFlag);
}

void BattleSceneParam::send(const Ref<NetMsgBase>& request) { NetMsgExtension::Request(request); }

// Ends immediately if there is no main screen.
Routine BattleSceneParam::playDialog(Text dialogId) {
  if (!MainUI::instance) co_return;
  // Shared by the callback and the routine. If the routine is destroyed while the dialog is open,
  // the callback can still write to the flag.
  auto ended = std::make_shared<bool>(false);
  MainUI::instance->playDialog({dialogId}, [ended] { *ended = true; }, true);
  co_await until([ended] { return *ended; });
}

// --- default behaviour of modes

Routine BattleSceneParam::initTest(Text) { co_await nextFrame(); }
void BattleSceneParam::save(FieldData& data) const { data.maxUser = maxUser; }

// Compares ids instead of asking the world proxy, so it also works while there is no proxy.
static bool isOwnCharacter(const Entity& entity) { return entity.getUid() == Session::teamId(); }

void BattleSceneParam::onMonsterRevive(Monster& monster) {
  if (!isOwnCharacter(monster)) return;
  if (auto menu = MainUI::mainMenuWindow()) menu->DoInvalidate();
}

void BattleSceneParam::onHeroEntered(Entity& entity) {
  // getUI() is virtual, so a mode that returns its own UI receives the call instead of ui_.
  if (auto ui = getUI()) ui->OnHeroEntered(entity);
}

static Ref<MinimapListStore> entitiesOfMap() {
  auto scene = BattleScene::instance();
  return scene ? scene->minimapStore_Entity() : nullptr;
}
void BattleSceneParam::onEntityAdded(Entity& entity) {
  if (isOwnCharacter(entity)) onHeroEntered(entity);
  if (auto store = entitiesOfMap()) store->Add(&entity, true);
}
void BattleSceneParam::onEntityRemoved(Entity& entity) {
  if (auto store = entitiesOfMap()) store->Remove(entity, true);
}

List<Ref<ItemSchema>> BattleSceneParam::GetOverrideItems(bool, Monster& monster) const {
  return monster.getInfo().items;
}

// By default, the hero fights automatically to complete the quest.
void BattleSceneParam::onQuestActionStart(Monster&, SkillUseHandler&) {
  if (auto controller = MainUI::heroController()) controller->setAutoAction(HeroController::AutoActionType::Battle);
}
void BattleSceneParam::onQuestActionStop(Monster&, SkillUseHandler&, bool) {
  if (auto controller = MainUI::heroController()) controller->setAutoAction(HeroController::AutoActionType::None);
}
// Polls the action set by onQuestActionStart(). If anything has switched it away from Battle, or
// the controller is gone, the quest action fails rather than waiting forever.
HeroBehaviour::Status BattleSceneParam::onQuestActionUpdate(Monster&, SkillUseHandler&, bool) {
  auto controller = MainUI::heroController();
  bool fights = controller && controller->AutoAction() == HeroController::AutoActionType::Battle;
  return fights ? HeroBehaviour::Status::Processing : HeroBehaviour::Status::Failed;
}

// --- UI

Live<Node> BattleSceneParam::createUI(std::string_view name) {
  return MainUI::instance ? MainUI::instance->createDungeonUI(name) : nullptr;
}
void BattleSceneParam::beginUI(DungeonUI& ui) {
  // Set before init(), so that the default getUI() already returns this UI while it initializes.
  ui_ = ui;
  ui.init(simul());
}

// --- the hero's death

bool BattleSceneParam::isHero(const Monster& monster) const {
  auto proxy = worldProxy();
  return proxy && proxy->isHero(&monster);
}

void BattleSceneParam::handleDeadHero() {
  auto proxy = worldProxy();
  auto* hero = proxy ? proxy->heroMonster() : nullptr;
  // Takes the same path as a death during the battle, so a mode needs just one onMonsterDie().
  if (hero && hero->IsDead()) onMonsterDie(*hero);
}

void BattleSceneParam::handleHeroDeath(Live<DiePopUp> popUp, const Text& sound) {
  if (QuestManager::instance) QuestManager::instance->releaseQuest();
  if (auto stick = PassDragToJoystick::joystick) stick->reset();
  // The message window is closed in onShow, not now: a hero revived within the three seconds keeps
  // an open question and sees no pop-up.
  C(showDiePopUp(3, popUp, sound, false, [] { MessageWindow::CloseWnd(); }));
}

Routine BattleSceneParam::showDiePopUp(float delaySeconds, Live<DiePopUp> popUp, Text soundID, bool soundLoop,
                                       Callback<> onShow) {
  if (!soundID.isEmpty()) SoundPlayer::play(soundID, soundLoop);
  co_await seconds(delaySeconds);
  // Looked up after the wait, because the hero may have been revived, replaced or removed
  // meanwhile. Either death flag counts, but a hero who is already reviving gets no pop-up.
  auto* hero = WorldProxy::getHero();
  bool isDead = hero && (hero->IsDead() || hero->isServerDead()) && !hero->isReviving();
  if (!isDead) co_return;
  if (onShow) onShow();
  if (popUp && !popUp->isActive()) popUp->Show();  // the death may be reported twice
}

}  // namespace Kelvo
