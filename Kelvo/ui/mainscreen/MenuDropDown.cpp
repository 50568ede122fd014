#include "Kelvo/ui/mainscreen/MenuDropDown.h"

#include <algorithm>

#include "engine/play/Tween.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/windows/Layer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MenuDropDown)

Node& MenuDropDown::addPlainPanel(Node& node, const Vector2& size) {
  using namespace PlainParts;
  setFixedLayout(node, size);
  auto& panel = addPicture(node, "widgetPanel", {}, size, look.panel, look.round);
  panel.hitTarget = true;
  panel.rect().setPivot({0.5f, 1});
  panel.node().add<Mask>();
  panel.node().setActive(false);
  node.get<MenuDropDown>()->widgetPanel = panel.node();
  return panel.node();
}

void MenuDropDown::setBtn(Node& button) {
  btn_ = button;
  calcPosition();
}

// Places the list below the button, or above a button in the lower half of the screen, and within the screen's width.
void MenuDropDown::calcPosition() {
  if (!btn_ || !widgetPanel || !node().parent()) return;
  auto& screen = *node().parent();
  auto& list = Rect::of(*widgetPanel);
  auto room = Rect::of(screen).box(), button = Rect::of(*btn_).box();
  auto at = screen.toLocal(btn_->toWorld(button.centre()));
  bool isLow = at.y < room.centre().y;
  list.setPivot({0.5f, isLow ? 0.f : 1.f});
  float side = list.size().x / 2 + look.gap;
  at.x = std::clamp(at.x, room.x + side, std::max(room.x + side, room.max().x - side));
  at.y += isLow ? button.height / 2 : -button.height / 2;
  widgetPanel->setWorldPos(screen.toWorld(at));
}

void MenuDropDown::Show() {
  if (!widgetPanel) return;
  calcPosition();
  DoInvalidate();
  widgetPanel->setActive(true);
  unfold(0, initSize_.y, 0.3f);
}

void MenuDropDown::Hide() {
  if (widgetPanel) widgetPanel->setActive(false);
  if (auto tab = btn_ ? btn_->get<TabMenu>() : nullptr) tab->setSelected(false);
}

void MenuDropDown::panelHide() { unfold(initSize_.y, 0, 0.2f); }

void MenuDropDown::unfold(float from, float to, float seconds) {
  finishTweens(widgetPanel.get());
  auto& rect = Rect::of(*widgetPanel);
  rect.setSize(Axis::Vertical, from);
  tweenSize(rect, {initSize_.x, to}, seconds).ease(Ease::OutSine);
}

void MenuDropDown::onWake() { Layer::add(widgetPanel, *this, &MenuDropDown::Hide); }

void MenuDropDown::onEnable() {
  if (initSize_ == Vector2()) initSize_ = Rect::of(node()).size();
}

// Finishes all animations, which would otherwise continue over the next screen.
void MenuDropDown::onDisable() { finishTweens(); }

void MenuDropDown::onFrame() {
  if (!isOpened()) return;
  calcPosition();
  if (btn_ && !btn_->activeInScene()) Hide();  // it could no longer be closed
}

}  // namespace Kelvo
