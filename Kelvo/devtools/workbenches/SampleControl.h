#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Box.h"
#include "Kelvo/devtools/workbenches/DesktopInput.h"

namespace Kelvo {

// A camera that flies over fields. The left mouse button drags the ground, the right one rotates the view, and the
// wheel moves forward and back. The camera is kept when the scene changes.
//
// Digit keys select another scene by its index in Workbenches::names(), and R opens it.
class SampleControl : public Component {
 public:
  struct Flight {
    Vector3 pos, orgStartPos;
    Quaternion rot, orgRotate;
    Vector3 frontVec, rightVec;  // horizontal
    Vector3 zoomVec;
    float zoomRate = 1, moveRate = 0.1f, zoomValue = 0;
    bool moveClick = false, rotateClick = false;
    Vector2 prevMouseMovePos, prevMouseRotatePos;
    float rotateAngle = 0;

    void begin(const Vector3& startPos, const Quaternion& startRot);
    void step(const DesktopInput& input);

   private:
    void lookAround();
  };
  struct Panel : Component {
    Live<Label> tmp_moveRate;
    Live<TextInput> fieldId;
    Live<Button> Btn_Go;
    FIELDS(tmp_moveRate, fieldId, Btn_Go)
    void plain(Node& node);
  };

  Flight flight;
  int nextSceneIndex = 0;
  Text fieldId = "";

  void onDigitKey(int numValue);
  void gotoField(const Text& fieldId);  // no-op if there is no such field
  // Converts fractions of the screen, measured from its upper left corner, to pixels.
  static Box RectPercent(float left, float top, float right, float bottom);

  void onWake() override;
  void onFrame() override;
  void onDestroy() override;

 private:
  Live<Panel> panel_;
};

}  // namespace Kelvo
