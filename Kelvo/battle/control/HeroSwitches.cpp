// The switches of HeroControlWidget.
#include "engine/ui/Joystick.h"
#include "Kelvo/battle/control/AutoBattleWindow.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/HeroSkillBtn.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/battle/TestGame.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/QuestManager.h"
#include "Kelvo/screens/items/gathering/AutoCollectWindow.h"
#include "Kelvo/screens/items/gathering/HarvestWidget.h"
#include "Kelvo/screens/pets/AutoFeedingWidget.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/Toast.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/skills/SkillManager.h"
#include "KelvoBattleLib/messages/arena/RankMessages.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

using AutoAction = HeroController::AutoActionType;

static void showRefusal(const char* why) { Toast::ShowMsg(Toast::Key(why)); }

static void stopAutoFeed() {
  if (auto feeding = AutoFeedManager::Instance) feeding->StopAutoFeed();
}

static void releaseQuest() {
  if (QuestManager::instance) QuestManager::instance->releaseQuest();
}

// --- vehicle

void HeroControlWidget::toggleVehicle(TabMenu& tab) {
  auto team = Session::getTeamInfo();
  if (!team) return;
  if (harvest && harvest->isActiveAndEnabled()) return showRefusal("not_harvest_mode_only");
  // A running TestGame lifts the peace rule.
  if (!isAtPeace() && !TestGame::instance) return showRefusal("peace_mode_only");
  // Separates a team that owns a vehicle but has not selected one from a team that owns none.
  if (!team->getSelectedVehicle()) return showRefusal(team->hasVehicle() ? "equipvehicle" : "novehicle");
  // Only the wish is passed on; rideVehicle() sets the tab afterwards.
  rideVehicle(!tab.selected());
}

void HeroControlWidget::rideVehicle(bool ride) {
  auto combatant = worldProxy_ ? worldProxy_->hero() : nullptr;
  if (!combatant || combatant->isDead() || !combatant->monster()->canMove()) return;
  if (heroController_) heroController_->rideVehicle(ride);
  // Takes the state from the monster rather than from the argument, so the tab stays right if the
  // change did not happen or has not happened yet. OnVehicleChanged() updates it later.
  if (vehicle) vehicle->setSelected(combatant->monster()->isRiding());
}

void HeroControlWidget::OnVehicleChanged(Monster& monster, const Text&) {
  if (vehicle && monster_.get() == &monster) vehicle->setSelected(monster.isRiding());
}

// --- skill sets

bool HeroControlWidget::IsSkillPresetChangeCoolTimeEnd() const {
  return TimeUtil::GetCurrentUSec() >= skillPresetChangeCooltimeEndTime_;
}

bool HeroControlWidget::DisableSkillPresetChange() const { return !IsSkillPresetChangeCoolTimeEnd() || !isAtPeace(); }

void HeroControlWidget::toggleChangeSkillPreset(TabMenu&) {
  // Tests the same two conditions as DisableSkillPresetChange(), but one by one, so that the
  // message can give the reason.
  if (!IsSkillPresetChangeCoolTimeEnd()) return showRefusal("waitskillchangecooltime");
  if (!isAtPeace()) return showRefusal("notheropeace");
  if (auto slots = ShortcutSlotDataMgr::Instance)
    slots->ChangeSkillPreset(Callback<>(*this, &HeroControlWidget::onSkillPresetChanged));
}

void HeroControlWidget::onSkillPresetChanged() {
  // The waiting time counts from the completed change, not from the press, so a change that never
  // completes costs no waiting time.
  skillPresetChangeCooltimeEndTime_ = TimeUtil::GetCurrentUSec() + uint32_t(SkillManager::skillPresetChangeCoolTime);
  if (isDestroyed()) return;
  auto slots = ShortcutSlotDataMgr::Instance;
  if (skillPresetChange && slots) skillPresetChange->setSelected(slots->SkillPresetNumber() == 0);
  // Comes before the effects, because PlayEffectSkillEquip() skips buttons that hold no skill at
  // that moment.
  refresh();
  for (auto& button : heroSkillBtns) button->PlayEffectSkillEquip();
}

// --- PK mode

void HeroControlWidget::OnPKMode(TabMenu& tab) {
  if (!monster_) return;
  // Only switching off needs peace; switching on is possible at any time.
  if (tab.selected() && !isAtPeace()) return showRefusal("pkmode.offinpeace");
  auto request = make<SetPKState>();
  // Asks for the opposite of the shown state. The tab itself is not changed here.
  request->pkState = !tab.selected();
  NetMsgExtension::Request(request);
}

// --- automatic battle

void HeroControlWidget::confirmAutoBattle(TabMenu& tab) {
  if (!heroController_) return;
  // Old areas, feeding and the remembered selection are dropped on each press, even if the player
  // then closes the window without confirming.
  heroController_->ClearAutoBattleMonsterSpawns();
  stopAutoFeed();
  selectedBattle_ = {};
  // Switching off needs no choice of areas, and neither does a field without the window, so both
  // go straight to the toggle with an empty list.
  if (!WorldProxy::shouldShowAutoBattleWindow() || tab.selected()) {
    heroController_->ApplyAutoBattleMonsterSpawns({});
    return toggleAutoBattle();
  }
  auto window = WindowManager::open<AutoBattleWindow>();
  if (!window) return;
  // The window may call this after the widget is gone, hence the Live reference and the check.
  auto onConfirm = [self = Live(*this)](const HeroController::Points& points, const Ref<AutoFeedSetting>& setting) {
    if (!self || !self->heroController_) return;
    releaseQuest();
    self->applyAutoFeed(setting);
    self->heroController_->ApplyAutoBattleMonsterSpawns(points);
    // Remembered together with the field, so that resumeAutoBattle() can tell whether the areas
    // still apply.
    self->selectedBattle_ = {WorldProxy::getFieldId(), points, setting};
    self->toggleAutoBattle();
  };
  window->Set(WorldProxy::getFieldId(), monster_->getPos(), onConfirm, true);
}

