#include "platform/drawing/Graphics.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <stdexcept>
#include <tuple>

#include "platform/data/Files.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Renderer.h"
#include "platform/drawing/Screen.h"
#include "platform/drawing/Ui.h"

namespace platform {

// Every picture is drawn this many times as wide and high, and then made smaller: soft edges everywhere.
constexpr int Oversampling = 2;
// A window that is slower than this for a while does without.
constexpr double SlowFrame = 0.030;   // seconds
constexpr int SlowFrames = 20;

struct GraphicsDevice {
  // --- the device ---
  SDL_Window* window = nullptr;
  SDL_Surface* surface = nullptr;       // drawn into when there is no window
  SDL_Renderer* renderer = nullptr;
  SDL_Texture* canvas = nullptr;        // the larger picture of a window
  int width = 0, height = 0;            // of what is drawn into
  int id = 0;                           // textures know by it whether their copy is still good
  int lastId = 0;
  int oversampling = Oversampling;      // of the window
  int slowFrames = 0;                   // in a row

  // --- the camera that is being drawn ---
  Vector3 eye;
  Vector2 center;                       // of its view, pixels
  Rect area;                            // its part of the picture, pixels from the top left
  float nearPlane = 0;
  float pixelsAtOne = 0;                // pixels to a world unit at distance 1, or everywhere without perspective
  bool perspective = false;

  // --- triangles that wait to be drawn together ---
  std::vector<SDL_Vertex> vertices;
  std::vector<int> indices;
  SDL_Texture* texture = nullptr;
  SDL_BlendMode blend = SDL_BLENDMODE_BLEND;

  struct Item {
    int layer, order;
    float z;
    std::uint32_t serial;
    Renderer* renderer;
  };
  std::vector<Item> items;
  std::uint32_t phase = 0;              // counts the drawing phases

  static GraphicsDevice& Get() {
    static auto& device = *new GraphicsDevice;
    return device;
  }

  void Open();
  void CloseRenderer();
  void DrawAll();
  void Collect(const Camera& camera, std::uint32_t markSeen);
  void DrawCamera(Camera& camera);
  void DrawInterface();
  void FindVisible();

  SDL_Texture* Upload(const Texture& texture);
  void Use(SDL_Texture* newTexture, Blend newBlend, bool opaque);
  void Flush();
  void AddTriangle(int a, int b, int c, const Texture* with);   // of its vertices
  void Quad(const Rect& target, const Rect& part, const Color& color, const Texture* with, Blend mode);
  static SDL_Color ToBytes(const Color& color, Blend mode);
  static void Release(const Texture& texture);
};

namespace {

std::uint8_t ToByte(float v) { return v > 0 ? v < 1 ? static_cast<std::uint8_t>(v * 255 + 0.5f) : 255 : 0; }

[[noreturn]] void Fail(const char* what) { throw std::runtime_error(std::string(what) + ": " + SDL_GetError()); }

}  // namespace

// --- opening and closing ---------------------------------------------------------------------------------------

void GraphicsDevice::Open() {
  int scale = window ? oversampling : Oversampling;
  int w = Screen::Width() * scale, h = Screen::Height() * scale;
  if (renderer && w == width && h == height) return;
  width = w;
  height = h;
  if (window) {
    if (canvas) SDL_DestroyTexture(canvas);
    canvas = scale == 1 ? nullptr
                        : SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, w, h);
    if (scale > 1 && !canvas) {   // too large for this machine
      width = Screen::Width();
      height = Screen::Height();
    }
    if (canvas) SDL_SetTextureScaleMode(canvas, SDL_ScaleModeLinear);
    return;
  }
  CloseRenderer();
  surface = SDL_CreateRGBSurfaceWithFormat(0, w, h, 32, SDL_PIXELFORMAT_RGBA32);
  renderer = surface ? SDL_CreateSoftwareRenderer(surface) : nullptr;
  if (!renderer) Fail("No picture can be drawn");
  id = ++lastId;
}

