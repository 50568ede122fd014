/*
 * Builds the layout shared by the descriptions of skills and masteries. In the constructor `down`
 * is the distance from the upper edge: a row is placed there, then its height and a gap are added,
 * so the height of the whole node follows from the last value. The buttons hang on the lower edge
 * instead, through `addFoot`, which `makeNext` uses again for its closing button.
 */
#include "Kelvo/screens/characters/skills/PlainDescription.h"

#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/plain/PlainTexts.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"

namespace Kelvo {

using namespace PlainParts;

static constexpr float line = 24, text = 62, press = 38;

// Adds a text `down` units below the upper edge. `left` and `right` are fractions of the width.
static Live<Label> write(Node& node, const char* name, float left, float right, float down, float height,
                         TextSide side = TextSide::Left) {
  return below(addText(node, name, look.small, side), down, height, Vector2::one * look.gap, {left, right});
}

// Both anchors lie on the lower edge, so the insets put the button from `look.gap` to `look.gap +
// press` above it, which makes it 38 high.
static Live<Button> addFoot(Node& node, const char* name, const char* caption, float left, float right) {
  return stretch(addTextButton(node, name, {}, {}, caption), {left, 0}, {right, 0}, {look.gap / 2, look.gap},
                 {look.gap / 2, -look.gap - press});
}

PlainDescription::PlainDescription(Node& node) {
  float down = look.gap;
  iconParent = &addPart(node, "icons", {}, {iconSide, iconSide});
  pin(*iconParent, {0, 1}, {look.gap, -down});
  name = write(node, "name", 0, 0.8f, down, 28);
  // Places the name a second time, now starting to the right of the icon: 52 units plus two gaps
  // from the left.
  below(*name, down, 28, {iconSide + 2 * look.gap, 0}, {0, 0.8f});
  name->setSize(look.normal);
  name->colour = look.title;
  level = write(node, "level", 0.75f, 1, down, 28, TextSide::Right);
  localize(*level, "skilletc", "level");
  down += iconSide + look.gap;
  desc = write(node, "desc", 0, 1, down, text);
  desc->setWraps(true);
  desc->height = TextHeight::Top;
  down += text + look.gap;
  more = &addPart(node, "more", {}, {});
  below(*more, down, moreHeight);
  down += moreHeight + look.gap;
  write(node, "goldCaption", 0, 0.2f, down, line)->setText("Gold");
  gold = write(node, "gold", 0.15f, 0.5f, down, line, TextSide::Right);
  write(node, "pointsCaption", 0.5f, 0.75f, down, line)->setText("Points");
  points = write(node, "points", 0.7f, 1, down, line, TextSide::Right);
  for (auto* caption : {"goldCaption", "pointsCaption"}) node.findBelow(caption)->get<Label>()->colour = look.faint;
  down += line + look.gap;
  next = addFoot(node, "Btn_NextLevel", "Next level", 0, 0.36f);
  levelUp = addFoot(node, "Btn_LevelUp", "Raise", 0.64f, 1);
  // The rows take 52 + 62 + 64 + 24 = 202 units; with the buttons that makes 240 plus six gaps.
  setFixedLayout(node, {look.column, down + press + look.gap}, look.row);
}

// Null entries are skipped. The closing button takes the place of `levelUp`, so that one has to be
// among `buttons` or the two overlap.
void PlainDescription::makeNext(Node& description, std::initializer_list<Live<Node>> buttons) {
  for (auto& button : buttons)
    if (button) destroyNow(*button);
  addFoot(description, "Btn_CloseNext", "Close", 0.64f, 1)->node().add<CloseWindowBtn>();
}

}  // namespace Kelvo
