#pragma once
#include <functional>

#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Loads a part of a screen when it is first used.
template <class T>
class DelayedUILoader {
 public:
  DelayedUILoader(std::function<Live<Node>()> getParent, std::string_view path)
      : getParent_(std::move(getParent)), path_(path) {}

  bool IsLoaded() const { return bool(inst_); }
  Live<T> Get(bool createIfNotExist = true) {
    if (!inst_ && createIfNotExist && AssetLoader::Instance) load();
    return inst_;
  }
  void Release() {
    if (inst_) destroy(inst_->node());
  }

 private:
  // Registers a window with the root above it, so that it is closed together with the root's other windows.
  void load() {
    auto parent = getParent_();
    inst_ = AssetLoader::Instance->LoadUI<T>(ResourcePath(path_), parent, false);
    if constexpr (std::derived_from<T, WidgetWindow>)
      if (auto root = inst_ && parent ? parent->template get<WidgetWindow>() : nullptr) root->addChildWindow(*inst_);
  }

  std::function<Live<Node>()> getParent_;
  std::string_view path_;
  Live<T> inst_;
};

}  // namespace Kelvo
