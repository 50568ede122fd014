/*
 * Shows one selected entry, either an item or a stack of material, and offers what can be done
 * with it. The parts are built by plain and wired in onWake. Show then takes up a new entry, and
 * Show as well as inventory changes ask for a refresh that ends in DoInvalidate. That sets the
 * marks common to both kinds, lets showItem or showStack fill the rest, and finishes with the
 * controls and the expiry. Because one window serves both kinds in turn, each of the two must also
 * hide what the other shows. As a tooltip, it leaves the shared selection and drag state alone.
 */
#include "Kelvo/screens/items/details/ItemDetailWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "engine/ui/ScrollView.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/console/Console.h"
#include "Kelvo/quests/tutorial/TutorialInfoElement.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/enhancement/crafting/CraftableGrid.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/screens/enhancement/ItemIdentifyConfirmWindow.h"
#include "Kelvo/screens/items/details/AcquirableListWidget.h"
#include "Kelvo/screens/items/details/ItemAbilityWidget.h"
#include "Kelvo/screens/items/details/ItemAvailableClassesWidget.h"
#include "Kelvo/screens/items/details/ItemDescWindow.h"
#include "Kelvo/screens/items/details/ItemOptionWidget.h"
#include "Kelvo/screens/items/details/ItemTooltip.h"
#include "Kelvo/screens/items/details/PlainItemHead.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/controls/DragHandler.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemGradeWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/UITimeUpdater.h"
#include "Kelvo/ui/windows/Layer.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/ItemSlotTypeUtil.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"

