#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct AvatarGuildSchema;
struct DetailTeamInfo;
struct LicenseInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Whom a player would like to meet. Without a profile one that isn't registered yet.
class LicenseWidget : public WidgetBase {
 public:
  void Set(const Ref<AvatarGuildSchema>& /*who*/, const Ref<LicenseInfo>& /*profile*/) {}
};
class OtherChrInfoLicensePanel : public WidgetBase {
 public:
  void Set(const Ref<DetailTeamInfo>& /*who*/) {}
};

}  // namespace Kelvo
