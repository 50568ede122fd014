/*
 * Shows on a badge whether the player's race may wear an item, and opens a list that answers the
 * same for each hero race. The badge's Show stores the item and the tooltip mode, which OnClick
 * later hands to the window. The window is kept in instance and moved to whichever badge was
 * pressed. Its Show first makes it modal, then fills the list through DoShow and places it last,
 * because placeAt measures its corners.
 */
#include "Kelvo/screens/items/details/ItemAvailableClassesWidget.h"

#include "engine/assets/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/ui/game/MonsterClassWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ItemAvailableClassesWidget, ItemAvailableClassesDetailElem, ItemAvailableClassesDetailWindow)

static void showAvailability(const Live<Label>& label, const Text& category, bool available, const Colour& yes,
                             const Colour& no) {
  if (!label) return;
  label->setText(LocalStringMgr::getString(category, available ? "equipable" : "unequipable"));
  label->colour = available ? yes : no;
}

void ItemAvailableClassesWidget::plain(Node& node) {
  auto& label = node.add<Label>();
  label.setSize(look.normal);
  node.get<ItemAvailableClassesWidget>()->available = label;
}

// Keeps the button from changing the background, which depends on the item.
void ItemAvailableClassesWidget::onWake() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &ItemAvailableClassesWidget::OnClick);
  node().get<ButtonHandler>()->SetAutoRefreshGraphics(false);
}

void ItemAvailableClassesWidget::Show(Ptr<const ItemData> item, bool isTooltip) {
  isTooltip_ = isTooltip;
  // A null itemData_ means that the item can't be worn: it hides the badge and makes OnClick do
  // nothing.
  itemData_ = item && (item->isEquip() || item->isCostume()) ? item : nullptr;
  node().setActive(bool(itemData_));
  if (!itemData_) return;
  // Without team info the item counts as not wearable. Only the race is passed on, so the player's
  // level plays no part in the badge.
  bool isAvailable = Session::getTeamInfo() && item->canApplyByRace(Session::raceType()) == ApplyResult::Success;
  showAvailability(available, "etcmsg", isAvailable, {0.8f, 1, 1, 1}, {1, 0.2f, 0.4f, 1});
  auto image = node().get<Image>();
  if (image && spriteBtnBgAvailable && spriteBtnBgNotAvailable)
    image->setSprite(isAvailable ? spriteBtnBgAvailable : spriteBtnBgNotAvailable);
}

void ItemAvailableClassesWidget::OnClick() {
  if (itemData_) ItemAvailableClassesDetailWindow::Show(node(), *itemData_, isTooltip_);
}

void ItemAvailableClassesDetailElem::Set(const RaceType& race, bool available) {
  if (classWidget) classWidget->Set(race);
  showAvailability(tmp_available, "ItemDetailWindow", available, {0, 0.6f, 0.8f, 1}, {1, 0.6f, 0.8f, 1});
}

// Opens downwards from the badge.
void ItemAvailableClassesDetailWindow::plain(Node& node) {
  node.add<FitContent>();
  auto& panel = PlainParts::addBackground(node, look.panel);
  panel.rect().setPivot({0.5f, 1});
  panel.rect().setSize({420, 400});
  smartGrid = addPlain<SmartGrid>(node, "grid");
  smartGrid->scroll->node().rect()->fill({look.gap, look.gap});
}

void ItemAvailableClassesDetailWindow::Show(Node& parent, const ItemData& item, bool isTooltip) {
  if (!instance && AssetLoader::Instance)
    instance = AssetLoader::Instance->LoadUI<ItemAvailableClassesDetailWindow>(
        ResourcePath("Ui/ItemAvailableClassesDetailWindow.template"), parent, true);
  // If the window isn't loaded and there is no loader, a press has no effect.
  if (!instance) return;
  auto& window = *instance;
  window.node().setParent(&parent, false);
  window.node().setPos({});
  if (!MainUI::showModal(window.node(), parent)) return;
  window.DoShow(item);
  window.placeAt(parent, isTooltip);
}

// Keeps the lower edge on the screen.
void ItemAvailableClassesDetailWindow::placeAt(const Node& badge, bool isTooltip) {
  auto place = badge.worldPos();
  // The corners below are measured at the new place, so the window moves there first.
  node().setWorldPos(place);
  if (isTooltip || !MainUI::instance->mainCanvas) return;
  float edge = Rect::of(MainUI::instance->mainCanvas->node()).worldCorners()[0].y;
  // Positive if the window reaches below the canvas: with edges at -5 and -7 it is 2, and the
  // window moves up by 2. With the window's edge at -4 it is -1 and the place stays.
  float hidden = edge - Rect::of(node()).worldCorners()[0].y;
  if (hidden > 0) node().setWorldPos(place + Vector3{0, hidden, 0});
}

void ItemAvailableClassesDetailWindow::DoShow(const ItemData& item) {
  auto heroes = Data::table<ChrTable>();
  if (!smartGrid || !heroes) return;
  // An empty race list means that the item has no restriction, so each race is shown as able to
  // wear it. The list is fetched once, when the callback is made, and kept in it.
  smartGrid->show<ItemAvailableClassesDetailElem>(
      heroes->heroDatas,
      [races = item.getAvailableRaces()](const RaceType& race, ItemAvailableClassesDetailElem& cell) {
        cell.Set(race, races.isEmpty() || races.contains(race));
      });
}

}  // namespace Kelvo
