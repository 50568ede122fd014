#pragma once
#include <array>
#include <variant>

#include "engine/assets/Texture.h"
#include "engine/scene/Live.h"
#include "engine/view/Colour.h"
#include "TovakCoreLib/math/Vector2.h"

namespace engine {

class AssetFile;

// How something looks: a shader, and the values that it reads by their names. Materials from files are shared by all
// that show them; who wants to change one for himself takes a copy. "x.material":
//   {"shader": "Model", "numbers": {"_Alpha": 1}, "colours": {"_Color": {"r": 1, "g": 0, "b": 0, "a": 1}},
//    "pictures": {"_MainTex": {"texture": "assets/data/sword.png"}}, "keywords": ["GLOW"]}
class Material : public Object {
 public:
  struct Picture {
    Ref<Texture> texture;
    Vector2 offset, scale{1, 1};  // in widths and heights of the texture
    friend bool operator==(const Picture&, const Picture&) = default;
  };
  using Matrix = std::array<float, 16>;  // row by row
  using Value = std::variant<float, Colour, Picture, Matrix>;

  // Names that most shaders know.
  static constexpr std::string_view mainPicture = "_MainTex", mainColour = "_Color";

  Text name = "", shader = "";
  Set<Text> keywords = empty;  // switches of the shader that are on
  Dict<Text, Value> values = empty;
  bool fromFile = false;
  Live<Living> owner;  // the renderer that made this copy for itself

  Material() = default;
  explicit Material(Text s) : shader(std::move(s)) {}
  Material(const Material&) = delete;
  Ref<Material> copy() const;

  bool has(std::string_view key) const { return values.has(key); }
  // The default when the key is missing or holds a value of another kind.
  template <class T>
  T get(std::string_view key, T orElse = {}) const {
    auto* value = values.find(key);
    auto* held = value ? std::get_if<T>(value) : nullptr;
    return held ? *held : orElse;
  }
  void set(std::string_view key, Value value) { values.set(key, std::move(value)); }
  void setTexture(std::string_view key, Ref<Texture> texture);  // its offset and scale stay
  void setKeyword(std::string_view keyword, bool on);

  // Values for the shaders of all materials that don't hold them.
  static Material& everywhere();
  // Default values of materials, for all that every shader reads.
  static Dict<Text, Value> plainValues();
};

void loadMaterialFile(AssetFile& file);  // the loader of ".mat" and ".material"

}  // namespace engine
