#pragma once
#include "engine/scene/SceneTest.h"
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/StartUp.h"

namespace Kelvo {

// A test that drives the client frame by frame.
struct KelvoTest : SceneTest {
  KelvoTest() {
    for (auto* function : startUp()) function();
  }
  // Adds a module, and runs frames until it has started.
  template <class T>
  T& module() {
    auto adding = ModuleManager::AddModule<T>();
    for (int i = 0; i < 100 && adding && !adding->done(); ++i) frame();
    return *T::Instance;
  }
};

}  // namespace Kelvo
