// The actions of ItemDetailWindow. Replies look up the item in the bag again, since it may have changed in the
// meantime.

#include "engine/ui/Control.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/characters/CharacterWindow.h"
#include "Kelvo/screens/characters/skills/SkillWindow.h"
#include "Kelvo/screens/enhancement/crafting/ItemCraftWindow.h"
#include "Kelvo/screens/enhancement/ItemIdentifyConfirmWindow.h"
#include "Kelvo/screens/enhancement/ItemIdentifyWindow.h"
#include "Kelvo/screens/enhancement/ItemMultiReidentifyWindow.h"
#include "Kelvo/screens/enhancement/ItemOptionWindow.h"
#include "Kelvo/screens/enhancement/ItemSlotAddWindow.h"
#include "Kelvo/screens/enhancement/RuneWindows.h"
#include "Kelvo/screens/enhancement/strengthening/ItemInheritWindow.h"
#include "Kelvo/screens/enhancement/strengthening/ItemRestoreWindow.h"
#include "Kelvo/screens/enhancement/strengthening/ItemStrengthenWindow.h"
#include "Kelvo/screens/heroes/BattlePowerUpHelper.h"
#include "Kelvo/screens/items/details/ItemDetailWindow.h"
#include "Kelvo/screens/items/WearItems.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/mainscreen/MenuWindow.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/items/StrengthenMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/items/ItemUpgradeTable.h"

