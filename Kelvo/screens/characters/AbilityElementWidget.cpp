/*
 * Shows abilities of a unit as rows of icon, name and value, or as a change with an arrow. A row
 * takes its ability from the template, through `abilType`, or from a Set() that names one and
 * passes it to show() first. AbilityInfoWidget keeps a context and hands it to its rows on each
 * redraw.
 */
#include "Kelvo/screens/characters/AbilityElementWidget.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/Sprite.h"
#include "engine/assets/Texture.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/ui/game/MonsterDescTool.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(AbilityElementWidget, AbilityInfoWidget)

Image& addPlainArrow(Node& parent, std::string name, const Vector2& pos, float size) {
  constexpr int edge = 32;
  Bytes pixels;
  pixels.resize(edge * edge * 4);
  for (int y = 0; y < edge; ++y)
    for (int x = 0; x < edge; ++x) {
      auto* pixel = pixels.data() + (y * edge + x) * 4;
      // Measures twice the distance from the centre line, so both halves match. In row 0 the limit
      // is 32 and all 32 pixels pass; in row 31 it is 1 and only x = 15 and x = 16 pass, which
      // puts the tip at the bottom.
      bool inside = std::abs(2 * x + 1 - edge) <= edge - y;  // row 0 is the top
      std::fill(pixel, pixel + 3, 255);
      pixel[3] = inside ? 255 : 0;
    }
  auto& arrow = PlainParts::addPicture(parent, std::move(name), pos, {size, size}, {0, 0, 0, 0});
  arrow.setSprite(make<Sprite>(make<Texture>(edge, edge, std::move(pixels))));
  return arrow;
}

// Icon, name and value. A change also shows an arrow and the difference to the right of the new value.
void AbilityElementWidget::plain(Node& node) {
  constexpr Vector2 size{380, 30};
  PlainParts::setFixedLayout(node, size);
  node.get<Image>()->bare = look.row;
  icon = PlainParts::addPicture(node, "icon", {}, {24, 24}, {0, 0, 0, 0});
  PlainParts::pin(icon->node(), {0, 0.5f}, {4, 0});
  arrowImg = addPlainArrow(node, "arrowImg", {}, 14);
  PlainParts::pin(arrowImg->node(), {0.78f, 0.5f}, {0, 0});
  tmp_type = PlainParts::addLine(node, "tmp_type", {0.09f, 0}, {0.5f, 1});
  tmp_val = PlainParts::addLine(node, "tmp_val", {0.74f, 0}, {0.98f, 1}, 0, 0, TextSide::Right);
  tmp_before = PlainParts::addLine(node, "tmp_before", {0.5f, 0}, {0.74f, 1}, 0, 0, TextSide::Right);
}

void AbilityElementWidget::show(MonsterAbilityType type, bool hasChanged) {
  abilType = type;
  SceneHelper::setActive(arrowImg, hasChanged);
  MonsterDescTool::setAbilityIcon(icon, type);
}

void AbilityElementWidget::Set(const MonsterAbilityContext& context) {
  MonsterDescTool::SetText(tmp_type, tmp_val, abilType, context.getAbilityDisp(abilType), false, false);
}

void AbilityElementWidget::Set(MonsterAbilityType type, float value) {
  show(type);
  MonsterDescTool::SetText(tmp_type, tmp_val, type, value, false, false);
}

void AbilityElementWidget::Set(MonsterAbilityType type, const Amount& amount) {
  show(type);
  if (tmp_type) tmp_type->setText(MonsterDescTool::BuildAbilityTypeName(type));
  if (tmp_val) tmp_val->setText(MonsterDescTool::BuildAmount(make<Amount>(amount)));
}

// Despite its name, `tmp_before` gets the new value, while `tmp_val` gets the size of the change.
// Going from 100 to 80 passes 80 to `tmp_before` and 20 to `tmp_val`, in downColor. Equal values
// count as a rise.
void AbilityElementWidget::Set(MonsterAbilityType type, float before, float after) {
  show(type, true);
  MonsterDescTool::SetText(tmp_type, tmp_val, type, std::abs(after - before), true, false);
  MonsterDescTool::SetText(nullptr, tmp_before, type, after, false, false);
  bool rises = after >= before;
  if (arrowImg) {
    arrowImg->node().setScale({1, rises ? -1.f : 1.f, 1});
    arrowImg->colour = rises ? upColor : downColor;
  }
  if (tmp_val) tmp_val->colour = rises ? upColor : downColor;
}

void AbilityInfoWidget::Set(const Ref<MonsterInfo>& info) {
  // The context works on a copy, so later edits to `info` don't reach the rows until Set() is
  // called again.
  context_ = std::make_shared<MonsterAbilityContext>(clone(info));
  Invalidate();
}

void AbilityInfoWidget::DoInvalidate() {
  // `context_` is null until the first Set(); a redraw before that leaves the rows as the template
  // made them.
  for (auto& elem : elems)
    if (elem && context_) elem->Set(*context_);
}

}  // namespace Kelvo
