#pragma once
#include "engine/scene/Scene.h"
#include "Kelvo/assets/AssetLoader.h"

namespace Kelvo {

ENUM(SingletonFindOption, DontFind, FindOnce, FindAlways);            // in the open scenes
ENUM(SingletonCreateOption, DontCreate, CreateSimple, LoadTemplate);  // when none was found

// Holds the one component of a class, and finds or makes it when somebody asks.
template <class T>
class Singleton {
 public:
  Singleton(SingletonFindOption find, SingletonCreateOption create, std::string_view resrcPath = {})
      : find_(find), create_(create), resrcPath_(resrcPath) {}

  Live<T> GetInstance() {
    bool first = std::exchange(first_, false);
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
  bool first_ = true;
};

}  // namespace Kelvo