void GraphicsDevice::CloseRenderer() {
  id = 0;
  if (canvas) SDL_DestroyTexture(canvas);
  if (renderer) SDL_DestroyRenderer(renderer);
  if (surface) SDL_FreeSurface(surface);
  canvas = nullptr;
  renderer = nullptr;
  surface = nullptr;
}

// --- what is drawn ---------------------------------------------------------------------------------------------

void GraphicsDevice::Collect(const Camera& camera, std::uint32_t markSeen) {
  items.clear();
  const Vector3& position = camera.Position();
  for (Renderer* r : Renderer::Registered()) {
    if (!(camera.cullingMask >> r->Object().Layer() & 1)) continue;
    const Bounds3 bounds = r->WorldBounds();
    float farthest = bounds.max.z - position.z;   // where the view is widest
    if (farthest < camera.nearPlane) continue;
    Vector2 half = camera.HalfView(farthest), eye{position};
    if (!Bounds{Vector2(bounds.min), Vector2(bounds.max)}.Overlaps({eye - half, eye + half})) continue;
    if (markSeen) r->m_Seen = markSeen;
    else items.push_back({static_cast<int>(r->sortingLayer), r->sortingOrder, r->Position().z, r->m_Serial, r});
  }
  std::sort(items.begin(), items.end(), [](const Item& a, const Item& b) {
    return std::tuple(a.layer, a.order, -a.z, a.serial) < std::tuple(b.layer, b.order, -b.z, b.serial);
  });
}

void GraphicsDevice::FindVisible() {
  ++phase;
  for (const Camera* camera : Camera::All()) Collect(*camera, phase);
  // By index: who hears that it became visible may enable or disable others.
  auto& all = Renderer::Registered();
  for (std::size_t i = 0; i < all.size(); ++i) {
    Renderer& r = *all[i];
    bool visible = r.m_Seen == phase, appeared = visible && !r.m_Visible;
    r.m_Visible = visible;
    if (!appeared) continue;
    for (std::size_t k = 0; k < r.Object().Components().size(); ++k)
      if (auto* listener = dynamic_cast<VisibilityListener*>(r.Object().Components()[k].get())) listener->OnBecameVisible();
  }
}

void GraphicsDevice::DrawCamera(Camera& camera) {
  const Rect& v = camera.viewport;
  float w = static_cast<float>(width), h = static_cast<float>(height);
  area = {v.x * w, (1 - v.yMax()) * h, v.width * w, v.height * h};
  if (area.width <= 0 || area.height <= 0) return;
  center = area.Center();
  eye = camera.Position();
  perspective = !camera.orthographic;
  nearPlane = camera.nearPlane;
  pixelsAtOne = area.height / (2 * camera.HalfView(1).y);
  SDL_Rect clip{static_cast<int>(area.x), static_cast<int>(area.y), static_cast<int>(std::ceil(area.width)),
                static_cast<int>(std::ceil(area.height))};
  SDL_RenderSetClipRect(renderer, &clip);

  Painter painter;
  if (camera.clears) painter.Fill(camera.backgroundColor.WithAlpha(1));
  Collect(camera, 0);
  for (const Item& item : items) item.renderer->Draw(painter);
  for (const ComponentPtr& c : camera.Object().Components())
    if (auto* effect = dynamic_cast<CameraEffect*>(c.get()); effect && c->IsActiveAndEnabled())
      effect->OnCameraRendered(painter);
  Flush();
}

void GraphicsDevice::DrawAll() {
  Open();
  SDL_SetRenderTarget(renderer, canvas);
  SDL_RenderSetClipRect(renderer, nullptr);
  SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
  SDL_RenderClear(renderer);
  for (Camera* camera : Camera::All()) DrawCamera(*camera);
  SDL_RenderSetClipRect(renderer, nullptr);
  DrawInterface();
}

