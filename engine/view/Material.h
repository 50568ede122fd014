#pragma once
#include <array>
#include <variant>

#include "engine/assets/Texture.h"
#include "engine/scene/Live.h"
#include "engine/view/Colour.h"
#include "TovakCoreLib/math/Vector2.h"

namespace engine {

class AssetFile;

// Appearance of a surface: a shader, and the values that it reads by name. Materials from files are shared by all
// renderers; use copy() to change one separately. Format of "x.material":
//   {"shader": "Model", "numbers": {"_Alpha": 1}, "colours": {"_Color": {"r": 1, "g": 0, "b": 0, "a": 1}},
//    "pictures": {"_MainTex": {"texture": "assets/data/sword.png"}}, "keywords": ["GLOW"]}
class Material : public Object {
 public:
  struct Picture {
    Ref<Texture> texture;
    Vector2 offset, scale{1, 1};  // in multiples of the texture size
    friend bool operator==(const Picture&, const Picture&) = default;
  };
  using Matrix = std::array<float, 16>;  // row by row
  using Value = std::variant<float, Colour, Picture, Matrix>;

  static constexpr const char* white = "White";  // shader of graphics that only shows their shape, in white
  // Names of values that most shaders support.
  static constexpr std::string_view mainPicture = "_MainTex", mainColour = "_Color";

  Text name = "", shader = "";
  Set<Text> keywords = empty;  // options that are enabled in the shader
  Dict<Text, Value> values = empty;
  bool fromFile = false;
  Live<Living> owner;  // renderer that created this copy for itself; null if there is none

  Material() = default;
  explicit Material(Text s) : shader(std::move(s)) {}
  Material(const Material&) = delete;
  Ref<Material> copy() const;

  bool has(std::string_view key) const { return values.has(key); }
  // Returns `orElse` if the key is missing or its value has another type.
  template <class T>
  T get(std::string_view key, T orElse = {}) const {
    auto* value = values.find(key);
    auto* held = value ? std::get_if<T>(value) : nullptr;
    return held ? *held : orElse;
  }
  void set(std::string_view key, Value value) { values.set(key, std::move(value)); }
  void setTexture(std::string_view key, Ref<Texture> texture);  // keeps the offset and scale
  void setKeyword(std::string_view keyword, bool on);

  // Global values, which shaders use if a material doesn't set its own.
  static Material& globalValues();
  // Default values for everything that all shaders read.
  static Dict<Text, Value> defaultValues();
};

void loadMaterialFile(AssetFile& file);  // loads ".mat" and ".material" files

}  // namespace engine
