/*
 * Strengthens a single item with a chosen stone and an optional guard stone. Show sets the item
 * and fills both stone lists, and DoInvalidate then derives levels, chances, price and the state
 * of the button from attempt. A click goes through OnBtn, which may ask for confirmation, to
 * SendRequest. onReply applies the result to the team and shows it either on a plate in this
 * window or in ItemStrengthenResultEff. If the item breaks, its icon stays until
 * destroyAfterTick_, while openRequest_ blocks further attempts until the reply.
 */
#include "Kelvo/screens/enhancement/strengthening/ItemStrengthenWindow.h"

#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/GlobalDropManager.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/quests/tutorial/GuideInfoWindow.h"
#include "Kelvo/quests/tutorial/TutorialInfoElement.h"
#include "Kelvo/quests/TutorialMgr.h"
#include "Kelvo/screens/enhancement/EnhancementParts.h"
#include "Kelvo/screens/enhancement/strengthening/ItemRestoreWindow.h"
#include "Kelvo/screens/enhancement/strengthening/ItemStrengthenResultEff.h"
#include "Kelvo/screens/enhancement/strengthening/Strengthening.h"
#include "Kelvo/screens/items/details/ItemAbilityWidget.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/StrengthenTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(ItemStrengthenWindow)

using SceneHelper::setActive;
using EResult = StrengthenItem::EResult;

void ItemStrengthenWindow::plain(Node& node) {
  using namespace PlainParts;
  auto& close = addPlain<Button>(node, "Btn_Close").node();
  close.add<CloseWindowBtn>();
  // Step 1 must match the number for which onReply registers the action that closes this window.
  TutorialInfoMagnet::add(close, TutorialInfoType::Info_09_3, 1);
  GuideInfoBtn::addPlain(node, "info_09");
  auto number = [&](const char* name) -> Live<Label> {
    auto& label = addPlain<Label>(node, name);
    label.side = TextSide::Right;
    return label;
  };
  tmp_name = addHead(node, *this);
  tmp_before = number("Level");
  tmp_after = number("NextLevel");
  abilBefore = addPlain<ItemAbilityWidget>(node, "ability");
  abilBefore->includeNextStr = true;
  selectGrid = EnhancementParts::addStones(node, "stones", "picking", "stone");
  guardGrid = EnhancementParts::addStones(node, "guards", "picking", "guard");
  tmp_durabledownGuardItem = EnhancementParts::addSelectedName(*guardGrid);
  tmp_successRate = number("Chance");
  tmp_damageRate = number("MayBreak");
  tmp_price = number("Price");
  addCurrency(*tmp_price, RewardType::Gold);
  tabShortMode = addPlain<TabMenu>(node, "QuickResult");
  btn = addPlain<Button>(node, "Btn_Strengthen");
  // Steps 1 and 2 must match the numbers in showTutorial, where 1 selects the first stone and 2
  // presses the button.
  TutorialInfoMagnet::addToFirst(*selectGrid->listGrid, TutorialInfoType::Info_09_1, 1);
  TutorialInfoMagnet::add(btn->node(), TutorialInfoType::Info_09_1, 2);

  // Builds a hidden plate with a wrapped text, stores the text in label and returns the plate's
  // node. showResult turns the plates on later.
  auto result = [&](const char* key, Live<Label>& label) -> Node& {
    auto& plate = PlainParts::addPlate(node, key, look.dim);
    auto& text = addText(plate.node(), "text", look.large);
    text.rect().fill({look.margin, 0});
    text.setWraps(true);
    localize(text, "itemstrengthen", key);
    label = text;
    plate.node().setActive(false);
    return plate.node();
  };
  for (auto& [effect, button, label, key] : {std::tuple(&successEff, &btnSuccess, &tmp_success, "success"),
                                             {&damagedEff, &btnDamaged, &tmp_damaged, "destroyed"}}) {
    auto& plate = result(key, *label);
    // The plate itself is the button, so it has to take clicks. onWake connects both such plates
    // to onClickBlock.
    plate.get<Image>()->hitTarget = true;
    *effect = *button = plate;
  }
  failEff = result("fail", tmp_fail);  // doesn't block clicks, so that the player can try again at once
  stretch(*failEff, {0, 0.5f}, {1, 0.5f});
  Rect::of(*failEff).setSize(Axis::Vertical, look.line);
  node.add<OpenInfoBar>().coin = true;
  skipPlainFields(node, {"abilAfter", "durabledownGuardItem", "canvas_array"});
}

