#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct AvatarGuildSchema;
}  // namespace KelvoBattleLib

namespace Kelvo {

// A player in a list, with what one can do about him.
class UserListItem : public WidgetBase {
 public:
  virtual void Set(uint64_t /*teamId*/, const Text& /*name*/) {}
};

}  // namespace Kelvo
