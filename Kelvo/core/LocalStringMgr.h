#pragma once
#include <vector>

#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/LocalStringSet.h"
#include "TovakCoreLib/base/Format.h"

namespace engine {
class Font;
class PlainLabel;
}  // namespace engine

namespace Kelvo {

using FormatArgs = std::vector<FormatValue>;  // {3, "sword"}

// Every text of the game in the player's language, by category and key. Static look-ups may be asked at any time.
class LocalStringMgr : public Module<LocalStringMgr> {
 public:
  // A missing text reads as category and key, or as none.
  static Text getString(const Text& category, const Text& key, bool returnNull = false);
  static bool hasString(const Text& category, const Text& key);
  static Text getFormat(const Text& category, const Text& key, const FormatArgs& args);
  static Text getFormatAllowNull(const Text& category, const Text& key, const FormatArgs& args);
  static List<std::pair<Text, Text>> getStrings(const Text& category);
  static Text GetBuiltInMsg(const Text& key);  // before any text is loaded
  static bool isHaveKorean(const Text& text);
  static LanguageType CurLang();

  // Puts the right form of the particles that a Korean text has in brackets.
  static Text fixParticles(const Text& text);

  // Told when the language changes.
  struct IInvalidate {
    virtual ~IInvalidate() = default;
    virtual bool isActive() const = 0;
    virtual void Invalidate() = 0;
  };
  static void RegisterInvalidator(Live<IInvalidate> element);
  static void UnregisterInvalidator(Live<IInvalidate> element);
  static void ChangeFont(PlainLabel& label);
  static Ref<Font> getFont();

  Routine Init() override;
  void Release() override;
};

}  // namespace Kelvo
