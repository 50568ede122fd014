#pragma once
#include <optional>

#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

// Shows a localized text, which may have placeholders, on the label of the same node.
class LabelLocalFormat : public Component, public LocalStringMgr::IInvalidate {
 public:
  Text category = "", stringkey = "";
  bool textSetByCode = false;    // ignores the key
  bool DoNotChangeFont = false;  // keeps its font in all languages
  FIELDS(category, stringkey, textSetByCode, DoNotChangeFont)

  Live<PlainLabel> label() const;
  Text labelTxt() const;
  void setParams(FormatArgs args);
  void setString(const Text& text);  // lasts until the next refresh
  void refreshUI();

  bool isActive() const override { return isAlive() && isActiveAndEnabled(); }
  void Invalidate() override { refreshUI(); }
  void onEnable() override;
  void onDisable() override;

 private:
  std::optional<FormatArgs> args_;
  LanguageType language_{};  // language at the last refresh
};

}  // namespace Kelvo
