/*
 * Builds simple coloured placeholders for units and vehicles. The root gets an AnimationPlayer and
 * the marker component, and a child holds the visible shape, so that its scale doesn't affect the
 * root.
 */
#include "Kelvo/world/models/StandInModel.h"

#include <algorithm>
#include <cmath>

#include "engine/play/AnimationPlayer.h"
#include "engine/view/StandIn.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace Kelvo {

// Returns a bright colour that depends on the name.
static Colour colourOf(std::string_view name) {
  // This is the FNV-1a hash; the unsigned product is meant to wrap around.
  uint32_t sum = 2166136261u;
  for (char letter : name) sum = (sum ^ uint8_t(letter)) * 16777619u;
  float hue = float(sum % 360) / 60;
  float light = 0.95f - 0.1f * float(sum / 360 % 4);
  // Computes one colour channel from the hue, which runs from 0 to just below 6. With hue 0 and
  // light 0.95, the channels are 0.95, 0.35 and 0.35, a red.
  auto part = [=](float shift) {
    float place = std::fmod(shift + hue, 6.f);
    return light - 0.6f * std::clamp(std::min(place, 4 - place), 0.f, 1.f);
  };
  return {part(5), part(3), part(1), 1};
}

Node& StandInModel::create(const ChrData& data) {
  auto& root = engine::create(std::string(data.id.rtype()));
  root.add<AnimationPlayer>();
  root.add<StandInModel>();
  auto& body = engine::create("StandIn", &root);
  addStandIn(body, StandIn::Unit, colourOf(data.id.rtype()));
  float height = data.model().hudHeight;
  body.setScale(Vector3::one * (height > 0 ? height : 1.5f));
  return root;
}

Node& StandInModel::create(const VehicleData& data, Node& parent) {
  // The height also places the rider: the link node sits at 0.9 minus linkPos, so adding linkPos
  // again gives the top.
  constexpr Vector3 size{0.6f, 0.9f, 1.7f};
  auto& root = engine::create(data.id.str(), &parent);
  root.add<AnimationPlayer>();
  root.add<StandInModel>();
  auto& body = engine::create("StandIn", &root);
  addStandIn(body, StandIn::Object, colourOf(data.id));
  body.setScale(size);
  // The rider sits on top, regardless of the bone's position in the real model.
  engine::create(data.linkbone.str(), &root).setPos(Vector3(0, size.y, 0) - data.linkPos);
  return root;
}

}  // namespace Kelvo
