/*
 * Draws each particle of the node's Particles as a rotated quad. Everything is derived anew from
 * the particle's start, velocity and age, so drawing keeps no state of its own.
 */
#include "engine/ui/ParticleImage.h"

#include <cmath>

#include "engine/play/Particles.h"
#include "engine/ui/Pen.h"
#include "engine/view/Material.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace engine {

void ParticleImage::draw(Pen& pen) {
  auto particles = node().get<Particles>();
  if (!particles) return;
  auto picture = material ? material->get<Material::Picture>(Material::mainPicture).texture : nullptr;
  for (auto& particle : particles->particles()) {
    auto way = particle.start + particle.velocity * particle.age;
    // The fall is added after the conversion to local space, so it follows the axes of the canvas
    // even for particles in the world.
    Vector2 at = (particles->inWorld ? node().toLocal(way) : way) + particles->fallOf(particle);
    Vector2 size = particles->sizeOf(particle) / 2;
    float turn = particle.turn * MathHelper::Deg2Rad, c = std::cos(turn), s = std::sin(turn);
    // Half axes of the quad: a turn of 90 degrees points x up and y left.
    auto x = Vector2(c, s) * size.x, y = Vector2(-s, c) * size.y;
    auto shown = colour * particles->colourOf(particle);
    // Without a material picture, a particle becomes a soft spot.
    pen.shape(picture ? picture.get() : &softSpot(), std::array<Pen::Corner, 4>{{{at - x - y, {0, 0}, shown},
                                                                                 {at - x + y, {0, 1}, shown},
                                                                                 {at + x + y, {1, 1}, shown},
                                                                                 {at + x - y, {1, 0}, shown}}});
  }
}

}  // namespace engine