// The content of the window. Its actions are in ItemDetailActions.cpp.
namespace Kelvo {

RECORDS(ItemDetailWindow)

using SceneHelper::setActive;
using Details = ItemDetailWindow;

// Ties a control to the button that shows it and the action behind it. The button is a pointer to
// member, so a single table serves every instance of the window.
struct ItemDetailWindow::ButtonAction {
  ItemControl control;
  Live<Button> Details::* button;
  void (*action)(Details&);
  const char* sound = "btn";
};
// Read by onWake to connect the clicks and by showControls to show or refuse the buttons, so a new
// button needs a row here for both. The tabs, the close button and the chances button are handled
// apart. The lambdas can't capture, since the action is a plain function pointer.
const ItemDetailWindow::ButtonAction ItemDetailWindow::buttonActions[] = {
    {ItemControl::Equip, &Details::Btn_Equip, [](Details& self) { self.OnEquip(); }, "equip_install"},
    {ItemControl::UnEquip, &Details::Btn_UnEquip, [](Details& self) { self.OnUnequip(); }, "equip_release"},
    {ItemControl::Use, &Details::Btn_Use, [](Details& self) { self.OnUse(); }},
    {ItemControl::Sell, &Details::Btn_Sell, [](Details& self) { self.OnSell(); }},
    {ItemControl::Strengthen, &Details::Btn_Strengthen, [](Details& self) { self.OnStrengthen(); }},
    {ItemControl::Restore, &Details::Btn_Restore, [](Details& self) { self.OnRestore(); }},
    {ItemControl::Option, &Details::Btn_Option, [](Details& self) { self.OnOption(); }},
    {ItemControl::IdentifyNormal, &Details::Btn_IdentifyNormal, [](Details& self) { self.OnIdentify(false); }},
    {ItemControl::IdentifyHigh, &Details::Btn_IdentifyHigh, [](Details& self) { self.OnIdentify(true); }},
    {ItemControl::MoveToInventory, &Details::Btn_MoveToInventory, [](Details& self) { self.OnMoveToInventory(); }},
};

// Adds a text for each property, where a drawn template has icons.
static void addMarks(Node& node, ItemDetailWindow& window) {
  auto& marks = create("marks", &node).add<GridLayout>();
  marks.setCell({230, 24});  // fits the longest text in any language
  marks.setStretches(true);
  // Only the first entry spells out std::pair, as the type of the list is deduced from it and the
  // other braces are converted to that type. The same holds for the similar lists below.
  for (auto& [mark, key] : {std::pair(&window.noSell, "nosell"),
                            {&window.noTrade, "notrade"},
                            {&window.noImprint, "noimprint"},
                            {&window.noStrengthen, "nostrengthen"},
                            {&window.noInherit, "noinherit"},
                            {&window.belong, "belong"},
                            {&window.unidentified, "unidentified"},
                            {&window.no_use_visible, "onlylooks"}})
    *mark = addItemMark(marks.node(), key);
}

// Labels the worn item, since two items may look the same. Whether it can be traded is shown at the right.
static void addHeading(ItemDescWindow& worn) {
  using namespace PlainParts;
  auto& line = addPart(worn.node(), "heading", {}, {2 * look.column, look.small});  // takes up the whole row
  line.add<FitContent>();
  // The worn item's own parts already exist, so the heading is created last and has to be moved to
  // the front.
  line.setIndex(0);
  auto& text = addText(line, "text", look.small, TextSide::Left);
  text.colour = look.title;
  localize(text, "ItemDetailWindow", "worn");
  // Stored in the field of the description window, so that its code can reach the label like any
  // other part.
  worn.tmp_tradable = addText(line, "tradable", look.small, TextSide::Right);
  worn.tmp_tradable->colour = look.faint;
}

static void addButtons(Node& node, ItemDetailWindow& window) {
  auto& buttons = create("buttons", &node);
  Rect::of(buttons).setSize({look.column, look.line});
  buttons.add<PlainLayout>();
  window.BtnsAll = buttons;
  for (auto& [tab, name] :
       {std::pair(&window.Tab_Lock, "Lock"), {&window.Tab_HideCostume, "Hide"}, {&window.Tab_Fix, "Fix"}})
    *tab = addPlain<TabMenu>(buttons, name);
  // There is no restore button here, so Btn_Restore stays empty, and the loops over buttonActions
  // must skip empty buttons.
  for (auto& [button, name] : {std::pair(&window.Btn_Equip, "Btn_Wear"),
                               {&window.Btn_UnEquip, "Btn_TakeOff"},
                               {&window.Btn_Use, "Btn_Use"},
                               {&window.Btn_Strengthen, "Btn_Strengthen"},
                               {&window.Btn_Option, "Btn_BonusStats"},
                               {&window.Btn_Sell, "Btn_Sell"},
                               {&window.Btn_IdentifyNormal, "Btn_Identify"},
                               {&window.Btn_IdentifyHigh, "Btn_IdentifyWell"},
                               {&window.Btn_ShowIdentifyProbs, "Btn_Chances"},
                               {&window.Btn_MoveToInventory, "Btn_IntoTheBag"}})
    *button = addPlain<Button>(buttons, name);
  // The steps 2 and 1 must match those given to registerLinkAction in registerTutorials.
  TutorialInfoMagnet::add(window.Btn_Strengthen->node(), TutorialInfoType::Info_08_1, 2);
  TutorialInfoMagnet::add(window.Btn_Option->node(), TutorialInfoType::Info_09_2, 1);
  // Copies the two button pointers into the list, so it must come after the loop that creates the
  // buttons.
  for (auto& [cost, button] : {std::pair(&window.IdentifyCostCountNormal, window.Btn_IdentifyNormal),
                               {&window.IdentifyCostCountHigh, window.Btn_IdentifyHigh}}) {
    *cost = PlainParts::addText(button->node(), "cost", {}, {}, look.small);
    // The cost covers the fractions 0 to 0.4 of the button's height and the caption 0.35 to 1, so
    // they share a narrow strip. On a button 100 high that is 35 to 40.
    PlainParts::stretch((*cost)->node(), {0, 0}, {1, 0.4f});
    if (auto caption = button->node().findBelow("Text")) PlainParts::stretch(*caption, {0, 0.35f}, {1, 1});
  }
}

void ItemDetailWindow::plain(Node& node) {
  node.name = "DetailsWindow";
  addItemHead(node, *this);
  addMarks(node, *this);
  tmp_expiredAlert = addPlain<Label>(node, "until");
  tmp_desc = addPlain<Label>(node, "desc");
  ability = addAbilityLines<ItemAbilityWidget>(node, "ability");
  option = addOptionLines(node);
  getAbilityWidget = addAbilityLines<GetAbilityWidget>(node, "gives");
  acquirable = addPlain<AcquirableListWidget>(node, "sources");
  craftableGrid = addPlain<CraftableGrid>(node, "makes");
  equipedInfo = addPlain<ItemDescWindow>(node, "worn");
  // Dereferences the description window, so that must have been built just before.
  addHeading(*equipedInfo);
  addButtons(node, *this);
  identifyEff = EnhancementParts::addBlock(node, "identifying", "ItemDetailWindow", "identifying");
  identifyConfirm = addPlain<ItemIdentifyConfirmWindow>(node, "ChancesWindow");
  // Hidden until OnIdentifyShowProbs shows it as a modal window.
  identifyConfirm->node().setActive(false);
  skipPlainFields(node, {"Btn_Restore", "grade", "scroll"});  // items don't wear out, and the icon shows the grade
}

void ItemDetailWindow::onWake() {
  Layer::add(node(), *this, &Details::Close);
  // Buttons that the layout lacks are empty and get no handler.
  for (auto& wire : buttonActions)
    if (auto button = this->*wire.button) GUIHelper::AddButtonHandler(button, *this, wire.action, wire.sound);
  // The callback ignores the tab and only sends the request. The tab's selected state is set in
  // showControls from the entry's flags, so it follows the server's reply and not the click.
  auto toggle = [&](Live<TabMenu> tab, void (Details::*action)()) {
    if (tab) tab->callback.add(*this, [action](Details& self, TabMenu&) { (self.*action)(); });
  };
  toggle(Tab_Lock, &Details::OnLock);
  toggle(Tab_HideCostume, &Details::OnHideCostume);
  toggle(Tab_Fix, &Details::OnFix);
  GUIHelper::AddButtonHandler(Btn_Close, *this, [](Details& self) { self.Close(); });
  if (Btn_ShowIdentifyProbs) GUIHelper::AddButtonHandler(Btn_ShowIdentifyProbs, *this, &Details::OnIdentifyShowProbs);
  Session::onModifiedInventory.add(*this, &Details::onModifiedInventory);
  // For other players the name isn't made a target for clicks, so openCheats can't be reached
  // through it.
  if (tmp_name && Session::IsManager()) {
    tmp_name->hitTarget = true;
    GUIHelper::AddButtonHandler(Live<Node>(tmp_name->node()), *this, &Details::openCheats);
  }
}

// Cheat for managers: repeated clicks on the name open the console commands for the item.
void ItemDetailWindow::openCheats() {
  auto entry = GetSelected();
  // A click counts only while an entry is selected, because && stops before click() otherwise.
  // Until the counter reports enough clicks, row stays null and nothing opens.
  auto row = entry && cheatClick_.click() ? Data::GetItemData(entry->itemType()) : nullptr;
  if (!row) return;
  Console::Show(true);
  Console::ShowCheatItemPad(*row);
}

// --- selected entry

Ref<ItemSchema> ItemDetailWindow::item() const { return GetSelected().as<ItemSchema>(); }
// Like item(), gives null if the entry is of the other kind. The rest of the code tells items and
// stacks apart by this.
Ref<MaterialSchema> ItemDetailWindow::material() const { return GetSelected().as<MaterialSchema>(); }
// Found by looking for a tooltip above this node, so it depends on where the window is placed in
// the tree and not on a flag.
bool ItemDetailWindow::IsTooltip() const { return bool(node().getAbove<ItemTooltip>()); }

int ItemDetailWindow::GetDropData() const {
  auto entry = isActive() ? GetSelected() : nullptr;
  auto row = entry ? entry->data() : nullptr;
  // The type of the entry as a number if it may go into a shortcut slot. 0 means that there is
  // nothing to drop, as also for a hidden window or a missing row.
  return row && row->isShortcutAble() ? int(row->id) : 0;
}

void ItemDetailWindow::Show(bool show) {
  auto entry = GetSelected();
  // A call without an entry is logged and then treated as hiding, so the code below can rely on
  // the entry whenever show is true.
  if (show && !entry) {
    Logger::error("ItemDetailWindow.Show but param is null");
    show = false;
  }
  setActive(identifyEff, false);
  if (show) {
    // Remembered at the time of showing. An item that the player obtains while the window is open
    // still counts as not owned, and losing it again won't close the window.
    wasOwned_ = isOwned();
    if (scroll) scroll->setNormalized({0, 1});
    // A tooltip may appear beside the main details window, so it must not replace the selection or
    // the drag data of that window.
    if (!IsTooltip()) {
      auto row = entry->data();
      selectedBelong = entry;
      // Passes 0 for an entry that can't go into a shortcut, which also clears the pick of the
      // entry shown before.
      DragHandler::SetPickedDragging(row && row->isShortcutAble() ? int(row->id) : 0);
      registerTutorials();
    }
  }
  WidgetWindow::Show(show);
  if (show) Invalidate();
  if (!IsTooltip()) WindowManager::Invalidate();  // highlights the icon in the bag
}

void ItemDetailWindow::registerTutorials() {
  using enum TutorialInfoType;
  auto tutorials = TutorialMgr::Instance;
  if (!tutorials) return;
  tutorials->changeParentObj(node());
  if (!tutorials->judgeTutorialPassed(Info_08_1))
    tutorials->registerLinkAction(Info_08_1, 2, whileAlive(*this, &ItemDetailWindow::OnStrengthen));
  // Only for items with that button, since the first window to register the trigger keeps it.
  if (!tutorials->judgeTutorialPassed(Info_09_2) && check(ItemControl::Option).shown)
    tutorials->setTriggerTutorial(Info_09_2, [self = Live(*this)] {
      // The trigger may fire long after this window was shown, so both the window and the manager
      // are tested again.
      if (!self || !TutorialMgr::Instance) return;
      TutorialMgr::Instance->ShowTutorial(self->node(), Info_09_2);
      // Step 1 is the one that addButtons attached to the option button. This inner callback can
      // run later still and makes its own test.
      TutorialMgr::Instance->registerLinkAction(Info_09_2, 1, [self] {
        if (self) self->OnOption();
      });
    });
}

void ItemDetailWindow::onDisable() {
  setActive(identifyEff, false);  // the routine that would hide it has been stopped
  if (IsTooltip()) return;
  // Cleared only if it still names this window's entry. Another entry may have been selected in
  // the meantime, and that choice must survive.
  if (selectedBelong == GetSelected()) selectedBelong = nullptr;
  DragHandler::SetPickedDragging(0);
}

bool ItemDetailWindow::isOwned() const {
  auto team = Session::getTeamInfo();
  auto entry = GetSelected();
  if (!team || !entry) return false;
  // Looks in the team's belongings, then the temporary inventory, which may not exist, then the
  // warehouse. Moving an item between these places therefore doesn't count as losing it.
  return team->hasBelong(*entry) || (team->tempInventory && team->tempInventory->findItem(entry->ID())) ||
         team->findWarehouseItem(entry->ID());
}

// Closes once the player no longer has the item. Stays open for an item that he never had.
void ItemDetailWindow::onModifiedInventory() {
  // The window must be active, as it keeps listening to the inventory while it is hidden.
  if (isActive() && wasOwned_ && !isOwned()) Close();
  Invalidate();
}

void ItemDetailWindow::DoInvalidate() {
  WidgetWindow::DoInvalidate();
  auto entry = GetSelected();
  auto row = entry ? entry->data() : nullptr;
  // Without a row there is nothing to describe, and the helpers below dereference it, so the parts
  // keep their last content.
  if (!row) return;
  if (icon) icon->clickable = false;
  auto stack = material();
  auto owned = item();
  // An item has its own flags, which decide instead of those in its row. If the row allows trading
  // but this item carries NoTrade, the mark is shown. A stack has only its row to go by.
  for (auto& [mark, flag] : {std::pair(noSell, ItemFlag::NoSell),
                             {noTrade, ItemFlag::NoTrade},
                             {noImprint, ItemFlag::NoImprint},
                             {noStrengthen, ItemFlag::NoStrengthen},
                             {noInherit, ItemFlag::NoInherit}})
    setActive(mark, owned ? owned->GetFlag(flag) : row->GetFlag(flag));
  // These two belong to a single item, so a stack hides both marks.
  for (auto& [mark, flag] : {std::pair(belong, ItemFlag::Belong), {unidentified, ItemFlag::Unidentified}})
    setActive(mark, owned && owned->GetFlag(flag));
  if (tmp_type) tmp_type->setText(ItemDescTool::BuildType(row->id));
  if (owned)
    showItem(*owned);
  else
    showStack(stack);
  showControls();
  showExpiry();
}

void ItemDetailWindow::showItem(const ItemSchema& item) {
  auto& row = *item.data();
  auto& team = *Session::getTeamInfo();
  // The same item as the parameter, but as the Ref that the icon and the option part take. It
  // needs this-> because the parameter hides the method's name.
  auto record = this->item();
  if (icon && showGrade)
    icon->Set(record);
  else if (icon)
    icon->Set(row.id, false);
  if (tmp_name) tmp_name->setText(ItemDescTool::BuildNameWithStrengthen(item));
  // Costumes and rows without a grade show none, whatever showGrade says.
  setActive(grade, showGrade && !row.isCostume() && row.grade != GradeType::None);
  if (grade) grade->Set(row.grade);
  ItemDescWindow::showEfficiency(efficiency, item, team.level());
  setActive(no_use_visible, row.isCostume() && ItemSlotTypeUtil::IsCostumeAppearanceSlotOnly(item.equipedSlot));
  ItemDescWindow::showLevel(tmp_level, row, item.gotcha(), team.level());
  if (acquirable) {
    if (item.gotcha())
      acquirable->node().setActive(false);
    else
      acquirable->Set(row.id);
  }
  // These parts are for stacks. They are switched off here because the window may have shown a
  // stack before.
  setActive(craftableGrid, false);
  setActive(Btn_ShowIdentifyProbs, item.unidentified());
  setActive(tmp_desc, false);
  setActive(getAbilityWidget, false);
  if (availableClasses) availableClasses->Show(&row, IsTooltip());
  // SetItem fills the lines and its result decides whether the part is shown. The test before it
  // covers a layout without this part.
  setActive(ability, ability && ability->SetItem(team.level(), item, team.raceType));
  if (option) option->Set(record);
  setActive(option, item.hasOption());
  showWorn(item);
}

void ItemDetailWindow::showWorn(const ItemSchema& item) {
  auto& team = *Session::getTeamInfo();
  auto& row = *item.data();
  // There is nothing to compare with for a costume or for an item that is itself worn. Otherwise
  // this is what the row's slot holds, which may be null too, and in each of these cases the panel
  // is hidden.
  auto worn = row.isCostume() || team.inventory->isEquiped(item.Id) ? nullptr : team.inventory->getEquipItem(row.slot);
  setActive(equipedInfo, bool(worn));
  if (worn && equipedInfo) equipedInfo->Set(team.level(), worn, team.raceType);
}

void ItemDetailWindow::showStack(const Ref<MaterialSchema>& stack) {
  auto& row = *stack->data();
  if (icon) icon->Set(stack);
  if (tmp_name) tmp_name->setText(ItemDescTool::BuildName(row.id));
  // Hides what showItem may have left behind. The list names its type because the parts are of
  // different classes and need a common one.
  for (Live<Component> part :
       std::initializer_list<Live<Component>>{equipedInfo, efficiency, option, grade, tmp_level, availableClasses})
    setActive(part, false);
  setActive(no_use_visible, false);
  setActive(Btn_ShowIdentifyProbs, false);
  if (acquirable) acquirable->Set(row.id);
  setActive(craftableGrid, true);
  // whileAlive ties the callback to this window, so a click handled after its end doesn't reach
  // it.
  if (craftableGrid) craftableGrid->Set(row.id, whileAlive(*this, &ItemDetailWindow::onClickCraftable));
  // Only a stack with a skill or a wedding ring has effects to list. For the others && stops
  // before SetItem, and the part is hidden.
  bool works = row.itemSkill > 0 || row.kindType == ItemKindType::WeddingRing;
  setActive(ability, works && ability && ability->SetItem(0, row.id, 0, 0, 0, Session::raceType()));
  auto text = descOf(row);
  setActive(tmp_desc, !text.isEmpty());
  if (tmp_desc) tmp_desc->setText(text);
  bool givesOption = row.kindType == ItemKindType::OptionStone;
  setActive(getAbilityWidget, givesOption);
  if (givesOption && getAbilityWidget) getAbilityWidget->SetItem(row.id, Session::raceType());
}

Text ItemDetailWindow::descOf(const ItemData& row) const {
  auto text = ItemDescTool::BuildDesc(row.id).str();
  auto& team = *Session::getTeamInfo();
  // Pairs what is left for the current game day with the default number. With 1 of 3 left, it
  // gives 1 and 3.
  auto remaining = [&](ContentType content) {
    return std::pair(team.GetTicketRemain(content, TimeUtil::getGameDay()),
                     Data::table<ContentsUnlockTable>()->GetDefaultTicket(content));
  };
  if (row.kindType == ItemKindType::FatiguePotion) {
    auto [left, all] = remaining(ContentType::FatiguePotion);
    return text + "\n" + ItemDescTool::BuildFatiguePotionRemainPerDay(left, all).str();
  }
  auto dungeon = Data::table<FieldTable>()->getChaosDungeonByItemType(row.id);
  // A type that opens no dungeon gets an empty list, so the single test below covers both a
  // missing dungeon and one without spawns.
  auto spawns = dungeon ? Data::table<SpawnInfoTable>()->getDatasOfField(dungeon->id) : SpawnInfoTable::Rows();
  if (spawns.isEmpty()) return text;
  auto [left, all] = remaining(ContentType::Battle_ChaosDungeon);
  // Puts three parts on separate lines: the description, the recommended level and the tickets
  // left today.
  return text + "\n" + FieldDescTool::buildFieldDataRecommendLevelDesc(spawns).str() + "\n" +
         ItemDescTool::BuildTicketRemainPerDay(left, all).str();
}

// --- controls

ItemControlState ItemDetailWindow::check(ItemControl control) const {
  // Dereferences the entry and the team, so callers must have made sure that something is
  // selected.
  return checkControl(control, *GetSelected(), *Session::getTeamInfo());
}

void ItemDetailWindow::showControls() {
  for (auto& wire : buttonActions) {
    auto& button = this->*wire.button;
    if (!button) continue;
    auto state = check(wire.control);
    setActive(button, state.shown);
    List<Ref<ButtonHandler::IChecker>> checkers = empty;
    // Both identify buttons are also subject to the content lock, in addition to any refusal by
    // checkControl.
    if (wire.control == ItemControl::IdentifyNormal || wire.control == ItemControl::IdentifyHigh)
      checkers.add(make<ContentLockChecker>(ContentType::Identify));
    // A refused button stays visible but carries the reason and the offer. Only state.shown hides
    // a button.
    if (state.refused) checkers.add(make<ButtonChecker>(false, state.refusal, state.offer));
    // Called even with an empty list, as the same button may have been refused for the entry shown
    // before.
    GUIHelper::SetInteractable(button, checkers);
  }
  auto owned = item();
  auto showTab = [&](Live<TabMenu> tab, ItemControl control, bool on) {
    setActive(tab, check(control).shown);
    if (tab) tab->setSelected(on);
  };
  showTab(Tab_Lock, ItemControl::Lock, owned && owned->GetFlag(ItemFlag::Locked));
  showTab(Tab_HideCostume, ItemControl::HideCostume, owned && owned->GetFlag(ItemFlag::HideCostume));
  showTab(Tab_Fix, ItemControl::Fix, GetSelected()->isFixed());
  for (auto& [label, highclass] : {std::pair(IdentifyCostCountNormal, false), {IdentifyCostCountHigh, true}}) {
    auto cost = identifyCost(*GetSelected(), *Session::getTeamInfo(), highclass);
    // The cost appears only for an unidentified item and only if there is one. With 2 of 5 needed
    // pieces the label gets 2 and 5, while a need of 0 hides it.
    setActive(label, owned && owned->unidentified() && cost.needed > 0);
    GUIHelper::setRate(label, cost.owned, cost.needed);
  }
}

void ItemDetailWindow::showExpiry() {
  auto entry = GetSelected();
  auto owned = item();
  // 0 means no period, which is also what a stack gets.
  uint32_t period = owned ? owned->periodEndTime.value : 0;
  setActive(tmp_expiredAlert, entry->HasExpiration() || period != 0);
  bool waits = entry->HasExpiration();
  // The entry's own expiration goes before the period. With an expiration of 500 and a period of
  // 900, the label gets 500 and false; with the period alone it gets 900 and true. With neither it
  // is hidden and gets 0.
  UITimeUpdater::SetItemExpireTime(tmp_expiredAlert, waits ? entry->ExpirationTime() : period, !waits);
}

}  // namespace Kelvo
