/*
 * Draws triangle meshes with one GL shader program per painter. gpuCopyOf() uploads a mesh and
 * keeps the result in it until its change count moves, and MaterialLook reduces a material to
 * plain numbers that paint() passes on as uniforms. setCamera() must come before paint(): it
 * uploads the camera, fog, tone and lights that the following draws share, and fills lightLayers_,
 * from which paint() picks the lights of each mesh. Uniforms keep their values between draws, so
 * paint() sets again what differs from mesh to mesh.
 */
#include "engine/view/gl/MeshPainter.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

#include "engine/view/Light.h"
#include "engine/view/Screen.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace engine {

namespace {

// The constructor puts this in front of both shaders, so the same code lights vertices or pixels.
// The w of lightPlaces is 0 for a direction and 1 for a position, and only positions fade. The
// fading is squared: half the range leaves 0.5 * 0.5 = 0.25, before the cone of a spot. A mask of
// 0 ends the loop at once and leaves the ambient light.
constexpr auto lighting = R"(
uniform bool coarse;  // lights only the vertices
uniform highp int lights;  // bit mask of the lights that affect this mesh
uniform vec4 ambient, lightPlaces[4], lightWays[4], lightColours[4];

vec3 lightAt(vec3 place, vec3 n) {
  vec3 light = ambient.rgb * (1.0 + 0.35 * n.y);
  for (int i = 0; lights >> i > 0; ++i) {
    if ((lights & (1 << i)) == 0) continue;
    vec3 way = lightPlaces[i].xyz - place * lightPlaces[i].w;
    float far = length(way), strength = 1.0;
    way /= max(far, 1e-4);
    if (lightPlaces[i].w > 0.5) {
      strength = clamp(1.0 - far / lightColours[i].w, 0.0, 1.0);
      strength *= strength * smoothstep(lightWays[i].w, lightWays[i].w + 0.05, dot(-way, lightWays[i].xyz));
    }
    light += lightColours[i].rgb * strength * max(dot(n, way), 0.0);
  }
  return light;
}
)";

// A vertex is first placed as a copy, then shaped as grass, then moved by its bones or the model
// matrix. With clump (25, 20), vertex 45 of instance 2 belongs to copy 2 * 25 + 45 / 20 = 52.
// Surplus copies get a depth of 2, outside the clip volume, so their triangles vanish. Normals are
// multiplied by the products of the other two scales, which keeps them perpendicular without a
// division. grow() takes its random numbers from the position, so the corners of a blade must
// share one.
constexpr auto vertexShader = R"(
uniform mat4 viewProjection, model;
uniform bool skinned;
uniform int grass;  // 1: complete blades, 2: blades that this shader shapes
uniform float wind;  // time in seconds
uniform int copies;  // number of copies; 0 draws the mesh itself
uniform ivec2 clump;  // copies per instance, and vertices per copy
uniform highp sampler2D copyPlaces;  // two texels per copy
layout(std140) uniform Bones { mat4 bones[200]; };
in vec3 pos;
in vec3 normal;
in vec2 uv;
in vec4 tint;
in vec4 joints;
in vec4 weights;
out vec3 place;
out vec3 up;
out vec2 at;
out vec4 paint;
out vec3 light;

// Shapes a blade of grass. uv tells its corners apart: x from side to side, y from the tip to the root.
void grow(inout vec3 spot, inout vec3 ahead) {
  float chance = fract(sin(dot(spot, vec3(12.99, 78.23, 53.54))) * 43758.55), turn = chance * 6.2832;
  float height = 1.0 - uv.y, tall = 0.16 + 0.34 * fract(chance * 17.0);
  float side = 0.05 * uv.y * (1.0 - 2.0 * uv.x), over = 0.25 * fract(chance * 29.0) * height * height;
  float gust = sin(wind * 1.6 + spot.x * 0.35 + spot.z * 0.2) + 0.5 * sin(wind * 2.9 + spot.x * 0.8);
  spot += vec3(chance, 0.0, chance) + vec3(0.1, 0.0, 0.05) * gust * height * height;
  spot += vec3(sin(turn) * side + cos(turn) * over, tall * height, cos(turn) * side - sin(turn) * over);
  ahead = vec3(-cos(turn), over, sin(turn));
}

