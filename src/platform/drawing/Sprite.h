#pragma once
// Parts of textures that are drawn as one picture, alone or gathered in an atlas.
//
// In level data a sprite is named
//   "art/lamp.png"               a whole picture
//   "art/girl.json#idle_01"      one of an atlas file
//   "Forest_Assets#tree"         one of an atlas named by its tag: asked for when the sprite is first to be seen
//
// An atlas file: { "texture": "girl.png", "pixelsPerUnit": 100,
//                  "sprites": { "idle_01": { "rect": [x, y, width, height], "pivot": [0.5, 0] } } }
// with rectangles in pixels from the top left, as picture editors show them, and the texture beside the file.

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>

#include "platform/drawing/Texture.h"
#include "platform/math/Math.h"

namespace platform {

class SpriteAtlas;

class Sprite : public std::enable_shared_from_this<Sprite> {
 public:
  std::shared_ptr<Texture> texture;      // none until the atlas is there
  Rect rect{0, 0, 1, 1};                 // pixels from the bottom left of the texture
  Vector2 pivot{0.5f, 0.5f};             // of the rectangle
  float pixelsPerUnit = 100;
  std::string name;

  static std::shared_ptr<Sprite> Load(const std::string& reference);

  bool Ready() const { return texture != nullptr; }
  Vector2 Size() const { return {rect.width / pixelsPerUnit, rect.height / pixelsPerUnit}; }   // world units
  Rect UvRect() const;                   // in parts of the texture; all of it until the sprite is ready
  void RequestAtlas();                   // a renderer wants to show it; does nothing when it is ready or asked for

 private:
  void TakeFrom(const SpriteAtlas* atlas);
  std::string m_AtlasTag;
  bool m_Requested = false;
};

// What shows one sprite at a time: an animator may change it.
class SpriteHolder {
 public:
  virtual ~SpriteHolder() = default;
  std::shared_ptr<Sprite> sprite;
};

class SpriteAtlas {
 public:
  std::string tag;
  std::unordered_map<std::string, std::shared_ptr<Sprite>> sprites;

  static std::shared_ptr<SpriteAtlas> Load(const std::string& path);

  // Who answers requests for atlases by tag: `deliver` may be called at once or frames later. Without a provider the
  // file atlases/TAG.json is read.
  using Deliver = std::function<void(const std::shared_ptr<SpriteAtlas>&)>;
  static void SetProvider(std::function<void(const std::string& tag, Deliver deliver)> provider);
};

}  // namespace platform
