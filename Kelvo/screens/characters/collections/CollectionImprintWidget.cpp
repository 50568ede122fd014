/*
 * Lets the player pick things the team owns for one slot and sends them off in a request. Set
 * stores the collection and the slot, and gives the grid a supplier for items, pets or vehicles,
 * which works through this widget's handler methods. DoInvalidate derives the price and the state
 * of the button from the selection. OnConfirm sends the selected ids; the reply goes to
 * CollectionRules first, then either the effect plays and the widget closes, or, if it is no
 * longer shown, only the inventory change is announced.
 */
#include "Kelvo/screens/characters/collections/CollectionImprintWidget.h"

#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/characters/collections/CollectionDescTool.h"
#include "Kelvo/screens/characters/collections/CollectionRules.h"
#include "Kelvo/screens/characters/collections/PlainFooter.h"
#include "Kelvo/screens/pets/PetDescTool.h"
#include "Kelvo/screens/pets/VehicleDescTool.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CollectionImprintWidget)

using SceneHelper::setActive;

void CollectionImprintWidget::plain(Node& node) {
  using namespace PlainParts;
  constexpr float picture = 72, count = 90;
  setFixedLayout(node, {look.column, 470}, look.row);  // has a background, since it covers the slots
  icon = addPlain<ItemIconWidget>(node, "icon");
  Rect::of(icon->node()).setSize(Vector2::one * picture);
  pin(icon->node(), {0, 1}, {look.gap, -look.gap});
  auto write = [&](const char* name, float left, float right, TextSide side) -> Live<Label> {
    return below(addText(node, name, look.normal, side), look.gap, picture, {left, right});
  };
  tmp_name = write("name", picture + 2 * look.gap, count, TextSide::Left);
  tmp_name->setWraps(true);
  tmp_count = write("count", picture + 2 * look.gap, 2 * look.gap, TextSide::Right);
  itemSelectGrid = ItemSelectGrid::addList(node, "things");
  stretch(itemSelectGrid->node(), {0, 0}, {1, 1}, {look.gap, plainFooter}, {look.gap, picture + 2 * look.gap});
  std::tie(Btn_Confirm, tmp_price) = addPlainFooter(node, "Btn_Imprint", "Register");
  fxImprint = addPlate(node, "effect", {1, 0.85f, 0.4f, 0.35f}).node();
  fxImprint->setActive(false);
}

void CollectionImprintWidget::onWake() {
  GUIHelper::AddButtonHandler(Btn_Confirm, *this, &CollectionImprintWidget::OnConfirm);
}

void CollectionImprintWidget::Set(Ptr<const CollectionData> collection, int matIdx) {
  // Both fields are set first, because material() reads them and the calls below depend on it. The
  // collection must not be null, and matIdx must be an index into its materials.
  collection_ = collection;
  matIdx_ = matIdx;
  if (icon) CollectionDescTool::SetIconTex(*collection, material(), *icon);
  if (tmp_name) tmp_name->setText(nameOfMaterial());
  if (itemSelectGrid) {
    itemSelectGrid->setEmptyText(collection_->type == CollectionType::Item);
    itemSelectGrid->Init({supplier()});
  }
  InvalidateNow();
}

Text CollectionImprintWidget::nameOfMaterial() const {
  if (collection_->type == CollectionType::Pet) return PetDescTool::buildName(material().matId);
  if (collection_->type == CollectionType::Vehicle) return VehicleDescTool::buildName(material().matId);
  return ItemDescTool::BuildName(material().getItemType());
}

void CollectionImprintWidget::Show(bool show) {
  if (show) {
    setActive(fxImprint, false);
    // Ends an imprinting routine left from an earlier showing. It would otherwise call Close while
    // the player is already selecting items for the next slot.
    stopAll();
    if (itemSelectGrid) itemSelectGrid->Close();
  }
  if (itemSelectGrid) itemSelectGrid->Show(show);
  WidgetBase::Show(show);
}

bool CollectionImprintWidget::Close() {
  // The imprinting routine switches the effect on and relies on this line to hide it again.
  setActive(fxImprint, false);
  stopAll();
  if (itemSelectGrid) itemSelectGrid->Close();
  return WidgetBase::Close();
}

void CollectionImprintWidget::DoInvalidate() {
  auto team = Session::getTeamInfo();
  // Set may not have run yet, and material() below needs a collection.
  if (!collection_ || !team) return;
  int picked = itemSelectGrid ? itemSelectGrid->GetSelectedCount() : 0;
  // Converted before the multiplication, so that the product is computed in 64 bits. Three
  // selected items at 500 gold each cost 1500, and an empty selection costs 0.
  auto price = int64_t(picked) * material().imprintCost;
  GUIHelper::setRate(tmp_count, CollectionRules::CalcHaveCount(*team, *collection_, material()), material().count);
  GUIHelper::setLong(tmp_price, price);
  if (itemSelectGrid) itemSelectGrid->InvalidateNow();
  // With nothing selected the price is 0, so the gold check alone would not hold the button back;
  // the second check does.
  GUIHelper::SetInteractable(Btn_Confirm, {make<ButtonChecker>(RewardType::Gold, price, &GoToShop::Gold),
                                           make<ButtonChecker>(picked > 0, Toast::Key("collection.imprint"))});
}

