/*
 * Shows the shortcut slots in pages that can be scrolled, and a panel with the sliders for
 * automatic potions. The widget fills a grid with groups, and a group gives its buttons
 * consecutive slot numbers. What a slot holds is kept by ShortcutSlotDataMgr: taps, drops and long
 * presses go to it, and its onShortcutChanged makes the widget refresh its pages. Thresholds take
 * effect while a slider moves, and are sent when the panel closes or the widget is disabled.
 */
#include "Kelvo/screens/shortcuts/ShortcutItemWidget.h"

#include "engine/play/Particles.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Slider.h"
#include "Kelvo/core/contents/ItemUsageMgr.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/platform/DeviceUtil.h"
#include "Kelvo/quests/tutorial/TutorialInfoElement.h"
#include "Kelvo/screens/shortcuts/ShortcutManageWindow.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/LevelEffects.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/SmartGrid_Magnetic.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/WithComma.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ShortcutItemBtn, ShortcutItemBtnGroup, ShortcutItemWidget)

static int64_t countOf(int itemType) {
  auto team = Session::getTeamInfo();
  // Target 0 stands for an empty slot and counts as 0, as does a missing team.
  return team && itemType ? team->inventory->countMaterial(ItemType(itemType)) : 0;
}

// --- ShortcutItemBtn

void ShortcutItemBtn::onWake() {
  GUIHelper::AddLongButtonHandler(node(), *this, &ShortcutItemBtn::OnTap, &ShortcutItemBtn::OnLongPress,
                                  [](ShortcutItemBtn&) {});
  if (dropSlot) dropSlot->callback.add(*this, &ShortcutItemBtn::OnDropped);
  SceneHelper::setActive(longTouchEff, false);
}

// Resets everything first, because the same button is set again for other contents, and an empty
// slot has no unit that would overwrite the old ones.
void ShortcutItemBtn::Set(ShortcutSlotIdx slot) {
  itemData_ = nullptr;
  curShortcutTargtId_ = buffItemSlotType_ = 0;
  if (cooltimeSlider) cooltimeSlider->setValue(0);
  curSlotNum_ = slot;
  auto slots = ShortcutSlotDataMgr::Instance;
  if (auto unit = slots ? slots->getDataUnit(slot) : nullptr) {
    curShortcutTargtId_ = unit->targetId;
    constexpr auto tutorial = TutorialInfoType::Info_01_2;
    // Just the first slot takes part in the tutorial, and just until that is passed. The link
    // action does the same as a long press; whileAlive ties it to the life of the button.
    auto tutorials = slot == ShortcutSlotIdx::QuickSlot1 ? TutorialMgr::Instance : nullptr;
    if (tutorials && !tutorials->judgeTutorialPassed(tutorial))
      tutorials->registerLinkAction(tutorial, 1, whileAlive(*this, &ShortcutItemBtn::OnLongPress));
    auto team = Session::getTeamInfo();
    // The item is set only if the inventory has an entry for it. Otherwise the slot keeps its
    // target but looks and behaves like an empty one.
    if (team && team->inventory->findMaterial(ItemType(unit->targetId)))
      itemData_ = Data::GetItemData(ItemType(unit->targetId));
    auto skill = itemData_ && itemData_->itemSkill > 0 ? Data::row<ItemSkillTable>(itemData_->itemSkill) : nullptr;
    if (skill) buffItemSlotType_ = skill->buffType;
  }
  Refresh();
}

// Picture, number and mark for automatic use appear only with a count above 0, so an item that is
// used up disappears from its slot. The small mark depends on the buff type alone.
void ShortcutItemBtn::Refresh() {
  auto slots = ShortcutSlotDataMgr::Instance;
  int64_t count = itemData_ ? countOf(curShortcutTargtId_) : 0;
  SceneHelper::setActive(icon, count > 0);
  SceneHelper::setActive(num, count > 0);
  if (count > 0) {
    GUIHelper::setSprite(icon, ItemDescTool::getIcon(*itemData_));
    if (num) num->setText(WithComma::Convert(count));
  }
  SceneHelper::setActive(autoIcon, count > 0 && slots && slots->IsSlotAutoUse(curSlotNum_));
  auto mark = ItemDescTool::getSlotIconPath(buffItemSlotType_);
  SceneHelper::setActive(smallicon, !mark.isAbsent());
  if (!mark.isAbsent()) GUIHelper::setSprite(smallicon, mark);
}

