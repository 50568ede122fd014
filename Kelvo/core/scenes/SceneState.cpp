/*
 * Switches between groups of nodes, of which one per category is shown. States register themselves
 * when they begin, and a click makes the manager hide the state's category and then show the
 * chosen state.
 */
#include "Kelvo/core/scenes/SceneState.h"

#include "engine/scene/Scene.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(SceneState)

void SceneState::onBegin() { SceneStateManager::instance().Register(*this); }

// A returning state leads to the previous one. If there is none, Enter does nothing.
void SceneState::OnClick() {
  auto& manager = SceneStateManager::instance();
  manager.Enter(ReturnAble ? manager.PrevState : Live<SceneState>(*this));
}

SceneStateManager& SceneStateManager::instance() {
  static Live<SceneStateManager> live;
  if (!live) live = find<SceneStateManager>();
  if (!live) live = create("SceneStateManager").add<SceneStateManager>();
  return *live;
}

void SceneStateManager::Register(SceneState& state) {
  auto states = statesTable_.get(state.category, empty);
  states.add(state);
  statesTable_.set(state.category, states);
}

void SceneStateManager::Enter(Live<SceneState> state) {
  if (!state) return;
  // Must precede the assignment below, because Leave copies CurState to PrevState.
  Leave(state->category);
  CurState = state;
  for (auto& object : List(state->objects)) {
    if (!object) continue;
    object->setActive(true);
    for (auto* component : object->components())
      if (auto* widget = dynamic_cast<WidgetBase*>(component)) widget->Invalidate();
  }
}

void SceneStateManager::Leave(const Text& category) {
  // Hides the nodes of all states in the category, so it needn't know which was shown.
  for (auto& state : statesTable_.get(category, empty)) {
    if (!state) continue;
    for (auto& object : List(state->objects))
      if (object) object->setActive(false);
  }
  PrevState = CurState;
}

}  // namespace Kelvo
