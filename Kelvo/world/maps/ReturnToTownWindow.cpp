/*
 * Fills a grid with the towns from the game parameters and warps the hero to the one that is
 * clicked, for warp points. Set() works out the cost and decides whether an item can be used, and
 * OnClick() relies on this, since it starts the warp without checks of its own.
 */
#include "Kelvo/world/maps/ReturnToTownWindow.h"

#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/ui/controls/ButtonChecker.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/game/StoreDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/mainscreen/GoToShop.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/parts/OpenInfoBar.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ReturnToTownItem, ReturnToTownWindow)

void ReturnToTownItem::plain(Node& node) { skipPlainFields(node, {"price"}); }

void ReturnToTownItem::onWake() { GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &ReturnToTownItem::OnClick); }

void ReturnToTownItem::Set(const Text& fieldId) {
  fieldId_ = fieldId;
  if (fieldName) fieldName->setText(FieldDescTool::buildFieldName(fieldId));
  auto here = MainUI::fieldData();
  auto town = Data::row<FieldTable>(fieldId);
  // If either field is unknown, the cost is 100, one more than the region map accepts for a warp.
  int cost = here && town ? Data::table<FieldTable>()->getWarpCost(*here, *town) : 100;
  auto shop = [] {
    return GoToShop::Consumption(2, GoToShop::FindMenuCategory(RewardType::WarpPoint, StoreMenuCategory::None));
  };
  // The hero must be outside this town and have enough points. If the current field is unknown,
  // the first condition holds, and the cost of 100 still has to be met.
  GUIHelper::SetInteractable(Live<Node>(node()),
                             {make<ButtonChecker>(!here || here->id != fieldId, Toast::Key("returntotown.samefield")),
                              make<ButtonChecker>(RewardType::WarpPoint, cost, shop)});
  if (price) price->Set(RewardType::WarpPoint, cost);
  if (price) GUIHelper::setCount(price->tmp_num, cost);
  if (tmp_cost) tmp_cost->setText(StoreDescTool::BuildGetPointText(RewardType::WarpPoint, cost));
}

void ReturnToTownItem::OnClick() { FieldBattleSceneParam::GoToBattle(fieldId_, true, {}, {}); }

void ReturnToTownWindow::plain(Node& node) { node.add<OpenInfoBar>().warppoint = true; }

void ReturnToTownWindow::DoInvalidate() {
  auto parameters = Data::table<GameParameters>();
  // Without parameters, the grid keeps its current items.
  if (grid && parameters) grid->show<ReturnToTownItem>(parameters->townIds);
  WidgetWindow::DoInvalidate();
}

}  // namespace Kelvo
