/*
 * Limits particles to the rectangle of the mask above by writing that rectangle into the particle
 * material. Waking fills in the references that are still unset and clips once; after that each
 * change of the scroll view clips again.
 */
#include "Kelvo/ui/motion/UIParticleClip.h"

#include "engine/play/Particles.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(UIParticleClip)

void UIParticleClip::onWake() {
  if (auto particles = node().get<ParticleRenderer>(); !m_material && particles) m_material = particles->ownMaterial();
  if (!m_mask2D) m_mask2D = node().getAbove<Mask>();
  if (!m_scrollRect) m_scrollRect = node().getAbove<ScrollView>();
  m_scrollRect->onChanged.add(*this, [](UIParticleClip& self, const Vector2&) { self.clip(); });
  clip();
}

void UIParticleClip::clip() {
  if (!m_material || !m_mask2D) return;
  auto corners = Rect::of(m_mask2D->node()).worldCorners();
  // Corners 0 and 2 lie diagonally opposite each other, so four numbers describe the whole
  // rectangle in world space.
  m_material->set("_ClipRect", Colour{corners[0].x, corners[0].y, corners[2].x, corners[2].y});
  m_material->set("_UseClipRect", m_useClipRect);
}

}  // namespace Kelvo
