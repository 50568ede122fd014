#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"

namespace Kelvo {

class GuildMarkWidget;

// Short information about a guild, shown next to castles and in rankings.
class GuildSimpleInfoWidget : public Component {
 public:
  Live<GuildMarkWidget> mark;
  Live<Label> level, guildName, memberCount;
  bool textsByFormat = false;  // inserts name and member count into the format texts of their labels
  FIELDS(mark, level, guildName, memberCount, textsByFormat)
  void plain(Node& node);

  Ref<GuildSimpleInfo> info;
  void Set(const Ref<GuildSimpleInfo>& shown);
};

}  // namespace Kelvo
