#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "Kelvo/world/models/Character.h"

namespace KelvoBattleLib {
struct DamageInfo;
}

namespace Kelvo {

class SkillUseHandler;

// Figure of anything in the world: a fighter, a pet, a shop keeper, a flag.
class ClientProxy : public Component {
 public:
  virtual float operateDist() const { return operateDist_; }  // from where the hero can use it
  virtual bool isOperatable() const { return false; }
  virtual uint64_t getUid() const = 0;
  virtual Vector3 getPos() const = 0;
  virtual Text getName() const = 0;
  // The hero does what one does with it. The quest's task that asks for it, or 0 and 0.
  virtual void operate(Monster& heroMon, SkillUseHandler& useHandler, int questId, int taskIdx);
  virtual void destroy() = 0;  // gives back what it borrowed, then destroys its node
  virtual Ref<Character> character() const { return character_; }
  virtual bool isMyTeam() const { return isMyTeam_; }
  virtual bool isUser() const { return false; }  // the hero
  virtual uint64_t starterId() const { return 0; }
  virtual void onHitEnemy(ClientProxy& /*defender*/, const DamageInfo& /*dmgInfo*/) {}
  FIELDS(named("operateDist", operateDist_))

 protected:
  float operateDist_ = 0;
  Ref<Character> character_;
  bool isMyTeam_ = false;
};

// A new figure, or a part of one, from the template of its class, where its makers set what it is like; a bare one
// without.
Component& createProxy(const ComponentClass& type, std::string name, Node& parent);
template <class T>
T& createProxy(std::string name, Node& parent) {
  return static_cast<T&>(createProxy(componentClass<T>(), std::move(name), parent));
}

}  // namespace Kelvo