// In pixels of the screen.
void GraphicsDevice::DrawInterface() {
  area = {0, 0, static_cast<float>(width), static_cast<float>(height)};
  center = area.Center();
  eye = {static_cast<float>(Screen::Width()) / 2, static_cast<float>(Screen::Height()) / 2, -1000};
  perspective = false;
  pixelsAtOne = area.height / static_cast<float>(Screen::Height());
  nearPlane = 0;
  Painter painter;
  Canvas::DrawAll(painter);
  Flush();
}

// --- triangles -------------------------------------------------------------------------------------------------

SDL_Texture* GraphicsDevice::Upload(const Texture& texture) {
  if (texture.m_Device == id) return static_cast<SDL_Texture*>(texture.m_Uploaded);
  SDL_Texture* copy = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, texture.Width(),
                                        texture.Height());
  if (copy) {
    SDL_UpdateTexture(copy, nullptr, texture.Pixels().data(), texture.Width() * 4);
    SDL_SetTextureScaleMode(copy, SDL_ScaleModeLinear);
  }
  texture.m_Uploaded = copy;
  texture.m_Device = id;
  return copy;
}

void GraphicsDevice::Release(const Texture& texture) {
  GraphicsDevice& device = Get();
  if (!texture.m_Uploaded || texture.m_Device != device.id) return;
  if (device.texture == texture.m_Uploaded) device.Flush();
  SDL_DestroyTexture(static_cast<SDL_Texture*>(texture.m_Uploaded));
}

Texture::~Texture() { GraphicsDevice::Release(*this); }

// Without a graphics card, mixing costs far more than covering: opaque triangles are drawn on their own.
void GraphicsDevice::Use(SDL_Texture* newTexture, Blend newBlend, bool opaque) {
  SDL_BlendMode mode = newBlend == Blend::Add ? SDL_BLENDMODE_ADD
                       : newBlend == Blend::Multiply ? SDL_BLENDMODE_MUL
                       : opaque && !newTexture ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND;
  if (newTexture == texture && mode == blend) return;
  Flush();
  texture = newTexture;
  blend = mode;
}

void GraphicsDevice::Flush() {
  if (!indices.empty()) {
    if (texture) SDL_SetTextureBlendMode(texture, blend);
    SDL_SetRenderDrawBlendMode(renderer, blend);
    SDL_RenderGeometry(renderer, texture, vertices.data(), static_cast<int>(vertices.size()), indices.data(),
                       static_cast<int>(indices.size()));
  }
  vertices.clear();
  indices.clear();
  texture = nullptr;
}

// Multiplying mixes with a colour that carries its alpha already.
SDL_Color GraphicsDevice::ToBytes(const Color& c, Blend mode) {
  float strength = mode == Blend::Multiply ? Clamp01(c.a) : 1;
  return {ToByte(c.r * strength), ToByte(c.g * strength), ToByte(c.b * strength), ToByte(c.a)};
}

void GraphicsDevice::Quad(const Rect& target, const Rect& part, const Color& color, const Texture* with, Blend mode) {
  Use(with ? Upload(*with) : nullptr, mode, color.a >= 1);
  SDL_Color bytes = ToBytes(color, mode);
  int first = static_cast<int>(vertices.size());
  for (Vector2 corner : {Vector2(0, 0), Vector2(1, 0), Vector2(1, 1), Vector2(0, 1)})
    vertices.push_back({{area.x + (target.x + corner.x * target.width) * area.width,
                         area.y + (1 - target.y - corner.y * target.height) * area.height},
                        bytes,
                        {part.x + corner.x * part.width, 1 - part.y - corner.y * part.height}});
  for (int i : {1, 2}) AddTriangle(first, first + i, first + i + 1, with);
}

