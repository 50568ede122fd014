/*
 * Turns a base and an offset into a world position. The base is a node, read anew on each call, or
 * a position shared with the simulation, or else the origin. What was read last is cached, so the
 * point stays where it was once the node or unit has gone.
 */
#include "Kelvo/battle/proxies/ProjectileProxyPos.h"

#include "Kelvo/battle/proxies/IProjectileShooter.h"
#include "Kelvo/world/models/Character.h"

namespace Kelvo {

ProjectileProxyPos::ProjectileProxyPos(Ref<RelativePos> shared)
    : shared_(std::move(shared)), followsUnit_(shared_->monster()) {}

ProjectileProxyPos::ProjectileProxyPos(const Character& body, const Vector3& place)
    : offset(place), base_(body.model) {}

ProjectileProxyPos::ProjectileProxyPos(const IProjectileShooter& shooter, const Text& firePos, const Vector3& place)
    : ProjectileProxyPos(*shooter.character(), place) {
  auto& body = *shooter.character();
  if (firePos.isEmpty()) {
    if (auto hand = shooter.rightHandBone())
      base_ = hand;
    else
      offset.y += 0.5f;
  } else if (firePos == "center") {
    offset.y += body.bodyCenter().y;
  } else if (lower(firePos) == "top") {
    // Replaces `place`, while the other branches add to it or keep it.
    offset = body.topEffPos();
  } else if (firePos != "bottom") {
    if (auto bone = body.findBone(firePos))
      base_ = bone;
    else
      offset.y += body.bodyCenter().y;
  }
}

Vector3 ProjectileProxyPos::getBasePos() const {
  // Once the followed unit is gone the shared position is no longer read, and lastPos_ keeps its
  // last value.
  if (shared_ && (!followsUnit_ || shared_->monster())) lastPos_ = shared_->getPosition();
  if (base_) {
    lastPos_ = base_->worldPos();
    lastRot_ = base_->worldRot();
  }
  return lastPos_;
}

Vector3 ProjectileProxyPos::getPosition() const {
  auto base = getBasePos();
  return base + lastRot_ * offset;
}

void ProjectileProxyPos::makeAbsolute() {
  // Taken first, while the base can still be read.
  auto place = getPosition();
  if (shared_) shared_->makeAbsolute();
  shared_ = nullptr;
  base_ = nullptr;
  lastPos_ = {};
  lastRot_ = {};
  offset = place;
}

}  // namespace Kelvo
