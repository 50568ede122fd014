#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

// A list that unfolds under a button of the main screen, and follows it. The class below fills it by DoInvalidate.
class MenuDropDown : public WidgetBase {
 public:
  Live<Node> widgetPanel;
  FIELDS(widgetPanel)
  // Its own rectangle says how large the list gets.
  static Node& addPlainPanel(Node& node, const Vector2& size);

  void setBtn(Node& button);
  void OpenOrClose() { isOpened() ? Hide() : Show(); }
  bool isOpened() const { return widgetPanel && widgetPanel->active(); }
  using WidgetBase::Show;
  virtual void Show();
  void Hide();
  void panelHide();  // folds it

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
