#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/units/DamageRank.h"

namespace Kelvo {

class NationWidget;
class RankingWidget;
class SmartGrid;

class DamageRankingByNationListItem : public Component {
 public:
  Live<Node> my;
  Live<RankingWidget> rank;
  Live<NationWidget> nation;
  Live<Node> noNation;  // for players who haven't chosen a nation
  Live<Label> dmg;
  FIELDS(my, rank, nation, noNation, dmg)
  void plain(Node& node);
  void Set(const Ref<DamageRank::Elem>& elem);
};

// Ranking of the nations by damage in this battle.
class DamageRankingByNationWidget : public Component {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  void plain(Node& node);
  void Set(const List<Ref<DamageRank::Elem>>& elems);
};

}  // namespace Kelvo
