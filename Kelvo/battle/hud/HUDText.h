#pragma once
#include <vector>

#include "engine/play/Curve.h"
#include "Kelvo/battle/hud/HUDTextEntry.h"

namespace Kelvo {

// Emits texts that rise from its position, and returns them to the pool after their animation.
class HUDText : public Component {
 public:
  // Offsets and alpha by the seconds since a text started to move, and scale by the seconds since it was created.
  Curve yOffsetCurve, xOffsetCurve, alphaCurve, scaleCurve;
  // Evaluated with a random number from 0 to 1 for each new text:
  Curve yOffsetRandomRateCurve, xOffsetRandomRateCurve;  // factor of the offset
  Curve yOffsetRandomCurve, xOffsetRandomCurve;          // initial offset
  float offsetY = 0;
  bool keepsApart = false;  // moves new texts that would cover others; otherwise, only the curves place them
  FIELDS(yOffsetCurve, xOffsetCurve, alphaCurve, scaleCurve, yOffsetRandomRateCurve, xOffsetRandomRateCurve,
         yOffsetRandomCurve, xOffsetRandomCurve, offsetY, keepsApart)
  static void plain(Node& node);

  void init();
  bool isVisible() const { return !mList.empty(); }

  // These do nothing while this component is inactive. Numbers rise from a position in the world, other texts from this
  // node.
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
  void moveToFreePlace(HUDTextEntry& entry) const;
  void Delete(size_t index);

  std::vector<Live<HUDTextEntry>> mList;  // sorted by the time at which they start to move
  float end_ = 0;                         // duration of the longest curve
};

}  // namespace Kelvo
