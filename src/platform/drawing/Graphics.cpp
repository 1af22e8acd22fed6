/*
 * Draws a frame: finds which renderers the cameras see, records each camera's picture, and has it
 * drawn by the graphics card or the software rasterizer. The device's view fields (area, center,
 * eye, perspective, nearPlane, pixelsAtOne) are shared state, set by LookThrough for a camera and
 * by DrawInterface for the interface, so they must be set anew before each kind of drawing. Render
 * brings visibility up to date first and then lets the window draw.
 */
#include "platform/drawing/Graphics.h"

#include <algorithm>
#include <stdexcept>
#include <tuple>

#include "platform/data/Files.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/GraphicsCard.h"
#include "platform/drawing/GraphicsDevice.h"
#include "platform/drawing/Rasterizer.h"
#include "platform/drawing/Renderer.h"
#include "platform/drawing/Screen.h"
#include "platform/drawing/Window.h"
#include "platform/scene/Runtime.h"
#include "platform/ui/Canvas.h"

namespace platform {

GraphicsDevice& GraphicsDevice::Get() {
  static auto& device = *new GraphicsDevice;
  return device;
}

// Has two uses: with a mark it only stamps the renderers in view, with 0 it fills m_Items for
// drawing. The list is emptied in both cases.
void GraphicsDevice::Collect(const Camera& camera, std::uint32_t markSeen) {
  m_Items.clear();
  const Vector3& position = camera.Position();
  for (Renderer* r : Renderer::Registered()) {
    if (!(camera.cullingMask >> r->Object().Layer() & 1)) continue;
    Bounds3 bounds;
    Guarded("WorldBounds", *r, [&] { bounds = r->WorldBounds(); });
    // A perspective view widens with distance, so testing at the far side of the bounds loses
    // nothing that shows, though it may keep something that does not.
    float farthest = bounds.max.z - position.z;   // where the view is widest
    if (farthest < camera.nearPlane) continue;
    const float margin = r->SeenFrom();
    Vector2 half = camera.HalfView(farthest) + Vector2(margin, margin), eye{position};
    if (!bounds.InPlane().Overlaps({eye - half, eye + half})) continue;
    if (markSeen) r->m_Seen = markSeen;
    else m_Items.push_back({static_cast<int>(r->sortingLayer), r->sortingOrder, r->Position().z, r->m_Serial, r});
  }
  std::sort(m_Items.begin(), m_Items.end(), [](const Item& a, const Item& b) {
    // By layer, then order, then the greater z first, so that nearer things cover farther ones.
    // The serial settles ties, without which equal items could change places between frames.
    return std::tuple(a.layer, a.order, -a.z, a.serial) < std::tuple(b.layer, b.order, -b.z, b.serial);
  });
}

void GraphicsDevice::FindVisible() {
  // A new number for each pass makes older stamps invalid without resetting them.
  ++m_Phase;
  for (const Camera* camera : Camera::All()) Collect(*camera, m_Phase);
  // By index: who hears that it became visible may enable or disable others.
  auto& all = Renderer::Registered();
  for (std::size_t i = 0; i < all.size(); ++i) {
    Renderer& r = *all[i];
    r.SetVisible(r.m_Seen == m_Phase);
  }
}

void GraphicsDevice::LookThrough(const Camera& camera) {
  const Rect& v = camera.viewport;
  const Vector2 size = camera.PictureSize();
  // Whole pixels: in a row that is partly its own, it would show through beneath what covers its edge.
  const float left = std::round(v.x * size.x), top = std::round((1 - v.yMax()) * size.y);
  // The edges are rounded, not the size, so viewports that touch share an edge. Viewports count y
  // from the bottom and pixels from the top: the lower half of a picture 1080 high gets top 540
  // and height 540.
  area = {left, top, std::round(v.xMax() * size.x) - left, std::round((1 - v.y) * size.y) - top};
  center = area.Center();
  eye = camera.Position();
  perspective = !camera.orthographic;
  nearPlane = camera.nearPlane;
  // Pixels for one world unit at distance 1: 1080 high with an orthographicSize of 5 gives 1080 /
  // 10 = 108.
  pixelsAtOne = area.height / (2 * camera.HalfView(1).y);
}

void GraphicsDevice::DrawCamera(Camera& camera) {
  LookThrough(camera);
  if (area.width <= 0 || area.height <= 0) return;
  picture.SetClip(area);

  Painter painter;
  // On the screen the background is made opaque; a target keeps the alpha of its colour.
  if (camera.clears) painter.Fill(camera.target ? camera.backgroundColor : camera.backgroundColor.WithAlpha(1));
  Collect(camera, 0);
  for (const Item& item : m_Items) Guarded("Draw", *item.renderer, [&] { item.renderer->Draw(painter); });
  DrawInterface(&camera);
  // DrawInterface has replaced the eye, centre and scale, and the effects need the camera's own
  // again.
  LookThrough(camera);
  for (const ComponentPtr& c : camera.Object().Components())
    if (auto* effect = dynamic_cast<CameraEffect*>(c.get()); effect && c->IsActiveAndEnabled())
      Guarded("OnCameraRendered", *c, [&] { effect->OnCameraRendered(painter); });
}

// In pixels; as part of a camera's picture, or over all.
void GraphicsDevice::DrawInterface(const Camera* camera) {
  const Vector2 size = camera ? camera->PictureSize() : Screen::Size();
  // With a camera its clip and area stay in force; without one the whole screen is opened.
  if (!camera) picture.SetClip(area = {0, 0, size.x, size.y});
  center = size / 2;
  eye = Vector3(center, -1000);
  perspective = false;
  pixelsAtOne = 1;
  nearPlane = 0;
  Painter painter;
  Canvas::DrawAll(painter, camera);
}

// Without a card the screen's picture goes into `pixels`, and the result is what Rasterize tells;
// with a card `pixels` stays untouched and the result is true.
bool GraphicsDevice::DrawAll(GraphicsCard* card, bool soft, std::vector<std::uint32_t>& pixels, BandMarks* marks) {
  auto drawCameras = [&](const std::shared_ptr<Texture>& target) {
    for (Camera* camera : Camera::All())
      if (camera->target == target) DrawCamera(*camera);
  };
  // Each target is listed once even if several cameras share it, since they are all drawn into one
  // picture.
  m_Targets.clear();
  for (Camera* camera : Camera::All())
    if (camera->target && std::find(m_Targets.begin(), m_Targets.end(), camera->target) == m_Targets.end())
      m_Targets.push_back(camera->target);
  for (const std::shared_ptr<Texture>& target : m_Targets) {   // first, so that the screen's cameras can show them
    picture.Begin(target->Width(), target->Height(), false);
    drawCameras(target);
    if (card) {
      card->Fill(picture);
      card->CopyTo(target->ToDraw());
    } else {
      Rasterize(picture, soft, target->Overwrite());
    }
  }
  // Lets go of the textures, so this list does not keep them alive until the next frame.
  m_Targets.clear();
  picture.Begin(Screen::Width(), Screen::Height());
  drawCameras(nullptr);
  DrawInterface(nullptr);
  bool isNew = true;
  if (card) card->Fill(picture);
  else isNew = Rasterize(picture, soft, pixels, marks);
  picture.End();
  return isNew;
}

namespace Graphics {

// Never destroyed by the program's exit: when the display is gone, that would wait for it for ever.
static auto& s_Window = *new std::unique_ptr<Window>;

void OpenWindow(const std::string& title, Filler filler) {
  // The old window is gone before the new one is made.
  Close();
  s_Window = std::make_unique<Window>(title, filler);
}
void Close() { s_Window.reset(); }

void Render() {
  GraphicsDevice::Get().FindVisible();
  if (s_Window) s_Window->Draw();
}

bool SetsPace() { return s_Window && s_Window->SetsPace(); }

// Draws anew in software, so it needs neither a window nor a card.
std::shared_ptr<Texture> Capture() {
  std::vector<std::uint32_t> pixels;
  GraphicsDevice::Get().DrawAll(nullptr, true, pixels);
  return std::make_shared<Texture>(Screen::Width(), Screen::Height(), std::move(pixels));
}

void SaveScreenshot(const std::string& path) {
  std::vector<std::uint8_t> png = Capture()->ToPng();
  // An empty result from ToPng counts as a failure too, so no empty file is written.
  if (png.empty() || !Files::Write(path, png)) throw std::runtime_error("The picture \"" + path + "\" cannot be written");
}

}  // namespace Graphics

void Screen::SetResolution(int width, int height, bool fullScreen) {
  g_IsFullScreen = fullScreen;
  // An open window takes over the request; the size is stored directly only when there is none.
  if (Graphics::s_Window) return Graphics::s_Window->SetResolution(width, height, fullScreen);
  g_Width = width;
  g_Height = height;
}

}  // namespace platform