// Without a graphics card the pixels of a triangle are counted in numbers that end here: area times place in the texture.
void GraphicsDevice::AddTriangle(int a, int b, int c, const Texture* with) {
  constexpr float Limit = 500e6f;
  auto at = [this](int i) {
    const SDL_FPoint& p = vertices[static_cast<std::size_t>(i)].position;
    return Vector2(p.x, p.y);
  };
  float side = with ? static_cast<float>(Max(with->Width(), with->Height())) : 0;
  if (!with || !(std::fabs(Cross(at(b) - at(a), at(c) - at(a))) * side >= Limit)) {
    for (int i : {a, b, c}) indices.push_back(i);
    return;
  }
  auto middle = [this](int i, int j) {
    SDL_Vertex v = vertices[static_cast<std::size_t>(i)];
    const SDL_Vertex& w = vertices[static_cast<std::size_t>(j)];
    v.position = {(v.position.x + w.position.x) / 2, (v.position.y + w.position.y) / 2};
    v.tex_coord = {(v.tex_coord.x + w.tex_coord.x) / 2, (v.tex_coord.y + w.tex_coord.y) / 2};
    vertices.push_back(v);
    return static_cast<int>(vertices.size()) - 1;
  };
  int ab = middle(a, b), bc = middle(b, c), ca = middle(c, a);
  AddTriangle(a, ab, ca, with);
  AddTriangle(ab, b, bc, with);
  AddTriangle(ca, bc, c, with);
  AddTriangle(ab, bc, ca, with);
}

void Painter::Draw(const Triangles& t, const Transform* pose) {
  GraphicsDevice& d = GraphicsDevice::Get();
  SDL_Texture* texture = t.texture ? d.Upload(*t.texture) : nullptr;
  bool opaque = t.tint.a >= 1 && std::all_of(t.colors.begin(), t.colors.end(), [](const Color& c) { return c.a >= 1; });
  d.Use(texture, t.blend, opaque);

  Vector3 origin, x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};
  if (pose) {
    origin = pose->Position();
    x = pose->TransformVector(x);
    y = pose->TransformVector(y);
    z = pose->TransformVector(z);
  }
  int first = static_cast<int>(d.vertices.size());
  bool behind = false;   // some of it lies too near to the camera, or behind it
  SDL_Color tint = GraphicsDevice::ToBytes(t.tint, t.blend);
  for (std::size_t i = 0; i < t.vertices.size(); ++i) {
    const Vector3& v = t.vertices[i];
    Vector3 p = origin + x * v.x + y * v.y + z * v.z - d.eye;
    behind |= p.z < d.nearPlane;
    float scale = d.perspective ? d.pixelsAtOne / Max(p.z, 1e-6f) : d.pixelsAtOne;
    SDL_Vertex& out = d.vertices.emplace_back();
    out.position = {d.center.x + p.x * scale, d.center.y - p.y * scale};
    out.color = i < t.colors.size() ? GraphicsDevice::ToBytes(t.colors[i] * t.tint, t.blend) : tint;
    if (i < t.uvs.size())
      out.tex_coord = {t.uvs[i].x * t.uvScale.x + t.uvOffset.x, 1 - t.uvs[i].y * t.uvScale.y - t.uvOffset.y};
  }
  auto visible = [&](int i) {
    const Vector3& v = t.vertices[static_cast<std::size_t>(i)];
    return (origin + x * v.x + y * v.y + z * v.z - d.eye).z >= d.nearPlane;
  };
  for (std::size_t i = 0; i + 2 < t.indices.size(); i += 3) {
    if (behind && !(visible(t.indices[i]) && visible(t.indices[i + 1]) && visible(t.indices[i + 2]))) continue;
    d.AddTriangle(first + t.indices[i], first + t.indices[i + 1], first + t.indices[i + 2], t.texture);
  }
}

void Painter::Fill(const Color& color, Blend blend, const Rect& area) {
  GraphicsDevice::Get().Quad(area, {}, color, nullptr, blend);
}

void Painter::DrawTexture(const Texture& texture, const Rect& part, const Color& tint, Blend blend, const Rect& area) {
  GraphicsDevice::Get().Quad(area, part, tint, &texture, blend);
}

void Painter::Brighten(float amount) {
  if (amount > 0) Fill(Color(1, 1, 1, amount), Blend::Add);
  if (amount < 0) Fill(Color(0, 0, 0, -amount));
}

