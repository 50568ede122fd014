#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A group of nodes that are shown together. At most one state of each category is active.
class SceneState : public Component {
 public:
  Text category = "";
  List<Live<Node>> objects = empty;
  bool ReturnAble = false;  // a click returns to the previous state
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

// A state machine that runs an action when it leaves a state, and another when it enters the next one.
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
