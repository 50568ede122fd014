#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

// A list that unfolds beside a button of the main screen, and moves with it. Derived classes fill it in DoInvalidate().
class MenuDropDown : public WidgetBase {
 public:
  Live<Node> widgetPanel;
  FIELDS(widgetPanel)
  // The list unfolds to the size of the node. Its pivot is placed at the lower left corner of the button.
  static Node& addPlainPanel(Node& node, const Vector2& size, const Vector2& pivot);

  void setBtn(Node& button);
  void OpenOrClose() { isOpened() ? Hide() : Show(); }
  bool isOpened() const { return widgetPanel && widgetPanel->active(); }
  using WidgetBase::Show;
  virtual void Show();
  void Hide();
  void panelHide();  // folds the list with an animation

  void onWake() override;
  void onEnable() override;
  void onDisable() override;
  void onFrame() override;

 protected:
  const Live<Node>& btn() const { return btn_; }

 private:
  void calcPosition();
  void unfold(float from, float to, float seconds);

  Live<Node> btn_;
  Vector2 initSize_;
};

}  // namespace Kelvo
