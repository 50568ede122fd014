#pragma once
#include <functional>
#include <vector>

#include "engine/view/Renderer.h"
#include "Kelvo/Base.h"

// Materials of one renderer or of several, which get copies of their own where they shared them.
namespace Kelvo::RendererHelper {

using Convert = std::function<Ref<Material>(const Ref<Material>&)>;
using Apply = std::function<void(Material&)>;

void ApplyMaterial(Renderer& renderer, const Convert& convert);  // puts the result in the place of each
void ApplyMaterials(const std::vector<Live<Renderer>>& renderers, const Convert& convert);
void ApplyMaterials(const std::vector<Live<Renderer>>& renderers, const Apply& apply);
void ApplyMaterials(const std::vector<List<Asset<Material>>>& materialsList, const Apply& apply);
void ApplyMaterials(Node& model, const Convert& convert);
void ApplyMaterials(Node& model, const Apply& apply);

// Puts the result in the place of each renderer of that kind.
template <class T>
void DoFilter(std::vector<Live<Renderer>>& renderers, const std::function<Live<T>(T&)>& function) {
  for (auto& renderer : renderers)
    if (auto* one = dynamic_cast<T*>(renderer.get())) renderer = function(*one);
}

// A picture of that share of the screen's size to draw into; none when nothing is left of it.
Ref<Texture> CreateRenderTarget(float scale);

}  // namespace Kelvo::RendererHelper
