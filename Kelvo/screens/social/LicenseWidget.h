#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct DetailTeamInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Whom a player would like to meet.
class LicenseWidget : public WidgetBase {
 public:
  void Set(const Ref<DetailTeamInfo>& /*who*/) {}
};
class OtherChrInfoLicensePanel : public LicenseWidget {};

}  // namespace Kelvo
