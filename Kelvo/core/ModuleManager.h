#pragma once
#include <functional>
#include <vector>

#include "engine/scene/Node.h"
#include "Kelvo/core/scenes/SceneType.h"

namespace Kelvo {

// What happens after the player has confirmed an error message.
ENUM(ErrorNextAction, None, ReloadLoginScene, GotoAppMarket, QuitApp);

// A service that exists as long as the application. The manager creates it, each on its own node.
// A module that is also an IReceiveFilter receives the game server's messages from then on.
class ModuleBase : public Component {
 public:
  bool Initialized() const { return initialized_; }
  std::string_view Name() const { return type().name; }

  virtual void SetInstance() = 0;
  virtual Routine Init() = 0;  // use co_return if there is nothing to wait for
  virtual void Release() {}
  virtual void OnBattleStageInit(Ptr<const FieldData>) {}  // called when a field or dungeon has been created
  // Called when the player leaves a field or dungeon. `nextField` is null unless the next scene is a battle.
  virtual void OnBattleStageRelease(SceneType /*next*/, Ptr<const FieldData> /*nextField*/) {}
  virtual void OnLogIn(const Ref<TeamInfo>&) {}
  virtual void OnLogOut() {}
  virtual void OnLowMemory() {}

 protected:
  // Reports loading progress to the event handler. `progress` is the amount that this step has finished, in bytes for
  // downloads; `curRate` the finished fraction of the current download, and `speed` its bytes per second.
  void LoadStep(const Text& step, float progress, float curRate, float speed);
  void Log(const Text& line);
  void Fail(const Text& error, ErrorNextAction next);  // `error` is a key of "errormsgs", or the text itself
  void Notice(const Text& message);

 private:
  friend class ModuleManager;
  bool initialized_ = false;
};

// Base class of modules: class SoundPlayer : public Module<SoundPlayer>. X::Instance is null before the manager has
// added X, and after X has been released.
template <class T>
class Module : public ModuleBase {
 public:
  static inline Live<T> Instance;
  void SetInstance() final { Instance = static_cast<T*>(this); }
};

// Receives progress, errors and other messages of modules. Implemented by the login scene.
struct IModuleEventHandler {
  virtual ~IModuleEventHandler() = default;
  virtual void OnPreload(ModuleBase&) {}
  virtual void OnLoadStep(ModuleBase&, const Text& /*step*/, float /*progress*/, float /*curRate*/, float /*speed*/) {}
  virtual void OnPostload(ModuleBase&) {}
  virtual void OnLog(const Text&) {}
  virtual void OnError(const Text& /*error*/, ErrorNextAction) {}
  virtual void OnNotice(const Text&) {}
};

// Owns all modules in the order in which they were added, and forwards the application's events to them. If a module
// throws, the error is logged, and the others still receive the event.
class ModuleManager : public Component {
 public:
  static ModuleManager& instance();  // created on first use, kept across scenes
  static bool Initialized();         // true if there are modules and all are initialized

  // Returns a handle that is done when the module's Init() has ended, or null if the module already exists or after an
  // error. Callers that add several modules should then wait a frame instead.
  template <class T>
  static Handle AddModule() {
    return instance().add(componentClass<T>());
  }
  template <class T>
  static void ReleaseModule() {
    instance().release(componentClass<T>());
  }
  static Handle AddDefaultModules();
  static void ReleaseAllModules();
  static void Release();  // also destroys the manager

  static void SetModuleEventHandler(Live<IModuleEventHandler> handler);
  // Doesn't create the manager; use this to remove the handler.
  static void SetEventHandler(Live<IModuleEventHandler> handler);

  static void OnLogIn(const Ref<TeamInfo>& teamInfo);
  static void OnLogOut();
  static void OnBattleStageInit(Ptr<const FieldData> fieldData);
  static Routine OnBattleStageInitAsync(Ptr<const FieldData> fieldData);  // one module per frame
  static void OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField);
  static void TestLowMemory();

  static void Log(const Text& line);
  static void Fail(const Text& error, ErrorNextAction next);  // no more modules can be added until ClearError()
  static void Notice(const Text& message);
  static void LoadStep(ModuleBase& module, const Text& step, float progress, float curRate, float speed);
  static void ClearError();
  static bool HasError();

  void onBegin() override;

 private:
  Handle add(const ComponentClass& type);
  void release(const ComponentClass& type);
  Routine initialize(Live<ModuleBase> module);
  Routine addDefaults();
  void OnLowMemory();
  static void notify(ModuleBase& module, const std::function<void(ModuleBase&)>& event);
  void notifyAll(const std::function<void(ModuleBase&)>& event);

  Live<IModuleEventHandler> handler_;
  std::vector<Live<ModuleBase>> modules_;
};

}  // namespace Kelvo
