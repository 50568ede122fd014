#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/base/Event.h"

namespace Kelvo {

// Lets a developer choose one of several values.
class TestSelectWindow : public Living {
 public:
  struct Option {
    Text text, value;
  };
  static inline Live<TestSelectWindow> instance;
  virtual void Show(const Text& curVal, const List<Option>& options, Callback<Text> callback) = 0;
};

}  // namespace Kelvo