void HeroControlWidget::toggleAutoBattle() {
  if (!heroController_ || !autoBattle) return;
  bool on = !autoBattle->selected();
  ApplyAutoBattle(on);
  if (on) heroController_->hero()->stopOperateAction();
}

void HeroControlWidget::ApplyAutoBattle(bool on) {
  // Does nothing if the tab already shows the wanted state, so repeated calls do not interrupt the
  // hero's current behaviour.
  if (!heroController_ || !autoBattle || on == autoBattle->selected()) return;
  autoBattle->setSelected(on);
  heroController_->Behave(nullptr);
  auto team = Session::getTeamInfo();
  // Automatic skills follow the team's option and count as on when the team or its options are not
  // available.
  heroController_->setAutoAction(on ? AutoAction::Battle : AutoAction::None,
                                 !team || !team->options || team->options->autoSkill);
  if (!on) stopAutoFeed();
  refreshSkillBtns();
}

void HeroControlWidget::resumeAutoBattle() {
  bool isSame = WorldProxy::getFieldId() == selectedBattle_.fieldId;
  // The selection is worth restoring only in the same field and while automatic battle still runs.
  // Otherwise it is forgotten, so a later return to the field does not bring it back.
  if (!isSame || heroController_->AutoAction() != AutoAction::Battle) {
    selectedBattle_ = {};
    return;
  }
  heroController_->ApplyAutoBattleMonsterSpawns(selectedBattle_.areas);
  applyAutoFeed(selectedBattle_.feeding);
}

void HeroControlWidget::resetAutoBattle() {
  if (auto window = WindowManager::get<AutoBattleWindow>(false)) window->shouldBeReset = true;
  if (heroController_) heroController_->ClearAutoBattleMonsterSpawns();
  stopAutoFeed();
  // Runs after the stop, so the widget shows the setting that is left then.
  UpdateAutoFeed();
}

// --- automatic gathering

void HeroControlWidget::confirmAutoCollect(TabMenu& tab) {
  if (!heroController_) return;
  if (tab.selected()) return ApplyAutoCollect(false);
  auto window = WindowManager::open<AutoCollectWindow>();
  if (!window) return;
  auto onConfirm = [self = Live(*this)](const HeroController::Points& points) {
    if (!self || !self->heroController_) return;
    releaseQuest();
    // The filter has to be in place before gathering starts, or the first search would use the
    // previous one.
    self->filterAutoCollect(points);
    self->ApplyAutoCollect(true);
  };
  window->Set(WorldProxy::getFieldId(), onConfirm, true);
}

// The points are taken and captured by value because the controller keeps the filter long after
// this call. With no points selected, the filter accepts nothing.
void HeroControlWidget::filterAutoCollect(HeroController::Points selecteds) {
  constexpr float range = 20;
  heroController_->filterAutoCollect = [selecteds](ClientProxy& proxy) {
    auto* npc = dynamic_cast<LobbyNpc*>(&proxy);
    return selecteds.any([&](auto& point) {
      // The resource is compared only for a LobbyNpc that has a point; for other proxies the
      // distance alone decides.
      bool isSame = !npc || !npc->npcPoint() || npc->npcPoint()->resourceId == point->resourceId;
      // A matching proxy 12 away from a point is accepted, while one at exactly 20 is not.
      return isSame && (point->pos - proxy.getPos()).magnitude() < range;
    });
  };
}

void HeroControlWidget::ApplyAutoCollect(bool on) {
  if (!heroController_ || !autoCollect || on == autoCollect->selected()) return;
  autoCollect->setSelected(on);
  heroController_->Behave(nullptr);
  heroController_->setAutoAction(on ? AutoAction::Collect : AutoAction::None);
  refreshSkillBtns();
}

void HeroControlWidget::resetAutoCollect() {
  if (auto window = WindowManager::get<AutoCollectWindow>(false)) window->shouldBeReset = true;
  // Rejects everything until filterAutoCollect() installs a new selection.
  if (heroController_) heroController_->filterAutoCollect = [](ClientProxy&) { return false; };
}

void HeroControlWidget::OnAutoActionStateChanged(AutoAction action) {
  // Sets the tabs directly, since ApplyAutoBattle() and ApplyAutoCollect() would send the action
  // back to the controller. At most one of the two ends up selected.
  if (autoBattle) autoBattle->setSelected(action == AutoAction::Battle);
  if (autoCollect) autoCollect->setSelected(action == AutoAction::Collect);
  if (action != AutoAction::Battle) stopAutoFeed();
}

// --- automatic feeding

void HeroControlWidget::applyAutoFeed(const Ref<AutoFeedSetting>& setting) {
  // Has to come first, because UpdateAutoFeed() reads the setting back from the manager.
  if (auto feeding = AutoFeedManager::Instance) feeding->StartAutoFeed(setting);
  UpdateAutoFeed();
}

void HeroControlWidget::UpdateAutoFeed() {
  if (!autoFeed) return;
  auto feeding = AutoFeedManager::Instance;
  auto setting = feeding ? feeding->GetSetting() : nullptr;
  SceneHelper::setActive(autoFeed, bool(setting));
  // Also called with null, so the hidden widget does not keep an old setting.
  autoFeed->Set(setting);
}

}  // namespace Kelvo
