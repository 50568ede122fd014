/*
 * Connects the controls and gauges on the screen with the hero of the current battle. The init
 * method binds the widget to a hero, his world and his controller, and clear releases them. In
 * between, onFrame reads the hero's state into the gauges and switches and sends the direction of
 * the joystick or keys to the controller. Skill buttons send their requests to the same controller
 * through useSkill, and hear through this widget when a skill was executed or cancelled. Parts of
 * the template can be missing, so they are tested before use.
 */
#include "Kelvo/battle/control/HeroControlWidget.h"

#include <initializer_list>

#include "engine/platform/Input.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "Kelvo/battle/control/HeroSkillBtn.h"
#include "Kelvo/battle/control/MoveToBehaviour.h"
#include "Kelvo/battle/control/SkillUseHandler.h"
#include "Kelvo/battle/hud/CombatantStateHudWidget.h"
#include "Kelvo/battle/hud/ExpGainWidget.h"
#include "Kelvo/battle/hud/HPBarWidget.h"
#include "Kelvo/battle/hud/PickedPlayerHUD.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/battle/scene/PathIndicator.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/battle/widgets/DiePopUp.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/console/Console.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/platform/ErrorReportModule.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/screens/items/gathering/HarvestWidget.h"
#include "Kelvo/screens/pets/AutoFeedingWidget.h"
#include "Kelvo/screens/shortcuts/ShortcutItemWidget.h"
#include "Kelvo/ui/controls/PassDragToJoystick.h"
#include "Kelvo/ui/game/ChaoMarkWidget.h"
#include "Kelvo/ui/game/HeroPortraitWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/MainMenuWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/npcs/NpcChatBalloonTrigger.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/messages/items/PetMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(HeroControlWidget)

using SceneHelper::setActive;

// --- lifecycle

void HeroControlWidget::onWake() {
  // The tabs are connected here and not in init, which runs again for another hero and would add
  // the callbacks a second time. Tabs that the template lacks are skipped.
  auto wire = [this](const Live<TabMenu>& tab, void (HeroControlWidget::*action)(TabMenu&)) {
    if (tab) tab->callback.add(*this, action);
  };
  wire(vehicle, &HeroControlWidget::toggleVehicle);
  wire(skillPresetChange, &HeroControlWidget::toggleChangeSkillPreset);
  wire(autoBattle, &HeroControlWidget::confirmAutoBattle);
  wire(autoCollect, &HeroControlWidget::confirmAutoCollect);
  wire(tabPK, &HeroControlWidget::OnPKMode);
  if (joystick) {
    PassDragToJoystick::joystick = joystick;
    joystick->onTap.add(*this, &HeroControlWidget::OnBgClick);
    // getPadDir raises the same event when a movement key is released, so keys and joystick have
    // the same effect on the path indicator.
    joystick->onMoved.add(*this, [](HeroControlWidget&) { PathIndicator::SkipRefreshUpdateTime(); });
  }
  GUIHelper::AddButtonHandler(vehicleDisabled, *this,
                              [](HeroControlWidget&) { Toast::ShowMsg(Toast::Key("vehicle.disabled")); });
  GUIHelper::AddButtonHandler(levelBg, *this, &HeroControlWidget::onPortrait);
}

void HeroControlWidget::onEnable() { setActive(joystick, true); }

void HeroControlWidget::onDisable() {
  // A disabled widget gets no more frames in which it could send a new direction, so the last one
  // has to be ended here.
  stopMove();
  setActive(joystick, false);
}

