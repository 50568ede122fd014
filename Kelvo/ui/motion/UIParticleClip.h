#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Material.h"
#include "Kelvo/Base.h"

namespace engine {
class Mask;
}

namespace Kelvo {

// Cuts the particles of its node off where the list ends that they are in.
class UIParticleClip : public Component {
 public:
  Live<ScrollView> m_scrollRect;
  Live<Mask> m_mask2D;
  Ref<Material> m_material;
  float m_useClipRect = 1;
  FIELDS(m_scrollRect, m_mask2D, m_useClipRect)

  void onWake() override;

 private:
  void clip();
};

}  // namespace Kelvo
