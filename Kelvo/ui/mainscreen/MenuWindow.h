#pragma once
#include "Kelvo/core/contents/ContentsButton.h"
#include "Kelvo/ui/windows/WindowManager.h"

namespace Kelvo {

class MainMenuWindow;

// The menu of all screens. A button whose window hasn't come yet stays hidden.
class MenuWindow : public WidgetWindow {
 public:
  Live<Node> Btn_Hero, Btn_Costume, Btn_Skill, Btn_Quest, Btn_Guild, Btn_Craft, Btn_Combine, Btn_Exchange, Btn_Vehicle,
      Btn_Pet, Btn_Collection, Btn_Option, Btn_Rank, Btn_BatterySave, Btn_Achievement, Btn_DailyMission, Btn_Mail,
      Btn_DailyCheck, Btn_Event, Btn_Warehouse, Btn_FieldGuide, Btn_Family, Btn_Extract;
  FIELDS(base<WidgetWindow>(this), Btn_Hero, Btn_Costume, Btn_Skill, Btn_Quest, Btn_Guild, Btn_Craft, Btn_Combine,
         Btn_Exchange, Btn_Vehicle, Btn_Pet, Btn_Collection, Btn_Option, Btn_Rank, Btn_BatterySave, Btn_Achievement,
         Btn_DailyMission, Btn_Mail, Btn_DailyCheck, Btn_Event, Btn_Warehouse, Btn_FieldGuide, Btn_Family, Btn_Extract)

  static void plain(Node& node);
  static void plainGrid(Node& node);  // for other menus, too
  static Button& addPlainTile(Node& node, std::string_view name);
  MenuWindow() { showCloseBtn = false; }  // it lies on the main screen, which folds it

  // Opens a window when its feature is open, else tells why not.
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

  // Opens a feature from elsewhere, as its button does. Tells the player when it is closed.
  static void openFeature(ContentType content);
  // The buttons that stand beside the menu. Gives those whose windows haven't come yet.
  static List<Live<Node>> wireButtons(MainMenuWindow& screen);

  bool closeOthers() const override { return false; }
  void onWake() override;

 private:
  struct Row;
  static const Row rows[];
  static void press(const Row& row, Live<Node> button);
};

// Shows one of several panels.
class MenuContext : public Component {
 public:
  Live<Node> target, root;  // one of the latter's children
  FIELDS(target, root)
  void OnActivate(bool activate);
  void ChangeContext();
};

}  // namespace Kelvo
