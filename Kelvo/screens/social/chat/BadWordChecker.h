#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "TovakCoreLib/util/BadWordMain.h"

namespace Kelvo {

// Detects forbidden words. Some come with the game; the server adds others, which are stored on the device.
class BadWordChecker : public Module<BadWordChecker> {
 public:
  BadWordChecker();
  bool checkBadWordChat(const Text& text) { return words_.checkBadWordNew(text); }
  Text checkBadWordName(const Text& name);  // returns the forbidden word, or an empty text
  Text checkAndConverter(const Text& text) { return words_.checkAndConverter(text); }  // replaces bad words with stars

  void updateFromServer(const Text& badWords, const Text& version);
  Routine Init() override;

 private:
  Routine GetBadWordInfo();
  BadWordMain words_;
};

}  // namespace Kelvo
