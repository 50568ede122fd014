/*
 * Shows victory or defeat after a guild battlefield and leads the player back to the field. Set
 * must run first, as it picks the label and keeps the callback that OnReturn hands on.
 */
#include "Kelvo/screens/guild/battles/GuildBattleFieldResultWindow.h"

#include "engine/ui/Plain.h"
#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(GuildBattleFieldResultWindow)

void GuildBattleFieldResultWindow::plain(Node& node) {
  // Each entry names the member to fill and its colour. The key serves both as the node's name and
  // as the key of its text.
  for (auto [part, key, colour] : {std::tuple(&victory, "victory", look.title), {&defeat, "defeat", look.faint}}) {
    auto& label = addPlain<Label>(node, key);
    label.colour = colour;
    label.setSize(look.large);
    PlainParts::localize(label, "GuildBattleFieldWindow", key);
    *part = label.node();
  }
}

void GuildBattleFieldResultWindow::onWake() {
  GUIHelper::AddButtonHandler(Btn_Return, *this, &GuildBattleFieldResultWindow::OnReturn);
}

void GuildBattleFieldResultWindow::Set(bool isVictory, Callback<> onReturnToField) {
  SceneHelper::setActive(victory, isVictory);
  SceneHelper::setActive(defeat, !isVictory);
  // Kept until the button is pressed, since the return to the field starts there.
  onReturnToField_ = std::move(onReturnToField);
}

void GuildBattleFieldResultWindow::OnReturn() { FieldBattleSceneParam::GoBackToField(onReturnToField_); }

}  // namespace Kelvo
