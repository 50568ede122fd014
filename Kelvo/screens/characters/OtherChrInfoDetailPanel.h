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
  Live<CharacterDescWidget> ability_default;  // a short form; clicking it opens `info`
  Live<InfoWidget> info;
  Live<Button> closeAbilityDetail;
  Live<EquipPanelWidget> equip;
  Live<CostumePanelWidget> costume;
  Live<TabMenu> Tab_Equip;       // selected while `equip` is shown, not `costume`
  Live<Node> objAllowCheckStat;  // shown if the player hides item stats
  FIELDS(modelViewer, ability_default, info, closeAbilityDetail, equip, costume, Tab_Equip, objAllowCheckStat)
  void plain(Node& node);

  void Set(const Ref<DetailTeamInfo>& teamInfo);
  void setDetail(bool isShown);
  void Show(bool show) override;
  void onWake() override;

 private:
  void showEquipment(bool on);
};

}  // namespace Kelvo
