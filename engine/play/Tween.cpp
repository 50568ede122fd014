/*
 * Changes values over time through callbacks that take a progress from 0 to 1. A Tween is a handle
 * to a shared Run, which is also on one global list; stepTweens() advances that list once per
 * frame, and sweep() then removes the ended runs and releases their callbacks. Callbacks may
 * start, finish or kill tweens while the list is being walked, which the loops and sweep() allow
 * for. The functions at the end build tweens for nodes and graphics, bound to a node so that they
 * end with it.
 */
#include "engine/play/Tween.h"

#include <algorithm>
#include <cmath>

#include "engine/play/ShowRandom.h"
#include "engine/play/Timing.h"
#include "engine/ui/Canvas.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace engine {

namespace {

float easedIn(int kind, float t) {
  constexpr float quarterTurn = 1.5707963f;
  if (kind == 0) return 1 - std::cos(t * quarterTurn);
  return kind == 1 ? t * t : 1 - MathHelper::BounceLogic(1 - t);
}

}  // namespace

float eased(Ease ease, float t) {
  if (t <= 0 || t >= 1 || ease == Ease::Linear) return std::clamp(t, 0.f, 1.f);
  // Values after Linear come in groups of three: in, out, and both. A value of 5 gives kind 1 and
  // side 1, squares from the far end: 0.5 becomes 1 - 0.25 = 0.75.
  int kind = (int(ease) - 1) / 3, side = (int(ease) - 1) % 3;
  if (side == 0) return easedIn(kind, t);
  if (side == 1) return 1 - easedIn(kind, 1 - t);
  return t < 0.5f ? easedIn(kind, t * 2) / 2 : 1 - easedIn(kind, 2 - t * 2) / 2;
}

struct Tween::Run : Object {
  static inline int calling = 0;  // number of callbacks that are running
  struct Call {
    Call() { ++calling; }
    ~Call() { --calling; }
  };

  std::function<void(float)> apply;
  float seconds, delay = 0;
  double time = 0;
  Ease ease = Ease::OutQuad;
  Callback<> onDone;
  Live<Node> node;
  bool bound = false, over = false;
  StartFrame start;

  void step() {
    Call call;
    if (over || start.isNow()) return;
    if (bound && !node) {
      over = true;
      return;
    }
    time += frameTime.delta;
    // Comes before the division below, so a tween of zero seconds finishes and doesn't divide by
    // zero.
    if (reached(time, double(delay) + seconds)) return finish();
    if (reached(time, delay)) apply(eased(ease, float(std::max(time - delay, 0.0)) / seconds));
  }
  void finish() {
    Call call;
    // `over` is set first, so that a callback that calls finish() doesn't start it again. If the
    // bound node is gone, neither callback runs.
    if (std::exchange(over, true) || (bound && !node)) return;
    apply(1);
    if (onDone) onDone();
  }
  void guarded(void (Run::*action)()) {
    try {
      (this->*action)();
    } catch (...) {
      over = true;
      Logger::exception("In a tween");
    }
  }
};

std::vector<Ref<Tween::Run>>& Tween::all() {
  static std::vector<Ref<Run>> all;
  return all;
}

// Releases the callbacks of finished tweens, since these may refer to the object that holds the tween.
void Tween::sweep() {
  // A running callback may have come here through killTweens(). Releasing it would destroy a
  // function in use, and erasing would shift the list under stepTweens(), which sweeps later
  // anyway.
  if (Run::calling) return;
  auto& all = Tween::all();
  auto over = std::stable_partition(all.begin(), all.end(), [](auto& run) { return !run->over; });
  // The ended runs leave the list before their callbacks are destroyed, because destroying
  // captured objects may run code that uses the list again.
  std::vector<Ref<Run>> ended(std::make_move_iterator(over), std::make_move_iterator(all.end()));
  all.erase(over, all.end());
  for (auto& run : ended) {
    run->apply = nullptr;
    run->onDone = nullptr;
  }
}

Tween::Tween(std::function<void(float)> apply, float seconds) : run_(make<Run>()) {
  run_->apply = std::move(apply);
  run_->seconds = std::max(seconds, 0.f);
  run_->start.set();
  all().push_back(run_);
}

Tween& Tween::ease(Ease ease) {
  run_->ease = ease;
  return *this;
}
Tween& Tween::delay(float seconds) {
  run_->delay = seconds;
  return *this;
}
Tween& Tween::onDone(Callback<> callback) {
  run_->onDone = std::move(callback);
  return *this;
}
Tween& Tween::boundTo(Node& node) {
  run_->node = node;
  run_->bound = true;
  return *this;
}

bool Tween::isRunning() const { return run_ && !run_->over; }
void Tween::kill() {
  if (run_) run_->over = true;
}
void Tween::finish() {
  if (run_) run_->finish();
}

void stepTweens() {
  auto& all = Tween::all();
  for (size_t i = 0; i < all.size(); ++i) {  // callbacks may start more tweens
    // The Ref is copied because the list may reallocate during the callback. A tween started there
    // is reached in this pass too, but its StartFrame makes it wait for the next frame.
    auto run = all[i];
    run->guarded(&Tween::Run::step);
  }
  Tween::sweep();
}

