#pragma once
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// How many of the stones that it takes a guild has.
class GuildRaidStoneItem : public WidgetBase {
 public:
  Live<Label> tmp_num;
  Live<Slider> gauge;
  Live<Image> icon;
  Live<Node> missingGround;  // behind the number while there are too few: that is dark then
  FIELDS(tmp_num, gauge, icon, missingGround)
  static void plain(Node& node);

  void Set(const DataStore::Guild& guild, int reqSkylight);
};

// Boss or dungeon that a guild can call with its stones. Once it is there, it is seen instead of them.
class GuildRaidStoneWidget : public WidgetBase {
 public:
  Live<GuildRaidStoneItem> stone;
  Live<Node> summoned;
  Live<Image> img;
  Live<Label> tmp_name;
  FIELDS(stone, summoned, img, tmp_name)
  static constexpr float plainHeight = 72;
  static void plain(Node& node);

  void Set(const DataStore::Guild& guild, const Text& fieldId, const Text& name, int reqSkylight, bool activated);
};

}  // namespace Kelvo
