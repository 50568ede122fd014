#pragma once
#include <utility>

#include "engine/ui/Control.h"
#include "Kelvo/ui/plain/PlainTexts.h"

namespace Kelvo {

constexpr float plainFooter = look.line + 28 + 3 * look.gap;  // height of the footer

// Adds a price and a button to the lower edge of a plain widget.
inline std::pair<Live<Button>, Live<Label>> addPlainFooter(Node& pane, const char* button, const char* caption) {
  using namespace PlainParts;
  auto& price = stretch(addText(pane, "price", look.normal), {0, 0}, {1, 0}, {2 * look.gap, look.line + 2 * look.gap},
                        {2 * look.gap, -plainFooter + look.gap});
  addCaption(price, "captions", "Gold");
  auto& press = addTextButton(pane, button, {}, {}, caption);
  stretch(press.node(), {0, 0}, {1, 0}, {look.gap, look.gap}, {look.gap, -look.gap - look.line});
  return {press, price};
}

}  // namespace Kelvo
