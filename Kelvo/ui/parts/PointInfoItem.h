#pragma once
#include "Kelvo/ui/windows/InfoBar.h"

namespace Kelvo {

// Amount of one currency, read when it is switched on.
class PointInfoItem : public Component {
 public:
  InfoBarItem::ValueType type{};
  Live<Image> icon;
  Live<Label> tmp_name, amount;
  FIELDS(type, icon, tmp_name, amount)

  static int64_t getValue(InfoBarItem::ValueType type);  // wrapping paper shows in the info bar alone
  void DoInvalidate();
  void onEnable() override;

 private:
  int64_t lastVal_ = -1;  // that was written
};

}  // namespace Kelvo
