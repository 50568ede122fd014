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

  static int64_t getValue(ValueType type);  // of the signed-in character
  void Invalidate();                        // a value that changes pulses
  void onWake() override;
  void onEnable() override { Invalidate(); }
  static void plain(Node& node);

 private:
  void OnClick();
  int64_t value_ = -1;  // that was written last
};

// Currencies of the player, in a row above the windows. The static calls may come at any time.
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
  static void Refresh();                         // after whatever changes points
  static void StandAt(const Live<Rect>& place);  // none brings it back

  void Invalidate();
  void togglePointsPanel();
  void calcPointPanelPos();
  void ShowDesc(InfoBarItem::ValueType type);

  static void plain(Node& node);
  void onWake() override;
  void onBegin() override;
  void onFrame() override;

 private:
  struct Stand {
    Vector2 anchor, pivot, pos;
  };
  static Stand standOf(const Rect& rect) { return {rect.anchorMin(), rect.pivot(), rect.anchoredPos()}; }
  static inline Live<InfoBar> infobar_;
  std::optional<Stand> home_;  // once it has left it
  float descTime_ = 0;
};

}  // namespace Kelvo
