#pragma once
// The named values that decide how something is drawn: a material's, those of a single renderer, and the global ones.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/drawing/Texture.h"
#include "platform/math/Math.h"

namespace platform {

int PropertyId(std::string_view name);   // the same number for the same name; never 0

// Colours are vectors: what was set as one can be read as the other. What was never set reads as 0 or none.
class PropertySet {
 public:
  bool Has(int id) const { return Find(id) != nullptr; }
  bool IsEmpty() const { return m_Entries.empty(); }
  void Clear() { m_Entries.clear(); }

  float GetFloat(int id) const { return GetVector(id).x; }
  Vector4 GetVector(int id) const;
  Color GetColor(int id) const;
  std::shared_ptr<Texture> GetTexture(int id) const;

  void SetFloat(int id, float value) { SetVector(id, {value, 0, 0, 0}); }
  void SetVector(int id, const Vector4& value) { Entry(id).value = value; }
  void SetColor(int id, const Color& value) { SetVector(id, {value.r, value.g, value.b, value.a}); }
  void SetTexture(int id, std::shared_ptr<Texture> texture) { Entry(id).texture = std::move(texture); }

 private:
  struct Property {
    int id;
    Vector4 value;
    std::shared_ptr<Texture> texture;
  };
  const Property* Find(int id) const;
  Property& Entry(int id);
  std::vector<Property> m_Entries;
};

// Values for one renderer alone, over those of its material. Renderer::GetBlock replaces a block's whole content.
class MaterialPropertyBlock : public PropertySet {};

PropertySet& ShaderGlobals();

// A file: { "shader": "Sprites", "keywords": ["GLOW"], "properties": { "_Color": [1, 1, 1, 1], "_Alpha": 0.5,
//           "_MainTex": "art/water.png" } }
class Material : public PropertySet {
 public:
  std::string name;     // that of its file, without folder and extension; a copy keeps it
  std::string shader;   // "Additive", "Multiply" and "Light" mix with what lies behind in their way, all others cover it

  explicit Material(std::string shader = "Sprites") : shader(std::move(shader)) {}
  static std::shared_ptr<Material> Load(const std::string& path);

  void EnableKeyword(std::string_view keyword);
  void DisableKeyword(std::string_view keyword);
  bool IsKeywordEnabled(std::string_view keyword) const;

  // How often a texture is repeated over the surface, and by how much it is moved.
  void SetTextureScale(int id, Vector2 scale);
  void SetTextureOffset(int id, Vector2 offset);
  Vector2 TextureScale(int id) const;
  Vector2 TextureOffset(int id) const;

 private:
  struct Tiling {
    int id;
    Vector2 scale{1, 1}, offset;
  };
  Tiling& TilingOf(int id);
  Tiling FindTiling(int id) const;
  std::vector<std::string> m_Keywords;
  std::vector<Tiling> m_Tilings;
};

}  // namespace platform