void HeroControlWidget::init(Ref<Monster> monster, Ref<WorldProxy> worldProxy, Ref<SkillUseHandler> useHandler,
                             Ref<HeroController> heroController) {
  // Has to happen while the member still holds the previous controller, which would otherwise go
  // on notifying this widget.
  detachController();
  monster_ = std::move(monster);
  worldProxy_ = std::move(worldProxy);
  useHandler_ = std::move(useHandler);
  heroController_ = std::move(heroController);
  auto field = fieldData();
  heroController_->onAutoActionStateChanged.add(*this, &HeroControlWidget::OnAutoActionStateChanged);
  monster_->events().onMonsterRide.add(*this, &HeroControlWidget::OnVehicleChanged);

  if (shortcutItemWidget) shortcutItemWidget->Init();
  if (stateHud) stateHud->init(monster_);
  if (joystick) joystick->reset();
  setActive(harvest, false);
  auto select = [](const Live<TabMenu>& tab, bool on) {
    if (tab) tab->setSelected(on);
  };
  auto slots = ShortcutSlotDataMgr::Instance;
  auto action = heroController_->AutoAction();
  // The switches take over what the hero and the controller are already doing, for example when he
  // is riding at this moment.
  select(vehicle, monster_->isRiding());
  // Selected means preset 0, which is also assumed while there is no slot data.
  select(skillPresetChange, !slots || slots->SkillPresetNumber() == 0);
  select(autoBattle, action == HeroController::AutoActionType::Battle);
  select(autoCollect, action == HeroController::AutoActionType::Collect);
  // Exactly one of the two vehicle parts is shown. Without field data, riding counts as forbidden.
  bool mayRide = field && field->isVehicleRidable();
  setActive(vehicle, mayRide);
  setActive(vehicleDisabled, !mayRide);
  setActive(tabPK, field && field->isPKArea());
  resumeAutoBattle();
  refresh();
  if (pickHUD) pickHUD->close();
}

void HeroControlWidget::detachController() {
  if (heroController_)
    heroController_->onAutoActionStateChanged.remove(*this, &HeroControlWidget::OnAutoActionStateChanged);
  heroController_ = nullptr;
}

void HeroControlWidget::clear() {
  monster_ = nullptr;
  worldProxy_ = nullptr;
  // The controller is cleared before detachController drops the reference to it. From then on
  // onFrame returns early, as there is no hero.
  if (heroController_) heroController_->clear();
  detachController();
}

Live<Node> HeroControlWidget::makeClickEffect() { return clickEffect ? Live<Node>(copy(*clickEffect)) : nullptr; }
uint64_t HeroControlWidget::getMonsterUid() const { return monster_ ? monster_->getUid() : 0; }
Ptr<const FieldData> HeroControlWidget::fieldData() const { return worldProxy_ ? worldProxy_->fieldData() : nullptr; }
bool HeroControlWidget::isAtPeace() const { return monster_ && monster_->checkState(MonsterStateType::Peace); }

// --- hero info

void HeroControlWidget::setInfo(const Ref<TeamInfo>& teamInfo) {
  if (!teamInfo) return;
  if (portrait) portrait->SetFull(teamInfo->raceType, false);
  GUIHelper::setInt(tmp_level, teamInfo->level());
  // This grade comes from the unit in battle, not from the team, so it can't be shown before init.
  if (chao && monster_) chao->Set(monster_->getInfo().chaoGrade);
}

void HeroControlWidget::refresh() {
  if (!monster_) return;
  setInfo(Session::getTeamInfo());
  refreshSkillBtns();
  updateExp();
  if (shortcutItemWidget) shortcutItemWidget->InvalidateNow();
  if (stateHud) stateHud->invalidate();
}

void HeroControlWidget::refreshSkillBtns() {
  if (!monster_) return;
  for (auto& button : heroSkillBtns) button->init(monster_, *this);
  auto slots = ShortcutSlotDataMgr::Instance;
  // Without slot data the switch is hidden, as if presets weren't unlocked yet.
  setActive(skillPresetChange, slots && slots->SkillPresetUnlock().first);
}

void HeroControlWidget::updateExp() {
  auto team = Session::getTeamInfo();
  if (!team) return;
  float rate = team->expRate();
  GUIHelper::setValue(expGauge, rate);
  GUIHelper::setPercent(tmp_exp, rate, 2, true);
}

