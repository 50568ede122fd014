#include "TovakCoreLib/base/ISynchronizer.h"

namespace TovakCoreLib {

namespace {

// Returns the end of an entry in a field list, which is the next comma outside of brackets and quotes. Within
// parentheses, < may be an operator.
const char* entryEnd(const char* at) {
  int depth = 0, angles = 0;
  bool quoted = false;
  for (; *at; ++at) {
    if (*at == '"') quoted = !quoted;
    if (quoted) continue;
    if (*at == '(' || *at == '{' || *at == '[') ++depth;
    if (*at == ')' || *at == '}' || *at == ']') --depth;
    if (depth == 0) angles += (*at == '<') - (*at == '>');
    if (*at == ',' && depth == 0 && angles == 0) break;
  }
  return at;
}

// Returns the member's identifier, or the first argument of the function around it: "flag" for bit(flag, NoSell), and
// "combindId" for named("combindId", combineId).
std::string_view nameOf(std::string_view entry) {
  for (;;) {
    entry = trim(entry);
    if (entry.starts_with('"')) return entry.substr(1, entry.find('"', 1) - 1);
    auto end = std::min(entry.find_first_of("<(,)"), entry.size());
    auto inner = entry.find('(', end);
    if (inner == entry.npos || entry[end] == ',' || entry[end] == ')') return trim(entry.substr(0, end));
    entry.remove_prefix(inner + 1);
  }
}

}  // namespace

std::string_view ISynchronizer::name() const {
  if (!names_) return {};
  auto& names = *names_;
  for (; names.passed < names.index; ++names.passed) {
    names.at = entryEnd(names.at);
    if (*names.at) ++names.at;
  }
  return nameOf({names.at, size_t(entryEnd(names.at) - names.at)});
}

void ISynchronizer::customValue(std::string_view type, void*) {
  throw Error("this format doesn't support " + std::string(type));
}

void ISynchronizer::records(detail::Cells<detail::AnyRef>& list, const RecordType& type) {
  syncCollection(list, CollectionKind::Records, 0, [&](detail::AnyRef& item) { record(item, type); });
}

void ISynchronizer::value(Set<int32_t>& set) {
  List<int32_t> items;
  if (!set.isAbsent()) items = empty;
  for (int32_t item : set) items.add(item);
  value(items);
  if (!reading()) return;
  set = nullptr;
  if (!items.isAbsent()) set = empty;
  for (int32_t item : items) set.add(item);
}

}  // namespace TovakCoreLib
