#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "TovakCoreLib/util/BadWordMain.h"

namespace Kelvo {

// Knows the words that nobody shall read here. Some come with the game; the host adds others, which this device keeps.
class BadWordChecker : public Module<BadWordChecker> {
 public:
  BadWordChecker();
  bool checkBadWordChat(const Text& text) { return words_.checkBadWordNew(text); }
  Text checkBadWordName(const Text& name);  // the word that is wrong with it, or none
  Text checkAndConverter(const Text& text) { return words_.checkAndConverter(text); }  // with stars in their place

  void updateFromServer(const Text& badWords, const Text& version);
  Routine Init() override;

 private:
  Routine GetBadWordInfo();
  BadWordMain words_;
};

}  // namespace Kelvo
