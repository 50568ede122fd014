#pragma once
#include "Kelvo/ui/game/MonsterAttibuteUtil.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class SmartGrid;

// Traits of a unit as a row of pictures.
class MonsterAttributeIcon : public Component {
 public:
  // A place for one picture, with a line behind it.
  struct Attribute {
    Live<Node> pivot;
    Live<Image> icon, seperator;
    FIELDS(pivot, icon, seperator)

    float initPivotWidthSize = 0, initIconWidth = 0;
    bool isChangeSize = false;  // widened for its picture

    Attribute Copy() const;
    void Set(const TexturePath& image, bool hideSeperator);
    void AlignImage();
    void Disable();
  };
  Attribute sampleAttribute;
  uint32_t lineMaxIconCount = 9;  // on the first line
  FIELDS(sampleAttribute, lineMaxIconCount)
  static void plain(Node& node);

  void Set(const RaceType& race);
  void Set(const ChrData& chr) { DoSet(chr); }
  void DoSet(const ChrData& chr);
  void Reserve(int count);
  void Clear();
  void onWake() override;

 private:
  std::vector<Attribute> attributeList_;
};

// Trait of a unit with its name, for lists.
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