void main() {
  vec3 spot = pos, ahead = normal;
  if (copies > 0) {
    int copy = gl_InstanceID * clump.x + gl_VertexID / clump.y;
    if (copy >= copies) {  // the last instance may have fewer copies
      gl_Position = vec4(0.0, 0.0, 2.0, 1.0);
      return;
    }
    int row = textureSize(copyPlaces, 0).x / 2;
    ivec2 texel = ivec2(copy % row * 2, copy / row);
    vec4 stand = texelFetch(copyPlaces, texel, 0);
    vec3 size = texelFetch(copyPlaces, texel + ivec2(1, 0), 0).xyz;
    float s = sin(stand.w), c = cos(stand.w);
    mat3 turn = mat3(c, 0.0, -s, 0.0, 1.0, 0.0, s, 0.0, c);
    spot = stand.xyz + turn * (spot * size);
    ahead = turn * (ahead * size.yzx * size.zxy);
  }
  if (grass == 2) grow(spot, ahead);
  mat4 to = model;
  if (skinned)
    to = bones[int(joints.x)] * weights.x + bones[int(joints.y)] * weights.y + bones[int(joints.z)] * weights.z +
         bones[int(joints.w)] * weights.w;
  vec4 world = to * vec4(spot, 1.0);
  place = world.xyz;
  up = mat3(to) * ahead;
  at = uv;
  paint = tint;
  if (grass > 0) {
    up = mat3(to) * vec3(0.0, 1.0, 0.0) + 0.3 * up;  // lit like the ground, on both sides
    paint.rgb *= mix(vec3(0.52, 0.7, 0.29), vec3(0.23, 0.37, 0.14), uv.y);
  }
  light = coarse ? lightAt(place, length(up) > 0.0 ? normalize(up) : vec3(0.0, 1.0, 0.0)) : vec3(0.0);
  gl_Position = viewProjection * world;
}
)";

// Fog comes last, so that distant pixels end in the pure fog colour. At a look.w of 0.5, a grain
// of 0.45 is discarded, 0.55 belongs to the orange edge and 0.6 stays as it is. With a rim light,
// lit values above 0.6 are squeezed below 0.9, which leaves room for the glow: 1.0 becomes 0.6 +
// 0.3 * (1 - exp(-1)), about 0.79.
constexpr auto pixelShader = R"(
uniform sampler2D picture, mask, pattern;
uniform vec4 colour, maskPart, patternPart;
uniform vec4 pictureWay[2];  // axes and origin of the texture
uniform vec4 look;  // lit, grey, masked, dissolved
uniform vec4 glow, rimGlow;  // light added everywhere and at the outline; their alpha multiplies the opacity there
uniform vec4 tone, toneRate;  // see BattleShaderSetting
uniform vec4 toneRange;
uniform vec3 eyePos;
uniform vec4 fog, fogColour;
in vec3 place;
in vec3 up;
in vec2 at;
in vec4 paint;
in vec3 light;
out vec4 result;

float noise(vec3 p) { return fract(sin(dot(floor(p * 24.0), vec3(12.99, 78.23, 37.72))) * 43758.55); }

