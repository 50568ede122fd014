/*
 * Treats each text as missing: look-ups give back the key or nothing, the language is English, and
 * registering an element or changing a font has no effect.
 */
#include "Kelvo/core/LocalStringMgr.h"

#include "engine/ui/Font.h"
#include "engine/ui/Label.h"

namespace Kelvo {

// The category plays no part: the key "ok" reads as "ok" in any category. With returnNull, the
// caller gets a default Text instead and can tell that there is none.
Text LocalStringMgr::getString(const Text&, const Text& key, bool returnNull) { return returnNull ? Text() : key; }
bool LocalStringMgr::hasString(const Text&, const Text&) { return {}; }
Text LocalStringMgr::getFormat(const Text&, const Text& key, const FormatArgs&) { return key; }
Text LocalStringMgr::getFormatAllowNull(const Text&, const Text&, const FormatArgs&) { return {}; }
List<std::pair<Text, Text>> LocalStringMgr::getStrings(const Text&) { return {}; }
Text LocalStringMgr::GetBuiltInMsg(const Text& key) { return key; }
bool LocalStringMgr::isHaveKorean(const Text&) { return {}; }
LanguageType LocalStringMgr::CurLang() { return LanguageType::English; }
Text LocalStringMgr::fixParticles(const Text& text) { return text; }
void LocalStringMgr::RegisterInvalidator(Live<IInvalidate>) {}
void LocalStringMgr::UnregisterInvalidator(Live<IInvalidate>) {}
void LocalStringMgr::ChangeFont(PlainLabel&) {}
Ref<Font> LocalStringMgr::getFont() { return {}; }
Routine LocalStringMgr::Init() { co_return; }
void LocalStringMgr::Release() {}

}  // namespace Kelvo
