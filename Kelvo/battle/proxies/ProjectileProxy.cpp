#include "Kelvo/battle/proxies/ProjectileProxy.h"

namespace Kelvo {

Live<ProjectileProxy> ProjectileProxy::createProjectile(WorldProxy&, Ref<Projectile>) { return {}; }
void ProjectileProxy::onFired() {}
void ProjectileProxy::onEvent(std::string_view, const SkillTarget&) {}
void ProjectileProxy::destroy(bool) {}
EffectPlace ProjectileProxy::getSpawnArgs(const Text&) const { return {}; }
Vector3 ProjectileProxy::soundPos() const { return {}; }
uint64_t ProjectileProxy::starterId() const { return {}; }

}  // namespace Kelvo
