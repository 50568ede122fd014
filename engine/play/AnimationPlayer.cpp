/*
 * Advances the playing states in onFrame() and writes their poses in onLateFrame(), oldest first,
 * so that each newer state blends over the result of those before it. A state is in playing_
 * exactly while its enabled_ is set; crossFade() and end() change both together. Handlers and
 * activated nodes may start or stop states at any call out, so the loops use copies and step()
 * checks the state again afterwards.
 */
#include "engine/play/AnimationPlayer.h"

#include <algorithm>
#include <cmath>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(AnimationPlayer)

AnimationState::AnimationState(Text n, Ref<AnimationClip> c) : name(std::move(n)), clip(std::move(c)) {
  if (clip) wrap = clip->wrap;
}

const List<Ref<AnimationState>>& AnimationPlayer::states() {
  // The flag is set before the loop, since add() comes back here through state() and would
  // otherwise recurse without end.
  if (!std::exchange(clipsAdded_, true))
    for (auto& clip : clips)
      if (clip) add(clip, clip->name);
  return states_;
}

void AnimationPlayer::add(Ref<AnimationClip> clip, const Text& name) {
  // A known state keeps its time, speed and wrap, so a clip that is added late continues at the
  // current time.
  if (auto known = state(name)) {
    known->clip = std::move(clip);
    known->model_ = {known->clip, node()};
  } else {
    states_.add(make<AnimationState>(name, std::move(clip)));
  }
}

Ref<AnimationState> AnimationPlayer::state(std::string_view name) {
  auto* found = states().find([&](auto& state) { return state->name == name; });
  return found ? *found : nullptr;
}

AnimationState& AnimationPlayer::getOrAdd(std::string_view name) {
  if (auto known = state(name)) return *known;
  return *states_.add(make<AnimationState>(name, nullptr));
}

void AnimationPlayer::crossFade(std::string_view name, float seconds) {
  queue_.clear();
  auto& state = getOrAdd(name);
  // Lets callers request the same fade in each frame without restarting it.
  if (seconds > 0 && !playing_.empty() && playing_.back() == &state) return;
  float seen = 1;  // visible weight of the state below those that fade in over it
  if (state.enabled_) {
    // If the newest state has a weight of 0.75, the one below it continues from 0.25, which avoids
    // a jump.
    if (playing_.back() != &state) seen = 1 - playing_.back()->weight_;
    std::erase(playing_, &state);
  } else {
    state.enabled_ = true;
    state.nearEnd_ = false;
    state.setTime(0);
    state.raisedUntil_ = -1;
    state.start_.set();
    state.model_ = {state.clip, node()};
    seen = 0;
  }
  // The state itself is no longer in the list here, so only the others end.
  if (seconds <= 0)
    while (!playing_.empty()) end(*playing_.back());
  state.fade_ = seconds;
  state.weight_ = playing_.empty() ? 1 : seen;
  if (!playing_.empty()) playing_.front()->weight_ = 1;  // there is no state below it to blend with
  playing_.push_back(&state);
}

void AnimationPlayer::queue(std::string_view name, float fadeSeconds) {
  getOrAdd(name);  // creates the state, so that callers can configure it before it plays
  if (isPlaying())
    queue_.push_back({name, fadeSeconds});
  else
    crossFade(name, fadeSeconds);
}

void AnimationPlayer::end(AnimationState& state) {
  state.enabled_ = false;
  state.time_ = 0;
  std::erase(playing_, &state);
}

void AnimationPlayer::stop(std::string_view name) {
  if (auto known = state(name)) end(*known);
}

void AnimationPlayer::stopAll() {
  queue_.clear();
  while (!playing_.empty()) end(*playing_.back());
}

void AnimationPlayer::onEnable() {
  if (clip.isEmpty()) return;
  // Without this, play() would let a state that is still enabled continue instead of restarting
  // it.
  stop(clip);
  play(clip);
}

void AnimationPlayer::raiseEvents(AnimationState& state, double now) {
  // Updated before any handler runs, so that a handler's own setTime() isn't overwritten.
  double from = std::exchange(state.raisedUntil_, now);
  if (!state.clip || state.clip->events.isEmpty()) return;
  Ref(state.clip)->eachEvent(from, now, [&](auto& event) { onEvent.raise(event); });
}

void AnimationPlayer::step(AnimationState& state) {
  if (state.start_.isNow()) return;
  double length = state.length(), now = state.time_ + double(frameTime.delta) * state.speed;
  bool over = reached(now, length);
  // The limit is in clip time: at speed 0.5, the last 0.1 seconds are 0.05 of the clip.
  if (!state.nearEnd_ && (over || length - now < 0.1 * state.speed - 1e-5)) {
    state.nearEnd_ = true;
    onNearEnd.raise(state.name);
  }
  if (!state.enabled_ || state.start_.isNow()) return;
  if (!over) {
    state.time_ = now;
    return raiseEvents(state, now);
  }
  if (state.wrap == Wrap::Once) {
    // Posed here because end() resets the time and onLateFrame() skips states that aren't enabled.
    state.model_.pose(float(length), state.weight_);
    if (!state.enabled_ || state.start_.isNow()) return;
    while (playing_.front() != &state) end(*playing_.front());  // ends the states that it was replacing
    end(state);
  } else {
    // A loop keeps the overshoot: 0.5 in a clip of 0.4 continues at 0.1.
    state.time_ = state.wrap == Wrap::Clamp || length <= 0 ? length : std::max(std::fmod(now, length), 0.0);
  }
  raiseEvents(state, INFINITY);
  if (state.wrap != Wrap::Loop || !state.enabled_ || state.start_.isNow()) return;
  state.nearEnd_ = false;
  // Lies before 0, so that events at the very start are raised again.
  state.raisedUntil_ = -1;
  raiseEvents(state, state.time_);
}

void AnimationPlayer::onFrame() {
  for (auto& state : std::vector(playing_))  // event handlers may start and stop states
    if (state->enabled_) step(*state);
  if (playing_.empty()) {
    if (queue_.empty()) return;
    auto next = queue_.front();
    // Saved because crossFade() clears the queue.
    auto rest = std::vector(queue_.begin() + 1, queue_.end());
    crossFade(next.name, next.fade);
    if (next.fade > 0) playing_.back()->weight_ = 0;  // blends from the pose in which the previous state left the model
    queue_ = std::move(rest);
    return;
  }
  auto newest = playing_.back();
  if ((newest->weight_ >= 1 && playing_.size() == 1) || newest->start_.isNow()) return;
  newest->weight_ += frameTime.delta / newest->fade_;
  if (!reached(newest->weight_, 1)) return;
  newest->weight_ = 1;
  while (playing_.size() > 1) end(*playing_.front());
}

void AnimationPlayer::onLateFrame() {
  for (auto& state : std::vector(playing_))  // activating a node may start and stop states
    if (state->enabled_) state->model_.pose(state->time(), state->weight_);
}

}  // namespace engine
