#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace engine {
class Label;
}  // namespace engine

namespace Kelvo {

class LobbyNpc;
class StorePanel;

// The shop of somebody in the field. It closes when the hero walks away.
class ShopWindow : public WidgetWindow {
 public:
  virtual void Set(const Text& /*npcId*/) {}
};
class ShopDetailWindow : public WidgetBase {};

}  // namespace Kelvo
