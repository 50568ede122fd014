/*
 * Shows another player's character: a description, the model, and either equipment or costume.
 * showEquipment switches between those two and keeps the tab in step with them. Set hands one team
 * record to all parts and loads the model, while hiding the panel cleans the model viewer up, so
 * the owner calls Show(true) and then Set for each player. The long description opens and closes
 * through setDetail.
 */
#include "Kelvo/screens/characters/OtherChrInfoDetailPanel.h"

#include "engine/ui/Control.h"
#include "engine/ui/Label.h"
#include "engine/ui/Plain.h"
#include "engine/ui/PlainLayout.h"
#include "Kelvo/screens/characters/CharacterDescWidget.h"
#include "Kelvo/screens/characters/CostumePanelWidget.h"
#include "Kelvo/screens/items/EquipPanelWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/TabMenu.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/world/models/ModelViewer.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(OtherChrInfoDetailPanel)

using SceneHelper::setActive;

// There is room for the full description, without a short form. Next to it are the model and the equipment below it.
void OtherChrInfoDetailPanel::plain(Node& node) {
  ability_default = addPlain<CharacterDescWidget>(node, "about");
  constexpr float width = CostumePanelWidget::plainWidth;
  node.add<LayoutSize>().setPreferred({width + 2 * look.column + 6 * look.gap, -1});
  auto& figure = create("figure", &node);
  figure.add<Rect>();
  figure.add<LayoutSize>().setPreferred({width, -1});
  figure.add<PlainLayout>();
  modelViewer = addPlain<ModelViewer>(figure, "model");
  const Vector2 size{look.column, 200};
  modelViewer->texSize = size;
  modelViewer->node().add<LayoutSize>().setPreferred(size);
  equip = addPlain<EquipPanelWidget>(figure, "equip");
  // The equipment widget is built with this control, which has no use on someone else's equipment.
  destroyNow(equip->autoEquip->node());
  costume = addPlain<CostumePanelWidget>(figure, "costume");
  for (Live<WidgetBase> row : {Live<WidgetBase>(equip), Live<WidgetBase>(costume)})
    row->node().add<LayoutSize>().setPreferred({width - 2 * look.gap, -1});
  Tab_Equip = CostumePanelWidget::addPlainSwitch(figure);
  auto& secret = addPlain<Label>(figure, "secret");
  secret.setText("This player keeps their equipment private.");
  secret.colour = look.faint;
  objAllowCheckStat = secret.node();
  // This layout has no long description, so onWake finds `info` empty and adds no click handler to
  // the description.
  skipPlainFields(node, {"info", "closeAbilityDetail"});
}

void OtherChrInfoDetailPanel::onWake() {
  if (ability_default && info)
    GUIHelper::AddButtonHandler(Live<Node>(ability_default->node()), *this,
                                [](OtherChrInfoDetailPanel& self) { self.setDetail(!self.info->isActive()); });
  GUIHelper::AddButtonHandler(closeAbilityDetail, *this, [](OtherChrInfoDetailPanel& self) { self.setDetail(false); });
  if (Tab_Equip)
    Tab_Equip->callback.add(*this,
                            [](OtherChrInfoDetailPanel& self, TabMenu& tab) { self.showEquipment(!tab.selected()); });
}

void OtherChrInfoDetailPanel::setDetail(bool isShown) { setActive(info, isShown); }

void OtherChrInfoDetailPanel::showEquipment(bool on) {
  if (Tab_Equip) Tab_Equip->setSelected(on);
  setActive(equip, on);
  setActive(costume, !on);
}

void OtherChrInfoDetailPanel::Show(bool show) {
  // Starts on the equipment, whatever was visible last. After a close the viewer has been cleaned
  // up, and only Set loads a character into it again.
  if (show)
    showEquipment(true);
  else if (modelViewer)
    modelViewer->Cleanup();
  WidgetBase::Show(show);
}

void OtherChrInfoDetailPanel::Set(const Ref<DetailTeamInfo>& teamInfo) {
  auto& who = teamInfo->monsterInfo;
  auto& family = teamInfo->avataFamilyStatus;
  // A long description left open for the previous player would otherwise stay open for this one.
  setDetail(false);
  if (ability_default) ability_default->Set(who, teamInfo->guildJoinState);
  if (info) info->Set(who, teamInfo->guildJoinState, true);
  if (equip) equip->Set(who, family ? family->WeddingRingItemType : 0, teamInfo->allowCheckStat, {});
  if (costume) costume->Set(who, teamInfo->allowCheckStat, {});
  if (modelViewer) modelViewer->LoadCharacter(who, "LobbyAni_stand");
  // Takes the same permission that the equipment and costume have just received, so the notice
  // appears exactly when they are told to withhold the stats.
  setActive(objAllowCheckStat, !teamInfo->allowCheckStat);
}

}  // namespace Kelvo
