#pragma once
#include "Kelvo/screens/guild/battles/GuildSummonPage.h"

namespace KelvoBattleLib {
struct GuildExpDungeonData;
}

namespace Kelvo {

// A guild dungeon in the list.
class GuildExpDungeonItemWidget : public GuildSummonItem {
 public:
  FIELDS(base<GuildSummonItem>(this))
  static void plain(Node& node) { plainItem(node, "dungeon.callable"); }

  using Dungeon = Ref<const GuildExpDungeonData>;
  void setInfo(const Dungeon& data, const Ref<GuildExpDungeonSchema>& info, int remainExpDungeonCount, bool selected,
               Callback<const Dungeon&> callback);
};

// Page where a guild opens its dungeons, a limited number of times per day.
class GuildExpDungeonWidget : public GuildSummonPage {
 public:
  Live<Label> tmp_remainCount, tmp_resetTime;
  FIELDS(base<GuildSummonPage>(this), tmp_remainCount, tmp_resetTime)
  void plain(Node& node);

  using Dungeon = GuildExpDungeonItemWidget::Dungeon;
  using Records = List<Ref<GuildExpDungeonSchema>>;
  static List<Dungeon> catalogue();  // sorted by the required guild level
  void SetSelected(const Dungeon& dungeon);
  Records findExpDungeonInfo(const Text& fieldId) const;                           // today's records
  Ref<GuildExpDungeonSchema> findActiveExpDungeonInfo(const Text& fieldId) const;  // the open one, or null
  void setInfo(const Ref<GuildExpDungeonSchema>& info);
  void OnCreate() override;
  void OnEnter() override;

  void Show(bool show) override;
  bool Close() override;
  void DoInvalidate() override;

 private:
  int remaining(const Text& fieldId) const;
  void requestSummons() override;

  Dungeon selected_;
  Records expDungeons_ = empty;
  bool isShown_ = false;
};

}  // namespace Kelvo
