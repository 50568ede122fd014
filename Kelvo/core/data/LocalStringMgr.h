#pragma once
#include <vector>

#include "engine/assets/Asset.h"
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/LocalStringSet.h"
#include "TovakCoreLib/base/Format.h"

namespace engine {
class Font;
}
namespace KelvoBattleLib {
class LocalStringTable;
}

namespace Kelvo {

using FormatArgs = std::vector<FormatValue>;  // {3, "sword"}

// Texts of the game in the player's language, by category and key. Static look-ups may be asked at any time.
class LocalStringMgr : public Module<LocalStringMgr> {
 public:
  static void StaticInit();

  // A missing text reads as category and key, or as none.
  static Text getString(const Text& category, const Text& key, bool returnNull = false);
  static bool hasString(const Text& category, const Text& key);
  static Text getCaption(const Text& english);  // the word of a plain form; as it stands when no text has its key
  static Text getFormat(const Text& category, const Text& key, const FormatArgs& args);
  static Text getFormatAllowNull(const Text& category, const Text& key, const FormatArgs& args);
  static List<std::pair<Text, Text>> getStrings(const Text& category);
  static void setString(const Text& category, const Text& key, const Text& value);  // until the next load
  static Text GetBuiltInMsg(const Text& key);                                       // before any text is loaded
  static bool isHaveKorean(const Text& text);
  static LanguageType CurLang();

  // Puts the right form of the particles that a Korean text has in brackets.
  static Text fixParticles(const Text& text);

  // Told when there are texts, and when the language changes.
  struct IInvalidate {
    virtual ~IInvalidate() = default;
    virtual bool isActive() const = 0;
    virtual void Invalidate() = 0;
  };
  static void RegisterInvalidator(Live<IInvalidate> element);
  static void UnregisterInvalidator(Live<IInvalidate> element);
  static void ChangeFont(PlainLabel& label);
  static Ref<Font> getFont();  // none as long as the letters of the engine will do
  static void registerFirstFont(LanguageType language, Ref<Font> font);  // until the module has its own

  Routine Init() override;
  void Release() override;

 private:
  void OnNationChanged(LanguageType);
  void takeTexts();
  void refreshElements();

  Ref<LocalStringTable> curTable_;
  Ref<Font> curNationFont_;
  static inline List<Live<IInvalidate>> uicomponents_ = empty;  // some are there before the texts
  static inline Dict<LanguageType, Ref<Font>> firstFonts_ = empty;
};

// Font in scenes that come before the archive with the fonts.
class LocalMgrStartFont : public Component {
 public:
  struct FontData {
    LanguageType lang{};
    Asset<Font> font;
    FIELDS(lang, font)
  };
  List<FontData> fonts = empty;
  FIELDS(fonts)
  void onWake() override;
};

// Marks texts that are shown as they are.
namespace Localizer {
inline Text LT(Text key) { return key; }
}  // namespace Localizer

}  // namespace Kelvo
