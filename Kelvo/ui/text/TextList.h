#pragma once
#include "Kelvo/ui/lists/SmartGrid.h"

namespace Kelvo {

// Text lines in a grid. Only the newest MaxCount lines are kept. Refresh the grid after changing them.
class TextList : public Component {
 public:
  Live<SmartGrid> grid;
  List<Text> msgs = empty;
  int MaxCount = 100;
  FIELDS(grid, msgs, MaxCount)

  void Add(const Text& text);
  void Clear() { msgs.clear(); }
  void onWake() override;
};

}  // namespace Kelvo
