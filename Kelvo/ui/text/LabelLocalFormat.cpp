/*
 * Keeps a label's text in step with the selected language. While enabled, the component is
 * registered with LocalStringMgr, whose Invalidate() call leads to refreshUI(). That renews the
 * font and then the text, from the stored arguments or else from the key.
 */
#include "Kelvo/ui/text/LabelLocalFormat.h"

#include "engine/ui/Label.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(LabelLocalFormat)

Live<PlainLabel> LabelLocalFormat::label() const { return node().get<PlainLabel>(); }
Text LabelLocalFormat::labelTxt() const { return label()->text(); }

void LabelLocalFormat::setParams(FormatArgs args) {
  // Kept so that a refresh can format the same values in another language.
  args_ = std::move(args);
  setString(LocalStringMgr::getFormat(category, stringkey, *args_));
}

void LabelLocalFormat::setString(const Text& text) { label()->setText(text); }

void LabelLocalFormat::refreshUI() {
  auto language = LocalStringMgr::CurLang();
  if (std::exchange(language_, language) != language && !DoNotChangeFont) LocalStringMgr::ChangeFont(*label());
  // Arguments come first, even if textSetByCode is set.
  if (args_) return setParams(*args_);
  if (!textSetByCode && !category.isEmpty() && !stringkey.isEmpty())
    setString(LocalStringMgr::getString(category, stringkey));
}

void LabelLocalFormat::onEnable() {
  LocalStringMgr::RegisterInvalidator(*this);
  // Without the manager there are no texts yet, so the label keeps what it has.
  if (LocalStringMgr::Instance) refreshUI();
}

void LabelLocalFormat::onDisable() { LocalStringMgr::UnregisterInvalidator(*this); }

}  // namespace Kelvo
