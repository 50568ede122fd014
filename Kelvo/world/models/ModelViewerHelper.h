#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The stage on which windows show their models, far away from any field.
class ModelViewerHelper : public Component {
 public:
  Live<Camera> viewerCamera;
  Live<Node> modelPos;  // parent of the model; rotated to turn it
  Live<TimelinePlayer> director;
  FIELDS(viewerCamera, modelPos, director)

  void plain(Node& node);
};

}  // namespace Kelvo
