#pragma once
// Until([&] { return girl->IsAsleep(); }, [&] { Frame(); }) takes steps until it has come true; a test in which it never
// does fails, and goes on for ever without this.

#include <stdexcept>

template <class Done, class Step>
void Until(Done&& done, Step&& step) {
  for (int steps = 0; !done(); step())
    if (++steps > 10000) throw std::runtime_error("what the test waits for never comes");
}
