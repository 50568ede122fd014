#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct DetailTeamInfo;
}

namespace Kelvo {

class CharacterDescWidget;
class CostumePanelWidget;
class EquipPanelWidget;
class InfoWidget;
class ModelViewer;
class TabMenu;

// Another player's abilities and equipment.
class OtherChrInfoDetailPanel : public WidgetBase {
 public:
  Live<ModelViewer> modelViewer;
  Live<CharacterDescWidget> ability_default;  // a tap opens all of it
  Live<InfoWidget> info;
  Live<Button> closeAbilityDetail;
  Live<EquipPanelWidget> equip;
  Live<CostumePanelWidget> costume;
  Live<TabMenu> Tab_Equip;       // selected while his equipment is seen
  Live<Node> objAllowCheckStat;  // he keeps to himself what his things can do
  FIELDS(modelViewer, ability_default, info, closeAbilityDetail, equip, costume, Tab_Equip, objAllowCheckStat)
  static void plain(Node& node);

  void Set(const Ref<DetailTeamInfo>& teamInfo);
  void setDetail(bool isShown);
  void Show(bool show) override;
  void onWake() override;

 private:
  void showEquipment(bool on);
};

}  // namespace Kelvo
