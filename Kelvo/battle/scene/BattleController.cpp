/*
 * Runs one battle on the client, from entering it on the server to cleaning up. init() prepares
 * the resources and waits for the server's reply, whose snapshot build() turns into a simulation;
 * show() then connects that simulation to the scene mode, the world proxy, the UI and the camera.
 * process() starts the mode and the updator and waits for the end of the battle, while OnMsg()
 * passes server messages on. simulation_ and worldProxy_ are empty until show(), and Release()
 * stops the routines before it takes the parts down.
 */
#include "Kelvo/battle/scene/BattleController.h"

#include "engine/scene/Scene.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleMessages.h"
#include "Kelvo/battle/scene/BattleResourcePoolHelper.h"
#include "Kelvo/battle/scene/BattleSimulationUpdator.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/effects/looks/MoodConfig.h"
#include "Kelvo/effects/StayOnGround.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/LoginProcess.h"
#include "Kelvo/login/ReconnectWindow.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/social/chat/ChatClient.h"
#include "Kelvo/screens/social/chat/SystemMsgBuilder.h"
#include "Kelvo/screens/social/chat/SystemMsgStore.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/messages/people/FriendMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/StepTime.h"

namespace Kelvo {

static void check(std::string_view step) { StepTime::check("SceneLoader.Time", step); }
static void log(std::string_view line) { MYLOG::Log("BattleController", line); }

BattleController::BattleController() = default;
BattleController::~BattleController() = default;

Ref<BattleParam> BattleController::battleParam() const { return simulation_ ? simulation_->param() : nullptr; }

// Returns 0 as long as there is no simulation or it has no parameters.
int BattleController::myTeamFlag() const {
  auto param = battleParam();
  return param ? param->getPlayerTeamFlag(Session::teamId()) : 0;
}

int64_t BattleController::elapsedTicks() const { return simulation_ ? simulation_->elapsedTicks() : 0; }
Monster* BattleController::findMonster(uint64_t uid) const {
  return simulation_ ? simulation_->world().findMonster(uid) : nullptr;
}

// --- starting a battle

Routine BattleController::init(Ptr<const FieldData> fieldData, Live<BattleSceneParam> sceneParam) {
  Logger::log(format("[BattleController.init] {0} {1}", fieldData->id, sceneParam->battleType()));
  instance = this;
  sceneParam_ = sceneParam;
  if (AssetLoader::Instance) AssetLoader::Instance->SetFieldId(fieldData->id);
  auto team = Session::getTeamInfo();
  // Without a team there is nobody to enter the battle with, so the routine ends before it
  // registers for messages.
  if (!team) co_return;
  log("reserve start");
  // Preloading merely saves time later, so a failure is logged and the battle starts anyway.
  try {
    BattleResourcePoolHelper::ReserveForHero(Data::GetChrData(team->raceType));
  } catch (...) {
    Logger::exception("Failed to preload the hero's effects");
  }
  log("reserve end");
  gameClient_ = GameClient::Instance();
  // Registered before the request to enter, so that no message following the reply is missed.
  // OnMsg() drops whatever comes before show() has made the world proxy.
  if (gameClient_) gameClient_->addReceiveFilter(this);
  if (BattleCamera::instance) BattleCamera::instance->endUpdate(false);
  // The camera measures its height from this value, so it has to match the new field before the
  // camera is placed.
  StayOnGround::groundHeight = fieldData->getCenterPos().pos.y;
  if (auto mood = MoodConfig::instance()) mood->apply();
  co_await EnterBattleState(fieldData);
}

Routine BattleController::EnterBattleState(Ptr<const FieldData> fieldData) {
  log("connect start");
  auto login = LoginModule::Instance;
  // During a reconnect, the player is signing in again, which this request would interrupt. The server then sends the
  // player back to the field.
  if (!login || find<ReconnectWindow>()) co_return;
  // The request may outlive this controller.
  struct Entry : Object {
    bool answered = false;
    std::exception_ptr failure;
  };
  // Shared by the callback and the waiting routine, so it stays valid whichever of them ends
  // first.
  auto entry = make<Entry>();
  auto process = make<LoginProcess::EnterBattleState>();
  // Runs immediately, since messages that arrive together with the reply already belong to the battle.
  process->onCompleted = [entry, fieldData, battle = Live(*this)] {
    // Set on failure too, or the routine below would wait forever.
    entry->answered = true;
    check("ConnectToGameServer");
    try {
      if (battle) battle->onEntered(fieldData);
    } catch (...) {
      // Kept for the waiting routine, which throws it again. Thrown from here, it would pass
      // through the login code instead of reaching the caller of init().
      entry->failure = std::current_exception();
    }
  };
  login->Process({process});
  co_await until([entry] { return entry->answered; });
  if (entry->failure) std::rethrow_exception(entry->failure);
  log("connect end");
}

void BattleController::onEntered(Ptr<const FieldData> fieldData) {
  auto state = LoginModule::Instance->battleStateInfo();
  build(fieldData, state->battleParam, *state->battleSnapshot);
  // Dungeons and other modes end here; the message about the arrival is meant for fields.
  if (!fieldData->isField()) return;
  auto arrival = make<LocalEnterBattleStateLog>();
  arrival->fieldId = fieldData->id;
  if (auto events = SystemMsgStore::Instance) events->Add(arrival);
  auto words = SystemMsgBuilder::find(arrival->type())->text(*arrival);
  if (auto chat = ChatClient::Instance; chat && !words.isEmpty())
    chat->addLog(ChatLog::Create({.type = ChatType::System, .msg = words, .isSystemMsg = true}));
}

// The order matters: the filter is in place before the simulation gets any entities, show()
// connects the views before the first update, and the snapshot's entities are added once the
// simulation has caught up with the current time.
void BattleController::build(Ptr<const FieldData> fieldData, Ref<BattleParam> param, const BattleSnapshot& snapshot) {
  BattleTime::setTimeScale(snapshot.timeScale);
  auto simulation = make<BattleSimulation>(param, fieldData, BattleWorld::Options{});
  // Entities created by other players are shown only on their clients.
  simulation->filterAddEntity = [](Entity& entity) {
    // True keeps the entity out. One without a creator passes, as does one made by the player's
    // own team.
    return entity.creatorID() && entity.creatorID() != Session::teamId();
  };
  simulation->SetSnapshot(snapshot);
  show(simulation, sceneParam_);
  simulation_->update(1);  // catches up with the current time
  check("simul.firstUpdate");
  for (auto& entity : snapshot.entities) {
    // Caught for each entity, so that a broken one doesn't keep the rest out of the battle.
    try {
      simulation_->addEntity(*entity, false);
    } catch (...) {
      Logger::exception("Failed to add an entity to the battle");
    }
  }
  log("entered");
  check("enterBattleState");
  // The group is requested once; later battles of the session find it already set.
  if (Session::instance && !Session::socialGroup()) requestSocialGroup();
}

// Makes the given simulation the current one. sceneParam must not be null. The UI and the camera
// receive the world proxy before its init() runs, so they already know it when the proxy sets
// itself up.
void BattleController::show(Ref<BattleSimulation> simulation, Live<BattleSceneParam> sceneParam) {
  instance = this;
  simulation_ = std::move(simulation);
  sceneParam_ = sceneParam;
  sceneParam_->init(simulation_, *this);
  check("sceneParam.init");
  worldProxy_ = make<WorldProxy>(WorldProxy::Setup{
      .myTeamId = Session::teamId(), .sceneParam = sceneParam_, .simul = simulation_, .parent = node()});
  if (MainUI::instance) {
    MainUI::instance->setWorld(worldProxy_, simulation_);
    if (auto panel = MainUI::heroControlWidget()) {
      // Automatic collecting and fighting don't carry over from the battle before.
      panel->resetAutoCollect();
      panel->resetAutoBattle();
    }
    if (auto menu = MainUI::mainMenuWindow()) menu->RefreshBattleStatus();
  }
  if (BattleCamera::instance) BattleCamera::instance->init(worldProxy_);
  worldProxy_->init();
  check("worldProxy.init");
}

void BattleController::requestSocialGroup() {
  log("SocialMembers");
  NetMsgExtension::Request(make<SocialMembers>(), [](auto& reply) {
    log("SocialMembers.Result");
    // The session may have ended by the time the reply arrives.
    if (Session::instance) Session::instance->setSocialGroup(reply.data);
    MainUI::OnSocialGroupSet();
  });
}

// Looks up the class name of the mode and creates that component on a new child of the stage with
// the same name: Arena gives a node and a component called ArenaBattleSceneParam. A new battle
// type needs a row here, and its class must derive from BattleSceneParam, or the cast returns
// null. For a type without a row, the error is logged and the result is null.
Live<BattleSceneParam> BattleController::createSceneParam(BattleType battleType, Node& stage) {
  static const std::pair<BattleType, std::string_view> modes[] = {
      {BattleType::Field, "FieldBattleSceneParam"},
      {BattleType::NormalDungeon, "NormalDungeonBattleSceneParam"},
      {BattleType::Arena, "ArenaBattleSceneParam"},
      {BattleType::BossDungeon, "BossDungeonBattleSceneParam"},
      {BattleType::ExpDungeon, "ExpDungeonBattleSceneParam"},
      {BattleType::InfTowerDungeon, "InfTowerBattleSceneParam"},
      {BattleType::DailyDungeon, "DailyDungeonBattleSceneParam"},
      {BattleType::ResourceDungeon, "ResourceDungeonBattleSceneParam"},
      {BattleType::WorldBoss, "WorldBossBattleSceneParam"},
      {BattleType::ChaosDungeon, "ChaosDungeonBattleSceneParam"},
      {BattleType::TutorialDungeon, "TutorialDungeonBattleSceneParam"},
      {BattleType::ShowDown_Single, "ShowDownSingleBattleSceneParam"},
      {BattleType::GuildBattleField, "GuildBattleFieldBattleSceneParam"},
      {BattleType::DatingDungeon, "DatingDungeonBattleSceneParam"},
      {BattleType::GuildRaid, "GuildRaidBattleSceneParam"},
      {BattleType::GuildPvP, "GuildPvPBattleSceneParam"},
      {BattleType::CastleBattle, "CastleBattleSceneParam"},
      {BattleType::GuildExpDungeon, "GuildExpDungeonBattleSceneParam"},
      {BattleType::GlobalField, "GlobalFieldBattleSceneParam"},
      {BattleType::QuestDungeon, "QuestDungeonBattleSceneParam"},
      {BattleType::QuestDungeon_Escort, "QuestDungeonEscortBattleSceneParam"},
      {BattleType::QuestDungeon_Defense, "QuestDungeonDefenseBattleSceneParam"},
      {BattleType::QuestDungeon_SingleBoss, "QuestDungeonSingleBossBattleSceneParam"},
      {BattleType::Test, "TestBattleSceneParam"},
  };
  for (auto& [type, name] : modes) {
    if (type != battleType) continue;
    return dynamic_cast<BattleSceneParam*>(&create(std::string(name), &stage).add(getComponentClass(name)));
  }
  Logger::error(format("sceneParam is null {0}", battleType));
  return nullptr;
}

// --- running and ending a battle

void BattleController::process() {
  log("process");
  start(doProcess());
}

Routine BattleController::doProcess() {
  if (sceneParam_)
    sceneParam_->start();
  else
    Logger::warning("sceneParam is null");
  updator_ = BattleSimulationUpdator::create(simulation_);
  // The updator's disappearance is the sign that the battle is over.
  co_await until([this] { return !updator_; });
  // Stored in the member because waitForDying() needs it to tell winners from losers.
  winTeamFlag_ = simulation_->winTeamFlag();
  worldProxy_->onBattleEnd(winTeamFlag_, true);
  auto param = battleParam();
  if (MainUI::instance) MainUI::instance->onBattleEnd(param->IsField(), param->IsDungeon());
  co_await waitForDying();
}

// Waits until the units outside the winning team have finished dying, so that the result doesn't
// cut off their animations. Surviving winners are skipped, since they would never be done. A unit
// that has lost its monster is waited for as well. If a loser is still alive, for instance, the
// limit of 10 seconds ends the wait.
Routine BattleController::waitForDying() {
  auto isDying = [this] {
    for (auto [uid, combatant] : worldProxy_->combatants()) {
      if (!combatant || combatant->isDeadDone()) continue;
      if (!combatant->monster() || combatant->monster()->teamFlag != winTeamFlag_) return true;
    }
    return false;
  };
  constexpr float maxSeconds = 10;
  for (float elapsed = 0; elapsed <= maxSeconds && isDying(); elapsed += frameTime.delta) co_await nextFrame();
}

void BattleController::Release(bool rebooting) {
  // Must come before the updator is destroyed, or doProcess() would take its disappearance for the
  // end of the battle and report a result.
  stopAll();
  if (gameClient_) gameClient_->removeReceiveFilter(this);
  gameClient_ = nullptr;
  if (updator_) destroy(updator_->node());
  if (worldProxy_) worldProxy_->Release(rebooting);
  auto field = simulation_ ? simulation_->world().fieldData() : nullptr;
  // The field's shared data is dropped except when rebooting on a real field. Rebooting in a
  // dungeon still clears it.
  if (field && !(rebooting && field->isField())) field->ClearSharedDatas();
}

void BattleController::OnMsg(const Ref<NetMsgResult>& message) {
  if (!worldProxy_) return;
  // The battle handles the message first, so the scene mode's own handler sees the state after it.
  BattleMessages::handle(*this, *message);
  if (sceneParam_) sceneParam_->onMsg(message);
}

}  // namespace Kelvo
