#pragma once
#include "KelvoBattleLib/Base.h"

namespace KelvoBattleLib {

ENUM(LanguageType, None, Korean, English, Chinese, French, German, Indian, Japanese, Russian, Portuguese, Spanish,
     Thai);

// A message in a design row, in four languages.
struct LocalStringSet : Record {
  static constexpr bool markedPresent = true;
  Text msg_kor, msg_eng, msg_chn, msg_thai;
  FIELDS(msg_kor, msg_eng, msg_chn, msg_thai)

  Text GetMsg(LanguageType nation) const;  // "" for any other language
  void SetNation(LanguageType nation);     // removes the texts of all other languages
  bool IsEmpty() const { return msg_kor.isEmpty() && msg_eng.isEmpty() && msg_chn.isEmpty() && msg_thai.isEmpty(); }
  bool isNull() const { return IsEmpty(); }
};

// Returns the language itself if LocalStringSet supports it, and English otherwise.
LanguageType supportedLanguage(LanguageType nation);

}  // namespace KelvoBattleLib
