#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A pool of reusable copies of one template.
class TemplatePool : public Component {
 public:
  static TemplatePool& Create(Node& original, int size);
  void Init(Node& original, int size);
  Node& Get();
  void Pool(Node& copy);  // returns the copy to the pool
  void IncCapacity(int size);

 private:
  void returnToPool(Node& copy);
  List<Live<Node>> pool_ = empty;
  Ref<Node> template_;
};

}  // namespace Kelvo
