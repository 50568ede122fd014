#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Nodes of a scene that are seen together; of the states of one category, one at most is entered.
class SceneState : public Component {
 public:
  Text category = "";
  List<Live<Node>> objects = empty;
  bool ReturnAble = false;  // a press leads back to the state before
  FIELDS(category, objects, named("returnAble", ReturnAble))

  void OnClick();
  void setReturnMode() { ReturnAble = true; }

  void onBegin() override;
};

class SceneStateManager : public Component {
 public:
  Live<SceneState> PrevState, CurState;

  static SceneStateManager& instance();
  void Register(SceneState& state);
  void Enter(Live<SceneState> state);
  void Leave(const Text& category);
  void Return() { Enter(PrevState); }

 private:
  Dict<Text, List<Live<SceneState>>> statesTable_ = empty;
};

// Runs an action when one of a few states is left, and another when the next one is entered.
template <NamedEnum E>
class StateManager {
 public:
  using Action = std::function<void()>;
  Action preTransite, postTransite;

  void add(E state, Action onEnter, Action onLeave) { states_.set(state, {std::move(onEnter), std::move(onLeave)}); }
  void transite(E next) {
    auto run = [](const Action& action) {
      if (action) action();
    };
    run(preTransite);
    run(current_.onLeave);
    State state = states_.get(next);
    run(state.onEnter);
    run(postTransite);
    current_ = state;
  }

 private:
  struct State {
    Action onEnter, onLeave;
  };
  State current_;
  Dict<E, State> states_ = empty;
};

}  // namespace Kelvo
