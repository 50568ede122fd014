/*
 * Holds what the NPC shops have in common: finding the seller, listing its goods, keeping the
 * selected entry, and showing details with the number and the price. A derived window decides in
 * FilterError whether it suits the NPC and fills its lists in onOpened. The seller is the shared
 * state: goods, greeting and the check of the distance depend on it, so it is set before onOpened
 * and cleared on closing. The details report back to the shop when they close, which removes the
 * selection.
 */
#include "Kelvo/screens/shops/ShopWindow.h"

#include <algorithm>

#include "engine/ui/Plain.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/quests/Dialog.h"
#include "Kelvo/screens/options/OptionSlider.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/screens/store/StoreListItem.h"
#include "Kelvo/screens/store/StoreLockManager.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/ItemIconParts.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/lists/UIPoolingObjectHolder.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/text/WithComma.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/model/StoreRules.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(ShopWindow, ShopDetailWindow)

// --- ShopWindow

void ShopWindow::onWake() {
  GUIHelper::AddButtonHandler(btnClose, *this, [](ShopWindow& self) { self.Close(); });
}

void ShopWindow::Show(bool show) {
  // Must be read before the base class changes the active state. A shop that is open but not
  // active was covered by another window, and its content is built anew.
  bool returns = show && isOpen_ && !isActive();
  WidgetWindow::Show(show);
  if (returns && seller_) onOpened();
}

void ShopWindow::Set(const Text& npcid) {
  // Runs before the new seller is looked up, so the details of an earlier visit aren't left on the
  // screen.
  Prepare();
  Open(npcid);
}

void ShopWindow::Prepare() {
  if (detailWnd) detailWnd->Show(false);
}

// Returns false for an unknown NPC or one without a suitable shop, in both cases before isOpen_ is
// set and onOpened is called. The latter may use goods() and greet(), which need seller_.
bool ShopWindow::Open(const Text& npcid) {
  seller_ = FindSeller(npcid);
  if (!seller_) {
    Logger::error("Not Exist Shop NPC (" + npcid.str() + ")");
    return false;
  }
  if (FilterError(*seller_)) return false;
  isOpen_ = true;
  onOpened();
  Show(true);
  return true;
}

bool ShopWindow::Close() {
  // Cleared first, so that neither Show nor onFrame takes the window for an open shop while the
  // rest is being closed.
  isOpen_ = false;
  seller_ = nullptr;
  if (dialog) dialog->ClearAndStop();
  // Also clears selected_, because the details call select(nullptr) on their shop.
  if (detailWnd) detailWnd->Close();
  return WidgetWindow::Close();
}

void ShopWindow::onFrame() {
  if (!isOpen_) return;
  auto hero = WorldProxy::instance ? WorldProxy::instance->hero() : nullptr;
  // The reference becomes null when the NPC disappears, so an open shop without a seller has to
  // close. A missing hero, in contrast, leaves the shop open.
  if (!seller_) return void(Close());
  if (!hero) return;
  auto way = hero->getPos() - seller_->getPos();
  // Height doesn't count, so stairs or a slope can't close the shop.
  way.y = 0;
  // Twice the table's value leaves some room to move: with a value of 3, the shop would close
  // beyond 6.
  if (way.magnitude() > 2 * Data::table<BattleParameter>()->NpcMoveToDist2) Close();
}

Live<LobbyNpc> ShopWindow::FindSeller(const Text& npcid) {
  return WorldProxy::instance ? WorldProxy::instance->findNpc(npcid) : nullptr;
}

bool ShopWindow::sells(LobbyNpc& seller, NpcType type) {
  auto setting = seller.setting();
  // An NPC of the right type still doesn't count as a shop if its category is None.
  return seller.npcPoint()->npcType == type && setting && setting->shopCategory != StoreMenuCategory::None;
}

void ShopWindow::greet() {
  auto setting = seller_ ? seller_->setting() : nullptr;
  if (!dialog || !setting || setting->shopDialogId.isEmpty()) return;
  // The greeting is played again when the shop returns from behind another window, so what is left
  // of the earlier one is stopped first.
  dialog->ClearAndStop();
  dialog->Play({setting->shopDialogId}, {}, false);
}

