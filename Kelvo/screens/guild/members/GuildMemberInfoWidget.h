#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace Kelvo {

class AvatarWidget;
class CharacterDescWidget;
class CostumePanelWidget;
class EquipPanelWidget;
class ModelViewer;
class TabMenu;

// Details of a member, with his model, equipment and costumes.
class GuildMemberInfoWidget : public WidgetBase {
 public:
  Live<AvatarWidget> avatar;
  Live<ModelViewer> modelViewer;
  Live<EquipPanelWidget> equips;
  Live<CostumePanelWidget> costumes;
  Live<CharacterDescWidget> desc;
  Live<TabMenu> ToggleCostume;  // selected while the equipment is shown instead of the costumes
  FIELDS(avatar, modelViewer, equips, costumes, desc, ToggleCostume)

  Ref<GuildMemberInfo> info;
  void Set(const Ref<GuildMemberInfo>& member);
  void Show(bool show) override;

 private:
  void OnToggle(TabMenu& tab);
};

}  // namespace Kelvo
