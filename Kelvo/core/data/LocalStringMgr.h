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

using FormatArgs = std::vector<FormatValue>;  // such as {3, "sword"}

// Localized texts of the game, by category and key. The static functions can be called at any time, even before the
// texts are loaded.
class LocalStringMgr : public Module<LocalStringMgr> {
 public:
  // If the text is missing, returns its category and key, or an absent text if returnNull is true.
  static Text getString(const Text& category, const Text& key, bool returnNull = false);
  static bool hasString(const Text& category, const Text& key);
  // Translates a caption of a plain template; returns it unchanged if there is no translation.
  static Text getCaption(const Text& english);
  static Text getFormat(const Text& category, const Text& key, const FormatArgs& args);
  static Text getFormatAllowNull(const Text& category, const Text& key, const FormatArgs& args);
  static List<std::pair<Text, Text>> getStrings(const Text& category);
  static void setString(const Text& category, const Text& key, const Text& value);  // lasts until the next load
  static Text GetBuiltInMsg(const Text& key);  // available before any texts are loaded
  static bool isHaveKorean(const Text& text);
  static LanguageType CurLang();

  // Replaces the particles that a Korean text has in parentheses by the form that fits the word before them.
  static Text fixParticles(const Text& text);

  // Notified when the texts have been loaded, and when the language changes.
  struct IInvalidate {
    virtual ~IInvalidate() = default;
    virtual bool isActive() const = 0;
    virtual void Invalidate() = 0;
  };
  static void RegisterInvalidator(Live<IInvalidate> element);
  static void UnregisterInvalidator(Live<IInvalidate> element);
  static void ChangeFont(PlainLabel& label);
  static Ref<Font> getFont();                                            // null if the engine's default font is used
  static void registerFirstFont(LanguageType language, Ref<Font> font);  // used until the module has loaded a font

  Routine Init() override;
  void Release() override;

 private:
  void OnNationChanged(LanguageType);
  void takeTexts();
  void refreshElements();

  Ref<LocalStringTable> curTable_;
  Ref<Font> curNationFont_;
};

// Provides the fonts for scenes that are shown before the archive with the fonts is loaded.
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

// Marks texts that are shown unchanged.
namespace Localizer {
inline Text LT(Text key) { return key; }
}  // namespace Localizer

}  // namespace Kelvo
