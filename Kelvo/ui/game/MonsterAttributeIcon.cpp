/*
 * Shows the traits of a unit as a row of icons made by copying one sample place. DoSet() gets the
 * traits, lets Reserve() add missing places, fills one place per trait and hides the rest, so
 * places are reused from unit to unit. Within a place, Set() must come before AlignImage(),
 * because it restores the widths that AlignImage() changes to fit the picture. The list with names
 * shows the same traits through a grid.
 */
#include "Kelvo/ui/game/MonsterAttributeIcon.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Look.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/SceneHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(MonsterAttributeIcon, MonsterAttributeIcon::Attribute, MonsterAttributeDetailElem, MonsterAttributeDetailWidget)

using SceneHelper::setActive;

// --- Attribute

static constexpr auto iconName = "img_target_info", seperatorName = "centerline";

// Needs a pivot. The copy becomes a sibling of the sample, and its widths are measured now, before
// a picture can change them.
MonsterAttributeIcon::Attribute MonsterAttributeIcon::Attribute::Copy() const {
  Attribute made;
  auto& node = copy(*pivot, pivot->parent().get());
  auto imageOf = [&](const char* name) -> Live<Image> {
    auto found = node.findBelow(name);
    return found ? found->get<Image>() : nullptr;
  };
  made.pivot = node;
  made.icon = imageOf(iconName);
  made.seperator = imageOf(seperatorName);
  made.initPivotWidthSize = Rect::of(node).size().x;
  if (made.icon) made.initIconWidth = made.icon->rect().size().x;
  return made;
}

static void setWidth(Node& node, float width) {
  auto size = node.get<LayoutSize>();
  if (!size) return;
  size->setMin({width, size->minSize(Axis::Vertical)});
  size->setPreferred({width, size->preferredSize(Axis::Vertical)});
}

void MonsterAttributeIcon::Attribute::Set(const TexturePath& image, bool hideSeperator) {
  if (!icon) return;
  GUIHelper::setSprite(icon, image);
  setActive(icon, true);
  setActive(seperator, !hideSeperator);
  setActive(pivot, true);
  // The place may still have the width of an earlier picture. The pivot needs resetting only if
  // AlignImage() changed it.
  icon->rect().setSize(Axis::Horizontal, initIconWidth);
  if (!isChangeSize) return;
  setWidth(*pivot, initPivotWidthSize);
  isChangeSize = false;
}

// Adapts the width to the aspect ratio of the picture, if there is one.
void MonsterAttributeIcon::Attribute::AlignImage() {
  float height = icon ? icon->preferredSize(Axis::Vertical) : 0;
  // Also avoids a division by zero below when there is no picture to measure.
  if (!(height > 0)) return;
  auto& rect = icon->rect();
  // A picture of 20 x 10 on an icon 28 high gives 20 / 10 * 28 = 56; with a separator 2 wide, the
  // place becomes 58.
  float width = icon->preferredSize(Axis::Horizontal) / height * rect.size().y;
  rect.setSize(Axis::Horizontal, width);
  if (!seperator || !pivot->get<LayoutSize>()) return;
  setWidth(*pivot, width + seperator->rect().size().x);
  isChangeSize = true;
}

void MonsterAttributeIcon::Attribute::Disable() { setActive(pivot, false); }

// --- MonsterAttributeIcon

void MonsterAttributeIcon::plain(Node& node) {
  constexpr float size = 28, line = 6;
  auto& row = node.add<LineLayout>();
  row.setAxis(Axis::Horizontal);
  row.setStretches(false);
  Rect::of(node).setSize({size * 9, size});
  auto& place = PlainParts::addPart(node, "attribute", {}, {size + line, size});
  auto& wanted = place.add<LayoutSize>();
  wanted.setMin({size + line, size});
  wanted.setPreferred({size + line, size});
  auto& sample = node.get<MonsterAttributeIcon>()->sampleAttribute;
  sample.pivot = place;
  // The icon covers -17 to 11 of the 34 wide place, and the line stands at 14, the middle of the
  // remaining 6.
  sample.icon = PlainParts::addPicture(place, iconName, {-line / 2, 0}, {size, size}, {0, 0, 0, 0});
  sample.seperator = PlainParts::addPicture(place, seperatorName, {size / 2, 0}, {1, size * 0.7f}, look.faint);
}

void MonsterAttributeIcon::onWake() { sampleAttribute.Disable(); }

void MonsterAttributeIcon::Set(const RaceType& race) {
  // An absent or unknown race leaves the icons as they were.
  if (auto row = race.isAbsent() ? nullptr : Data::row<ChrTable>(race)) DoSet(*row);
}

void MonsterAttributeIcon::DoSet(const ChrData& chr) {
  auto attributes = MonsterAttibuteUtil::GetAttributes(chr);
  Reserve(attributes.size());
  for (int i = 0; i < int(attributeList_.size()); ++i) {
    auto& place = attributeList_[i];
    if (!attributes.has(i)) {
      place.Disable();
      continue;
    }
    // The line is left out where the first row ends and after the last trait: with 8 traits and a
    // limit of 3, places 3 and 8 have none.
    place.Set(attributes[i].tex, i + 1 == int(lineMaxIconCount) || i + 1 == attributes.size());
    if (attributes[i].alignImage) place.AlignImage();
  }
}

// Adds places but never removes them. Without a sample pivot it adds none, as Copy() would have
// nothing to copy.
void MonsterAttributeIcon::Reserve(int count) {
  while (sampleAttribute.pivot && int(attributeList_.size()) < count) attributeList_.push_back(sampleAttribute.Copy());
}

void MonsterAttributeIcon::Clear() {
  for (auto& place : attributeList_) place.Disable();
}

// --- list with names

void MonsterAttributeDetailElem::Set(const MonsterAttibuteUtil::Attr& attribute) {
  GUIHelper::setSprite(icon, attribute.tex);
  if (label) label->setText(attribute.str);
}

void MonsterAttributeDetailWidget::Set(const ChrData& chr) {
  if (grid) grid->show<MonsterAttributeDetailElem>(MonsterAttibuteUtil::GetAttributes(chr));
}

}  // namespace Kelvo