void ShortcutItemBtn::onFrame() {
  bool picked = DropSlot::IsPicked();
  // While slots are being edited, a filled slot offers to be emptied. As soon as an item is
  // picked, the minus gives way to a plus on the slots, whether they are filled or not.
  SceneHelper::setActive(minus, DragHandler::dragMode && itemData_ && !picked);
  SceneHelper::setActive(plus, DragHandler::dragMode && picked);
  // Comes after the two marks, since they must be updated for empty slots too.
  if (!Session::instance || !itemData_ || !cooltimeSlider) return;
  auto waits = ItemUsageMgr::Instance;
  auto wait = waits ? waits->getItemUsageData(itemData_->id) : nullptr;
  // Without a running wait the slider goes back to 0, which also ends a finished cooldown.
  cooltimeSlider->setValue(wait ? wait->getRate() : 0);
}

void ShortcutItemBtn::OnTap() {
  auto slots = ShortcutSlotDataMgr::Instance;
  // A tap may put a picked item into this slot. The drop slot is asked first, so that such a tap
  // doesn't also use or remove what is there.
  if (!slots || (dropSlot && dropSlot->onTab())) return;
  // The visible minus decides, so a tap does what the player sees: it removes the item instead of
  // using it.
  if (minus && minus->active())
    slots->removeSlotBySlotNum(curSlotNum_, true);
  else if (itemData_)
    slots->useSlotItem(curSlotNum_, false, true, 1);
  else
    Toast::ShowMsg(Toast::Key("shortcut.notitem"));
}

void ShortcutItemBtn::OnDropped(int itemType) {
  auto slots = ShortcutSlotDataMgr::Instance;
  auto item = Data::GetItemData(ItemType(itemType));
  // Ids without an item are ignored silently; an item that exists but isn't meant for shortcuts
  // gets a message.
  if (!item || !slots) return;
  if (item->isShortcutAble())
    slots->setSlot(curSlotNum_, itemType);
  else
    Toast::ShowMsg(Toast::Key("invalid_shortcutitem"));
}

void ShortcutItemBtn::OnLongPress() {
  auto slots = ShortcutSlotDataMgr::Instance;
  auto unit = slots ? slots->getDataUnit(curSlotNum_) : nullptr;
  if (unit) {
    MobileVibration::VibratePeek();
    // Switches automatic use to the opposite of its current state; the mark on the button follows
    // when the slot is refreshed.
    slots->setSlotAutoUse(curSlotNum_, !unit->autoUse);
  }
  if (!longTouchEff) return;
  // An earlier flash must be stopped, or its routine would end the new one too soon: after a
  // second press at 1.0 seconds it would go dark at 1.2.
  stop(coPlayEffShortcut_);
  coPlayEffShortcut_ = start(playEffect());
}

Routine ShortcutItemBtn::playEffect() {
  constexpr float effectTime = 1.2f;
  longTouchEff->setActive(true);
  co_await seconds(effectTime);
  longTouchEff->setActive(false);
}

// The routine hides the flash only after its full time. A button disabled before that would
// otherwise show it again when it comes back.
void ShortcutItemBtn::onDisable() { SceneHelper::setActive(longTouchEff, false); }

// --- plain templates

constexpr float slotSize = 60, slotGap = 4;
constexpr int slotsOfPage = 6;
// There is one gap less than there are slots: 6 slots take 6 * 64 - 4 = 380, 2 take 124 and 3 take
// 188.
constexpr float lengthOf(int slots) { return float(slots) * (slotSize + slotGap) - slotGap; }

