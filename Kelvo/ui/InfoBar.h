#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class Label;
}

namespace Kelvo {

class InfoBarItem : public Component {
 public:
  ENUM(ValueType, Gold, Crystal, WarpPoint, Topaz, Mileage, SkillPoint, JobPoint, MasteryPoint, ArenaPoint, SkyLight,
       WrappingPaper);
  ValueType valueType{};
  Live<Label> tmp_label;
  FIELDS(valueType, tmp_label)

  static int64_t getValue(ValueType type);  // of the signed-in character
  void Invalidate();
};

// What the player owns of each currency. The static calls may come at any time.
class InfoBar : public Component {
 public:
  List<Live<InfoBarItem>> items = empty;
  FIELDS(items)

  static void SetInstance(Live<InfoBar> bar);
  static void SetActive(bool on);
  static void Set(const List<InfoBarItem::ValueType>& shows);
  static void Refresh();  // after whatever changes points
};

}  // namespace Kelvo
