#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/ContentTypes.h"

namespace Kelvo {

// The menu of all battle modes. Their lobbies only open while the hero is in a normal field; elsewhere a toast says so.
class BattleMenu : public WidgetWindow {
 public:
  Live<Button> Btn_PVP, Btn_ShowDownSingle, Btn_Reverse, Btn_EXP, Btn_DAILY, Btn_DATE, Btn_INFINITE, Btn_GUILDRAID,
      Btn_GUILDBATTLE, Btn_BOSSDUNGEON, Btn_CASTLE, Btn_RESOURCE, Btn_WORLDBOSS, Btn_GuildBattleField, Btn_GlobalField;
  FIELDS(base<WidgetWindow>(this), Btn_PVP, Btn_ShowDownSingle, Btn_Reverse, Btn_EXP, Btn_DAILY, Btn_DATE, Btn_INFINITE,
         Btn_GUILDRAID, Btn_GUILDBATTLE, Btn_BOSSDUNGEON, Btn_CASTLE, Btn_RESOURCE, Btn_WORLDBOSS, Btn_GuildBattleField,
         Btn_GlobalField)
  void plain(Node& node);
  BattleMenu() { showCloseBtn = false; }  // the main screen folds it instead

  // Opens a lobby by its class: BattleMenu::Open<ArenaWindow>(). If `fieldId` belongs to this mode, it is selected
  // there.
  template <class T>
  static void Open(const Text& fieldId = {}) {
    Open(typeName<T>(), fieldId);
  }
  static void Open(std::string_view window, const Text& fieldId = {});
  template <class T>
  static Live<WidgetWindow> DoOpen(const Text& fieldId = {}) {  // also works outside of normal fields
    return DoOpen(typeName<T>(), fieldId);
  }
  static Live<WidgetWindow> DoOpen(std::string_view window, const Text& fieldId = {});
  static bool Open(ContentType content);  // like a click on the button; false if the content isn't a battle
  template <class T>
  static void OpenModalBattleWindow() {
    OpenModalBattleWindow(typeName<T>());
  }
  static void OpenModalBattleWindow(std::string_view window);  // in front of everything else

  bool closeOthers() const override { return false; }
  void onWake() override;

 private:
  struct Row;
  static const Row rows[];
};

}  // namespace Kelvo
