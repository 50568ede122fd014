#pragma once
#include "Kelvo/core/contents/ContentsButton.h"
#include "Kelvo/ui/windows/WindowManager.h"

namespace Kelvo {

class MainMenuWindow;

// The main menu.
class MenuWindow : public WidgetWindow {
 public:
  Live<Node> Btn_Hero, Btn_Costume, Btn_Skill, Btn_Quest, Btn_Guild, Btn_Craft, Btn_Combine, Btn_Exchange, Btn_Vehicle,
      Btn_Pet, Btn_Collection, Btn_Option, Btn_Rank, Btn_BatterySave, Btn_Achievement, Btn_DailyMission, Btn_Mail,
      Btn_DailyCheck, Btn_Event, Btn_Warehouse, Btn_FieldGuide, Btn_Family, Btn_Extract;
  FIELDS(base<WidgetWindow>(this), Btn_Hero, Btn_Costume, Btn_Skill, Btn_Quest, Btn_Guild, Btn_Craft, Btn_Combine,
         Btn_Exchange, Btn_Vehicle, Btn_Pet, Btn_Collection, Btn_Option, Btn_Rank, Btn_BatterySave, Btn_Achievement,
         Btn_DailyMission, Btn_Mail, Btn_DailyCheck, Btn_Event, Btn_Warehouse, Btn_FieldGuide, Btn_Family, Btn_Extract)

  void plain(Node& node);
  static void plainGrid(Node& node);  // also used by other menus
  // If a feature is given, the button shows a padlock until the player has unlocked that feature.
  static Button& addPlainTile(WidgetWindow& menu, std::string_view name, ContentType feature = ContentType::None);
  MenuWindow() { showCloseBtn = false; }  // the main screen below closes it

  // Opens a window if its feature is unlocked; otherwise tells the player why it isn't.
  template <class T>
  static Live<T> open(ContentType content, bool clearWindowStack, ParamOf<T> param = {}) {
    if (content != ContentType::None && !ContentsButton::Check(content, false, true)) return nullptr;
    return WindowManager::open<T>(clearWindowStack, std::move(param));
  }
  template <class T>
  static Live<T> open(Live<Node> button, bool clearWindowStack, ParamOf<T> param = {}) {
    return open<T>(contentOf(button), clearWindowStack, std::move(param));
  }
  static ContentType contentOf(Live<Node> button);

  // Does the same as the button of a feature. If the feature is closed, tells the player why.
  static void openFeature(ContentType content);
  static void wireButtons(MainMenuWindow& screen);  // adds callbacks to the buttons beside the menu

  bool closeOthers() const override { return false; }
  void onWake() override;

 private:
  struct Row;
  static const Row rows[];
  static void press(const Row& row, Live<Node> button);
};

// Shows one of several panels and hides the others.
class MenuContext : public Component {
 public:
  Live<Node> target, root;  // `target` is a child of `root`
  FIELDS(target, root)
  void OnActivate(bool activate);
  void ChangeContext();
};

}  // namespace Kelvo
