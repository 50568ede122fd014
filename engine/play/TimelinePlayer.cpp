/*
 * Plays a Timeline on a node: build() makes records from its JSON, onFrame() advances the time,
 * evaluate() calls the hooks of the clips, and sendMarkers() notifies receivers. Hooks and
 * receivers may call back into the player, so loops run over copies of the track list, and
 * stopCount_ tells a running loop that all clips have been left meanwhile. A sound clip plays
 * through the source of its track, and creates one on the player's node if there is none.
 */
#include "engine/play/TimelinePlayer.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Template.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

RECORDS(TimelineTrack, TimelinePlayer, ActivationClip, MotionClip, SoundPart)

namespace {

// Logs exceptions, so that a broken clip or marker doesn't stop the timeline.
template <class F>
void guarded(const Timeline& timeline, F action) {
  try {
    action();
  } catch (...) {
    Logger::exception("In the timeline " + timeline.name.str());
  }
}

template <class T>
void readParts(const Timeline& timeline, const List<Timeline::Part>& parts, const Node& node, T add) {
  for (auto& part : parts)
    guarded(timeline, [&] {
      auto record = part.type->make();
      readFields(*part.fields, node, *record);
      add(record);
    });
}

}  // namespace

// TimelineTrack

bool TimelineTrack::hasSound() const {
  return std::ranges::any_of(clips_, [](auto& running) { return bool(running.clip.template as<SoundPart>()); });
}

void TimelineTrack::setSource(Live<SoundSource> source) {
  // The copy holds the sound clips that are running. They must leave before source_ changes and
  // enter afterwards, since their hooks act on the current source.
  auto sounding = clips_;
  std::erase_if(sounding, [](auto& running) { return !running.inside || !running.clip.template as<SoundPart>(); });
  for (auto& running : sounding) running.clip->onLeave(*this);
  source_ = source;
  for (auto& running : sounding) running.clip->onEnter(*this);
}

// TimelinePlayer

void TimelinePlayer::build() {
  if (built_ == timeline) return;
  // Has to come before built_ and tracks_ change, because it leaves the old clips.
  leaveAll();
  built_ = timeline;
  tracks_.clear();
  if (!built_) return;
  for (auto& source : built_->tracks) {
    auto track = make<TimelineTrack>();
    track->player = *this;
    guarded(*built_, [&] { readFields(*source.fields, node(), *track); });
    readParts(*built_, source.clips, node(), [&](auto& record) {
      if (auto clip = record.template as<TimelineClip>()) track->clips_.push_back({clip});
    });
    readParts(*built_, source.markers, node(), [&](auto& record) {
      if (auto marker = record.template as<TimelineMarker>()) track->markers_.push_back(marker);
    });
    tracks_.push_back(track);
  }
  for (auto& track : tracks_)
    for (auto& running : track->clips_) guarded(*built_, [&] { running.clip->onBuild(*track); });
}

const std::vector<Ref<TimelineTrack>>& TimelinePlayer::tracks() {
  build();
  return tracks_;
}

void TimelinePlayer::play() {
  if (playing_ || !runsRoutines()) return;
  build();
  if (reached(time_, length())) setTime(0);
  playing_ = started_ = true;
  start_.set();
}

void TimelinePlayer::stop() {
  leaveAll();
  playing_ = false;
  setTime(0);
  if (std::exchange(started_, false)) onStopped.raise();
}

void TimelinePlayer::setTime(float time) {
  time_ = time;
  // After setTime(0.25) this is 0.2499, so a marker at 0.25 counts as not yet sent. The margin has
  // to exceed the tolerance of reached().
  sentUntil_ = time_ - justBefore;
  jumped_ = true;
}

// A clip from 0.3 to 0.5 contains 0.3 but not 0.5, so the next clip can take over there. With
// holdsEnd, a clip that lasts to the end of the timeline still contains it.
bool TimelinePlayer::isInside(const TimelineClip& clip) const {
  double end = double(clip.start) + clip.length;
  return reached(time_, clip.start) && (!reached(time_, end) || (holdsEnd && reached(end, length())));
}

