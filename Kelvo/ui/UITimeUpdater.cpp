/*
 * Keeps a label's countdown current through a component on the label's own node. Both setters pass
 * their format to doSetUpdater(), which reuses the updater that is there, so a second call changes
 * the countdown instead of adding a rival. The text is written at once, and the loop begun in
 * onEnable() repeats that every second.
 */
#include "Kelvo/ui/UITimeUpdater.h"

#include "engine/ui/Label.h"
#include "Kelvo/ui/SceneHelper.h"

namespace Kelvo {

void UITimeUpdater::SetRemainTime(Live<PlainLabel> label, USec nextTime, bool shorten) {
  doSetUpdater(label, &TimeStringUtil::FmtStr::remain, nextTime, shorten);
}
void UITimeUpdater::SetRemainTimePlane(Live<PlainLabel> label, USec nextTime, bool shorten) {
  doSetUpdater(label, &TimeStringUtil::FmtStr::plain, nextTime, shorten);
}

void UITimeUpdater::Stop(Live<PlainLabel> label) {
  if (auto updater = label ? label->node().get<UITimeUpdater>() : nullptr) destroyNow(*updater);
}

void UITimeUpdater::doSetUpdater(Live<PlainLabel> label, Format format, USec basisTime, bool shorten) {
  if (!label) return;
  if (basisTime == 0) {
    // The updater goes first, or its next round would overwrite the "-".
    Stop(label);
    return label->setText("-");
  }
  auto& updater = SceneHelper::GetOrAddComponent<UITimeUpdater>(label->node());
  updater.label_ = label;
  updater.fmt_ = format;
  updater.basisTime_ = basisTime;
  updater.shorten_ = shorten;
  updater.doSetText();
}

void UITimeUpdater::doSetText() {
  if (label_)
    label_->setText(TimeStringUtil::GetRemainTimeString(basisTime_, TimeStringUtil::fmtStr().*fmt_, shorten_));
}

void UITimeUpdater::onEnable() { start(updateEachSecond()); }

Routine UITimeUpdater::updateEachSecond() {
  for (;;) {
    // The loop can begin as soon as the component is added, before doSetUpdater() has filled in
    // the format; a null member pointer mustn't be applied.
    if (fmt_) doSetText();
    co_await seconds(1);
  }
}

}  // namespace Kelvo
