/*
 * Shows six skill slots under two tabs, one for each set, and lets the player fill them, open
 * their skills and switch automatic use. The slot contents live in ShortcutSlotDataMgr; a button
 * just caches the row of its skill, which refresh reads again for the set on the shown tab. init
 * must run before the tabs work, as it numbers the buttons and creates the tab group. A tab change
 * passes mayShow first, then refreshes the slots and invalidates the skill window.
 */
#include "Kelvo/screens/characters/skills/SkillShortcutsWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/control/HeroSkillBtnActivateEff.h"
#include "Kelvo/core/contents/ContentsButton.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/characters/skills/SkillDescWidget.h"
#include "Kelvo/screens/characters/skills/SkillWindow.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/game/SkillIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SkillShortcutBtn, SkillShortcutsWidget)

using SceneHelper::setActive;

static Node& addPadlock(Node& parent) {
  using namespace PlainParts;
  auto& lock = addPart(parent, "padlock", {}, {18, 22});
  // The parts are drawn in this order. The gap has the colour of the field and covers the middle
  // of the bow, leaving a rim (12 - 6) / 2 = 3 wide, and the body then hides the lower end of
  // both.
  addPicture(lock, "bow", {0, 4}, {12, 14}, look.faint).round = 6;
  addPicture(lock, "gap", {0, 4}, {6, 8}, look.field).round = 3;
  addPicture(lock, "body", {0, -4}, {18, 12}, look.faint).round = 3;
  return lock;
}

// --- SkillShortcutBtn

void SkillShortcutBtn::plain(Node& node) {
  using namespace PlainParts;
  constexpr Vector2 size{48, 48};
  setFixedLayout(node, size, look.field);
  plus = addText(node, "plus", {}, size, look.large).node();  // behind the icon of a filled slot
  plus->get<Label>()->setText("+");
  plus->get<Label>()->colour = look.title;
  icon = addPlain<SkillIconWidget>(node, "icon");
  icon->receiveEvent = false;
  icon->node().rect()->fill();
  icon->fx_ui_skill_equip = LevelEffects::addPlainFlash(icon->node(), "equip", {0.6f, 0.9f, 1, 0.8f});
  auto& mark = addPicture(node, "auto", {size.x / 2 - 4, size.y / 2 - 4}, {14, 14}, {0.35f, 0.9f, 0.45f, 1});
  mark.round = 7;
  autoEnabled = mark.node();
  auto& lock = addPlate(node, "lock", {0.1f, 0.12f, 0.16f, 0.8f});
  lock.round = look.round;
  addPadlock(lock.node());
  iconLock = lock.node();
  dropSlot = node.add<DropSlot>();
  auto& flash = addPart(node, "switched", {}, size);
  auto& light = addPlate(flash, "light", {0.35f, 0.9f, 0.45f, 0.5f});
  light.round = look.round;
  Eff_autoActivate = flash.add<HeroSkillBtnActivateEff>();
  Eff_autoActivate->eff = light.node();
}

void SkillShortcutBtn::onWake() {
  GUIHelper::AddLongButtonHandler(node(), *this, &SkillShortcutBtn::onTab, &SkillShortcutBtn::onHold,
                                  [](SkillShortcutBtn&) {});
  if (dropSlot) dropSlot->callback.add(*this, &SkillShortcutBtn::OnDropped);
}

void SkillShortcutBtn::init(ShortcutSlotIdx slot, SkillShortcutsWidget& shortcut) {
  slotUIUnlock = slot;
  shortcut_ = shortcut;
}

// Translates the index in the first set into the one for the given set. Access to the slot's
// contents has to go through this, while unlocking uses slotUIUnlock itself.
ShortcutSlotIdx SkillShortcutBtn::slotData(std::optional<uint8_t> preset) const {
  return ShortcutSlotDataMgr::Instance->GetSlotDataIndex(slotUIUnlock, preset);
}

int SkillShortcutBtn::unlockLevel() const {
  // Uses the index in the first set, so a slot needs the same character level in both sets.
  return Data::table<ContentsUnlockTable>()->getSkillSlotUnlockLevel(slotUIUnlock);
}

bool SkillShortcutBtn::isUnlocked() const {
  auto team = Session::getTeamInfo();
  // Without a team the slot counts as locked.
  return team && team->level() >= unlockLevel();
}

