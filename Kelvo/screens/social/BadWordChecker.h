#pragma once
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Knows the words that nobody shall read here.
class BadWordChecker : public Module<BadWordChecker> {
 public:
  virtual Text checkBadWordName(const Text& name) const = 0;  // the word that is wrong with it, or none
  virtual Text filter(const Text& text) const = 0;            // with stars in the place of such words
};

}  // namespace Kelvo
