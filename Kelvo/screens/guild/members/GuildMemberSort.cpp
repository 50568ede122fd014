/*
 * Sorts a list of guild members in place by the order chosen in a dropdown. The dropdown's value
 * is read as a Type, so the entries and that enum have to stay in step. Names are grouped by
 * script before they are compared.
 */
#include "Kelvo/screens/guild/members/GuildMemberSort.h"

#include <algorithm>

#include "Kelvo/ui/controls/EnumDropdown.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/NameOrder.h"

namespace Kelvo::GuildMemberSort {

void fillDropdown(Live<Dropdown> dropdown) { offerNames<Type>(dropdown, "guildmembersortmethods"); }

LanguageType GetTextType(const Text& text) {
  using enum LanguageType;
  struct Range {
    char16_t first, last;
    LanguageType type;
  };
  static constexpr Range ranges[] = {
      {'0', '9', Number},        {'A', 'Z', English},       {'a', 'z', English},       {0x0e00, 0x0e7f, Thai},
      {0x1100, 0x11ff, Korean},  {0x3130, 0x318f, Korean},  {0xa960, 0xa97f, Korean},  {0xac00, 0xd7ff, Korean},
      {0xff00, 0xffef, Korean},  {0x2e80, 0x2fdf, Chinese}, {0x31c0, 0x31ef, Chinese}, {0x3400, 0x4dbf, Chinese},
      {0x4e00, 0x9ffc, Chinese}, {0xf900, 0xfaff, Chinese},
  };
  auto letters = text.utf16();
  if (letters.empty()) return Other;
  // Only the first UTF-16 unit counts. 0xac00 lies in a Korean range, while 0x00e9 lies in none
  // and gives Other, as does the first half of a surrogate pair.
  auto range = std::ranges::find_if(
      ranges, [first = letters[0]](auto& range) { return first >= range.first && first <= range.last; });
  return range == std::end(ranges) ? Other : range->type;
}

void sort(List<Ref<GuildMemberInfo>>& members, int type) {
  int week = TimeUtil::getGameWeek();
  // Sorts by ascending key, so a key is negated where large values should lead: contributions of
  // 500 and 300 become -500 and -300. Members with equal keys keep their order.
  auto by = [&](auto key) { std::ranges::stable_sort(members, {}, [&](auto& member) { return key(*member); }); };
  auto joined = [](const GuildMemberInfo& member) { return member.joinDate; };
  switch (Type(type)) {
    case Type::MemberType:
      // The join date settles ties, so within a rank the member who joined earlier comes first.
      return by([](auto& member) { return std::pair(-int(member.memberType.value), member.joinDate); });
    case Type::LastLoginTime:
      // A member with a login time of 0 ends up behind those with a real one.
      return by([](auto& member) { return -int64_t(member.GetLastLoginTime()); });
    case Type::Contiribution:
      return by([&](auto& member) { return std::pair(-member.GetContribution(week), member.joinDate); });
    case Type::JoinDate:
      return by(joined);
    case Type::Name:
      std::ranges::stable_sort(members, [](auto& a, auto& b) {
        auto one = a->GetName(), other = b->GetName();
        auto type = GetTextType(one), otherType = GetTextType(other);
        // The order of LanguageType decides between scripts: a Korean name precedes an English
        // one, whatever their letters.
        return type != otherType ? type < otherType : compareNames(one, other) < 0;
      });
      return;
  }
  by([](auto& member) { return member.teamId; });
}

void sort(List<Ref<GuildMemberInfo>>& members, Live<Dropdown> dropdown) {
  // Without a dropdown, 0 selects the first order, MemberType.
  sort(members, dropdown ? dropdown->value() : 0);
}

}  // namespace Kelvo::GuildMemberSort
