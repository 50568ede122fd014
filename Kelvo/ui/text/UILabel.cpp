/*
 * Writes texts to labels and keeps the layout in step with them. The UILabelUtil functions go
 * through write(), which checks the label, tells any LabelLocalFormat that code has set the text,
 * writes it and then calls SetDirty(). That applies the new size to the label's own Rect and marks
 * it for layout, and the size methods answer from the inner label.
 */
#include "Kelvo/ui/text/UILabel.h"

#include "engine/ui/Label.h"
#include "Kelvo/ui/GUIHelperText.h"
#include "Kelvo/ui/text/LabelLocalFormat.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(UILabel)

Live<Label> UILabel::text() {
  if (!text_)
    if (auto labels = node().getBelow<Label>(true); !labels.empty()) text_ = labels.front();
  return text_;
}

void UILabel::updateSetTextByCode() {
  // The flag's former value is tested, so the components are looked up on the first call only.
  if (std::exchange(updateLabelLocalFormat_, true)) return;
  for (auto& label : {text(), header})
    if (auto format = label ? label->node().get<LabelLocalFormat>() : nullptr) format->textSetByCode = true;
}

void UILabel::SetDirty() {
  // A label that is inactive now gets its size later, as onEnable() calls this again.
  if (!isActiveAndEnabled()) return;
  auto& rect = Rect::of(node());
  if (setWidth && text()) rect.setSize(Axis::Horizontal, text()->preferredWidth());
  if (setHeight && text()) rect.setSize(Axis::Vertical, text()->preferredHeight());
  markDirty(rect);
}

// The result is -1 for an axis that isn't reported, and also when there is no text to measure.
float UILabel::minSize(Axis axis) { return reportsSize(axis) ? text()->minSize(axis) : -1; }
float UILabel::preferredSize(Axis axis) { return reportsSize(axis) ? text()->preferredSize(axis) : -1; }
float UILabel::flexibleSize(Axis axis) { return reportsSize(axis) ? text()->flexibleSize(axis) : -1; }
int UILabel::layoutPriority() { return text() ? text()->layoutPriority() : 1; }

namespace UILabelUtil {

namespace {

template <class F>
void write(const Live<UILabel>& label, F writeTo) {
  if (!label) return Logger::warning("label is null");
  if (!label->text()) return Logger::warning("label.text is null");
  label->updateSetTextByCode();
  writeTo(label->text());
  label->SetDirty();
}

// Counts the zeros that follow the decimal point.
int countZeros(float share) {
  int count = 0;
  // For 0.0012 the products are 0.012, 0.12, 1.2 and 12. Two are below 1, so the count is 2 and
  // the percentage gets two places. Zero and negative shares give 0, and the count can't exceed 4.
  for (float unit : {10.0f, 100.0f, 1'000.0f, 10'000.0f}) count += share > 0 && share * unit < 1;
  return count;
}

void showUnlessZero(UILabel& label, float rate, bool disableWhenZero) {
  // A rate other than 0 activates the node again, so a label hidden by an earlier zero comes back.
  if (disableWhenZero) label.node().setActive(rate != 0);
}

}  // namespace

void SetText(Live<UILabel> label, const Text& val) {
  write(label, [&](auto text) { text->setText(val); });
}

void SetText(Live<UILabel> label, const Text& txt, const Text& val) {
  write(label, [&](auto text) {
    if (label->header) label->header->setText(txt);
    text->setText(val);
  });
}

void SetLevel(Live<UILabel> label, int lv) {
  write(label, [&](auto text) { GUIHelper::setLevel(text, lv); });
}

void SetLocalizedString(Live<UILabel> label, const Text& category, const Text& key) {
  SetText(label, LocalStringMgr::getString(category, key));
}

void setRate(Live<UILabel> label, int remainCount, int total) {
  write(label, [&](auto text) { GUIHelper::setRate(text, remainCount, total); });
}

void setPercent(Live<UILabel> label, float rate, bool disableWhenZero, bool limit100percent) {
  write(label, [&](auto text) {
    showUnlessZero(*label, rate, disableWhenZero);
    GUIHelper::setPercent(text, rate, 0, limit100percent);
  });
}

void setPercentWithAutoPlaces(Live<UILabel> label, float rate, bool disableWhenZero) {
  write(label, [&](auto text) {
    showUnlessZero(*label, rate, disableWhenZero);
    GUIHelper::setPercent2(text, rate, countZeros(rate));
  });
}

void setInt(Live<UILabel> label, int val, bool withComma) {
  // Testing here first avoids the warnings of write(), both for a null label and for one without a
  // text.
  if (label && label->text()) write(label, [&](auto text) { GUIHelper::setInt(text, val, withComma); });
}

}  // namespace UILabelUtil

}  // namespace Kelvo
