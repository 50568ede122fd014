#pragma once
#include <optional>

#include "Kelvo/battle/scene/ZoomGesture.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

// A field on the world map. The name of its node is the field's id.
class WorldMapPointWidget : public WidgetBase {
 public:
  ENUM(WorldMapPointType, Adventure, Dungeon, Max);
  ENUM(StateType, Open, Closed);

  WorldMapPointType Type{};
  Live<Node> open, closed, quest, selected;
  Live<Label> tmp_areaname;
  Live<Image> pkMark;
  FIELDS(Type, open, closed, quest, selected, tmp_areaname, pkMark)
  void plain(Node& node);

  Text fieldId() const { return node().name; }
  StateType GetCurrentState() const;  // Closed if no character is signed in
  void OnClick();
  void Select() { mark(true); }
  void Unselect() { mark(false); }

  void Invalidate() override;
  void onEnable() override { Invalidate(); }
  void onBegin() override;

 private:
  void mark(bool on);
};

// The world map, which can be scrolled and zoomed by touch. The image is mirrored.
class WorldMapWidget : public WidgetBase {
 public:
  Live<ScrollView> scroll;
  Live<Rect> contents, bg;  // `bg` is the parent of the points
  float zoomInTime = 1, zoomOutTime = 0.5f;
  float maxZoom = 1.6f, minZoom = 1;
  float zoomRate = 1;          // from 0 (the whole world) to 1 (maximum zoom)
  float zoomSpeedRate = 0.3f;  // change of zoomRate per pixel of a pinch; 0 to depend on the size of the screen
  FIELDS(scroll, contents, bg, zoomInTime, zoomOutTime, maxZoom, minZoom, zoomRate, zoomSpeedRate)
  void plain(Node& node);

  // Arguments: id of the field, whether to open its map, and the position of the clicked point.
  std::function<void(const Text&, bool, std::optional<Vector3>)> onPointClicked;

  Live<WorldMapPointWidget> selected() const { return selected_; }
  void Select(const Text& fieldId);  // moves the field to the centre; doesn't move for an unknown id
  Live<WorldMapPointWidget> FindPointByStageId(const Text& fieldId) const;
  void OnPointClicked(WorldMapPointWidget& point);
  void doUpdateZoom();
  void clampScroll();
  Routine doFocus(Vector2 npos);  // scrolls smoothly to a normalized position

  void onWake() override { doUpdateZoom(); }  // in a dungeon, Select() finds no field
  void onFrame() override;

 private:
  void centreSelected();

  Live<WorldMapPointWidget> selected_;
  Vector3 centred_;  // position of the selected point when it was moved to the centre
  ZoomGesture gesture_;
};

}  // namespace Kelvo
