/*
 * Records position, rotation and scale of a node and everything alive below it, and writes them
 * back on request. Restoring before the first save does nothing, and nodes added after the save
 * keep their transforms.
 */
#include "Kelvo/assets/ReusableResource.h"

namespace Kelvo {

void ReusableResource::TransformState::Save() {
  localPosition = target->pos();
  localRotation = target->rot();
  localScale = target->scale();
}
void ReusableResource::TransformState::Restore() {
  // The node may have been destroyed since the save.
  if (!target) return;
  target->setPos(localPosition);
  target->setRot(localRotation);
  target->setScale(localScale);
}

void ReusableResource::SaveInitialState() {
  // A second save replaces the first.
  states_.clear();
  save(node());
}
void ReusableResource::save(Node& node) {
  states_.add(make<TransformState>(node));
  for (auto* child : node.children())
    if (child->isAlive()) save(*child);
}
void ReusableResource::RestoreInitialState() {
  for (auto& state : states_) state->Restore();
}

}  // namespace Kelvo
