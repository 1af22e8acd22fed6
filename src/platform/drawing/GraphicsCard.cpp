/*
 * Draws a list of triangles with OpenGL ES and hands the result on: to the window, into a texture
 * or back into memory. Fill draws batches of commands into a multisampled surface of the picture's
 * size, averages that into a plain texture and leaves both in m_Surface, from which Show, CopyTo
 * and Read take their pixels, so Fill has to come first. Surfaces and uploaded images stay on the
 * card from one picture to the next until they fall out of use. The top row of a picture is GL's
 * row 0, and only Show turns it over.
 */
#include "platform/drawing/GraphicsCard.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstddef>
#include <stdexcept>

#include "platform/drawing/Screen.h"

namespace platform {
namespace {

// An upper limit: the constructor lowers it to what the card offers.
constexpr int SamplesToPixel = 4;
constexpr int KeptPictures = 60;          // a surface that none of so many needed is given back

// Places arrive in pixels from the top left. With a width of 800 the scale is 0.0025, so x = 0
// goes to -1, 400 to 0 and 800 to 1. Tints are limited to 0..1 and multiplied by their alpha here:
// (1, 0.5, 0, 0.5) becomes (0.5, 0.25, 0, 0.5), which SetBlend's factors count on.
constexpr const char* VertexCode = R"(
uniform vec2 scale;
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 coordinates;
layout(location = 2) in vec4 tint;
out vec2 pixel, uv;
out vec4 color;
void main() {
  gl_Position = vec4(place * scale - 1.0, 0.0, 1.0);
  pixel = place;
  uv = coordinates;
  vec4 c = clamp(tint, 0.0, 1.0);
  color = vec4(c.rgb * c.a, c.a);
}
)";

// The second half is for cutouts alone.
constexpr const char* FragmentCode = R"(
uniform sampler2D picture;
in vec2 pixel, uv;
in vec4 color;
out vec4 result;
#ifdef CUT
uniform vec4 window;        // least, then greatest coordinates
uniform sampler2D mask;
uniform vec4 maskPlace;     // scale, offset
uniform sampler2D spots;
uniform vec4 dissolve;      // origin, reach, how much is shown
uniform bool fromOrigin;
#endif
void main() {
  result = color * texture(picture, uv);
#ifdef CUT
  vec2 width = max(fwidth(uv), vec2(1e-9));
  vec2 inside = clamp((uv - window.xy) / width + 0.5, 0.0, 1.0) * clamp((window.zw - uv) / width + 0.5, 0.0, 1.0);
  vec2 way = (pixel - dissolve.xy) / dissolve.z;
  float late = min(length(way), 1.0) * (1.0 - PATCHES) + texture(spots, way).r * PATCHES;
  float there = clamp((dissolve.w * (1.0 + SOFT) - late) / SOFT, 0.0, 1.0);
  if (fromOrigin) there = 1.0 - there;
#ifdef DRAIN                  // the picture is what lies behind, the mask how much of each hue stays
  vec4 seen = texelFetch(picture, ivec2(gl_FragCoord.xy), 0);
  float most = max(max(seen.r, seen.g), seen.b), range = max(most - min(min(seen.r, seen.g), seen.b), 1e-4);
  float hue = most == seen.r ? (seen.g - seen.b) / range
            : most == seen.g ? 2.0 + (seen.b - seen.r) / range : 4.0 + (seen.r - seen.g) / range;
  int place = int(floor(hue * 256.0));
  float stays = mix(texelFetch(mask, ivec2(1536, 0), 0).a,
                    texelFetch(mask, ivec2(place < 0 ? place + 1536 : place, 0), 0).a, min(range * 16.0, 1.0));
  float gone = (1.0 - stays) * color.a * there;
  result = vec4(mix(seen.rgb, vec3(dot(seen.rgb, vec3(77, 151, 28) / 256.0)), gone), seen.a);
#else
  result *= inside.x * inside.y * texture(mask, uv * maskPlace.xy + maskPlace.zw).a * there;
#endif
#endif
}
)";

