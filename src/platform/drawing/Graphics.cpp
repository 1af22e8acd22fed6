#include "platform/drawing/Graphics.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <stdexcept>
#include <tuple>

#include "platform/data/Files.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Rasterizer.h"
#include "platform/drawing/Renderer.h"
#include "platform/drawing/Screen.h"
#include "platform/drawing/Ui.h"
#include "platform/scene/Runtime.h"

namespace platform {

// Samples to a pixel, in each direction: soft edges everywhere.
constexpr int FineSamples = 2;
// A window that is slower than this for a while does without.
constexpr double SlowFrame = 0.030;   // seconds
constexpr int SlowFrames = 20;

struct GraphicsDevice {
  // --- the window ---
  SDL_Window* window = nullptr;
  SDL_Renderer* renderer = nullptr;
  SDL_Texture* canvas = nullptr;        // takes the finished picture
  int width = 0, height = 0;            // of the canvas
  int samples = FineSamples;
  int slowFrames = 0;                   // in a row
  std::vector<std::uint32_t> picture;

  // --- the camera that is being drawn ---
  Rasterizer rasterizer;
  Vector3 eye;
  Vector2 center;                       // of its view, pixels
  Rect area;                            // its part of the picture, pixels from the top left
  float nearPlane = 0;
  float pixelsAtOne = 0;                // pixels to a world unit at distance 1, or everywhere without perspective
  bool perspective = false;

  struct Item {
    int layer, order;
    float z;
    std::uint32_t serial;
    Renderer* renderer;
  };
  std::vector<Item> items;
  std::vector<std::shared_ptr<Texture>> targets;
  std::uint32_t phase = 0;              // counts the drawing phases

  static GraphicsDevice& Get() {
    static auto& device = *new GraphicsDevice;
    return device;
  }

  void DrawAll(int samplesToPixel, std::vector<std::uint32_t>& into);
  void Show(const std::vector<std::uint32_t>& picture);
  void Collect(const Camera& camera, std::uint32_t markSeen);
  void DrawCamera(Camera& camera);
  void DrawInterface();
  void FindVisible();

