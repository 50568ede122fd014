#pragma once
#include <optional>

#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

// The text of the label beside it in the player's language, perhaps with places for values.
class LabelLocalFormat : public Component, public LocalStringMgr::IInvalidate {
 public:
  Text category = "", stringkey = "";
  bool textSetByCode = false;    // the key doesn't count
  bool DoNotChangeFont = false;  // keeps its own in any language
  FIELDS(category, stringkey, textSetByCode, DoNotChangeFont)

  Live<PlainLabel> label() const;
  Text labelTxt() const;
  void setParams(FormatArgs args);
  void setString(const Text& text);  // until the next refresh
  void refreshUI();

  bool isActive() const override { return isAlive() && takesPart(); }
  void Invalidate() override { refreshUI(); }
  void onEnable() override;
  void onDisable() override;

 private:
  std::optional<FormatArgs> args_;
  LanguageType language_{};  // of the last refresh
};

}  // namespace Kelvo
