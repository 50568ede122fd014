#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class GuildUnionWindow;

// The window of guilds. An id of 0 is that of the player's own.
class GuildWindow : public WidgetWindow {
 public:
  static inline Live<GuildWindow> instance;
  Live<GuildUnionWindow> unionPage;
  virtual void showGuildByName(const Text& guildName, Callback<> onComplete) = 0;
  virtual void showGuildRaid(uint64_t guildId) = 0;
  virtual void showGuildPvP(uint64_t /*guildId*/) {}
  virtual void showGuildCastleBattle(uint64_t guildId) = 0;
  virtual void showGuildExpDungeon(uint64_t guildId) = 0;
};

}  // namespace Kelvo
