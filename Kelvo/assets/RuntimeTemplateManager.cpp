/*
 * Finds the template file of a component class among the program's own assets and makes a node
 * from it, either at once or in a routine that waits for the file. Both ways end in make, which
 * also handles a class without a template.
 */
#include "Kelvo/assets/RuntimeTemplateManager.h"

#include "engine/assets/Asset.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

static std::string fileOf(const ComponentClass& type) {
  // For a class named Cart this asks for "templates/Cart.template".
  return assetName("templates/" + std::string(type.name) + ".template");
}

RuntimeTemplateManager& RuntimeTemplateManager::instance() {
  static Live<RuntimeTemplateManager> instance;
  // Creates the manager again if its node has been destroyed in the meantime, since the live
  // reference is null then.
  if (!instance) instance = create("RuntimeTemplates").add<RuntimeTemplateManager>();
  return *instance;
}

Ref<Node> RuntimeTemplateManager::load(const ComponentClass& type) {
  return Archive::builtIn().load<Node>(fileOf(type));
}

Node& RuntimeTemplateManager::make(const ComponentClass& type, Ref<Node> original, Live<Node> parent,
                                   const Text& name) {
  // This node ignores the requested name: it is called "Cart Template" for the class Cart.
  if (!original) {
    Logger::log("Template Not Exist :::: " + std::string(type.name));
    auto& made = create(std::string(type.name) + " Template", parent.get());
    made.add(type);
    return made;
  }
  auto& made = copy(*original, parent.get());
  made.name = name.str();
  // The template itself may be inactive.
  made.setActive(true);
  return made;
}

Routine RuntimeTemplateManager::makeLater(const ComponentClass* type, Live<Node> parent, Text name,
                                          Callback<Node&> completed) {
  // Parent, name and callback are taken by value, because the caller has returned by the time the
  // loading ends.
  auto loading = Archive::builtIn().loadAsync(fileOf(*type));
  co_await loading;
  completed(make(*type, loading->asset<Node>(), parent, name));
}

}  // namespace Kelvo
