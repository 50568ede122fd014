#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/time/TimeStringUtil.h"

namespace engine {
class PlainLabel;
}

namespace Kelvo {

// Keeps a label at the time that is left, as long as it is seen. When the time is over the label stays empty.
class UITimeUpdater : public Component {
 public:
  // Until that second of the game clock; 0 reads as "-".
  static void SetRemainTime(Live<PlainLabel> label, USec nextTime, bool shorten);
  static void SetRemainTimePlane(Live<PlainLabel> label, USec nextTime, bool shorten);
  static void Stop(Live<PlainLabel> label);  // its text stays

  void onEnable() override;

 private:
  using Format = TimeStringUtil::FmtStrSet TimeStringUtil::FmtStr::*;
  static void doSetUpdater(Live<PlainLabel> label, Format format, USec basisTime, bool shorten);
  void doSetText();
  Routine updateEachSecond();

  Live<PlainLabel> label_;
  Format fmt_ = nullptr;
  USec basisTime_ = 0;
  bool shorten_ = false;
};

}  // namespace Kelvo
