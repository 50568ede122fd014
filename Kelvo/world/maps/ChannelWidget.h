#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The channel of the field, and the way to another one. It counts from 0 and shows one more; -1 is none.
class ChannelWidget : public Component {
 public:
  int ChannelNumber() const;
  void setChannelNumber(int number);
  static Text GetChannelText(int number);
  static int GetChannelNumber(int number) { return number + 1; }
};

}  // namespace Kelvo
