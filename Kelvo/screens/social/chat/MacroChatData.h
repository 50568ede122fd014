#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/LocalStringSet.h"

namespace Kelvo {

// Predefined chat messages, called macros. They are stored on the device for each character and language; the first
// ones come with the game. Since they are stored with commas between them, a comma in a macro splits it in two.
class MacroChatData {
 public:
  List<Text> macros = empty;  // in display order

  void ensureLoaded();  // loads the macros of the current character and language
  void saveCurrent() const;
  void makeDefault();
  Text serialize() const;

 private:
  void deserialize();
  uint64_t loadedTeamId_ = 0;
  LanguageType loadedLang_{};
};

}  // namespace Kelvo
