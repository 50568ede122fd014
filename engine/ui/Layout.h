#pragma once
#include "engine/ui/Rect.h"

namespace engine {

// What a node tells the layout group above it. Of several on one node, the highest priority counts; a negative size
// says nothing.
struct LayoutElement {
  virtual ~LayoutElement() = default;
  virtual float minSize(Axis) { return -1; }
  virtual float preferredSize(Axis) { return -1; }  // always fresh, of inactive ones too
  virtual float flexibleSize(Axis) { return -1; }
  virtual int layoutPriority() { return 0; }
};

void markDirty(Rect& rect);   // the layout groups around it place their children anew, once, before drawing
void rebuildNow(Rect& rect);  // the same inside the call
void layoutMarked();          // a frame does it before it draws

}  // namespace engine