// --- selectable items

Ref<ItemSelectGrid::IListSupplier> CollectionImprintWidget::supplier() {
  // The schema type decides which Handler base of this widget serves the grid. Costume and monster
  // collections use the one for items too.
  if (collection_->type == CollectionType::Pet) return make<ItemSelectGrid::ListSupplier<PetSchema>>(*this);
  if (collection_->type == CollectionType::Vehicle) return make<ItemSelectGrid::ListSupplier<VehicleSchema>>(*this);
  return make<ItemSelectGrid::ListSupplier<ItemSchema>>(*this);
}

void CollectionImprintWidget::RefreshItems(List<Ref<ItemSchema>>& items) {
  // Without team information the list stays as the caller passed it; the same holds for pets and
  // vehicles.
  if (auto team = Session::getTeamInfo()) items = CollectionRules::GetItemList(*team, *collection_, material());
}
void CollectionImprintWidget::RefreshItems(List<Ref<PetSchema>>& pets) {
  if (auto team = Session::getTeamInfo()) pets = CollectionRules::GetPetList(*team, material());
}
void CollectionImprintWidget::RefreshItems(List<Ref<VehicleSchema>>& vehicles) {
  if (auto team = Session::getTeamInfo()) vehicles = CollectionRules::GetVehicleList(*team, material());
}

bool CollectionImprintWidget::isEquipped(uint64_t id) const {
  auto team = Session::getTeamInfo();
  if (!team) return false;
  // What the id refers to depends on the collection's type. Pets and vehicles are compared with
  // the one the team has selected, while items are looked up in the inventory, where an unknown id
  // counts as not equipped.
  if (collection_->type == CollectionType::Pet) return team->team->selectedPetId == id;
  if (collection_->type == CollectionType::Vehicle) return team->team->selectedVehicleId == id;
  auto item = team->inventory->findItem(id);
  return item && item->equiped();
}

Ref<ButtonHandler::IChecker> CollectionImprintWidget::notEquipped(uint64_t id) const {
  return make<ButtonChecker>(!isEquipped(id), Toast::Key("collection.cantimprintequipped"));
}

CollectionImprintWidget::Checkers CollectionImprintWidget::GetCheckers(const Ref<ItemSchema>& item) {
  // An item can be ruled out by its own flag or by being equipped; the two checks carry different
  // messages.
  return {make<ButtonChecker>(!item->noImprint(), Toast::Key("invalid_itemflag_noimprint")), notEquipped(item->Id)};
}

// Deselects the oldest choice if the slot has no room for another item.
bool CollectionImprintWidget::makeRoom() {
  auto team = Session::getTeamInfo();
  auto picked = itemSelectGrid->GetSelectedItemIds();
  // If the slot lacks 2 items and 2 are selected, picked[0] is dropped and the new item brings the
  // selection back to 2. With 1 selected, nothing is dropped.
  if (team && !picked.isEmpty() && picked.size() >= CollectionRules::countMissing(*team, *collection_, matIdx_))
    itemSelectGrid->RemoveSelected(picked[0]);
  // The new item is accepted in either case; a full selection makes way instead of refusing it.
  return true;
}

// --- giving up the items

void CollectionImprintWidget::OnConfirm() {
  // A request that is still open blocks the next one, so a second click can't offer the same items
  // again.
  if (!collection_ || openRequest_) return;
  auto request = make<CollectionImprint>();
  request->collectionId = collection_->id;
  request->matIdx = matIdx_;
  request->itemIds = itemSelectGrid->GetSelectedItemIds();
  openRequest_ = request;
  // The callback keeps the collection and the ids that were sent, as the widget may hold others by
  // the time the reply comes.
  auto onReply = [collection = collection_, ids = request->itemIds](CollectionImprintWidget& self,
                                                                    CollectionImprint::Result& reply) -> Ref<AsyncOp> {
    CollectionRules::onImprinted(*collection, ids, reply);
    // A hidden widget has no effect to play, so it announces the inventory change at once instead
    // of at the end of imprinting.
    if (self.isActiveAndEnabled()) return self.start(self.imprinting());
    Session::fireInventoryModified();
    return nullptr;
  };
  NetMsgExtension::RequestWithLock(request, *this, onReply);
}

Routine CollectionImprintWidget::imprinting() {
  setActive(fxImprint, true);
  // The grid gets 1.3 seconds, which fits into the wait of 1.5 seconds. The inventory change is
  // announced only after that, when the effect has been seen.
  if (itemSelectGrid) itemSelectGrid->SetStartImprinting(1.3f);
  co_await seconds(1.5f);
  Toast::ShowMsg(Toast::Key("collection.imprintsuccess"));
  Session::fireInventoryModified();
  Close();
}

}  // namespace Kelvo
