/*
 * Finds the picture behind a sprite reference and reads atlas files. A whole picture or a sprite
 * of a .json atlas is ready when Load returns; a sprite named by an atlas tag has only its name
 * until RequestAtlas asks the provider, or without one reads a file. TakeFrom then copies the
 * atlas entry into the waiting sprite, so whoever holds it sees the picture appear.
 */
#include "platform/drawing/Sprite.h"

#include "platform/data/Fields.h"
#include "platform/data/Json.h"
#include "platform/scene/Scene.h"
#include "platform/system/Log.h"

namespace platform {
namespace {

// Never destroyed, so it can still be asked while other statics go at exit.
std::function<void(const std::string&, SpriteAtlas::Deliver)>& Provider() {
  static auto& provider = *new std::function<void(const std::string&, SpriteAtlas::Deliver)>;
  return provider;
}

std::shared_ptr<SpriteAtlas> SharedAtlas(const std::string& path) {
  return std::static_pointer_cast<SpriteAtlas>(
      detail::CachedAsset(typeid(SpriteAtlas), path,
                          [](const std::string& p) -> std::shared_ptr<void> { return SpriteAtlas::Load(p); }));
}

// The size is compared first, since the subtraction would wrap around for a shorter text.
bool EndsWith(const std::string& text, std::string_view end) {
  return text.size() >= end.size() && text.compare(text.size() - end.size(), end.size(), end) == 0;
}

}  // namespace

std::shared_ptr<Sprite> Sprite::Load(const std::string& reference) {
  std::size_t hash = reference.find('#');
  if (hash == std::string::npos) {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = reference;
    sprite->texture = Texture::Load(reference);
    sprite->rect = {0, 0, static_cast<float>(sprite->texture->Width()), static_cast<float>(sprite->texture->Height())};
    return sprite;
  }
  std::string atlas = reference.substr(0, hash), name = reference.substr(hash + 1);
  if (EndsWith(atlas, ".json")) {
    std::shared_ptr<SpriteAtlas> file = SharedAtlas(atlas);
    auto found = file->sprites.find(name);
    if (found == file->sprites.end()) throw DataError("the atlas \"" + atlas + "\" has no sprite \"" + name + "\"");
    return {file, found->second.get()};   // keeps the atlas, which the next sprite shares
  }
  // No texture yet, so Ready() is false and Size() comes from the default rectangle.
  auto sprite = std::make_shared<Sprite>();
  sprite->name = name;
  sprite->m_AtlasTag = atlas;
  return sprite;
}

Rect Sprite::UvRect() const {
  if (!texture) return {0, 0, 1, 1};
  float width = static_cast<float>(texture->Width()), height = static_cast<float>(texture->Height());
  return {rect.x / width, rect.y / height, rect.width / width, rect.height / height};
}

void Sprite::RequestAtlas() {
  if (Ready() || m_Requested || m_AtlasTag.empty()) return;
  // Set before asking, as the answer may come at once. It stays set after a failure, so a missing
  // atlas is not requested again by this sprite.
  m_Requested = true;
  if (Provider()) {
    // The request does not keep the sprite alive; an answer that comes after its end is dropped.
    Provider()(m_AtlasTag, [weak = weak_from_this()](const std::shared_ptr<SpriteAtlas>& atlas) {
      if (auto self = weak.lock()) self->TakeFrom(atlas.get());
    });
    return;
  }
  try {
    TakeFrom(SharedAtlas("atlases/" + m_AtlasTag + ".json").get());
  } catch (const DataError& e) {
    // Told here and not thrown on, so one bad atlas file does not stop whoever wants to show the
    // sprite.
    Log::Error(e.what());
  }
}

// Copies the values and shares only the texture, so the sprite does not need the atlas afterwards.
// A null atlas counts as a missing sprite.
void Sprite::TakeFrom(const SpriteAtlas* atlas) {
  if (atlas) {
    if (auto found = atlas->sprites.find(name); found != atlas->sprites.end()) {
      const Sprite& source = *found->second;
      texture = source.texture;
      rect = source.rect;
      pivot = source.pivot;
      pixelsPerUnit = source.pixelsPerUnit;
      return;
    }
  }
  Log::Error("The sprite \"" + name + "\" is missing in the atlas \"" + m_AtlasTag + "\"");
}

std::shared_ptr<SpriteAtlas> SpriteAtlas::Load(const std::string& path) {
  const Json data = Scenes::ReadData(path);
  const Json* file = data.Find("texture");
  const Json* sprites = data.Find("sprites");
  if (!file || !file->IsString() || !sprites || !sprites->IsObject())
    throw DataError(path + ": an atlas has a \"texture\" and \"sprites\"");

  auto atlas = std::make_shared<SpriteAtlas>();
  std::size_t slash = path.rfind('/') + 1;   // 0 when there is none
  // "art/girl.json" gives the tag "girl", and its texture is looked for in "art/".
  atlas->tag = path.substr(slash, path.rfind('.') - slash);
  auto texture = Texture::Load(path.substr(0, slash) + file->ToString());
  const Json* density = data.Find("pixelsPerUnit");
  for (const auto& [name, entry] : sprites->Pairs()) {
    const Json* rect = entry.Find("rect");
    if (!rect || !rect->IsArray() || rect->Size() != 4)
      throw DataError(path + ": " + name + ".rect: expected [x, y, width, height]");
    auto sprite = std::make_shared<Sprite>();
    sprite->name = name;
    sprite->texture = texture;
    float x = (*rect)[0].ToFloat(), y = (*rect)[1].ToFloat(), width = (*rect)[2].ToFloat(), height = (*rect)[3].ToFloat();
    // The file counts from the top, Sprite::rect from the bottom: y 10 and height 50 in a texture
    // 256 high become 196.
    sprite->rect = {x, static_cast<float>(texture->Height()) - y - height, width, height};
    if (const Json* pivot = entry.Find("pivot"); pivot && pivot->IsArray() && pivot->Size() == 2)
      sprite->pivot = {(*pivot)[0].ToFloat(), (*pivot)[1].ToFloat()};
    // Size() divides by this, so zero or less is ignored and the default stays.
    if (density && density->ToFloat() > 0) sprite->pixelsPerUnit = density->ToFloat();
    atlas->sprites[name] = std::move(sprite);
  }
  return atlas;
}

// An empty function brings back the reading of files. Sprites that have already asked do not ask
// the new provider.
void SpriteAtlas::SetProvider(std::function<void(const std::string&, Deliver)> provider) {
  Provider() = std::move(provider);
}

}  // namespace platform
