/*
 * Recovers the names and values of an enumeration from the text of its declaration and translates
 * between them at run time. EnumNames::add feeds two structures: a vector sorted by value, which
 * serves nameOf and the search of small enumerations, and a table of lower-case names for large
 * ones. The free functions at the end decide what a failed lookup means: an exception, a log entry
 * or just false.
 */
#include "TovakCoreLib/base/Enum.h"

#include <algorithm>
#include <unordered_map>

#include "TovakCoreLib/base/Error.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/base/Text.h"
#include "TovakCoreLib/log/Logger.h"

namespace TovakCoreLib {

namespace {

using Entries = std::vector<EnumNames::Entry>;

// Parses the declaration of an enumeration. Since the compiler has already accepted it, errors are only thrown for
// expressions that aren't supported here.
class Declaration {
 public:
  explicit Declaration(std::string_view text) : rest_(text) {}

  Entries read() {
    // The implicit value of the next name; it continues from an explicit one, so in "A = 4, B" B
    // becomes 5.
    int32_t next = 0;
    while (!(rest_ = trim(rest_)).empty()) {
      std::string name(word());
      if (take("=")) next = expression();
      entries_.push_back({name, next++});
      take(",");
    }
    return std::move(entries_);
  }

 private:
  // One method for each level of precedence, weakest first, as in C++: "1 << 2 + 1" reads the sum
  // first and gives 8.
  int32_t expression() {
    int32_t value = shifted();
    while (take("|")) value |= shifted();
    return value;
  }
  int32_t shifted() {
    int32_t value = sum();
    while (take("<<")) value <<= sum();
    return value;
  }
  int32_t sum() {
    int32_t value = single();
    while (take("+")) value += single();
    return value;
  }
  int32_t single() {
    if (take("-")) return -single();
    if (take("~")) return ~single();
    if (take("(")) {
      int32_t value = expression();
      take(")");
      return value;
    }
    auto text = word();
    // Names declared earlier can be operands, as in "Both = A | B".
    for (auto& entry : entries_)
      if (entry.name == text) return entry.value;
    char* end = nullptr;
    std::string digits(text);
    std::erase(digits, '\'');
    // Base 0 accepts decimal, hexadecimal and octal. Reading 64 bits before narrowing lets
    // 0xFFFFFFFF become -1.
    auto value = int32_t(std::strtoll(digits.c_str(), &end, 0));
    if (end == digits.c_str() || (*end && *end != 'u' && *end != 'U'))
      throw Error("can't read '" + std::string(text) + "' in an enumeration's declaration");
    return value;
  }
  std::string_view word() {
    rest_ = trim(rest_);
    auto end = std::min(rest_.find_first_of(" \t\n,=|+<()~"), rest_.size());
    auto text = rest_.substr(0, end);
    rest_.remove_prefix(end);
    return text;
  }
  // Consumes the sign only if it comes next, so callers can probe for one operator after another.
  bool take(std::string_view sign) {
    rest_ = trim(rest_);
    if (!rest_.starts_with(sign)) return false;
    rest_.remove_prefix(sign.size());
    return true;
  }

  std::string_view rest_;
  Entries entries_;
};

}  // namespace

struct EnumNames::Table : std::unordered_map<std::string, int32_t> {};

EnumNames::EnumNames(std::string_view type, std::string_view declaration, bool catalogue, std::string_view outer)
    : type_(type), outer_(outer), catalogue_(catalogue), table_(new Table) {
  add(Declaration(declaration).read());
}
EnumNames::~EnumNames() = default;

void EnumNames::add(std::vector<Entry> more) {
  // Drops names that are already known with the same value, so adding a declaration twice changes
  // nothing.
  std::erase_if(more, [&](auto& entry) {
    auto known = table_->find(lower(entry.name));
    return known != table_->end() && known->second == entry.value;
  });
  if (more.empty()) return;  // leaves the names untouched, since other threads may be reading them
  // Compares as unsigned, so negative values come after the positive ones. nameOf must search with
  // the same order.
  auto byValue = [](auto& a, auto& b) { return uint32_t(a.value) < uint32_t(b.value); };
  std::stable_sort(more.begin(), more.end(), byValue);
  entries_.insert(entries_.end(), more.begin(), more.end());
  // Being stable, this keeps older names ahead of newer ones with the same value, and nameOf
  // returns the first.
  std::stable_sort(entries_.begin(), entries_.end(), byValue);
  for (auto& [name, value] : more) {
    // The table keeps the first value of a name. Another value for it, even if the names differ
    // just in case, is logged.
    auto [known, isNew] = table_->try_emplace(lower(name), value);
    if (!isNew && known->second != value)
      Logger::error("EnsureStringTbl error " + known->first + " " + name + " " + std::string(nameOf(known->second)));
  }
}

std::string_view EnumNames::nameOf(int32_t value) const {
  auto found = std::lower_bound(entries_.begin(), entries_.end(), value,
                                [](auto& entry, int32_t v) { return uint32_t(entry.value) < uint32_t(v); });
  // lower_bound stops at the first value that isn't smaller, which may be a different one.
  return found != entries_.end() && found->value == value ? std::string_view(found->name) : std::string_view();
}

bool EnumNames::find(std::string_view text, bool ignoreCase, int32_t& value) const {
  // Large enumerations ignore case whatever the flag says, and accept neither numbers nor lists.
  if (isLarge()) {
    auto found = table_->find(lower(text));
    if (found != table_->end()) value = found->second;
    return found != table_->end();
  }
  // A number is accepted even if no name has that value.
  if (tryParse(text, value)) return true;
  int32_t all = 0;
  for (size_t at = 0; at <= text.size();) {  // a list of names combines their bits
    auto end = std::min(text.find(',', at), text.size());
    auto name = trim(text.substr(at, end - at));
    at = end + 1;
    auto found = std::find_if(entries_.begin(), entries_.end(), [&](auto& entry) {
      return ignoreCase ? equalsIgnoreCase(entry.name, name) : entry.name == name;
    });
    if (found == entries_.end()) return false;
    // Names with the values 1 and 4 give 5. An empty item, as after a trailing comma, is looked up
    // like any other name.
    all |= found->value;
  }
  value = all;
  return true;
}

std::string enumText(const EnumNames& names, int32_t value) {
  auto name = names.nameOf(value);
  // A value without a name is written as a number.
  return name.empty() ? std::to_string(value) : std::string(name);
}

int32_t parseEnum(const EnumNames& names, std::string_view text, bool ignoreCase) {
  int32_t value = 0;
  // An unknown name throws, except for large enumerations, where the result is 0.
  if (!names.find(text, ignoreCase, value) && !names.isLarge())
    throw FormatError("'" + std::string(text) + "' isn't a value of " + std::string(names.type()));
  return value;
}

bool tryParseEnum(const EnumNames& names, std::string_view text, bool ignoreCase, int32_t& value) {
  if (names.find(text, ignoreCase, value)) return true;
  // Only large enumerations log the failure; for the others, false is all that the caller gets.
  if (names.isLarge()) Logger::error("TryParse failed " + std::string(text));
  return false;
}

}  // namespace TovakCoreLib
