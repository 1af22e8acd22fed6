/*
 * Reads recorded touches from text and replays them into the input by frame number. Parsing checks
 * the whole script up front, including that each finger goes down before it moves or lifts, so
 * that playing needs no checks. Playing keeps its position between calls and goes forward only.
 */
#include "platform/input/TouchScript.h"

#include <set>
#include <sstream>

#include "platform/data/Files.h"
#include "platform/input/Input.h"
#include "platform/system/Log.h"

namespace platform {

TouchScript TouchScript::Load(const std::string& path) {
  auto text = Files::ReadText(path);
  if (!text) throw DataError("The touch script \"" + path + "\" cannot be read");
  return Parse(*text, path);
}

TouchScript TouchScript::Parse(std::string_view text, const std::string& name) {
  TouchScript script;
  std::set<int> down;
  std::istringstream lines{std::string(text)};
  std::string line;
  for (int number = 1; std::getline(lines, line); ++number) {
    auto fail = [&](const std::string& what) { throw DataError(name + ":" + std::to_string(number) + ": " + what); };
    // Without a "#" find gives npos, which std::min turns into the line's length, so nothing is
    // erased.
    line.erase(std::min(line.find('#'), line.size()));
    if (line.find_first_not_of(" \t\r") == std::string::npos) continue;

    std::istringstream words(line);
    long long frame = -1;
    std::string kind, rest;
    Step step{};
    // A fifth word makes the line invalid too. The frame is read as a signed number so that -1 is
    // seen as negative and not wrapped to a huge one.
    if (!(words >> frame >> step.finger >> kind >> step.position.x >> step.position.y) || words >> rest || frame < 0)
      fail("expected: frame finger down|move|up x y");
    step.frame = static_cast<std::uint64_t>(frame);
    // Equal frames are allowed and keep the order of their lines; Play stops at the first later
    // frame and so needs sorted steps.
    if (!script.m_Steps.empty() && step.frame < script.m_Steps.back().frame) fail("this frame comes before the last one");
    if (kind == "down") {
      step.kind = Kind::Down;
      if (!down.insert(step.finger).second) fail("this finger is down already");
    } else if (kind == "move" || kind == "up") {
      step.kind = kind == "up" ? Kind::Up : Kind::Move;
      if (!down.contains(step.finger)) fail("this finger is not down");
      if (kind == "up") down.erase(step.finger);
    } else {
      fail("\"" + kind + "\" is none of down, move, up");
    }
    script.m_Steps.push_back(step);
  }
  return script;
}

void TouchScript::Play(std::uint64_t frame) {
  // If frames were skipped, the steps between are all handed over now, in order.
  for (; m_Next < m_Steps.size() && m_Steps[m_Next].frame <= frame; ++m_Next) {
    const Step& step = m_Steps[m_Next];
    switch (step.kind) {
      case Kind::Down: Input::TouchDown(step.finger, step.position); break;
      case Kind::Move: Input::TouchMove(step.finger, step.position); break;
      case Kind::Up: Input::TouchUp(step.finger, step.position); break;
    }
  }
}

}  // namespace platform