void HeroControlWidget::addExp(int64_t exp) {
  if (expGain) expGain->AddExp(exp);
}
void HeroControlWidget::addPoint(RewardType type, int64_t amount) {
  if (expGain) expGain->AddPoint(type, amount);
}

// --- movement and targets

Vector3 HeroControlWidget::getPadDir() {
  auto combatant = worldProxy_ ? worldProxy_->hero() : nullptr;
  // A dead hero and one playing an emotion can't be steered, so the input isn't even read.
  bool isPosing = combatant && combatant->IsPlayingAnim(Combatant::AnimState::Emotion);
  if (!monster_ || monster_->IsDead() || isPosing) return {};
  Vector3 dir;
  if (joystick) dir = {joystick->direction().x, 0, joystick->direction().y};

  bool released = false, pressed = false;
  // Besides its result, this notes in `pressed` and `released` what happened to any of the keys.
  // All four directions must therefore be queried before these two are used.
  auto held = [&](Key letter, Key arrow) {
    auto first = input().key(letter), second = input().key(arrow);
    released |= first.wentUp || second.wentUp;
    pressed |= first.held || second.held;
    return first.held || second.held;
  };
  bool up = held(Key::W, Key::Up), down = held(Key::S, Key::Down);
  bool left = held(Key::A, Key::Left), right = held(Key::D, Key::Right);
  // Keys replace the joystick separately on each axis. If opposite keys are held, up wins over
  // down and left over right.
  if (up || down) dir.z = up ? 1 : -1;
  if (left || right) dir.x = left ? -1 : 1;
  // Up and right together give (1, 0, 1) with a length of about 1.41. Normalizing makes it 1
  // again, as with a single key.
  if (pressed) dir = dir.GetNormalized();
  if (released && joystick) joystick->onMoved.raise();

  constexpr float deadZone = 0.5f;  // squared
  // The direction must be about 0.71 long to count. A stick pushed halfway gives 0.5 * 0.5 = 0.25
  // and is ignored.
  if (dir.sqrMagnitude() < deadZone) return {};
  // Steering by hand takes precedence over a pending search, which would otherwise send the hero
  // elsewhere.
  if (heroController_) heroController_->cancelTaskFindNextTarget();
  constexpr float ahead = 90;  // the angle of a camera that looks along z
  // Turns the direction from the view of the player into the world. With a camera angle of 90 it
  // stays as it is; with 120 it is rotated by 30 degrees around the vertical axis.
  float angle = BattleCamera::instance ? BattleCamera::instance->GetDafaultViewConfig().angle : ahead;
  return Quaternion::AngleAxis(angle - ahead, Vector3::up) * dir;
}

void HeroControlWidget::moveTo(const Text& fieldId, const Vector3& worldPos, float dist) {
  if (heroController_) heroController_->moveTo(fieldId, worldPos, dist, false, {});
}

void HeroControlWidget::stopMove() {
  if (heroController_) heroController_->moveDir({}, 0);
}

void HeroControlWidget::moveToNpc(Live<ClientProxy> proxy) {
  if (!proxy || !heroController_) return;
  float dist = proxy->operateDist();
  // A distance of 0 means that the proxy doesn't define one, so the general one from the battle
  // parameters applies.
  if (dist == 0) dist = Data::table<BattleParameter>()->NpcMoveToDist2;
  // The walk can outlast this widget and the NPC. The callbacks therefore hold Live references and
  // test them when they run; OnOperateByWorldevent tests the proxy.
  heroController_->Behave(make<MoveToBehaviour>(
      WorldProxy::getFieldId(), proxy->getUid(), dist,
      [self = Live(*this)] {
        if (self && self->heroController_) self->heroController_->resetAutoAction();
      },
      [self = Live(*this), proxy](bool) {
        if (self) self->OnOperateByWorldevent(proxy);
      }));
}

void HeroControlWidget::OnOperateByWorldevent(Live<ClientProxy> proxy) {
  if (proxy && monster_ && useHandler_) proxy->operate(*monster_, *useHandler_, 0, 0);
}

