/*
 * Declares the guild's history page and its row type; the page's grid fills a row from each entry
 * it is given.
 */
#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace Kelvo {

class GuildHistoryItem_Raid;
class GuildRaidParticipantList;
class SmartGrid;

// A row is reused for different entries, so its raid part has to be switched for each one.
class GuildHistoryItem : public WidgetBase {
 public:
  Live<GuildHistoryItem_Raid> raid;
  FIELDS(raid)
  void setRaid(const Ref<GuildRaidSchema>& info, const Ref<GuildRaidParticipant>& mine);
};

// Past raids of the player's guild.
class GuildHistoryWidget : public WidgetWindow {
 public:
  Live<SmartGrid> grid;
  Live<GuildRaidParticipantList> participantList;
  FIELDS(base<WidgetWindow>(this), grid, participantList)

  void Set(const List<Ref<GuildHistoryInfo>>& histories);
  void Show(bool show) override;
};

}  // namespace Kelvo