// The head goes in as a first string of its own, because #version has to stand before all other
// code. A shader that does not compile ends in an exception with up to 999 characters of the
// driver's log.
GLuint Compile(GLenum kind, const std::string& head, const char* code) {
  const GLuint shader = glCreateShader(kind);
  const char* parts[] = {head.c_str(), code};
  glShaderSource(shader, 2, parts, nullptr);
  glCompileShader(shader);
  GLint worked = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &worked);
  if (worked) return shader;
  char text[1000] = "";
  glGetShaderInfoLog(shader, sizeof text, nullptr, text);
  throw std::runtime_error(std::string("The graphics card refuses a shader: ") + text);
}

// Leaves the new texture bound to the active unit, and the constructor fills it through that
// binding. Storage made this way has a fixed size and exactly these levels, so even a texture with
// one level works with samplers that ask for mipmaps.
GLuint NewTexture(int width, int height, int levels, GLenum format = GL_RGBA8) {
  GLuint name = 0;
  glGenTextures(1, &name);
  glBindTexture(GL_TEXTURE_2D, name);
  glTexStorage2D(GL_TEXTURE_2D, levels, format, width, height);
  return name;
}

GLuint NewSampler(GLenum wrap) {
  GLuint name = 0;
  glGenSamplers(1, &name);
  glSamplerParameteri(name, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
  glSamplerParameteri(name, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glSamplerParameteri(name, GL_TEXTURE_WRAP_S, static_cast<GLint>(wrap));
  glSamplerParameteri(name, GL_TEXTURE_WRAP_T, static_cast<GLint>(wrap));
  return name;
}

// Blending stays switched on from the constructor on; this only picks the factors. Alpha gives
// source + behind * (1 - alpha): half-covering red (0.5, 0, 0, 0.5) over white leaves (1, 0.5,
// 0.5).
void SetBlend(Blend blend) {   // colours carry their alpha
  switch (blend) {
    case Blend::Alpha: return glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    case Blend::Add: return glBlendFunc(GL_ONE, GL_ONE);
    // Source * behind + behind * (1 - alpha): where alpha is 0 nothing changes, where it is 1 the
    // two are multiplied.
    case Blend::Multiply: return glBlendFunc(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA);
    // Behind * (1 + source), so black leaves things as they are and white doubles them.
    case Blend::Light: return glBlendFunc(GL_DST_COLOR, GL_ONE);
    // The shader has read what lies behind and mixed it already, so its result replaces the old
    // pixel.
    case Blend::Drain: return glBlendFunc(GL_ONE, GL_ZERO);
  }
}

// Into a buffer that only grows; what the card still reads from it stays untouched.
template <class T>
void Send(GLenum target, const std::vector<T>& data, std::size_t& room) {
  // Room counts elements, not bytes, and doubles from 4096: 5000 vertices get a buffer for 8192.
  room = std::max(room, std::size_t{4096});
  while (room < data.size()) room *= 2;
  glBufferData(target, static_cast<GLsizeiptr>(room * sizeof(T)), nullptr, GL_STREAM_DRAW);
  glBufferSubData(target, 0, static_cast<GLsizeiptr>(data.size() * sizeof(T)), data.data());
}

// Gives the first pixel whose centre is not before v: 2.5 becomes 2, 2.6 becomes 3. Used for both
// ends of a clip, it lets two clips that share an edge meet without a gap or an overlap. The
// limits keep the conversion to int in range.
int ToPixel(float v) { return static_cast<int>(std::ceil(Clamp(v, 0.0f, 1e5f) - 0.5f)); }

}  // namespace

// --- the beginning and the end -----------------------------------------------------------------------------------

GraphicsCard::GraphicsCard() : m_Plain(Build("")), m_Cut(Build("#define CUT\n")),
                               m_Drain(Build("#define CUT\n#define DRAIN\n")) {
  GLint most = 0;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  m_SampleCount = std::min(most, SamplesToPixel);

  using Vertex = Picture::Vertex;
  glGenVertexArrays(1, &m_Layout);
  glBindVertexArray(m_Layout);
  glGenBuffers(1, &m_Vertices);
  glGenBuffers(1, &m_Indices);
  // glVertexAttribPointer remembers the buffer that is bound while it is called, and the vertex
  // array remembers the index buffer, so both are bound before the attributes are described. The
  // order of the parts is that of the locations in VertexCode.
  glBindBuffer(GL_ARRAY_BUFFER, m_Vertices);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_Indices);
  const std::pair<int, std::size_t> parts[] = {
      {2, offsetof(Vertex, position)}, {2, offsetof(Vertex, uv)}, {4, offsetof(Vertex, color)}};
  for (GLuint i = 0; i < 3; ++i) {
    glEnableVertexAttribArray(i);
    glVertexAttribPointer(i, parts[i].first, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                          reinterpret_cast<const void*>(parts[i].second));
  }

  m_Kept = NewSampler(GL_CLAMP_TO_EDGE);
  m_Repeated = NewSampler(GL_REPEAT);
  const std::uint32_t white = 0xffffffff;
  // Takes the place of a missing texture or mask, as multiplying by white changes nothing.
  m_White = NewTexture(1, 1, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &white);

  std::vector<std::uint8_t> spots;
  for (float late : Dissolve::Spots()) spots.push_back(static_cast<std::uint8_t>(late * 255 + 0.5f));
  // One byte to a spot, 0.5 becoming 128. GL expects rows to start at multiples of four bytes
  // unless told otherwise, so Dissolve::Size has to be a multiple of four.
  m_Spots = NewTexture(Dissolve::Size, Dissolve::Size, 1, GL_R8);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, Dissolve::Size, Dissolve::Size, GL_RED, GL_UNSIGNED_BYTE, spots.data());
  // No sampler is bound to the unit of the spots, so the texture's own settings count. The default
  // filter would ask for mipmaps; the default wrap, which repeats, is kept and lets the pattern go
  // on beyond its edge.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);

  glGenFramebuffers(1, &m_Copier);
  glEnable(GL_BLEND);
  glDisable(GL_DITHER);
  // GL calls report nothing by themselves, so this one question covers all the steps above.
  if (HasFailed()) throw std::runtime_error("The graphics card cannot draw the game");
}

