/*
 * Turns queued finger and key events into a state that stays constant for a frame. nextFrame()
 * first ages the previous state, then offers each event to take(), and keeps those that can't be
 * applied yet in their order. It has to run once per frame, before the state is read.
 */
#include "engine/platform/Input.h"

#include <algorithm>

#include "engine/platform/Mouse.h"

namespace engine {

Input& input() {
  static Input input;
  return input;
}

ButtonState Input::key(Key key) const {
  auto found = keys_.find(key);
  if (found == keys_.end() || found->second.typed) return {};
  return found->second;
}

void Input::releaseAll() {
  // Pending events go first, so that an unprocessed press can't follow the releases queued below.
  // The releases take effect in the next nextFrame().
  events_.clear();
  wheel = {};
  for (auto& touch : touches_)
    if (touch.held) events_.push_back({.kind = Event::Up, .finger = touch.finger, .pos = touch.pos, .cancelled = true});
  for (auto& [key, state] : keys_)
    if (state.held) keyUp(key);
}

void Input::nextFrame(bool typing) {
  // Must precede the erasing below, or the last position of a released finger would be lost.
  if (!touches_.empty()) lastPointer_ = touches_.front();
  lastPointer_.held = lastPointer_.wentDown = lastPointer_.wentUp = false;
  lastPointer_.moved = {};
  std::erase_if(touches_, [](auto& touch) { return !touch.held; });
  std::erase_if(keys_, [](auto& key) { return !key.second.held; });
  for (auto& touch : touches_) {
    touch.wentDown = false;
    touch.moved = {};
  }
  for (auto& [key, state] : keys_) {
    state.wentDown = state.wentUp = false;
    // Once typed, a key stays hidden from key() until it is released, even if typing ends while it
    // is held.
    state.typed |= typing;
  }
  strokes_.clear();
  backPressed = false;
  wheel.nextFrame();

  std::vector<Event> later;
  for (auto& event : events_) {
    // Once an event waits, later ones of the same finger or key wait too, or a release could
    // overtake its press. Comparing the kinds separates touches from keys, whose events all have
    // finger 0.
    bool waits = std::any_of(later.begin(), later.end(), [&](auto& other) {
      return (other.kind <= Event::Up) == (event.kind <= Event::Up) && other.finger == event.finger &&
             other.key == event.key;
    });
    if (waits || !take(event, typing)) later.push_back(std::move(event));
  }
  events_ = std::move(later);
}

// Returns false if the event must wait for the next frame.
bool Input::take(const Event& event, bool typing) {
  if (event.kind <= Event::Up) return takeTouch(event);
  if (event.kind == Event::Typed) {
    strokes_.push_back({Key::None, event.text});
    return true;
  }
  // If a press and a release arrive together, the first frame takes the press and the second the
  // release.
  auto& key = keys_[event.key];
  // Presses and releases last a whole frame each, except while typing, when only the order of the strokes matters.
  if (!typing && (key.wentUp || (key.wentDown && event.kind == Event::KeyUp))) return false;
  if (event.kind == Event::KeyUp) {
    // A release of a key that wasn't held leaves wentUp false.
    key.wentUp = std::exchange(key.held, false);
    return true;
  }
  // Key repeats add a stroke too, but don't set wentDown again.
  strokes_.push_back({event.key, {}});
  if (key.held) return true;
  key.held = key.wentDown = true;
  key.typed = typing;
  if (event.key == Key::Back && !typing) backPressed = true;
  return true;
}

bool Input::takeTouch(const Event& event) {
  auto touch = std::find_if(touches_.begin(), touches_.end(), [&](auto& t) { return t.finger == event.finger; });
  if (touch == touches_.end()) {
    if (event.kind == Event::Down) touches_.push_back({{true, true, false}, event.finger, event.pos, {}});
    // Mouse movement without a pressed button.
    if (event.kind == Event::Move && event.finger == 0) lastPointer_.pos = event.pos;
    return true;
  }
  // Even a move waits while the press is new. Otherwise, several moves in a frame add up in
  // `moved`.
  if (touch->wentDown || touch->wentUp) return false;
  if (event.kind == Event::Down) return true;  // already down
  touch->moved += event.pos - touch->pos;
  touch->pos = event.pos;
  if (event.kind == Event::Up) {
    touch->held = false;
    touch->wentUp = true;
    touch->cancelled = event.cancelled;
  }
  return true;
}

}  // namespace engine
