#pragma once
#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

// Shows a text of the game on the label beside it, in the player's language, whenever it is switched on.
class UITextLocal : public Component {
 public:
  Text stringKey = "";  // "toasts@full", or a key of the category "ui"
  bool DoNotChangeFont = false;
  FIELDS(stringKey, DoNotChangeFont)

  virtual void doRefreshUIText();
  void onEnable() override;
};

// Localised text with places for up to four values.
class UITextLocalFormat : public UITextLocal {
 public:
  FormatArgs args;
  void doRefreshUIText() override;
};

}  // namespace Kelvo
