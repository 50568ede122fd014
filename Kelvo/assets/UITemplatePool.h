#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

// Copies of often used templates, ready to be taken. A pool has the number of its template.
class UITemplatePool : public Module<UITemplatePool> {
 public:
  // On every copy.
  class UIPooledObject : public Component {
   public:
    Callback<Node&> onCollected;  // of who took it
    int poolId = 0;
  };

  virtual bool isPoolObject(const Node& original) const;
  virtual int GetID(const Node& original) const;
  int GetID(const ResourcePath& path) const;  // -1 when it has none
  Live<Node> getPoolObject(const Node& original, Live<Node> parent);
  virtual Live<Node> getPoolObject(int poolId, Live<Node> parent);
  bool Reserve(const ResourcePath& path, int count);
  bool releasePoolObject(Node& copy);
  void collectPool();  // replaces what was destroyed

  Routine Init() override;
};

}  // namespace Kelvo
