#include "Kelvo/screens/items/GetItemPopUp.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/ui/game/ItemDescTool.h"
#include "Kelvo/ui/game/PlainParts.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GetItemPopUp, GetItemPopupController)

static ItemType typeOf(const GetItemInfo& got) {
  return got.item ? got.item->itemType() : got.material ? got.material->itemType() : ItemType();
}

static Text nameOf(const GetItemInfo& got) {
  if (!got.text.isNone()) return got.text;
  if (got.pet) return LocalStringMgr::getString("petnames", got.pet->type);
  if (got.vehicle) return LocalStringMgr::getString("vehiclenames", got.vehicle->type);
  auto name = ItemDescTool::BuildName(typeOf(got), true, false);
  int count = got.material ? got.material->num : 1;
  return count > 1 ? name + " " + GUIHelper::buildCount(count) : name;
}

void GetItemPopUp::Show(const GetItemInfo& got) {
  if (tmp_name) tmp_name->setText(nameOf(got));
  auto data = Data::GetItemData(typeOf(got));
  auto picture = data ? ItemDescTool::getIcon(*data) : std::pair(got.icon, TexturePath());
  if (icon) icon->node().setActive(!picture.first.isNone() && GUIHelper::setSprite(icon, picture));
  DoShow();
}

void GetItemPopUp::plain(Node& node) {
  using namespace PlainParts;
  standFree(node, {340, 44});
  auto& panel = addPicture(node, "panel", {}, {340, 44}, look.panel);
  panel.round = look.round;
  auto& popUp = *node.get<GetItemPopUp>();
  popUp.icon = addPicture(panel.node(), "icon", {-144, 0}, {36, 36}, {});
  auto& name = addText(panel.node(), "name", {22, 0}, {284, 26}, look.small);
  name.side = TextSide::Left;
  popUp.tmp_name = name;
}

// Between its lines a finger finds what lies behind.
void GetItemPopupController::plain(Node& node) {
  PlainParts::standFree(node, {340, 44});
  PlainParts::pin(node, {0, 0}, {178, 240});  // above the stick, beside the fight
}

void GetItemPopupController::onWake() {
  if (item) item->node().setActive(false);
}

void GetItemPopupController::AddItem(const Ref<GetItemInfo>& got, int) {
  if (!item) return;
  shown_.removeIf([](auto& popup) { return !popup; });
  for (auto& popup : shown_) popup->node().setPos(popup->node().pos() + Vector3{0, height, 0});
  auto& made = *copy(item->node(), &node()).get<GetItemPopUp>();
  made.node().setActive(true);
  made.Show(*got);
  made.OnClose.add([](PopUpBase& popup) { destroy(popup.node()); });
  made.Close(shownTime);
  shown_.add(made);
}

}  // namespace Kelvo
