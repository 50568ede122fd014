#pragma once
#include "Kelvo/core/data/DataStore.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

// Shows the guild's stones and how many are required.
class GuildRaidStoneItem : public WidgetBase {
 public:
  Live<Label> tmp_num;
  Live<Slider> gauge;
  Live<Image> icon;
  Live<Node> missingGround;  // background of the number, which is dark while there are too few stones
  FIELDS(tmp_num, gauge, icon, missingGround)
  void plain(Node& node);

  void Set(const DataStore::Guild& guild, int reqSkylight);
};

// Shows the price of a raid boss or dungeon in guild stones, or the boss or dungeon itself once it is open.
class GuildRaidStoneWidget : public WidgetBase {
 public:
  Live<GuildRaidStoneItem> stone;
  Live<Node> summoned;
  Live<Image> img;
  Live<Label> tmp_name;
  FIELDS(stone, summoned, img, tmp_name)
  static constexpr float plainHeight = 72;
  void plain(Node& node);

  void Set(const DataStore::Guild& guild, const Text& fieldId, const Text& name, int reqSkylight, bool activated);
};

}  // namespace Kelvo
