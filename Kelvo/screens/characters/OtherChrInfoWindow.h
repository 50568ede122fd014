#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct DetailTeamInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

// All that another player shows of himself, and what one may ask him for.
class OtherChrInfoWindow : public WidgetWindow {
 public:
  void Set(const Ref<DetailTeamInfo>& /*info*/) {}
  uint64_t teamId() const { return 0; }  // of whom it shows
  void OnRemovedPropose() {}
  void OnRemovedFriend() {}
};

}  // namespace Kelvo
