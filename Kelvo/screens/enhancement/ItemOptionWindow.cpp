/*
 * Adds options to one item by means of stones, and removes them again. The player chooses a stone,
 * which showChoice describes and checks against the bag and the gold, and OnBtn sends it with the
 * item. onAdded stores the reply and starts Eff, which reveals the new option after some delays.
 * While Eff runs, effect_ holds back DoInvalidate, so whatever ends the effect must also reset
 * effect_ before the window can refresh. An empty targetStoneType_ means that no stone is chosen.
 */
#include "Kelvo/screens/enhancement/ItemOptionWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"
#include "Kelvo/quests/tutorial/TutorialInfoElement.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/screens/items/details/ItemOptionWidget.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemOptionListTable.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemOptionWindow)

using SceneHelper::setActive;

void ItemOptionWindow::plain(Node& node) {
  using namespace EnhancementParts;
  auto& close = addPlain<Button>(node, "Btn_Close").node();
  close.add<CloseWindowBtn>();
  // The numbers 1 to 3 given to the magnets are the steps that showTutorial links to actions:
  // choose a stone, add the option, close.
  TutorialInfoMagnet::add(close, TutorialInfoType::Info_11_1, 3);
  GuideInfoBtn::addPlain(node, "info_11");
  itemName = addHead(node, *this);
  ability = addPlain<ItemOptionWidget>(node, "ability");
  ability->showEmptySlot = true;
  for (auto& option : ability->options) {
    option->deleteBtn = addPlain<Button>(option->node(), "Btn_Remove").node();
    auto& free = PlainParts::addText(option->node(), "free", look.normal, TextSide::Left);
    free.rect().fill({look.margin, 0});
    free.colour = look.faint;
    PlainParts::localize(free, "ItemOptionWindow", "free");
    option->empty = free.node();
    option->eff = PlainParts::addPlate(option->node(), "eff", PlainParts::chosen, look.round).node();
    option->eff->setIndex(0);  // behind the text
    option->eff->setActive(false);
  }
  optionItems = addList(node, "stones", "ItemOptionWindow", "stones", Vector2::one * 80);
  addIconWithText(node, "stone", stoneIcon, optionStoneName);
  explainEmpty(*stoneIcon, "ItemOptionWindow", "stone");
  tmp_maxOptionNum = addPlain<Label>(node, "room");
  tmp_price = addPlain<Label>(node, "price");  // shown next to the number of options
  PlainParts::addCurrency(*tmp_price, RewardType::Gold);
  btn = addPlain<Button>(node, "Btn_Add");
  // In the plain layout btnEff is a block over the window, shown from the click on.
  btnEff = addBlock(node, "adding", "ItemOptionWindow", "adding");
  TutorialInfoMagnet::addToFirst(*optionItems, TutorialInfoType::Info_11_1, 1);
  TutorialInfoMagnet::add(btn->node(), TutorialInfoType::Info_11_1, 2);
  node.add<OpenInfoBar>().coin = true;
  skipPlainFields(node, {"stoneEff", "resultEffs", "canvas_array"});
}

static const ItemUpgradeTable& rules() { return *Data::table<ItemUpgradeTable>(); }
// The slot grade of the item decides both the highest number of options and the price of adding
// one.
static OptionSlotNum slotsOf(const ItemSchema& item) { return OptionSlotNum(item.optionSlotGrade.value); }

void ItemOptionWindow::onWake() {
  ItemUpgradeWindow::onWake();
  if (optionItems) {
    // The list gets functions instead of a fixed set of stones, so a Refresh picks up stones that
    // were used up or gained. The size and the cells both come from findStones, which keeps the
    // indices in step.
    optionItems->show<ItemIconWidget>(
        *this, [](ItemOptionWindow& self) { return self.findStones().size(); },
        [](ItemOptionWindow& self, int idx, ItemIconWidget& icon) {
          icon.Set(self.findStones().get(idx));
          icon.callback = whileAlive(self, [](ItemOptionWindow& self, auto& icon) { self.choose(icon.itemType()); });
        });
  }
}

void ItemOptionWindow::Show(bool show) {
  if (show) {
    // An effect left from the last time would otherwise block the refresh and write into the rows
    // of the new item.
    stop(effect_);
    openRequest_ = nullptr;
    targetStoneType_ = {};
    // The name, the number of options and the tutorial below all depend on the item set here.
    Set(getParam<Param>(), true);
    showName(itemName);
    if (mainItem)
      GUIHelper::setFormat(tmp_maxOptionNum, "ItemOptionWindow", "wnd.val_maxoptionnum",
                           rules().getMaxOptionNum(slotsOf(*mainItem)));
    for (auto& effect : resultEffs) setActive(effect, false);
    for (auto& effect : {btnEff, stoneEff}) setActive(effect, false);
    ClearEffect();
    MainUI::stackAbove(canvas_array);
  }
  ItemUpgradeWindow::Show(show);
  // The tutorial starts after the base has shown the window.
  if (show) showTutorial();
}