GraphicsCard::~GraphicsCard() {
  for (const Surface& surface : m_Surfaces) Delete(surface);
  for (const Upload& upload : m_Uploads) glDeleteTextures(1, &upload.name);
  for (const Program* program : {&m_Plain, &m_Cut, &m_Drain}) glDeleteProgram(program->name);
  for (GLuint name : {m_White, m_Spots}) glDeleteTextures(1, &name);
  for (GLuint name : {m_Kept, m_Repeated}) glDeleteSamplers(1, &name);
  for (GLuint name : {m_Vertices, m_Indices}) glDeleteBuffers(1, &name);
  glDeleteVertexArrays(1, &m_Layout);
  glDeleteFramebuffers(1, &m_Copier);
}

// Makes one of three variants from the same two sources: plain, with cutouts, and draining.
// Uniforms that a variant lacks get the location -1, which glUniform ignores, so Use can treat the
// programs alike.
GraphicsCard::Program GraphicsCard::Build(const char* defines) {
  // Soft and Patches must be floats: std::to_string then writes a decimal point, and GLSL ES does
  // not mix whole numbers with floats.
  const std::string head = std::string("#version 300 es\nprecision highp float;\n") + defines +
                           "#define SOFT " + std::to_string(Dissolve::Soft) + "\n#define PATCHES " +
                           std::to_string(Dissolve::Patches) + "\n";
  const GLuint name = glCreateProgram();
  for (GLuint shader : {Compile(GL_VERTEX_SHADER, head, VertexCode), Compile(GL_FRAGMENT_SHADER, head, FragmentCode)}) {
    glAttachShader(name, shader);
    glDeleteShader(shader);   // once the program goes
  }
  glLinkProgram(name);
  GLint worked = 0;
  glGetProgramiv(name, GL_LINK_STATUS, &worked);
  if (!worked) throw std::runtime_error("The graphics card refuses the shaders");
  // glUniform works on the program in use. The units of the three samplers are set here once and
  // stay with the program.
  glUseProgram(name);
  auto place = [&](const char* uniform) { return glGetUniformLocation(name, uniform); };
  glUniform1i(place("picture"), 0);
  glUniform1i(place("mask"), 1);
  glUniform1i(place("spots"), 2);
  return {name, place("scale"), place("window"), place("maskPlace"), place("dissolve"), place("fromOrigin")};
}

