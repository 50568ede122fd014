#pragma once
#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/plain/PlainParts.h"

namespace Kelvo {

// Places captions, icons and numbers side by side, and shrinks them if there isn't enough room.
struct PriceLine : LayoutControl {
  float side = 1;
  FIELDS(side)
  void place(Axis axis) override;
};

// Belongs on a label: keeps the icon to the left of the first letter.
struct CurrencyOfNumber : LayoutControl {
  Live<PriceWidget> price;
  RewardType type{};
  FIELDS(price, type)
  void onWake() override;
  void place(Axis axis) override;
};

}  // namespace Kelvo

// Prices for plain templates.
namespace Kelvo::PlainParts {

// Adds the icons of up to two currencies, followed by the amount. `side` aligns them: 0 is left, 0.5 centred, 1 right.
// They shrink if there isn't enough room.
PriceWidget& addPrice(Node& parent, std::string name, float side = 1);

// Adds a price to a button, after its caption.
PriceWidget& addPriceTo(Button& button);

// Adds a button with a price. Without `words`, the caption is derived from the name.
template <class Window>
void addBuyButton(Node& column, const char* name, Window& window, Live<Button> Window::* button,
                  Live<PriceWidget> Window::* price, const char* words = nullptr) {
  auto& made = addPlain<Button>(column, name);
  if (words) made.node().findBelow("Text")->get<PlainLabel>()->setText(words);
  window.*button = made;
  window.*price = addPriceTo(made);
}

// Adds the icon of a currency in front of a number. If `type` is None, the window sets the currency.
PriceWidget& addCurrency(Label& number, RewardType type = RewardType::None);

}  // namespace Kelvo::PlainParts
