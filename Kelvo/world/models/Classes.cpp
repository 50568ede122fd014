/*
 * Registers the component classes of the models, and ModelViewerHelper as a screen under the
 * prefix "ui/", all in one call.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/world/models/AddFaceToModel.h"
#include "Kelvo/world/models/Factory.h"
#include "Kelvo/world/models/ModelViewer.h"
#include "Kelvo/world/models/ModelViewerHelper.h"
#include "Kelvo/world/models/SkinnedMeshHolder.h"
#include "Kelvo/world/models/Vehicle.h"

namespace Kelvo {

void addModelClasses() {
  addScreens<ModelViewerHelper>("ui/");
  addComponents<AddFaceToModel, CombineMeshes, Factory, ModelViewer, SkinnedMeshHolder, Vehicle>();
}

}  // namespace Kelvo
