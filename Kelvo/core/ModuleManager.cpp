/*
 * Creates modules, runs their start-up routines and passes the application's events on to them.
 * `add` puts a module on its own node, lists it and starts `initialize`, which steps its Init()
 * and marks it as initialized at the end. Events go through `notifyAll` to `notify`, which catches
 * what a module throws. Progress and errors go to `handler_` if one is set. The shared `failed`
 * flag, set by Fail(), blocks further modules until ClearError().
 */
#include "Kelvo/core/ModuleManager.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/ResetAtStart.h"
#include "engine/scene/Scene.h"
#include "Kelvo/core/DefaultModules.h"
#include "Kelvo/core/OptionManager.h"
#include "Kelvo/core/Singleton.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/net/GameClient.h"
#include "Kelvo/ui/windows/BackButtonHandler.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/StepTime.h"

namespace Kelvo {

namespace {
// Reads as null once the manager's node has been destroyed, so the next instance() call makes a
// new manager.
Live<ModuleManager> manager;
// Kept outside the manager, so an error can be recorded before a manager exists and isn't cleared
// by Release().
bool& failed = resetAtStart(false);

Live<ModuleManager> findOrMake() {
  static Singleton<ModuleManager> holder(SingletonFindOption::FindOnce, SingletonCreateOption::CreateSimple);
  return holder.GetInstance();
}
}  // namespace

void ModuleBase::LoadStep(const Text& step, float progress, float curRate, float speed) {
  ModuleManager::LoadStep(*this, step, progress, curRate, speed);
}

void ModuleBase::Log(const Text& line) {
  MYLOG::Log(Name(), line);
  ModuleManager::Log(line);
}

void ModuleBase::Fail(const Text& error, ErrorNextAction next) {
  Logger::log(format("[{0}] {1}", Name(), error));
  ModuleManager::Fail(error, next);
}

void ModuleBase::Notice(const Text& message) { ModuleManager::Notice(message); }

// Registers a module that is an IReceiveFilter with the game client. Repeated at each sign-in, which may create a new
// client.
static void addAsReceiveFilter(ModuleBase& module) {
  // The cast gives null for a module that isn't a filter, and the client is then not even looked
  // up.
  auto* ear = dynamic_cast<IReceiveFilter*>(&module);
  if (auto client = ear ? GameClient::Instance() : nullptr) client->addReceiveFilter(ear);
}

ModuleManager& ModuleManager::instance() {
  if (!manager) {
    StepTime::start("module");
    manager = findOrMake();
    keepAcrossScenes(manager->node());
  }
  return *manager;
}

void ModuleManager::onBegin() {
  Engine::get().onLowMemory.add(*this, &ModuleManager::OnLowMemory);
  node().add<BackButtonHandler>();
}

// The check for an empty list is needed because `all_of` is true for no elements. A listed module
// that has been destroyed or whose Init() failed also makes the result false.
bool ModuleManager::Initialized() {
  if (!manager || manager->modules_.empty()) return false;
  return std::ranges::all_of(manager->modules_, [](auto& module) { return module && module->Initialized(); });
}

// Null means that nothing was started: after an error, or when a module of the same class is
// already listed. Classes are compared by the address of their ComponentClass, not by name.
Handle ModuleManager::add(const ComponentClass& type) {
  if (failed) return nullptr;
  for (auto& module : modules_)
    if (module && &module->type() == &type) return nullptr;
  auto& node = create(std::string(type.name));
  node.setParent(&this->node(), false);
  Live<ModuleBase> module = static_cast<ModuleBase&>(node.add(type));
  // Listed and reachable through X::Instance before Init() starts, so a module that is still
  // starting already receives events, and Initialized() is false until it has finished.
  modules_.push_back(module);
  module->SetInstance();
  addAsReceiveFilter(*module);
  return start(initialize(module));
}

// Steps the module's routine itself instead of awaiting it, since exceptions of an awaited routine would be lost.
Routine ModuleManager::initialize(Live<ModuleBase> module) {
  // Copied now, since the log lines below may be written after a wait during which the module was
  // destroyed.
  std::string name(module->Name());
  StepTime::check("module", name + " start");
  if (handler_) handler_->OnPreload(*module);
  Routine init;
  // The first pass obtains the routine and steps it; later passes only step it. The call of Init()
  // is inside the `try` as well, for an Init() that throws before it returns a routine.
  for (bool started = false, running = true; running; started = true) {
    try {
      if (!started) init = module->Init();
      running = init.step();
    } catch (...) {
      Logger::exception("module " + name);
      // The module stays listed but uninitialized, and OnPostload is not called. `failed` is left
      // alone, so other modules can still be added.
      co_return;
    }
    if (running) co_await Wait(init.wait());
  }
  // `failed` is shared, so an error of another module during the wait also leaves this one
  // uninitialized. ClearError() doesn't make up for that, as `initialized_` is set nowhere else.
  if (failed || !module) co_return;
  if (handler_) handler_->OnPostload(*module);
  module->initialized_ = true;
  StepTime::check("module", name + " finished");
}

void ModuleManager::notify(ModuleBase& module, const std::function<void(ModuleBase&)>& event) {
  try {
    event(module);
  } catch (...) {
    Logger::exception("module " + std::string(module.Name()));
  }
}

void ModuleManager::notifyAll(const std::function<void(ModuleBase&)>& event) {
  // Iterates over a copy, because a hook may add or release modules and so change `modules_`.
  // Modules destroyed meanwhile read as null and are skipped; modules added meanwhile miss this
  // event.
  for (auto& module : std::vector(modules_))
    if (module) notify(*module, event);
}

void ModuleManager::release(const ComponentClass& type) {
  auto found = std::ranges::find_if(modules_, [&](auto& module) { return module && &module->type() == &type; });
  if (found == modules_.end()) return;
  auto module = *found;
  // Taken off the list before Release() runs, so events raised from there no longer reach the
  // module.
  modules_.erase(found);
  notify(*module, [](ModuleBase& m) { m.Release(); });
  // Checked again, since Release() may have destroyed the node itself.
  if (module) destroy(module->node());
}

void ModuleManager::ReleaseAllModules() {
  if (!manager) return;
  for (auto& module : std::exchange(manager->modules_, {})) {
    if (module) notify(*module, [](ModuleBase& m) { m.Release(); });
    if (module) destroy(module->node());
  }
}

void ModuleManager::Release() {
  if (!manager) return;
  ReleaseAllModules();
  destroy(manager->node());
}

void ModuleManager::SetModuleEventHandler(Live<IModuleEventHandler> handler) { instance().handler_ = handler; }

void ModuleManager::SetEventHandler(Live<IModuleEventHandler> handler) {
  if (manager) manager->handler_ = handler;
}

void ModuleManager::OnLogIn(const Ref<TeamInfo>& teamInfo) {
  instance().notifyAll([&](ModuleBase& module) {
    addAsReceiveFilter(module);
    module.OnLogIn(teamInfo);
  });
}

void ModuleManager::OnLogOut() {
  instance().notifyAll([](ModuleBase& module) { module.OnLogOut(); });
}

void ModuleManager::OnBattleStageInit(Ptr<const FieldData> fieldData) {
  instance().notifyAll([&](ModuleBase& module) { module.OnBattleStageInit(fieldData); });
}

Routine ModuleManager::OnBattleStageInitAsync(Ptr<const FieldData> fieldData) {
  // The copy lasts through the waits between modules, during which the list may change.
  for (auto& module : std::vector(instance().modules_)) {
    if (!module) continue;
    notify(*module, [&](ModuleBase& m) { m.OnBattleStageInit(fieldData); });
    co_await nextFrame();
  }
}

void ModuleManager::OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) {
  instance().notifyAll([&](ModuleBase& module) { module.OnBattleStageRelease(next, nextField); });
}

