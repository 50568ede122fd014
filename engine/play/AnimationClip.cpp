/*
 * Looks up the node of each track once, in the constructor, and writes the sampled curves into
 * these nodes on each call of pose(). nodes_ and the clip's tracks share their indices, so tracks
 * mustn't be removed or reordered while a model is bound to the clip.
 */
#include "engine/play/AnimationClip.h"

#include "engine/scene/Node.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(AnimationEvent, AnimationClip::Track, AnimationClip)

AnimatedModel::AnimatedModel(Ref<AnimationClip> clip, Node& model) : clip_(std::move(clip)) {
  if (!clip_) return;
  for (auto& track : clip_->tracks)
    nodes_.push_back(track.node.isEmpty() ? Live<Node>(model) : model.findBelow(track.node));
}

void AnimatedModel::pose(float time, float weight) const {
  // Copies, since activating a node may restart the animation, which replaces this object.
  auto clip = clip_;
  auto nodes = nodes_;
  for (size_t i = 0; i < nodes.size(); ++i) {
    auto* node = nodes[i].get();
    if (!node) continue;
    auto& track = clip->tracks[int(i)];
    // On and off can't be blended, so the weight is ignored here.
    if (track.value == AnimatedValue::Active) {
      node->setActive(track.x.at(time) >= 0.5f);
      continue;
    }
    Vector3 value{track.x.at(time), track.y.at(time), track.z.at(time)};
    // With a weight of 0.25, a node at 0 and a value of 8 give 2.
    if (track.value == AnimatedValue::Pos)
      node->setPos(Vector3::LerpUnclamped(node->pos(), value, weight));
    else if (track.value == AnimatedValue::Scale)
      node->setScale(Vector3::LerpUnclamped(node->scale(), value, weight));
    else
      node->setRot(weight < 1 ? Quaternion::Slerp(node->rot(), Quaternion::Euler(value), weight)
                              : Quaternion::Euler(value));
  }
}

}  // namespace engine
