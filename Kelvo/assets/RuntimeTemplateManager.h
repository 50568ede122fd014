#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Creates objects from templates that come with the program. Each template is named after its component class, such as
// "templates/Vehicle". A class without a template gets an empty node.
class RuntimeTemplateManager : public Component {
 public:
  static RuntimeTemplateManager& instance();  // created on first use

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
