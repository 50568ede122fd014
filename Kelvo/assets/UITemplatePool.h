#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

// Copies of often used templates, ready to be taken. A pool has the number of its template.
//
// Who takes a copy keeps it, and destroys it with his screen; the pool makes up for that.
class UITemplatePool : public Module<UITemplatePool> {
 public:
  static constexpr int POOL_GROW_SIZE_MIN = 3;
  static const ResourcePath& GetItemPath();  // the pop-up that shows what was won

  // Mark on every copy, with its pool.
  class UIPooledObject : public Component {
   public:
    Callback<Node&> onCollected;  // of who took it
    int poolId = 0;
  };

  virtual bool isPoolObject(const Node& original) const;
  virtual int GetID(const Node& original) const;
  int GetID(const ResourcePath& path) const;  // -1 when it has none
  Live<Node> getPoolObject(const Node& original, Live<Node> parent);
  virtual Live<Node> getPoolObject(int poolId, Live<Node> parent);  // none when there is no such pool
  bool Reserve(const ResourcePath& path, int count);                // false when nothing was made
  bool Reserve(int poolId, int count);
  bool releasePoolObject(Node& copy);  // false for what belongs to no pool, which is destroyed
  void Collect(Node& copy);            // takes it from who has it; it stands below the pool then, and is on
  void collectPool();                  // replaces what was destroyed

  Routine Init() override;

 private:
  struct Pool : Object {
    ResourcePath path;
    Ref<Node> original;  // another load might bring one with another number
    List<Live<Node>> idle = empty, used = empty;
  };
  void grow(Pool& pool, int count);
  void putToRest(Node& copy);
  Dict<int, Ref<Pool>> pools_ = empty;
};

}  // namespace Kelvo