void ItemOptionWindow::showTutorial() {
  using enum TutorialInfoType;
  auto tutorials = TutorialMgr::Instance;
  if (!tutorials) return;
  tutorials->ShowTutorial(node(), Info_11);
  bool canPay =
      mainItem && Session::getTeamInfo()->getPoint(RewardType::Gold) >= rules().getOptionPrice(slotsOf(*mainItem));
  // The guided steps start only if the player can finish them, which takes a stone and enough
  // gold. With a price of 500, exactly 500 gold is enough.
  if (tutorials->judgeTutorialPassed(Info_11_1) || findStones().isEmpty() || !canPay) return;
  tutorials->ShowTutorial(node(), Info_11_1);
  // The action is a plain function pointer and can capture nothing. It gets the window through the
  // Live reference, which is tested when the step runs, as the window may be gone by then.
  auto addLinkAction = [&](int step, void (*action)(ItemOptionWindow&)) {
    tutorials->registerLinkAction(Info_11_1, step, [self = Live(*this), action] {
      if (self) action(*self);
    });
  };
  // Takes the stone that is in the first cell of the list, to which the magnet of step 1 is
  // attached.
  addLinkAction(1, [](ItemOptionWindow& self) {
    if (auto stone = self.findStones().get(0)) self.choose(stone->type());
  });
  addLinkAction(2, [](ItemOptionWindow& self) { self.OnBtn(); });
  addLinkAction(3, [](ItemOptionWindow& self) { self.Close(); });
}

List<Ref<MaterialSchema>> ItemOptionWindow::findStones() const {
  auto team = Session::getTeamInfo();
  if (!team) return empty;
  auto stones = team->inventory->stackables;
  // Stacks without a table row are dropped too, and the row is tested before its kind is read.
  stones.removeIf([](auto& stack) {
    auto row = stack->data();
    return !row || row->kindType != ItemKindType::OptionStone;
  });
  return stones;
}

// An empty type takes the choice back, as a click on the stone icon does. The highlight of the
// last added option goes away in both cases.
void ItemOptionWindow::choose(ItemType stone) {
  ClearEffect();
  targetStoneType_ = stone;
  Invalidate();
}

void ItemOptionWindow::ClearEffect() {
  for (auto& option : ability->options)
    if (option) option->SetEnableEff(false);
}

// --- content

void ItemOptionWindow::DoInvalidate() {
  // The item already has its new option while the effect runs, so a refresh now would reveal it
  // too early.
  if (effect_ && !effect_->done()) return;
  // Shows the block exactly as long as a request is open, which also takes it away after a
  // failure.
  setActive(btnEff, bool(openRequest_));
  ItemUpgradeWindow::DoInvalidate();
  if (!mainItem) return;
  ability->Set(mainItem);
  GUIHelper::setInt(tmp_price, rules().getOptionPrice(slotsOf(*mainItem)));
  showChoice();
  if (optionItems) optionItems->Refresh(true);
}

void ItemOptionWindow::showChoice() {
  auto& options = Data::table<ItemOptionListTable>()->GetItemOptionListUnit(targetStoneType_);
  // A type without any options in the table counts as no choice, and so does the empty type.
  bool isChosen = !options.isEmpty();
  if (stoneIcon) {
    stoneIcon->Set(isChosen ? targetStoneType_ : ItemType(), true);
    stoneIcon->callback = [self = Live(*this)](ItemIconWidget&) {
      if (self) self->choose({});
    };
  }
  // Cleared before the early return, so that no name of an earlier stone remains.
  if (optionStoneName) optionStoneName->setText("");
  if (!isChosen) return GUIHelper::SetInteractable(btn, false);

  // The text takes its name from the first option and its range from the first and last ones,
  // without searching for the lowest and highest. Amounts of 5 and 20 at the two ends read as
  // 5~20.
  auto amount = [](auto& option) { return std::string(trim(MonsterDescTool::BuildAmount(option->value))); };
  if (optionStoneName)
    optionStoneName->setText(format("{0} {1}~{2}", MonsterDescTool::BuildAbilityTypeName(options.first()->abilType),
                                    amount(options.first()), amount(options.last())));
  auto& bag = *Session::getTeamInfo()->inventory;
  bool hasStone = bag.hasMaterial(targetStoneType_, 1);
  constexpr Colour grey{0.5f, 0.5f, 0.5f, 1}, white{1, 1, 1, 1};
  if (stoneIcon) GUIHelper::setColorWithoutAlpha(stoneIcon->icon, hasStone ? white : grey);
  // The stone is checked before the gold, and each check has its own message and its own way to
  // the shop.
  GUIHelper::SetInteractable(btn, {make<ButtonChecker>(hasStone, Toast::Key("itemoption.needstone"), GoToShop::Package),
                                   make<ButtonChecker>(RewardType::Gold, rules().getOptionPrice(slotsOf(*mainItem)),
                                                       Toast::Key("InsufficientGold"), GoToShop::Gold)});
}

// --- adding options

