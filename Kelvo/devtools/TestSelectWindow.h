#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class SmartGrid;

// Lets a developer choose one of several values. The window remains inactive until Show() is called.
class TestSelectWindow : public Component {
 public:
  struct Option {
    Text text, value;
  };
  struct Cell : Component {
    Live<Label> text;
    FIELDS(text)
  };
  Live<Label> curVal;
  Live<SmartGrid> options;
  FIELDS(curVal, options)
  void plain(Node& node);

  static inline Live<TestSelectWindow> instance;
  static Live<TestSelectWindow> getOrCreate();
  // Await the handle to continue once a value has been chosen. The callback has run by then.
  Handle Show(const Text& curVal, const List<Option>& options, Callback<Text> callback);

  void onWake() override { instance = *this; }

 private:
  Routine wait();
  void choose(const Text& value);
  Callback<Text> callback_;
};

}  // namespace Kelvo
