/*
 * Creates the figures shown in the world, from a template if their class has one, and holds the
 * fallback for figures that can't be used.
 */
#include "Kelvo/battle/proxies/ClientProxy.h"

#include "engine/scene/Template.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(ClientProxy)

void ClientProxy::operate(Monster&, SkillUseHandler&, int, int) {
  Logger::warning(format("ClientProxy.Operate is not overriden. {0}", type().name));
}

Component& createProxy(const ComponentClass& type, std::string name, Node& parent) {
  auto original = loadTemplate(format("Templates/{0}", type.name));
  auto& node = original ? copy(*original, &parent) : create(name, &parent);
  node.name = std::move(name);
  node.setActive(true);
  // Compares the exact class, so a derived component in the template isn't taken for it.
  for (auto* component : node.components())
    if (&component->type() == &type) return *component;
  return node.add(type);
}

}  // namespace Kelvo