// Looks the goods up anew on every call, by the seller's category and the build stage, and then
// passes them through the lock manager. Without a table or a seller's setting the list is empty;
// without a lock manager it stays unfiltered.
ShopWindow::Goods ShopWindow::goods() const {
  auto table = Data::table<StoreTable>();
  auto setting = seller_ ? seller_->setting() : nullptr;
  if (!table || !setting) return empty;
  auto goods = table->findByMenuCategory(setting->shopCategory, toText(KelvoBuildSetting::currentSetting().buildStage));
  return StoreLockManager::Instance ? StoreLockManager::Instance->checkLocked(goods) : goods;
}

// Tells the cells below this window about the entry, so the one marked before can drop its mark.
// Null removes the selection.
void ShopWindow::select(Ptr<const StoreData> entry) {
  selected_ = entry;
  for (auto& cell : node().getBelow<StoreListItem>(false)) cell->onSelectedMsg(entry);
}

// Adds a row for the greeting of the NPC. It receives no touches.
Dialog& ShopWindow::addPlainGreeting(Node& column) {
  auto& node = create("greeting", &column);
  node.add<Rect>().setSize({look.column, 70});
  node.add<FitContent>();  // keeps PlainLayout from rearranging the children
  PlainParts::addBackground(node);
  auto& dialog = node.add<Dialog>();
  // Of the height of 70, the name gets the upper 34 percent, about 24, and the text the remaining
  // 46.
  dialog.tmp_name = PlainParts::addLine(node, "name", {0, 0.66f}, {0.7f, 1}, look.gap, look.gap);
  dialog.tmp_name->colour = look.title;
  dialog.tmp_text = PlainParts::addLine(node, "text", {0, 0}, {1, 0.66f}, look.gap, look.gap);
  dialog.tmp_text->setWraps(true);
  // Starts inactive, so that a seller without a shopDialogId, for which greet() does nothing,
  // doesn't show an empty row.
  node.setActive(false);
  return dialog;
}

// --- ShopDetailWindow

void ShopDetailWindow::plain(Node& node) {
  using namespace PlainParts;
  // The component is already on the node and may be of a derived class, so it is looked up instead
  // of added.
  auto& window = *node.get<ShopDetailWindow>();
  auto& head = addPart(node, "head", {}, {look.column, look.icon});
  head.add<FitContent>();  // keeps PlainLayout from rearranging the children
  window.iconHolder = stretch(addIconHolder(head, "icon", look.icon), {}, {0, 1}, {}, {-look.icon, 0});
  window.itemname = stretch(addText(head, "name", look.normal, TextSide::Left), {}, {1, 1}, {look.icon + look.gap, 0});
  window.countSlider = OptionSlider::addPlainCount(node, "count");
  addBuyButton(node, "Btn_Buy", window, &ShopDetailWindow::btnBuy, &ShopDetailWindow::priceWidget);
  window.btnCancel = addPlain<Button>(node, "Btn_Cancel");
  // This layout has no label for the description; Set skips labels that are null.
  skipPlainFields(node, {"itemdesc"});
}

void ShopDetailWindow::onWake() {
  GUIHelper::AddButtonHandler(btnBuy, *this, [](ShopDetailWindow& self) { self.OnBuy(); });
  GUIHelper::AddButtonHandler(btnCancel, *this, [](ShopDetailWindow& self) { self.Close(); });
  if (countSlider) countSlider->onValueChanged.add(*this, &ShopDetailWindow::onSliderChange);
}

