/*
 * Shows one floating message, either as labels or as digit pictures with an icon. Entries are
 * reused, so each way of filling one also hides the parts that it doesn't need. The owner then
 * changes the offsets and calls updateLocalPosition() to apply them to the root, from which area()
 * derives the space that is taken.
 */
#include "Kelvo/battle/hud/HUDTextEntry.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "Kelvo/battle/hud/ShadedLabel.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/presentation/ImgTables.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(HUDTextEntry)

namespace {
constexpr float digitWidth = 29, iconGap = 3;
}  // namespace

void HUDTextEntry::plain(Node& node) {
  PlainParts::setFixedLayout(node, {300, 30});
  root = PlainParts::addPart(node, "root", {}, {300, 30});
  for (int i = 0; i < 6; ++i) texts.add(PlainParts::addText<ShadedLabel>(*root, "text", {}, {300, 24}, 22));
  attr = PlainParts::addPicture(*root, "attr", {-60, 0}, {20, 20}, {});
  numRoot = PlainParts::addPart(*root, "numRoot", {}, {});
  // The number of pictures limits a value to its lowest eight digits.
  for (int i = 0; i < 8; ++i) numbers.add(PlainParts::addPicture(*numRoot, "number", {}, {digitWidth, 36}, {}));
}

void HUDTextEntry::hidePictures() {
  if (attr) attr->node().setActive(false);
  for (auto& number : numbers) number->node().setActive(false);
}

void HUDTextEntry::setText(const Text& text, const Colour& color) {
  hidePictures();
  // The first label can keep its position, since setTexts() also puts it at 0.
  for (int i = 0; i < texts.size(); ++i) texts[i]->node().setActive(i == 0);
  if (!texts.isEmpty()) texts[0]->setText(text);
  setColor(color);
}

void HUDTextEntry::setTexts(const ColouredLines& lines) {
  float y = 0;
  // Lines beyond the number of labels are dropped. Labels 24 high are stacked at 0, 24 and 48.
  for (int i = 0; i < texts.size(); ++i) {
    auto& label = *texts[i];
    label.node().setActive(lines.has(i));
    if (!lines.has(i)) continue;
    label.setText(lines[i].first);
    label.colour = lines[i].second;
    label.node().setPos({0, y, 0});
    y += label.rect().size().y;
  }
  hidePictures();
}

void HUDTextEntry::setText(AttributeType attrType, int val, const Colour& color, bool isCritical) {
  // Without digit sprites, the number becomes a plain label. The icon must follow setText(), which
  // hides pictures and sets the text whose width is measured.
  if (digitSprites.isEmpty()) {
    setText(std::to_string(val), color);
    if (isMagic(attrType)) markElement(attrType);
    return;
  }
  hidePictures();
  for (auto& text : texts) text->node().setActive(false);
  if (auto* sprite = attrSprites.find(attrType); sprite && attr) {
    attr->setSprite(*sprite);
    attr->node().setActive(true);
  }
  Vector3 position;
  // Draws a 0 that stays if the loop doesn't run; a positive value overwrites it from the same
  // position.
  setDigit(0, 0, isCritical, position);
  int count = 0;
  position = {};
  for (int rest = val; rest > 0 && count < numbers.size(); rest /= 10)
    setDigit(count++, rest % 10, isCritical, position);
  // Centres the digits: 1234 is drawn at 0, -29, -58 and -87, so the parent moves by 43.5.
  if (numRoot) numRoot->setPos({digitWidth / 2 * float(count - 1), numRoot->pos().y, numRoot->pos().z});
  setColor(color);
}

void HUDTextEntry::markElement(AttributeType element) {
  auto images = Data::table<ImgTable>();
  if (!images || !attr || texts.isEmpty()) return;
  attr->node().setActive(true);
  GUIHelper::setSprite(attr, images->getAttrImg(element));
  // Text 40 wide and an icon 20 wide give -33: the icon ends at -23, which is 3 left of the text.
  attr->node().setPos({-(texts[0]->preferredWidth() + attr->rect().size().x) / 2 - iconGap, 0, 0});
}

void HUDTextEntry::setDigit(int pos, int digit, bool critical, Vector3& position) {
  if (pos >= numbers.size()) return;
  // Position 0 is the units digit and uses the last picture, so the list reads from left to right.
  auto& image = *numbers[numbers.size() - 1 - pos];
  image.setSprite((critical ? digitSpritesCritical : digitSprites).get(digit));
  image.node().setPos(position);
  image.node().setActive(true);
  position.x -= digitWidth;
}

void HUDTextEntry::setAlpha(float alpha) {
  if (attr) attr->colour.a = alpha;
  for (auto& number : numbers) number->colour.a = alpha;
  // Only alpha changes, which keeps the separate colours of the lines.
  for (auto& text : texts) text->colour.a = alpha;
}

void HUDTextEntry::setColor(const Colour& color) {
  _color = color;
  for (auto& number : numbers) number->colour = color;
  for (auto& text : texts) text->colour = color;
}

void HUDTextEntry::updateLocalPosition(float offsetY) {
  if (!root) return;
  // A start of 26, an offsetY of 50 and a rise of 28 at rate 1 give 104.
  root->setPos({xOffsetStart + xOffset * xOffsetRate, yOffsetStart + offsetY + yOffset * yOffsetRate, 0});
  root->setScale(Vector3::one * scaleOffset);
}

Box HUDTextEntry::area() const {
  float width = 0, height = 0, line = 0;
  for (auto& text : texts)
    if (text->node().active()) {
      line = text->rect().size().y;
      width = std::max(width, text->preferredWidth());
      height += line;
    }
  for (auto& number : numbers)
    if (number->node().active()) {
      line = height = number->rect().size().y;
      width += digitWidth;
    }
  float icon = attr && attr->node().active() ? attr->rect().size().x + iconGap : 0;
  auto middle = node().pos() + (root ? root->pos() : Vector3());
  // The root lies at the middle of the lowest line, so the box begins half a line below it. Two
  // lines of 24 reach from -12 to 36. The icon widens it only to the left.
  return {middle.x - width / 2 - icon, middle.y - line / 2, icon + width, height};
}

}  // namespace Kelvo