// --- the public face -------------------------------------------------------------------------------------------

namespace Graphics {

void OpenWindow(const std::string& title) {
  GraphicsDevice& d = GraphicsDevice::Get();
  Close();
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");   // a finger is not a mouse as well, nor the other way round
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("There is no display");
  SDL_DisplayMode display;
  if (SDL_GetDesktopDisplayMode(0, &display) == 0) {
    Screen::g_DisplayWidth = display.w;
    Screen::g_DisplayHeight = display.h;
  }
  d.window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, Screen::Width(),
                              Screen::Height(), SDL_WINDOW_RESIZABLE);
  if (!d.window) Fail("No window can be opened");
  d.renderer = SDL_CreateRenderer(d.window, -1, SDL_RENDERER_PRESENTVSYNC);
  if (!d.renderer) Fail("Nothing can be drawn in the window");
  d.id = ++d.lastId;
  SDL_RendererInfo info;
  bool slow = SDL_GetRendererInfo(d.renderer, &info) != 0 || info.flags & SDL_RENDERER_SOFTWARE;
  d.oversampling = slow ? 1 : Oversampling;
}

void Close() {
  GraphicsDevice& d = GraphicsDevice::Get();
  d.CloseRenderer();
  d.width = d.height = 0;
  if (!d.window) return;
  SDL_DestroyWindow(d.window);
  d.window = nullptr;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Render() {
  GraphicsDevice& d = GraphicsDevice::Get();
  d.FindVisible();
  if (!d.window) return;
  auto start = std::chrono::steady_clock::now();
  d.DrawAll();
  if (d.canvas) {
    SDL_SetRenderTarget(d.renderer, nullptr);
    SDL_SetTextureBlendMode(d.canvas, SDL_BLENDMODE_NONE);
    SDL_RenderCopy(d.renderer, d.canvas, nullptr, nullptr);
  }
  SDL_RenderPresent(d.renderer);
  bool slow = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() > SlowFrame;
  d.slowFrames = slow ? d.slowFrames + 1 : 0;
  if (d.slowFrames >= SlowFrames) d.oversampling = 1;
}

std::shared_ptr<Texture> Capture() {
  GraphicsDevice& d = GraphicsDevice::Get();
  d.DrawAll();
  std::vector<std::uint32_t> large(static_cast<std::size_t>(d.width) * d.height);
  if (SDL_RenderReadPixels(d.renderer, nullptr, SDL_PIXELFORMAT_RGBA32, large.data(), d.width * 4) != 0)
    Fail("The picture cannot be read");
  int scale = d.width / Screen::Width(), w = Screen::Width(), h = Screen::Height();
  std::vector<std::uint32_t> pixels(static_cast<std::size_t>(w) * h);
  const auto* from = reinterpret_cast<const std::uint8_t*>(large.data());
  auto* to = reinterpret_cast<std::uint8_t*>(pixels.data());
  for (int y = 0; y < h; ++y)
    for (int x = 0; x < w; ++x, to += 4) {
      int sum[3] = {};
      for (int dy = 0; dy < scale; ++dy)
        for (int dx = 0; dx < scale; ++dx) {
          const std::uint8_t* p = from + (static_cast<std::size_t>(y * scale + dy) * d.width + x * scale + dx) * 4;
          for (int c = 0; c < 3; ++c) sum[c] += p[c];
        }
      for (int c = 0; c < 3; ++c) to[c] = static_cast<std::uint8_t>((sum[c] + scale * scale / 2) / (scale * scale));
      to[3] = 255;
    }
  return std::make_shared<Texture>(w, h, std::move(pixels));
}

void SaveScreenshot(const std::string& path) {
  std::vector<std::uint8_t> png = Capture()->ToPng();
  if (png.empty() || !Files::Write(path, png)) throw std::runtime_error("The picture \"" + path + "\" cannot be written");
}

}  // namespace Graphics
}  // namespace platform
