#pragma once
#include "Kelvo/devtools/scenarios/TestConfigWindow.h"

namespace Kelvo {

// A script that plays the game as a tester does, on a node of its own.
class TestScenarioBase : public Component {
 public:
  using Config = TestConfigWindow::Config;
  struct Context : Object {};  // one of its runs
  using Contexts = List<Ref<Context>>;

  static inline List<const ComponentClass*> classes = empty;  // all that there are, by name
  static Text nameOf(const ComponentClass& type);             // "Chat" of TestScenario_Chat
  static TestScenarioBase& Create(const ComponentClass& type);

  static inline Live<TestScenarioBase> scenario;  // the one that was started last
  static void Start(TestScenarioBase& next, const Contexts& contexts, Ref<Config> config);
  static void Stop(bool close);

  virtual Ref<Config> CreateTestConfig() = 0;
  virtual Contexts CreateTestContexts(const Ref<Config>& config) = 0;

 protected:
  virtual void run(const Contexts& contexts, Ref<Config> config) = 0;
  virtual void end(bool close) = 0;
};

}  // namespace Kelvo