void HeroControlWidget::onHeroTakeDamage(Monster* attacker) {
  if (!attacker || !monster_ || !heroController_ || !monster_->isIdle({})) return;
  // A hit never replaces a main target that the hero already has. TargetedAttack is set in either
  // case.
  if (!monster_->mainTarget() && monster_->isEnemy(attacker)) useHandler_->SetMainTarget(*monster_, attacker);
  heroController_->TargetedAttack = true;
}

void HeroControlWidget::onHeroDied() {
  if (heroController_) heroController_->Behave(nullptr);
}

void HeroControlWidget::onMoveStarted() {
  for (auto& button : heroSkillBtns) button->onMoveStarted();
}
void HeroControlWidget::onBattleEnd() {
  for (auto& button : heroSkillBtns) button->onBattleEnd();
}

void HeroControlWidget::OnBgClick() {
  if (!heroController_ || (pickHUD && pickHUD->OnPicking())) return;
  if (auto menu = MainUI::mainMenuWindow()) menu->CloseToggleMenu();
}

// --- skills

bool HeroControlWidget::useSkill(HeroSkillBtn& btn, const SkillTargetInfo& targetInfo) {
  if (!heroController_ || !monster_ || monster_->IsDead()) return false;
  int skillType = btn.getSkillType();
  if (auto* skill = monster_->findSkill(skillType); skill && skill->getData().IsDamageSkill())
    heroController_->TargetedAttack = true;
  // Only the button in use may keep its targeting effect.
  for (auto& other : heroSkillBtns)
    if (other != btn) other->clearTargetingEff();
  // The skill is only selected here. Returning true means that the request was passed on; the
  // execution is reported later through onSkillExecuted.
  heroController_->SelectSkill(*monster_, skillType, SkillTarget(targetInfo));
  return true;
}

void HeroControlWidget::onSkillExecuted(Skill& skill, const SkillTarget& target) {
  // No button is looked up for the skill, so each has to find out whether the event concerns it.
  for (auto& button : heroSkillBtns) button->onSkillExecuted(skill, target);
}
void HeroControlWidget::onSkillCanceled(Skill& skill) {
  for (auto& button : heroSkillBtns) button->onSkillCanceled(skill);
}

// --- gathering

void HeroControlWidget::showHarvest(const Harvest& shown) {
  if (!harvest) return;
  // Quest ids below 1 stand for gathering without a quest, which has no message.
  auto message = shown.questId < 1 ? Text("") : QuestDescTool::BuildTaskOperateMsg(shown.questId, shown.taskId);
  // A quest task without a message shows no progress, and a display that is still open from before
  // is hidden.
  if (shown.questId >= 1 && message.isEmpty()) return harvest->hide(false, false);
  // Gathering without a quest takes this branch even if there is no target, because its message is
  // empty.
  if (shown.target || message.isEmpty())
    harvest->show(shown.time, shown.target, message);
  else
    harvest->show(shown.time, message);  // work for an NPC, which isn't a unit
}
void HeroControlWidget::hideHarvest(bool finished, bool success) {
  if (harvest) harvest->hide(finished, success);
}
void HeroControlWidget::setHarvestReward(Ref<RewardInfo> reward) {
  if (harvest) harvest->rewardInfo = std::move(reward);
}
void HeroControlWidget::FinishedQuest() {
  if (harvest) harvest->dropJobExp();
}

// --- per-frame update

void HeroControlWidget::onFrame() {
  // The update methods below use the team, the hero and the world without testing them again, so
  // they depend on this check.
  if (!Session::getTeamInfo() || !monster_ || !worldProxy_) return;
  updateDeadWindow();
  float deltaTime = BattleTime::deltaTime();
  updateHpMp();
  constexpr float farAway = -1e8f;
  auto combatant = worldProxy_->hero();
  // Without a hero, a position far outside the field is used, so that he isn't near any trigger.
  NpcChatBalloonTrigger::UpdateTriggers(combatant ? combatant->getPos() : Vector3(farAway, 0, farAway));
  updateSwitches();
  auto dir = getPadDir();
  // Called in every frame, even with a zero direction, since that is how the controller learns
  // that the player let go.
  if (heroController_) heroController_->moveDir(dir, deltaTime);
  updatePet(deltaTime);
  UpdateAutoFeed();
}

