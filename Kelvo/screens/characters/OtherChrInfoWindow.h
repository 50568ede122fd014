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
  void OnRemovedPropose() {}
  void OnRemovedFriend() {}
};

}  // namespace Kelvo
