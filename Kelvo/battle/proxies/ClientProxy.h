#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "Kelvo/world/models/Character.h"

namespace KelvoBattleLib {
struct DamageInfo;
}

namespace Kelvo {

class SkillUseHandler;

// The figure of anything that is displayed in the world: a unit, a pet, an NPC, a flag.
class ClientProxy : public Component {
 public:
  virtual float operateDist() const { return operateDist_; }  // distance within which the hero can use it
  virtual bool isOperatable() const { return false; }
  virtual uint64_t getUid() const = 0;
  virtual Vector3 getPos() const = 0;
  virtual Text getName() const = 0;
  // Lets the hero use it, such as talk or gather. Pass the quest and task that require it, or 0 and 0.
  virtual void operate(Monster& heroMon, SkillUseHandler& useHandler, int questId, int taskIdx);
  virtual void destroy() = 0;  // returns its resources to their pools, then destroys its node
  virtual Ref<Character> character() const { return character_; }
  virtual bool isMyTeam() const { return isMyTeam_; }
  virtual bool isUser() const { return false; }  // true for the player's hero
  virtual uint64_t starterId() const { return 0; }
  virtual void onHitEnemy(ClientProxy& /*defender*/, const DamageInfo& /*dmgInfo*/) {}
  FIELDS(named("operateDist", operateDist_))

 protected:
  float operateDist_ = 0;
  Ref<Character> character_;
  bool isMyTeam_ = false;
};

// Creates a figure from the template of its class, which also holds its settings. Without a template, adds the
// component to an empty node.
Component& createProxy(const ComponentClass& type, std::string name, Node& parent);
template <class T>
T& createProxy(std::string name, Node& parent) {
  return static_cast<T&>(createProxy(componentClass<T>(), std::move(name), parent));
}

}  // namespace Kelvo
