#pragma once
#include <cmath>
#include <functional>
#include <optional>

#include "engine/scene/Node.h"
#include "engine/view/Colour.h"
#include "TovakCoreLib/base/Event.h"
#include "TovakCoreLib/math/Vector2.h"

namespace engine {

class CanvasGroup;
class Graphic;
class Rect;

ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InBounce, OutBounce, InOutBounce);
float eased(Ease ease, float t);

// Animates a value over game time. Tweens run in each frame after the routines:
//   tween(get, set, 100, 0.5f).ease(Ease::Linear).onDone([] { … });
// The start value is read when the delay is over.
class Tween {
 public:
  Tween() = default;
  Tween(std::function<void(float)> apply, float seconds);  // apply receives the eased progress

  Tween& ease(Ease ease);  // OutQuad by default
  Tween& delay(float seconds);
  Tween& onDone(Callback<> callback);
  Tween& boundTo(Node& node);  // ends without calling onDone if the node is destroyed

  bool isRunning() const;
  void kill();    // stops without a final change, and doesn't call onDone
  void finish();  // jumps to the end and calls onDone

 private:
  friend void stepTweens();
  friend void finishTweens(const Node* node);
  friend void killTweens();
  struct Run;
  static std::vector<Ref<Run>>& all();
  static void sweep();
  Ref<Run> run_;
};

void finishTweens(const Node* node = nullptr);  // finishes the tweens bound to the node, or all if it is null
void killTweens();
void stepTweens();  // called once per frame

// Types with a mix() overload can be tweened.
inline int32_t mix(int32_t a, int32_t b, float t) { return a + int32_t(std::lround((double(b) - a) * t)); }
inline Vector2 mix(const Vector2& a, const Vector2& b, float t) { return Vector2::LerpUnclamped(a, b, t); }
inline Vector3 mix(const Vector3& a, const Vector3& b, float t) { return Vector3::LerpUnclamped(a, b, t); }

template <class Get, class Set>
Tween tween(Get get, Set set, std::invoke_result_t<Get&> end, float seconds) {
  using T = std::decay_t<decltype(end)>;
  auto apply = [get, set, last = T(end), first = std::optional<T>()](float t) mutable {
    if (!first) first = get();
    set(t == 1 ? last : T(mix(*first, last, t)));
  };
  return Tween(apply, seconds);
}

// Common tweens, bound to their node.
Tween tweenPos(Node& node, const Vector3& pos, float seconds);
Tween tweenWorldPos(Node& node, const Vector3& pos, float seconds);
Tween tweenScale(Node& node, const Vector3& scale, float seconds);
Tween tweenSize(Rect& rect, const Vector2& size, float seconds);
Tween tweenAlpha(Graphic& graphic, float alpha, float seconds);
Tween tweenAlpha(CanvasGroup& group, float alpha, float seconds);

// Moves a node from its position through the given world positions and back to the start, at an even speed.
ENUM(PathType, Linear, CatmullRom);
Tween tweenPath(Node& node, const List<Vector3>& places, PathType type, float seconds);
// Shakes a node around its position with decreasing strength.
Tween tweenShake(Node& node, const Vector3& strength, float seconds);

}  // namespace engine
