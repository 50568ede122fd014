/*
 * Plays sound effects on reused nodes. SfxHandles::play checks the limits, takes an idle node and
 * adds a handle to it, which starts the source at once or after its delay. The handle counts the
 * time in onFrame and, once the sound has ended or was stopped, calls finish, which gives the node
 * back. Stopping only sets a flag, so the lists don't change while stopAll loops over them.
 */
#include "Kelvo/effects/sound/SfxHandle.h"

#include "engine/play/Timing.h"
#include "Kelvo/effects/sound/SoundPlayer.h"

namespace Kelvo {

void SfxHandle::Stop(bool forced) { stopped_ = stopped_ || forced || sound_.loop; }

void SfxHandle::StopSafe(Live<SfxHandle>& handle) {
  if (handle) handle->Stop(true);
  handle = nullptr;
}

void SfxHandle::begin() {
  begun_ = true;
  source_->volume = owner_->player_.SoundFxVolume() * sound_.volume;
  source_->pitch = sound_.pitch;
  source_->loop = sound_.loop;
  source_->clip = sound_.clip;
  source_->play();
}

void SfxHandle::onFrame() {
  if (!owner_) return;
  float length = sound_.clip->length();
  // Counts only the time since the start, without the delay, because it is compared with the
  // length of the clip.
  if (begun_ && !stopped_) elapsed_ += frameTime.delta;
  playTime_ += frameTime.delta;
  // A sound that is stopped during its delay also waits here, and then finishes without having
  // started.
  if (!begun_ && !reached(playTime_, sound_.delay)) return;
  if (stopped_ || (begun_ && !sound_.loop && reached(elapsed_, length))) {
    source_->stop();
    owner_->finish(*this);
  } else if (!begun_) {
    begin();
  }
}

Live<SfxHandle> SfxHandles::play(Sound sound, Limit limit, const std::optional<Vector3>& pos) {
  if (!sound.clip || playCount_ > MaxPlayCount) return nullptr;
  auto& same = playing_.getOrAdd(sound.clip->name);
  if (!same.empty() && same.back()) {
    auto& newest = *same.back();
    if (newest.PlayTime() < pause) return nullptr;
    // The newest sound makes room for the new one. It leaves the list only in its next onFrame, so
    // with a limit of 2 the list can briefly hold 3.
    if (limit.count > 0 && int(same.size()) >= limit.count) newest.Stop(true);
  }
  if (sound.volume == 0) sound.volume = 1;
  if (sound.pitch == 0) sound.pitch = 1;

  auto& node = takeNode();
  node.name = sound.clip->name.str();
  auto source = node.get<SoundSource>();
  source->spatial = pos ? 1 : 0;
  if (pos) {
    node.setWorldPos(*pos);
    source->minDistance = 1;
    source->maxDistance = 30;
  }
  auto& handle = node.add<SfxHandle>();
  handle.owner_ = this;
  handle.source_ = source;
  handle.sound_ = std::move(sound);
  ++playCount_;
  // The reference is still valid, since takeNode() doesn't touch playing_.
  same.push_back(handle);
  if (handle.sound_.delay <= 0) handle.begin();
  return handle;
}

Node& SfxHandles::takeNode() {
  // Drops idle nodes that have been destroyed in the meantime.
  std::erase_if(idle_, [](auto& node) { return !node; });
  if (idle_.empty())
    for (int i = 0; i < batch; ++i) {
      auto& made = create("Unused", &player_.node());
      made.add<SoundSource>();
      idle_.push_back(made);
    }
  auto node = idle_.back();
  idle_.pop_back();
  return *node;
}

void SfxHandles::finish(SfxHandle& handle) {
  --playCount_;
  if (auto same = playing_.find(handle.sound_.clip->name))
    std::erase_if(*same, [&](auto& other) { return other == &handle; });
  auto& node = handle.node();
  // With 5 idle nodes, this one still becomes the sixth; with 6, it is destroyed together with its
  // handle.
  if (idle_.size() > batch) return destroy(node);
  destroy(handle);
  node.name = "Unused";
  idle_.push_back(node);
}

void SfxHandles::stopAll() {
  for (auto [name, handles] : playing_)
    for (auto& handle : handles)
      if (handle) handle->Stop(true);
}

void SfxHandles::setVolume(float volume) {
  for (auto [name, handles] : playing_)
    for (auto& handle : handles)
      if (handle) handle->source_->volume = volume;
}

int SfxHandles::playCount(const Text& clipName) const {
  auto same = playing_.find(clipName);
  return same ? int(same->size()) : 0;
}

}  // namespace Kelvo
