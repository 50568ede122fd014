#pragma once
#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

// Shows a localized text on the label of the same node, updated on each activation.
class UITextLocal : public Component {
 public:
  Text stringKey = "";  // "toasts@full", or a key of the category "ui"
  bool DoNotChangeFont = false;
  FIELDS(stringKey, DoNotChangeFont)

  virtual void doRefreshUIText();
  void onEnable() override;
};

// A localized text with up to four placeholders.
class UITextLocalFormat : public UITextLocal {
 public:
  FormatArgs args;
  void doRefreshUIText() override;
};

}  // namespace Kelvo
