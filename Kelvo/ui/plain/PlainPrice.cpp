/*
 * Arranges a caption, currency icons and an amount in a row, and builds the nodes for that.
 * addPrice creates the row with its PriceLine, addPriceTo reuses it inside a button and moves the
 * caption into it, and addCurrency attaches one icon to an existing number, where CurrencyOfNumber
 * follows the first letter. place() handles one axis per call, so PriceLine measures its parts
 * anew for both axes.
 */
#include "Kelvo/ui/plain/PlainPrice.h"

#include <algorithm>

#include "engine/ui/Control.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

static constexpr float picture = 28;

RECORDS(PriceLine, CurrencyOfNumber)

void PriceLine::place(Axis axis) {
  auto room = Rect::of(node()).size();
  constexpr float gap = look.gap / 2;
  std::vector<std::pair<Rect*, float>> parts;
  // Starting at minus one gap makes n parts count n - 1 gaps.
  float whole = -gap;
  for (auto* part : node().children()) {
    if (!part->active() || !part->isAlive()) continue;
    auto label = part->get<PlainLabel>();
    // The width is converted back to the normal text size, since the loop below may have shrunk
    // the label earlier. A label at half size that prefers 30 counts as 60, so shrinking doesn't
    // add up over several layouts.
    parts.push_back({part->rect(), label ? label->preferredWidth() * look.normal / label->size() : picture});
    whole += parts.back().second + gap;
  }
  // If the parts need 200 and the room is 150, share is 0.75 and an icon becomes 21 wide. In a
  // room of 300 nothing grows, and a side of 0.5 starts at x = 50. The lower limit of 1 covers a
  // row without visible parts.
  float share = std::min(1.f, room.x / std::max(whole, 1.f)), x = (room.x - share * whole) * side;
  for (auto& [rect, width] : parts) {
    if (auto label = rect->node().get<PlainLabel>()) label->setSize(share * look.normal);
    if (axis == Axis::Horizontal)
      rect->put(axis, x, share * width);
    else
      rect->put(axis, (room.y - share * picture) / 2, share * picture);
    x += share * (width + gap);
  }
}

void CurrencyOfNumber::onWake() {
  if (type != RewardType::None) price->Set(type, 0);
}

void CurrencyOfNumber::place(Axis axis) {
  auto first = node().get<Label>()->placeOf(0);
  auto& rect = Rect::of(price->node());
  if (axis == Axis::Horizontal)
    rect.put(axis, first.x - picture - look.gap / 2, picture);
  else
    rect.put(axis, (first.height - picture) / 2 - first.y, picture);
}

PriceWidget& PlainParts::addPrice(Node& parent, std::string name, float side) {
  auto& node = addPart(parent, std::move(name), {}, {130, picture});
  auto& price = node.add<PriceWidget>();
  price.setIconNativeSize = false;
  price.icon = addPicture(node, "icon", {}, {picture, picture}, {0, 0, 0, 0});
  price.iconAdditionals.add(addPicture(node, "icon2", {}, {picture, picture}, {0, 0, 0, 0}));
  price.tmp_num = addText(node, "num", {}, {}, look.normal);
  node.add<PriceLine>().side = side;
  return price;
}

PriceWidget& PlainParts::addPriceTo(Button& button) {
  button.node().add<LayoutSize>().setMin({200, -1});
  auto& price = addPrice(button.node(), "price", 0.5f);
  Rect::of(price.node()).fill({look.gap, 0});
  auto& words = *button.node().getBelow<PlainLabel>(true).front();
  auto& label = addText(price.node(), "words", {}, {}, look.normal);
  label.setText(words.text());
  // PriceLine follows the order of the children, so index 0 puts the caption left of the icons.
  label.node().setIndex(0);
  destroyNow(words.node());
  return price;
}

PriceWidget& PlainParts::addCurrency(Label& number, RewardType type) {
  auto& image = addPicture(number.node(), "currency", {}, {picture, picture}, {0, 0, 0, 0});
  auto& price = image.node().add<PriceWidget>();
  price.setIconNativeSize = false;
  price.icon = image;
  auto& currency = number.node().add<CurrencyOfNumber>();
  currency.price = price;
  currency.type = type;
  return price;
}

}  // namespace Kelvo
