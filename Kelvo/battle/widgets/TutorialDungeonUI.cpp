/*
 * Builds the panel for lessons in plain, which stores its node in dlg and its label in text.
 * SetTutorialText then shows the panel with a localized string, and ClearTutorialText hides it but
 * leaves the last string in place.
 */
#include "Kelvo/battle/widgets/TutorialDungeonUI.h"

#include "engine/ui/Label.h"
#include "Kelvo/ui/parts/PositionByOrientation.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(TutorialDungeonUI)

void TutorialDungeonUI::SetTutorialText(const Text& category, const Text& id) {
  // The panel opens even if the label is gone, since the check of text comes after it.
  SceneHelper::setActive(dlg, true);
  if (!text) return;
  auto& shown = SceneHelper::GetOrAddComponent<LabelLocalFormat>(text->node());  // follows changes of the language
  // Both halves of the key must be set before refreshUI looks up the string.
  shown.category = category;
  shown.stringkey = id;
  shown.refreshUI();
}
void TutorialDungeonUI::ClearTutorialText() { SceneHelper::setActive(dlg, false); }

void TutorialDungeonUI::plain(Node& node) {
  using namespace PlainParts;
  DungeonUI::plain(node);
  constexpr Vector2 size{320, 72};  // fits between the joystick and the skills
  auto& panel = addPicture(node, "lesson", {}, size, look.panel, look.round);
  pin(panel.node(), {0.5f, 0}, {});
  auto& place = panel.node().add<PositionByOrientation>();
  place.landscape = {10, 24};
  place.portrait = {0, 420};  // above the switches
  dlg = panel.node();
  // The label is smaller than the panel by one gap in both directions.
  text = addText(panel.node(), "text", {}, size - Vector2::one * look.gap, look.normal);
  text->setWraps(true);
}

}  // namespace Kelvo
