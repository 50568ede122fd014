#pragma once
#include <functional>
#include <vector>

#include "engine/scene/Node.h"
#include "Kelvo/core/scenes/SceneType.h"

namespace Kelvo {

// Action that follows once the player has read of an error.
ENUM(ErrorNextAction, None, ReloadLoginScene, GotoAppMarket, QuitApp);

// A service that lives as long as the application. The manager makes it, on a node of its own.
// One that is an IReceiveFilter, too, hears the game server from then on.
class ModuleBase : public Component {
 public:
  bool Initialized() const { return initialized_; }
  std::string_view Name() const { return type().name; }

  virtual void SetInstance() = 0;
  virtual Routine Init() = 0;  // one without a wait says co_return
  virtual void Release() {}
  virtual void OnBattleStageInit(Ptr<const FieldData>) {}  // a field or dungeon stands
  // It is being left; the next field is none unless a battle comes.
  virtual void OnBattleStageRelease(SceneType /*next*/, Ptr<const FieldData> /*nextField*/) {}
  virtual void OnLogIn(const Ref<TeamInfo>&) {}
  virtual void OnLogOut() {}
  virtual void OnLowMemory() {}

 protected:
  // Progress of loading for the first screen: an amount, the share that is done, and a speed.
  void LoadStep(const Text& step, float progress, float curRate, float speed);
  void Log(const Text& line);
  void Fail(const Text& error, ErrorNextAction next);  // `error` is a key of "errormsgs", or a text
  void Notice(const Text& message);

 private:
  friend class ModuleManager;
  bool initialized_ = false;
};

// Base of modules: class SoundPlayer : public Module<SoundPlayer>. X::Instance is none until the manager has added X,
// and none again once it is released.
template <class T>
class Module : public ModuleBase {
 public:
  static inline Live<T> Instance;
  void SetInstance() final { Instance = static_cast<T*>(this); }
};

// Hears what modules have to say; the first screen does.
struct IModuleEventHandler {
  virtual ~IModuleEventHandler() = default;
  virtual void OnPreload(ModuleBase&) {}
  virtual void OnLoadStep(ModuleBase&, const Text& /*step*/, float /*progress*/, float /*curRate*/, float /*speed*/) {}
  virtual void OnPostload(ModuleBase&) {}
  virtual void OnLog(const Text&) {}
  virtual void OnError(const Text& /*error*/, ErrorNextAction) {}
  virtual void OnNotice(const Text&) {}
};

// Owns all modules, in the order in which they were added, and hands them the events of the application. One that
// throws is logged, and the others hear the event all the same.
class ModuleManager : public Component {
 public:
  static void StaticInit();
  static ModuleManager& instance();  // made on first use, kept across scenes
  static bool Initialized();         // there are modules, and all of them are

  // The handle ends with the module's Init. None when the module exists, or after an error: who adds several waits a
  // frame then.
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
  static void Release();  // the manager as well

  static void SetModuleEventHandler(Live<IModuleEventHandler> handler);
  static void SetEventHandler(Live<IModuleEventHandler> handler);  // makes no manager: to take the handler away

  static void OnLogIn(const Ref<TeamInfo>& teamInfo);
  static void OnLogOut();
  static void OnBattleStageInit(Ptr<const FieldData> fieldData);
  static Routine OnBattleStageInitAsync(Ptr<const FieldData> fieldData);  // a module in each frame
  static void OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField);
  static void TestLowMemory();

  static void Log(const Text& line);
  static void Fail(const Text& error, ErrorNextAction next);  // from here on no module is added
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
  static void tell(ModuleBase& module, const std::function<void(ModuleBase&)>& event);
  void tellAll(const std::function<void(ModuleBase&)>& event);

  Live<IModuleEventHandler> handler_;
  std::vector<Live<ModuleBase>> modules_;
};

}  // namespace Kelvo
