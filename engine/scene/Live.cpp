/*
 * Keeps the table of slots that lets a Live notice that its object is gone. Each Living takes a
 * free slot or a new one, and gives it back in its destructor.
 */
#include "engine/scene/Live.h"

#include <vector>

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

void detail::throwDestroyed(std::string_view type) { throw Error(std::string(type) + " is destroyed"); }

struct Living::LifeTable {
  std::vector<LifeSlot> slots = std::vector<LifeSlot>(1);  // slot 0 is reserved for null references
  std::vector<uint32_t> free;
};

Living::LifeTable& Living::table() {
  static auto& table = *new LifeTable;
  return table;
}

Living::LifeSlot Living::nullSlot_;
Living::LifeSlot* Living::slots_ = &nullSlot_;

Living::Living() {
  auto& [slots, free] = table();
  if (free.empty()) {
    slot_ = uint32_t(slots.size());
    slots.push_back({1, true});
    // Growing the vector may move it, so the pointer that Live::get() reads is renewed.
    slots_ = slots.data();
  } else {
    slot_ = free.back();
    free.pop_back();
    slots_[slot_].alive = true;
  }
  generation_ = slots_[slot_].generation;
}

Living::~Living() {
  setAlive(false);
  // If a Live holds slot 5 with generation 1, the slot's next user gets generation 2, so the old
  // Live stays null.
  ++slots_[slot_].generation;
  table().free.push_back(slot_);
}

void Living::setAlive(bool alive) { alive_ = slots_[slot_].alive = alive; }

void syncLive(ISynchronizer& s, LiveField& field) { s.customValue("Live", &field); }

}  // namespace engine