void ItemStrengthenWindow::onWake() {
  ItemUpgradeWindow::onWake();
  for (auto& button : {btnSuccess, btnDamaged})
    GUIHelper::AddButtonHandler(button, *this, &ItemStrengthenWindow::onClickBlock);
  if (durabledownGuardItem) durabledownGuardItem->callback = whileAlive(*this, &ItemStrengthenWindow::Invalidate);
  // The tab works as a switch: each click turns its selected state around, and onReply reads that
  // state to choose between the short result and the animation.
  if (tabShortMode)
    tabShortMode->callback.add(*this, [](ItemStrengthenWindow&, TabMenu& tab) { tab.setSelected(!tab.selected()); });
}

void ItemStrengthenWindow::Show(bool show) {
  if (show) {
    openRequest_ = nullptr;
    // Time 0 has long passed, so an item that isn't owned loses its icon at the first drawing.
    destroyAfterTick_ = 0;
    Set(getParam<Param>(), true);
    // Relies on Set above, since the item's data decides which stones are listed. Without data the
    // type is None.
    auto type = mainItemData ? mainItemData->strengthenType() : StrengthenType::None;
    selectGrid->Init(Strengthening::getStones(type), *this);
    guardGrid->Init(Data::table<ItemTable>()->getGuardStones(), *this);
    showName(tmp_name);
    showResult(nullptr);
    MainUI::stackAbove(canvas_array);
  }
  ItemUpgradeWindow::Show(show);
  // Comes last, since the steps of the lesson act on the stone list filled above.
  if (show) showTutorial();
}

void ItemStrengthenWindow::showTutorial() {
  using enum TutorialInfoType;
  auto tutorials = TutorialMgr::Instance;
  if (!tutorials) return;
  tutorials->ShowTutorial(node(), Info_09);
  constexpr auto firstStone = ItemType::StrengthenStone_Weapon_01;
  // The steps select this stone and then press the button, so the lesson waits until the player
  // has at least one of them. It is also skipped once passed.
  if (tutorials->judgeTutorialPassed(Info_09_1) || !Session::getTeamInfo()->inventory->hasMaterial(firstStone, 1))
    return;
  tutorials->ShowTutorial(node(), Info_09_1);
  // The manager keeps these actions for later, so they must cope with a window that has been
  // destroyed by then.
  tutorials->registerLinkAction(Info_09_1, 1, [self = Live(*this)] {
    if (self) self->selectGrid->setSelectItem(firstStone);
  });
  tutorials->registerLinkAction(Info_09_1, 2, whileAlive(*this, &ItemStrengthenWindow::OnBtn));
}

bool ItemStrengthenWindow::Close() {
  if (TutorialMgr::Instance) TutorialMgr::Instance->activateTriggerTutorial(TutorialInfoType::Info_09_2);
  // Has to be worked out before the base class closes the window, because it depends on the window
  // still being active and having its item. An item that the player no longer owns counts as
  // broken.
  bool broke = isActive() && mainItem && !isOwned();
  bool closed = ItemUpgradeWindow::Close();
  // Closes the item's details behind this window, which were kept open until now.
  if (broke) Session::fireInventoryModified();
  return closed;
}

// The failure plate belongs to the previous attempt, so it goes as soon as the player selects
// something else.
void ItemStrengthenWindow::onChanged() {
  setActive(failEff, false);
  Invalidate();
}

// --- content

Strengthening::Attempt ItemStrengthenWindow::attempt() const {
  // Needs mainItem. Without a drop manager the bonus on the chance is 0. Both DoInvalidate and
  // OnBtn use this method, so the chance of breaking on display and the one that leads to the
  // question come from the same calculation.
  auto hotTime = GlobalDropManager::Instance;
  return Strengthening::getAttempt(*Session::getTeamInfo(), *mainItem, GetStrengthenStoneType(), GetGuardStoneType(),
                                   hotTime ? hotTime->hotTimeStrengthenRate() : 0);
}

