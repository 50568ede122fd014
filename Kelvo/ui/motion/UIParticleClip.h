#pragma once
#include "engine/scene/Node.h"
#include "engine/view/Material.h"
#include "Kelvo/Base.h"

namespace engine {
class Mask;
}

namespace Kelvo {

// Clips the particles of its node to the scroll view above.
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