void ShortcutItemBtn::plain(Node& node) {
  using namespace PlainParts;
  Rect::of(node).setSize({slotSize, slotSize});
  node.add<FitContent>();
  addBackground(node, {1, 1, 1, 0.06f});  // faint, since all slots are on one plate
  icon = addPicture(node, "icon", {}, {48, 48}, {0, 0, 0, 0});
  smallicon = addPicture(node, "smallicon", {-19, 19}, {18, 18}, {0, 0, 0, 0});
  cooltimeSlider = addCooldown(node, look.round);
  num = addText(node, "num", {2, -19}, {52, 20}, look.small);
  num->side = TextSide::Right;
  shrinkToFit(*num);
  auto& automatic = addPicture(node, "auto", {21, 21}, {14, 14}, HudLook::gold);
  automatic.round = 7;
  autoIcon = automatic.node();
  // Both badges are built alike and differ in name, sign and the field they are stored in. They
  // start hidden, and onFrame shows the one that fits.
  for (auto [mark, name, sign] : {std::tuple(&minus, "minus", "−"), {&plus, "plus", "+"}}) {
    auto& badge = addPicture(node, name, {-20, -20}, {20, 20}, look.button);  // else "−" reads as part of the number
    badge.round = 10;
    addText(badge.node(), "sign", {}, {20, 20}, look.small).setText(sign);
    badge.node().setActive(false);
    *mark = badge.node();
  }
  dropSlot = node.add<DropSlot>();
  longTouchEff = LevelEffects::addPlainFlash(node, "held", {1, 0.85f, 0.4f, 0.5f})->node();
}

// A single row, unless the parent makes it narrower.
void ShortcutItemBtnGroup::plain(Node& node) {
  Rect::of(node).setSize({lengthOf(slotsOfPage), slotSize});
  node.add<LayoutSize>().setPreferred({lengthOf(slotsOfPage), slotSize});
  auto& grid = node.add<GridLayout>();
  grid.setCell({slotSize, slotSize});
  grid.setSpacing({slotGap, slotGap});
  grid.setAlign({0.5f, 1});
  // The length of this list is also the number of slots on a page, from which Set works out the
  // slot numbers.
  for (int i = 0; i < slotsOfPage; ++i) apBtnsList.add(addPlain<ShortcutItemBtn>(node, "Slot" + std::to_string(i)));
}

// Two columns, with the next page beside them, and two buttons above.
void ShortcutItemWidget::plain(Node& node) {
  using namespace PlainParts;
  using namespace HudLook;
  // A page is 124 wide and 188 high, which is room for two columns and three rows, so the six
  // slots of a group wrap to fit it exactly.
  constexpr Vector2 page{lengthOf(2), lengthOf(3)}, tool{slotSize, 40};
  setFixedLayout(node, {page.x, page.y + gap + tool.y});
  grid = addPlain<SmartGrid>(node, "grid");
  grid->scroll->horizontal = true;
  grid->scroll->vertical = false;
  auto& scroll = grid->scroll->node();
  Rect::of(scroll).setSize(page);
  pin(scroll, {0, 0}, {});
  // The cells of this grid are whole pages in a single row. They have neither spacing nor padding,
  // so that scrolling by one page moves exactly its width.
  auto cells = grid->node().get<GridLayout>();
  cells->setStretches(false);
  cells->setLines(GridLines::Rows, 1);
  cells->setCell(page);
  cells->setSpacing({});
  cells->setPadding({});
  scroll.get<Image>()->bare = glass;
  tempTargetMagetic = scroll.add<SmartGrid_Magnetic>();
  // Three evenly spaced stops of the scroll position, one for each of three pages. They have to
  // change together with the number of pages.
  tempTargetMagetic->targetValues = {0, 0.5f, 1};
  auto& taught = addPart(node, "taught", {}, {});  // doesn't move, while the pages of slots do
  // Half a slot from the upper right corner of the page, at 94 and 158, which is the middle of the
  // upper right slot.
  pin(taught, {0, 0}, {page.x - slotSize / 2, page.y - slotSize / 2});
  TutorialInfoMagnet::add(taught, TutorialInfoType::Info_01_2, 1);
  ctrlBtn = pin(addTextButton(node, "thresholds", {}, tool, ""), {1, 1}, {});
  manageBtn = pin(addTextButton(node, "manage", {}, tool, ""), {0, 1}, {});
  makeIconButton(ctrlBtn->node(), "thresholds");
  makeIconButton(manageBtn->node(), "slots", 22);
  constexpr Vector2 sliders{356, 128};
  auto& panel = addPicture(node, "controlPanel", {}, sliders, look.panel);
  // Lies above the widget, as its offset is its own height and a gap.
  pin(panel, {1, 1}, {0, sliders.y + gap});
  panel.round = look.round;
  // Lets the panel take touches between the sliders, which would otherwise reach what is behind
  // it.
  panel.hitTarget = true;
  controlPanel = panel.node();
  hpPortionRate = addPlain<OptionSlider>(panel.node(), "Hp portion rate");
  mpPortionRate = addPlain<OptionSlider>(panel.node(), "Mp portion rate");
  Rect::of(hpPortionRate->node()).setAnchoredPos({0, 31});
  Rect::of(mpPortionRate->node()).setAnchoredPos({0, -31});
  panel.node().add<AvoidOverlap>().waits = false;  // moves aside if other controls are in its place
  // In the lower left corner of the upper left slot: 188 - 60 + 2 = 130 from the bottom.
  pageNumUI = pin(addText(node, "pageNumUI", {}, {16, 16}, 14), {0, 0}, {2, page.y - slotSize + 2});
  pageNumUI->colour = look.faint;
  // Needed here because onFrame writes the number only when the page changes.
  pageNumUI->setText("1");
}

