#include "Kelvo/assets/UITemplatePool.h"

namespace Kelvo {

bool UITemplatePool::isPoolObject(const Node&) const { return {}; }
int UITemplatePool::GetID(const Node&) const { return {}; }
int UITemplatePool::GetID(const ResourcePath&) const { return {}; }
Live<Node> UITemplatePool::getPoolObject(const Node&, Live<Node>) { return {}; }
Live<Node> UITemplatePool::getPoolObject(int, Live<Node>) { return {}; }
bool UITemplatePool::Reserve(const ResourcePath&, int) { return {}; }
bool UITemplatePool::releasePoolObject(Node&) { return {}; }
void UITemplatePool::collectPool() {}
Routine UITemplatePool::Init() { co_return; }

}  // namespace Kelvo