void main() {
  vec2 spot = at.x * pictureWay[0].xy + at.y * pictureWay[0].zw + pictureWay[1].xy;
  vec4 mixed = texture(picture, spot) * colour * paint;
#ifdef PICTURES
  if (look.z > 0.5) mixed *= texture(mask, at * maskPart.zw + maskPart.xy);
#endif
  if (look.w > 0.0) {
    float grain = noise(place);
#ifdef PICTURES
    if (patternPart.z != 0.0) grain = texture(pattern, at * patternPart.zw + patternPart.xy).r;
#endif
    float left = grain - look.w;
    if (left < 0.0) discard;
    if (left < 0.08) mixed.rgb = vec3(1.0, 0.7, 0.3);
  }
  vec3 n = length(up) > 0.0 ? normalize(up) : vec3(0.0, 1.0, 0.0);
  vec3 view = normalize(eyePos - place);
  if (look.x > 0.5) mixed.rgb *= coarse ? light : lightAt(place, n);
  if (look.x > 0.5 && rimGlow.rgb != vec3(0.0))  // or pale figures would be white without any shading
    mixed.rgb = min(mixed.rgb, 0.6) + 0.3 * (1.0 - exp(min(0.6 - mixed.rgb, 0.0) / 0.4));
  float rim = 1.0 - abs(dot(n, view));
  mixed.rgb += glow.rgb + rim * rim * rimGlow.rgb * (1.0 - 0.8 * clamp(mixed.rgb, 0.0, 1.0));
  mixed.a *= mix(glow.a, rimGlow.a, rim * rim);
  mixed.rgb = mix(mixed.rgb, vec3(dot(mixed.rgb, vec3(0.3, 0.59, 0.11))), look.y);
  if (tone.a > 0.0) {
    float bright = clamp(dot(mixed.rgb, toneRate.rgb), toneRange.x, toneRange.y);
    mixed.rgb = mix(mixed.rgb, tone.rgb, tone.a * (1.0 - bright));
  }
  float mist = clamp((length(eyePos - place) - fog.x) * fog.y, 0.0, 1.0);
  mixed.rgb = mix(mixed.rgb, fogColour.rgb, mist);
  result = mixed;
}
)";

struct Vertex {
  float pos[3], normal[3], uv[2];
  std::array<uint8_t, 4> colour;
  uint8_t joints[4];
  float weights[4];
};

// Graphics cards are slow with many small instances, so each instance contains several copies of a small mesh.
constexpr int verticesOfInstance = 512, copiesInRow = 512;

// What paint() needs of a mesh once it is uploaded. The counts are kept here because clearLists()
// may empty the lists of the mesh right afterwards.
struct GpuMesh {
  explicit GpuMesh(const Mesh& mesh);
  int changes;
  GpuObject array{GpuObject::Array}, vertices{GpuObject::Buffer}, order{GpuObject::Buffer};
  std::vector<std::pair<int, int>> parts;  // first index and number of indices of each part
  std::vector<Transform> toBones;          // from the mesh to the space of each bone
  int copies, corners;
  int clump = 1;  // copies per instance
  std::optional<GpuObject> places;

 private:
  void takePlaces(const Mesh& mesh);
};

// Computes smooth normals from the triangles of a mesh that has no normals.
std::vector<Vector3> normalsOf(const Mesh& mesh) {
  std::vector<Vector3> normals(size_t(mesh.vertices.size()));
  for (auto& part : mesh.parts)
    for (int i = 0; i + 2 < part.triangles.size(); i += 3) {
      int a = part.triangles[i], b = part.triangles[i + 1], c = part.triangles[i + 2];
      // The cross product grows with the area, so large triangles count more in the sum. The
      // shaders normalize the result, and use straight up if it is zero.
      auto across = Vector3::Cross(mesh.vertices[b] - mesh.vertices[a], mesh.vertices[c] - mesh.vertices[a]);
      for (int corner : {a, b, c}) normals[size_t(corner)] += across;
    }
  return normals;
}

