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

// A change that runs by itself, over game time, after the routines of each frame:
//   tween(get, set, 100, 0.5f).ease(Ease::Linear).onDone([] { … });
// It begins with the value that it finds when its delay is over.
class Tween {
 public:
  Tween() = default;
  Tween(std::function<void(float)> apply, float seconds);  // apply gets the eased progress

  Tween& ease(Ease ease);  // OutQuad when nobody says
  Tween& delay(float seconds);
  Tween& onDone(Callback<> callback);
  Tween& boundTo(Node& node);  // ends without a word when the node is destroyed

  bool isRunning() const;
  void kill();    // leaves all as it is
  void finish();  // jumps to the end; the callback runs

 private:
  friend void stepTweens();
  friend void finishTweens(const Node* node);
  friend void killTweens();
  struct Run;
  static std::vector<Ref<Run>>& all();
  static void sweep();
  Ref<Run> run_;
};

void finishTweens(const Node* node = nullptr);  // those bound to the node, or all
void killTweens();
void stepTweens();  // once a frame

// What can be tweened has a mix() of its own.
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

// The usual ones, bound to their node.
Tween tweenPos(Node& node, const Vector3& pos, float seconds);
Tween tweenWorldPos(Node& node, const Vector3& pos, float seconds);
Tween tweenScale(Node& node, const Vector3& scale, float seconds);
Tween tweenSize(Rect& rect, const Vector2& size, float seconds);
Tween tweenAlpha(Graphic& graphic, float alpha, float seconds);
Tween tweenAlpha(CanvasGroup& group, float alpha, float seconds);

// Movement at an even speed from where the node is through places of the world and back again.
ENUM(PathType, Linear, CatmullRom);
Tween tweenPath(Node& node, const List<Vector3>& places, PathType type, float seconds);
// Around its place, ever more weakly.
Tween tweenShake(Node& node, const Vector3& strength, float seconds);

}  // namespace engine
