#pragma once
#include "engine/scene/Scene.h"
#include "Kelvo/assets/AssetLoader.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

ENUM(SingletonFindOption, DontFind, FindOnce, FindAlways);            // in the open scenes
ENUM(SingletonCreateOption, DontCreate, CreateSimple, LoadTemplate);  // when none was found

// Number of the engine's run: what singletons remember counts for one.
struct SingletonRun {
  static inline int current = 0;
  static void StaticInit() { ++current; }
};

// Component that there is once. It is found or made when somebody asks.
template <class T>
class Singleton {
 public:
  Singleton(SingletonFindOption find, SingletonCreateOption create, std::string_view resrcPath = {})
      : find_(find), create_(create), resrcPath_(resrcPath) {}

  Live<T> GetInstance() {
    bool first = std::exchange(run_, SingletonRun::current) != SingletonRun::current;
    if (instance_) return instance_;
    if (find_ == SingletonFindOption::FindAlways || (first && find_ == SingletonFindOption::FindOnce))
      instance_ = engine::find<T>();
    if (instance_) return instance_;
    if (create_ == SingletonCreateOption::CreateSimple)
      instance_ = create(std::string(typeName<T>())).template add<T>();
    else if (create_ == SingletonCreateOption::LoadTemplate && AssetLoader::Instance)
      instance_ = AssetLoader::Instance->LoadUI<T>(ResourcePath(resrcPath_), nullptr, false);
    return instance_;
  }
  bool HasInstance() const { return bool(instance_); }
  bool IsActive() const { return instance_ && instance_->node().active(); }
  void SetInstance(Live<T> instance) { instance_ = instance; }
  void Clear() {
    if (instance_) destroyNow(instance_->node());
  }

 private:
  const SingletonFindOption find_;
  const SingletonCreateOption create_;
  const std::string_view resrcPath_;
  Live<T> instance_;
  int run_ = -1;  // in which somebody asked last
};

// Base of a component that there is once, from the first question to the end of the application:
//   class AvatarManager : public SingletonA<AvatarManager>
template <class T>
class SingletonA : public Component {
 public:
  // None once it was destroyed, since that is the end.
  static Live<T> Instance() {
    if (endedRun_ == SingletonRun::current) {
      Logger::warning(
          format("[Singleton] Instance '{0}' already destroyed on application quit. Won't create again - "
                 "returning null.",
                 typeName<T>()));
      return nullptr;
    }
    if (instance_) return instance_;
    auto all = findAll<T>();
    if (all.size() > 1)
      Logger::error(
          "[Singleton] Something went really wrong  - there should never be more than 1 singleton! Reopening "
          "the scene might fix it.");
    if (!all.empty()) return instance_ = all.front();
    instance_ = create(format("(singleton) {0}", typeName<T>())).template add<T>();
    keepAcrossScenes(instance_->node());
    return instance_;
  }
  void onDestroy() override { endedRun_ = SingletonRun::current; }  // who extends it calls it

 private:
  static inline Live<T> instance_;
  static inline int endedRun_ = -1;
};

}  // namespace Kelvo