GpuMesh::GpuMesh(const Mesh& mesh) : changes(mesh.changes), copies(mesh.copies.size()), corners(mesh.vertices.size()) {
  // As many copies as fit into 512 vertices: 20 corners give 25 copies, and 600 corners give 0,
  // which is raised to 1. The test keeps the upper limit of clamp() from falling below the lower
  // one.
  if (copies > 0) clump = std::clamp(verticesOfInstance / std::max(corners, 1), 1, copies);
  std::vector<Vertex> list(size_t(mesh.vertices.size()));
  auto found = mesh.normals.isEmpty() ? normalsOf(mesh) : std::vector<Vector3>();
  for (int i = 0; i < mesh.vertices.size(); ++i) {
    auto& vertex = list[size_t(i)];
    auto pos = mesh.vertices[i], normal = found.empty() ? mesh.normals[i] : found[size_t(i)];
    auto uv = mesh.uvs.get(i);
    auto skin = mesh.skin.get(i);
    // Keeps bone numbers within the 200 matrices of the shader's Bones block.
    auto joint = [](int bone) { return uint8_t(std::clamp(bone, 0, 199)); };
    vertex = {{pos.x, pos.y, pos.z},
              {normal.x, normal.y, normal.z},
              {uv.x, 1 - uv.y},
              packed(mesh.colours.get(i)),
              {joint(skin.bone0), joint(skin.bone1), joint(skin.bone2), joint(skin.bone3)},
              {skin.weight0, skin.weight1, skin.weight2, skin.weight3}};
  }
  // Same order as mesh.bones, because setBones() uses one index for both.
  for (auto& bone : mesh.bones)
    toBones.push_back(Transform::of(bone.pos, Quaternion::Euler(bone.rot), bone.scale).inverse());
  // Repeats the vertex one copy earlier, so that vertex k of copy j is at j * corners + k. The
  // shader divides by the number of corners to find the copy.
  for (int i = corners; i < corners * clump; ++i) list.push_back(list[size_t(i - corners)]);
  std::vector<int32_t> triangles;
  // The indices of a part stay together over the whole clump, so that one draw call covers them.
  // With 4 corners and a clump of 2, the part 0, 1, 2 becomes 0, 1, 2, 4, 5, 6.
  for (auto& part : mesh.parts) {
    parts.emplace_back(int(triangles.size()), part.triangles.size() * clump);
    for (int i = 0; i < clump; ++i)
      for (int corner : part.triangles) triangles.push_back(corner + i * corners);
  }
  // The vertex array must be bound first, since it remembers the index buffer and attributes set
  // while it is bound. paint() then binds only the array.
  gl.BindVertexArray(array.id());
  gl.BindBuffer(GL_ARRAY_BUFFER, vertices.id());
  gl.BufferData(GL_ARRAY_BUFFER, GLsizeiptr(list.size() * sizeof(Vertex)), list.data(), GL_STATIC_DRAW);
  gl.BindBuffer(GL_ELEMENT_ARRAY_BUFFER, order.id());
  gl.BufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(triangles.size() * sizeof(int32_t)), triangles.data(),
                GL_STATIC_DRAW);
  // The numbers follow the order of the attribute names in the constructor of MeshPainter.
  attribute<Vertex>(0, 3, GL_FLOAT, false, offsetof(Vertex, pos));
  attribute<Vertex>(1, 3, GL_FLOAT, false, offsetof(Vertex, normal));
  attribute<Vertex>(2, 2, GL_FLOAT, false, offsetof(Vertex, uv));
  attribute<Vertex>(3, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, colour));
  attribute<Vertex>(4, 4, GL_UNSIGNED_BYTE, false, offsetof(Vertex, joints));
  attribute<Vertex>(5, 4, GL_FLOAT, false, offsetof(Vertex, weights));
  if (copies > 0) takePlaces(mesh);
}

// Stores two texels per copy, first position and turn, then scale, in rows of 1024 texels. Copy
// 700 is in row 1 at texel (700 - 512) * 2 = 376, where the shader looks for it.
void GpuMesh::takePlaces(const Mesh& mesh) {
  int rows = (copies + copiesInRow - 1) / copiesInRow;
  std::vector<std::array<float, 8>> texels(size_t(copiesInRow * rows));
  for (int i = 0; i < copies; ++i) {
    auto& [pos, turn, scale] = mesh.copies[i];
    texels[size_t(i)] = {pos.x, pos.y, pos.z, turn, scale.x, scale.y, scale.z, 0};
  }
  places.emplace(GpuObject::Picture);
  gl.ActiveTexture(GL_TEXTURE0);
  gl.BindTexture(GL_TEXTURE_2D, places->id());
  gl.TexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32F, copiesInRow * 2, rows, 0, GL_RGBA, GL_FLOAT, texels.data());
  // The default filter expects smaller versions of the texture, without which GL would treat it as
  // incomplete.
  gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
  gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
}

// Releases the lists of a mesh that is only drawn. Another window can't show the mesh afterwards.
void clearLists(Mesh& mesh) {
  mesh.vertices = empty;
  mesh.normals = empty;
  mesh.uvs = empty;
  mesh.colours = empty;
  mesh.skin = empty;
  mesh.copies = empty;
  // The parts themselves stay, because Painter still counts them.
  for (auto& part : mesh.parts) part.triangles = empty;
}

