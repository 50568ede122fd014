/*
 * Applies a function to the materials of one renderer, of a list or of a whole model; it also
 * creates textures to render into.
 */
#include "Kelvo/effects/looks/RendererHelper.h"

#include "engine/view/Screen.h"

namespace Kelvo::RendererHelper {

void ApplyMaterial(Renderer& renderer, const Convert& convert) {
  // Empty slots are passed on as well, so convert must accept null.
  for (auto& material : renderer.materials) material = convert(material);
}

void ApplyMaterials(const std::vector<Live<Renderer>>& renderers, const Convert& convert) {
  for (auto& renderer : renderers)
    if (renderer) ApplyMaterial(*renderer, convert);
}

static void applyTo(const List<Asset<Material>>& materials, const Apply& apply) {
  for (auto& material : materials)
    if (material) apply(*material);
}

void ApplyMaterials(const std::vector<Live<Renderer>>& renderers, const Apply& apply) {
  for (auto& renderer : renderers)
    if (renderer) applyTo(renderer->ownMaterials(), apply);
}

void ApplyMaterials(const std::vector<List<Asset<Material>>>& materialsList, const Apply& apply) {
  for (auto& materials : materialsList) applyTo(materials, apply);
}

void ApplyMaterials(Node& model, const Convert& convert) { ApplyMaterials(model.getBelow<Renderer>(true), convert); }
void ApplyMaterials(Node& model, const Apply& apply) { ApplyMaterials(model.getBelow<Renderer>(true), apply); }

Ref<Texture> CreateRenderTarget(float scale) {
  auto size = screen.size() * scale;
  // Checked before the cast, which cuts off fractions: 1280 x 720 at a scale of 0.001 would be 1 x
  // 0, so the result is null.
  return size.x >= 1 && size.y >= 1 ? make<Texture>(int(size.x), int(size.y)) : nullptr;
}

}  // namespace Kelvo::RendererHelper
