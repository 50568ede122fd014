#pragma once
#include <utility>

#include "engine/ui/Control.h"
#include "Kelvo/ui/plain/PlainParts.h"

namespace Kelvo {

constexpr float plainFooter = look.line + 28 + 3 * look.gap;  // its height

// Price and button at the lower edge of a plain pane.
inline std::pair<Live<Button>, Live<Label>> addPlainFooter(Node& pane, const char* button, const char* caption) {
  using namespace PlainParts;
  auto line = [&](const char* name, TextSide side) -> Label& {
    return stretch(addText(pane, name, look.normal, side), {0, 0}, {1, 0}, {2 * look.gap, look.line + 2 * look.gap},
                   {2 * look.gap, -plainFooter + look.gap});
  };
  auto& gold = line("gold", TextSide::Left);
  gold.setText("Gold");
  gold.colour = look.faint;
  auto& price = line("price", TextSide::Right);
  auto& press = addPress(pane, button, {}, {}, caption);
  stretch(press.node(), {0, 0}, {1, 0}, {look.gap, look.gap}, {look.gap, -look.gap - look.line});
  return {press, price};
}

}  // namespace Kelvo