// Uploads the mesh if it has no copy yet, if the GL objects are lost or if the mesh has changed.
// The mesh owns the result, so the reference is valid only until the next upload.
const GpuMesh& gpuCopyOf(Mesh& mesh) {
  auto copy = std::static_pointer_cast<GpuMesh>(mesh.gpuCopy);
  if (!copy || copy->array.isLost() || copy->changes != mesh.changes) {
    mesh.gpuCopy = copy = std::make_shared<GpuMesh>(mesh);
    if (mesh.isOnlyDrawn) clearLists(mesh);
  }
  return *copy;
}

GLuint whitePicture() {
  static const auto white = make<Texture>(1, 1, Bytes{255, 255, 255, 255});
  return gpuCopyOf(*white);
}

Transform worldTransform(const Node& node) {
  auto transform = Transform::of(node.pos(), node.rot(), node.scale());
  auto parent = node.parent();
  return parent ? worldTransform(*parent) * transform : transform;
}

}  // namespace

// Returns a value of the material, or else the global one.
template <class T>
static T valueOf(const Material& material, std::string_view key) {
  return material.get(key, Material::globalValues().get<T>(key));
}

// Without a material the fields keep their defaults. Otherwise the order counts: setPicture()
// reads the dissolved part, and the outline at the end changes what setGlow() has stored.
MaterialLook::MaterialLook(const Material* material) {
  if (!material) return;
  auto number = [&](std::string_view key) { return valueOf<float>(*material, key); };
  colour = material->get(Material::mainColour, Colour()) * material->get("_TintColor", Colour());
  float strength = number("_Colorpow");
  colour = colour * Colour{strength, strength, strength, number("_Alpha") * number("_FadeOut")};
  dissolved = number("_Dissolved");
  if (material->get<float>("_UseClipRect") > 0) clip = material->get<Colour>("_ClipRect");
  setPicture(*material);
  setGlow(*material);
  auto shader = lower(material->shader);
  auto shaderContains = [&](const char* word) { return shader.find(word) != shader.npos; };
  // Words in the name of the shader, in lower case, choose the kind of drawing. Additive materials
  // add their own light and take none from the scene.
  adds = shaderContains("additive");
  lit = !adds && !shaderContains("unlit") && !shaderContains("particle");
  if (shaderContains("grass/")) grass = shaderContains("wave") ? Grass::Wave : Grass::Model;
  grey = shaderContains("grayscale");
  // If both alphas were 1, the opacity is now multiplied by 0.6 where the surface faces the
  // viewer, and by 2.5 at the outline. A glow alpha below 1 also makes isOpaque() false, so the
  // mesh is blended.
  if (shaderContains("outline")) {  // a clear outline around a faint body
    glow.a *= 0.6f;
    rimGlow = rimGlow * Colour{1, 1, 1, 2.5f};
  }
}

void MaterialLook::setPicture(const Material& material) {
  picture = material.get<Material::Picture>(Material::mainPicture);
  mask = material.get<Material::Picture>("_MaskTex");
  // Looked up only while something dissolves, because a pattern makes paint() switch to the second
  // painter.
  if (dissolved > 0) pattern = material.get("_DisTexture", material.get<Material::Picture>("_NoiseTex"));
  auto& [texture, offset, scale] = picture;
  // Stored by rows, with the shift at 3 and 7; the default changes nothing. With it, a vertical
  // scale of 0.5 and no offset, y becomes 0.5 * y + 0.5, the lower half of the texture.
  auto turn = material.get("_Rotation", Material::Matrix{1, 0, 0, 0, 0, 1});
  // The matrix counts from the lower edge of the texture, but corners count from the upper one.
  pictureWay = {scale.x * turn[0],
                -scale.y * turn[4],
                -scale.x * turn[1],
                scale.y * turn[5],
                scale.x * (turn[1] + turn[3]) + offset.x,
                1 - offset.y - scale.y * (turn[5] + turn[7])};
}

