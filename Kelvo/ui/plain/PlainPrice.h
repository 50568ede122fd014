#pragma once
#include "engine/ui/Control.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/plain/PlainParts.h"

// Prices in plain forms.
namespace Kelvo::PlainParts {

// The pictures of up to two currencies, and the number behind them.
inline PriceWidget& addPrice(Node& parent, std::string name) {
  constexpr float picture = 28;
  auto& node = create(std::move(name), &parent);
  Rect::of(node).setSize({100, picture});
  auto& price = node.add<PriceWidget>();
  price.setIconNativeSize = false;
  float at = 0;
  auto icon = [&](const char* which) {
    auto& image = addPicture(node, which, {}, {picture, picture}, {0, 0, 0, 0});
    pin(image.node(), {0, 0.5f}, {std::exchange(at, at + picture), 0});
    return Live<Image>(image);
  };
  price.icon = icon("icon");
  price.iconAdditionals.add(icon("icon2"));
  price.tmp_num = addText(node, "num", {}, {}, look.normal);
  price.tmp_num->side = TextSide::Right;
  price.tmp_num->rect().fill();
  return price;
}

// A button that has its price in place of words.
template <class Window>
void addBuyButton(Node& column, const char* name, Window& window, Live<Button> Window::* button,
                  Live<PriceWidget> Window::* price) {
  auto& made = addPlain<Button>(column, name);
  if (auto words = made.node().findBelow("Text")) destroyNow(*words);
  window.*button = made;
  window.*price = addPrice(made.node(), "price");
}

}  // namespace Kelvo::PlainParts
