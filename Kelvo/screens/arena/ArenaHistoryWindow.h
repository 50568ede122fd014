#pragma once
#include "Kelvo/ui/windows/WidgetBase.h"

namespace KelvoBattleLib {
struct ArenaHistorySchema;
}

namespace Kelvo {

class AvatarWidget;
class MonsterClassWidget;
class SmartGrid;

// A past duel. A duel that didn't change the rating is shown as a draw.
class ArenaHistoryItem : public Component {
 public:
  Live<Node> win, lose, draw;
  Live<AvatarWidget> opponentPortrait;
  Live<MonsterClassWidget> opponentClass;
  Live<Label> tmp_rating, tmp_rankingUpLabel, tmp_rankingDownLabel, tmp_rankingStayLabel;
  Live<Button> Btn_View;
  FIELDS(win, lose, draw, opponentPortrait, opponentClass, tmp_rating, tmp_rankingUpLabel, tmp_rankingDownLabel,
         tmp_rankingStayLabel, Btn_View)
  void plain(Node& node);

  void Set(const Ref<ArenaHistorySchema>& duel);
  void onWake() override;

 private:
  Ref<ArenaHistorySchema> info_;
};

// The player's recent duels.
class ArenaHistoryWindow : public WidgetBase {
 public:
  Live<Label> tmp_title;
  Live<SmartGrid> grid;
  Live<Button> Btn_Close;
  FIELDS(tmp_title, grid, Btn_Close)
  void plain(Node& node);

  void Show(bool show) override;
  void DoInvalidate() override;
  void onWake() override;

 private:
  List<Ref<ArenaHistorySchema>> histories_;  // absent until the server has replied
};

}  // namespace Kelvo
