#include "engine/view/Mesh.h"

#include <algorithm>
#include <cstring>
#include <numbers>

#include "engine/assets/Archive.h"
#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/util/Json.h"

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
  if (copies.isEmpty()) return;
  // Covers every rotation of the copies.
  float reach = std::max({-low.x, -low.z, high.x, high.z, 0.f}) * std::numbers::sqrt2_v<float>;
  auto box = [&](const Copy& copy) {
    float wide = reach * std::max(copy.scale.x, copy.scale.z);
    return Bounds::between(copy.pos + Vector3(-wide, low.y * copy.scale.y, -wide),
                           copy.pos + Vector3(wide, high.y * copy.scale.y, wide));
  };
  bounds = box(copies.first());
  for (auto& copy : copies) bounds = bounds.with(box(copy));
}

namespace {

constexpr std::string_view binaryMark = "M1";

// Writes a mesh to `out`, or reads it from `in`. After the mark, the binary format contains all lists, each as a count
// (-1 if absent) followed by its elements as they are in memory.
struct MeshBytes {
  std::string* out = nullptr;
  std::string_view in;

  void mesh(Mesh& mesh) {
    plain(mesh.vertices);
    plain(mesh.normals);
    plain(mesh.uvs);
    plain(mesh.colours);
    plain(mesh.skin);
    if (count(mesh.bones, sizeof(int32_t) + 3 * sizeof(Vector3)))
      for (auto& bone : mesh.bones) {
        auto letters = bone.name.view();
        List<char> name(letters.begin(), letters.end());
        plain(name);
        if (!out) bone.name = std::string_view(name.data(), size_t(name.size()));
        for (auto* place : {&bone.pos, &bone.rot, &bone.scale}) bytes(place, sizeof *place);
      }
    if (count(mesh.parts, sizeof(int32_t)))
      for (auto& part : mesh.parts) plain(part.triangles);
  }

 private:
  void bytes(void* data, size_t size) {
    if (out) {
      out->append(static_cast<const char*>(data), size);
    } else {
      if (in.size() < size) throw Error("The mesh ends too early");
      std::memcpy(data, in.data(), size);
      in.remove_prefix(size);
    }
  }
  // Reads or writes the size of a list, and returns whether elements follow. `minSize` is their minimum size in bytes:
  // a count that exceeds the file is refused before any memory is allocated.
  template <class T>
  bool count(List<T>& list, size_t minSize) {
    int32_t count = list.isAbsent() ? -1 : list.size();
    bytes(&count, sizeof count);
    if (out) return count > 0;
    if (count < -1) throw Error("A list of the mesh has a negative size");
    list = nullptr;
    if (count < 0) return false;
    if (in.size() / minSize < size_t(count)) throw Error("The mesh ends too early");
    list.resize(count);
    return count > 0;
  }
  template <class T>
  void plain(List<T>& list) {
    static_assert(std::is_trivially_copyable_v<T>);
    if (count(list, sizeof(T))) bytes(list.data(), sizeof(T) * size_t(list.size()));
  }
};

}  // namespace

std::string bytesOfMesh(const Mesh& mesh) {
  std::string bytes(binaryMark);
  MeshBytes{.out = &bytes}.mesh(const_cast<Mesh&>(mesh));  // isn't modified by writing
  return bytes;
}

void loadMeshFile(AssetFile& file) {
  auto mesh = make<Mesh>();
  auto content = textOf(file.content());
  if (content.starts_with(binaryMark)) {
    MeshBytes reader{.in = content.substr(binaryMark.size())};
    reader.mesh(*mesh);
    if (!reader.in.empty()) throw Error("Unexpected data after the end of the mesh");
  } else {
    fromJson(content, *mesh);
  }
  mesh->name = file.title();
  // The painter doesn't check sizes and indices, so check them here.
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
