#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

// Pools of ready-made copies of frequently used templates. The id of a pool is that of its template.
//
// A copy belongs to the screen that takes it, and may be destroyed with it. The pool replaces destroyed copies.
class UITemplatePool : public Module<UITemplatePool> {
 public:
  static constexpr int POOL_GROW_SIZE_MIN = 3;
  static const ResourcePath& GetItemPath();  // template of the pop-up for received items

  // Component of every copy, with the id of its pool.
  class UIPooledObject : public Component {
   public:
    Callback<Node&> onCollected;  // set by the owner; called when the copy is taken back
    int poolId = 0;
  };

  virtual bool isPoolObject(const Node& original) const;
  virtual int GetID(const Node& original) const;
  int GetID(const ResourcePath& path) const;  // -1 if the template has no pool
  Live<Node> getPoolObject(const Node& original, Live<Node> parent);
  virtual Live<Node> getPoolObject(int poolId, Live<Node> parent);  // null if there is no such pool
  bool Reserve(const ResourcePath& path, int count);                // returns false if no copy was created
  bool Reserve(int poolId, int count);
  bool releasePoolObject(Node& copy);  // returns false if the node belongs to no pool, and destroys it
  void Collect(Node& copy);            // takes the copy from its owner, and makes it an active child of the pool
  void collectPool();                  // replaces destroyed copies

  Routine Init() override;

 private:
  struct Pool : Object {
    ResourcePath path;
    Ref<Node> original;  // kept, since loading it again might return a template with another id
    List<Live<Node>> idle = empty, used = empty;
  };
  void grow(Pool& pool, int count);
  void returnToPool(Node& copy);
  Dict<int, Ref<Pool>> pools_ = empty;
};

}  // namespace Kelvo