void finishTweens(const Node* node) {
  // Walks a copy, so that tweens started by these callbacks aren't finished as well, which might
  // go on without end.
  for (auto& run : std::vector(Tween::all()))
    if (!node || run->node.get() == node) run->guarded(&Tween::Run::finish);
}

void killTweens() {
  for (auto& run : Tween::all()) run->over = true;
  Tween::sweep();
}

namespace {

template <class X, class Get, class Set, class T>
Tween tweenOf(X& object, Node& node, Get get, Set set, const T& end, float seconds) {
  return tween([live = Live<X>(object), get] { return T(std::invoke(get, *live)); },
               [live = Live<X>(object), set](const T& value) { std::invoke(set, *live, value); }, end, seconds)
      .boundTo(node);
}

// Closed path through several positions. Finds the position at any fraction of its length.
class RoundWay {
 public:
  RoundWay(const List<Vector3>& places, PathType type) {
    int count = places.size(), steps = type == PathType::Linear ? 1 : 10;
    // Wraps around in both directions: of 4 places, -1 is the last and 5 is the second.
    auto place = [&](int i) { return places[(i + count) % count]; };
    add(places.first());
    for (int i = 0; i < count; ++i)
      for (int step = 1; step <= steps; ++step)
        add(step == steps ? place(i + 1)
                          : smooth(place(i - 1), place(i), place(i + 1), place(i + 2), float(step) / float(steps)));
  }
  Vector3 at(float share) const {
    float wanted = share * points_.back().second;
    // Searching between these bounds ensures that next[-1] exists, and that rounding past the end
    // falls into the last segment. With distances 0, 3 and 7, a share of 0.5 means 3.5, an eighth
    // of the second segment.
    auto next = std::find_if(points_.begin() + 1, points_.end() - 1, [&](auto& p) { return p.second >= wanted; });
    auto [from, start] = next[-1];
    auto [to, end] = *next;
    return end > start ? mix(from, to, (wanted - start) / (end - start)) : to;
  }

 private:
  void add(const Vector3& point) {
    float way = points_.empty() ? 0 : points_.back().second + Vector3::Distance(points_.back().first, point);
    points_.emplace_back(point, way);
  }
  // Catmull-Rom spline: it passes through b at 0 and c at 1, while a and d shape the direction
  // there, so neighbouring pieces join smoothly.
  static Vector3 smooth(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d, float t) {
    return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));
  }
  std::vector<std::pair<Vector3, float>> points_;  // with the distance from the start
};

}  // namespace

Tween tweenPos(Node& node, const Vector3& pos, float seconds) {
  return tweenOf(node, node, &Node::pos, &Node::setPos, pos, seconds);
}
Tween tweenWorldPos(Node& node, const Vector3& pos, float seconds) {
  return tweenOf(node, node, &Node::worldPos, &Node::setWorldPos, pos, seconds);
}
Tween tweenScale(Node& node, const Vector3& scale, float seconds) {
  return tweenOf(node, node, &Node::scale, &Node::setScale, scale, seconds);
}
Tween tweenSize(Rect& rect, const Vector2& size, float seconds) {
  return tweenOf(rect, rect.node(), &Rect::size, [](Rect& r, const Vector2& s) { r.setSize(s); }, size, seconds);
}
Tween tweenAlpha(Graphic& graphic, float alpha, float seconds) {
  return tweenOf(
      graphic, graphic.node(), [](Graphic& g) { return g.colour.a; }, [](Graphic& g, float a) { g.colour.a = a; },
      alpha, seconds);
}
Tween tweenAlpha(CanvasGroup& group, float alpha, float seconds) {
  return tweenOf(
      group, group.node(), &CanvasGroup::alpha, [](CanvasGroup& g, float a) { g.alpha = a; }, alpha, seconds);
}

Tween tweenPath(Node& node, const List<Vector3>& places, PathType type, float seconds) {
  auto move = [live = Live<Node>(node), points = places, type, way = std::optional<RoundWay>()](float t) mutable {
    // The way starts where the node is at the first call, which may come after a delay.
    if (!way) {
      points.insert(0, live->worldPos());
      way.emplace(points, type);
    }
    live->setWorldPos(way->at(t));
  };
  return Tween(move, seconds).boundTo(node);
}

Tween tweenShake(Node& node, const Vector3& strength, float seconds) {
  float swings = std::max(std::round(seconds * 10), 1.f);
  auto move = [live = Live<Node>(node), strength, swings, rest = std::optional<Vector3>(), from = Vector3(),
               to = Vector3(), last = -1.f](float t) mutable {
    if (!rest) rest = live->pos();
    float swing = std::floor(t * swings);
    if (std::exchange(last, swing) != swing) {
      from = to;
      // Each swing reaches less far: with 5 swings the factors are 0.8, 0.6, 0.4, 0.2 and 0, so
      // the last one leads back to the rest position.
      to = Vector3::Scale(randomInSphere(), strength) * (1 - (swing + 1) / swings);
    }
    // At exactly 1, a further swing has just been drawn, so the rest position is set directly.
    live->setPos(t == 1 ? *rest : *rest + mix(from, to, t * swings - swing));
  };
  return Tween(move, seconds).ease(Ease::Linear).boundTo(node);
}

}  // namespace engine