// Shows the revival window if a dead hero hasn't had one for a while, since the player couldn't continue otherwise.
void HeroControlWidget::updateDeadWindow() {
  // A revival in progress also restarts the count, so the full 5 seconds pass again if it fails.
  if (!monster_->IsDead() || monster_->isReviving()) {
    deadTime_ = 0;
    return;
  }
  constexpr float timeout = 5;  // seconds
  deadTime_ += frameTime.delta;
  auto ui = MainUI::instance;
  if (!worldProxy_->simul()->param()->IsField() || deadTime_ <= timeout || !ui) return;
  auto isShown = [](auto& popup) { return popup && popup->isActive(); };
  // Once the help popup below is active, this returns early in the following frames, so the case
  // is neither reported nor shown again.
  if (isShown(ui->popups.die) || isShown(ui->popups.dieHelp) || isShown(ui->popups.dungeonDie)) return;
  if (auto reports = ErrorReportModule::Instance) reports->ReportAuto("죽음 버그!", "");
  if (ui->popups.dieHelp) ui->popups.dieHelp->Show();
}

void HeroControlWidget::updateHpMp() {
  if (hpGauge) hpGauge->Set(monster_.get());
  float mp = monster_->getCurMpRatio(), maxMp = monster_->getMaxMp();
  // The gauge and text are set only after a change. Comparing floats exactly is fine here, as the
  // members are plain copies of earlier values.
  if (mp == mp_ && maxMp == maxMp_) return;
  GUIHelper::setValue(mpGauge, mp);
  // `mp` is a ratio: 0.25 with a maximum of 200 is shown as 50.
  GUIHelper::setRate(tmp_mp, mp * maxMp, maxMp);
  mp_ = mp;
  maxMp_ = maxMp;
}

void HeroControlWidget::updateSwitches() {
  bool pk = monster_->checkState(MonsterStateType::PK);
  // The PK state can change without a tap on the tab, so the tab follows the hero, but is set only
  // if it differs.
  if (tabPK && tabPK->node().active() && tabPK->selected() != pk) tabPK->setSelected(pk);
  setActive(peaceMode, isAtPeace());
  setActive(skillPresetChangeDisabled,
            skillPresetChange && skillPresetChange->node().active() && DisableSkillPresetChange());
}

// Requests the selected pet again if it is missing.
void HeroControlWidget::updatePet(float deltaTime) {
  auto field = fieldData();
  // In these cases no pet is missing, so the wait starts over the next time one is.
  if (Session::getTeamInfo()->team->selectedPetId == 0 || worldProxy_->heroPet() || !field || !field->petAvailable()) {
    petLosingElapsedTime_ = 0;
    return;
  }
  constexpr float timeout = 3;  // seconds
  petLosingElapsedTime_ += deltaTime;
  // The time goes on counting while the hero is dead, so a pet missing for over 3 seconds is
  // requested as soon as he lives again.
  if (petLosingElapsedTime_ <= timeout || monster_->IsDead()) return;
  recallPet();
  // Gives the request another 3 seconds to bring the pet back before it is repeated.
  petLosingElapsedTime_ = 0;
}

void HeroControlWidget::recallPet() {
  NetMsgExtension::Request(make<RecallPet>(), [](auto& reply) {
    // The reply decides which pet is selected. If it is 0, updatePet stops asking. The team is
    // fetched anew because it may be gone by the time the reply arrives.
    if (auto team = Session::getTeamInfo()) team->team->selectedPetId = reply.selectedPetId;
  });
}

void HeroControlWidget::onPortrait() {
  // Clicks of other players aren't even counted, because the right side runs only for managers.
  if (Session::IsManager() && click_.click()) Console::Show(true);
}

}  // namespace Kelvo
