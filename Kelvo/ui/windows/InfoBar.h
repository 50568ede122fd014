#pragma once
#include <optional>

#include "engine/ui/Rect.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class InfoBarItem : public Component {
 public:
  ENUM(ValueType, Gold, Crystal, WarpPoint, Topaz, Mileage, SkillPoint, JobPoint, MasteryPoint, ArenaPoint, SkyLight,
       WrappingPaper);
  ValueType valueType{};
  Live<Label> tmp_label;
  FIELDS(valueType, tmp_label)

  static int64_t getValue(ValueType type);  // the signed-in character's amount
  void Invalidate();                        // a changed value is animated
  void onWake() override;
  void onEnable() override { Invalidate(); }
  void plain(Node& node);

 private:
  void OnClick();
  int64_t value_ = -1;  // the value shown; -1 before the first update
};

// Shows the player's currencies in a row above the windows. The static functions are no-ops while there is no bar.
class InfoBar : public Component {
 public:
  List<Live<InfoBarItem>> items = empty;
  Live<Node> btn_showAll, pointPanel, pointPanelActiveEff;
  Live<Node> desc;
  Live<Label> tmp_desc;
  float descDuration = 3;
  FIELDS(items, btn_showAll, pointPanel, pointPanelActiveEff, desc, tmp_desc, descDuration)

  static void SetInstance(Live<InfoBar> bar) { infobar_ = bar; }
  static void SetActive(bool on);
  static void Set(const List<InfoBarItem::ValueType>& shows);
  static void Refresh();                        // call it after changing any currency
  static void MoveTo(const Live<Rect>& place);  // null moves the bar back to its usual place

  void Invalidate();
  void togglePointsPanel();
  void calcPointPanelPos();
  void ShowDesc(InfoBarItem::ValueType type);

  void plain(Node& node);
  void onWake() override;
  void onBegin() override;
  void onFrame() override;

 private:
  struct Anchoring {
    Vector2 anchor, pivot, pos;
  };
  void showPoints(bool show);
  static Anchoring anchorOf(const Rect& rect) { return {rect.anchorMin(), rect.pivot(), rect.anchoredPos()}; }
  static inline Live<InfoBar> infobar_;
  std::optional<Anchoring> defaultPlace_;  // the usual place, saved when the bar is first moved
  float descTime_ = 0;
};

}  // namespace Kelvo
