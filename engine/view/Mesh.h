#pragma once
#include <memory>

#include "engine/view/Bounds.h"
#include "engine/view/Colour.h"
#include "TovakCoreLib/math/Vector2.h"

namespace engine {

class AssetFile;

// Triangle mesh, loaded from a file "x.mesh" or created at run time. All lists except `vertices` may be absent.
class Mesh : public Record {
 public:
  // Nodes that a vertex follows, as indices in `bones`, with their weights.
  struct Skin {
    int32_t bone0 = 0, bone1 = 0, bone2 = 0, bone3 = 0;
    float weight0 = 1, weight1 = 0, weight2 = 0, weight3 = 0;
    FIELDS(bone0, bone1, bone2, bone3, weight0, weight1, weight2, weight3)
  };
  // Node of the skeleton, with its transform in the bind pose.
  struct Bone {
    Text name;
    Vector3 pos, rot, scale = Vector3::one;  // rotation in degrees
    FIELDS(name, pos, rot, scale)
  };
  struct Part {
    List<int32_t> triangles = empty;  // three vertex indices for each triangle, clockwise as seen from outside
    FIELDS(triangles)
  };

  Text name = "";
  List<Vector3> vertices = empty, normals;
  List<Vector2> uvs;
  List<Colour> colours;
  List<Skin> skin;
  List<Bone> bones;
  List<Part> parts = empty;  // one for each material
  FIELDS(vertices, normals, uvs, colours, skin, bones, parts)

  // Copy that is drawn instead of the mesh itself, such as a blade of grass. It has its own scale, rotation around the
  // vertical axis, and position.
  struct Copy {
    Vector3 pos;
    float turn = 0;  // in radians
    Vector3 scale = Vector3::one;
  };
  List<Copy> copies;

  Bounds bounds;
  void measure();  // updates the bounds; call this after each change

  int changes = 0;
  bool isOnlyDrawn = false;               // clears the lists as soon as they are on the graphics card
  mutable std::shared_ptr<void> gpuCopy;  // managed by the painter
};

void loadMeshFile(AssetFile& file);         // loads ".mesh" files, in JSON or the format of bytesOfMesh()
std::string bytesOfMesh(const Mesh& mesh);  // binary format that loads many times faster than JSON

}  // namespace engine
