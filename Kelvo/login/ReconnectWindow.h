#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Brings a player back whose connection was lost.
class ReconnectWindow : public Component {
 public:
  static bool Show();  // whether it opened
  static bool CheckReconnectable();
};

}  // namespace Kelvo
