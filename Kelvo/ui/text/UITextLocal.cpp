/*
 * Looks up a localized string by its key and writes it to the label on the same node. onEnable()
 * does this on each activation and then changes the font, unless that is turned off.
 */
#include "Kelvo/ui/text/UITextLocal.h"

#include "engine/ui/Label.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(UITextLocal)

void UITextLocal::onEnable() {
  if (!LocalStringMgr::Instance) return;
  doRefreshUIText();
  if (auto label = node().get<PlainLabel>(); label && !DoNotChangeFont) LocalStringMgr::ChangeFont(*label);
}

void UITextLocal::doRefreshUIText() {
  auto label = node().get<PlainLabel>();
  if (stringKey.isEmpty() || !label) return;
  auto key = stringKey.view();
  // The first '@' splits category from key: "toasts@full" looks up "full" in "toasts".
  auto at = key.find('@');
  label->setText(at == key.npos ? LocalStringMgr::getString("ui", stringKey)
                                : LocalStringMgr::getString(key.substr(0, at), key.substr(at + 1)));
}

void UITextLocalFormat::doRefreshUIText() {
  auto label = node().get<PlainLabel>();
  if (stringKey.isEmpty() || !label) return;
  auto text = LocalStringMgr::getString("ui", stringKey);
  // Arguments after the fourth are dropped. With none, the text is shown as it is, without filling
  // placeholders.
  auto used = FormatArgs(args.begin(), args.begin() + std::min<size_t>(args.size(), 4));
  label->setText(used.empty() ? text : GUIHelper::fillText(text, used));
}

}  // namespace Kelvo
