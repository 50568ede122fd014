#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// A help text that the player can open at any time. Only one window exists at a time.
class GuideInfoWindow : public WidgetWindow {
 public:
  Live<Button> Btn_Ok, Btn_Close;
  Live<Label> tmp_title, tmp_msg;
  FIELDS(base<WidgetWindow>(this), Btn_Ok, Btn_Close, tmp_title, tmp_msg)
  void plain(Node& node);

  // Missing texts are shown as empty. Returns null if there is no window.
  static Live<GuideInfoWindow> ShowOk(const Text& titleCat, const Text& titleKey, const Text& bodyCat,
                                      const Text& bodyKey);
  void OnOk() { Destroy(); }
  void onWake() override;

 private:
  static inline Live<GuideInfoWindow> wnd;
};

// A help button that opens the window with the texts set in its template.
class GuideInfoBtn : public WidgetBase {
 public:
  // Adds the button to the title bar of a plain window, left of the close button. `page` is the tutorial page that
  // explains the window. If the window has its own close button, add that first.
  static void addPlain(Node& window, const char* page);

  Text titleCat = "", titleKey = "", bodyCat = "", bodyKey = "";
  FIELDS(titleCat, titleKey, bodyCat, bodyKey)
  void OnOpen() { opened_ = GuideInfoWindow::ShowOk(titleCat, titleKey, bodyCat, bodyKey); }
  void onWake() override;
  void onDisable() override;

 private:
  Live<GuideInfoWindow> opened_;
};

}  // namespace Kelvo
