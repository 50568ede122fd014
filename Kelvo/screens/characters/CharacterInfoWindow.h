#pragma once
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class CharacterDescWidget;
class InfoWidget;
class LicenseWidget;
class ModelViewer;
class UpbringingWidget;

// Window about the player's own character, with tabs for abilities, the profile for friends, and crafts.
class CharacterInfoWindow : public WidgetWindow {
 public:
  Live<TabMenu> Tab_Info, Tab_License, Tab_Upbringing;
  Live<CharacterDescWidget> info;
  Live<CharacterDescWidget> ability_default;  // a short form; clicking it opens info_widget
  Live<InfoWidget> info_widget;
  Live<Button> closeAbilityDetail;
  Live<LicenseWidget> license;
  Live<UpbringingWidget> upbringing;
  Live<ModelViewer> modelViewer;
  FIELDS(base<WidgetWindow>(this), Tab_Info, Tab_License, Tab_Upbringing, info, ability_default, info_widget,
         closeAbilityDetail, license, upbringing, modelViewer)
  void plain(Node& node);

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;
  void setDetail(bool isShown);
  void createTempModel(const Ref<MonsterInfo>& who);

 private:
  void showDetail();
  void fill();
  Ref<TabMenuGroup> tabs_;
};

}  // namespace Kelvo
