#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

// Pages of the own guild that lead into battle.
namespace Kelvo {

class GuildRaidsWidget : public WidgetWindow {};
class GuildExpDungeonWidget : public WidgetWindow {};
class GuildCastleBattleWindow : public WidgetWindow {};
class GuildCastleStoreWidget : public WidgetWindow {};
class GuildPvPWidget : public WidgetWindow {};

// A raid of the past, with what the player did in it.
class GuildHistoryItem_Raid : public WidgetBase {
 public:
  void Set(const Ref<GuildRaidSchema>& /*raid*/, const Ref<GuildRaidParticipant>& /*mine*/) {}
};
class GuildRaidParticipantList : public WidgetBase {};

}  // namespace Kelvo
