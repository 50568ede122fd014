#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct FamilyMemberInfo;
struct FamilySchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// A member of the family in a list, or who wants to be one.
class FamilyUserListItem : public WidgetBase {
 public:
  void Set(const Ref<FamilyMemberInfo>& /*member*/, const Callback<uint64_t>& /*inviteCallback*/) {}
  void Set(const Ref<FamilySchema>& /*request*/, const Callback<uint64_t>& /*inviteCallback*/) {}
};

}  // namespace Kelvo
