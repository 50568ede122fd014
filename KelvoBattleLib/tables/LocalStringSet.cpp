#include "KelvoBattleLib/tables/LocalStringSet.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(LocalStringSet)

namespace {

constexpr std::pair<LanguageType, Text LocalStringSet::*> messages[] = {
    {LanguageType::Korean, &LocalStringSet::msg_kor},
    {LanguageType::English, &LocalStringSet::msg_eng},
    {LanguageType::Chinese, &LocalStringSet::msg_chn},
    {LanguageType::Thai, &LocalStringSet::msg_thai},
};

}  // namespace

Text LocalStringSet::GetMsg(LanguageType nation) const {
  for (auto [language, message] : messages)
    if (language == nation) return this->*message;
  return "";
}

LanguageType supportedLanguage(LanguageType nation) {
  for (auto [language, message] : messages)
    if (language == nation) return nation;
  return LanguageType::English;
}

void LocalStringSet::SetNation(LanguageType nation) {
  for (auto [language, message] : messages)
    if (language != nation) this->*message = nullptr;
}

}  // namespace KelvoBattleLib