void ItemStrengthenWindow::DoInvalidate() {
  ItemUpgradeWindow::DoInvalidate();
  if (!mainItem) return;
  // The lists are refreshed before attempt reads the chosen stones, so that a selection changed by
  // the refresh already counts in the figures below.
  for (auto& grid : {selectGrid, guardGrid}) grid->InvalidateNow();
  auto& team = *Session::getTeamInfo();
  auto next = attempt();
  GUIHelper::setInt(tmp_before, next.level);
  GUIHelper::setInt(tmp_after, next.target);
  setActive(tmp_after, next.possible);
  if (abilBefore) abilBefore->SetItem(team.level(), *mainItem, team.raceType);
  // At the highest level there is no next level whose abilities could be shown.
  setActive(abilAfter, next.level < ItemStrengthenTable::MaxStrengthen);
  // No item with the target level exists yet, so the abilities are derived from the type, tier and
  // flag of the present one.
  if (abilAfter)
    abilAfter->SetItem(team.level(), mainItem->itemType(), next.target, mainItem->tier, mainItem->flag, team.raceType);
  if (tmp_successRate) tmp_successRate->setText(Strengthening::GetPercentString(next.success));
  if (tmp_damageRate) tmp_damageRate->setText(Strengthening::GetPercentString(next.destroy));
  GUIHelper::setInt(tmp_price, next.cost);

  auto guard = GetGuardStoneType();
  if (durabledownGuardItem) durabledownGuardItem->Set(guard, 0);
  // The guard is optional: without one its name is hidden, and the checks of the button below
  // don't ask for it.
  setActive(tmp_durabledownGuardItem, guard != ItemType::None);
  if (tmp_durabledownGuardItem) tmp_durabledownGuardItem->setText(ItemDescTool::BuildName(guard));

  bool isChosen = GetStrengthenStoneType() != ItemType::None;
  // A negative cost is refused with its own message, because the check for gold would find enough
  // for it.
  GUIHelper::SetInteractable(
      btn, {make<ButtonChecker>(next.possible),
            make<ButtonChecker>(isChosen, Toast::Key("itemoption.needstone"), GoToShop::Package),
            make<ButtonChecker>(!mainItem->damaged(), Toast::Key("item_damaged")),
            make<ButtonChecker>(next.cost >= 0, Toast::Key("itemrestore.invalidcost")),
            make<ButtonChecker>(RewardType::Gold, next.cost, Toast::Key("InsufficientGold"), GoToShop::Gold)});
  // A broken item is no longer owned, but its icon stays until the time set by shortResult, which
  // also arranges for a redraw at that moment. Without that delay the icon would vanish together
  // with the reply.
  if (icon && !isOwned() && TimeUtil::GetCurrentTick() >= destroyAfterTick_) icon->Clear(ItemIconWidget::State::Empty2);
}

// --- attempt

void ItemStrengthenWindow::OnBtn() {
  // Clears the last failure even if the click leads nowhere, so an old result isn't taken for a
  // new one.
  setActive(failEff, false);
  if (openRequest_ || ContentsLockManager::isLocked(ContentLockType::ItemStrengthen)) return;
  // attempt takes the guard into account, so with a guard that lowers the chance of breaking to 0
  // there is nothing to confirm.
  MessageWindow::ShowConfirmWindowIf(attempt().destroy > 0, "strengthen.checkguard",
                                     whileAlive(*this, &ItemStrengthenWindow::SendRequest));
}

// Reads the item and both stones when it runs, so after a confirmation the request holds what is
// selected at that time.
void ItemStrengthenWindow::SendRequest() {
  auto request = make<StrengthenItem>();
  request->itemId = mainItem->Id;
  request->stone = GetStrengthenStoneType();
  request->durabledownGuardType = GetGuardStoneType();
  openRequest_ = request;
  // The request is captured because onReply compares its item with the one on display and needs
  // the stones that were used, whatever is selected by then.
  auto onDone = [request](ItemStrengthenWindow& self, StrengthenItem::Result& reply) {
    return self.onReply(*request, reply);
  };
  NetMsgExtension::RequestWithLock(request, *this, onDone);
}

