/*
 * Fills the panels that show the hero's target or a dungeon boss and keeps them current. The base
 * class stores the unit and its battle, writes the name and marks the Combatant in the scene. A
 * new target follows a fixed order: the old one is deselected while it is still stored, then the
 * new one is taken and shown. After that, onFrame updates the bar and reacts when the target dies,
 * leaves or is too far away. The plain methods build the same panels in code.
 */
#include "Kelvo/battle/hud/MainTargetHud.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/control/HeroController.h"
#include "Kelvo/battle/hud/HPBarWidget.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/screens/characters/OtherChrInfoWindow.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/ui/game/ChaoDescTool.h"
#include "Kelvo/ui/game/HeroPortraitWidget.h"
#include "Kelvo/ui/game/MonsterAttributeIcon.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LevelText.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace Kelvo {

RECORDS(TargetHud, MainTargetHud, BossTargetHud)

using SceneHelper::setActive;

// --- TargetHud

void TargetHud::onWake() {
  GUIHelper::AddButtonHandler(Btn_TargetInfoShow, *this, &TargetHud::OnTargetInfoShow);
  // writeName is virtual, so this also rewrites the name of an NPC in MainTargetHud.
  LocalData::onNationChanged.add(*this, [](TargetHud& self, LanguageType) { self.writeName(); });
}

bool TargetHud::paused() const { return !simul_ || simul_->isPaused(); }

// Only stores the unit. Call deselect before it, since that finds the old unit through target_.
void TargetHud::take(Ref<Monster> monster, Ref<BattleSimulation> simul) {
  target_ = std::move(monster);
  simul_ = std::move(simul);
}

// The mark belongs to the Combatant, which is looked up from the unit of the simulation. Without a
// world, a unit or a Combatant, nothing happens.
static void select(const Monster* monster, bool on) {
  auto& world = WorldProxy::instance;
  auto combatant = world && monster ? world->findCombatant(monster) : nullptr;
  if (combatant) combatant->selectCombatant(on);
}

void TargetHud::deselect() { select(target_.get(), false); }

void TargetHud::writeName() {
  if (!target_ || !tmp_name) return;
  auto& info = target_->getInfo();
  auto name = target_->isPlayer() ? ChaoDescTool::ConvertTextToColorText(info.teamName, info.chaoGrade, false, "ffffff")
                                  : MonsterDescTool::BuildName(info.raceType);
  tmp_name->setText(format("{0} {1}", levelText(info.level), name));
}

// Needs a target; both callers check for one first.
void TargetHud::SetTargetInfo() {
  auto& info = target_->getInfo();
  if (portrait) portrait->Set(info.raceType, false, false);
  writeName();
  GUIHelper::setInt(tmp_level, info.level, false);
  select(target_.get(), true);
  if (monsterAttributeIcon) monsterAttributeIcon->Set(info.raceType);
}

void TargetHud::OnTargetInfoShow() {
  if (!target_) return;
  if (target_->isPlayer())
    MainUI::showOtherChrInfo(target_->getUid());
  else
    MainUI::showMonsterInfo(*target_, node());
}

// --- MainTargetHud

void MainTargetHud::onWake() {
  TargetHud::onWake();
  GUIHelper::AddButtonHandler(Btn_Close, *this, [](MainTargetHud& self) {
    auto controller = MainUI::heroController();
    // OnClose does not do this itself, so a panel that closes because of the distance skips this
    // reset.
    if (controller) controller->resetAutoAction();
    self.OnClose();
  });
  showParts(false);
}

// The root carries the whole panel and the bottom its details, which stay hidden for a boss
// because he has his own plate.
void MainTargetHud::showParts(bool shown) {
  setActive(root, shown);
  setActive(bottom, shown && !isBoss_);
}

// Removes the marks but keeps the stored target, so it has to run before take or a change of
// targetNpc_.
void MainTargetHud::TargetClear() {
  deselect();
  if (targetNpc_) targetNpc_->PickedNPC(false);
}

void MainTargetHud::Set(Ref<Monster> monster, Ref<BattleSimulation> simul, bool inBossHud) {
  if (monster && monster->isPlayer() && FriendList::instance)
    FriendList::instance->AddRecents(monster->getUid(), monster->teamName());
  TargetClear();
  take(std::move(monster), std::move(simul));
  targetNpc_ = nullptr;
  isBoss_ = inBossHud;
  // With null, the panel is hidden by the next onFrame: the type of the old target is still set,
  // and its branch there finds no target and closes.
  if (!target()) return;
  float keep = target()->getSpawnKeepDuration();
  SceneHelper::setActive(tmp_remainTime, keep > 0);
  // The end is fixed here as the current time plus the duration, so onFrame does not have to count
  // it down.
  if (keep > 0) UITimeUpdater::SetRemainTime(tmp_remainTime, TimeUtil::GetCurrentUSec() + USec(toInt(keep)), true);
  SceneHelper::setActive(tmp_level, true);
  SetTargetInfo();
  curTargetType_ = MainTargetType::Monster;
  // Makes the next onFrame check the distance at once instead of waiting for the rest of the old
  // interval.
  distanceCheckDelay_ = 0;
  showParts(true);
  if (auto place = node().get<AvoidOverlap>()) place->mayReturn();
  SceneHelper::setActive(hpGauge, !isBoss_);
}

