#pragma once
#include <optional>

#include "Kelvo/battle/scene/ZoomGesture.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "TovakCoreLib/math/Vector2.h"

namespace Kelvo {

// A field on the picture of the world. Its node bears the field's id.
class WorldMapPointWidget : public WidgetBase {
 public:
  ENUM(WorldMapPointType, Adventure, Dungeon, Max);
  ENUM(StateType, Open, Closed);

  WorldMapPointType Type{};
  Live<Node> open, closed, quest, selected;
  Live<Label> tmp_areaname;
  Live<Image> pkMark;
  FIELDS(Type, open, closed, quest, selected, tmp_areaname, pkMark)
  static void plain(Node& node);

  Text fieldId() const { return node().name; }
  StateType GetCurrentState() const;  // closed as long as nobody is signed in
  void OnClick();
  void Select() { mark(true); }
  void Unselect() { mark(false); }

  void Invalidate() override;
  void onEnable() override { Invalidate(); }
  void onBegin() override;

 private:
  void mark(bool on);
};

// The picture of the world, which fingers move and zoom. It is mirrored.
class WorldMapWidget : public WidgetBase {
 public:
  Live<ScrollView> scroll;
  Live<Rect> contents, bg;  // the points stand on the latter
  float zoomInTime = 1, zoomOutTime = 0.5f;
  float maxZoom = 1.6f, minZoom = 1;
  float zoomRate = 1;          // from 0, the whole, to 1
  float zoomSpeedRate = 0.3f;  // for each pixel by which two fingers close
  FIELDS(scroll, contents, bg, zoomInTime, zoomOutTime, maxZoom, minZoom, zoomRate, zoomSpeedRate)
  static void plain(Node& node);

  // A field, whether its map is to be shown anew, and where it was pressed.
  std::function<void(const Text&, bool, std::optional<Vector3>)> onPointClicked;

  Live<WorldMapPointWidget> selected() const { return selected_; }
  void Select(const Text& fieldId);  // brings it to the middle; nothing moves for one that isn't there
  Live<WorldMapPointWidget> FindPointByStageId(const Text& fieldId) const;
  void OnPointClicked(WorldMapPointWidget& point);
  void doUpdateZoom();
  void clampScroll();
  Routine doFocus(Vector2 npos);  // glides to a place, as the scroll view counts it

  void onFrame() override;

 private:
  Live<WorldMapPointWidget> selected_;
  ZoomGesture gesture_;
};

}  // namespace Kelvo
