/*
 * Serves localized texts and the matching font, and redraws the screen when the language changes.
 * Init and OnNationChanged both call takeTexts, which keeps the table and font of the current
 * language, and then refreshElements, which makes listeners, labels and widgets redraw. The static
 * look-ups read that table through Instance, so they find nothing until Init has run. Formatted
 * texts pass through fill, which also adapts Korean particles to the word before them. Listeners
 * and first fonts are kept outside the instance, so they can be registered before the module
 * exists.
 */
#include "Kelvo/core/data/LocalStringMgr.h"

#include <nlohmann/json.hpp>

#include "engine/assets/Archive.h"
#include "engine/ResetAtStart.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Font.h"
#include "engine/ui/Label.h"
#include "Kelvo/assets/AssetBundleModule.h"
#include "Kelvo/core/data/LocalData.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/tables/LocalStringTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeStringUtil.h"
#include "TovakCoreLib/util/Json.h"

namespace Kelvo {

RECORDS(LocalMgrStartFont, LocalMgrStartFont::FontData)

// --- look-ups

// Static, since some register before the texts are loaded.
static List<Live<LocalStringMgr::IInvalidate>>& listeners = resetAtStart(empty);
// Used by getFont as long as the module has no font of its own.
static Dict<LanguageType, Ref<Font>>& firstFonts = resetAtStart(empty);

// Without a table the result is empty, not absent, even if returnNull is true. The key is
// lowercased, while the category is passed on as given. The markers show what is missing:
// "<<ErrorMsgs>>#somekey" stands for an unknown category, "errormsgs@nosuchkey" for an unknown key
// in a known one.
Text LocalStringMgr::getString(const Text& category, const Text& key, bool returnNull) {
  auto* texts = Instance ? Instance->curTable_.get() : nullptr;
  if (!texts) return "";
  auto found = texts->GetCategory(category, false);
  auto lowerKey = lower(key);
  if (!found) return returnNull ? Text() : Text("<<" + category.str() + ">>#" + lowerKey);
  auto text = found->GetString(lowerKey);
  return !text.isAbsent() || returnNull ? text : Text(category.str() + "@" + lowerKey);
}

// The table is checked first, because without one getString returns an empty text, which would
// count as found.
bool LocalStringMgr::hasString(const Text& category, const Text& key) {
  return Instance && Instance->curTable_ && !getString(category, key, true).isAbsent();
}

// The English caption itself is the key. A translation in "captions" wins over one in "buttontxt",
// and an empty translation counts as missing.
Text LocalStringMgr::getCaption(const Text& english) {
  for (auto* category : {"captions", "buttontxt"})
    if (auto text = getString(category, english, true); !text.isEmpty()) return text;
  return english;
}

// Returns an empty or absent pattern as it is, so that getFormatAllowNull can pass on an absent
// text. A failure, such as too few arguments, doesn't reach the caller but becomes part of the
// text: "errormsgs@Found=>" and the error message.
static Text fill(const Text& pattern, const Text& category, const Text& key, const FormatArgs& args) {
  if (pattern.isEmpty()) return pattern;
  try {
    auto text = formatStrictly(pattern, args);
    // Particles depend on the inserted words, so they can only be chosen after formatting. Texts
    // without a parenthesis have no marker and skip the conversion to UTF-16 and back.
    bool marked = LocalStringMgr::CurLang() == LanguageType::Korean && text.find('(') != text.npos;
    return marked ? LocalStringMgr::fixParticles(text) : Text(text);
  } catch (const Error& wrong) {
    Logger::error(wrong.message());
    Logger::error(wrong.stack());
    return category.str() + "@" + key.str() + "=>" + wrong.message();
  }
}

// The markers returned for missing texts have no placeholders.
Text LocalStringMgr::getFormat(const Text& category, const Text& key, const FormatArgs& args) {
  return hasString(category, key) ? fill(getString(category, key), category, key, args) : getString(category, key);
}
Text LocalStringMgr::getFormatAllowNull(const Text& category, const Text& key, const FormatArgs& args) {
  return fill(getString(category, key, true), category, key, args);
}

// The list is empty if there is no table or no such category.
List<std::pair<Text, Text>> LocalStringMgr::getStrings(const Text& category) {
  List<std::pair<Text, Text>> texts = empty;
  auto* all = Instance ? Instance->curTable_.get() : nullptr;
  if (auto found = all ? all->GetCategory(category, false) : nullptr)
    for (auto [key, text] : found->GetAllStrings()) texts.add({key, text});
  return texts;
}

// Adds to existing categories only. For an unknown category, or without a table, the value is
// dropped and a line is logged.
void LocalStringMgr::setString(const Text& category, const Text& key, const Text& value) {
  auto* all = Instance ? Instance->curTable_.get() : nullptr;
  if (auto found = all ? all->GetCategory(category, false) : nullptr)
    found->Add(key, value);
  else
    Logger::log(format("local string category {0} is not exist", category));
}

// Reads a file built into the app instead of the table. If the file or the message is missing, the
// key itself is returned.
Text LocalStringMgr::GetBuiltInMsg(const Text& key) {
  if (key == "gotoappmarket")
    return CurLang() == LanguageType::Korean ? "최신 버전을 다운받아주세요."
                                             : "Your client need to be updated. Please go to update at store.";
  auto file = Archive::builtIn().load<TextAsset>("assets/data/login/errormsgs.json");
  if (!file) return key;
  auto messages = parseJson(file->text());
  auto message = messages.find(lower(key));
  if (message == messages.end()) return key;
  auto text = message->find(lower(toText(CurLang())));
  // A message without the current language needs an "english" entry, since at() throws if there is
  // none.
  return (text != message->end() ? *text : message->at("english")).get<std::string>();
}

LanguageType LocalStringMgr::CurLang() { return LocalData::CurNation(); }

// --- Korean

static constexpr char16_t firstSyllable = 0xAC00, lastSyllable = 0xD7A3;
// Complete Hangul syllables form one continuous block. Single letters such as ㅋ lie outside it and
// don't count.
static bool isSyllable(char16_t letter) { return letter >= firstSyllable && letter <= lastSyllable; }

bool LocalStringMgr::isHaveKorean(const Text& text) {
  auto letters = text.utf16();
  return std::any_of(letters.begin(), letters.end(), isSyllable);
}

namespace {

// Rieul is kept apart from the other consonants because (으)로 treats it like a vowel.
enum class Final { None, Rieul, Other };

// Returns the final consonant of the spoken word before a particle, ignoring tags, quotes and brackets.
Final finalOf(std::u16string_view text) {
  constexpr int finals = 28, rieul = 8;  // number of final consonants, and index of rieul
  bool inTag = false;
  while (!text.empty()) {
    auto letter = text.back();
    text.remove_suffix(1);
    // The text is read backwards, so a tag begins at '>' and ends at '<'. Both are also in the
    // list of ignored characters, so in "검</color>" the whole tag is skipped and 검 is examined.
    if (letter == '>' || letter == '<') inTag = letter == '>';
    if (inTag || std::u16string_view(u"<\"')]}’” ").find(letter) != text.npos) continue;
    if (isSyllable(letter)) {
      // The final consonant varies fastest in the order of syllables, and index 0 means none. For
      // 검 (0xAC80) the offset is 128, and 128 % 28 = 16, a consonant other than rieul.
      int last = (letter - firstSyllable) % finals;
      return last == 0 ? Final::None : last == rieul ? Final::Rieul : Final::Other;
    }
    if (letter == '1' || letter == '7' || letter == '8') return Final::Rieul;  // il, chil and pal end in rieul
    // 0, 3 and 6 are read yeong, sam and yuk. The remaining digits end in a vowel, and other
    // characters, such as Latin letters, are treated the same way.
    return letter == '0' || letter == '3' || letter == '6' ? Final::Other : Final::None;
  }
  return Final::None;
}

struct Particle {
  std::u16string_view marked, afterFinal, afterVowel;
};
// Both forms are spelled out because they can't be derived from the marker: (이)가 has the form
// after a consonant in parentheses, but (와)과 the form after a vowel.
constexpr Particle particles[] = {
    {u"(이)가", u"이", u"가"},   {u"(을)를", u"을", u"를"}, {u"(은)는", u"은", u"는"},   {u"(와)과", u"과", u"와"},
    {u"(으)로", u"으로", u"로"}, {u"(아)야", u"아", u"야"}, {u"(이)라", u"이라", u"라"}, {u"(이)여", u"이여", u"여"},
};

}  // namespace

Text LocalStringMgr::fixParticles(const Text& text) {
  auto rest = toUtf16(text);
  std::u16string fixed;
  for (size_t at = 0; at < rest.size();) {
    auto here = std::u16string_view(rest).substr(at);
    auto particle = std::ranges::find_if(particles, [&](auto& one) { return here.starts_with(one.marked); });
    // Parentheses that aren't a known marker, as in "(이)다", are copied unchanged.
    if (particle == std::end(particles)) {
      fixed += rest[at++];
      continue;
    }
    // Examines the output so far, in which earlier markers are already replaced. At the start of a
    // text there is no word, so the form after a vowel is used.
    auto ending = finalOf(fixed);
    // After rieul only (으)로 takes the form for vowels: 마을(으)로 becomes 마을로, but 물(은)는 becomes 물은.
    bool soft = ending == Final::None || (ending == Final::Rieul && particle->afterVowel == u"로");
    fixed += soft ? particle->afterVowel : particle->afterFinal;
    at += particle->marked.size();
  }
  return toUtf8(fixed);
}

// --- fonts

static constexpr std::string_view fontOf(LanguageType language) {
  // Languages without a case of their own, such as English, share the Korean font.
  switch (language) {
    case LanguageType::Chinese:
      return "Font/china/NotoSansTC-Medium SDF.ttf";
    case LanguageType::Thai:
      return "Font/thai/TahomaRegular SDF.ttf";
    default:
      return "Font/kor/nanumgothicB SDF.ttf";
  }
}

Ref<Font> LocalStringMgr::getFont() {
  if (Instance && Instance->curNationFont_) return Instance->curNationFont_;
  return firstFonts.get(CurLang());
}
void LocalStringMgr::ChangeFont(PlainLabel& label) { label.setFont(getFont()); }
void LocalStringMgr::registerFirstFont(LanguageType language, Ref<Font> font) {
  firstFonts.set(language, std::move(font));
}
void LocalMgrStartFont::onWake() {
  for (auto& font : fonts) LocalStringMgr::registerFirstFont(font.lang, font.font);
}

// --- changing the language

Routine LocalStringMgr::Init() {
  LocalData::onNationChanged.add(*this, &LocalStringMgr::OnNationChanged);
  takeTexts();
  refreshElements();
  co_return;
}

// Only the listeners are dropped; the first fonts stay registered.
void LocalStringMgr::Release() { listeners = empty; }

// TimeStringUtil keeps its own texts, so they must be copied again after each change of the table.
// A missing format is stored as its marker, such as "formatstr@plain_d".
static void readTimeFormats() {
  auto text = [](const std::string& key) { return LocalStringMgr::getString("formatstr", key); };
  auto& all = TimeStringUtil::fmtStr();
  all.am = text("am");
  all.pm = text("pm");
  const std::pair<const char*, TimeStringUtil::FmtStrSet*> sets[] = {
      {"plain", &all.plain},
      {"remain", &all.remain},
      {"before", &all.before},
      {"deadline", &all.deadline},
      {"elapsed", &all.elapsed},
      {"remainToStart", &all.remainToStart},
      {"remainToEnd", &all.remainToEnd},
      {"remainToExpirePeriod", &all.remainToExpirePeriod},
      {"remainToExpireTemp", &all.remainToExpireTemp}};
  for (auto& [name, set] : sets) {
    // The texts are assigned by position, so their order must match the fields of FmtStrSet.
    std::string prefix = name;
    *set = {text(prefix + "_d"),  text(prefix + "_h"),  text(prefix + "_m"), text(prefix + "_s"),
            text(prefix + "_dh"), text(prefix + "_hm"), text(prefix + "_ms")};
  }
}

// Without a table the previous time formats stay in use. Without the asset bundles the font
// becomes null, and getFont falls back to the first fonts.
void LocalStringMgr::takeTexts() {
  curTable_ = LocalData::GetTable<LocalStringTable>();
  if (curTable_) readTimeFormats();
  auto archives = AssetBundleModule::Instance ? AssetBundleModule::Instance->GetBundleMgr() : nullptr;
  curNationFont_ = archives ? archives->LoadAsset<Font>("font", fontOf(CurLang())) : nullptr;
}

// The new table and font must be in place before the elements redraw, since they ask for them
// while doing so.
void LocalStringMgr::OnNationChanged(LanguageType) {
  takeTexts();
  refreshElements();
}

void LocalStringMgr::refreshElements() {
  // Goes through a separate list, since an element may register or unregister while it redraws.
  // One that throws is logged and doesn't keep the rest from being updated.
  for (auto element : List<Live<IInvalidate>>(listeners)) {
    try {
      if (element && element->isActive()) element->Invalidate();
    } catch (const std::exception& wrong) {
      Logger::warning(wrong.what());
    }
  }
  // The qualified call below runs WidgetBase's own Invalidate, even if a derived widget overrides
  // it.
  for (auto* root : activeRoots()) {
    for (auto& label : root->getBelow<PlainLabel>(true)) label->refresh();
    // Hidden widgets redraw when they are shown.
    for (auto& widget : root->getBelow<WidgetBase>(true)) widget->WidgetBase::Invalidate();
  }
  WindowManager::Invalidate();
}

// Registering twice has no effect, so an element is told once per refresh and a single removal is
// enough.
void LocalStringMgr::RegisterInvalidator(Live<IInvalidate> element) {
  if (!listeners.contains(element)) listeners.add(element);
}
void LocalStringMgr::UnregisterInvalidator(Live<IInvalidate> element) { listeners.remove(element); }

}  // namespace Kelvo
