/*
 * Builds materials from JSON and implements the ways to copy and change them. Loading first parses
 * into a MaterialFile, then moves its entries into one dictionary of a new material. Numbers,
 * colours and pictures share that dictionary, so a name used in several sections keeps the value
 * set last, with pictures after colours after numbers.
 */
#include "engine/view/Material.h"

#include "engine/assets/Archive.h"
#include "TovakCoreLib/base/ByteView.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/util/Json.h"

namespace engine {
namespace {

struct PictureFile {
  Text texture;
  float x = 0, y = 0, width = 1, height = 1;
  FIELDS(texture, x, y, width, height)
};
struct MaterialFile : Record {
  Text shader = "";
  List<Text> keywords = empty;
  Dict<Text, float> numbers;
  Dict<Text, Colour> colours;
  Dict<Text, PictureFile> pictures;
  FIELDS(shader, keywords, numbers, colours, pictures)
};
RECORDS(PictureFile, MaterialFile)

}  // namespace

// Leaves fromFile and owner at their defaults, so Renderer::ownMaterials() accepts the result
// without copying it again. Textures are shared with the source, because a Picture holds only a
// reference.
Ref<Material> Material::copy() const {
  auto copy = make<Material>();
  copy->name = name;
  copy->shader = shader;
  copy->keywords = keywords;
  copy->values = values;
  return copy;
}

void Material::setTexture(std::string_view key, Ref<Texture> texture) {
  // If the key is missing or holds another type, this starts from a default picture with scale 1,
  // which then replaces the old value.
  auto picture = get<Picture>(key);
  picture.texture = std::move(texture);
  set(key, picture);
}

void Material::setKeyword(std::string_view keyword, bool on) {
  if (on)
    keywords.add(keyword);
  else
    keywords.remove(keyword);
}

Material& Material::globalValues() {
  // Created by the first call and shared by all callers from then on.
  static Material values;
  return values;
}

Dict<Text, Material::Value> Material::defaultValues() {
  return {{mainColour, Colour()},
          {"_TintColor", Colour()},
          {"_Colorpow", 1.f},
          {"_Alpha", 1.f},
          {"_FadeOut", 1.f},
          {"_Dissolved", 0.f},
          {"_RimColor", Colour{0, 0, 0}},
          {"_Rimpow", 1.f},
          {"_In_Glow", Colour()},
          {"_Out_Glow", Colour()}};
}

void loadMaterialFile(AssetFile& file) {
  MaterialFile source;
  fromJson(textOf(file.content()), source);
  auto material = make<Material>(source.shader);
  material->name = file.title();
  material->fromFile = true;
  for (auto& keyword : source.keywords) material->keywords.add(keyword);
  for (auto [name, number] : source.numbers) material->set(name, number);
  for (auto [name, colour] : source.colours) material->set(name, colour);
  for (auto [name, picture] : source.pictures) {
    auto texture = file.find<Texture>(picture.texture);
    // Thrown before file.add(), so a material that lacks a texture is never added to the file.
    if (!texture) throw Error(format("The texture {0} is missing", picture.texture));
    material->set(name, Material::Picture{texture, {picture.x, picture.y}, {picture.width, picture.height}});
  }
  file.add(material);
}

}  // namespace engine
