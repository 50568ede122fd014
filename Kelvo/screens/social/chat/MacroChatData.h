#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/LocalStringSet.h"

namespace Kelvo {

// Ready-made lines for the chat. This device keeps them for each character and language; the game brings the first
// ones. Stored with commas between them, so a comma in one makes it two.
class MacroChatData {
 public:
  List<Text> macros = empty;  // in the order in which they are shown

  void ensureLoaded();  // for the character and the language of this moment
  void saveCurrent() const;
  void makeDefault();
  Text serialize() const;

 private:
  void deserialize();
  uint64_t loadedTeamId_ = 0;
  LanguageType loadedLang_{};
};

}  // namespace Kelvo
