#pragma once
#include <memory>

#include "engine/view/Bounds.h"
#include "engine/view/Colour.h"
#include "TovakCoreLib/math/Vector2.h"

namespace engine {

class AssetFile;

// A surface of triangles, from a file "x.mesh" or built at run time. Lists other than the vertices may be absent.
class Mesh : public Record {
 public:
  // The nodes that a vertex follows, by their places in `bones`, and how much it follows each.
  struct Skin {
    int32_t bone0 = 0, bone1 = 0, bone2 = 0, bone3 = 0;
    float weight0 = 1, weight1 = 0, weight2 = 0, weight3 = 0;
    FIELDS(bone0, bone1, bone2, bone3, weight0, weight1, weight2, weight3)
  };
  // A node of the skeleton, where it stood when the vertices were placed.
  struct Bone {
    Text name;
    Vector3 pos, rot, scale = Vector3::one;  // the turn in degrees
    FIELDS(name, pos, rot, scale)
  };
  struct Part {
    List<int32_t> triangles = empty;  // three vertices for each, seen clockwise from outside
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

  // One of many that are drawn in place of the mesh, as blades of grass are: sized, turned about the vertical and
  // moved.
  struct Copy {
    Vector3 pos;
    float turn = 0;  // in radians
    Vector3 scale = Vector3::one;
  };
  List<Copy> copies;

  Bounds bounds;
  void measure();  // after anything has changed

  int changes = 0;
  bool isOnlyDrawn = false;              // nobody reads its lists: they go as soon as the graphics card has them
  mutable std::shared_ptr<void> onCard;  // its copy on the graphics card, which belongs to who draws
};

void loadMeshFile(AssetFile& file);         // the loader of ".mesh", which is JSON or what bytesOfMesh makes
std::string bytesOfMesh(const Mesh& mesh);  // many times as fast to load

}  // namespace engine
