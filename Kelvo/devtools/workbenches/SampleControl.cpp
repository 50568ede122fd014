/*
 * Flies a camera by mouse and keys, and opens other fields or workbench scenes from it. Flight
 * turns one DesktopInput per frame into a pose and knows nothing of the node; onFrame copies that
 * pose to the node, so a pose set on the node in any other way is overwritten in the next frame.
 * Camera and panel are both kept across scenes, which lets gotoField place the camera before the
 * field has been loaded.
 */
#include "Kelvo/devtools/workbenches/SampleControl.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "engine/ui/Plain.h"
#include "engine/ui/TextInput.h"
#include "engine/view/Screen.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/battle/scene/BattleStageSelector.h"
#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/devtools/workbenches/Workbenches.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SampleControl::Panel)

// --- Flight

void SampleControl::Flight::begin(const Vector3& startPos, const Quaternion& startRot) {
  pos = orgStartPos = startPos;
  rot = orgRotate = startRot;
  lookAround();
}

// The drag directions are flattened to the ground so that dragging keeps the height, while zoomVec
// keeps its slope. They are renewed by begin() and at the end of a right drag, so they stay fixed
// during the turn.
void SampleControl::Flight::lookAround() {
  auto overGround = [this](Vector3 way) {
    way = rot * way;
    way.y = 0;
    return way.GetNormalized();
  };
  frontVec = overGround(Vector3::forward);
  rightVec = overGround(Vector3::right);
  zoomVec = (rot * Vector3::forward).GetNormalized();
}

void SampleControl::Flight::step(const DesktopInput& input) {
  if (input.left.wentDown) {
    moveClick = true;
    prevMouseMovePos = input.mouse;
  }
  if (moveClick && input.left.held) {
    // std::exchange yields the last position and stores the new one, so each frame adds only its
    // own movement. At a moveRate of 0.1, a move by (10, 20) pixels shifts the camera by -2 along
    // frontVec and -1 along rightVec.
    auto moved = input.mouse - std::exchange(prevMouseMovePos, input.mouse);
    pos -= frontVec * (moved.y * moveRate) + rightVec * (moved.x * moveRate);
  }
  if (input.left.wentUp) {
    moveClick = false;
    prevMouseMovePos = {};
  }

  if (input.right.wentDown) {
    rotateClick = true;
    prevMouseRotatePos = input.mouse;
    rotateAngle = 0;
  }
  if (rotateClick && input.right.held) {
    constexpr float degrees = 0.2f;  // per pixel
    auto moved = input.mouse - std::exchange(prevMouseRotatePos, input.mouse);
    rotateAngle += moved.x * 5;
    // Yaw turns about the world's up axis and pitch about the camera's own left axis, which keeps
    // the horizon level. 450 pixels make 90 degrees.
    rot = Quaternion::AngleAxis(moved.x * degrees, Vector3::up) * rot;
    rot = Quaternion::AngleAxis(moved.y * degrees, rot * Vector3::left) * rot;
  }
  if (input.right.wentUp) {
    rotateClick = false;
    prevMouseRotatePos = {};
    lookAround();
  }

  // Cancels drags too, or a held button would go on moving the camera away from the start.
  // moveRate is kept.
  if (input.home.wentDown) {
    moveClick = rotateClick = false;
    zoomValue = 0;
    begin(orgStartPos, orgRotate);
  }

  constexpr float slowest = 0.1f, fastest = 1, change = 0.1f;
  if (input.plus.wentDown)
    moveRate = std::min(moveRate + change, fastest);
  else if (input.minus.wentDown)
    moveRate = std::max(moveRate - change, slowest);

  constexpr float notch = 0.1f, nearest = 2, farthest = -10;
  // The limit is tested before the step, so zoomValue can pass it once: 1.95 becomes 2.05, and
  // then only rolling back works. The distance is zoomRate, however far the wheel turned.
  if ((input.wheel > 0 && zoomValue < nearest) || (input.wheel < 0 && zoomValue > farthest)) {
    pos += zoomVec * (input.wheel > 0 ? zoomRate : -zoomRate);
    zoomValue += input.wheel * notch;
  }
}