void TimelinePlayer::evaluate() {
  build();
  bool jumped = std::exchange(jumped_, false);
  int left = stopCount_;  // a clip may stop the player, and the others must not start after that
  auto each = [&](auto act) {
    for (auto& track : std::vector(tracks_))
      for (size_t i = 0; i < track->clips_.size() && left == stopCount_; ++i)
        guarded(*built_, [&] { act(*track, track->clips_[i], float(time_ - track->clips_[i].clip->start)); });
  };
  // Leaves the ended clips of all tracks before any clip starts: if two sounds share a source,
  // stopping the old one would otherwise silence the new one.
  each([&](auto& track, auto& running, float) {
    if (running.inside && !isInside(*running.clip)) {
      running.inside = false;
      running.clip->onLeave(track);
    }
  });
  each([&](auto& track, auto& running, float since) {
    if (!isInside(*running.clip)) return;
    if (!std::exchange(running.inside, true))
      running.clip->onEnter(track);
    else if (jumped)
      running.clip->onJump(track, since);
    // onEnter() or onJump() may have stopped the player, which resets `inside`.
    if (running.inside) running.clip->onTime(track, since);
  });
}

void TimelinePlayer::leaveAll() {
  ++stopCount_;
  for (auto& track : std::vector(tracks_))
    for (auto& running : track->clips_)
      if (std::exchange(running.inside, false)) guarded(*built_, [&] { running.clip->onLeave(*track); });
}

// Sends the markers after the previous limit, up to `to`. sentUntil_ moves first, so that a
// receiver's setTime() isn't overwritten.
void TimelinePlayer::sendMarkers(double to) {
  double from = std::exchange(sentUntil_, to);
  int left = stopCount_;
  for (auto& track : std::vector(tracks_))
    for (auto& marker : std::vector(track->markers_)) {
      if (left != stopCount_) return;
      if (reached(from, marker->time) || !reached(to, marker->time)) continue;
      auto* receiver = marker->receiver ? marker->receiver.get() : &node();
      for (auto* component : receiver->components())
        if (auto* listener = dynamic_cast<MarkerReceiver*>(component))
          guarded(*built_, [&] { listener->onMarker(*this, *marker); });
    }
}

void TimelinePlayer::onEnable() {
  if (playsAtOnce) play();
}

void TimelinePlayer::onFrame() {
  if (!playing_ || start_.isNow()) return;
  time_ += realTime ? frameTime.unscaledDelta : frameTime.delta;
  bool over = reached(time_, length());
  if (over) time_ = length();
  int left = stopCount_;
  evaluate();
  // At the end, infinity also covers markers beyond a length that the file has set shorter.
  if (left == stopCount_) sendMarkers(over ? INFINITY : time_);
  // A clip or marker may have stopped the player or moved it back, so both are checked again.
  if (!playing_ || !reached(time_, length())) return;
  playing_ = false;
  // started_ stays true here, so that a later stop() still raises onStopped.
  if (holdsEnd) return;
  leaveAll();
  started_ = false;
  onStopped.raise();
}

// Clips

void MotionClip::onEnter(TimelineTrack&) {
  if (node) model_ = {animation, *node};
}

void MotionClip::onTime(TimelineTrack&, float since) {
  if (!animation || animation->length <= 0) return;
  bool again = animation->wrap == Wrap::Loop;
  // At 0.5 s into the clip, an animation of 0.2 s is at 0.1 if it loops, and at 0.2 otherwise.
  model_.pose(again ? std::fmod(since, animation->length) : std::min(since, animation->length), 1);
}

void SoundPart::onEnter(TimelineTrack& track) {
  // evaluate() has already marked this clip as inside, so setSource() enters it again, now with a
  // source.
  if (!track.source()) return track.setSource(track.player->node().add<SoundSource>());
  auto& source = *track.source();
  source.clip = sound;
  source.loop = loop;
  source.play();
  float since = track.player->time() - start;
  if (since > 0.1f) source.setTime(since);  // a late frame must not cut off the start of the sound
}

void SoundPart::onTime(TimelineTrack& track, float) {
  if (track.source()) track.source()->volume = volume;
}

void SoundPart::onJump(TimelineTrack& track, float since) {
  if (track.source()) track.source()->setTime(since);
}

void SoundPart::onLeave(TimelineTrack& track) {
  if (track.source()) track.source()->stop();
}

}  // namespace engine
