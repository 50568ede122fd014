#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Ray.h"

namespace Kelvo {

// An unseen box around something that a finger can pick.
class PickingTarget : public Component {
 public:
  ENUM(TargetType, Portal, NPCShop, NPC, Dungeon, Player);

  // Callbacks of the target's owner; a component.
  struct IHandler {
    virtual ~IHandler() = default;
    virtual Text getTagName() const = 0;
    virtual TargetType getTargetType() const = 0;
    virtual void onClick() = 0;
    virtual bool isValid() const = 0;
    virtual Vector3 getTagPos() const = 0;
    virtual Vector3 getTagAddPos() const = 0;
    virtual void onPicked(bool show) = 0;
  };

  static PickingTarget& AddTo(Node& object, const Vector3& center, const Vector3& size, Live<IHandler> handler);
  static List<Live<PickingTarget>> RaycastAll(const Ray& ray);  // the nearest first, the others in any order
  std::optional<float> Raycast(const Ray& ray) const;           // how far away it is hit, if it may be picked

  Live<IHandler> handler;
  Vector3 center;  // from the object's place; the box isn't turned with it
  Vector3 size;

  // Without an owner: "", an NPC, false, zero.
  Text getTagName() const { return handler ? handler->getTagName() : Text(""); }
  TargetType getTargetType() const { return handler ? handler->getTargetType() : TargetType::NPC; }
  bool isValid() const { return handler && handler->isValid(); }
  Vector3 getTagPos() const { return handler ? handler->getTagPos() : Vector3(); }
  Vector3 getTagAddPos() const { return handler ? handler->getTagAddPos() : Vector3(); }
  void onClick() {
    if (handler) handler->onClick();
  }
  void onPicked(bool show) {
    if (handler) handler->onPicked(show);
  }

  void onEnable() override;
  void onDisable() override;

 private:
  static inline List<Live<PickingTarget>> _pickingTargets = empty;  // that are switched on
};

}  // namespace Kelvo
