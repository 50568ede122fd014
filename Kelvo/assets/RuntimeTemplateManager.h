#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Makes objects from templates that come with the program, each named after the class it is for: "templates/Vehicle".
// A class without one gets a bare node.
class RuntimeTemplateManager : public Component {
 public:
  static RuntimeTemplateManager& instance();  // made on first use

  template <class T>
  static Live<T> getObject(Live<Node> parent, const Text& name) {
    return make(componentClass<T>(), load(componentClass<T>()), parent, name).template get<T>();
  }
  template <class T>
  static void getObjectAsync(Live<Node> parent, const Text& name, Callback<Live<T>> completed) {
    instance().start(instance().makeLater(&componentClass<T>(), parent, name, [completed](Node& made) {
      if (completed) completed(made.get<T>());
    }));
  }

 private:
  static Ref<Node> load(const ComponentClass& type);
  static Node& make(const ComponentClass& type, Ref<Node> original, Live<Node> parent, const Text& name);
  Routine makeLater(const ComponentClass* type, Live<Node> parent, Text name, Callback<Node&> completed);
};

}  // namespace Kelvo
