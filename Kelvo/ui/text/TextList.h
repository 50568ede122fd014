#pragma once
#include "Kelvo/ui/lists/SmartGrid.h"

namespace Kelvo {

// Lines in a grid, of which the newest stay. Who has changed them refreshes the grid.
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