// Reads the slot's unit again and updates the cached row, on which isEmpty, taps and holds depend.
// Returns early without a team or slot manager, which leaves the previous content in place.
void SkillShortcutBtn::refresh(std::optional<uint8_t> preset, bool playEquipEffect) {
  auto slots = ShortcutSlotDataMgr::Instance;
  auto team = Session::getTeamInfo();
  if (!slots || !team) return;
  auto unit = slots->getDataUnit(slotData(preset));
  int level = unit ? team->getSkillLevel(unit->targetId) : 0;
  skillData_ =
      unit ? Data::table<SkillTable>()->GetSkillByLevel(team->raceType, unit->targetId, uint8_t(level)) : nullptr;
  setActive(icon, bool(skillData_));
  if (icon && skillData_) {
    icon->Set(skillData_, level, false);
    if (playEquipEffect) icon->PlayEffectSkillEquip();
  } else if (icon) {
    icon->PlayEffectSkillEquipReady();
  }
  // A row exists only if there was a unit, so testing skillData_ first also protects the access to
  // unit.
  setActive(autoEnabled, skillData_ && slots->IsSkillAutoEnabled(unit->targetId, preset));
  setActive(iconLock, !isUnlocked());
  // The plus depends on whether a skill is picked at this moment, so the slots need another
  // refresh when picking starts or ends.
  setActive(plus, dropSlot && DropSlot::IsPicked());
}

void SkillShortcutBtn::onTab() {
  // A tap that the drop slot takes must not go on to the messages or the selection below, so this
  // comes first.
  if (dropSlot && dropSlot->onTab()) return;
  if (!isUnlocked()) return Toast::ShowMsg(Toast::KeyWithParam("unlocklv", {unlockLevel()}));
  if (isEmpty()) return Toast::ShowMsg(Toast::Key("registerskillfirst"));
  if (auto window = node().getAbove<SkillWindow>()) window->SelectSkill(*skillData_);
}

// Switches automatic use of the skill in this slot. The set is read once and used for both the
// query and the change, so the value that gets flipped is the one that was read.
void SkillShortcutBtn::onHold() {
  auto slots = ShortcutSlotDataMgr::Instance;
  if (isEmpty() || !slots) return;
  auto preset = slots->shownSkillPreset();
  slots->SetSkillAutoEnabled(skillData_->skillType, !slots->IsSkillAutoEnabled(skillData_->skillType, preset), preset);
  if (Eff_autoActivate) Eff_autoActivate->Show();
}

// Checks the skill before the slot, so an unlearned skill dropped on a locked slot gives the
// message about the skill level.
void SkillShortcutBtn::OnDropped(int skillType) {
  auto team = Session::getTeamInfo();
  auto slots = ShortcutSlotDataMgr::Instance;
  if (!team || !slots) return;
  if (team->getSkillLevel(skillType) == 0) return Toast::ShowMsg(Toast::Key("changeskill.insufficient_skilllevel"));
  if (!isUnlocked()) return Toast::ShowMsg(Toast::Key("changeskill.insufficient_slotlevel"));
  // Places the skill in the set on the shown tab. Without a parent widget there is no tab to ask,
  // and the empty preset leaves the choice of the set to the slot manager.
  slots->setSlot(slotData(shortcut_ ? std::optional(shortcut_->SkillPresetNumber()) : std::nullopt), skillType);
}

// --- SkillShortcutsWidget

void SkillShortcutsWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr int count = 6;
  constexpr float slot = 48, tab = 34, step = 54;
  setFixedLayout(node, {look.column, tab + slot + 3 * look.gap});
  node.get<Image>()->bare = look.row;
  node.get<Image>()->round = look.round;
  // Takes the addresses of the two fields, so that the loop can assign them. `left` is the start
  // of the tab's half of the width: 0 to 0.5 and 0.5 to 1.
  for (auto [part, name, left] : {std::tuple(&Tab_Basic, "Set 1", 0.f), {&Tab_Add, "Set 2", 0.5f}}) {
    *part = addPlain<TabMenu>(node, name);
    stretch((*part)->node(), {left, 1}, {left + 0.5f, 1}, {look.gap, -tab - look.gap}, {look.gap, look.gap});
  }
  auto& content = Tab_Add->node().add<ContentsButton>();
  content.contentType = ContentType::SkillSlotPanel2;
  content.blocklockicon = addPadlock(Tab_Add->node());
  for (int i = 0; i < count; ++i) {
    auto& button = addPlain<SkillShortcutBtn>(node, format("Slot_{0}", i + 1));
    // Centres the row: with six slots, i - 2.5 times 54 runs from -135 to 135, and slots 48 wide
    // stay 6 apart.
    pin(button.node(), {0.5f, 1}, {(float(i) - float(count - 1) / 2) * step, -tab - 2 * look.gap});
    skillBtnSlots.add(button);
  }
}

