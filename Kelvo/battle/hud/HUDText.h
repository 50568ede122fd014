#pragma once
#include <vector>

#include "engine/play/Curve.h"
#include "Kelvo/battle/hud/HUDTextEntry.h"

namespace Kelvo {

// Sends texts upwards from its place, and takes them back when they have ended.
class HUDText : public Component {
 public:
  // Offsets and opacity by the seconds since a text began to move, its size by those since it came.
  Curve yOffsetCurve, xOffsetCurve, alphaCurve, scaleCurve;
  // Curves from a random number, from 0 to 1 for each new text.
  Curve yOffsetRandomRateCurve, xOffsetRandomRateCurve;  // how much of the offset it takes
  Curve yOffsetRandomCurve, xOffsetRandomCurve;          // where it begins
  float offsetY = 0;
  FIELDS(yOffsetCurve, xOffsetCurve, alphaCurve, scaleCurve, yOffsetRandomRateCurve, xOffsetRandomRateCurve,
         yOffsetRandomCurve, xOffsetRandomCurve, offsetY)
  static void plain(Node& node);

  void init();
  bool isVisible() const { return !mList.empty(); }

  // Nothing while it is switched off. The number rises from a place in the world, the words from the emitter's.
  void Add(const Text& text, float stay, const Colour& color);
  void Add(const ColouredLines& texts, float stay);
  void Add(const Vector3& pos, AttributeType attr, float val, const Colour& color, bool isCritical, float stay);
  void Clear();

  void onFrame() override;
  void onDisable() override;
  void onDestroy() override { Clear(); }

 private:
  template <class Fill>
  void add(const Vector3* worldPos, float stay, const Fill& fill);
  Live<HUDTextEntry> Create(const Vector3* worldPos);
  void Delete(size_t index);

  std::vector<Live<HUDTextEntry>> mList;        // by the time when they begin to move
  float end_ = 0;                               // of the longest curve
  float placeOfNumber_ = 0, placeOfWords_ = 0;  // where the last ones began on xOffsetRandomCurve
};

}  // namespace Kelvo