void ShopDetailWindow::Set(ShopWindow& shopWin, Ptr<const StoreData> data) {
  // Shop and entry are stored before the slider is touched, because its listener reads the entry
  // to work out the price.
  shopWin_ = shopWin;
  storeData_ = data;
  if (countSlider) countSlider->setValue(1);
  if (iconHolder) iconHolder->manuallyPooling(*this, &ShopDetailWindow::showIcon);
  // The itemType of a recipe is what can be crafted with it, so a recipe mustn't be shown under
  // the plain name of that item.
  bool isItem = data->itemType != ItemType::None && data->category != StoreCategory::CraftRecipe;
  auto name = isItem                                ? ItemDescTool::BuildName(data->itemType, true)
              : data->pointType != RewardType::None ? StoreDescTool::BuildPointName(data->pointType)
                                                    : StoreDescTool::BuildName(*data);
  for (auto& label : {itemname, itemdesc})
    if (label) label->setText(name);
  if (priceWidget) priceWidget->Set(data->priceInfo, 1);
  // Called directly as well, since a slider that already stood at 1 may not report a change, and
  // there may be no slider.
  onSliderChange(1);
}

bool ShopDetailWindow::Close() {
  if (shopWin_) shopWin_->select(nullptr);
  return WidgetBase::Close();
}

void ShopDetailWindow::showIcon() {
  auto icon = iconHolder->getComponent<ItemIconWidget>();
  if (!icon || !storeData_) return;
  auto& entry = *storeData_;
  // Both counts are shown as one number: 3 and 2 give 5, while 1 and 0 give no number at all.
  // Points use pointCount instead.
  int count = entry.count1 + entry.count2;
  if (count == 1) count = 0;  // a single item needs no number
  if (!entry.img.isAbsent())
    icon->SetWithVarient(entry.img, Session::raceTypeVarient(), count);
  else if (entry.itemType != ItemType::None)
    icon->Set(entry.itemType, count, false);
  else if (entry.pointType != RewardType::None)
    icon->SetPoint(entry.pointType, entry.pointCount);
}

void ShopDetailWindow::onSliderChange(int64_t val) {
  // At 0 the last price stays, so the player still sees what an item costs that can't be bought
  // now. Three pieces at 10 show 30.
  if (val > 0 && storeData_ && priceWidget && priceWidget->tmp_num)
    priceWidget->tmp_num->setText(WithComma::Convert(val * storeData_->priceInfo.price));
}

// Without a slider, one piece is bought at a time.
int64_t ShopDetailWindow::amount() const { return countSlider ? countSlider->value() : 1; }

ShopDetailWindow::Buyable ShopDetailWindow::buyableCount(const StoreData& data) const {
  using enum BuyItem::ResultType;
  auto& price = data.priceInfo;
  auto team = Session::getTeamInfo();
  // Free entries can be taken once, and a negative price gives 0. Returning here also keeps the
  // division below from dividing by zero.
  if (price.price <= 0) return {Ok, price.price == 0};
  constexpr RewardType taken[] = {RewardType::Gold, RewardType::Crystal, RewardType::Topaz, RewardType::ArenaPoint,
                                  RewardType::Material};
  if (!team || std::ranges::find(taken, price.paymentType) == std::end(taken)) return {InvalidPaymentType, 0};
  // Checks the price of a single piece, so that the result names what is lacking instead of just
  // reporting 0.
  if (auto lacks = StoreRules::checkPrice(*team, price, 1); lacks != Ok) return {lacks, 0};
  // The division rounds down: 250 gold at a price of 100 is enough for 2.
  int64_t available =
      price.paymentType == RewardType::Material ? price.Check(*team) : team->getPoint(price.paymentType) / price.price;
  // A recipe is learned once, so a second copy would be of no use.
  if (data.category == StoreCategory::CraftRecipe) available = std::min<int64_t>(available, 1);
  return {Ok, std::min<int64_t>(available, StoreHelper::GetPurchasableCountByLimit(data))};
}

void ShopDetailWindow::DoInvalidate() {
  if (!storeData_) return;
  auto [result, available] = buyableCount(*storeData_);
  bool isOk = result == BuyItem::ResultType::Ok;
  if (countSlider) countSlider->setRange(isOk, isOk ? available : 0);  // keeps the selected number if it is possible
  // Read after setRange, which may have changed the number. Without a slider it is 1, so the
  // reason for a failure still reaches the button as a toast.
  bool isChosen = amount() > 0;
  GUIHelper::SetInteractable(btnBuy, isOk && isChosen, isChosen && !isOk ? Toast::Key(toText(result)) : ToastKey());
}

}  // namespace Kelvo