  float ScaleAt(float distance) const { return perspective ? pixelsAtOne / Max(distance, 1e-6f) : pixelsAtOne; }
  void Quad(const Rect& target, const Rect& part, const Color& color, const Texture* texture, Blend blend);
};

[[noreturn]] static void Fail(const char* what) { throw std::runtime_error(std::string(what) + ": " + SDL_GetError()); }

// --- what is drawn ---------------------------------------------------------------------------------------------

void GraphicsDevice::Collect(const Camera& camera, std::uint32_t markSeen) {
  items.clear();
  const Vector3& position = camera.Position();
  for (Renderer* r : Renderer::Registered()) {
    if (!(camera.cullingMask >> r->Object().Layer() & 1)) continue;
    Bounds3 bounds;
    Guarded("WorldBounds", *r, [&] { bounds = r->WorldBounds(); });
    float farthest = bounds.max.z - position.z;   // where the view is widest
    if (farthest < camera.nearPlane) continue;
    Vector2 half = camera.HalfView(farthest), eye{position};
    if (!bounds.InPlane().Overlaps({eye - half, eye + half})) continue;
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
    r.SetVisible(r.m_Seen == phase);
  }
}

void GraphicsDevice::DrawCamera(Camera& camera) {
  const Rect& v = camera.viewport;
  const Vector2 picture = camera.PictureSize();
  area = {v.x * picture.x, (1 - v.yMax()) * picture.y, v.width * picture.x, v.height * picture.y};
  if (area.width <= 0 || area.height <= 0) return;
  center = area.Center();
  eye = camera.Position();
  perspective = !camera.orthographic;
  nearPlane = camera.nearPlane;
  pixelsAtOne = area.height / (2 * camera.HalfView(1).y);
  rasterizer.SetClip(area);

  Painter painter;
  if (camera.clears) painter.Fill(camera.target ? camera.backgroundColor : camera.backgroundColor.WithAlpha(1));
  Collect(camera, 0);
  for (const Item& item : items) Guarded("Draw", *item.renderer, [&] { item.renderer->Draw(painter); });
  for (const ComponentPtr& c : camera.Object().Components())
    if (auto* effect = dynamic_cast<CameraEffect*>(c.get()); effect && c->IsActiveAndEnabled())
      Guarded("OnCameraRendered", *c, [&] { effect->OnCameraRendered(painter); });
}

// In pixels of the screen.
void GraphicsDevice::DrawInterface() {
  area = {0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
  center = area.Center();
  eye = Vector3(center, -1000);
  perspective = false;
  pixelsAtOne = 1;
  nearPlane = 0;
  rasterizer.SetClip(area);
  Painter painter;
  Canvas::DrawAll(painter);
}

void GraphicsDevice::DrawAll(int samplesToPixel, std::vector<std::uint32_t>& into) {
  auto drawCameras = [&](const std::shared_ptr<Texture>& target) {
    for (Camera* camera : Camera::All())
      if (camera->target == target) DrawCamera(*camera);
  };
  targets.clear();
  for (Camera* camera : Camera::All())
    if (camera->target && std::find(targets.begin(), targets.end(), camera->target) == targets.end())
      targets.push_back(camera->target);
  for (const std::shared_ptr<Texture>& target : targets) {   // first, so that the screen's cameras can show them
    rasterizer.Begin(target->Width(), target->Height(), samplesToPixel, 0);
    drawCameras(target);
    rasterizer.Finish(target->Overwrite());
  }
  targets.clear();
  rasterizer.Begin(Screen::Width(), Screen::Height(), samplesToPixel);
  drawCameras(nullptr);
  DrawInterface();
  rasterizer.Finish(into);
}

// --- the painter -----------------------------------------------------------------------------------------------

void Painter::Draw(const Triangles& t, const Transform* pose) {
  GraphicsDevice& d = GraphicsDevice::Get();
  Vector3 origin, x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};
  if (pose) {
    origin = pose->Position();
    x = pose->TransformVector(x);
    y = pose->TransformVector(y);
    z = pose->TransformVector(z);
  }
  origin -= d.eye;
  auto place = [&](const Vector3& v) { return origin + x * v.x + y * v.y + z * v.z; };   // as the camera sees it
  auto toPixels = [&](const Vector3& p) { return d.center + Vector2(p.x, -p.y) * d.ScaleAt(p.z); };

  auto& vertices = d.rasterizer.Vertices();
  bool behind = false;   // some of it lies too near to the camera, or behind it
  for (std::size_t i = 0; i < t.vertices.size(); ++i) {
    Vector3 p = place(t.vertices[i]);
    behind |= p.z < d.nearPlane;
    Rasterizer::Vertex& out = vertices.emplace_back();
    out.position = toPixels(p);
    out.color = i < t.colors.size() ? t.colors[i] * t.tint : t.tint;
    if (i < t.uvs.size()) out.uv = {t.uvs[i].x * t.uvScale.x + t.uvOffset.x, 1 - t.uvs[i].y * t.uvScale.y - t.uvOffset.y};
  }
  auto& indices = d.rasterizer.Indices();
  auto visible = [&](int i) { return place(t.vertices[static_cast<std::size_t>(i)]).z >= d.nearPlane; };
  for (std::size_t i = 0; i + 2 < t.indices.size(); i += 3) {
    if (behind && !(visible(t.indices[i]) && visible(t.indices[i + 1]) && visible(t.indices[i + 2]))) continue;
    indices.insert(indices.end(), &t.indices[i], &t.indices[i] + 3);
  }

  Rasterizer::Paint paint{.texture = t.texture, .blend = t.blend};
  Cutout cutout;
  if (t.cutout) {   // texture coordinates from the top, places in pixels
    cutout = *t.cutout;
    cutout.windowMin.y = 1 - t.cutout->windowMax.y;
    cutout.windowMax.y = 1 - t.cutout->windowMin.y;
    cutout.maskOffset.y = 1 - cutout.maskScale.y - cutout.maskOffset.y;
    Vector3 from(Vector2(cutout.origin - d.eye), origin.z);
    cutout.origin = toPixels(from);
    cutout.reach = Max(cutout.reach, 1e-3f) * d.ScaleAt(from.z);
    paint.cutout = &cutout;
  }
  d.rasterizer.Add(paint);
}

void GraphicsDevice::Quad(const Rect& target, const Rect& part, const Color& color, const Texture* texture, Blend blend) {
  for (Vector2 corner : {Vector2(0, 0), Vector2(1, 0), Vector2(1, 1), Vector2(0, 1)})
    rasterizer.Vertices().push_back({{area.x + (target.x + corner.x * target.width) * area.width,
                                      area.y + (1 - target.y - corner.y * target.height) * area.height},
                                     {part.x + corner.x * part.width, 1 - part.y - corner.y * part.height},
                                     color});
  rasterizer.Indices().insert(rasterizer.Indices().end(), {0, 1, 2, 0, 2, 3});
  rasterizer.Add({.texture = texture, .blend = blend, .coarse = true});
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

// --- the window ------------------------------------------------------------------------------------------------

void GraphicsDevice::Show(const std::vector<std::uint32_t>& picture) {
  if (!canvas || width != Screen::Width() || height != Screen::Height()) {
    width = Screen::Width();
    height = Screen::Height();
    if (canvas) SDL_DestroyTexture(canvas);
    canvas = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STREAMING, width, height);
    if (!canvas) Fail("The picture cannot be shown");
    SDL_SetTextureBlendMode(canvas, SDL_BLENDMODE_NONE);
  }
  SDL_UpdateTexture(canvas, nullptr, picture.data(), width * 4);
  SDL_RenderCopy(renderer, canvas, nullptr, nullptr);
  SDL_RenderPresent(renderer);
}

namespace Graphics {

void OpenWindow(const std::string& title) {
  GraphicsDevice& d = GraphicsDevice::Get();
  Close();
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
  d.samples = FineSamples;
}

void Close() {
  GraphicsDevice& d = GraphicsDevice::Get();
  if (!d.window) return;
  if (d.canvas) SDL_DestroyTexture(d.canvas);
  if (d.renderer) SDL_DestroyRenderer(d.renderer);
  SDL_DestroyWindow(d.window);
  d.canvas = nullptr;
  d.renderer = nullptr;
  d.window = nullptr;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Render() {
  GraphicsDevice& d = GraphicsDevice::Get();
  d.FindVisible();
  if (!d.window) return;
  auto start = std::chrono::steady_clock::now();
  d.DrawAll(d.samples, d.picture);
  bool slow = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() > SlowFrame;
  d.slowFrames = slow ? d.slowFrames + 1 : 0;
  if (d.slowFrames >= SlowFrames) d.samples = 1;
  d.Show(d.picture);
}

std::shared_ptr<Texture> Capture() {
  std::vector<std::uint32_t> picture;
  GraphicsDevice::Get().DrawAll(FineSamples, picture);
  return std::make_shared<Texture>(Screen::Width(), Screen::Height(), std::move(picture));
}

void SaveScreenshot(const std::string& path) {
  std::vector<std::uint8_t> png = Capture()->ToPng();
  if (png.empty() || !Files::Write(path, png)) throw std::runtime_error("The picture \"" + path + "\" cannot be written");
}

}  // namespace Graphics
}  // namespace platform