// Needs a current context; without one GL may give no name, and then the answer is false. The
// parts are compared with upper and lower case as written.
bool GraphicsCard::IsSoftware() {
  const GLubyte* text = glGetString(GL_RENDERER);
  const std::string name = text ? reinterpret_cast<const char*>(text) : "";
  for (const char* part : {"llvmpipe", "softpipe", "swrast", "SwiftShader", "Software", "Basic Render"})
    if (name.find(part) != std::string::npos) return true;
  return false;
}

// Asking takes the error away, so a second call can answer false after a first that answered true.
bool GraphicsCard::HasFailed() const { return glGetError() != GL_NO_ERROR; }

// --- surfaces ------------------------------------------------------------------------------------------------------

void GraphicsCard::Delete(const Surface& surface) {
  glDeleteFramebuffers(1, &surface.samples);
  glDeleteFramebuffers(1, &surface.pixels);
  glDeleteRenderbuffers(1, &surface.fineColor);
  glDeleteTextures(1, &surface.color);
}

// Pictures come in few sizes: the window's, and those of the textures that cameras draw into.
void GraphicsCard::UseSurface(int width, int height) {
  ++m_PictureCount;
  std::erase_if(m_Surfaces, [&](const Surface& s) {
    // A surface last used for picture 10 survives picture 70 and goes at picture 71.
    const bool unused = m_PictureCount - s.lastUsed > KeptPictures;
    if (unused) Delete(s);
    return unused;
  });
  auto found = std::find_if(m_Surfaces.begin(), m_Surfaces.end(),
                            [&](const Surface& s) { return s.width == width && s.height == height; });
  if (found == m_Surfaces.end()) {
    Surface s{.width = width, .height = height};
    glGenFramebuffers(1, &s.samples);
    glGenRenderbuffers(1, &s.fineColor);
    glBindFramebuffer(GL_FRAMEBUFFER, s.samples);
    glBindRenderbuffer(GL_RENDERBUFFER, s.fineColor);
    // OpenGL ES 3.0 has no multisampled textures, so the samples live in a renderbuffer, which
    // shaders cannot read. The texture below receives their average and needs the same format for
    // that copy.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, m_SampleCount, GL_RGBA8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, s.fineColor);
    glGenFramebuffers(1, &s.pixels);
    glBindFramebuffer(GL_FRAMEBUFFER, s.pixels);
    s.color = NewTexture(width, height, 1);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, s.color, 0);
    found = m_Surfaces.insert(m_Surfaces.end(), s);
  }
  found->lastUsed = m_PictureCount;
  // A copy of the names, not a pointer, since the vector may move its elements when it grows.
  m_Surface = *found;
}

