#pragma once
#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

// Translates a text that is only known in English, such as the title of an event, which servers send in one language.
// Returns the text itself if the category "translations" doesn't contain it.
inline Text translated(const Text& english) {
  auto text = LocalStringMgr::getString("translations", english, true);
  return text.isEmpty() ? english : text;
}

}  // namespace Kelvo