void MainTargetHud::follow(Ref<Monster> monster, Ref<BattleSimulation> simul) {
  // Stays set from here on, so onFrame no longer closes the panel because of the distance, even
  // after a later Set.
  follows_ = true;
  Set(std::move(monster), std::move(simul), false);
  // The others are for the hero's own target.
  for (auto& button : {Btn_Close, Btn_TargetInfoShow}) setActive(button, false);
  setActive(monsterAttributeIcon, false);
}

void MainTargetHud::Set(Live<LobbyNpc> npc) {
  TargetClear();
  take(nullptr, nullptr);
  // Has to be set before writeName, which uses the NPC's name only if there is one.
  targetNpc_ = npc;
  isBoss_ = false;
  if (!npc) return;
  auto race = npc->npcPoint() ? npc->npcPoint()->race : RaceType();
  SceneHelper::setActive(tmp_remainTime, false);
  if (portrait) portrait->Set(race, false, false);
  writeName();
  SceneHelper::setActive(tmp_level, false);
  SceneHelper::setActive(hpGauge, false);
  distanceCheckDelay_ = 0;
  curTargetType_ = MainTargetType::Npc;
  showParts(true);
  if (monsterAttributeIcon) monsterAttributeIcon->Set(race);
}

void MainTargetHud::writeName() {
  if (!targetNpc_) return TargetHud::writeName();
  if (tmp_name) tmp_name->setText(targetNpc_->getTagName());
}

void MainTargetHud::OnClose() {
  TargetClear();
  auto hero = MainUI::hero();
  // Reads the type before it is reset below. Closing the panel of an NPC leaves the hero's main
  // target alone.
  if (isMonsterTarget() && hero) hero->SetMainTarget(nullptr);
  showParts(false);
  curTargetType_ = MainTargetType::None;
}

void MainTargetHud::OnTargetInfoShow() {
  if (isMonsterTarget()) return TargetHud::OnTargetInfoShow();
  if (targetNpc_) MainUI::showNpcInfo(targetNpc_);
}

void MainTargetHud::CheckOnOffOtherChrWindow() {
  // Lets the window follow the target: it changes to a newly targeted player and closes for
  // anything else. It also closes when the info button is hidden, as it is after follow.
  if (isMonsterTarget() && target() && target()->isPlayer() && objTargetInfo && objTargetInfo->active())
    MainUI::showOtherChrInfo(target()->getUid());
  else if (auto window = WindowManager::getOverlay<OtherChrInfoWindow>(false); window && window->isActive())
    window->Close();
}

// Checks ten times a second. Allows a little more than the sight, since a path to the target may begin with a step back
// to the centre of the cell.
bool MainTargetHud::isOutOfSight(const Vector3& pos) {
  constexpr float stepBack = 1;
  // Adding 0.1 instead of setting it carries the excess over. With frames of 0.04 s the delay goes
  // from 0 to -0.04, which checks and leaves 0.06, then to 0.02 and to -0.02, which checks again.
  // Between checks the result is false, which does not mean that the target is in sight.
  distanceCheckDelay_ -= frameTime.delta;
  auto& world = WorldProxy::instance;
  if (distanceCheckDelay_ >= 0 || !world) return false;
  distanceCheckDelay_ += 0.1f;
  auto* hero = world->heroMonster();
  // With a sight of 12, the target is lost beyond 13. Without a hero it is never out of sight.
  return hero && (pos - hero->getPos()).magnitude() > hero->getSight() + stepBack;
}

void MainTargetHud::onFrame() {
  if (curTargetType_ == MainTargetType::Npc) {
    if (!targetNpc_ || isOutOfSight(targetNpc_->getPos())) OnClose();
    return;
  }
  if (!isMonsterTarget()) return;
  if (hpGauge) hpGauge->Set(target().get());
  if (!target() || target()->IsRemovedFromWorld() || target()->isInvalidTarget()) {
    // Unlike OnClose, this does not touch the hero's main target.
    deselect();
    showParts(false);
    curTargetType_ = MainTargetType::None;
    return;
  }
  if (!follows_ && isOutOfSight(target()->getPos())) return OnClose();
  // A pause only hides the parts. The type stays Monster, so they return when the battle goes on.
  showParts(!paused());
}

