#pragma once
#include <functional>
#include <vector>

#include "engine/view/Renderer.h"
#include "Kelvo/Base.h"

// Changes the materials of one or more renderers. A material that they share with others is copied first.
namespace Kelvo::RendererHelper {

using Convert = std::function<Ref<Material>(const Ref<Material>&)>;
using Apply = std::function<void(Material&)>;

void ApplyMaterial(Renderer& renderer, const Convert& convert);  // replaces each material with the result
void ApplyMaterials(const std::vector<Live<Renderer>>& renderers, const Convert& convert);
void ApplyMaterials(const std::vector<Live<Renderer>>& renderers, const Apply& apply);
void ApplyMaterials(const std::vector<List<Asset<Material>>>& materialsList, const Apply& apply);
void ApplyMaterials(Node& model, const Convert& convert);
void ApplyMaterials(Node& model, const Apply& apply);

// Replaces each renderer of type T with the result.
template <class T>
void DoFilter(std::vector<Live<Renderer>>& renderers, const std::function<Live<T>(T&)>& function) {
  for (auto& renderer : renderers)
    if (auto* one = dynamic_cast<T*>(renderer.get())) renderer = function(*one);
}

// Returns a texture to render into, `scale` times the size of the screen, or null if it would be empty.
Ref<Texture> CreateRenderTarget(float scale);

}  // namespace Kelvo::RendererHelper
