/*
 * Keeps a list panel beside a button while it is open. Show() places the panel, has DoInvalidate()
 * fill it, and then unfolds it from zero height to the size recorded by onEnable(). Hide()
 * switches the panel off at once, whereas panelHide() only animates the height to zero and doesn't
 * deactivate the panel itself.
 */
#include "Kelvo/ui/mainscreen/MenuDropDown.h"

#include "engine/play/Tween.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/windows/Layer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MenuDropDown)

Node& MenuDropDown::addPlainPanel(Node& node, const Vector2& size, const Vector2& pivot) {
  using namespace PlainParts;
  setFixedLayout(node, size);
  auto& panel = addPicture(node, "widgetPanel", {}, size, look.panel, look.round);
  panel.hitTarget = true;
  panel.rect().setPivot(pivot);
  panel.node().add<Mask>();
  panel.node().setActive(false);
  node.get<MenuDropDown>()->widgetPanel = panel.node();
  return panel.node();
}

void MenuDropDown::setBtn(Node& button) {
  btn_ = button;
  calcPosition();
}

// Places the pivot of the list at the lower left corner of the button.
void MenuDropDown::calcPosition() {
  constexpr float inside = 11;
  if (!btn_ || !widgetPanel) return;
  auto box = Rect::of(*btn_).box();
  float depth = widgetPanel->pos().z;
  // Goes to the centre first and shifts from there: with the centre at (0, 0) and a box of 100 by
  // 40, the pivot ends at (-39, -20). The saved depth undoes what setWorldPos() did to z.
  widgetPanel->setWorldPos(btn_->toWorld(box.centre()));
  auto pos = widgetPanel->pos();
  widgetPanel->setPos({pos.x - box.width / 2 + inside, pos.y - box.height / 2, depth});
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
  // An unfinished fold would otherwise go on changing the height during this one.
  finishTweens(widgetPanel.get());
  auto& rect = Rect::of(*widgetPanel);
  rect.setSize(Axis::Vertical, from);
  tweenSize(rect, {initSize_.x, to}, seconds).ease(Ease::OutSine);
}

void MenuDropDown::onWake() { Layer::add(widgetPanel, *this, &MenuDropDown::Hide); }

void MenuDropDown::onEnable() {
  // Recorded only while still zero, so a later size of the node doesn't replace it.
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