void MaterialLook::setGlow(const Material& material) {
  auto add = [](Colour& to, const Colour& light, float strength) {
    to = {to.r + light.r * strength, to.g + light.g * strength, to.b + light.b * strength, to.a};
  };
  auto inner = valueOf<Colour>(material, "_In_Glow"), outer = valueOf<Colour>(material, "_Out_Glow");
  glow = {inner.r - 1, inner.g - 1, inner.b - 1, inner.a};  // white is neutral
  rimGlow = outer;
  // The rim holds only what goes beyond the inner glow, so the two add up to the outer glow minus
  // 1. An inner red of 1.2 and an outer one of 1.5 give 0.2 and 0.3.
  add(rimGlow, inner, -1);
  add(rimGlow, valueOf<Colour>(material, "_RimColor"), valueOf<float>(material, "_Rimpow"));
  if (!material.keywords.has("_HIGHLIGHT_MODE")) return;
  constexpr Colour gold{1, 0.9f, 0.55f};
  add(glow, gold, 0.12f);
  add(rimGlow, gold, 0.8f);
}

// The values of at_ are matched by position, so they must keep the order of the fields in the
// header. The define has to precede the pixel shader, which tests it.
MeshPainter::MeshPainter(bool hasPictures)
    : hasPictures_(hasPictures),
      shader_((std::string(lighting) + vertexShader).c_str(),
              ((hasPictures ? "#define PICTURES\n" : "") + std::string(lighting) + pixelShader).c_str(),
              {"pos", "normal", "uv", "tint", "joints", "weights"}),
      at_{shader_["viewProjection"], shader_["model"],       shader_["skinned"],
          shader_["eyePos"],         shader_["colour"],      shader_["pictureWay"],
          shader_["maskPart"],       shader_["patternPart"], shader_["look"],
          shader_["glow"],           shader_["rimGlow"],     shader_["tone"],
          shader_["toneRate"],       shader_["toneRange"],   shader_["lights"],
          shader_["ambient"],        shader_["fog"],         shader_["fogColour"],
          shader_["lightPlaces"],    shader_["lightWays"],   shader_["lightColours"],
          shader_["grass"],          shader_["wind"],        shader_["clump"],
          shader_["copies"],         shader_["coarse"]} {
  shader_.bindBlock("Bones", 0);
  // Uniforms go to the program in use, so this comes before them. The picture keeps slot 0, the
  // initial value of a sampler.
  shader_.use();
  for (auto [texture, slot] : {std::pair("copyPlaces", 1), {"mask", 2}, {"pattern", 3}})
    gl.Uniform1i(shader_[texture], slot);
}

// Keeps the address of the camera for paint() to hand on to the second painter, so the camera must
// outlive the paint() calls that follow.
void MeshPainter::setCamera(const Camera& camera, const Matrix& viewProjection) {
  camera_ = &camera;
  viewProjection_ = viewProjection;
  shader_.use();
  gl.UniformMatrix4fv(at_.viewProjection, 1, false, viewProjection.data());
  auto pos = camera.node().worldPos();
  gl.Uniform3f(at_.eyePos, pos.x, pos.y, pos.z);
  float range = environment.fogEnd - environment.fogStart;
  // With fog from 10 to 60, a distance of 35 gives (35 - 10) / 50 = 0.5 in the shader. A factor of
  // 0 turns the fog off, also for an empty or reversed range.
  gl.Uniform4f(at_.fog, environment.fogStart, environment.fog && range > 0 ? 1 / range : 0, 0, 0);
  gl.Uniform4f(at_.fogColour, environment.fogColour.r, environment.fogColour.g, environment.fogColour.b, 1);
  gl.Uniform1i(at_.coarse, quality.shaderDetail < 300);
  setLights();
  setTone();
}

void MeshPainter::setTone() {
  auto& values = Material::globalValues();
  auto tone = values.get<Colour>("_ColorMat0"), rate = values.get<Colour>("_AttenRate");
  // The alpha tells the shader how far to move towards the tone, and 0 skips that step.
  gl.Uniform4f(at_.tone, tone.r, tone.g, tone.b, values.get<float>("_FinalRate"));
  gl.Uniform4f(at_.toneRate, rate.r, rate.g, rate.b, 0);
  gl.Uniform4f(at_.toneRange, values.get<float>("_AttenRateMin"), values.get<float>("_AttenRateMax"), 0, 0);
}

