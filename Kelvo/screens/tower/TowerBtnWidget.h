#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {
struct TowerInfo;
}

namespace Kelvo {

// A tower of a mine, which stands for a race. The owner of the button sets `race` and `callback`.
class TowerBtnWidget : public Component {
 public:
  Live<Node> on, disable;
  Live<Image> portrait;
  Live<Label> tmp_NameTxt, tmp_Level;
  FIELDS(on, disable, portrait, tmp_NameTxt, tmp_Level)

  RaceType race;
  Callback<TowerBtnWidget&> callback;
  bool selected() const { return selected_; }
  void select(bool val);
  int level() const { return level_; }
  Ptr<const ChrData> chrData() const;

  virtual void Set(const TowerInfo* info);  // null if there is no tower
  virtual void Set(Ptr<const ChrData> chrdata);
  void SetLevel(int level);
  void SetSelected(bool val);  // only changes the look
  void setEnabled(bool val);
  void OnClick();

 private:
  bool selected_ = false;
  int level_ = 0;
};

}  // namespace Kelvo