// Averages the samples when it reads from the multisampled framebuffer, which GL allows only
// between equal rectangles; hence the whole picture. The scissor would cut the copy, so it is
// switched off. Callers that draw on must bind their framebuffer and set the scissor again, as Use
// does.
void GraphicsCard::CopyPixels(unsigned from, unsigned to) {
  glDisable(GL_SCISSOR_TEST);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
  const int w = m_Surface.width, h = m_Surface.height;
  glBlitFramebuffer(0, 0, w, h, 0, 0, w, h, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// The pixels change on the card alone; those that the image holds in memory stay as they were.
// Later commands that use this image find the drawn texture through TextureOf. Only level 0 is
// written.
void GraphicsCard::CopyTo(const Picture::Image& target) {
  const GLuint texture = TextureOf(target);
  glBindFramebuffer(GL_FRAMEBUFFER, m_Copier);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
  CopyPixels(m_Surface.pixels, m_Copier);
}

void GraphicsCard::Show(int width, int height) {
  glDisable(GL_SCISSOR_TEST);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Surface.pixels);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  const Screen::Place place = Screen::PlaceIn(width, height);
  // When the picture leaves part of the window free, the whole window is made black first.
  if (place.width < width || place.height < height) {
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  const int top = height - place.y;   // counted from below
  // The target's vertical ends are swapped, which turns the picture over: in a window 1080 high
  // with a place at y = 60 and 960 high, row 0 goes to 1020 and the last row to 60, counted from
  // below.
  glBlitFramebuffer(0, 0, m_Surface.width, m_Surface.height, place.x, top, place.x + place.width, top - place.height,
                    GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

// Rows come out from top to bottom without turning, each pixel as the bytes red, green, blue,
// alpha. It reads the averaged framebuffer, since GL refuses to read multisampled ones.
void GraphicsCard::Read(std::vector<std::uint32_t>& pixels) {
  pixels.resize(static_cast<std::size_t>(m_Surface.width) * m_Surface.height);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Surface.pixels);
  glReadPixels(0, 0, m_Surface.width, m_Surface.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
}

// --- textures ------------------------------------------------------------------------------------------------------

unsigned GraphicsCard::TextureOf(const Picture::Image& image) {
  for (const Upload& upload : m_Uploads)
    if (upload.image == image.get()) return upload.name;
  const int width = image->levels[0].width, height = image->levels[0].height;
  const int levels = static_cast<int>(image->levels.size());
  // A texture whose pixels changed is a new image of the same size: it takes the place of the old one.
  auto place = std::find_if(m_Uploads.begin(), m_Uploads.end(), [&](const Upload& u) {
    // Storage cannot change its size or its number of levels, so all three must agree.
    return u.width == width && u.height == height && u.levels == levels && u.alive.expired();
  });
  if (place == m_Uploads.end())
    place = m_Uploads.insert(place, {nullptr, {}, NewTexture(width, height, levels), width, height, levels});
  place->image = image.get();
  place->alive = image;
  glBindTexture(GL_TEXTURE_2D, place->name);
  for (int i = 0; i < levels; ++i) {
    const Texture::Level& level = image->levels[static_cast<std::size_t>(i)];
    glTexSubImage2D(GL_TEXTURE_2D, i, 0, 0, level.width, level.height, GL_RGBA, GL_UNSIGNED_BYTE, level.pixels.data());
  }
  return place->name;
}

// Fill calls this after drawing. Called before, it would delete the very textures that TextureOf
// wants to take over for changed images.
void GraphicsCard::ForgetUnused() {
  std::erase_if(m_Uploads, [](const Upload& upload) {
    if (!upload.alive.expired()) return false;
    glDeleteTextures(1, &upload.name);
    return true;
  });
}

// --- drawing -------------------------------------------------------------------------------------------------------

void GraphicsCard::Use(const Picture& picture, const Picture::Command& c) {
  const bool drains = c.blend == Blend::Drain, behind = c.behind || drains;
  // A shader must not read the surface it draws into, so what was drawn so far is copied to the
  // texture first. Each such command costs a copy of the whole picture.
  if (behind) CopyPixels(m_Surface.samples, m_Surface.pixels);
  glBindFramebuffer(GL_FRAMEBUFFER, m_Surface.samples);

  // Both names are found before either is bound, because TextureOf may upload, and that changes
  // the binding of the active unit.
  const GLuint texture = behind ? m_Surface.color : c.texture ? TextureOf(c.texture) : m_White;
  // A draining command must have a texture. It serves as a table with 256 entries for each sixth
  // of the hue circle, read from the alpha of its first row: pure green reads entry 512, while (1,
  // 0, 0.5) has hue -0.5 and reads -128 + 1536 = 1408. Entry 1536 is for greys, and weak colours
  // are mixed towards it.
  const GLuint mask = drains ? TextureOf(c.texture) : c.mask ? TextureOf(c.mask) : m_White;
  glActiveTexture(GL_TEXTURE1);
  glBindTexture(GL_TEXTURE_2D, mask);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, texture);
  glBindSampler(0, c.repeats ? m_Repeated : m_Kept);

  const Program& program = drains ? m_Drain : c.cutout < 0 ? m_Plain : m_Cut;
  glUseProgram(program.name);
  glUniform2f(program.scale, 2.0f / static_cast<float>(picture.width), 2.0f / static_cast<float>(picture.height));
  if (drains || c.cutout >= 0) {
    const Cutout cutout = c.cutout < 0 ? Cutout{} : picture.cutouts[static_cast<std::size_t>(c.cutout)];
    // GLSL ES need not cope with infinite numbers, and the shader subtracts and divides these.
    auto finite = [](float v) { return Clamp(v, -1e6f, 1e6f); };
    const Vector2 least = cutout.windowMin, most = cutout.windowMax;
    glUniform4f(program.window, finite(least.x), finite(least.y), finite(most.x), finite(most.y));
    glUniform4f(program.mask, cutout.maskScale.x, cutout.maskScale.y, cutout.maskOffset.x, cutout.maskOffset.y);
    // Each pixel gets a time from 0 to 1, from its distance to the origin and the spots. Shown is
    // stretched by the soft edge, so that 0 hides and 1 shows everything completely; fromOrigin
    // reverses this. The shader divides by reach, so it must not be 0.
    glUniform4f(program.dissolve, cutout.origin.x, cutout.origin.y, cutout.reach, cutout.shown);
    glUniform1i(program.fromOrigin, cutout.fromOrigin);
  }

  SetBlend(c.blend);
  const int left = ToPixel(c.clip.x), top = ToPixel(c.clip.y);
  glEnable(GL_SCISSOR_TEST);
  // The clip needs no turning, as row 0 is the top here too. A clip that ends before it begins
  // gets size 0 and draws nothing, where a negative size would be a GL error.
  glScissor(left, top, Max(ToPixel(c.clip.xMax()) - left, 0), Max(ToPixel(c.clip.yMax()) - top, 0));
}

void GraphicsCard::Fill(const Picture& picture) {
  UseSurface(picture.width, picture.height);
  glBindFramebuffer(GL_FRAMEBUFFER, m_Surface.samples);
  glViewport(0, 0, picture.width, picture.height);
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, picture.opaque ? 1 : 0);
  glClear(GL_COLOR_BUFFER_BIT);

  glBindSampler(1, m_Kept);
  // The spots keep unit 2 for the whole picture. Unit 0 must be active again afterwards, or the
  // uploads in TextureOf would push them out.
  glActiveTexture(GL_TEXTURE2);
  glBindTexture(GL_TEXTURE_2D, m_Spots);
  glActiveTexture(GL_TEXTURE0);
  // The index buffer comes with the vertex array, so only the vertex buffer has to be bound by
  // itself before sending.
  glBindVertexArray(m_Layout);
  glBindBuffer(GL_ARRAY_BUFFER, m_Vertices);
  Send(GL_ARRAY_BUFFER, picture.vertices, m_VertexRoom);
  Send(GL_ELEMENT_ARRAY_BUFFER, picture.indices, m_IndexRoom);

  // Neighbours with the same state and adjoining indices become one draw call: 0 to 6, 6 to 12 and
  // 12 to 30 make one of 30 indices. Cutouts have uniforms of their own, and commands that read
  // what lies behind need a fresh copy, so these stay alone. Masks need no comparing, since the
  // plain program reads none.
  auto alike = [](const Picture::Command& a, const Picture::Command& b) {
    return a.cutout < 0 && b.cutout < 0 && !a.behind && !b.behind && a.blend != Blend::Drain && a.blend == b.blend &&
           a.texture == b.texture && a.repeats == b.repeats && a.endIndex == b.firstIndex && a.clip == b.clip;
  };
  const std::vector<Picture::Command>& commands = picture.commands;
  for (std::size_t i = 0; i < commands.size();) {
    std::size_t end = i + 1;
    while (end < commands.size() && alike(commands[end - 1], commands[end])) ++end;
    Use(picture, commands[i]);
    const int first = commands[i].firstIndex, count = commands[end - 1].endIndex - first;
    // With an index buffer bound, GL takes this pointer as a distance in bytes from its start.
    const std::size_t offset = static_cast<std::size_t>(first) * sizeof(int);
    glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT, reinterpret_cast<const void*>(offset));
    i = end;
  }
  CopyPixels(m_Surface.samples, m_Surface.pixels);
  ForgetUnused();
}

}  // namespace platform
