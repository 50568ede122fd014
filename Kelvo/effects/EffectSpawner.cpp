/*
 * Keeps the effects of one owner as a list of elements. Play() checks whether the effect may be
 * shown, adds an element and updates it at once; update() then moves all elements on, adds
 * repetitions and finally removes those that have ended. Stopping an effect just marks or ends its
 * element, which stays in the list until that removal, so queries have to test isAlive().
 */
#include "Kelvo/effects/EffectSpawner.h"

#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/effects/EffectElement.h"
#include "Kelvo/effects/EffectTable.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

EffectSpawner::EffectSpawner(bool isMyChr, bool isBoss) : myChr(isMyChr), boss(isBoss) {}
EffectSpawner::~EffectSpawner() = default;

bool EffectSpawner::effectSkip(uint64_t starterId, bool isMy) {
  // Effects of the player's own team or without a starter are never hidden. Of the rest, Party
  // shows those of party members, My shows none and All shows all.
  if (isMy || starterId == noStarter || starterId == Session::teamId()) return false;
  if (partyEffectOnly()) return !PartyManager::instance || !PartyManager::instance->isMember(starterId);
  return myEffectOnly();
}

// --- playing

int EffectSpawner::Play(Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId,
                        const EffectId& effect, bool isFlagHolder) {
  if (!target || target->isHidden() || disableEffect) return -1;
  if (!isFlagHolder && effectSkip(starterId, isMine() || target->myChr())) return -1;
  auto table = EffectTable::instance;
  return Play(holder, target, starterId, table ? table->findEffectData(effect) : nullptr, isFlagHolder);
}

int EffectSpawner::Play(Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId,
                        Ref<EffectData> effect, bool isFlagHolder) {
  // Unlike an effect given by its id, one given by its data may have no target.
  if (!effect || !holder || disableEffect || (target && target->isHidden())) return -1;
  if (!isFlagHolder && effectSkip(starterId, isMine())) return -1;
  int id = idSeed_++;
  Element::Request request{id, effect, holder, target, isMine(), holder->kept(), target ? target->kept() : nullptr};
  auto element = elements_.add(make<Element>(std::move(request), 0, effect->delay));
  // With no time passed, an effect without a delay appears during this call instead of in the next
  // frame.
  UpdateElement(*element, 0);
  return id;
}

List<int> EffectSpawner::PlayAll(Live<IEffectHolder> holder, Live<IEffectTarget> target, uint64_t starterId,
                                 const EffectPath& effects) {
  auto* all = EffectTable::instance ? EffectTable::instance->findAllEffectData(effects) : nullptr;
  // Null means that the table or the path wasn't found; an empty list means that no effect was
  // played.
  if (!all) return nullptr;
  List<int> ids = empty;
  for (auto& effect : *all)
    if (int id = Play(holder, target, starterId, effect); id != -1) ids.add(id);
  return ids;
}

// --- per-frame update

void EffectSpawner::update() {
  float seconds = BattleTime::deltaTime();
  // Uses an index because UpdateElement() may append a repetition, which this same loop still
  // reaches. With a count of 3 and an interval of 0, all that remain can thus appear in one frame.
  for (int i = 0; i < elements_.size(); ++i) {
    auto element = elements_[i];
    try {
      if (!element->isAlive() || !UpdateElement(*element, seconds)) element->drop();
    } catch (...) {
      // The element isn't dropped here: if it still counts as alive, it is updated again in the
      // next frame.
      Logger::exception(element->data().name);
    }
  }
  elements_.removeIf([](auto& element) { return !element->isAlive(); });
}

bool EffectSpawner::UpdateElement(Element& element, float seconds) {
  auto& data = element.data();
  // The interval starts when the previous one appears. A count of 3 gives elements 0, 1 and 2; for
  // the last, 2 + 1 < 3 fails.
  if (element.update(seconds) && element.count + 1 < data.count)
    elements_.add(make<Element>(element.request, element.count + 1, data.interval));
  return element.isAlive();
}

// --- stopping

void EffectSpawner::destroy(int id, Stop how) {
  auto* element = elements_.find([&](auto& one) {
    return one->request.id == id && one->isAlive() && (how == Stop::Terminate || one->data().shouldBeDestroyed);
  });
  // The temporary Ref keeps the element alive during the call, even if the list changes.
  if (element) Ref(*element)->destroy(how);
}

void EffectSpawner::destroyAll(Stop how, bool forceAll) {
  elements_.forEach([&](auto& element) {
    // Dropped even without forceAll, whether or not the effect ends with its cause.
    if (element->isWaiting()) return element->drop();
    if (!element->isAlive() || (!forceAll && !element->data().shouldBeDestroyed)) return;
    // While it fades out, it must not be destroyed together with its holder.
    if (!element->destroy(how) && how == Stop::Terminate) element->leaveParent();
  });
}

// --- queries

Live<Node> EffectSpawner::getEffObj(int id) const {
  auto* element = elements_.find(
      [&](auto& one) { return one->request.id == id && one->isAlive() && one->data().shouldBeDestroyed; });
  return element ? (*element)->effObj() : nullptr;
}

List<Live<Node>> EffectSpawner::effObjs() const {
  List<Live<Node>> objects = empty;
  for (auto& element : elements_)
    if (auto object = element->isAlive() ? element->effObj() : nullptr) objects.add(object);
  return objects;
}

void EffectSpawner::setTimeScale(float scale) {
  for (auto& element : elements_)
    if (element->isAlive()) element->setTimeScale(scale);
}

void EffectSpawner::setLayer(int layer) {
  // Objects that appear later take their layer from the holder when they are placed.
  for (auto& object : effObjs()) engine::setLayer(*object, layer);
}

}  // namespace Kelvo
