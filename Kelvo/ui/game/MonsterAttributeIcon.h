#pragma once
#include "Kelvo/ui/game/MonsterAttibuteUtil.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class SmartGrid;

// Shows the traits of a unit as a row of icons.
class MonsterAttributeIcon : public Component {
 public:
  // An icon, followed by a separator line.
  struct Attribute {
    Live<Node> pivot;
    Live<Image> icon, seperator;
    FIELDS(pivot, icon, seperator)

    float initPivotWidthSize = 0, initIconWidth = 0;
    bool isChangeSize = false;  // whether it was widened to fit its icon

    Attribute Copy() const;
    void Set(const TexturePath& image, bool hideSeperator);
    void AlignImage();
    void Disable();
  };
  Attribute sampleAttribute;
  uint32_t lineMaxIconCount = 9;  // number of icons on the first line
  FIELDS(sampleAttribute, lineMaxIconCount)
  void plain(Node& node);

  void Set(const RaceType& race);
  void Set(const ChrData& chr) { DoSet(chr); }
  void DoSet(const ChrData& chr);
  void Reserve(int count);
  void Clear();
  void onWake() override;

 private:
  std::vector<Attribute> attributeList_;
};

// A trait with its icon and name, for lists.
class MonsterAttributeDetailElem : public Component {
 public:
  Live<Image> icon;
  Live<Label> label;
  FIELDS(icon, label)
  void Set(const MonsterAttibuteUtil::Attr& attribute);
};
class MonsterAttributeDetailWidget : public Component {
 public:
  Live<SmartGrid> grid;
  FIELDS(grid)
  void Set(const ChrData& chr);
};

}  // namespace Kelvo