void SkillShortcutsWidget::init(SkillWindow& skillWindow) {
  skillWindow_ = skillWindow;
  auto slots = ShortcutSlotDataMgr::Instance;
  if (slots)
    slots->SkillWindowPresetNumer = [self = Live(*this)]() -> std::optional<uint8_t> {
      if (!self) return std::nullopt;
      return self->SkillPresetNumber();
    };
  for (int i = 0; i < skillBtnSlots.size(); ++i)
    skillBtnSlots[i]->init(ShortcutSlotIdx(int(ShortcutSlotIdx::SkillSlot_1_StartIdx) + i), *this);
  // Created once, although init runs at each opening. Repeating this would make a new group and
  // register the tabs' handlers again.
  if (!tabs_) {
    tabs_ = TabMenuGroup::create(List<Live<TabMenu>>{Tab_Basic, Tab_Add});
    tabs_->OnTabCheck = [self = Live(*this)](TabMenu& tab) { return self && self->mayShow(tab); };
    tabs_->OnTabChanged.add(*this, [](SkillShortcutsWidget& self, TabMenu&) { self.OnTabChanged(); });
  }
  // Returns to the first set even if the window was last left on the second.
  tabs_->setSelected(Tab_Basic);
  if (!Tab_Add) return;
  bool isOpen = slots && slots->SkillPresetUnlock().first;
  // Hides the text of the second tab while its set is locked, since the padlock sits on the same
  // tab.
  for (auto& label : Tab_Add->node().getBelow<PlainLabel>(true)) setActive(label, isOpen);
}

// Returns 0 for the first set, also before init has created the tabs, and 1 for the second.
uint8_t SkillShortcutsWidget::SkillPresetNumber() const { return !tabs_ || tabs_->selected() == Tab_Basic ? 0 : 1; }

ContentType SkillShortcutsWidget::Tab_AddContentType() const {
  auto content = Tab_Add ? Tab_Add->node().get<ContentsButton>() : nullptr;
  return content ? content->contentType : ContentType::None;
}

// Asked by the tab group through OnTabCheck. A refusal because of a locked set also tells the
// player the reason, so calling this has a visible effect.
bool SkillShortcutsWidget::mayShow(const TabMenu& tab) const {
  auto slots = ShortcutSlotDataMgr::Instance;
  if (tab.selected()) return false;  // it is shown already
  if (Tab_Add.get() != &tab || !slots) return true;
  auto [isOpen, lockedBy] = slots->SkillPresetUnlock();
  if (isOpen) return true;
  if (lockedBy == UnlockParamType::UnderDevelop)
    Toast::ShowMsg(Toast::Key("skillwindow.waitnext"));
  else
    ContentsButton::ShowLockedMsg(Tab_AddContentType(), lockedBy);
  return false;
}

void SkillShortcutsWidget::OnTabChanged() {
  // The slots ask tabs_ for the set to show, so the group must have the new tab selected by now.
  refresh(true);
  if (skillWindow_) skillWindow_->Invalidate();  // updates the marks in the tree and the toggle for automatic use
}

void SkillShortcutsWidget::refresh(bool playEquipEffect) {
  for (auto& button : skillBtnSlots) button->refresh(SkillPresetNumber(), playEquipEffect);
}

// Searches the set on the shown tab as of the last refresh, since isEmpty looks at the cached row.
// A locked slot doesn't count even if it is empty.
Live<SkillShortcutBtn> SkillShortcutsWidget::FindEmptySlot() const {
  return skillBtnSlots.getIf([](auto& button) { return button->isUnlocked() && button->isEmpty(); });
}

}  // namespace Kelvo
