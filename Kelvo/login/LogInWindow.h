#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class Label;
}

namespace Kelvo {

class LogInWindow : public Component {
 public:
  static inline Live<LogInWindow> instance;
  Live<Label> tmp_msg;  // a line of status
  Live<Node> logoParents;
  FIELDS(tmp_msg, logoParents)

  void Show();
};

}  // namespace Kelvo