namespace Kelvo {

// Dereferences the team and its inventory without a check, so it may only be called while the
// session has a team. The reply handlers call it afresh instead of holding a reference across a
// request.
static Inventory& bag() { return *Session::getTeamInfo()->inventory; }

// --- equipping

ItemSlotType ItemDetailWindow::targetSlot() const {
  // A slot given as the first extra parameter wins over the one in the item's row. Opened with
  // parameter 7 for an item whose row says 5, this gives 7; without parameters it gives 5.
  return extraParams.isEmpty() ? GetSelected()->data()->slot : extraParams[0];
}

void ItemDetailWindow::OnEquip() {
  // The handler captures the request itself, so WearItems gets the ids and slots that were sent,
  // even if another entry has been selected by the time the reply arrives.
  auto request = make<EquipItems>();
  request->ids = {GetSelected()->ID()};
  request->slots = {int(targetSlot())};
  NetMsgExtension::RequestWithLock(
      request, *this, [request](ItemDetailWindow&, EquipItems::Result&) { WearItems::onEquipped(*request); });
}

void ItemDetailWindow::OnUnequip() {
  auto request = make<UnequipItem>();
  // The request names only the slot and not the item, so targetSlot must give the slot in which
  // the item is worn.
  request->slotType = targetSlot();
  NetMsgExtension::RequestWithLock(
      request, *this, [request](ItemDetailWindow&, UnequipItem::Result&) { WearItems::onUnequipped(*request); });
}

// --- locking, hiding and pinning

void ItemDetailWindow::OnLock() {
  auto request = make<LockItem>();
  request->id = item()->Id;
  // Asks for the opposite of the present flag, but the handler applies the value in the reply, so
  // the server has the last word. If the item has left the bag by then, only the event is fired.
  request->islocked = !item()->GetFlag(ItemFlag::Locked);
  NetMsgExtension::RequestWithLock(request, *this, [request](ItemDetailWindow&, LockItem::Result& reply) {
    if (auto item = bag().findItem(request->id)) Inventory::lockItem(*item, reply.islocked);
    Session::fireInventoryModified();
  });
}

void ItemDetailWindow::OnHideCostume() {
  auto request = make<HideCostume>();
  request->id = item()->Id;
  request->isHide = !item()->GetFlag(ItemFlag::HideCostume);
  NetMsgExtension::RequestWithLock(request, *this, [request](ItemDetailWindow&, HideCostume::Result& reply) {
    // The item is found by the id in the captured request, not through the window, whose selection
    // may have moved on.
    if (auto item = bag().findItem(request->id)) Inventory::hideCostume(*item, reply.isHide);
    Session::fireInventoryModified();
  });
}

void ItemDetailWindow::OnFix() {
  auto request = make<FixItem>();
  // Pinning works for both kinds of entry. An item is named by its id and a stack by its type, and
  // the field that doesn't apply keeps its default.
  if (auto owned = item())
    request->id = owned->Id;
  else
    request->matType = material()->type();
  request->isFixed = !GetSelected()->isFixed();
  NetMsgExtension::RequestWithLock(request, *this, [](ItemDetailWindow&, FixItem::Result& reply) {
    // An id of 0 in the reply stands for no item and skips the lookup. The handler relies on the
    // reply alone, so it needs neither the request nor the window.
    auto item = reply.id ? bag().findItem(reply.id) : nullptr;
    auto stack = bag().findMaterial(reply.matType);
    if (item) item->SetFixed(reply.isFixed);
    if (stack) stack->SetFixed(reply.isFixed);
    Session::fireInventoryModified();
  });
}

// --- use

void ItemDetailWindow::OnUse() {
  // The selected entry must be a stack, since material() gives null for an item and the next line
  // dereferences it.
  auto stack = material();
  auto& row = *stack->data();
  using enum ItemKindType;
  // The kinds that need a place or a window of their own are sorted out first. Whatever matches
  // none of the branches is used up directly, one piece at a time.
  if (row.kindType == TicketChaosDungeon) return enterTicketDungeon(row.id);
  if (row.kindType == TicketStore) return useStoreTicket(row.id);
  if (row.kindType == SlotExpand) {
    WindowManager::open<ItemSlotAddWindow>();
  } else if (row.kindType == ReidentifyStone) {
    WindowManager::open<ItemMultiReidentifyWindow>(false, stack->data());
  } else if (Data::table<ItemUpgradeTable>()->IsInheritTicket(row.id)) {
    // The lock is tested inside the branch, not in its condition. A locked ticket therefore ends
    // here and doesn't fall through to DoUseSlotItem, which would use it.
    if (!ContentsLockManager::isLocked(ContentLockType::ItemInherit))
      WindowManager::open<ItemInheritWindow>(false, stack->data());
  } else if (auto window = node().getAbove<CharacterWindow>(); window && row.kindType == ExpPotion) {
    // Within a character window the player chooses how many potions to use, up to stack->num. The
    // dialog may outlive this window, so the callback holds a Live pointer and tests it. It
    // ignores the stack that it is given, as DoUseSlotItem reads the selected one again.
    window->showSplit(stack, stack->num, [self = Live(*this)](const Ref<MaterialSchema>&, int count) {
      if (self) self->DoUseSlotItem(count);
    });
  } else {
    DoUseSlotItem(1);
  }
}

void ItemDetailWindow::DoUseSlotItem(int count) {
  auto type = material()->type();
  auto shortcuts = ShortcutSlotDataMgr::Instance;
  // Without a shortcut manager nothing is used. The inventory event is passed as a plain function,
  // so the manager needs no reference to this window.
  if (shortcuts) shortcuts->useSlotItem(type, &Session::fireInventoryModified, false, true, count);
}

void ItemDetailWindow::enterTicketDungeon(ItemType ticket) {
  auto field = MainUI::fieldData();
  // Both conditions are tested before anything is sent, so a refusal here costs no request. The
  // field data may be null, which counts as not being in a field.
  if (!field || !field->isField()) return Toast::ShowMsg(Toast::Key("battlemenu.onlyinfield"));
  if (ContentsLockManager::isBattleLocked(ContentType::Battle_ChaosDungeon)) return;
  auto request = make<CreateTicketDungeon>();
  request->itemType = ticket;
  // Unlike the other handlers this one isn't given the window, as it only needs MainUI, which it
  // tests because it may be gone by then. For a failure the text of the result code becomes part
  // of the message key, so each code needs a message under that key.
  NetMsgExtension::RequestWithLock(request, [](CreateTicketDungeon::Result& reply) {
    if (reply.result != DungeonQueue_Enqueue::ResultCode::Success)
      Toast::ShowMsg(Toast::Key("dungeonqueue", toText(reply.result)));
    else if (MainUI::instance)
      MainUI::instance->showDungeonWaitingRoom_Normal(reply.roomId, reply.dungeonId, reply.isPublic, reply.isAutoStart);
  });
}

// Opens the window in which the ticket can be used.
void ItemDetailWindow::useStoreTicket(ItemType ticket) {
  using enum ItemType;
  constexpr std::string_view equipment = "Extract_Equipment_";
  auto name = toText(ticket);
  switch (ticket) {
    case Ticket_ResetSkillpoints:
      WindowManager::open<SkillWindow>();
      return;
    case Ticket_Identify_normal:
    // Both identify tickets open no window. The player only gets a message, and the ticket is
    // kept, since no request is sent here.
    case Ticket_Identify_super:
      return Toast::ShowMsg(Toast::Key("identify.select_unidentified"));
    case Ticket_SummonPet:
    case Ticket_SummonPet_sub:
      GoToShop::OpenStore(StoreMenuCategory::Pet);
      return;
    case Ticket_SummonVehicle:
    case Ticket_SummonVehicle_sub:
      GoToShop::OpenStore(StoreMenuCategory::Vehicle);
      return;
    default:
      // The prefix has 18 characters, so a name needs at least 19 and that beginning to open the
      // equipment store. The bare prefix, like any other ticket without a case above, leads to the
      // costume store.
      GoToShop::OpenStore(name.starts_with(equipment) && name.size() > equipment.size() ? StoreMenuCategory::Equipment
                                                                                        : StoreMenuCategory::Costume);
  }
}

// --- selling

void ItemDetailWindow::OnSell() {
  auto entry = GetSelected();
  // The sale itself is left to whoever set the callback. Without one, the button just closes the
  // window.
  if (onSellCallback) onSellCallback(entry);
  Close();
}

void ItemDetailWindow::onSplitConfirm(const Ref<MaterialSchema>& mat, int num) {
  SoundPlayer::play("selling");
  auto request = make<SellItems>();
  request->sellTo = "inventory";
  // A new stack with id 0 carries the chosen number, so the one in the bag stays as it is until
  // the server agrees. Selling 3 of 10 sends a stack of 3, and the handler then pays exactly these
  // 3.
  request->mats.add(make<MaterialSchema>(0, mat->type(), num));
  NetMsgExtension::RequestWithLock(request, *this, [request](ItemDetailWindow&, SellItems::Result&) {
    bag().payMaterial(request->mats[0]->type(), request->mats[0]->num);
    Session::fireInventoryModified();
  });
  // Closes without waiting for the reply, which is possible because the handler uses only the
  // request and the session.
  Close();
}

// --- improving

void ItemDetailWindow::OnStrengthen() {
  if (!ContentsLockManager::isLocked(ContentLockType::ItemStrengthen))
    WindowManager::open<ItemStrengthenWindow>(false, item());
}
void ItemDetailWindow::OnOption() {
  if (!ContentsLockManager::isLocked(ContentLockType::ItemOption)) WindowManager::open<ItemOptionWindow>(false, item());
}
void ItemDetailWindow::OnRestore() { WindowManager::open<ItemRestoreWindow>(false, item()); }

void ItemDetailWindow::OnIdentify(bool highclass) {
  // The effect doubles as the busy flag: while it is active, an earlier identification is still
  // waiting or unanswered, and another click must not start a second one.
  bool isBusy = identifyEff && identifyEff->active();
  if (!isBusy && !ContentsLockManager::isLocked(ContentLockType::ItemIdentify)) start(identify(highclass));
}

namespace {

// Blocks touches of the identify window while it exists.
class IdentifyBlock {
 public:
  IdentifyBlock() {
    // Without an open identify window block_ stays empty, and there is nothing to block.
    if (auto window = WindowManager::get<ItemIdentifyWindow>(false)) block_ = window->objScreenTouchBlock;
    SceneHelper::setActive(block_, true);
  }
  // Runs when the wait is over, and also when the coroutine is destroyed in the middle of it, so
  // the block can't be left on.
  ~IdentifyBlock() { SceneHelper::setActive(block_, false); }
  // A copy would switch the block off when it is destroyed, while the original still needs it.
  IdentifyBlock(const IdentifyBlock&) = delete;
  IdentifyBlock& operator=(const IdentifyBlock&) = delete;