// --- BossTargetHud

void BossTargetHud::onWake() {
  TargetHud::onWake();
  // Keeps the panel visible if Set gave it a target before it woke.
  node().setActive(bool(target()));
}

void BossTargetHud::Set(Ref<Monster> monster, Ref<BattleSimulation> simul) {
  deselect();
  take(std::move(monster), std::move(simul));
  node().setActive(bool(target()));
  if (target()) SetTargetInfo();
}

void BossTargetHud::onFrame() {
  bool isValid = target() && !target()->isInvalidTarget();
  if (!isValid) deselect();
  // Without a target, or with one that is invalid but not dead, the bar keeps its last state.
  if (!isValid && !(target() && target()->IsDead())) return;  // a dead boss is still updated, to show the empty bar
  if (!hpGauge) return;
  hpGauge->Set(target().get());
  int gauge = hpGauge->getCurGauge();
  // The gauge counts from 0, so 2 is shown as "x3". The text is written only when the number
  // changes; shownGauge_ starts at -1, so a first gauge of 0 is written too.
  if (tmp_Gauge && std::exchange(shownGauge_, gauge) != gauge) tmp_Gauge->setText(format("x{0}", gauge + 1));
}

// --- plain templates

void TargetHud::plainPanel(TargetHud& hud, Node& panel) {
  using namespace PlainParts;
  auto& face = addPicture(panel, "portrait", {-138, 0}, {48, 48}, look.field, 8);
  hud.portrait = face.node().add<HeroPortraitWidget>();
  hud.tmp_name = addText(panel, "name", {12, 14}, {230, 22}, 17);
  hud.tmp_name->side = TextSide::Left;
  shrinkToFit(*hud.tmp_name);
  hud.hpGauge = addPlain<HPBarWidget>(panel, "hp");
  Rect::of(hud.hpGauge->node()).setAnchoredPos({15, -11});
  hud.monsterAttributeIcon = addPlain<MonsterAttributeIcon>(panel, "monsterAttributeIcon");
  Rect::of(hud.monsterAttributeIcon->node()).setAnchoredPos({0, -48});
  // The level already stands in front of the name, so this panel has no label for it.
  skipPlainFields(hud.node(), {"tmp_level"});
}

static Node& addPanel(Node& parent, const char* name) {
  auto& panel = PlainParts::addPicture(parent, name, {}, {340, 62}, HudLook::glass, look.round);
  return panel.node();
}

void MainTargetHud::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {340, 62});
  pin(node, {0.5f, 1}, {0, -8});
  node.add<AvoidOverlap>().waits = false;
  root = addPart(node, "root", {}, {340, 62});
  auto& panel = addPanel(*root, "panel");  // all of it: a boss has a plate of his own
  bottom = panel;
  plainPanel(*this, panel);
  // Its centre at 197 lies beyond the panel's right edge, which is at 340 / 2 = 170.
  Btn_Close = addTextButton(panel, "close", {197, 0}, {look.line, 62}, "×");
  HudLook::makeGlass(Btn_Close->node());
  // Makes room for the remaining time. The name was 230 wide around 12, from -103 to 127; now it
  // is 170 wide around -18, from -103 to 67. The time is 64 wide around 100 and begins at 68.
  Rect::of(tmp_name->node()).setSize({170, 22});
  Rect::of(tmp_name->node()).setAnchoredPos({-18, 14});
  tmp_remainTime = addText(panel, "remainTime", {100, 14}, {64, 20}, 14);
  Btn_TargetInfoShow = addTextButton(panel, "info", {151, 0}, {32, look.line}, "?");
  HudLook::makeGlass(Btn_TargetInfoShow->node());
  // The same node as the button, so hiding the button also stops CheckOnOffOtherChrWindow from
  // opening the window.
  objTargetInfo = Btn_TargetInfoShow->node();
}

void BossTargetHud::plain(Node& node) {
  using namespace PlainParts;
  setFixedLayout(node, {340, 62});
  pin(node, {0.5f, 1}, {0, -8});
  node.add<AvoidOverlap>().waits = false;
  auto& panel = addPanel(node, "panel");
  plainPanel(*this, panel);
  hpGauge->createPlainBars();
  tmp_Gauge = addText(panel, "gauges", {152, -14}, {36, 20}, 17);
  Btn_TargetInfoShow = addTextButton(panel, "info", {152, 14}, {28, 28}, "?");
  HudLook::makeGlass(Btn_TargetInfoShow->node());
}

}  // namespace Kelvo