void ItemOptionWindow::OnBtn() {
  // Guards against a second click, and against tutorial step 2, which calls this directly without
  // asking the button.
  if (openRequest_ || targetStoneType_ == ItemType() || !mainItemData) return;
  static constexpr const char* refusals[] = {nullptr, "option.addfail", "option.notenoughslot",
                                             "option.duplicateoption"};
  // The result of the check is the index of the message. 0 finds the null entry and lets the
  // request go on, while 2 shows that there are not enough slots. A new result code needs an entry
  // here.
  if (auto* refusal = refusals[rules().CanAddOptionToItem(*mainItem, targetStoneType_)]) {
    MessageWindow::ShowOk(refusal);
    return;
  }
  if (ContentsLockManager::isLocked(ContentLockType::ItemOption)) return;
  stop(effect_);
  // Switching it off first makes the effect start from the beginning even if it was still active.
  setActive(btnEff, false);
  setActive(btnEff, true);
  setActive(stoneEff, false);
  auto request = make<AddOptionToItem>();
  request->itemId = mainItem->Id;
  request->stone = targetStoneType_;
  openRequest_ = request;
  // On an error only a refresh is needed, in which DoInvalidate sets btnEff by the state of the
  // request.
  NetMsgExtension::RequestWithLock(
      request, *this,
      [request](ItemOptionWindow& self, AddOptionToItem::Result& reply) { return self.onAdded(*request, reply); },
      [](ItemOptionWindow& self, const ReqError&) { self.Invalidate(); });
}

Handle ItemOptionWindow::onAdded(const AddOptionToItem& request, AddOptionToItem::Result& reply) {
  if (TutorialMgr::Instance) TutorialMgr::Instance->tutorialInfoPassed(TutorialInfoType::Info_11_1);
  auto& team = *Session::getTeamInfo();
  // The item and the stone are booked before the window is examined, so that the result counts
  // even if the player has closed it.
  team.setItem(reply.item);
  team.inventory->payMaterial(request.stone, 1);
  // The window may have been opened for another item since the request, and the effect must not
  // run on that one's rows.
  bool isShown = !isDestroyed() && isActive() && mainItem && mainItem->Id == request.itemId;
  if (!isShown || !ability->options.has(reply.newOptionSlot)) {
    Invalidate();
    return nullptr;
  }
  // Kept in effect_ so that DoInvalidate can see it running and Show or OnBtn can stop it.
  return effect_ = start(Eff(reply.newOptionSlot, reply.item->GetOption(reply.newOptionSlot)));
}

Routine ItemOptionWindow::Eff(int newOptionSlot, int newOption) {
  auto play = [](const char* sound) { return SoundPlayer::play(sound); };
  auto first = play("option_mount_try_front");
  auto row = ability->options[newOptionSlot];
  // Empties the row for the time of the effect.
  row->Clear();
  co_await seconds(delayBtnEff);
  setActive(stoneEff, true);
  co_await seconds(delayStoneEff);
  SfxHandle::StopSafe(first);
  play("option_mount_try_back");
  co_await seconds(delayPerOption);
  // Must come before InvalidateNow, which would otherwise return at once because this routine is
  // not done yet.
  effect_ = nullptr;
  // With one stone owned, the payment leaves none and the choice is reset. With two, the stone
  // stays chosen for the next attempt.
  if (!Session::getTeamInfo()->inventory->hasMaterial(targetStoneType_, 1)) targetStoneType_ = {};
  CharacterWindow::InvalidateWnd();
  InvalidateNow();
  // Follows the refresh, which fills the rows from the item, so that the highlight goes on last.
  row->Set(newOptionSlot, newOption);
  row->SetEnableEff(true);
}

// A cut-scene that hides all windows ends the effect. The new option is shown afterwards, without it.
void ItemOptionWindow::onDisable() {
  // With the handle gone, DoInvalidate no longer waits for an effect that will not finish.
  effect_ = nullptr;
  for (auto& effect : {btnEff, stoneEff}) setActive(effect, false);
  Invalidate();
}

// --- removing options

void ItemOptionWindow::removeOption(int slot, int optionId) {
  // The option must still be the one that the caller saw in this slot. If it was replaced in the
  // meantime, nothing is removed. An id of 0 is refused.
  if (optionId == 0 || !mainItem || mainItem->GetOption(slot) != optionId ||
      ContentsLockManager::isLocked(ContentLockType::ItemOption))
    return;
  // The highlight may be on the very option that is about to go.
  ClearEffect();
  auto request = make<DeleteOptionFromItem>();
  request->itemId = mainItem->Id;
  request->slotNum = slot;
  request->optionId = optionId;
  NetMsgExtension::RequestWithLock(request, *this, [](ItemOptionWindow& self, DeleteOptionFromItem::Result& reply) {
    // The reply brings the whole item, which replaces the old one before both windows refresh.
    Session::getTeamInfo()->setItem(reply.item);
    CharacterWindow::InvalidateWnd();
    self.Invalidate();
  });
}

}  // namespace Kelvo
