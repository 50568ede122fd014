/*
 * Shows short notices about fields: the name of a place just entered, the reward of a boss and the
 * countdown before a warp. The notices for entering and warping close themselves after closeDelay,
 * and each frame checks whether they must end sooner. The warp itself is stored as closeAction_
 * and carried out by DoClose, so closing means going, unless OnCancel has emptied it first.
 */
#include "Kelvo/world/maps/FieldPopUps.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "engine/ui/Slider.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/ui/game/RewardWidget.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/mainscreen/AvoidOverlap.h"
#include "Kelvo/ui/mainscreen/HudLook.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/world/maps/FieldDescTool.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(EnterFieldPopUp, WarpFieldPopUp, FieldBossRewardPopUp)

void FieldBossRewardPopUp::plain(Node& node) {
  using namespace PlainParts;
  // The base class goes first, because the node "edge" looked up below must exist by then.
  RewardPopUp::plain(node);
  constexpr Vector2 size{312, look.line};
  auto& head =
      addPicture(*node.findBelow("edge"), "head", {0, (look.line + look.gap) / 2}, size, look.panel, look.round);
  auto& words = addText(head.node(), "words", look.normal);
  words.colour = look.title;
  words.setText("Boss reward");
  shrinkToFit(words);
}

// --- EnterFieldPopUp

void EnterFieldPopUp::plain(Node& node) {
  PlainParts::coverScreen(node);
  node.add<AvoidOverlap>();
  const Vector2 size{300, look.line};
  auto& panel = PlainParts::addPicture(node, "Panel", {}, size, HudLook::glass);
  PlainParts::pin(panel.node(), {0.5f, 1}, {0, -142});
  panel.round = look.round;
  auto& name = PlainParts::addText(panel.node(), "tmp_fieldName", {}, size, look.normal);
  PlainParts::shrinkToFit(name);
  node.get<EnterFieldPopUp>()->tmp_fieldName = name;
}

void EnterFieldPopUp::Show(const Text& fieldId) {
  auto field = Data::row<FieldTable>(fieldId);
  auto map = field ? field->map : Text("<null>");
  // The map is compared, not the field, so moving between two fields on one map shows no new
  // notice. Unknown fields share the text "<null>" and count as one map.
  if (map == lastMap) return;
  lastMap = map;
  show(FieldDescTool::buildFieldName(fieldId));
}
void EnterFieldPopUp::ShowDungeonAreaEnter(int area) { show(FieldDescTool::buildDungeonAreaEnter(area)); }
void EnterFieldPopUp::ShowDungeonAreaClear(int area) { show(FieldDescTool::buildDungeonAreaClear(area)); }

void EnterFieldPopUp::show(const Text& text) {
  if (tmp_fieldName) tmp_fieldName->setText(text);
  DoShow();
  Close(closeDelay);
}

void EnterFieldPopUp::onFrame() {
  // The notice belongs to the main window and ends at once when that is missing or not open.
  if (!MainUI::instance || !MainUI::instance->isMainWndOpened()) return Close();
  PopUpBase::onFrame();
}

// --- WarpFieldPopUp

void WarpFieldPopUp::plain(Node& node) { node.add<AvoidOverlap>().waits = false; }
void WarpFieldPopUp::onWake() { GUIHelper::AddButtonHandler(Btn_Cancel, *this, &WarpFieldPopUp::OnCancel); }

void WarpFieldPopUp::Show(const Text& fieldId, const Text& portalId, bool isLocalWarp, bool immediately) {
  // The texts are captured by value, since the action is stored and runs long after the caller's
  // references may have ended.
  auto warp = [=] {
    if (isLocalWarp)
      FieldBattleSceneParam::GoToLocalWarp(fieldId, portalId, {});
    else
      FieldBattleSceneParam::GoToBattle(fieldId, false, portalId, {});
  };
  // An immediate warp shows nothing and leaves closeAction_ as it was.
  if (immediately) return warp();
  closeAction_ = warp;
  if (fieldName)
    fieldName->setText(isLocalWarp ? FieldDescTool::buildFieldWarpPointName(portalId)
                                   : FieldDescTool::buildFieldName(fieldId));
  GUIHelper::setValue(slider, 0);
  DoShow();
  Close(closeDelay);
}

void WarpFieldPopUp::OnCancel() {
  // Emptied before closing, because DoClose would otherwise carry out the warp.
  closeAction_ = nullptr;
  Close();
}

void WarpFieldPopUp::DoClose() {
  // The action is taken out before anything else runs, so it can't run twice even if the warp
  // closes this pop-up again.
  auto action = std::exchange(closeAction_, nullptr);
  PopUpBase::DoClose();
  if (action) action();
}

void WarpFieldPopUp::onFrame() {
  auto hero = MainUI::worldProxy() ? MainUI::hero() : nullptr;
  // Walking is allowed during the countdown; a hero who is otherwise busy, or no longer there,
  // cancels the warp.
  if (!hero || !hero->isIdle({.includeMoving = true})) return OnCancel();
  // The slider fills as time runs out: with a delay of 3 seconds and 1.2 left, it stands at 0.6.
  GUIHelper::setValue(slider, MathHelper::Clamp01((closeDelay - timeLeft()) / closeDelay));
  PopUpBase::onFrame();
}

}  // namespace Kelvo
