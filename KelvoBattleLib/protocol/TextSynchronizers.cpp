/*
 * Turns the members of a record into named texts for a dictionary or an XML element. The base
 * class routes values to store() and storeComposite() or passes them to unsupported(), and each
 * format decides there whether to write, skip or throw. XML output also depends on the nesting
 * depth that beginStruct() and endStruct() keep.
 */
#include "KelvoBattleLib/protocol/TextSynchronizers.h"

#include <algorithm>

namespace KelvoBattleLib {

void TextSynchronizer::enumerations(List<int32_t>& v, NamesOf names) {
  storeComposite(join(v.convertAll([&](int32_t one) { return enumText(names(), one); }), ";"));
}

// Returning Same leaves the record unchanged.
ISynchronizer::Presence TextSynchronizer::presence(bool) {
  unsupported();
  return Presence::Unchanged;
}
// An absent vector becomes an empty attribute in XML, while the dictionary throws from
// storeComposite().
ISynchronizer::Presence TextSynchronizer::vectorPresence(bool isPresent) {
  if (isPresent) return Presence::Present;
  storeComposite("");
  return Presence::Unchanged;
}
ISynchronizer::Presence TextSynchronizer::beginCollection(int&, CollectionKind, int) {
  unsupported();
  return Presence::Unchanged;
}

void TextSynchronizer::beginStruct(std::string_view) {
  unsupported();
  // SynchronizerXml doesn't throw above, so the members of a nested record still arrive. The depth
  // keeps them from overwriting attributes of the same name in the outer element.
  ++inner_;
}

void DictionarySynchronizer::store(Text text, bool isDefault) {
  if (!isDefault || !removeDefaults_) dic_.set(name(), std::move(text));
}

void DictionarySynchronizer::unsupported() { throw Error(std::string(name()) + " has no plain text"); }

void SynchronizerXml::store(Text text, bool) {
  if (!isInner()) elem_.attributes.set(name(), text.isAbsent() ? "" : std::move(text));
}

std::string toText(const XmlElement& element) {
  std::string text = '<' + element.name.str();
  for (auto [key, value] : element.attributes) {
    text += ' ' + key.str() + "=\"";
    for (char c : value.view()) {
      // Newline and tab need character references, since an XML parser turns raw ones in
      // attributes into spaces.
      static constexpr std::pair<char, const char*> escapes[] = {
          {'&', "&amp;"}, {'<', "&lt;"}, {'"', "&quot;"}, {'\n', "&#10;"}, {'\t', "&#9;"}};
      auto* escape = std::ranges::find(escapes, c, &std::pair<char, const char*>::first);
      escape == std::end(escapes) ? text += c : text += escape->second;
    }
    text += '"';
  }
  return text + "/>";
}

}  // namespace KelvoBattleLib