// Textures that are rarely used have slots of their own.
void MeshPainter::bind(GLenum slot, const Material::Picture& picture, GLint place) {
  auto& [texture, offset, scale] = picture;
  // A width of 0 tells the shader that there is no pattern. It is sent before returning, or else
  // the value of an earlier draw would remain.
  gl.Uniform4f(place, offset.x, 1 - scale.y - offset.y, texture ? scale.x : 0, scale.y);
  if (!texture) return;
  auto id = gpuCopyOf(*texture);
  gl.ActiveTexture(slot);
  gl.BindTexture(GL_TEXTURE_2D, id);
}

void MeshPainter::setLights() {
  std::vector<const Light*> found;
  for (auto* light : Light::all())
    if (light->isActiveAndEnabled() && light->intensity > 0) found.push_back(light);
  // The order of LightKind decides which lights remain if there are more than four; lights of one
  // kind keep their order.
  std::stable_sort(found.begin(), found.end(), [](auto* a, auto* b) { return a->kind < b->kind; });
  found.resize(std::min(found.size(), size_t(maxLights)));

  std::array<float, 4 * maxLights> places{}, ways{}, colours{};
  std::fill(std::begin(lightLayers_), std::end(lightLayers_), 0);
  auto ambient = environment.ambient;
  auto put = [](auto& list, size_t i, const Vector3& v, float w) {
    std::array values{v.x, v.y, v.z, w};
    std::copy(values.begin(), values.end(), list.begin() + long(i) * 4);
  };
  for (size_t i = 0; i < found.size(); ++i) {
    auto& light = *found[i];
    auto way = light.node().worldRot() * Vector3::forward;
    bool sun = light.kind == LightKind::Directional;
    // For a sun this is the direction towards it. Its w of 0 removes the place of the pixel from
    // the shader's subtraction.
    put(places, i, sun ? -way : light.node().worldPos(), sun ? 0 : 1);
    // Cosine of half the cone: 60 degrees give about 0.87. Other lights get -2, below the smallest
    // possible cosine, so they pass the shader's cone test everywhere.
    put(ways, i, way, light.kind == LightKind::Spot ? MathHelper::Cos(light.angle / 2 * MathHelper::Deg2Rad) : -2);
    put(colours, i, Vector3(light.colour.r, light.colour.g, light.colour.b) * light.intensity, light.range);
    lightLayers_[i] = light.layers;
  }
  if (found.empty()) {  // default light, so that a scene without lights is visible
    put(places, 0, Vector3(-0.4f, 1, -0.5f), 0);
    put(colours, 0, Vector3::one * 0.75f, 0);
    lightLayers_[0] = -1;
    ambient = {std::max(ambient.r, 0.45f), std::max(ambient.g, 0.45f), std::max(ambient.b, 0.48f)};
  }
  gl.Uniform4fv(at_.lightPlaces, maxLights, places.data());
  gl.Uniform4fv(at_.lightWays, maxLights, ways.data());
  gl.Uniform4fv(at_.lightColours, maxLights, colours.data());
  gl.Uniform4f(at_.ambient, ambient.r, ambient.g, ambient.b, 1);
}

// Only for a SkinnedMeshRenderer, which paint() tests before the call, because the cast here is
// unchecked.
void MeshPainter::setBones(const MeshRenderer& renderer) {
  auto& skinned = static_cast<const SkinnedMeshRenderer&>(renderer);
  auto root = skinned.rootBone ? skinned.rootBone : renderer.node().parent();
  auto whole = worldTransform(renderer.node());
  auto& toBones = gpuCopyOf(*renderer.mesh).toBones;
  std::vector<Matrix> bones;
  for (size_t i = 0; i < std::min(toBones.size(), size_t(maxBones)); ++i) {
    auto node = root ? root->findBelow(renderer.mesh->bones[int(i)].name) : nullptr;
    // A vertex goes into the space of the bone, then to where the bone is now. If no node has the
    // bone's name, the vertex follows the renderer's node like an unskinned mesh.
    bones.push_back(matrixOf(node ? worldTransform(*node) * toBones[i] : whole));
  }
  gl.BindBuffer(GL_UNIFORM_BUFFER, bones_.id());
  // New storage each time, so that GL needn't wait for draws that still read the old matrices. It
  // has the full size of the block even with fewer bones.
  gl.BufferData(GL_UNIFORM_BUFFER, maxBones * sizeof(Matrix), nullptr, GL_STREAM_DRAW);
  gl.BufferSubData(GL_UNIFORM_BUFFER, 0, GLsizeiptr(bones.size() * sizeof(Matrix)), bones.data());
  gl.BindBufferBase(GL_UNIFORM_BUFFER, 0, bones_.id());
}

