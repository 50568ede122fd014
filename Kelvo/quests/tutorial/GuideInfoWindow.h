#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Explains something, whenever the player asks for it. There is one at most.
class GuideInfoWindow : public WidgetWindow {
 public:
  Live<Button> Btn_Ok, Btn_Close;
  Live<Label> tmp_title, tmp_msg;
  FIELDS(base<WidgetWindow>(this), Btn_Ok, Btn_Close, tmp_title, tmp_msg)
  static void plain(Node& node);

  // A missing text is empty. None when there is no window.
  static Live<GuideInfoWindow> ShowOk(const Text& titleCat, const Text& titleKey, const Text& bodyCat,
                                      const Text& bodyKey);
  void OnOk() { Destroy(); }
  void onWake() override;

 private:
  static inline Live<GuideInfoWindow> wnd;
};

// The button of a screen that opens it. The template says with which texts.
class GuideInfoBtn : public WidgetBase {
 public:
  Text titleCat = "", titleKey = "", bodyCat = "", bodyKey = "";
  FIELDS(titleCat, titleKey, bodyCat, bodyKey)
  void OnOpen() { GuideInfoWindow::ShowOk(titleCat, titleKey, bodyCat, bodyKey); }
  void onWake() override;
};

}  // namespace Kelvo
