#include "engine/view/Mesh.h"

#include "engine/assets/Archive.h"
#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/util/JsonForms.h"

namespace engine {

RECORDS(Mesh::Skin, Mesh::Bone, Mesh::Part, Mesh)

void Mesh::measure() {
  ++changes;
  if (vertices.isEmpty()) {
    bounds = {};
    return;
  }
  auto low = vertices.first(), high = low;
  for (auto& vertex : vertices) {
    low = Vector3::Min(low, vertex);
    high = Vector3::Max(high, vertex);
  }
  bounds = Bounds::between(low, high);
}

void loadMeshFile(AssetFile& file) {
  auto mesh = make<Mesh>();
  fromJson(textOf(file.content()), *mesh);
  mesh->name = file.title();
  // Who draws doesn't look.
  for (int size : {mesh->normals.size(), mesh->uvs.size(), mesh->colours.size(), mesh->skin.size()})
    if (size != 0 && size != mesh->vertices.size()) throw Error("Lists of the mesh have different sizes");
  for (auto& part : mesh->parts) {
    if (part.triangles.size() % 3) throw Error("A triangle of the mesh isn't complete");
    for (int vertex : part.triangles) mesh->vertices[vertex];
  }
  for (auto& skin : mesh->skin)
    for (int bone : {skin.bone0, skin.bone1, skin.bone2, skin.bone3}) mesh->bones[bone];
  mesh->measure();
  file.add(mesh);
}

}  // namespace engine