void ModuleManager::TestLowMemory() { instance().OnLowMemory(); }

void ModuleManager::OnLowMemory() {
  Logger::warning("ModuleManager.OnLowMemory");
  notifyAll([](ModuleBase& module) { module.OnLowMemory(); });
  // Comes last, so that what the modules have just let go of can be unloaded too.
  unloadUnused();
}

void ModuleManager::Log(const Text& line) {
  // Uses `manager` directly, so that a message never creates a manager.
  if (manager && manager->handler_) manager->handler_->OnLog(line);
}

void ModuleManager::Notice(const Text& message) {
  if (manager && manager->handler_) manager->handler_->OnNotice(message);
}

void ModuleManager::Fail(const Text& error, ErrorNextAction next) {
  failed = true;
  if (manager && manager->handler_) manager->handler_->OnError(error, next);
}

void ModuleManager::LoadStep(ModuleBase& module, const Text& step, float progress, float curRate, float speed) {
  if (manager && manager->handler_) manager->handler_->OnLoadStep(module, step, progress, curRate, speed);
}

void ModuleManager::ClearError() { failed = false; }

bool ModuleManager::HasError() { return failed; }

Handle ModuleManager::AddDefaultModules() { return instance().start(instance().addDefaults()); }

Routine ModuleManager::addDefaults() {
  for (auto* module : defaultModules()) {
    // A null handle means that the module exists already or that an error has occurred. The loop
    // goes on after an error, but each remaining `add` is refused and costs one frame.
    if (auto adding = add(*module))
      co_await adding;
    else
      co_await nextFrame();
  }
  // OptionManager applied its options in Init(), when modules later in the list didn't exist yet
  // and were skipped. They get their values here.
  if (OptionManager::Instance) OptionManager::Instance->applyAll();
  StepTime::end("module", true);
}

}  // namespace Kelvo
