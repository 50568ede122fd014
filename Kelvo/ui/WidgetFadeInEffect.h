#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// How the parts of a window come in when it opens.
class WidgetFadeInEffect : public Component {
 public:
  List<Live<Node>> objs = empty;
  FIELDS(objs)

  virtual void Play() {}
  virtual void Stop() {}  // everything stands where it belongs
  virtual void SetObjects(List<Live<Node>> objects);
};

}  // namespace Kelvo
