#pragma once
#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/PriceWidget.h"
#include "Kelvo/ui/plain/PlainParts.h"

// Prices in plain forms.
namespace Kelvo::PlainParts {

// The pictures of up to two currencies, and the number behind them. They stand at the right, unless another `side` is
// given: 0.5 for the middle. Where they have too little room, they are smaller.
PriceWidget& addPrice(Node& parent, std::string name, float side = 1);

// The same for something to press, whose words then stand before the price.
PriceWidget& addPriceTo(Button& button);

// A button that says what it costs. Without `words` it has those of its name.
template <class Window>
void addBuyButton(Node& column, const char* name, Window& window, Live<Button> Window::* button,
                  Live<PriceWidget> Window::* price, const char* words = nullptr) {
  auto& made = addPlain<Button>(column, name);
  if (words) made.node().findBelow("Text")->get<PlainLabel>()->setText(words);
  window.*button = made;
  window.*price = addPriceTo(made);
}

// The picture of a currency before a number that is always in this one. Without `type` the window says which it is.
PriceWidget& addCurrency(Label& number, RewardType type = RewardType::None);

}  // namespace Kelvo::PlainParts
