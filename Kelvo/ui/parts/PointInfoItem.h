#pragma once
#include "Kelvo/ui/windows/InfoBar.h"

namespace Kelvo {

// Shows the amount of one currency, as read on activation.
class PointInfoItem : public Component {
 public:
  InfoBarItem::ValueType type{};
  Live<Image> icon;
  Live<Label> tmp_name, amount;
  FIELDS(type, icon, tmp_name, amount)
  void plain(Node& node);

  static int64_t getValue(InfoBarItem::ValueType type);  // 0 for wrapping paper, which only the info bar shows
  void DoInvalidate();
  void onEnable() override;

 private:
  int64_t lastVal_ = -1;  // the value shown; -1 before the first update
};

}  // namespace Kelvo