Handle ItemStrengthenWindow::onReply(const StrengthenItem& request, StrengthenItem::Result& reply) {
  using enum TutorialInfoType;
  auto tutorials = TutorialMgr::Instance;
  if (tutorials) tutorials->tutorialInfoPassed(Info_09_1);
  // The old level must be read before applyReply changes the team's item. If the item isn't found,
  // 0 is used.
  auto own = Session::getTeamInfo()->findItem(request.itemId);
  int before = own ? own->strengthen.value : 0;
  // Applied whether or not the window is still there, because the stones are spent and the item
  // has changed in any case.
  Strengthening::applyReply(request, reply);
  // The window may have been destroyed, closed or given another item since the click. The result
  // then stays in the team's data and nothing is shown.
  bool isShown = !isDestroyed() && isActive() && mainItem && mainItem->Id == request.itemId;
  if (!isShown) return nullptr;

  // The window goes on with the item from the reply, so the next attempt is calculated from its
  // new level.
  Set(reply.item, false);
  if (tabShortMode && tabShortMode->selected()) {
    shortResult(reply.result, before, *reply.item, request.durabledownGuardType);
    // There is no animation to wait for, unlike with the handle that Play returns below.
    return nullptr;
  }
  // destroyAfterTick_ isn't moved ahead on this path, so a broken item's icon is cleared here at
  // once, while the result window shows an icon of its own.
  InvalidateNow();
  if (tutorials)
    tutorials->setTriggerTutorial(Info_09_3, [self = Live(*this)] {
      // Runs only after the result window has closed, so both the manager and this window are
      // looked up anew instead of being relied on from the time of the reply.
      auto lessons = TutorialMgr::Instance;
      if (!self || !lessons) return;
      lessons->ShowTutorial(self->node(), Info_09_3);
      lessons->registerLinkAction(Info_09_3, 1, [self] {
        if (self) self->Close();
      });
    });
  auto film = WindowManager::open<ItemStrengthenResultEff>();
  return film ? film->Play(reply.result, before, reply.item, request.stone) : nullptr;
}

// Shows the given plate and hides the others, and null hides them all. The first test keeps a
// missing plate from matching a null result.
void ItemStrengthenWindow::showResult(Live<Node> result) {
  for (auto& each : {successEff, failEff, damagedEff}) setActive(each, each && each == result);
}

void ItemStrengthenWindow::shortResult(EResult success, int before, const ItemSchema& after, ItemType guardType) {
  // Has to be set before InvalidateNow, since DoInvalidate compares the current time with it. With
  // a delay of 2 seconds, a broken item keeps its icon for 2 seconds after the reply. For the
  // other results the time is now.
  destroyAfterTick_ = TimeUtil::GetCurrentTick();
  if (success == EResult::Destroyed) destroyAfterTick_ += TimeUtil::SecondsToTicks(delayForDestroyEffect);
  // Nothing else would cause a redraw when the delay ends. The manager is told as well, so that
  // the other windows follow at the same moment.
  InvalidateAtTick(destroyAfterTick_);
  WindowManager::InvalidateAtTick(destroyAfterTick_);
  InvalidateNow();
  int target = before + 1;
  // Uses the guard from the request, not the present selection. For an attempt from level 6, the
  // text for a broken item names level 7 and the chance of breaking at that level.
  float chance = Data::table<ItemStrengthenTable>()->calcDamagedProb(target, *after.data(), guardType);
  GUIHelper::setParamToLocalString(tmp_success, {int(after.strengthen.value)});
  GUIHelper::setParamToLocalString(tmp_fail, {target});
  GUIHelper::setParamToLocalString(tmp_damaged, {target, chance});
  // A result that is neither success nor failure counts as broken.
  showResult(success == EResult::Success ? successEff : success == EResult::Failed ? failEff : damagedEff);
  ItemStrengthenResultEff::playSound(success);
}

// Without closeWithWindow a click just removes the plate, and the player can go on in this window.
void ItemStrengthenWindow::onClickBlock() {
  showResult(nullptr);
  if (!closeWithWindow) return;
  if (auto item = getParam<Param>(); item && item->damaged()) WindowManager::open<ItemRestoreWindow>(false, item);
  Close();
}

}  // namespace Kelvo
