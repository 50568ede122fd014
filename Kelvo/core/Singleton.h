#pragma once
#include "engine/ResetAtStart.h"
#include "engine/scene/Scene.h"
#include "Kelvo/assets/AssetLoader.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

ENUM(SingletonFindOption, DontFind, FindOnce, FindAlways);            // whether to search the open scenes
ENUM(SingletonCreateOption, DontCreate, CreateSimple, LoadTemplate);  // what to do if none was found

// Accessor for a component that exists only once. It is found or created on first use. Accessors are static variables,
// since their memory is never freed.
template <class T>
class Singleton {
 public:
  Singleton(SingletonFindOption find, SingletonCreateOption create, std::string_view resrcPath = {})
      : find_(find), create_(create), resrcPath_(resrcPath) {}

  Live<T> GetInstance() {
    bool first = !std::exchange(searched_, true);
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
  bool& searched_ = resetAtStart(false);
};

// Base class of a component that exists only once, from the first call to Instance() until the application ends:
//   class AvatarManager : public SingletonA<AvatarManager>
template <class T>
class SingletonA : public Component {
 public:
  // Returns null after the component was destroyed, since that means that the application is ending.
  static Live<T> Instance() {
    if (ended_) {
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
  void onDestroy() override { ended_ = true; }  // overrides must call the base

 private:
  static inline Live<T> instance_;
  static inline bool& ended_ = resetAtStart(false);
};

}  // namespace Kelvo
