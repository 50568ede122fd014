#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "TovakCoreLib/base/Event.h"

namespace Kelvo {

// Asks a leader for a member's new rank, or whether he has to go.
class GuildMemberChangeWidget : public WidgetBase {
 public:
  using Change = Callback<const Ref<GuildMemberInfo>&, GuildSchema::MemberType>;
  using Ban = Callback<const Ref<GuildMemberInfo>&>;
  void Set(const Ref<GuildMemberInfo>& /*member*/, Change /*onChangeMemberType*/, Ban /*onBan*/) {}
};

}  // namespace Kelvo
