#include "Kelvo/devtools/scenarios/TestScenarioBase.h"

#include "engine/scene/Scene.h"

namespace Kelvo {

Text TestScenarioBase::nameOf(const ComponentClass& type) {
  constexpr std::string_view prefix = "TestScenario_";
  return type.name.starts_with(prefix) ? type.name.substr(prefix.size()) : type.name;
}

TestScenarioBase& TestScenarioBase::Create(const ComponentClass& type) {
  auto& node = create(std::string(type.name));
  keepAcrossScenes(node);
  return dynamic_cast<TestScenarioBase&>(node.add(type));
}

void TestScenarioBase::Start(TestScenarioBase& next, const Contexts& contexts, Ref<Config> config) {
  Stop(true);
  scenario = next;
  next.run(contexts, std::move(config));
}

void TestScenarioBase::Stop(bool close) {
  if (scenario) scenario->end(close);
}

}  // namespace Kelvo