void MeshPainter::paint(const MeshRenderer& renderer, int part, const MaterialLook& look) {
  if (!hasPictures_ && (look.mask.texture || look.pattern.texture)) {
    if (!withPictures_) withPictures_ = std::make_unique<MeshPainter>(true);
    // Repeated for each draw, because the second painter learns of a new camera only here.
    withPictures_->setCamera(*camera_, viewProjection_);
    return withPictures_->paint(renderer, part, look);
  }
  // This may upload the copies' places through texture slot 0, so the picture is bound later.
  auto& mesh = gpuCopyOf(*renderer.mesh);
  if (part >= int(mesh.parts.size())) return;
  shader_.use();
  bool skinned = !renderer.mesh->skin.isEmpty() && dynamic_cast<const SkinnedMeshRenderer*>(&renderer);
  if (skinned) setBones(renderer);
  gl.Uniform1i(at_.skinned, skinned);
  gl.UniformMatrix4fv(at_.model, 1, false, matrixOf(worldTransform(renderer.node())).data());
  gl.Uniform4f(at_.colour, look.colour.r, look.colour.g, look.colour.b, look.colour.a);
  gl.Uniform4fv(at_.pictureWay, 2, look.pictureWay.data());
  gl.Uniform4f(at_.look, look.lit, look.grey, bool(look.mask.texture), look.dissolved);
  gl.Uniform4f(at_.glow, look.glow.r, look.glow.g, look.glow.b, look.glow.a);
  gl.Uniform4f(at_.rimGlow, look.rimGlow.r, look.rimGlow.g, look.rimGlow.b, look.rimGlow.a);
  if (look.mask.texture) bind(GL_TEXTURE2, look.mask, at_.maskPart);
  if (look.dissolved > 0) bind(GL_TEXTURE3, look.pattern, at_.patternPart);
  gl.Uniform1i(at_.grass, int(look.grass));
  // Starts again each hour, which keeps the float precise: near 3600 its steps are about 0.00024
  // seconds.
  gl.Uniform1f(at_.wind, float(std::fmod(frameTime.game, 3600)));
  int lights = 0;
  // Bit i is set if light i includes the layer of the node. For layer 3, a mask of 8 gives 8 >> 3
  // & 1 = 1. The & 31 keeps the shift within the width of an int.
  for (int i = 0; i < maxLights; ++i) lights |= (lightLayers_[i] >> (renderer.node().layer & 31) & 1) << i;
  gl.Uniform1i(at_.lights, lights);
  gl.ActiveTexture(GL_TEXTURE0);
  gl.BindTexture(GL_TEXTURE_2D, look.picture.texture ? gpuCopyOf(*look.picture.texture) : whitePicture());
  gl.BindVertexArray(mesh.array.id());
  auto [first, count] = mesh.parts[size_t(part)];
  gl.Uniform1i(at_.copies, mesh.copies);
  if (mesh.copies > 0) {
    gl.Uniform2i(at_.clump, mesh.clump, mesh.corners);
    gl.ActiveTexture(GL_TEXTURE1);
    gl.BindTexture(GL_TEXTURE_2D, mesh.places->id());
    gl.ActiveTexture(GL_TEXTURE0);
  }
  // Rounded up: 60 copies in clumps of 25 need 3 instances, and the shader hides the surplus 15.
  int instances = mesh.copies > 0 ? (mesh.copies + mesh.clump - 1) / mesh.clump : 1;
  gl.DrawElementsInstanced(GL_TRIANGLES, count, GL_UNSIGNED_INT,
                           reinterpret_cast<void*>(size_t(first) * sizeof(int32_t)), instances);
}

}  // namespace engine
