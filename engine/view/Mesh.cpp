#include "engine/view/Mesh.h"

#include <cstring>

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

namespace {

// The binary form: the lists one after the other, each a count (-1 for none) and its elements as they stand in memory.
struct MeshBytes {
  std::string* out = nullptr;
  std::string_view in;

  void bytes(void* data, size_t size) {
    if (out) {
      out->append(static_cast<const char*>(data), size);
    } else {
      if (in.size() < size) throw Error("The mesh ends too early");
      std::memcpy(data, in.data(), size);
      in.remove_prefix(size);
    }
  }
  template <class T>
  bool count(List<T>& list, size_t least) {
    int32_t count = list.isNone() ? -1 : list.size();
    bytes(&count, sizeof count);
    if (!out) {
      if (count > 0 && in.size() / least < size_t(count)) throw Error("The mesh ends too early");
      list = nullptr;
      if (count >= 0) list.resize(count);
    }
    return count > 0;
  }
  template <class T>
  void plain(List<T>& list) {
    if (count(list, sizeof(T))) bytes(list.data(), sizeof(T) * size_t(list.size()));
  }
  void mesh(Mesh& mesh) {
    plain(mesh.vertices), plain(mesh.normals), plain(mesh.uvs), plain(mesh.colours), plain(mesh.skin);
    if (count(mesh.bones, 36))
      for (auto& bone : mesh.bones) {
        List<uint8_t> name = empty;
        if (out)
          for (char c : bone.name.view()) name.add(uint8_t(c));
        plain(name);
        if (!out) bone.name = std::string(name.begin(), name.end());
        for (auto* v : {&bone.pos, &bone.rot, &bone.scale}) bytes(v, sizeof *v);
      }
    if (count(mesh.parts, 4))
      for (auto& part : mesh.parts) plain(part.triangles);
  }
};

}  // namespace

std::string bytesOfMesh(Mesh& mesh) {
  std::string bytes = "M1";
  MeshBytes{.out = &bytes}.mesh(mesh);
  return bytes;
}

void loadMeshFile(AssetFile& file) {
  auto mesh = make<Mesh>();
  auto content = textOf(file.content());
  if (content.starts_with("M1"))
    MeshBytes{.in = content.substr(2)}.mesh(*mesh);
  else
    fromJson(content, *mesh);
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
