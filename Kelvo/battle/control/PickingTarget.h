#pragma once
#include <optional>

#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Ray.h"

namespace Kelvo {

// An invisible box around an object that makes it selectable by touch.
class PickingTarget : public Component {
 public:
  ENUM(TargetType, Portal, NPCShop, NPC, Dungeon, Player);

  // Callbacks of the target's owner, which must be a component.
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
  static List<Live<PickingTarget>> RaycastAll(const Ray& ray);  // the nearest is first, the others are unordered
  std::optional<float> Raycast(const Ray& ray) const;  // distance to the hit; no value if it isn't hit or isn't valid

  Live<IHandler> handler;
  Vector3 center;  // relative to the object's position; the box doesn't rotate with the object
  Vector3 size;

  // Without an owner, these return "", NPC, false or zero.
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
  static inline List<Live<PickingTarget>> _pickingTargets = empty;  // all active targets
};

}  // namespace Kelvo
