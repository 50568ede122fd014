#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/battle/units/DamageRank.h"

namespace Kelvo {

class AvatarWidget;
class RankingWidget;
class SmartGrid;

class DamageRankingListItem : public Component {
 public:
  Live<Node> my;  // marks the player's own row
  Live<RankingWidget> rank;
  Live<AvatarWidget> avt;
  Live<Label> dmg;
  FIELDS(my, rank, avt, dmg)
  void plain(Node& node);
  void Set(const Ref<DamageRank::Elem>& elem);
};

// Ranking of the players by damage in this battle.
class DamageRankingWidget : public WidgetBase {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  void plain(Node& node);
  void Set(const List<Ref<DamageRank::Elem>>& elems);
};

}  // namespace Kelvo
