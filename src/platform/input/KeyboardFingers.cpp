/*
 * Turns keys and a pad's stick into two made-up touches. A key change is looked up as a move,
 * remembered in m_Held, and then drives either the stick finger or the thumb finger; both work
 * from what is still held, so overlapping keys resolve themselves. Outside Task::Play new presses
 * are queued or dropped, and Update, which has to run each frame, plays the queue once the game
 * goes on.
 */
#include "platform/input/KeyboardFingers.h"

#include <algorithm>
#include <utility>

#include "platform/drawing/Screen.h"

namespace platform {
namespace {

constexpr float StickWay = 60;      // pixels from the centre: a full deflection, yet no sideways swipe
constexpr float SwipeWay = 110;     // pixels, enough also after a tap
constexpr Vector2 StickHome{0.16f, 0.28f}, ThumbHome{0.72f, 0.42f};   // parts of the screen

Vector2 OnScreen(Vector2 part) { return {part.x * Screen::Width(), part.y * Screen::Height()}; }

}  // namespace

KeyboardFingers::Move KeyboardFingers::MoveOf(Key key) {
  const std::pair<Key, Move> moves[] = {
      {g_Keys.up, Move::Up},     {g_Keys.down, Move::Down},   {g_Keys.left, Move::Left}, {g_Keys.right, Move::Right},
      {g_Keys.tap, Move::Tap},   {g_Keys.swipeDown, Move::SwipeDown}, {g_Keys.swipeUp, Move::SwipeUp},
      {Key::UpArrow, Move::Up},  {Key::DownArrow, Move::Down}, {Key::LeftArrow, Move::Left},
      {Key::RightArrow, Move::Right}};
  // The player's own keys come before the fixed arrows, so an arrow chosen for tapping taps and
  // does not steer.
  for (const auto& [of, move] : moves)
    if (of == key && key != Key::None) return move;
  return Move::None;
}

int KeyboardFingers::Held(Move move) const {
  return static_cast<int>(std::count_if(m_Held.begin(), m_Held.end(), [&](auto& held) { return held.second == move; }));
}

void KeyboardFingers::SetKey(Key key, bool down) {
  // Erasing first keeps a key from being queued twice, and makes a key released during the wait
  // vanish unplayed.
  std::erase(m_Waiting, key);
  if (down && g_Task != Task::Play) {
    if (g_Task == Task::Wait || MoveOf(key) < Move::Tap) m_Waiting.push_back(key);
    return;
  }
  auto held = std::find_if(m_Held.begin(), m_Held.end(), [&](auto& h) { return h.first == key; });
  // Drops a second press and a release of something that never began; past this line a release
  // always has a valid entry in m_Held.
  if (down == (held != m_Held.end())) return;
  const Move move = down ? MoveOf(key) : held->second;
  if (move == Move::None) return;
  if (down) m_Held.emplace_back(key, move);
  else m_Held.erase(held);
  // This comparison, like the one above, relies on the order of Move: the directions stand before
  // Tap.
  if (move < Move::Tap) MoveStick();
  else MoveThumb(move, down);
}

void KeyboardFingers::Update() {
  const bool play = g_Task == Task::Play;
  // The list is emptied before the loop because SetKey itself erases from m_Waiting.
  if (play) for (Key key : std::exchange(m_Waiting, {})) SetKey(key, true);
  // Outside Play a deflected pad is ignored here, while a centred one still gets through so that
  // its finger can be lifted.
  if (play || m_PadStick == Vector2()) MoveStick();
}

void KeyboardFingers::MoveThumb(Move move, bool down) {
  if (down) {
    if (move != Move::Tap) Swipe(move == Move::SwipeUp ? 1 : -1);
    else if (!m_ThumbHeld) Press();
    return;
  }
  const bool swipes = Held(Move::SwipeDown) + Held(Move::SwipeUp) > 0;
  if (!m_ThumbHeld || swipes) return;
  if (!Held(Move::Tap)) {
    Lift();
  } else if (m_ThumbSwiped) {   // the tap goes on after a swipe: that takes a new touch
    Lift();
    Press();
  }
}

void KeyboardFingers::MoveStick() {
  const int left = Held(Move::Left), right = Held(Move::Right), up = Held(Move::Up), down = Held(Move::Down);
  const bool keys = left + right + up + down > 0, held = keys || m_PadStick != Vector2();
  auto side = [](int towards, int back) { return static_cast<float>((towards > 0) - (back > 0)); };
  // Opposite keys cancel each other, and diagonals are shortened to length 1: up and right
  // together give about 0.71 each, or 42 of the 60 pixels.
  const Vector2 way = keys ? Normalize(Vector2(side(right, left), side(up, down))) : m_PadStick;
  if (held && !m_StickHeld) Input::TouchDown(StickFinger, m_StickStart = m_StickNow = OnScreen(StickHome));
  const Vector2 target = m_StickStart + way * StickWay;
  if (held && target != m_StickNow) Input::TouchMove(StickFinger, m_StickNow = target);
  if (!held && m_StickHeld) Input::TouchUp(StickFinger, m_StickNow);
  m_StickHeld = held;
}

void KeyboardFingers::Swipe(float direction) {
  if (m_ThumbHeld && m_ThumbSwiped) Lift();   // one touch makes one swipe
  if (!m_ThumbHeld) Press();
  m_Thumb.y += direction * SwipeWay;
  Input::TouchMove(ThumbFinger, m_Thumb);
  m_ThumbSwiped = true;
}

void KeyboardFingers::Press() {
  Input::TouchDown(ThumbFinger, m_Thumb = OnScreen(ThumbHome));
  m_ThumbHeld = true;
  m_ThumbSwiped = false;
}

void KeyboardFingers::Lift() {
  Input::TouchUp(ThumbFinger, m_Thumb);
  m_ThumbHeld = false;
}

// Clears the held and waiting keys as well, so a later release of one of them does nothing.
void KeyboardFingers::Release() {
  if (m_StickHeld) Input::TouchUp(StickFinger, m_StickNow);
  if (m_ThumbHeld) Lift();
  *this = {};
}

}  // namespace platform