// Page 2 with 6 buttons gets the slots 12 to 17. Returns the number after the last one, here 18.
int ShortcutItemBtnGroup::Set(int page) {
  int slot = page * apBtnsList.size();
  for (auto& button : apBtnsList) button->Set(ShortcutSlotIdx(slot++));
  return slot;
}

// --- ShortcutItemWidget

void ShortcutItemWidget::onWake() {
  // Closing goes through showControls instead of just hiding the panel, so that changed thresholds
  // are sent.
  Layer::add(controlPanel, *this, [](ShortcutItemWidget& self) { self.showControls(false); });
  thresholds_.init(*this, hpPortionRate, mpPortionRate);
  GUIHelper::AddButtonHandler(ctrlBtn, *this, [](ShortcutItemWidget& self) { self.showControls(!self.controlShow_); });
  GUIHelper::AddButtonHandler(manageBtn, *this,
                              [](ShortcutItemWidget&) { WindowManager::open<ShortcutManageWindow>(); });
  WindowManager::onWindowOpened.add(*this, [](ShortcutItemWidget& self) {
    // An open panel would be in the way of the new window, so it closes, which also sends its
    // changes.
    if (self.isActiveAndEnabled()) self.showControls(false);
  });
  if (auto slots = ShortcutSlotDataMgr::Instance)
    slots->onShortcutChanged.add(*this, [](ShortcutItemWidget& self) {
      // An inactive widget can skip the change, because onEnable refreshes it when it comes back.
      if (self.isActiveAndEnabled()) self.DoInvalidate();
    });
}

void ShortcutItemWidget::Init() {
  if (grid) grid->show<ShortcutItemBtnGroup>(pages, [](int page, auto& cell) { cell.Set(page); });
  thresholds_.reload();
  showControls(false);
  DoInvalidate();
}

void ShortcutItemWidget::onEnable() { DoInvalidate(); }
// The widget can be disabled while its panel is open, and then showControls(false) isn't called.
void ShortcutItemWidget::onDisable() { thresholds_.send(); }

void ShortcutItemWidget::DoInvalidate() {
  if (grid) grid->Refresh(true);
  thresholds_.reload();
}

// Loads the stored values each time the panel opens and sends changes each time it closes. Closing
// it twice is harmless, as send does nothing without a change.
void ShortcutItemWidget::showControls(bool show) {
  controlShow_ = show;
  SceneHelper::setActive(controlPanel, show);
  if (show)
    thresholds_.reload();
  else
    thresholds_.send();
}

void ShortcutItemWidget::onFrame() {
  // The page is read from the scroll position in every frame, since the player can move it at any
  // time. Pages count from 0, but the label from 1.
  int page = tempTargetMagetic ? tempTargetMagetic->getCurPage() : 0;
  if (page == pageNum_) return;
  pageNum_ = page;
  if (pageNumUI) pageNumUI->setText(std::to_string(page + 1));
}

}  // namespace Kelvo
