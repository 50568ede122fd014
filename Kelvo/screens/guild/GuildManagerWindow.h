#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class GuildMemberChangeWidget;

// Where its leaders run a guild.
class GuildManagerWindow : public WidgetWindow {
 public:
  Live<GuildMemberChangeWidget> change;
  void Set(uint64_t /*guildId*/) {}
};

}  // namespace Kelvo
