/*
 * Offers the ways to summon a pet or a vehicle for stones, with templates that take the
 * differences from a traits class. CompanionSummonWindow shows one row for each store id of the
 * traits and hands it its index, from which the row derives its store entry, texts and price. A
 * tap leads to OnSummon, which checks the lock and the number of owned companions before it passes
 * the purchase to StoreHelper.
 */
#include "Kelvo/screens/pets/SummonWindows.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/screens/pets/PetWindow.h"
#include "Kelvo/screens/pets/VehicleWindow.h"
#include "Kelvo/screens/store/StoreHelper.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainPrice.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(PetSummonBtn, VehicleSummonBtn, PetSummonWindow, VehicleSummonWindow)

// --- CompanionSummonBtn

template <class T>
void CompanionSummonBtn<T>::onWake() {
  GUIHelper::AddButtonHandler(Btn_Summon, *this, &CompanionSummonBtn::OnSummon);
}

template <class T>
void CompanionSummonBtn<T>::Set(int place) {
  // Must come first, since storeId() looks up the id by grade.
  grade = place;
  auto id = storeId();
  auto entry = Data::row<StoreTable>(id);
  auto team = Session::getTeamInfo();
  if (title) title->setText(LocalStringMgr::getString(T::summonTexts, id));
  // Without a store entry or a team only the title is set and the button disabled; picture and
  // price keep their former content.
  if (!entry || !team) return GUIHelper::SetInteractable(Btn_Summon, false);
  auto& price = entry->priceInfo;
  auto stoneType = price.materialItemTypes.get(0);
  int has = toInt(team->inventory->countMaterial(stoneType));
  if (stone) stone->Set(stoneType, 1);
  GUIHelper::setSprite(img, entry->img);
  GUIHelper::setRate(stoneLabel, has, price.price, "ff3366", T::lackColour);
  // Exactly the price is enough: with a price of 10, 9 stones disable the button and 10 enable it.
  GUIHelper::SetInteractable(Btn_Summon, has >= price.price, Toast::Key(format("{0}.needmorestone", T::summonTexts)));
}

template <class T>
void CompanionSummonBtn<T>::OnSummon() {
  auto team = Session::getTeamInfo();
  if (!team || StoreHelper::refuseLocked(storeId())) return;
  // The limit applies to the companions owned now, so at maxCount() no request is made.
  if (T::ownedBy(*team).size() >= T::maxCount()) return Toast::ShowMsg(Toast::Key("errormsgs", T::fullKey));
  auto request = make<BuyItem>();
  request->storeId = storeId();
  StoreHelper::buy(request);
}

// The header only declares these members, so each traits class needs its instantiation here, or
// other source files that use it fail to link.
template class CompanionSummonBtn<PetTraits>;
template class CompanionSummonBtn<VehicleTraits>;

// --- CompanionSummonWindow

template <class T>
void CompanionSummonWindow<T>::DoInvalidate() {
  grid->show<typename T::SummonBtn>(T::summonStoreIds().size(), [](int idx, auto& cell) { cell.Set(idx); });
}

template <class T>
bool CompanionSummonWindow<T>::Close() {
  auto team = Session::getTeamInfo();
  // Ownership is checked on closing, so a companion gained in the meantime keeps the other window
  // open. Missing team info does so too.
  if (team && T::ownedBy(*team).isEmpty())
    if (auto window = WindowManager::get<typename T::Window>(false)) window->Close();
  return WidgetWindow::Close();
}

template class CompanionSummonWindow<PetTraits>;
template class CompanionSummonWindow<VehicleTraits>;

// --- plain template

static constexpr Vector2 way{look.column, 72};
void PetSummonWindow::plain(Node& node) {
  node.get<PetSummonWindow>()->grid = addPlainLines<PetSummonBtn>(node, "ways", way);
}
void VehicleSummonWindow::plain(Node& node) {
  node.get<VehicleSummonWindow>()->grid = addPlainLines<VehicleSummonBtn>(node, "ways", way);
}

// Shared by both buttons, whose fields have the same names but come from different instances of
// the template. The component must already be on the node.
template <class Button>
static void addRow(Node& node) {
  auto& row = *node.get<Button>();
  row.img = addPlain<Image>(node, "picture");
  row.title = addPlain<Label>(node, "title");
  row.stoneLabel = addPlain<Label>(node, "stoneCount");
  Label& price = *row.stoneLabel;
  row.stone = PlainParts::addCurrency(price);
  price.node().add<LayoutSize>().setMin({100, -1});  // includes the currency, which is left of the number
}
void PetSummonBtn::plain(Node& node) { addRow<PetSummonBtn>(node); }
void VehicleSummonBtn::plain(Node& node) { addRow<VehicleSummonBtn>(node); }

}  // namespace Kelvo
