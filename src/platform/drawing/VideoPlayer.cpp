/*
 * Reads clips from data files and plays them on the material of a target. A clip holds either
 * frames shown at a fixed rate or shots that glide over a picture, and At turns a time into layers
 * for both kinds. The player keeps the time: each OnUpdate while playing shows the clip at m_Time,
 * then moves it on and loops or stops at the clip's length.
 */
#include "platform/drawing/VideoPlayer.h"

#include "platform/data/AssetBundle.h"
#include "platform/data/Json.h"
#include "platform/scene/Scene.h"
#include "platform/system/Clock.h"
#include "platform/system/Log.h"

namespace platform {

constexpr float CrossFade = 1.2f;   // seconds

FIELDS(VideoShot, picture, seconds, from, to);
FIELDS(VideoPlayer, clip, target, speed);

std::shared_ptr<VideoClip> VideoClip::Load(const std::string& path) {
  const Json data = Scenes::ReadData(path);
  auto clip = std::make_shared<VideoClip>();
  try {
    for (const auto& [key, value] : data.Pairs()) {
      // "shots" sets the length to the sum of their seconds; if the file also has "length", the
      // one read later wins.
      if (key == "frameRate") clip->frameRate = value.ToFloat();
      else if (key == "length") clip->length = value.ToFloat();
      else if (key == "drift") clip->drift = {value[0].ToFloat(), value[1].ToFloat()};
      else if (key == "shots") clip->length = clip->ReadShots(value);
      else if (key == "frames") for (const Json& frame : value.Items()) clip->frames.push_back(Texture::Load(frame.ToString()));
      else throw DataError("unknown field \"" + key + "\"");
    }
    // Written as a negation so that NaN is refused too.
    if (!(clip->frameRate > 0)) throw DataError("frameRate must be above 0");
  } catch (const DataError& e) {
    throw DataError(path + ": " + e.what());
  }
  return clip;
}

float VideoClip::ReadShots(const Json& data) {
  detail::AssetContext context;
  detail::Value<std::vector<VideoShot>>::Read(shots, data, context);
  float sum = 0;
  for (const VideoShot& shot : shots) sum += shot.seconds;
  return sum;
}

std::array<VideoClip::Layer, 2> VideoClip::At(float time) const {
  if (!frames.empty()) {
    // The frames start over when they run out: at 25 a second, time 2 with 40 frames gives 50 % 40
    // = 10.
    const auto frame = static_cast<std::size_t>(ToIntSaturated(time * frameRate)) % frames.size();
    return {Layer{frames[frame], {drift.x * time, drift.y * time, 1, 1}}, Layer{}};
  }
  std::array<Layer, 2> layers;
  for (const VideoShot& shot : shots) {
    const float progress = Clamp01(time / shot.seconds);
    const auto between = [&](float Rect::*side) { return Lerp(shot.from.*side, shot.to.*side, progress); };
    // The shot before stays beneath, at the end of its movement, while the next fades in. With
    // shots of 4 and 5 seconds, time 5 leaves 1 second in the second one: its alpha is 1 / 1.2,
    // about 0.83. Past the last shot, that one stays.
    layers[0] = std::move(layers[1]);
    layers[1] = {shot.picture, {between(&Rect::x), between(&Rect::y), between(&Rect::width), between(&Rect::height)},
                 layers[0].texture ? Clamp01(time / CrossFade) : 1};
    // The lower layer is opaque even if its shot was too short to finish its own fade.
    layers[0].alpha = 1;
    if ((time -= shot.seconds) < 0) break;
  }
  return layers;
}

void VideoPlayer::Prepare() {
  m_IsAsked = clip != nullptr;
  m_IsPrepared = m_IsPlaying = false;
  m_Time = 0;
}

void VideoPlayer::Play(bool loop) {
  // Comes first because Prepare clears m_IsPlaying. A clip already asked for or prepared is not
  // prepared again.
  if (!m_IsPrepared && !m_IsAsked) Prepare();
  m_IsPlaying = clip != nullptr;
  m_IsLooping = loop;
  m_Time = 0;
}

void VideoPlayer::Stop() { m_IsAsked = m_IsPrepared = m_IsPlaying = false; }

int VideoPlayer::Frame() const { return clip ? ToIntSaturated(m_Time * clip->frameRate) : 0; }

void VideoPlayer::OnUpdate() {
  if (!clip) return;
  // Prepare merely asks; the clip counts as prepared from the next update on.
  m_IsPrepared |= m_IsAsked;
  if (!m_IsPlaying) return;
  // Before the time moves on, so that the first update after Play shows time 0.
  ShowFrame();
  m_Time += Clock::UnscaledDelta() * speed;
  if (m_Time < clip->length) return;
  // Looping keeps the overshoot: 10.3 in a clip of 10 seconds goes on at 0.3.
  m_Time = m_IsLooping ? Repeat(m_Time, clip->length) : clip->length;
  m_IsPlaying = m_IsLooping;
}

void VideoPlayer::ShowFrame() {
  static const int MainTexId = PropertyId("_MainTex");
  if (!target) return;
  const VideoClip::Layer shown = clip->At(m_Time)[0];
  if (!shown.texture) return;
  Material& material = target->GetMaterial();
  material.SetTexture(MainTexId, shown.texture);
  material.SetTextureOffset(MainTexId, {shown.part.x, shown.part.y});
}

}  // namespace platform