// --- SampleControl

void SampleControl::onWake() {
  keepAcrossScenes(node());
  flight.begin(node().pos(), node().rot());
  auto made = ResourceLoadHelper::LoadByPath("misc/SampleControl", true, nullptr);
  if (!made) return;
  keepAcrossScenes(*made);
  panel_ = made->get<Panel>();
  panel_->fieldId->onChanged.add(*this, [](SampleControl& self, const Text& typed) { self.fieldId = typed; });
  GUIHelper::AddButtonHandler(panel_->Btn_Go, *this, [](SampleControl& self) { self.gotoField(self.fieldId); });
}

void SampleControl::onDestroy() {
  // The panel has its own node that outlives scenes, so it has to be destroyed along with the
  // camera.
  if (panel_) destroy(panel_->node());
}

void SampleControl::onFrame() {
  flight.step(DesktopInput::now());
  node().setPos(flight.pos);
  node().setRot(flight.rot);
  if (panel_) panel_->tmp_moveRate->setText(format("Move Rate = {0}", flight.moveRate));

  for (int digit = 0; digit < 10; ++digit)
    if (input().key(Key(int(Key::Digit0) + digit)).wentDown) {
      onDigitKey(digit);
      break;
    }
  auto& scenes = Workbenches::names();
  if (input().key(Key::R).wentDown && scenes.has(nextSceneIndex)) loadScene(scenes[nextSceneIndex]);
}

void SampleControl::onDigitKey(int numValue) {
  // Holds at most two digits: typing 1, 2, 3, 2 gives 1, 12, 3, 32.
  nextSceneIndex = nextSceneIndex < 10 ? nextSceneIndex * 10 + numValue : numValue;
}

void SampleControl::gotoField(const Text& id) {
  auto field = Data::row<FieldTable>(id);
  if (!field) return;
  constexpr float height = 10;
  auto centre = field->getCenterPos().pos;
  flight.pos = centre + Vector3::up * height;
  flight.rot = Quaternion::LookRotation(centre - flight.pos);
  bool isShown = BattleStage::instance && BattleStage::instance->fieldId == id;
  if (isShown) return;
  BattleStageSelector::exploredFieldId = id;
  SceneLoader::instance().LoadBattle(id);
}

Box SampleControl::RectPercent(float left, float top, float right, float bottom) {
  auto size = screen.size();
  // Box takes a position and a size: on a screen of 1000 x 500, (0.1, 0.2, 0.5, 0.6) becomes {100,
  // 100, 400, 200}.
  return {size.x * left, size.y * top, size.x * (right - left), size.y * (bottom - top)};
}

// The panel is at the left edge of the screen.
void SampleControl::Panel::plain(Node& node) {
  using namespace PlainParts;
  Workbenches::addCanvas(node);
  constexpr float share = 0.3f, line = 24;
  auto& column = addPlate(node, "column", {0, 0, 0, 0}).node();
  stretch(column, {0, 0}, {share, 1});
  float y = look.gap;
  auto addLine = [&](const char* text) -> Label& {
    auto& label = below(addText(column, "line", look.small, TextSide::Left), y, line, {look.gap, 0});
    label.setText(text);
    y += line;
    return label;
  };
  for (auto* text : {"Control : Mouse", "OrgPos : 'C' Key", "MoveRate : '+'/'-' Key"}) addLine(text);
  tmp_moveRate = addLine("");
  fieldId = addPlain<TextInput>(column, "fieldId");
  // Shares its row with Btn_Go, 70 to 30 percent, so y isn't advanced between them.
  below(*fieldId, y, look.line, {look.gap, 0}, {0, 0.7f});
  Btn_Go = addPlain<Button>(column, "Btn_Go");
  below(*Btn_Go, y, look.line, {look.gap, 0}, {0.7f, 1});
}

}  // namespace Kelvo
