/*
 * Shows HUDs above the objects of battle modes, with a button to use the object and, for towers, a
 * bar of what remains. A proxy calls init(), which creates the button, attaches the HUD to the
 * proxy's node and refreshes it. Later changes arrive through Invalidate(), and a press sends the
 * hero to the object. The plain() methods build simple templates in code.
 */
#include "Kelvo/battle/proxies/ModeObjectHuds.h"

#include "engine/ui/Slider.h"
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/control/OperateBtn.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(OperateHud, SkyLightTowerHud)

void ModeObjectHud::init(ModeObjectProxy& owner) {
  HudBase::init(owner);
  node().name = format("[{0}]{1}", owner.type().name, owner.getName());
  UIFollowTarget::StartFollow(owner.node(), {0, ModeObjectProxy::Height, 0}, *this);
  // The call is virtual, so a tower's slider gets its first value here instead of waiting for a
  // change.
  Invalidate();
}

void OperateHud::init(ModeObjectProxy& owner) {
  createOperateBtn(owner);
  ModeObjectHud::init(owner);
}

void OperateHud::createOperateBtn(ModeObjectProxy& owner) {
  // A repeated init() reuses the button and only sets it up again. Without a pivot there is no
  // button, which is why the other methods check for it.
  if (!operateBtn_ && operateBtnPivot) operateBtn_ = OperateBtn::create(*operateBtnPivot);
  if (!operateBtn_) return;
  // The button is a child of this HUD, so the callback must not keep the HUD alive.
  auto press = [hud = Live<OperateHud>(*this)] {
    if (hud) hud->OnOperateBtn();
  };
  operateBtn_->Set(TexturePath(iconPath()), press, owner, NpcType::None);
}

void OperateHud::OnOperateBtn() {
  // A press does nothing while the main screen has no hero control.
  if (auto control = MainUI::heroControlWidget()) control->moveToNpc(proxy);
}

void OperateHud::showOperateButton(bool show) {
  if (operateBtn_) operateBtn_->node().setActive(show);
}
void OperateHud::setColor(const Colour& color) {
  if (operateBtn_) operateBtn_->setColor(color);
}

void SkyLightTowerHud::Invalidate() {
  auto* tower = dynamic_cast<SkyLightTowerProxy*>(proxy.get());
  if (tower && remainCountSlider) remainCountSlider->setValue(tower->GetRemainCountRate());
}

// --- plain templates

void ChaosHud::plain(Node& node) {
  PlainParts::setFixedLayout(node, {200, 40});
  auto& name = PlainParts::addText(node, "name", {0, 0}, {200, 30}, 20);
  name.setText("CHAOS");
  name.colour = {0.85f, 0.6f, 1};
}

void OperateHud::plain(Node& node) {
  PlainParts::setFixedLayout(node, {120, 60});
  node.get<OperateHud>()->operateBtnPivot = PlainParts::addPart(node, "operateBtnPivot", {0, 30}, {});
}

void SkyLightTowerHud::plain(Node& node) {
  // Adds the layout and the button's pivot first; the bar comes on top of these.
  OperateHud::plain(node);
  auto& back = PlainParts::addPicture(node, "remainCountSlider", {0, -20}, {100, 8}, {0.1f, 0.11f, 0.14f, 0.8f});
  auto& left = PlainParts::addPicture(back.node(), "fill", {}, {}, {1, 0.85f, 0.3f});
  left.rect().fill();
  auto& slider = back.node().add<Slider>();
  slider.fill = left.rect();
  // The bar only displays a value, so touches must not change it.
  slider.interactable = false;
  node.get<SkyLightTowerHud>()->remainCountSlider = slider;
}

}  // namespace Kelvo