 private:
  Live<Node> block_;
};

}  // namespace

// The effect blocks all touches until the reply arrives or the window closes.
Routine ItemDetailWindow::identify(bool highclass) {
  // Filled before the wait, so the item that was clicked is identified even if the selection
  // changes while the effect plays.
  auto request = make<IdentifyItem>();
  request->itemUid = item()->Id;
  request->highclass = highclass;
  SceneHelper::setActive(identifyEff, true);
  {
    // The inner braces end the block right after the wait, before the request is sent.
    IdentifyBlock block;
    co_await seconds(identifyEffDuration);
  }
  auto onReply = [](ItemDetailWindow& self, IdentifyItem::Result& reply) {
    {
      // Lives only around setItem, so the change of the item happens within its lifetime and the
      // payments below come after it.
      BattlePowerUpHelper strength(false);
      Session::getTeamInfo()->setItem(reply.result);
    }
    // Takes away what the server lists as removed instead of working out the cost again here.
    for (auto& paid : reply.removed) bag().payMaterial(paid->type(), paid->num);
    if (reply.result)
      Toast::ShowMsg(Toast::KeyWithParam2("ItemDetailWindow", "identified",
                                          {ItemDescTool::BuildNameWithStrengthen(*reply.result)}));
    // The window may be gone when the reply arrives. The session is updated in any case, and only
    // the effect depends on the window.
    if (!self.isDestroyed()) SceneHelper::setActive(self.identifyEff, false);
    Session::fireInventoryModified();
  };
  // Without this handler a failed request would leave the effect on, and OnIdentify would refuse
  // further clicks.
  auto onError = [](ItemDetailWindow& self, const ReqError&) {
    if (!self.isDestroyed()) SceneHelper::setActive(self.identifyEff, false);
  };
  NetMsgExtension::RequestWithLock(request, *this, onReply, onError);
}

void ItemDetailWindow::OnIdentifyShowProbs() {
  if (identifyConfirm) MainUI::showModal(identifyConfirm->node(), node());
}

void ItemDetailWindow::onClickCraftable(ItemType itemType) {
  if (!ContentsLockManager::isLocked(ContentLockType::Craft))
    MenuWindow::open<ItemCraftWindow>(ContentType::Craft, false, Data::row<CraftTable>(itemType));
}

void ItemDetailWindow::OnCreateRune() {
  // The window is fetched before it is opened, so that its selection is already set when it
  // appears.
  auto window = WindowManager::get<RuneCreateWindow>(true);
  if (!window) return;
  window->select = MainUI::itemSelect();
  WindowManager::open<RuneCreateWindow>();
}

void ItemDetailWindow::OnMoveToInventory() {
  auto entry = GetSelected();
  // Asks for room for one piece before sending, so a full bag is reported without a request.
  if (!Session::getTeamInfo()->hasEmptyInventory(*entry->data(), 1))
    return Toast::ShowMsg(Toast::Key("inventory.full_cantmove"));
  auto request = make<MoveInventoryFromTemp>();
  request->items = {entry->ID()};
  NetMsgExtension::RequestWithLock(request, *this, [](ItemDetailWindow& self, MoveInventoryFromTemp::Result& reply) {
    auto& team = *Session::getTeamInfo();
    team.moveItems(reply.items);
    team.expiredTempInventory(reply.expireds);
    // After the move the player still has the item, so onModifiedInventory would keep the window
    // open. It has to be closed explicitly.
    if (!self.isDestroyed()) self.Close();
    Session::fireInventoryModified();
  });
}

bool ItemDetailWindow::DoClose(bool closeStrengthen) {
  if (IsTooltip()) return WidgetWindow::Close();  // the tooltip may be in front of one of those windows
  // The last element is null when the strengthen window is to stay open, and the loop skips null
  // elements just like windows that aren't there.
  Live<WidgetWindow> improving[] = {
      WindowManager::get<ItemOptionWindow>(false), WindowManager::get<ItemRestoreWindow>(false),
      closeStrengthen ? Live<WidgetWindow>(WindowManager::get<ItemStrengthenWindow>(false)) : nullptr};
  for (auto& window : improving)
    if (window) window->Close();
  return WidgetWindow::Close();
}

}  // namespace Kelvo
