/*
 * Shows the name, shop picture, quest mark and operate button above an NPC. The base class stores
 * the NPC in init; then the HUD starts to follow it, gets its button and writes its texts.
 * Invalidate does that last step and runs again when the language changes, so it must bear
 * repetition. Pressing the button sends the hero to the NPC through the control widget.
 */
#include "Kelvo/battle/hud/NpcHud.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/OperateBtn.h"
#include "Kelvo/battle/hud/ShadedLabel.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/world/field/FieldSettingNpc.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/ResourceTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(NpcHud)

bool NpcHud::Check(const LobbyNpc& npc) { return npc.npcPoint() && Check(npc.npcPoint()->npcType); }

// Selects the kinds that get a name in Invalidate. A new kind that needs a picture on its button
// also needs a case in operateIcon.
bool NpcHud::Check(NpcType type) {
  switch (type) {
    case NpcType::Normal:
    case NpcType::WarpPointIn:
    case NpcType::Resource:
    case NpcType::FishingPoint:
    case NpcType::NpcShop:
    case NpcType::CastleBattleTowerPoint:
    case NpcType::EventShop:
    case NpcType::Identify:
    case NpcType::Sell:
    case NpcType::FamilyShop:
      return true;
    default:
      return false;
  }
}

void NpcHud::init(LobbyNpc& npc) {
  // Has to come first, because it sets the proxy that the following steps use.
  HudBase::init(npc);
  // The callback holds a live reference and gives a zero offset once the NPC is gone.
  UIFollowTarget::StartFollow(npc.node(), [owner = proxy] { return owner ? owner->getTagAddPos() : Vector3(); }, *this);
  createOperateBtn();
  Invalidate();
}

bool NpcHud::checkVisible() { return proxy && proxy->isOperatable(); }

// --- operate button

TexturePath NpcHud::shopImage() const {
  auto setting = proxy ? proxy->setting() : nullptr;
  return setting && setting->npcPoint ? setting->npcPoint->shopIconImage : TexturePath();
}

TexturePath NpcHud::operateIcon() const {
  // Needs a proxy with a point, which createOperateBtn has checked.
  auto& point = *proxy->npcPoint();
  switch (point.npcType) {
    case NpcType::Resource: {
      auto row = Data::row<ResourceTable>(point.resourceId);
      if (row && row->type == ResourceData::ResourceType::mine) return TexturePath(IconPath_Mining);
      if (row && row->type == ResourceData::ResourceType::harvest) return TexturePath(IconPath_Gathering);
      // A resource without a row, or of another type, gets an empty path.
      return {};
    }
    case NpcType::FishingPoint:
      return TexturePath(IconPath_Fishing);
    case NpcType::CastleBattleTowerPoint:
      return TexturePath(IconPath_CastleBattleTowerPoint);
    case NpcType::NpcShop:
    case NpcType::EventShop:
    case NpcType::Identify:
    case NpcType::Sell:
    case NpcType::FamilyShop:
      return shopImage();
    default:
      return {};
  }
}

void NpcHud::createOperateBtn() {
  if (!operateBtnPivot || !proxy->npcPoint()) return;
  operateBtn_ = OperateBtn::create(*operateBtnPivot);
  if (!operateBtn_) return;
  // The button is a child of this HUD, so the callback must not keep the HUD alive.
  auto press = [hud = Live<NpcHud>(*this)] {
    if (hud) hud->OnOperateBtn();
  };
  operateBtn_->Set(operateIcon(), press, proxy, proxy->npcPoint()->npcType);
}

void NpcHud::OnOperateBtn() {
  if (auto control = MainUI::heroControlWidget()) control->moveToNpc(proxy);
}

void NpcHud::setColor(const Colour& color) {
  if (operateBtn_) operateBtn_->setColor(color);
}

// --- name and marks

void NpcHud::Invalidate() {
  if (!proxy || !proxy->npcPoint()) return;
  auto& point = *proxy->npcPoint();
  if (point.npcType == NpcType::WarpPointIn) {
    // A warp point is named after its resourceId. If that is empty or has no name, the name of the
    // field in arg is used.
    auto name = point.resourceId.isEmpty() ? Text() : FieldDescTool::buildFieldWarpPointName(point.resourceId);
    setName(name.isEmpty() ? FieldDescTool::buildFieldName(point.arg) : name, NpcType::None);
  } else if (Check(point.npcType)) {
    setName(proxy->getName(), point.npcType);
    // Has to follow setName, which hides the shop picture.
    if (point.npcType == NpcType::NpcShop || point.npcType == NpcType::EventShop) setShop();
  }
  node().setActive(proxy->isOperatable());
}

void NpcHud::setName(const Text& name, NpcType type) {
  // A fishing point shows no text, but its name still goes into the name of the node.
  if (textObj) textObj->setActive(type != NpcType::FishingPoint);
  if (tmp_text) tmp_text->setText(name);
  if (shopIcon) shopIcon->node().setActive(false);
  node().name = format("[NpcHud][{0}]", name);
}

void NpcHud::setShop() {
  auto image = shopImage();
  if (!shopIcon) return;
  shopIcon->node().setActive(!image.isAbsent());
  if (image.isAbsent()) return;
  if (GUIHelper::setSprite(shopIcon, image)) shopIcon->setNativeSize();
  // Invalidate comes here again with each change of the language. Without this, every pass would
  // add another handler, and one click would call onClick several times.
  if (std::exchange(shopIsButton_, true)) return;
  shopIcon->hitTarget = true;
  GUIHelper::AddButtonHandler(Live<Node>(shopIcon->node()), *this, [](NpcHud& self) {
    if (self.proxy) self.proxy->onClick();
  });
}

void NpcHud::setQuest(bool reward) {
  // Hides the other mark first, so that at most one is visible.
  clearQuest();
  if (auto& mark = reward ? questReward : questTarget) mark->node().setActive(true);
  // Only an open quest changes the colour of the name; a reward keeps the usual one.
  if (tmp_text) tmp_text->colour = reward ? _nameColor : _nameColorQuest;
}

void NpcHud::clearQuest() {
  // The shop picture goes too, and returns with the next Invalidate of a shop.
  for (auto& mark : {questTarget, questReward, shopIcon})
    if (mark) mark->node().setActive(false);
  if (tmp_text) tmp_text->colour = _nameColor;
}

// --- plain template

void NpcHud::plain(Node& node) {
  using namespace PlainParts;
  skipPlainFields(node, {"shopIcon"});  // the operate button has the same picture
  setFixedLayout(node, {260, 80});
  auto& text = addText<ShadedLabel>(node, "tmp_text", {0, -28}, {260, 20}, 17);
  text.colour = _nameColor;
  textObj = text.node();
  tmp_text = text;
  // The letter is a child of the picture, so setQuest and clearQuest switch both with one node. A
  // mark starts hidden until setQuest shows it.
  auto addMark = [&](std::string name, const Colour& colour, const char* letter) {
    auto& mark = addPicture(node, std::move(name), {0, 0}, {26, 26}, colour, 13);
    auto& sign = addText(mark.node(), "sign", {}, {26, 26}, 18);
    sign.setText(letter);
    sign.colour = {0.1f, 0.11f, 0.14f};
    mark.node().setActive(false);
    return Live<Image>(mark);
  };
  questTarget = addMark("questTarget", {1, 0.95f, 0.3f}, "!");
  questReward = addMark("questReward", {0.5f, 0.95f, 0.5f}, "?");
  // Without this node createOperateBtn makes no button.
  operateBtnPivot = addPart(node, "operateBtnPivot", {0, 30}, {});
}

}  // namespace Kelvo
