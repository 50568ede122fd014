#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Opens the entry windows of dungeons and other battles, on open fields only.
class BattleMenu : public Living {
 public:
  static inline Live<BattleMenu> instance;
  virtual void Open(std::string_view window, const Text& fieldId) = 0;  // by its class; perhaps without a field
};

}  // namespace Kelvo
