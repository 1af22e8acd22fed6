/*
 * Keeps the named values for drawing and reads materials from JSON files. Names become numbers
 * through PropertyId, and sets look values up by number in a short list, where one entry holds
 * both a vector and a texture. Setters create an entry when it is missing, while getters leave the
 * set alone and give a default. Material::Load goes through the same setters as any other caller.
 */
#include "platform/drawing/Material.h"

#include <algorithm>
#include <filesystem>
#include <unordered_map>

#include "platform/data/Json.h"
#include "platform/scene/Scene.h"
#include "platform/system/Log.h"

namespace platform {

// Numbers count up from 1 in the order in which names are first asked for, so they can differ
// between runs and do not belong in files. The table is never destroyed, so it still works while
// other static objects are torn down.
int PropertyId(std::string_view name) {
  static auto& ids = *new std::unordered_map<std::string, int>;
  return ids.try_emplace(std::string(name), static_cast<int>(ids.size()) + 1).first->second;
}

const PropertySet::Property* PropertySet::Find(int id) const {
  for (const Property& p : m_Entries)
    if (p.id == id) return &p;
  return nullptr;
}
// The reference holds only until another entry is added, which may move the list. A new entry
// makes Has true, whichever of its two values is set.
PropertySet::Property& PropertySet::Entry(int id) {
  if (const Property* found = Find(id)) return const_cast<Property&>(*found);
  return m_Entries.emplace_back(Property{id, {}, nullptr});
}
Vector4 PropertySet::GetVector(int id) const {
  const Property* found = Find(id);
  return found ? found->value : Vector4();
}
Color PropertySet::GetColor(int id) const {
  Vector4 v = GetVector(id);
  return {v.x, v.y, v.z, v.w};
}
std::shared_ptr<Texture> PropertySet::GetTexture(int id) const {
  const Property* found = Find(id);
  return found ? found->texture : nullptr;
}

PropertySet& ShaderGlobals() {
  // Never destroyed, so textures in it are not released during the program's exit.
  static auto& globals = *new PropertySet;
  return globals;
}

std::shared_ptr<Material> Material::Load(const std::string& path) {
  const Json data = Scenes::ReadData(path);
  auto material = std::make_shared<Material>();
  material->name = std::filesystem::path(path).stem().string();
  // Errors in the fields get the path put in front; those of ReadData, outside this block, pass as
  // they are.
  try {
    for (const auto& [key, value] : data.Pairs()) {
      if (key == "shader") {
        material->shader = value.ToString();
      } else if (key == "keywords") {
        for (const Json& keyword : value.Items()) material->EnableKeyword(keyword.ToString());
      } else if (key == "properties") {
        for (const auto& [name, property] : value.Pairs()) {
          int id = PropertyId(name);
          if (property.IsString()) {
            material->SetTexture(id, Texture::Load(property.ToString()));
          } else if (property.IsArray()) {
            // Missing parts keep these values: [1, 0.5] becomes (1, 0.5, 0, 1), so a colour of
            // three parts is opaque. Parts after the fourth are ignored.
            float parts[4] = {0, 0, 0, 1};
            for (std::size_t i = 0; i < std::min<std::size_t>(4, property.Size()); ++i) parts[i] = property[i].ToFloat();
            material->SetVector(id, {parts[0], parts[1], parts[2], parts[3]});
          } else {
            material->SetFloat(id, property.ToFloat());
          }
        }
      } else {
        throw DataError("unknown field \"" + key + "\"");
      }
    }
  } catch (const DataError& e) {
    throw DataError(path + ": " + e.what());
  }
  return material;
}

void Material::EnableKeyword(std::string_view keyword) {
  if (!IsKeywordEnabled(keyword)) m_Keywords.emplace_back(keyword);
}
void Material::DisableKeyword(std::string_view keyword) { std::erase(m_Keywords, keyword); }
bool Material::IsKeywordEnabled(std::string_view keyword) const {
  return std::find(m_Keywords.begin(), m_Keywords.end(), keyword) != m_Keywords.end();
}

Material::Tiling& Material::TilingOf(int id) {
  for (Tiling& t : m_Tilings)
    if (t.id == id) return t;
  return m_Tilings.emplace_back(Tiling{.id = id});
}
void Material::SetTextureScale(int id, Vector2 scale) { TilingOf(id).scale = scale; }
void Material::SetTextureOffset(int id, Vector2 offset) { TilingOf(id).offset = offset; }
// Unlike TilingOf it adds nothing: a texture without a tiling reads as scale 1.
Material::Tiling Material::FindTiling(int id) const {
  for (const Tiling& t : m_Tilings)
    if (t.id == id) return t;
  return {.id = id};
}
Vector2 Material::TextureScale(int id) const { return FindTiling(id).scale; }
Vector2 Material::TextureOffset(int id) const { return FindTiling(id).offset; }

}  // namespace platform
