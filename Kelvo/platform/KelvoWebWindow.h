#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A web page over the game.
class KelvoWebWindow : public Living {
 public:
  static inline Live<KelvoWebWindow> instance;
  virtual void ShowWeb(const Text& url, bool withClose) = 0;
  virtual void Close() = 0;
};

}  // namespace Kelvo
