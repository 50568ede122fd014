#pragma once
#include "Kelvo/core/LocalStringMgr.h"

namespace Kelvo {

// The text of a label in the player's language, perhaps with places for values.
class LabelLocalFormat : public Component, public LocalStringMgr::IInvalidate {
 public:
  Text category = "", stringkey = "";
  bool textSetByCode = false;
  bool DoNotChangeFont = false;
  FIELDS(category, stringkey, textSetByCode, DoNotChangeFont)

  void setParams(FormatArgs args);
  void setString(const Text& text);
  void refreshUI();
  bool isActive() const override;
  void Invalidate() override { refreshUI(); }
};

}  // namespace Kelvo
